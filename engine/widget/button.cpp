/*
 * Shows a picture and an optional title, both under an inner node, so that zoom and greying leave
 * the button's own scale and opacity alone. show() chooses picture, effect and title colour from
 * bright_ and the press; setPictures(), setBright() and showPressed() all go through it. The title
 * is made on first use, so title_ may be null.
 */
#include "engine/widget/widget.h"

namespace engine {
namespace {
constexpr int kZoomTag = 0x7a6f;
constexpr Color kCream = Color::hex(0xfdf2d4), kFaded = Color::hex(0x57504a);
constexpr float kPressedDrop = 3;  // a plate pushed in lies lower, and the title with it
}  // namespace

Button::Button(std::string_view normal, std::string_view pressed, std::string_view disabled) {
  setAnchor(0.5f, 0.5f);
  inner_ = &add<Node>();
  inner_->setPart(true);
  background_ = &inner_->add<Sprite>();
  background_->setPart(true);
  setPictures(normal, pressed, disabled);
  setTouchable(true);
}

void Button::setPictures(std::string_view normal, std::string_view pressed, std::string_view disabled) {
  normal_ = normal, pressedPicture_ = pressed, disabled_ = disabled;
  show(isPressed());
  touchLayout();
}

Label& Button::title() {
  if (!title_) {
    title_ = &inner_->add<Label>("", 26);
    title_->setAnchor(0.5f, 0.5f);
    title_->setPart(true);
    title_->setColor(kCream);
  }
  return *title_;
}

void Button::setText(std::string_view text, float fontSize) {
  title().setText(text);
  if (fontSize > 0) title().setFontSize(fontSize);
}

// Changes the look alone; whether the button can be pressed is up to setEnabled().
void Button::setBright(bool on) {
  bright_ = on;
  show(isPressed());
}

void Button::setEnabled(bool on) {
  Widget::setEnabled(on);
  setBright(on);
}

void Button::setSize(Size s) {
  sized_ = true;
  Node::setSize(s);
  touchLayout();
}

// Without a size of its own, the button follows its picture, or else its title. Node::setSize() is
// called so that sized_ stays false.
void Button::layout() {
  if (sized_)
    background_->setSize(size_);
  else if (background_->frame())
    Node::setSize(background_->frame()->size);
  else
    Node::setSize(title_ ? title_->size() : Size{});
  inner_->setPosition(size_.width / 2, size_.height / 2);
}

// Where no picture was given for a state, the sheet may have one: for "btn-red.png" it is
// "btn-red-pressed.png", or "btn-pressed.png" for the whole family.
std::string Button::pictureOf(std::string_view state, const std::string& given) const {
  if (!given.empty() || !normal_.ends_with(".png")) return given;
  const FrameRef normal = pictures().frame(normal_);
  // "btn-red.png" is cut at 7, then at 3. Without a dash, rfind() gives npos and the loop ends.
  for (const size_t end : {normal_.size() - 4, normal_.rfind('-')}) {
    if (!normal || end == normal_.npos) break;
    std::string name = normal_.substr(0, end) + std::string(state) + ".png";
    const FrameRef found = pictures().frame(name);
    // One of another size is passed over, as the button would grow or shrink with each press.
    if (found && found->size == normal->size) return name;
  }
  return "";
}

void Button::show(bool pressed) {
  std::string picture;
  if (!bright_)
    picture = pictureOf("-disabled", disabled_);
  else if (pressed)
    picture = pictureOf("-pressed", pressedPicture_);
  const bool own = !picture.empty();
  if (own || !normal_.empty()) background_->setPicture(own ? picture : normal_);
  if (sized_) background_->setSize(size_);
  Effect grey;
  if (!bright_ && !own) grey.kind = Effect::Kind::Grey;
  inner_->setEffect(grey);
  inner_->setOpacity(!bright_ && !own ? 130 : 255);  // grey alone can't be told from a dark plate
  if (!title_) return;
  const float drop = pressed && bright_ && own ? kPressedDrop : 0;
  // Takes back the last drop before the new one, so that repeated calls don't add up: from 50 a
  // press gives 47, another 47 + 3 - 3 = 47, the release 50.
  title_->setY(title_->y() + dropped_ - drop);
  dropped_ = drop;
  if (!bright_ && own && !faded_) {
    faded_ = title_->color();
    title_->setColor(kFaded);
  } else if (bright_ && faded_) {
    // A colour set in the meantime is kept; only the faded one is changed back.
    if (title_->color() == kFaded) title_->setColor(*faded_);
    faded_.reset();
  }
}

void Button::showPressed(bool pressed) {
  show(pressed);
  // Otherwise an earlier zoom would still pull against the new one.
  inner_->stopActions(kZoomTag);
  const float scale = pressed ? 1 + zoom_ : 1;
  if (isRunningScene())
    inner_->run(ease(Ease::Out, scaleTo(pressed ? 0.04 : 0.1, scale)), kZoomTag);
  else
    inner_->setScale(scale);
}

}  // namespace engine
