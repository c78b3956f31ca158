/*
 * Works out where a figure's bones and slots are at a moment and draws them. advance() moves the
 * time and marks the pose stale; pose() mixes two stored rows of the animation into local, blends
 * in a running fade, chooses the slots' pictures and has place() turn local into world. Code that
 * needs the present bones calls settle() first. Whoever changes local must run place() before
 * world is read again.
 */
#include "engine/figure/pose.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/log.h"
#include "engine/draw/canvas.h"

namespace engine {

const Animation* Figure::Pose::find(std::string_view name) {
  const Animation* a = data ? data->find(name) : nullptr;
  if (!a && data && !name.empty()) logOnce("no animation " + std::string(name));
  return a;
}

// The last atlas that has the picture gives it: clothes and weapons lie over the body.
FrameRef Figure::Pose::look(std::string_view picture) const {
  for (auto a = atlases.rbegin(); a != atlases.rend(); ++a) {
    if (!*a) continue;
    if (FrameRef frame = (*a)->find(picture)) return frame;
  }
  return nullptr;
}

void Figure::Pose::reset() {
  stale = false;
  if (!data) return;
  local = data->rest;
  slots.resize(data->slots.size());
  // Picture and opacity go back; hidden and exchanged stay as the figure's callers left them.
  for (size_t i = 0; i < slots.size(); ++i) slots[i].picture = data->slots[i].picture, slots[i].alpha = 1;
  place();
}

double Figure::Pose::fadeTime(const std::string& from, const std::string& to) const {
  // The closest match wins. With run to hit at 0.2 and "" to "" at 0.1, run to hit takes 0.2 and
  // run to walk 0.1.
  auto it = fades.find({from, to});
  if (it == fades.end()) it = fades.find({"", to});
  if (it == fades.end()) it = fades.find({"", ""});
  return it == fades.end() ? 0 : it->second;
}

void Figure::Pose::beginFade(const Animation& to) {
  fadeLeft = 0;
  if (fades.empty() || !track.current()) return;
  const double seconds = fadeTime(track.current()->name, to.name);
  // Written this way round so that NaN is turned away as well as 0 and less.
  if (!(seconds > 0)) return;
  settle();
  fadeFrom = local;
  fadeLeft = fadeLength = seconds;
}

void Figure::Pose::advance(double seconds) {
  const Timing* before = track.current();
  if (!before) return;
  const bool mayFade = !fades.empty();
  // If a queued animation takes over in this step, the fade starts from these bones. Figures
  // without fades are spared the work.
  if (mayFade) settle();
  track.advance(seconds, timeScale);
  if (mayFade && track.current() != before) {
    // It came in its turn: fades from the pose of the frame before.
    const double time = fadeTime(before->name, track.current()->name);
    if (time > 0) fadeFrom = local, fadeLeft = fadeLength = time;
  }
  // Runs on the figure's own time, so a fade slows down and freezes with the animation.
  fadeLeft = std::max(0.0, fadeLeft - seconds * timeScale);
  stale = true;
}

void Figure::Pose::pose() {
  stale = false;
  const auto* a = static_cast<const Animation*>(track.current());
  if (!a) return;
  // Counted in rows: position 0.25 at a rate of 30 gives 7.5, half of row 7 and half of row 8.
  const double at = track.position() * a->rate;
  const size_t row = std::min(size_t(at), size_t(a->rows - 1));
  // At the end both are the last row, so nothing is read past it and the mix changes nothing.
  const size_t next = std::min(row + 1, size_t(a->rows - 1));
  const float part = float(at - double(row));

  const size_t width = local.size();
  const float* p = a->bones.data() + row * width;
  const float* q = a->bones.data() + next * width;
  float* to = local.data();
  for (size_t i = 0; i < width; ++i) to[i] = p[i] + (q[i] - p[i]) * part;
  // A bone that is mirrored in one row and not in the other would go flat in between: an axis from
  // 1 to -1 is 0 halfway. The nearer row gives its four matrix values whole instead.
  for (const int bone : a->turning) {
    const size_t i = size_t(bone) * Animation::kBone;
    const auto side = [i](const float* m) { return m[i] * m[i + 3] - m[i + 1] * m[i + 2] < 0; };
    if (side(p) != side(q)) std::copy_n((part < 0.5f ? p : q) + i, 4, to + i);
  }
  if (fadeLeft > 0) fade();

  for (size_t i = 0; i < slots.size(); ++i) {
    slots[i].picture = data->slots[i].picture;
    if (a->alphas.empty()) {
      slots[i].alpha = 1;
    } else {
      const float from = a->alphas[row * slots.size() + i];
      slots[i].alpha = from + (a->alphas[next * slots.size() + i] - from) * part;
    }
  }
  // Relies on the keys being in order of time: the walk stops at the first that is still to come,
  // and a later key of a slot replaces an earlier one. The small margin lets a key count at its
  // very moment despite rounding.
  for (const auto& key : a->pictures) {
    if (key.time > track.position() + 1e-9) break;
    slots[size_t(key.slot)].picture = key.picture;
  }
  place();
  for (const Hanging& h : hanging) {
    if (h.node) hangAt(*h.node, world[size_t(h.bone)], h.turns);
  }
}

// Means of matrices shrink where the angle between them is wide: each axis gets its length back.
void Figure::Pose::fade() {
  // The old pose's share: with 0.15 left of 0.2 it is 0.75, and it falls to 0.
  const float old = float(fadeLeft / fadeLength);
  for (size_t i = 0; i < local.size(); i += Animation::kBone) {
    const float* from = &fadeFrom[i];
    float* to = &local[i];
    for (const size_t axis : {size_t(0), size_t(2)}) {
      const float want =
          std::hypot(from[axis], from[axis + 1]) * old + std::hypot(to[axis], to[axis + 1]) * (1 - old);
      const float x = from[axis] * old + to[axis] * (1 - old),
                  y = from[axis + 1] * old + to[axis + 1] * (1 - old);
      // Two axes of length 1 at a right angle have a mean of length 0.71 halfway, which is
      // stretched back to 1.
      const float got = std::hypot(x, y);
      // Opposite axes can cancel out and leave no direction to stretch; then the new pose's axis
      // stays.
      if (got > 1e-4f) to[axis] = x * want / got, to[axis + 1] = y * want / got;
    }
    to[4] += (from[4] - to[4]) * old;
    to[5] += (from[5] - to[5]) * old;
  }
}

void Figure::Pose::place() {
  const size_t count = data->bones.size();
  world.resize(count);
  const Affine root{scale, 0, 0, scale, 0, 0};
  // A parent must stand before its children in the list, since its world matrix is read in the
  // same pass.
  for (size_t i = 0; i < count; ++i) {
    const float* m = &local[i * Animation::kBone];
    const int parent = data->bones[i].parent;
    world[i] = (parent < 0 ? root : world[size_t(parent)]) * Affine{m[0], m[1], m[2], m[3], m[4], m[5]};
  }
}

void Figure::Pose::draw(Canvas& canvas) {
  if (!data) return;
  settle();
  // Looked up once and kept by the skeleton's picture number; setAtlas() empties the list to have
  // it filled again.
  if (frames.size() != data->pictures.size()) {
    frames.clear();
    for (const std::string& picture : data->pictures) frames.push_back(look(picture));
  }
  const Affine toWorld = canvas.toWorld;
  const Color tint = canvas.tint;
  // A faded figure fades as one: no limb shows through another.
  const bool faded = tint.a < 255 && slots.size() > 1 && canvas.blend != Blend::Multiply;
  if (faded) {
    // Nothing on the canvas has been changed yet, so there is nothing to put back.
    if (tint.a == 0) return;
    canvas.beginGroup();
    // The slots are drawn at full strength within the group; endGroup() brings in the figure's
    // opacity, which would otherwise count twice.
    canvas.tint.a = 255;
  }
  const uint8_t opacity = canvas.tint.a;
  for (size_t i = 0; i < slots.size(); ++i) {
    const SlotState& slot = slots[i];
    if (slot.hidden || (slot.picture < 0 && !slot.exchanged)) continue;
    const Frame* frame = slot.exchanged ? slot.exchanged.get() : frames[size_t(slot.picture)].get();
    if (!frame || slot.alpha <= 0) continue;
    canvas.toWorld = toWorld * world[size_t(data->slots[i].bone)];
    canvas.tint.a = uint8_t(float(opacity) * slot.alpha);
    // Puts the picture's pivot on the bone: 40 wide with its pivot at 10, it reaches from -10 to
    // 30.
    canvas.frame(*frame, {-frame->pivot.x, -frame->pivot.y, frame->size.width, frame->size.height});
  }
  if (faded) canvas.endGroup(tint.a);
  canvas.toWorld = toWorld;
  canvas.tint = tint;
}

Node& Figure::Pose::hang(Figure& figure, int bone, bool turns) {
  // Entries whose node has gone are removed first, so the loop below can hand out a node without
  // asking.
  std::erase_if(hanging, [](const Hanging& h) { return !h.node; });
  for (const Hanging& h : hanging) {
    if (h.bone == bone && h.turns == turns) return *h.node;
  }
  Node& node = figure.add<Node>();
  hanging.push_back({Weak<Node>(node), bone, turns});
  // Brings world up to date, so that the new node stands right at once and not only after the next
  // pose().
  settle();
  hangAt(node, world[size_t(bone)], turns);
  return node;
}

void Figure::Pose::hangAt(Node& node, const Affine& m, bool turns) {
  node.setPosition(m.tx, m.ty);
  if (!turns) return;
  // Takes the matrix apart into the lengths of its two axes and the turn of the first; a = 0 and b
  // = 1 give -90 degrees. A negative determinant means a mirrored bone, and the height's scale
  // carries the sign.
  const float x = std::hypot(m.a, m.b), y = std::hypot(m.c, m.d);
  node.setRotation(float(std::atan2(-m.b, m.a) * 180 / std::numbers::pi));
  node.setScale(x, m.a * m.d - m.b * m.c < 0 ? -y : y);
}

}  // namespace engine
