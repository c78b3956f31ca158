/*
 * Turns a pose, a handful of numbers a person can write, into a turn, shift and stretch for each
 * bone. readPose maps words to channels, and solve does the rest in a fixed order: feet, then hips
 * as high as the legs allow, legs, trunk, arms, a far hand that grips the weapon, and last the
 * corrections against the ground. The later steps call place on the half-finished frame, so they
 * depend on everything set before them.
 */
#include "tools/content/rig/pose.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace content::rig {

namespace {

constexpr double kDegree = M_PI / 180;

struct Word {
  const char* name;
  std::vector<Channel> channels;
};
// The order of channels in a row is the order of the numbers in a pose.
const std::vector<Word>& words() {
  static const std::vector<Word> all = {
      {"hip", {kHipX, kHipY}},
      {"roll", {kRoll}},
      {"lie", {kLie}},
      {"lean", {kLean}},
      {"turn", {kTurn}},
      {"head", {kHead}},
      {"near-arm", {kNearArm, kNearElbow}},
      {"far-arm", {kFarArm, kFarElbow}},
      {"blade", {kBlade}},
      {"far-blade", {kFarBlade}},
      {"grip", {kGrip, kGripAt}},
      {"near-foot", {kNearFootX, kNearFootUp, kNearFootTip}},
      {"far-foot", {kFarFootX, kFarFootUp, kFarFootTip}},
      {"wind", {kWind, kWindUp}},
      {"spin", {kSpin}},
      {"swell", {kSwell}},
  };
  return all;
}

// Angles of a limb of two parts from a to b. side: 1 bends the middle joint forward (knee), -1 back (elbow).
std::pair<double, double> reach(Point a, Point b, double upper, double lower, double side) {
  // The law of cosines gives the bend at the upper joint: two parts of 50 with the ends 60 apart
  // bend by about 53 degrees. The clamp keeps the triangle possible, so acos gets a valid number.
  // For a target too far away, the limb points at it and ends short. Both angles returned are
  // absolute; callers subtract the first from the second.
  const double far = std::clamp(length(b - a), std::abs(upper - lower) + 1, upper + lower - 0.2);
  const double straight = hanging(a, b);
  const double bent = std::acos((upper * upper + far * far - lower * lower) / (2 * upper * far)) / kDegree;
  const double first = straight + side * bent;
  const Point middle = a + turned({0, upper}, first);
  const Point end = a + turned({0, far}, straight);
  return {first, hanging(middle, end)};
}

// Where the ankle is when the foot rests on its ball or its heel.
Point ankle(double x, double up, double tip) {
  // The pivot is measured from the ankle and keeps its place while the foot tips around it: the
  // ball for a negative tip, moving towards the toes down to -50, the heel otherwise. At tip 0
  // both give the same ankle, kSole above the sole, so nothing jumps.
  const Point pivot = tip < 0 ? Point{-20 + 0.24 * std::max(tip, -50.0), kSole} : Point{12, kSole};
  return Point{-x + pivot.x, -up} - turned(pivot, tip);
}

// The smaller of two values with the corner rounded off. If they differ by soft or more it is
// exactly the smaller; if they are equal it is a quarter of soft below them.
double softLeast(double a, double b, double soft) {
  const double h = std::clamp(0.5 + 0.5 * (b - a) / soft, 0.0, 1.0);
  return b + (a - b) * h - soft * h * (1 - h);
}

// The lowest point of the figure, for one that lies.
double lowest(const Body& body, const Placed& at) {
  static const struct {
    const char* bone;
    Point point;
  } marks[] = {{"torso", {30, -6}},    {"torso", {-28, -6}},    {"torso", {34, -84}},
               {"torso", {-34, -80}},  {"head", {34, -50}},     {"head", {-30, -30}},
               {"head", {4, -90}},     {"foot-near", {12, 11}}, {"foot-near", {-36, 11}},
               {"foot-far", {12, 11}}, {"foot-far", {-36, 11}}, {"shin-near", {-14, 2}},
               {"shin-far", {-14, 2}}, {"fore-near", {6, 2}},   {"fore-far", {6, 2}},
               {"hand-near", {0, 12}}, {"hand-far", {0, 12}}};
  // y runs down, so the lowest point has the largest y.
  double low = -1e9;
  for (const auto& mark : marks)
    if (int i = body.find(mark.bone); i >= 0)
      low = std::max(low, (at.at[i] + turned(mark.point, at.angle[i])).y);
  return low;
}

}  // namespace

