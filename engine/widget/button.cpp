#include "engine/widget/widget.h"

namespace engine {
namespace {
constexpr int kZoomTag = 0x7a6f;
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
  }
  return *title_;
}

void Button::setText(std::string_view text, float fontSize) {
  title().setText(text);
  if (fontSize > 0) title().setFontSize(fontSize);
}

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

void Button::layout() {
  if (sized_)
    background_->setSize(size_);
  else if (background_->frame())
    Node::setSize(background_->frame()->size);
  else
    Node::setSize(title_ ? title_->size() : Size{});
  inner_->setPosition(size_.width / 2, size_.height / 2);
}

void Button::show(bool pressed) {
  const std::string& wanted = !bright_ ? disabled_ : pressed ? pressedPicture_ : normal_;
  const std::string& picture = wanted.empty() ? normal_ : wanted;
  if (!picture.empty()) background_->setPicture(picture);
  if (sized_) background_->setSize(size_);
  if (title_) title_->setY(&picture == &pressedPicture_ ? -kPressedDrop : 0);
}

void Button::showPressed(bool pressed) {
  show(pressed);
  inner_->stopActions(kZoomTag);
  const float scale = pressed ? 1 + zoom_ : 1;
  if (isRunningScene())
    inner_->run(ease(Ease::Out, scaleTo(pressed ? 0.04 : 0.1, scale)), kZoomTag);
  else
    inner_->setScale(scale);
}

}  // namespace engine
