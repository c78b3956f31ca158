/*
 * Types a text into a label step by step. inLines fixes the line breaks first, start repeats step
 * at the set pace, and step shows a growing part until it ends with the callback. setString begins
 * anew; stop shows the whole text without calling back.
 */
#include "game/ui/typefont.h"

#include "engine/base/utf8.h"
#include "engine/draw/wrap.h"

namespace game {
using namespace engine;

// settings_ must be declared before finnalText_, as inLines reads font and width from it.
TypeFont::TypeFont(Settings settings) : settings_(std::move(settings)), finnalText_(inLines(settings_.text)) {
  setAnchor(0.5f, 0.5f);
  setSize(settings_.dimensions);
  text_ = &add<Label>("", settings_.size, settings_.name);
  text_->setBox(settings_.dimensions.width, settings_.dimensions.height);
  text_->setPosition(settings_.dimensions.width / 2, settings_.dimensions.height / 2);
  text_->setColor(settings_.color);
  start();
}

// Its lines are set before the first letter is written: none moves when the next one comes.
std::string TypeFont::inLines(std::string_view text) const {
  const std::vector<char32_t> letters = utf8::decode(text);
  Font& font = Font::get(settings_.name, settings_.size);
  std::string lines;
  for (const TextLine& line : wrapText(letters, font, 0, settings_.dimensions.width)) {
    if (line.first > 0) lines += '\n';
    for (size_t i = line.first; i < line.last; ++i) lines += utf8::encode(letters[i]);
  }
  return lines;
}

void TypeFont::start() {
  // Ends an earlier run, or two would advance the same index.
  typing_.stop();
  typing_ = run(forever(sequence(call([this] { step(); }), delay(settings_.time))));
}

// A byte a step keeps the pace; what is shown ends between characters.
void TypeFont::step() {
  // A character of three bytes appears with its third step.
  if (++currentTextIndex_ <= finnalText_.size()) {
    text_->setText(utf8::valid(std::string_view(finnalText_).substr(0, currentTextIndex_)));
    return;
  }
  // Stopped before the callback, so that a setString in there starts a run that lasts.
  typing_.stop();
  if (const auto done = settings_.callback) done();
}

void TypeFont::stop() {
  typing_.stop();
  currentTextIndex_ = finnalText_.size();
  text_->setText(finnalText_);
}

void TypeFont::setString(std::string_view text) {
  finnalText_ = inLines(text);
  currentTextIndex_ = 0;
  text_->setText("");
  start();
}

}  // namespace game
