/*
 * Keeps typed text as UTF-8 and shows it in one label with a blinking cursor behind its end.
 * Changes of text and colour go through show(), which fills the label with the text, dots or the
 * placeholder, and layout() sets label and cursor. The director holds the keyboard: attach() hands
 * it the callbacks, and the one for the end, not detach(), hides the cursor and sends the event.
 */
#include "engine/widget/field.h"

#include <algorithm>

#include "engine/base/utf8.h"
#include "engine/draw/canvas.h"
#include "engine/draw/wrap.h"
#include "engine/scene/director.h"

namespace engine {
namespace {
constexpr float kInset = 18;  // between the field's edge and its text
constexpr float kFrame = 10;  // of the background: no text runs over it
constexpr float kTop = 24;    // the same above and below several lines
constexpr float kCursorWidth = 2;
}  // namespace

TextField::TextField(std::string_view placeholder, float fontSize) : placeholder_(placeholder) {
  setAnchor(0.5f, 0.5f);
  Node::setSize({300, fontSize * 1.8f});
  label_ = &add<Label>("", fontSize);
  label_->setAnchor(0, 0.5f);
  label_->setPart(true);
  cursor_ = &add<ColorLayer>(Color{});
  cursor_->setAnchor(0, 0.5f);
  cursor_->setAnchorCounts(true);
  cursor_->setVisible(false);
  setTouchable(true);
  show();
}

void TextField::setText(std::string_view text) {
  // Made valid here, so that show(), insert() and deleteBack() can count by characters. The limit
  // of setMost() holds for typed text only.
  text_ = utf8::valid(text);
  show();
}

void TextField::setPlaceholder(std::string_view text, Color color) {
  placeholder_ = text, placeholderColor_ = color;
  show();
}

void TextField::setTextColor(Color color) {
  textColor_ = color;
  show();
}

void TextField::setPassword(bool dots) {
  password_ = dots;
  show();
}

void TextField::setFont(std::string_view font, float size) { label_->setFont(font, size); }

void TextField::setBackground(std::string_view picture) {
  if (auto found = pictures().find(picture)) background_ = std::move(found);
}

void TextField::show() {
  std::string shown = text_;
  if (password_) {
    shown.clear();
    // One dot for each character, not for each byte: "é" takes two bytes and gives one dot.
    for (size_t i = 0; i < utf8::length(text_); ++i) shown += "●";
  }
  const bool empty = text_.empty();
  label_->setText(empty ? placeholder_ : shown);
  label_->setColor(empty ? placeholderColor_ : textColor_);
  cursor_->setColor(textColor_);
}

void TextField::setWraps(bool on) {
  wraps_ = on;
  label_->setAnchor(0, on ? 1 : 0.5f);
  show();
}

Vec2 TextField::roomOfText() const {
  return {size_.width - 2 * kInset - kCursorWidth, size_.height - 2 * kTop};
}

// The end of the text stays in view.
void TextField::layout() {
  const Vec2 room = roomOfText();
  cursor_->setSize({kCursorWidth, label_->fontSize() * 1.1f});
  if (wraps_) {
    label_->setMaxWidth(room.x);
    const auto lines = wrapText(utf8::decode(text_), Font::get(Label::kFont, label_->fontSize()), 0, room.x);
    const float high = label_->height(), line = high / float(std::max(1, label_->lineCount()));
    // Text 150 high in a room of 100 is raised by 50 while it is being typed, so that its last
    // line shows; without the keyboard its beginning shows.
    const float top = size_.height - kTop + (isAttached() ? std::max(0.f, high - room.y) : 0);
    label_->setPosition(kInset, top);
    // The middle of the last line: with three lines of 30, that is top - 90 + 15. When nothing is
    // typed, the label holds the placeholder, perhaps in several lines, and the cursor stays at
    // the first.
    cursor_->setPosition(kInset + (lines.empty() ? 0 : lines.back().width) + 1,
                         top - (text_.empty() ? line : high) + line / 2);
    return;
  }
  // The placeholder's width must not push the cursor to the right.
  const float text = text_.empty() ? 0 : label_->width();
  // A field 300 wide has room for 262. A text of 320 then begins at 18 - 58 = -40 while typing; a
  // shorter one stays at the inset.
  const float left = kInset + (isAttached() ? std::min(0.f, room.x - text) : 0);
  label_->setPosition(left, size_.height / 2);
  cursor_->setPosition(left + text + 1, size_.height / 2);
}

void TextField::draw(Canvas& canvas) {
  const Rect all{0, 0, size_.width, size_.height};
  if (background_ && background_->stretches())
    canvas.nine(*background_, all);
  else if (background_)
    canvas.frame(*background_, all);
  if (isCut())  // from here on, that is the text and the cursor
    canvas.pushClip(canvas.toWorld * Affine{1, 0, 0, 1, kFrame, 0}, {size_.width - 2 * kFrame, size_.height});
}

void TextField::drawTree(Canvas& canvas) {
  if (!isVisible()) return;
  Node::drawTree(canvas);
  // Closes the clip that draw() opened for the children. isCut() has to answer as it did there, so
  // no size may change in between.
  if (isCut()) canvas.popClip();
}

bool TextField::isCut() const {
  return label_->width() + 2 * kInset > width() || (wraps_ && label_->height() > roomOfText().y);
}

// --- the keyboard ---

bool TextField::isAttached() const { return director().typing() == this; }

void TextField::setEnabled(bool on) {
  Widget::setEnabled(on);
  if (!on) detach();
}

void TextField::attach() {
  if (isAttached() || !isEnabled()) return;
  TextInput input;
  input.insert = [this](const std::string& text) { insert(text); };
  input.deleteBack = [this] { deleteBack(); };
  input.ended = [this] {
    showCursor(false);
    show();
    tell(Event::Detached);
  };
  director().takeKeyboard(*this, std::move(input));
  showCursor(true);
  // Only after takeKeyboard(), since layout() asks isAttached() whether to shift the text.
  show();
  tell(Event::Attached);
}

void TextField::detach() {
  if (isAttached()) director().returnKeyboard();
}

void TextField::onExit() {
  Widget::onExit();
  // The callbacks given to the director hold this field, so the keyboard goes back before the
  // field does.
  detach();
}

void TextField::showCursor(bool on) {
  // A blinking still at work would show a hidden cursor again.
  cursor_->stopActions();
  cursor_->setVisible(on);
  // The member show() hides the action of the same name, hence engine::show().
  if (on) cursor_->run(forever(sequence(engine::show(), delay(0.5), hide(), delay(0.5))));
}

void TextField::tell(Event event) {
  // A copy, so that the handler may set another one while it runs.
  if (const auto f = event_) f(event);
}

void TextField::insert(std::string_view text) {
  std::string taken;
  size_t count = utf8::length(text_);
  for (const char32_t c : utf8::decode(utf8::valid(text))) {
    if (c < 0x20 || (c >= 0x7f && c < 0xa0) || c == 0x2028 || c == 0x2029) continue;
    if (!Font::get(Label::kFont, label_->fontSize()).glyph(c).face) continue;  // nobody could read it
    // Asked before each character, so a long paste is cut and not refused: with a limit of 10 and
    // 8 there, 5 more give 2.
    if (most_ && count >= most_) break;
    taken += utf8::encode(c);
    ++count;
  }
  if (taken.empty()) return;
  text_ += taken;
  show();
  tell(Event::Inserted);
}

void TextField::deleteBack() {
  if (text_.empty()) return;
  text_ = utf8::part(text_, 0, utf8::length(text_) - 1);
  show();
  tell(Event::Deleted);
}

void TextField::touched(Phase phase, const Touch&) {
  if (phase == Phase::Ended) attach();
}

}  // namespace engine
