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
  kHipX,
  kHipY,  // forward and up from standing
  kRoll,  // the whole figure turned about the hip, + falls backwards
  kLie,   // 1: the lowest point of the figure touches the ground, wherever the hips are
  kLean,  // trunk, + forward
  kTurn,  // shoulders: 1 brings the near one forward, -1 takes it back
  kHead,  // + chin down
  kNearArm,
  kNearElbow,  // arms: 0 hangs, 90 points ahead, 180 up, -90 back; elbow bent by that much
  kFarArm,
  kFarElbow,
  kBlade,
  kFarBlade,  // where the weapons point, same directions
  kGrip,
  kGripAt,  // 1: the far hand holds the near weapon, so far along it
  kNearFootX,
  kNearFootUp,
  kNearFootTip,  // feet: forward, above ground, + toes up
  kFarFootX,
  kFarFootUp,
  kFarFootTip,
  kWind,
  kWindUp,  // air that meets the figure: cloth streams back, and up when it falls
  kSpin,    // degrees about the upright axis: 180 shows the figure mirrored
  kSwell,   // chest, in hundredths
  kChannels
};

using Pose = std::array<double, kChannels>;

// "near-arm": [20, 30] -> kNearArm, kNearElbow. Unknown words throw.
std::map<Channel, double> readPose(const Value& text);

Frame solve(const Body& body, const Pose& pose);

}  // namespace content::rig
