/*
 * Collects touches, keys and text as reports and hands them out when process runs. A touch goes to
 * the nodes under it, topmost first; those that claim it are kept in held_ and hear its moves and
 * its end. Keys go to the text field while there is one, otherwise to the nodes that listen.
 * Handlers may remove nodes, open windows or change the lists here, so nodes are held weakly,
 * handlers are copied before the call, and lists are copied or emptied first.
 */
#include "engine/input/input.h"

#include <algorithm>

#include "engine/scene/director.h"
#include "engine/scene/loop.h"

namespace engine {

void Input::touch(Phase phase, int finger, Vec2 point) {
  reports_.push_back({Report::Kind::Touch, phase, finger, point, "", false});
}
void Input::key(const std::string& name, bool down) {
  reports_.push_back({Report::Kind::Key, {}, 0, {}, name, down});
}
void Input::type(std::string_view text) {
  reports_.push_back({Report::Kind::Text, {}, 0, {}, std::string(text), false});
}
void Input::cancel() { reports_.push_back({Report::Kind::Cancel, {}, 0, {}, "", false}); }

void Input::process(const std::function<Scene*()>& scene) {
  // Reports that come in while handlers run wait for the next call.
  const auto all = std::move(reports_);
  reports_.clear();
  // The scene is asked for anew each time, since a report may have changed it.
  for (const Report& r : all) deliver(r, scene());
  if (Scene* now = scene())
    for (const auto& [finger, point] : std::map(down_)) pickUp({finger, point, point, point}, *now);
}

void Input::deliver(const Report& r, Scene* scene) {
  if (r.kind == Report::Kind::Cancel) return down_.clear(), cancelNow();
  if (r.kind == Report::Kind::Touch) {
    // Kept even without a scene or a claimer, so that pickUp can later offer a finger that is
    // still down.
    down_[r.finger] = r.point;
    if (r.phase == Phase::Ended) down_.erase(r.finger);
  }
  if (!scene) {  // one gives way to the next, which may ask for the keys at once
    if (r.kind != Report::Kind::Key) return;
    // Removing the name first keeps a repeated press from standing in the list twice.
    std::erase(keys_, r.text);
    if (!r.down) return tellKey(r.text, false);
    if (r.text != "escape") keys_.push_back(r.text);
    return;
  }
  if (r.kind == Report::Kind::Key) return keyNow(r.text, r.down, scene);
  if (r.kind == Report::Kind::Text) {
    const auto insert = typed_.insert;
    if (field_ && insert) safely([&] { insert(r.text); });
    return;
  }
  const auto at =
      std::find_if(held_.begin(), held_.end(), [&](const Held& h) { return h.touch.finger == r.finger; });
  if (r.phase == Phase::Began) {
    if (at != held_.end()) {  // its end was lost
      Held lost = std::move(*at);
      held_.erase(at);
      finish(std::move(lost), Phase::Cancelled);
    }
    return began({r.finger, r.point, r.point, r.point}, scene);
  }
  // Nobody claimed this finger.
  if (at == held_.end()) return;
  at->touch.previous = at->touch.point;
  at->touch.point = r.point;
  if (r.phase == Phase::Moved) return moved(*at);
  // Set only while the handlers of this end run, so that skipSecondClick and takes know which
  // touch caused what they see.
  lifted_ = {r.point, loop().frame, at->since};
  // Taken out before the handlers run: they may change held_, and a change of window must not
  // cancel the touch that is just ending.
  const Held ended = std::move(*at);
  held_.erase(at);
  changeWindows(*scene, [&] { finish(ended, r.phase); });
  // The node was reachable at the start and no longer is, so the tap has changed what lies there.
  // A quick second tap would hit something its user hasn't seen yet.
  if (ended.isOpen && !ended.taken && !isOpen(*scene, ended)) skipSecondClick();
  lifted_.frame = 0;  // what happens from now on is not his doing
}

// The topmost first: the drawing order backwards.
void Input::collect(Node& node, const Affine& above, Vec2 point, std::vector<Node*>& found) {
  if (!node.visible_) return;
  const Affine toWorld = above * node.toParent();
  if (toWorld.a * toWorld.d == toWorld.b * toWorld.c) return;  // scaled to nothing
  const bool asked = node.touch_ && node.touch_->enabled;
  bool below = !node.children_.empty();
  Vec2 local;
  if (asked || (below && node.clips())) local = toWorld.inverse().apply(point);
  // Clipping shuts out the children only; the node itself may still be hit outside its size.
  if (below && node.clips()) {
    const Size s = node.size();
    below = local.x >= 0 && local.y >= 0 && local.x <= s.width && local.y <= s.height;
  }
  const std::vector<Node*>& children = node.drawingOrder();
  size_t i = children.size();
  // Children from z 0 up lie above their parent, the rest below it. With z of -1, 0 and 2 the
  // order is 2, 0, the node, -1; both loops share i.
  if (below)
    for (; i > 0 && children[i - 1]->z_ >= 0; --i) collect(*children[i - 1], toWorld, point, found);
  if (asked && (node.touch_->anywhere || node.hits(local))) found.push_back(&node);
  if (below)
    for (; i > 0; --i) collect(*children[i - 1], toWorld, point, found);
}

std::vector<Node*> Input::under(Scene& scene, Vec2 point) {
  std::vector<Node*> found;
  collect(scene, {}, point, found);
  return found;
}

// The window counts as within itself. For a null window the answer is false.
static bool isWithin(const Node* node, const Node* window) {
  while (node && node != window) node = node->parent();
  return node;
}

bool Input::takes(Scene& scene, Vec2 point) const {
  // From one touch's end to the next one's beginning, and from beginning to beginning: who taps on and on,
  // four times a second, is slower.
  constexpr double kNoticed = 0.3, kDouble = 0.15, kPressed = 0.22;
  constexpr float kNear = 50;
  // The running frame counts in full, so something from this very frame is one interval old, not
  // 0.
  const auto since = [](uint32_t frame) { return double(loop().frame + 1 - frame) * director().interval(); };
  const auto isNear = [point](Vec2 other) { return (point - other).length() <= kNear; };
  const Node* window = scene.topWindow();
  // A window that has just come up refuses touches near the last lifted one, touches that hit
  // nothing in it and those that a swallowing node would get. Others still have to pass the test
  // for a second tap.
  if (window && window != &scene && !window->paused_ && since(window->wakes_) < kNoticed) {
    std::vector<Node*> asked = under(scene, point);
    std::erase_if(asked, [window](const Node* n) { return !isWithin(n, window); });
    const auto swallows = [](const Node* n) { return n->touch_->swallows; };
    if (isNear(lifted_.point) || asked.empty() || std::ranges::any_of(asked, swallows)) return false;
  }
  // At 60 frames a second, a touch that ended 5 frames ago is 6 / 60 = 0.1 seconds old, so a new
  // one within 50 units of it is refused.
  const bool isSecond = since(done_.frame) < kDouble || since(done_.pressed) < kPressed;
  return !isSecond || !isNear(done_.point);
}

// Whether the same touch would reach the same node now. Those above the last claimer let it through.
bool Input::isOpen(Scene& scene, const Held& held) {
  // Relies on a held touch having at least one claimer, which began, moved and pickUp see to. If
  // that node is gone, the pointer is null and the answer is false.
  const Node* taker = held.claimers.back().get();
  for (const Node* n : under(scene, held.touch.start))
    if (n == taker || (n->touch_->swallows && !n->touch_->anywhere)) return n == taker;
  return false;
}

void Input::skipSecondClick() {
  if (lifted_.frame) done_ = lifted_;
}

void Input::tell(Node& node, Phase phase, const Touch& touch) {
  const TouchHandler* h = node.touch();
  if (!h) return;
  // A copy: the handler may be replaced while it runs.
  const auto f = phase == Phase::Moved ? h->moved : phase == Phase::Ended ? h->ended : h->cancelled;
  if (f) safely([&] { f(touch); });
}

bool Input::asks(Node& node, const Touch& touch) {
  const TouchHandler* h = node.touch();
  if (!h || !h->enabled) return false;
  // Copied for the same reason as in tell. A node without this handler claims the touch.
  const auto began = h->began;
  bool claimed = true;  // also by one that failed: it is to hear the end
  if (began) safely([&] { claimed = began(touch); });
  return claimed;
}

void Input::began(const Touch& touch, Scene* scene) {
  if (field_) {  // a tap elsewhere ends typing
    const Affine t = field_->toWorld();
    if (!field_->hits(t.inverse().apply(touch.point))) returnKeyboard();
  }
  if (!takes(*scene, touch.point)) return;
  const std::vector<Node*> hit = under(*scene, touch.point);
  // Made weak before the first handler is called, as each may destroy nodes further down the list.
  const std::vector<Weak<Node>> found(hit.begin(), hit.end());
  Held held{touch, {}, false, loop().frame};
  std::vector<Node*> asked;
  for (const Weak<Node>& node : found) {
    if (!node || !node->running_) continue;
    Node* taker = node.get();
    // A parent that takes the touch for itself steps in for the node that was hit, and the search
    // ends with it.
    for (Node* n = taker; n && !held.taken; n = n->parent_)
      if (n->takesTouch(touch)) held.taken = true, taker = n;
    // Several hit nodes can lead to the same parent, which is asked once.
    if (std::find(asked.begin(), asked.end(), taker) != asked.end()) continue;
    asked.push_back(taker);
    if (!asks(*taker, touch)) continue;
    const bool swallows = taker->touch() && taker->touch()->swallows;
    // A node that left the running scene in its own handler can't hear the end. The touch is noted
    // as done instead, so that a quick second one is refused.
    if (taker->running_)
      held.claimers.emplace_back(taker);
    else
      done_ = {touch.point, loop().frame, held.since};
    if (swallows || held.taken) break;
  }
  if (held.claimers.empty()) return;
  held.isOpen = isOpen(*scene, held);
  held_.push_back(std::move(held));
}

// A finger that nobody has came down in the scene before, or on a window that is gone, as on a stick: who
// keeps his finger takes it up.
void Input::pickUp(const Touch& touch, Scene& scene) {
  const auto isThere = [](const Weak<Node>& c) { return c && c->running_; };
  const auto has = [&](const Held& h) {
    return h.touch.finger == touch.finger && std::ranges::any_of(h.claimers, isThere);
  };
  // Nothing to do while a living claimer has the finger, and nothing is picked up beneath an open
  // window.
  if (std::ranges::any_of(held_, has) || scene.topWindow() != &scene) return;
  for (Node* node : under(scene, touch.point)) {
    if (!node->touch_->stays || !asks(*node, touch)) continue;
    // What is left of the finger has no living claimer; removing it keeps one entry for each
    // finger.
    std::erase_if(held_, [&](const Held& h) { return h.touch.finger == touch.finger; });
    return held_.push_back({touch, {Weak<Node>(*node)}, false, loop().frame});
  }
}

void Input::moved(Held& held) {
  // A copy, because held lies in a list that the handlers below may change.
  const Touch touch = held.touch;
  std::vector<Weak<Node>> cancelled;
  if (!held.taken) {
    Node* taker = nullptr;
    for (const Weak<Node>& c : held.claimers)
      for (Node* n = c.get(); n && !taker; n = n->parent_)
        if (n->takesTouch(touch)) taker = n;
    if (taker) {
      held.taken = true;
      // Starts from the parent, so the taker doesn't cancel itself. Claimers outside it keep the
      // touch and go on hearing moves.
      const auto below = [&](const Weak<Node>& c) { return c && isWithin(c->parent_, taker); };
      for (const Weak<Node>& c : held.claimers)
        if (below(c)) cancelled.push_back(c);
      std::erase_if(held.claimers, below);
      // Placed first, the taker hears the move before the remaining claimers.
      if (std::find(held.claimers.begin(), held.claimers.end(), Weak<Node>(taker)) == held.claimers.end())
        held.claimers.insert(held.claimers.begin(), Weak<Node>(taker));
    }
  }
  const std::vector<Weak<Node>> claimers = held.claimers;  // handlers may change the list of fingers
  for (const Weak<Node>& c : cancelled)
    if (c && c->running_) tell(*c, Phase::Cancelled, touch);
  for (const Weak<Node>& c : claimers)
    if (c && c->running_) tell(*c, Phase::Moved, touch);
}

void Input::finish(Held held, Phase phase) {
  for (const Weak<Node>& c : held.claimers)
    if (c && c->running_) tell(*c, phase, held.touch);
}

void Input::cancelTouches(bool all) {
  // The list is emptied before any handler runs. Touches whose last claimer wants to stay are put
  // back, unless all are to go.
  const auto held = std::exchange(held_, {});
  for (const Held& h : held) {
    const Node* last = h.claimers.back().get();
    const bool stays = !all && last && last->touch_ && last->touch_->stays;
    stays ? held_.push_back(h) : finish(h, Phase::Cancelled);
  }
}

void Input::cancelNow() {
  cancelTouches(true);
  releaseKeys();
}

// The next scene may ask for them. Not for the back key: letting go of it would close something there.
void Input::leaveScene() {
  // Copied before cancelNow, which empties the list and tells the old scene that the keys are up.
  std::vector<std::string> down = keys_;
  cancelNow();
  std::erase(down, "escape");
  keys_ = std::move(down);
}

// --- keys ---

void Input::tellKey(const std::string& name, bool down) {
  Scene* scene = director().running();
  if (!scene) return;
  // Gathered before the first call, since handlers may change the tree during the walk. Each node
  // is then checked again, as an earlier handler may have removed it.
  std::vector<Weak<Node>> hearers;
  scene->walk([&](Node& n) {
    if (n.keys_) hearers.emplace_back(n);
  });
  for (const Weak<Node>& n : hearers) {
    if (!n || !n->running_ || !n->keys_) continue;
    const auto f = down ? n->keys_->pressed : n->keys_->released;
    if (f) safely([&] { f(name); });
  }
}

void Input::releaseKeys() {
  // Emptied first, so a handler that asks for the keys finds none held.
  const auto all = std::move(keys_);
  keys_.clear();
  for (const std::string& k : all) tellKey(k, false);
}

void Input::keyNow(const std::string& name, bool down, Scene* scene) {
  // While typing, keys are neither recorded nor told to nodes. Letting go of escape or return ends
  // it.
  if (field_) {
    const auto deleteBack = typed_.deleteBack;
    if (down && name == "backspace" && deleteBack) safely([&] { deleteBack(); });
    if (!down && (name == "escape" || name == "return")) returnKeyboard();
    return;
  }
  const auto at = std::find(keys_.begin(), keys_.end(), name);
  // Passes only real changes: a repeated press finds the key in the list, and a release without a
  // known press doesn't.
  if (down == (at != keys_.end())) return;  // held, or pressed elsewhere
  if (down)
    keys_.push_back(name);
  else
    keys_.erase(at);
  // Back acts on release, and only if the window on top is still the one that was there at the
  // press.
  if (down && name == "escape") meant_ = Weak<Node>(scene->topWindow());
  tellKey(name, down);
  // What has come up since it was pressed isn't meant.
  if (!down && name == "escape" && scene->topWindow() == meant_.get()) back(*scene);
}

void Input::back(Scene& scene) {
  changeWindows(scene, [&] { safely([&] { scene.onBack(); }); });
}

// What another finger still holds may lie below a new window afterwards: letting go presses nothing there.
void Input::changeWindows(Scene& scene, const std::function<void()>& act) {
  // Only compared afterwards and not followed, since act may have destroyed that window.
  const Node* top = scene.topWindow();
  act();
  if (scene.topWindow() != top) cancelTouches(false);
}

void Input::takeKeyboard(Node& field, TextInput input) {
  // The same field just gets new handlers; its old ended isn't called.
  if (field_.get() == &field) {
    typed_ = std::move(input);
    return;
  }
  returnKeyboard();
  // Later key reports go to the field, so releases must be told now or listeners would believe the
  // keys still down.
  releaseKeys();
  field_ = field;
  typed_ = std::move(input);
}

void Input::returnKeyboard() {
  if (!field_) return;
  // Field and handlers are cleared before ended is called, so that it can take the keyboard again
  // without losing it here.
  field_.reset();
  const TextInput old = std::move(typed_);
  typed_ = {};
  if (old.ended) safely([&] { old.ended(); });
}

}  // namespace engine