std::map<Channel, double> readPose(const Value& text) {
  std::map<Channel, double> out;
  for (const auto& [name, value] : text.entries()) {
    const auto word =
        std::find_if(words().begin(), words().end(), [&](const Word& w) { return name == w.name; });
    if (word == words().end()) throw std::runtime_error("a pose has no \"" + name + "\"");
    // A bare number sets only the first channel of a word: "near-arm": 40 says nothing of the
    // elbow, which keeps what another pose or key gives it.
    if (value.isNumber()) {
      out[word->channels[0]] = value.number();
    } else {
      if (value.size() > word->channels.size())
        throw std::runtime_error("too many numbers in \"" + name + "\"");
      for (size_t i = 0; i < value.size(); i++) out[word->channels[i]] = value.at(i).number();
    }
  }
  return out;
}

Frame solve(const Body& body, const Pose& p) {
  Frame out(body.bones.size());
  const auto bone = [&](const char* name) {
    const int i = body.find(name);
    if (i < 0) throw std::runtime_error(std::string("the body plan has no bone ") + name);
    return i;
  };
  const int hip = bone("hip"), torso = bone("torso"), head = bone("head");
  const int thighs[] = {bone("thigh-near"), bone("thigh-far")},
            shins[] = {bone("shin-near"), bone("shin-far")};
  const int feet[] = {bone("foot-near"), bone("foot-far")};
  // Measured on the near leg and used for both, so the far leg has to have the same lengths.
  const double thigh = length(body.bones[shins[0]].at), shin = length(body.bones[feet[0]].at);

  // Feet first; the hips stand only as high as the legs reach.
  Point ankles[2];
  // Height of the hips above the ground, counted upwards, unlike the y of the bones.
  double high = -body.bones[hip].at.y + p[kHipY];
  for (int side = 0; side < 2; side++) {
    // The code counts on the three channels of a foot following one another: x, up, tip.
    const int k = side ? kFarFootX : kNearFootX;
    ankles[side] = ankle(p[k], p[k + 1], p[k + 2]);
    const double across = ankles[side].x - (-p[kHipX] + body.bones[thighs[side]].at.x),
                 most = thigh + shin - 1.5;
    // The height at which this leg is almost straight: the ankle's height plus the upright side of
    // the triangle. The floor of 900 keeps that side at 30 or more, however far the foot is out.
    const double reach = -ankles[side].y + std::sqrt(std::max(most * most - across * across, 900.0)) + 2;
    // A lifted foot needn't hold the hips down: its limit loosens step by step, by 60 at a height
    // of 16.
    const double loose = std::clamp(p[k + 1] / 16, 0.0, 1.0) * 60;
    high = softLeast(high, reach + loose, 5);
  }
  out.shift[hip] = {-p[kHipX], -high - body.bones[hip].at.y};
  for (int side = 0; side < 2; side++) {
    Point joint = body.bones[thighs[side]].at;
    out.shift[thighs[side]] = {(side ? 1 : -1) * 5 * p[kTurn], 0};
    joint = joint + out.shift[thighs[side]] + Point{-p[kHipX], -high};
    const auto [upper, lower] = reach(joint, ankles[side], thigh, shin, 1);
    out.angle[thighs[side]] = upper;
    // place adds up the angles from parent to child, so each bone gets its absolute angle minus
    // that of the one above. The foot thus keeps its tip whatever the knee does.
    out.angle[shins[side]] = lower - upper;
    out.angle[feet[side]] = p[(side ? kFarFootX : kNearFootX) + 2] - lower;
  }
  // Set after the legs were solved upright, so a roll turns the whole figure about the hips, feet
  // included.
  out.angle[hip] = p[kRoll];
  if (p[kSpin] != 0) {  // never quite edge on, where nothing would be left to see
    // At 60 degrees the cosine is 0.5 and the width stays 0.6; at 180 it is -1 and the figure is
    // mirrored.
    const double side = std::cos(p[kSpin] * kDegree);
    out.stretch[hip].x = side < 0 ? std::min(side, -0.6) : std::max(side, 0.6);
  }

  out.angle[torso] = -p[kLean];
  out.stretch[torso] = {1 + p[kSwell] / 100, 1 + p[kSwell] / 200};
  // Takes the lean of the torso out again, so the head keeps its own direction. The arms do the
  // same below.
  out.angle[head] = p[kLean] - p[kHead];

  const int arms[] = {bone("arm-near"), bone("arm-far")}, fores[] = {bone("fore-near"), bone("fore-far")};
  const int hands[] = {bone("hand-near"), bone("hand-far")},
            weapons[] = {bone("weapon-near"), bone("weapon-far")};
  const double breath = p[kSwell];  // lifts the shoulders and what hangs from them
  out.shift[arms[0]] = {-24 * p[kTurn], -0.6 * breath};
  out.shift[arms[1]] = {20 * p[kTurn], -0.6 * breath};
  for (int side = 0; side < 2; side++) {
    const double arm = p[side ? kFarArm : kNearArm] + breath * 0.8,
                 elbow = p[side ? kFarElbow : kNearElbow] + breath * 1.2;
    out.angle[arms[side]] = arm + p[kLean];
    out.angle[fores[side]] = elbow;
    // Arm and elbow are taken off so that "blade" is a direction of its own: with arm 30, elbow 20
    // and blade 90 the weapon turns by 40 against the hand.
    out.angle[weapons[side]] = p[side ? kFarBlade : kBlade] + breath * 0.7 - arm - elbow;
  }
  if (p[kGrip] > 0.01) {
    // The near weapon must be in place before the far hand can look for its point along it.
    const Placed now = place(body, out);
    const Point hold = now.at[weapons[0]] + turned({0, p[kGripAt]}, now.angle[weapons[0]]);
    const Point shoulder = now.at[arms[1]];
    const double upper = length(body.bones[fores[1]].at), lower = length(body.bones[hands[1]].at) + 8;
    auto [first, second] = reach(shoulder, hold, upper, lower, -1);
    // place has already included the roll and the hip will add it again, so it comes off here.
    first -= p[kRoll], second -= p[kRoll];
    // remainder takes the shorter way round: from 170 to -170 is 20 degrees on, so half a grip
    // gives 180 and not 0.
    const double arm = p[kFarArm] + p[kGrip] * std::remainder(first - p[kFarArm], 360);
    const double elbow = p[kFarElbow] + p[kGrip] * std::remainder(second - first - p[kFarElbow], 360);
    out.angle[arms[1]] = arm + p[kLean];
    out.angle[fores[1]] = elbow;
    out.angle[weapons[1]] = p[kFarBlade] - arm - elbow;
  }
  // A blade that would swing into the ground passes beside the body instead: it looks shorter.
  const Placed now = place(body, out);
  for (int side = 0; side < 2 && p[kLie] < 0.5; side++) {
    // deep is how far the tip would hang below the hand. With the hand 60 above the ground and
    // deep 80, the blade is drawn at 0.75 of its length, and never under 0.4.
    const double hand = -now.at[weapons[side]].y - 2,
                 deep = std::cos(now.angle[weapons[side]] * kDegree) * body.blade;
    if (deep > hand) out.stretch[weapons[side]].y = std::clamp(hand / deep, 0.4, 1.0);
  }
  if (p[kLie] > 0.01) {
    // Comes last, since any later change of an angle would move the lowest point. At full lie that
    // point touches the ground; at half, a figure floating 40 above it sinks by 20.
    const double low = lowest(body, place(body, out));
    out.shift[hip].y -= low * p[kLie];
  }
  return out;
}

}  // namespace content::rig
