// What a person writes about a posture, and how it becomes turned bones.
//
// A pose says where the feet stand, how high the hips are and which way arms and weapon point; the knees, and
// a second hand on the shaft, find their own way. So planted feet stay planted whatever the body does above
// them.
#pragma once
#include <array>
#include <map>
#include <string>

#include "tools/content/rig/body.h"

namespace content::rig {

enum Channel {
  // Hips: forward and up from standing.
  kHipX,
  kHipY,
  // The whole figure turned about the hip, + falls backwards. Lie 1: its lowest point touches the ground,
  // wherever the hips are.
  kRoll,
  kLie,
  // Trunk, + forward. Shoulders: 1 brings the near one forward, -1 takes it back. Head: + chin down.
  kLean,
  kTurn,
  kHead,
  // Arms: 0 hangs, 90 points ahead, 180 up, -90 back; the elbow is bent by so much.
  kNearArm,
  kNearElbow,
  kFarArm,
  kFarElbow,
  // Where the weapons point, in the same directions. Grip 1: the far hand holds the near weapon, so far along
  // it.
  kBlade,
  kFarBlade,
  kGrip,
  kGripAt,
  // Feet: forward, above ground, + toes up.
  kNearFootX,
  kNearFootUp,
  kNearFootTip,
  kFarFootX,
  kFarFootUp,
  kFarFootTip,
  // Air that meets the figure: cloth streams back, and up when it falls.
  kWind,
  kWindUp,
  kSpin,   // degrees about the upright axis: 180 shows the figure mirrored
  kSwell,  // a breath, in hundredths of the chest
  kChannels
};

using Pose = std::array<double, kChannels>;

// "near-arm": [20, 30] -> kNearArm, kNearElbow. Unknown words throw.
std::map<Channel, double> readPose(const Value& text);

Frame solve(const Body& body, const Pose& pose);

}  // namespace content::rig
