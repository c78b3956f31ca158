// The back key's way to the topmost window, and what stays of one that was closed.
#include <algorithm>

#include "engine/draw/canvas.h"
#include "engine/scene/director.h"
#include "engine/scene/loop.h"

namespace engine {
namespace {

// The picture of a removed tree. Nobody can find, touch or wake what is on it.
class Remains : public Node {
 public:
  explicit Remains(New<Node> tree) : tree_(std::move(tree)) { setZ(tree_->z()); }
  void draw(Canvas& canvas) override {
    const uint8_t opacity = canvas.tint.a;
    canvas.tint = {};
    canvas.beginGroup();  // fades as one: nothing in it shines through
    tree_->drawTree(canvas);
    canvas.endGroup(opacity);
  }

 private:
  New<Node> tree_;
};

}  // namespace

void Node::listenBack(std::function<void()> close) {
  back_ = std::make_unique<std::function<void()>>(std::move(close));
}

// In the order of touches: the drawing order backwards.
Node* Node::topWindow() {
  if (!visible_) return nullptr;
  const std::vector<Node*>& all = drawingOrder();
  size_t i = all.size();
  for (; i > 0 && all[i - 1]->z_ >= 0; --i)
    if (Node* found = all[i - 1]->topWindow()) return found;
  if (back_) return this;
  for (; i > 0; --i)
    if (Node* found = all[i - 1]->topWindow()) return found;
  return nullptr;
}

void Scene::onBack() {
  const Node* window = topWindow();
  if (!window) return;
  const auto close = *window->back_;  // a copy: it may be replaced while it runs
  if (close) close();
}

void Node::fadeAway(double seconds) {
  if (!parent_) return;
  const Weak<Node> place(parent_);
  const auto& siblings = parent_->children_;
  const auto at = std::find(siblings.begin(), siblings.end(), this) - siblings.begin();
  removeFromParent();
  auto& graves = loop().graveyard;
  const auto grave =
      std::find_if(graves.begin(), graves.end(), [this](const New<Node>& n) { return n.get() == this; });
  if (!place || !place->running_ || grave == graves.end()) return;
  New<Node> tree = std::move(*grave);
  graves.erase(grave);
  place->add<Remains>(std::move(tree)).run(sequence(ease(Ease::Out, fadeOut(seconds)), removeSelf()));
  // Where the window lay: not above what has been opened since.
  auto& all = place->children_;
  if (at < std::ssize(all)) std::rotate(all.begin() + at, all.end() - 1, all.end());
  place->orderStale_ = true;
}

}  // namespace engine
