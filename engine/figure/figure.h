// A skeleton that plays its animations: fighters, effects and figures on show.
//
// Data are shared by all figures of a kind; each has its own pose, time and pictures. The node's origin is
// where it stands. Callbacks are collected while figures move on and delivered afterwards in order of time: a
// handler may set another animation, remove the figure or its owner. Once an animation was replaced, its
// waiting callbacks are dropped.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/scene/node.h"

namespace engine {

struct SkeletonData;  // skeleton.h

class Figure : public Node {
 public:
  // A data file with one to three atlases: body, clothes, weapon; the last that has a picture gives it.
  // Missing files give an empty figure that takes every call.
  Figure(std::string_view skeleton, std::vector<std::string> atlases, float scale = 1);
  explicit Figure(std::string_view file, float scale = 1);  // file.json, with file.atlas alone
  ~Figure() override;

  // An unknown name changes nothing, is logged once and sends no callback. Setting an animation restarts it.
  bool setAnimation(std::string_view name, bool loop);
  bool queueAnimation(std::string_view name, bool loop, double delay = 0);  // after the current round
  void clearTracks();
  void setToSetupPose();
  const std::string& animation() const;  // empty when none
  bool hasAnimation(std::string_view name) const;
  std::vector<std::string> animations() const;
  double animationLength(std::string_view name) const;
  void setTimeScale(double scale);  // 0 freezes
  double timeScale() const;
  void advance(double seconds);  // as if so much time had gone by; nobody is told
  // From "" is from any other; "" to "" is for all that have no time of their own.
  void setFade(std::string_view from, std::string_view to, double seconds);

  // One handler a kind.
  void onStart(std::function<void(const std::string& animation)> f);
  void onComplete(std::function<void(const std::string& animation)> f);  // each round, of looping ones too
  void onEnd(std::function<void(const std::string& animation)> f);       // replaced or cleared
  void onEvent(std::function<void(const std::string& event, const std::string& animation)> f);

  std::optional<Vec2> bone(
      std::string_view name) const;       // from the origin in the parent's measure, mirror included
  Node* follow(std::string_view bone);    // a child that keeps to the bone's place, not to its turn
  Node* slotNode(std::string_view slot);  // a child that turns with the slot; can be hidden
  void setSlotVisible(std::string_view slot, bool visible);
  bool setSlotPicture(std::string_view slot, std::string_view picture);  // any picture; "" puts its own back
  void setAtlas(size_t index, std::string_view atlas);  // 1 clothes, 2 weapon; the animation goes on

  void draw(Canvas& canvas) override;

  struct Pose;  // pose.h

 private:
  friend class FigureStage;
  std::unique_ptr<Pose> pose_;
};

// Loading ahead: reports once, after it has returned.
void loadSkeleton(std::string_view skeleton, std::vector<std::string> atlases, Owner owner,
                  std::function<void(const std::string& name, bool good)> report);
void dropSkeleton(std::string_view skeleton);
void dropSkeletons();

}  // namespace engine
