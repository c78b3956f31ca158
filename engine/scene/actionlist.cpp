/*
 * Plays actions on nodes, frame by frame. run() puts a track into joining_, join() moves it to
 * tracks_, and tick() gives each track the time of the frame. advance() hands timed kinds to
 * begin() and apply() and goes down into groups through their own cells, passing on the time that
 * is left. Stopping only marks a track; the next join() erases it, so the lists keep still while
 * callbacks run. Positions are read and written through placeOf() and place(), which keep shake
 * offsets apart from the node's real place.
 */
#include "engine/scene/actionlist.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "engine/scene/loop.h"
#include "engine/scene/node.h"
#include "engine/scene/spec.h"

namespace engine {

using Kind = ActionSpec::Kind;

Running ActionList::run(Node& node, Action action, int tag) {
  Running handle;
  // The handle then keeps id 0, which no track has, as ids start at 1.
  if (!action.spec() || node.gone_) return handle;
  handle.id_ = ++last_;
  node.later_ = true;
  // The cell holds a bare pointer into the spec; the share stored beside it keeps the spec and its
  // parts alive as long as the track.
  joining_.push_back({handle.id_, &node, Cell(action.spec()), action.share(), tag});
  return handle;
}

Timer ActionList::after(Node& node, double seconds, std::function<void()> f) {
  Timer timer;
  // A delayed call is an ordinary track, so stopAll() on the node ends it too.
  const uint64_t id = run(node, sequence(delay(seconds), call(std::move(f))), -1).id_;
  if (id) timer.id_ = id | kTimer;
  return timer;
}

// Both lists are in the order of their ids.
ActionList::Track* ActionList::find(uint64_t id) {
  for (std::vector<Track>* list : {&joining_, &tracks_}) {
    const auto at = std::lower_bound(list->begin(), list->end(), id,
                                     [](const Track& t, uint64_t wanted) { return t.id < wanted; });
    // A track that is only waiting to be erased counts as not found. stopped is asked before node,
    // because after forget() the node pointer may no longer be followed.
    if (at != list->end() && at->id == id) return at->stopped || at->node->gone_ ? nullptr : &*at;
  }
  return nullptr;
}

bool ActionList::isRunning(uint64_t id) const { return id && const_cast<ActionList*>(this)->find(id); }

void ActionList::end(Track& track) {
  if (track.stopped) return;
  // Marked before undo() touches the node, and erased later, because tick() may be walking the
  // list right now.
  track.stopped = true;
  gaps_ = true;
  undo(*track.node, track.cell);
}

void ActionList::stop(uint64_t id) {
  if (Track* track = id ? find(id) : nullptr) end(*track);
}

// f must not start actions: run() could move joining_ in memory during this walk.
template <class F>
void ActionList::each(const Node& node, F f) {
  if (!node.later_) return;
  for (std::vector<Track>* list : {&tracks_, &joining_})
    for (Track& t : *list)
      if (t.node == &node && !t.stopped) f(t);
}

void ActionList::stopAll(const Node& node) {
  each(node, [this](Track& t) { end(t); });
}

void ActionList::stopTagged(const Node& node, int tag) {
  each(node, [&](Track& t) {
    if (t.tag == tag) end(t);
  });
}

bool ActionList::isRunning(const Node& node, int tag) const {
  bool found = false;
  const_cast<ActionList*>(this)->each(node, [&](Track& t) { found |= t.tag == tag; });
  return found;
}

// Unlike stopAll(), this takes nothing back, so the node itself is left alone.
void ActionList::forget(const Node& node) {
  each(node, [this](Track& t) { t.stopped = gaps_ = true; });
  std::erase_if(shaken_, [&](const Shaken& s) { return s.node == &node; });
}

// Reads gone_ through the node pointers, so it has to run while the removed nodes still exist.
void ActionList::sweep() {
  for (std::vector<Track>* list : {&tracks_, &joining_})
    for (Track& t : *list)
      if (!t.stopped && t.node->gone_) t.stopped = gaps_ = true;
  std::erase_if(shaken_, [](const Shaken& s) { return s.node->gone_; });
}

void ActionList::join() {
  if (gaps_) {
    // What functions hold may call back into the engine as it goes: first out of the lists, then gone.
    std::vector<std::shared_ptr<const ActionSpec>> dropped;
    for (std::vector<Track>* list : {&tracks_, &joining_})
      std::erase_if(*list, [&](Track& t) {
        if (t.stopped) dropped.push_back(std::move(t.spec));
        return t.stopped;
      });
    // Cleared before dropped is destroyed: if that destruction stops another track, the mark stays
    // set for the next join().
    gaps_ = false;
  }
  if (joining_.empty()) return;
  // What joins has higher ids than all that is in tracks_, so appending keeps the order that
  // find() searches by.
  tracks_.insert(tracks_.end(), std::make_move_iterator(joining_.begin()),
                 std::make_move_iterator(joining_.end()));
  joining_.clear();
}

void ActionList::tick(double seconds, uint32_t frame) {
  // Nothing joins during the walk, so the places in the list stand still.
  for (Track& t : tracks_) {
    // A paused node keeps its tracks but gets no time until frame reaches wakes_.
    if (t.stopped || frame < t.node->wakes_) continue;
    double left = seconds;
    // Starts as true, so that an advance() cut short by an exception ends the track instead of
    // being tried again in each frame.
    bool ended = true;
    safely([&] { ended = advance(t, t.cell, left); });
    if (ended && !t.stopped) t.stopped = gaps_ = true;
  }
}

// left goes in as the time to spend and comes out as what remains. Kinds that act at once leave it
// untouched, so the next step of a sequence gets all of it.
bool ActionList::advance(Track& track, Cell& cell, double& left) {
  const ActionSpec& s = *cell.spec;
  if (s.isTimed()) return advanceTimed(track, cell, left);
  Node& node = *track.node;
  switch (s.kind) {
    case Kind::Call:
      s.call();
      return true;
    case Kind::CallNode:
      s.callNode(node);
      return true;
    case Kind::Show:
      node.setVisible(true);
      return true;
    case Kind::Hide:
      node.setVisible(false);
      return true;
    case Kind::RemoveSelf:
      node.removeFromParent();
      return true;
    case Kind::FadeDescendants:
      node.walk([&](Node& n) {
        // The walk includes the node itself, which is not one of its descendants.
        if (&n != &node) n.run(s.parts[0]);
      });
      return true;
    default:
      return advanceGroup(track, cell, left);
  }
}

bool ActionList::advanceTimed(Track& track, Cell& cell, double& left) {
  const ActionSpec& s = *cell.spec;
  Node& node = *track.node;
  // Starting values are read at the first step, not when the action was described, so they include
  // what earlier steps did.
  if (!cell.begun) {
    cell.begun = true;
    begin(node, cell);
  }
  cell.elapsed += left;
  const double over = cell.elapsed - s.seconds;
  // The tolerance ends an action whose summed frame times fall a hair short, instead of spending
  // one more frame on it.
  const bool last = over > -kRounding;
  if (s.kind != Kind::Delay) {
    // A length of 0 always counts as last, so there is no division by zero.
    float t = last ? 1 : float(std::max(0.0, cell.elapsed) / s.seconds);
    if (s.eased) t = eased(s.ease, t, s.rate);
    apply(node, cell, t, last);
  }
  // With 0.29 s of 0.3 s played and 0.02 s coming in, 0.01 s goes on to the next step. ended must
  // be set after apply(), because the last step of a shake calls undo(), which skips ended cells.
  if (last) left = over, cell.ended = true;
  return last;
}

bool ActionList::advanceGroup(Track& track, Cell& cell, double& left) {
  const ActionSpec& s = *cell.spec;
  const auto gone = [&] { return track.stopped || track.node->gone_; };
  const auto waits = [&] { return loop().frame < track.node->wakes_; };  // a step has paused the node
  if (!cell.begun) {
    cell.begun = true;
    // Together needs a cell for each part; the other groups play one part at a time and use a
    // single cell again and again.
    if (s.kind == Kind::Together)
      for (const Action& a : s.parts) cell.parts.emplace_back(a.spec());
    else
      cell.parts.emplace_back(s.parts.empty() ? nullptr : s.parts[0].spec());
  }
  Cell& inner = cell.parts.empty() ? cell : cell.parts[0];

  switch (s.kind) {
    case Kind::Sequence:
      while (!s.parts.empty()) {
        // With 0.25 s to spend on steps of 0.1 s and 0.2 s, the first leaves 0.15 s, and the
        // second starts in the same frame at three quarters.
        if (!advance(track, inner, left)) return false;
        // A step may have stopped the track or removed the node; then no later step may begin.
        if (gone() || ++cell.index == int(s.parts.size())) return true;
        inner = Cell(s.parts[size_t(cell.index)].spec());
        if (waits()) return false;
      }
      return true;

    case Kind::Together: {
      bool all = true;
      // The part that ends last leaves the least: if parts leave 0.08 s and 0.03 s, the group
      // hands on 0.03 s.
      double least = left;
      for (Cell& part : cell.parts) {
        if (part.ended) continue;
        double mine = left;
        part.ended = advance(track, part, mine);
        if (gone()) return true;
        if (part.ended)
          least = std::min(least, mine);
        else
          all = false;
      }
      left = least;
      return all;
    }

    case Kind::Repeat:
      for (;;) {
        const double before = left;
        if (!advance(track, inner, left)) return false;
        if (gone()) return true;
        if (s.times >= 0 && ++cell.index >= s.times) return true;
        // A fresh cell makes begin() read the starting values again, so a relative action goes on
        // from where the last round left the node.
        inner = Cell(s.parts[0].spec());
        // What takes no time makes one round a frame, or it would never end.
        if (waits() || (s.times < 0 && before - left < kRounding)) return false;
      }

    default: {  // Warp: the parts are fed bent time
      cell.elapsed += left;
      const double over = cell.elapsed - s.seconds;
      const bool last = over > -kRounding;
      const double fed = s.seconds * cell.from[0];
      // from[0] is the furthest share of the length fed so far. Curves may dip, but time for the
      // parts must not run back, hence the maximum. With Ease::In at rate 2 over 1 s, going from
      // 0.5 s to 0.6 s feeds 0.36 - 0.25 = 0.11 s.
      cell.from[0] =
          std::max(cell.from[0], last ? 1 : eased(s.ease, float(cell.elapsed / s.seconds), s.rate));
      // The last step feeds all that is missing, and a little more, so that rounding cannot keep
      // the inner action from ending.
      double share = last ? s.seconds - fed + kRounding : s.seconds * cell.from[0] - fed;
      if (!inner.ended) inner.ended = advance(track, inner, share);
      if (last) left = over;
      return last;
    }
  }
}

void ActionList::begin(Node& node, Cell& cell) {
  float* f = cell.from;
  const float* v = cell.spec->v;
  switch (cell.spec->kind) {
    case Kind::MoveTo:
    case Kind::BezierTo: {
      const Vec2 p = placeOf(node);
      f[0] = p.x, f[1] = p.y;
      break;
    }
    case Kind::MoveBy:
    case Kind::JumpBy: {
      const Vec2 p = placeOf(node);
      // f[0] and f[1] are the start, f[2] and f[3] the place last written, which carry() compares
      // with the present one.
      f[0] = f[2] = p.x, f[1] = f[3] = p.y;
      break;
    }
    case Kind::ScaleTo:
      f[0] = node.scaleX_, f[1] = node.scaleY_;
      break;
    case Kind::RotateTo:
      // From 350 to 10 degrees the remainder of -340 is 20, so the turn runs from -10 to 10.
      f[0] = v[0] - std::remainder(v[0] - node.rotation_, 360.0f);
      break;  // the shorter way
    case Kind::RotateBy:
      // Without the whole turns, or what spins for days goes on in ever coarser steps.
      f[0] = f[2] = node.rotation_ = std::fmod(node.rotation_, 360.0f);
      break;
    case Kind::FadeTo:
      f[0] = node.opacity_;
      break;
    case Kind::TintTo:
      f[0] = node.color_.r, f[1] = node.color_.g, f[2] = node.color_.b;
      break;
    case Kind::Blink:
      f[0] = node.visible_;
      break;
    case Kind::Shake:
      ++shakenOf(node).count;
      break;
    default:
      break;
  }
}

void ActionList::apply(Node& node, Cell& cell, float t, bool last) {
  float* f = cell.from;
  const float* v = cell.spec->v;
  // The last step returns the target itself, since the formula could miss it by a rounding error.
  const auto between = [t, last](float from, float to) { return last ? to : from + (to - from) * t; };
  // Relative ones see what others have moved since their last step, so that each adds only its own share.
  const auto carry = [&](Vec2 offset) {
    const Vec2 now = placeOf(node);
    // With start 100, last written 120 and now 125, others have moved the node by 5: the start
    // becomes 105, and an offset of 30 gives 135.
    f[0] += now.x - f[2], f[1] += now.y - f[3];
    place(node, {f[0] + offset.x, f[1] + offset.y});
    f[2] = f[0] + offset.x, f[3] = f[1] + offset.y;
  };
  switch (cell.spec->kind) {
    case Kind::MoveTo:
      place(node, {between(f[0], v[0]), between(f[1], v[1])});
      break;
    case Kind::MoveBy:
      carry(last ? Vec2{v[0], v[1]} : Vec2{v[0] * t, v[1] * t});
      break;
    case Kind::ScaleTo:
      node.setScale(between(f[0], v[0]), between(f[1], v[1]));
      break;
    case Kind::RotateTo:
      node.setRotation(between(f[0], v[0]));
      break;
    case Kind::RotateBy: {
      f[0] += node.rotation_ - f[2];
      f[2] = f[0] + (last ? v[0] : v[0] * t);
      node.setRotation(f[2]);
      break;
    }
    case Kind::FadeTo:
      node.setOpacity(between(f[0], v[0]));
      break;
    case Kind::TintTo: {
      // Adding 0.5 rounds to the nearest value. The clamp is needed because a curve such as
      // BackOut goes past the target, and a float outside the range must not be cast to uint8_t.
      const auto part = [&](int i) { return uint8_t(std::clamp(between(f[i], v[i]) + 0.5f, 0.0f, 255.0f)); };
      node.setColor({part(0), part(1), part(2), node.color_.a});
      break;
    }
    case Kind::JumpBy: {
      // hop is the position within the present hop, and 4 * hop * (1 - hop) peaks at 1 in its
      // middle: with 2 hops, t = 0.25 is at full height.
      const float hop = last ? 0 : t * v[3] - std::floor(t * v[3]);
      carry({last ? v[0] : v[0] * t, (last ? v[1] : v[1] * t) + v[2] * 4 * hop * (1 - hop)});
      break;
    }
    case Kind::BezierTo: {
      const float u = 1 - t, a = u * u * u, b = 3 * t * u * u, c = 3 * t * t * u, d = t * t * t;
      place(node, last ? Vec2{v[4], v[5]}
                       : Vec2{a * f[0] + b * v[0] + c * v[2] + d * v[4],
                              a * f[1] + b * v[1] + c * v[3] + d * v[5]});
      break;
    }
    case Kind::Blink:
      // Each blink is hidden in its first half and visible in its second; the end restores what
      // begin() found.
      node.setVisible(last ? f[0] != 0 : t * v[0] - std::floor(t * v[0]) >= 0.5f);
      break;
    case Kind::Progress:
      node.setProgress(between(v[0], v[1]));
      break;
    case Kind::Tween: {
      if (cell.spec->step) cell.spec->step(node, t);
      break;
    }
    case Kind::Shake: {
      if (last) {
        undo(node, cell);
        break;
      }
      const Vec2 was{f[0], f[1]};
      f[0] = float(dice().real() * 2 - 1) * v[0], f[1] = float(dice().real() * 2 - 1) * v[1];
      const Vec2 p = placeOf(node);
      // Only the change of this shake enters the sum, so several shakes on one node add up: from 3
      // to -1 takes off 4.
      shakenOf(node).offset += Vec2{f[0], f[1]} - was;
      place(node, p);
      break;
    }
    default:
      break;
  }
}

// Takes back what must not stay when an action ends early: shakes and blinking, also within others.
void ActionList::undo(Node& node, Cell& cell) {
  if (!cell.begun || cell.ended) return;
  if (cell.spec->kind == Kind::Blink) node.setVisible(cell.from[0] != 0);
  if (cell.spec->kind == Kind::Shake) {
    const Vec2 p = placeOf(node);
    Shaken& s = shakenOf(node);
    s.offset -= Vec2{cell.from[0], cell.from[1]};
    // Set to zero outright, as adding and subtracting floats may leave a trace that would shift
    // the node.
    if (--s.count == 0) s.offset = {};
    place(node, p);
    if (s.count == 0) {
      node.shaken_ = false;
      // s refers into shaken_ and must not be used after this.
      std::erase_if(shaken_, [&](const Shaken& x) { return x.node == &node; });
    }
  }
  for (Cell& part : cell.parts) undo(node, part);
}

// --- places of nodes that shake: the offsets lie on top, so that the node returns exactly ---

ActionList::Shaken& ActionList::shakenOf(Node& node) {
  for (Shaken& s : shaken_)
    if (s.node == &node) return s;
  node.shaken_ = node.later_ = true;
  return shaken_.emplace_back(Shaken{&node, node.position_, {}, node.position_, 0});
}

Vec2 ActionList::placeOf(Node& node) {
  if (!node.shaken_) return node.position_;
  Shaken& s = shakenOf(node);
  if (!(node.position_ == s.shown)) {  // moved by others
    // With base 100 shown at 103, a node found at 113 was moved by 10, so the base becomes 110 and
    // the shake stays out of it.
    s.base += node.position_ - s.shown;
    s.shown = node.position_;
  }
  return s.base;
}

void ActionList::place(Node& node, Vec2 p) {
  if (!node.shaken_) return node.setPosition(p);
  Shaken& s = shakenOf(node);
  s.base = p;
  s.shown = p + s.offset;
  node.setPosition(s.shown);
}

bool Running::isRunning() const { return loop().actions.isRunning(id_); }
void Running::stop() const { loop().actions.stop(id_); }

}  // namespace engine
