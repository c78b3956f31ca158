/*
 * Takes the game's calls on a figure and hands them to its Pose, which holds the skeleton,
 * atlases, track of animations and bones. Setting or queueing an animation changes the track and
 * marks the pose stale; settle() is called where the bones are needed. The figure joins the stage
 * when it is made and leaves it when it goes. Without a skeleton, questions get an empty answer
 * and changes to slots do nothing.
 */
#include "engine/figure/figure.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/canvas.h"
#include "engine/figure/pose.h"
#include "engine/figure/stage.h"

namespace engine {

Figure::Figure(std::string_view skeletonFile, std::vector<std::string> atlases, float scale)
    : pose_(std::make_unique<Pose>()) {
  setName(std::string(skeletonFile));
  pose_->data = skeleton(skeletonFile);
  pose_->scale = scale;
  // An empty name keeps its place as a null: setAtlas() goes by index, and the search for pictures
  // skips nulls.
  for (const std::string& file : atlases)
    pose_->atlases.push_back(file.empty() ? nullptr : pictures().atlas(file));
  // Comes after data and scale are set, since it places the bones with both.
  pose_->reset();
  figureStage().join(this);
}

Figure::Figure(std::string_view file, float scale)
    : Figure(std::string(file) + ".json", {std::string(file) + ".atlas"}, scale) {}

Figure::~Figure() { figureStage().leave(this); }

bool Figure::setAnimation(std::string_view name, bool loop) {
  const Animation* a = pose_->find(name);
  if (!a) return false;
  // Has to come before the track changes: the fade needs the name of the running animation and the
  // pose it has reached.
  pose_->beginFade(*a);
  pose_->track.set(*a, loop);
  pose_->stale = true;
  return true;
}

bool Figure::queueAnimation(std::string_view name, bool loop, double delay) {
  const Animation* a = pose_->find(name);
  if (!a) return false;
  pose_->track.queue(*a, loop, delay);
  pose_->stale = true;
  return true;
}

// The last pose stays until something else is set.
void Figure::clearTracks() {
  // Works the bones out while the track still has an animation; afterwards there is nothing left
  // to work them out from.
  pose_->settle();
  pose_->track.clear();
}

void Figure::setToSetupPose() {
  pose_->reset();
  // With an animation running, the setup pose lasts until the bones are next worked out; with none
  // it stays.
  pose_->stale = pose_->track.current() != nullptr;
}

const std::string& Figure::animation() const {
  static const std::string none;
  const Timing* current = pose_->track.current();
  return current ? current->name : none;
}

bool Figure::hasAnimation(std::string_view name) const { return pose_->data && pose_->data->has(name); }

std::vector<std::string> Figure::animations() const {
  return pose_->data ? pose_->data->names() : std::vector<std::string>();
}

double Figure::animationLength(std::string_view name) const {
  return pose_->data ? pose_->data->length(name) : 0;
}

void Figure::setTimeScale(double scale) {
  // NaN and infinity become 1. The rest is held between 0 and 1000, so that time can't run
  // backwards: -2 gives 0.
  pose_->timeScale = std::isfinite(scale) ? std::clamp(scale, 0.0, 1000.0) : 1;
}

double Figure::timeScale() const { return pose_->timeScale; }

void Figure::advance(double seconds) {
  pose_->advance(seconds);
  pose_->track.notices().clear();
}

void Figure::setFade(std::string_view from, std::string_view to, double seconds) {
  pose_->fades[{std::string(from), std::string(to)}] = seconds;
}

// Shared, so that a handler may set another one in its place.
void Figure::onStart(std::function<void(const std::string&)> f) { pose_->onStart = share(std::move(f)); }
void Figure::onComplete(std::function<void(const std::string&)> f) {
  pose_->onComplete = share(std::move(f));
}
void Figure::onEnd(std::function<void(const std::string&)> f) { pose_->onEnd = share(std::move(f)); }
void Figure::onEvent(std::function<void(const std::string&, const std::string&)> f) {
  pose_->onEvent = share(std::move(f));
}

std::optional<Vec2> Figure::bone(std::string_view name) const {
  const int i = pose_->data ? pose_->data->bone(name) : -1;
  if (i < 0) return std::nullopt;
  pose_->settle();
  const Affine& m = pose_->world[size_t(i)];
  // The bone's place goes through the figure's own scale and turn, then the figure's position is
  // taken off. At (100, 50) with scale 2, a bone at (10, 20) comes to (120, 90) and gives (20,
  // 40).
  return toParent().apply({m.tx, m.ty}) - position();
}

Node* Figure::follow(std::string_view bone) {
  const int i = pose_->data ? pose_->data->bone(bone) : -1;
  return i < 0 ? nullptr : &pose_->hang(*this, i, false);
}

Node* Figure::slotNode(std::string_view slot) {
  const int i = pose_->data ? pose_->data->slot(slot) : -1;
  // Nodes are kept by bone, so two slots on the same bone get the same node.
  return i < 0 ? nullptr : &pose_->hang(*this, pose_->data->slots[size_t(i)].bone, true);
}

void Figure::setSlotVisible(std::string_view slot, bool visible) {
  const int i = pose_->data ? pose_->data->slot(slot) : -1;
  // Working out a pose leaves this flag alone, so the slot stays hidden through changes of
  // animation.
  if (i >= 0) pose_->slots[size_t(i)].hidden = !visible;
}

bool Figure::setSlotPicture(std::string_view slot, std::string_view picture) {
  const int i = pose_->data ? pose_->data->slot(slot) : -1;
  if (i < 0) return false;
  FrameRef frame;
  if (!picture.empty()) {
    frame = pose_->look(picture);
    if (!frame) frame = pictures().find(picture);
    // Left before the slot is touched, so an unknown picture changes nothing.
    if (!frame) return false;
  }
  pose_->slots[size_t(i)].exchanged = frame;
  return true;
}

void Figure::setAtlas(size_t index, std::string_view atlas) {
  if (pose_->atlases.size() <= index) pose_->atlases.resize(index + 1);
  pose_->atlases[index] = atlas.empty() ? nullptr : pictures().atlas(atlas);
  // Emptied so that the next drawing looks up the pictures again, with the new atlas among them.
  pose_->frames.clear();
}

void Figure::draw(Canvas& canvas) { pose_->draw(canvas); }

}  // namespace engine
