#include "game/ui/typefont.h"

#include "engine/base/utf8.h"

namespace game {
using namespace engine;

TypeFont::TypeFont(Settings settings) : settings_(std::move(settings)), finnalText_(settings_.text) {
  setAnchor(0.5f, 0.5f);
  setSize(settings_.dimensions);
  text_ = &add<Label>("", settings_.size, settings_.name);
  text_->setBox(settings_.dimensions.width, settings_.dimensions.height);
  text_->setPosition(settings_.dimensions.width / 2, settings_.dimensions.height / 2);
  text_->setColor(settings_.color);
  start();
}

void TypeFont::start() {
  typing_.stop();
  typing_ = run(forever(sequence(call([this] { step(); }), delay(settings_.time))));
}

// A byte a step keeps the pace; what is shown ends between characters.
void TypeFont::step() {
  if (++currentTextIndex_ <= finnalText_.size()) {
    text_->setText(utf8::valid(std::string_view(finnalText_).substr(0, currentTextIndex_)));
    return;
  }
  typing_.stop();
  if (const auto done = settings_.callback) done();
}

void TypeFont::stop() {
  typing_.stop();
  currentTextIndex_ = finnalText_.size();
  text_->setText(finnalText_);
}

void TypeFont::setString(std::string_view text) {
  finnalText_ = text;
  currentTextIndex_ = 0;
  text_->setText("");
  start();
}

}  // namespace game
