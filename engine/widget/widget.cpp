/*
 * Turns raw touches into the began, moved, ended and cancelled phases of a widget, and builds
 * simple controls on top of that. One finger at a time owns a widget; the setters only store flags
 * and let bind carry them to the touch handler. Every phase ends up in handle, which tells the
 * subclass first, then the handlers, then the list around it. Calls from code take the same path
 * with a finger number of their own.
 */
#include "engine/widget/widget.h"

#include "engine/draw/canvas.h"
#include "engine/widget/scroll.h"

namespace engine {
namespace {

constexpr int kByCode = -1;  // the finger of press()

// A hidden ancestor hides the node too, so the whole chain is walked up to the root.
bool isShown(const Node* node) {
  for (; node; node = node->parent())
    if (!node->isVisible()) return false;
  return true;
}

}  // namespace

std::function<void(const std::function<void()>& click)> Widget::aroundClick;

void Widget::onTouch(TouchEvent f) {
  event_ = std::move(f);
  if (event_) setTouchable(true);
}

void Widget::onClick(std::function<void()> f) {
  click_ = std::move(f);
  if (click_) setTouchable(true);
}

void Widget::setTouchable(bool on) {
  touchable_ = on;
  bind();
}

void Widget::setSwallows(bool on) {
  swallows_ = on;
  bind();
}

void Widget::setEnabled(bool on) {
  enabled_ = on;
  bind();
}

// The handler is made once, when the widget first becomes touchable; later calls only refresh its
// two flags.
void Widget::bind() {
  if (!touch()) {
    if (!touchable_) return;
    TouchHandler handler;
    handler.began = [this](const Touch& t) { return begin(t); };
    handler.moved = [this](const Touch& t) {
      if (!pressed_ || t.finger != finger_) return;
      // The look follows the finger out of the widget and back in, but is redrawn only when that
      // changes. The press itself goes on outside.
      const bool inside = hits(toLocal(t.point));
      if (inside != inside_) showPressed(inside_ = inside);
      handle(Phase::Moved, t);
    };
    handler.ended = [this](const Touch& t) {
      if (!pressed_ || t.finger != finger_) return;
      // Asked again at the release, because the widget may have been disabled or hidden since the
      // press. Any of these turns the end into a cancel, and so no click comes.
      const bool counts = touchable_ && enabled_ && isShown(this) && hits(toLocal(t.point));
      finish(counts ? Phase::Ended : Phase::Cancelled, t);
    };
    handler.cancelled = [this](const Touch& t) {
      if (pressed_ && t.finger == finger_) finish(Phase::Cancelled, t);
    };
    listenTouch(std::move(handler));
  }
  touch()->enabled = touchable_ && enabled_;
  touch()->swallows = swallows_;
}

bool Widget::begin(const Touch& touch) {
  if (pressed_) return true;  // a second finger is taken and does nothing
  adopt(touch);
  showPressed(true);
  handle(Phase::Began, touch);
  return true;
}

// Takes over the finger without the Began phase or the pressed look; the caller sees to these.
void Widget::adopt(const Touch& touch) {
  pressed_ = inside_ = true;
  finger_ = touch.finger;
}

void Widget::finish(Phase phase, const Touch& touch) {
  // Cleared before the handlers run, so that one of them can press the widget anew.
  pressed_ = inside_ = false;
  showPressed(false);
  handle(phase, touch);
}

// Each call may remove this widget, its list or its screen.
void Widget::handle(Phase phase, const Touch& touch) {
  // The list and the item are looked up now, while the widget still hangs in the tree. After each
  // call the weak references tell what is left.
  const Weak<Widget> self(this);
  ListView* around = nullptr;
  for (Node* n = parent(); n && !around; n = n->parent()) around = dynamic_cast<ListView*>(n);
  const Weak<ListView> list(around);
  const Weak<const Node> item(around ? around->itemWith(*this) : nullptr);

  touched(phase, touch);
  if (self && event_) {
    // The copy keeps the function alive while it runs, even if it replaces itself.
    const auto event = event_;  // it may set another handler
    event(*this, phase, touch);
  }
  if (self && click_ && phase == Phase::Ended) {
    const auto click = click_;
    aroundClick ? aroundClick(click) : click();
  }
  if (list && item) list->itemTouched(*item, phase);
}

void Widget::press() {
  if (pressed_ || !touchable_ || !enabled_ || !isShown(this)) return;
  const Vec2 point = worldBox().center();
  begin({kByCode, point, point, point});
}

void Widget::release(bool inside) {
  // Ends only a press made by code; a real finger's touch is left alone.
  if (!pressed_ || finger_ != kByCode) return;
  const Vec2 point = worldBox().center();
  const bool counts = inside && touchable_ && enabled_ && isShown(this);
  finish(counts ? Phase::Ended : Phase::Cancelled, {kByCode, point, point, point});
}

// Leaving the scene drops the press without telling any handler; only the look is put back.
void Widget::onExit() {
  if (!pressed_) return;
  pressed_ = inside_ = false;
  showPressed(false);
}

Text::Text(std::string_view text, float fontSize, std::string_view font) {
  setAnchor(0.5f, 0.5f);
  label_ = &add<Label>(text, fontSize, font);
  label_->setAnchor(0.5f, 0.5f);
  label_->setPart(true);
  touchLayout();
}

void Text::setSize(Size s) { label_->setBox(s.width, s.height), touchLayout(); }

// The size comes from the label, not the other way round: setSize only gives the label its box,
// and this takes over what the label makes of it.
void Text::layout() {
  const Size s = label_->size();
  Node::setSize(s);
  label_->setPosition(s.width / 2, s.height / 2);
}

Image::Image(std::string_view picture) {
  setAnchor(0.5f, 0.5f);
  sprite_ = &add<Sprite>();
  sprite_->setPart(true);
  if (!picture.empty()) setPicture(picture);
}

bool Image::setPicture(std::string_view name) {
  const bool good = sprite_->setPicture(name);
  // Until setSize is called the image takes the size of each new picture; afterwards the given
  // size stays.
  if (!sized_) {
    const Size s = sprite_->size();
    Node::setSize(s);
    sprite_->setPosition(s.width / 2, s.height / 2);
  }
  return good;
}

void Image::setSize(Size s) {
  sized_ = true;
  Node::setSize(s);
  sprite_->setSize(s);
  sprite_->setPosition(s.width / 2, s.height / 2);
}

void Panel::setBackground(Color color) { fill_ = color; }

void Panel::setBackground(std::string_view picture) {
  // A picture that is not found leaves the former one in place.
  if (auto found = pictures().find(picture)) picture_ = std::move(found);
  if (picture_ && size_ == Size{}) setSize(picture_->size);
}

void Panel::draw(Canvas& canvas) {
  const Rect all{0, 0, size_.width, size_.height};
  if (fill_.a) canvas.fill(all, fill_);
  if (picture_ && picture_->stretches())
    canvas.nine(*picture_, all);
  else if (picture_)
    canvas.frame(*picture_, all);
}

void Panel::drawTree(Canvas& canvas) {
  if (!clips_) return Node::drawTree(canvas);
  if (!isVisible()) return;
  // The clip is the panel's own box carried into world space. It covers the panel's background as
  // well as its children, and each push needs its pop.
  canvas.pushClip(canvas.toWorld * toParent(), size());
  Node::drawTree(canvas);
  canvas.popClip();
}

CheckBox::CheckBox(std::string_view off, std::string_view on) : pictures_{std::string(off), std::string(on)} {
  setAnchor(0.5f, 0.5f);
  picture_ = &add<Sprite>();
  picture_->setPart(true);
  show();
  Node::setSize(picture_->size());
  picture_->setPosition(size_.width / 2, size_.height / 2);
  setTouchable(true);
}

void CheckBox::show() {
  // An empty name keeps the picture shown so far, so a box given only one picture still works.
  if (!pictures_[selected_].empty()) picture_->setPicture(pictures_[selected_]);
}

void CheckBox::setSelected(bool on) {
  selected_ = on;
  show();
}

// Runs before the click handler, which therefore sees the new state already.
void CheckBox::touched(Phase phase, const Touch&) {
  if (phase != Phase::Ended) return;
  setSelected(!selected_);
  if (!change_) return;
  // Holds copies of the handler and the state, so it does not depend on the box while the handler
  // runs.
  const auto change = [f = change_, on = selected_] { f(on); };
  aroundClick ? aroundClick(change) : change();
}

}  // namespace engine
