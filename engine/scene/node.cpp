#include "engine/scene/node.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/draw/canvas.h"
#include "engine/scene/loop.h"

namespace engine {
namespace {

constexpr Color kWhite;

uint8_t times(uint8_t a, uint8_t b) {
  const unsigned v = unsigned(a) * b + 128;
  return uint8_t((v + (v >> 8)) >> 8);
}

Color times(Color a, Color b) { return {times(a.r, b.r), times(a.g, b.g), times(a.b, b.b), times(a.a, b.a)}; }

Rect around(const Affine& t, Size s) {
  const Vec2 corners[4] = {t.apply({0, 0}), t.apply({s.width, 0}), t.apply({0, s.height}),
                           t.apply({s.width, s.height})};
  Vec2 low = corners[0], high = corners[0];
  for (const Vec2 c : corners) {
    low = {std::min(low.x, c.x), std::min(low.y, c.y)};
    high = {std::max(high.x, c.x), std::max(high.y, c.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace

Node::Node() { ++loop().nodes; }

Node::~Node() {
  forgetWatchers();
  if (later_ && !gone_) loop().forget(*this);
  for (Node* c : children_) delete c;
  --loop().nodes;
}

// --- the tree ---

void Node::link(Node& child) {
  child.parent_ = this;
  children_.push_back(&child);
  orderStale_ = true;
}

void Node::unlink() {
  if (!parent_) return;
  auto& siblings = parent_->children_;
  siblings.erase(std::find(siblings.begin(), siblings.end(), this));
  parent_->orderStale_ = true;
  parent_ = nullptr;
}

void Node::attach(New<Node> made) {
  Node& child = *made.release();
  link(child);
  if (!running_) return;
  child.enterTree();
  if (finished_ && child.running_) child.finishTransition();
}

void Node::removeFromParent() { leave(); }

void Node::leave() {
  if (!parent_ || gone_) return;
  exitTree();
  if (gone_) return;  // its exit hook removed it, or what stands above it
  unlink();
  bury();
  loop().graveyard.emplace_back(this);
}

// First all of it is gone, then those hear of it who waited for that.
void Node::bury() {
  std::vector<Node*> all{this};
  for (size_t i = 0; i < all.size(); ++i) {
    Node& n = *all[i];
    n.gone_ = true;
    n.endWatching();
    all.insert(all.end(), n.children_.begin(), n.children_.end());
  }
  for (Node* n : all) n->runExits();
}

void Node::removeChildren() {
  while (!children_.empty() && !gone_) {  // an exit hook may add others, or remove this node
    const std::vector<Node*> all = children_;
    for (Node* c : all)
      if (!c->gone_ && c->parent_ == this) c->exitTree();
    for (Node* c : all) {
      if (c->gone_ || c->parent_ != this) continue;
      c->parent_ = nullptr;
      c->bury();
      loop().graveyard.emplace_back(c);
    }
    std::erase_if(children_, [this](Node* c) { return c->parent_ != this; });
    orderStale_ = true;
  }
}

New<Node> Node::detach() {
  if (!parent_ || gone_) return nullptr;
  const Node* from = parent_;
  exitTree();
  if (gone_ || parent_ != from) return nullptr;  // its exit hook has decided otherwise
  unlink();
  return New<Node>(this);
}

bool Node::isAbove(const Node& other) const {
  for (const Node* n = &other; n; n = n->parent_)
    if (n == this) return true;
  return false;
}

void Node::moveTo(Node& newParent) {
  const auto possible = [&] {
    return !gone_ && !newParent.gone_ && &newParent != parent_ && !isAbove(newParent);
  };
  if (!possible()) return;
  if (running_ && !newParent.running_) {
    exitTree();
    if (!possible()) return;  // its exit hook has decided otherwise
  }
  unlink();
  newParent.link(*this);
  if (running_ || !newParent.running_) return;
  enterTree();
  if (newParent.finished_ && running_) finishTransition();
}

std::vector<Weak<Node>> Node::childrenNow() const { return {children_.begin(), children_.end()}; }

Node* Node::child(std::string_view name) const {
  for (Node* c : children_)
    if (c->name_ == name) return c;
  return nullptr;
}

Node* Node::child(int tag) const {
  for (Node* c : children_)
    if (c->tag_ == tag) return c;
  return nullptr;
}

Node* Node::find(std::string_view path) const {
  const size_t slash = path.find('/');
  Node* first = child(path.substr(0, slash));
  return first && slash != path.npos ? first->find(path.substr(slash + 1)) : first;
}

void Node::walk(const std::function<void(Node&)>& f) {
  Weak<Node> self(this);
  f(*this);
  if (!self || children_.empty()) return;
  for (const Weak<Node>& c : childrenNow())
    if (c) c->walk(f);
}

// Children first, then the node. Hooks may add, remove or move whatever they like.
void Node::enterTree() {
  entering_ = true;
  for (bool more = true; more && entering_;) {
    more = false;
    for (size_t i = 0; i < children_.size() && entering_; ++i) {
      if (children_[i]->running_ || children_[i]->entering_) continue;
      children_[i]->enterTree();
      more = true;
    }
  }
  if (!entering_) return;
  entering_ = false;
  running_ = true;
  finished_ = false;
  if (!paused_) wakes_ = loop().frame + 1;
  onEnter();
}

void Node::finishTransition() {
  for (bool more = true; more && running_;) {
    more = false;
    for (size_t i = 0; i < children_.size() && running_; ++i) {
      if (!children_[i]->running_ || children_[i]->finished_) continue;
      children_[i]->finishTransition();
      more = true;
    }
  }
  if (!running_ || finished_) return;
  finished_ = true;
  onTransitionFinished();
}

void Node::exitTree() {
  entering_ = false;
  if (running_) {
    running_ = false;
    finished_ = false;
    wakes_ = UINT32_MAX;
    onExit();
    runExits();
  }
  if (children_.empty()) return;
  const std::vector<Node*> all = children_;  // removed ones live on to the end of the frame
  for (Node* c : all)
    if (!c->gone_ && c->parent_ == this) c->exitTree();
}

void Node::atExit(std::function<void()> f) { exits_.push_back(std::move(f)); }

void Node::runExits() {
  while (!exits_.empty()) {
    const auto all = std::move(exits_);
    exits_.clear();
    for (const auto& f : all) f();
  }
}

// --- place and look ---

void Node::setZ(double z) {
  const double whole = std::floor(z);
  const int value = !(whole > std::numeric_limits<int>::min()) ? std::numeric_limits<int>::min()
                    : whole >= std::numeric_limits<int>::max() ? std::numeric_limits<int>::max()
                                                               : int(whole);
  if (value == z_) return;
  z_ = value;
  if (parent_) parent_->orderStale_ = true;
}

const std::vector<Node*>& Node::drawingOrder() {
  if (orderStale_) {
    orderStale_ = false;
    const auto lower = [](const Node* a, const Node* b) { return a->z_ < b->z_; };
    mixedOrder_ = !std::is_sorted(children_.begin(), children_.end(), lower);
    if (mixedOrder_) {
      drawn_ = children_;
      std::stable_sort(drawn_.begin(), drawn_.end(), lower);
    }
  }
  return mixedOrder_ ? drawn_ : children_;
}

bool Node::isSeen() const {
  if (!running_) return false;
  for (const Node* n = this; n; n = n->parent_)
    if (!n->visible_) return false;
  return true;
}

void Node::setOpacity(double o) { opacity_ = !(o > 0) ? 0 : o >= 255 ? 255 : uint8_t(o); }

const Effect& Node::effect() const {
  static const Effect none;
  return effect_ ? *effect_ : none;
}

void Node::setEffect(const Effect& e) {
  if (e.kind == Effect::Kind::None)
    effect_.reset();
  else
    effect_ = std::make_unique<Effect>(e);
}

void Node::measureNow() {
  layoutStale_ = false;
  layout();
}

// --- conversions ---

const Affine& Node::toParent() const {
  measure();
  if (!transformStale_) return toParent_;
  transformStale_ = false;
  const Vec2 pivot{anchor_.x * size_.width, anchor_.y * size_.height};
  Affine& t = toParent_;
  if (rotation_ == 0) {
    t.a = scaleX_, t.b = 0, t.c = 0, t.d = scaleY_;
  } else {
    // Quarter turns are exact: views turned by 90 degrees keep their pixels.
    const float quarters = rotation_ / 90;
    float sine, cosine;
    if (quarters == std::floor(quarters)) {
      const int turn = int(std::fmod(quarters, 4.0f) + 4) % 4;
      sine = turn == 1 ? 1 : turn == 3 ? -1 : 0;
      cosine = turn == 0 ? 1 : turn == 2 ? -1 : 0;
    } else {
      const float radians = rotation_ * 0.017453292519943295f;
      sine = std::sin(radians), cosine = std::cos(radians);
    }
    t.a = cosine * scaleX_, t.b = -sine * scaleX_;
    t.c = sine * scaleY_, t.d = cosine * scaleY_;
  }
  const Vec2 at = anchorCounts_ ? position_ : position_ + pivot;
  t.tx = at.x - (t.a * pivot.x + t.c * pivot.y);
  t.ty = at.y - (t.b * pivot.x + t.d * pivot.y);
  return t;
}

Affine Node::toWorld() const {
  if (!parent_) return toParent();
  const Affine above = parent_->toWorld();  // first: laying out what stands above may move this node
  return above * toParent();
}

Rect Node::box() const { return around(toParent(), size()); }
Rect Node::worldBox() const { return around(toWorld(), size()); }

bool Node::hits(Vec2 p) const {
  const Size s = size();
  return p.x >= 0 && p.y >= 0 && p.x <= s.width && p.y <= s.height;
}

void Node::drawTree(Canvas& canvas) {
  if (!visible_) return;
  const Affine place = canvas.toWorld * toParent();
  Color tint{color_.r, color_.g, color_.b, opacity_};
  if (!(canvas.tint == kWhite)) tint = times(tint, canvas.tint);
  const Effect* effect = effect_ ? effect_.get() : part_ ? canvas.effect : nullptr;
  const auto own = [&] {
    canvas.toWorld = place;
    canvas.tint = tint;
    canvas.effect = effect;
    canvas.blend = blend_;
    draw(canvas);
  };
  if (children_.empty()) return own();

  const std::vector<Node*>& all = drawingOrder();
  size_t i = 0;
  const auto next = [&] {
    Node& c = *all[i++];
    canvas.toWorld = place;
    canvas.tint = cascade_ || c.part_ ? tint : Color{255, 255, 255, tint.a};
    canvas.effect = effect;
    c.drawTree(canvas);
  };
  while (i < all.size() && all[i]->z_ < 0) next();
  own();
  while (i < all.size()) next();
}

// --- what happens later ---

void Node::pause() { paused_ = true, wakes_ = UINT32_MAX; }

void Node::resume() {
  if (!paused_) return;
  paused_ = false;
  if (running_) wakes_ = loop().frame;
}

void Node::pauseBelow(const Node* except) {
  if (this == except) return;
  pause();
  for (Node* c : children_) c->pauseBelow(except);
}

void Node::resumeBelow(const Node* except) {
  if (this == except) return;
  resume();
  for (Node* c : children_) c->resumeBelow(except);
}

Running Node::run(Action action, int tag) { return loop().actions.run(*this, std::move(action), tag); }
void Node::stopActions() { loop().actions.stopAll(*this); }
void Node::stopActions(int tag) { loop().actions.stopTagged(*this, tag); }
bool Node::isRunning(int tag) const { return loop().actions.isRunning(*this, tag); }
Timer Node::after(double seconds, std::function<void()> f) {
  return loop().actions.after(*this, seconds, std::move(f));
}
Timer Node::every(double seconds, std::function<void()> f) {
  return loop().timers.every(*this, seconds, std::move(f));
}
void Node::onFrame(std::function<void(double)> f) { loop().timers.onFrame(*this, std::move(f)); }
void Node::setUpdates(bool on) { loop().timers.setUpdates(*this, on); }
void Node::setMoves(bool on) { loop().timers.setMoves(*this, on); }

void Node::listen(std::string_view event, std::function<void(const Event&)> f) {
  if (!gone_) events().listenNode(event, *this, std::move(f));
}

void Node::listenTouch(TouchHandler handler) { touch_ = std::make_unique<TouchHandler>(std::move(handler)); }
void Node::listenKeys(KeyHandler handler) { keys_ = std::make_unique<KeyHandler>(std::move(handler)); }

}  // namespace engine
