/*
 * Bakes movements into films of frames and writes these as compact tracks. In each small step
 * Follower pulls the pose towards the movement's target, solve makes a frame of it, and Cloth
 * swings the hanging chains from the bones as they then stand. Studio::film keeps each finished
 * film and may ask for others, to take over their cloth at the start or to meet their first frame
 * at the end. Written then rounds the frames and leaves out what does not change anything.
 */
#include "tools/content/rig/bake.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <stdexcept>

namespace content::rig {

namespace {

// Springs are followed by plain stepping, which stays steady only while a step is short against
// the quickest of them.
constexpr int kSteps = 8;  // of the simulation in one frame
constexpr double kStep = 1.0 / (kRate * kSteps);
constexpr double kQuickest = 1400;  // degrees a second

// How fast each value follows (rounds a second) and how much it swings past (1 = not at all). 0: exactly.
struct Muscle {
  double speed, calm;
};
Muscle muscle(int channel) {
  switch (channel) {
    case kLean:
      return {9, 0.62};
    case kTurn:
      return {10, 0.7};
    case kHead:
      return {7, 0.6};
    case kNearArm:
    case kFarArm:
      return {13, 0.66};
    case kNearElbow:
    case kFarElbow:
      return {12, 0.6};
    case kBlade:
    case kFarBlade:
      return {15, 0.62};
    case kHipY:
      return {11, 0.7};
    default:
      // Speed 0 makes Follower copy the target, without any delay.
      return {0, 1};
  }
}

// A damped spring for each channel. Start sets it down at rest on the target, so that the first
// step brings no jolt.
struct Follower {
  Pose now{}, speed{};
  void start(const Pose& target) { now = target, speed = {}; }
  void step(const Pose& target) {
    for (int c = 0; c < kChannels; c++) {
      const Muscle m = muscle(c);
      if (m.speed == 0) {
        now[c] = target[c];
        continue;
      }
      const double w = 2 * M_PI * m.speed;
      // The pull grows with the gap and the brake with the speed. The new speed moves the value in
      // the same step; the other way round, the spring would gain energy with each swing.
      speed[c] += (w * w * (target[c] - now[c]) - 2 * m.calm * w * speed[c]) * kStep;
      now[c] += speed[c] * kStep;
    }
  }
};

class Cloth {
 public:
  // Hangs anew, or goes on from where another movement left it.
  Cloth(const Body& body, std::vector<Strand> strands) : body_(body), strands_(std::move(strands)) {
    // No strands means a fresh start. Their points stay empty here, which tells swing to hang them
    // at the first step.
    if (strands_.empty())
      for (const Chain& chain : body.chains)
        strands_.push_back({&chain, {}, {}, std::vector<double>(chain.bones.size())});
  }
  const std::vector<Strand>& strands() const { return strands_; }

  void step(const Placed& placed, Point wind, double time, double length) {
    for (Strand& strand : strands_) swing(strand, placed, wind, time, length);
  }

  void write(const Placed& placed, Frame& frame) const {
    for (const Strand& strand : strands_) {
      // Strands keep angles against the world, but a frame wants them against the bone above.
      // Under a parent at 10, angles of 30 and 45 become 20 and 15.
      double parent = placed.angle[body_.bones[strand.chain->bones[0]].parent];
      for (size_t i = 0; i < strand.angles.size(); i++) {
        frame.angle[strand.chain->bones[i]] = std::remainder(strand.angles[i] - parent, 360);
        parent = strand.angles[i];
      }
    }
  }

 private:
  // Legs push a skirt: the front one lies on the foremost thigh, the back one on the hindmost.
  double restAngle(const Chain& chain, const Placed& placed) const {
    const double parent = placed.angle[body_.bones[chain.bones[0]].parent];
    // Without legs to follow, the rest is an angle against the world, so the chain hangs the same
    // however the body leans.
    if (chain.follows.empty()) return chain.rest;
    const double a = placed.angle[near_] - parent, b = placed.angle[far_] - parent;
    const double sa = placed.angle[nearShin_] - parent, sb = placed.angle[farShin_] - parent;
    // The 0 lets only a thigh in front push: thighs at 40 and -20 add 22 degrees.
    if (chain.follows == "front") return parent + chain.rest + 0.55 * std::max({a, b, 0.0});
    // The back takes shins into account too: a thigh at -20 with its shin at -40 makes -26, of
    // which 0.8 is -20.8.
    return parent + chain.rest + 0.8 * std::min({a * 0.7 + sa * 0.3, b * 0.7 + sb * 0.3, 0.0});
  }

  void swing(Strand& s, const Placed& placed, Point wind, double time, double length) {
    const Chain& chain = *s.chain;
    const size_t n = chain.bones.size();
    const int first = chain.bones[0], parent = body_.bones[first].parent;
    const Point root = placed.at[first];
    const double rest = restAngle(chain, placed);
    // One point more than bones: the root and the end of each. They begin 20 degrees off the rest,
    // and equal old and new points mean no speed.
    if (s.at.empty()) {
      s.at.push_back(root);
      for (size_t i = 0; i < n; i++) s.at.push_back(s.at[i] + turned({0, chain.lengths[i]}, rest - 20));
      s.before = s.at;
    }
    // A breeze that comes round as often as the movement does.
    const double rounds = std::max(1.0, std::round(length / 0.9)), phase = 2 * M_PI * rounds * time / length;
    s.at[0] = root;
    for (size_t i = 1; i <= n; i++) {
      // No speed is stored; it is the way gone in the last step.
      const Point speed = (s.at[i] - s.before[i]) * (1 / kStep);
      // The share of i delays the gust from point to point, so that it runs down the strand.
      const double gust = 1 + 0.32 * std::sin(phase - i * 1.1) + 0.1 * std::sin(2 * phase - i * 2.0);
      const Point air{wind.x * gust, wind.y - std::abs(wind.x) * 0.16 * std::cos(phase - i * 1.3)};
      // Air pushes by its speed against the cloth's own, so it also brakes in still air. Down is
      // positive y here.
      Point push = (air - speed) * chain.drag + Point{0, 2600 * chain.weight};
      if (chain.stiff > 0) {
        // The first bone strives for the rest, the second partly for the rest and partly for the
        // line of the first, and later ones go straight on from the bone above.
        const double want = i == 1 ? rest : (i == 2 ? rest * 0.4 + s.angles[i - 2] * 0.6 : s.angles[i - 2]);
        push = push + (s.at[i - 1] + turned({0, chain.lengths[i - 1]}, want) - s.at[i]) * chain.stiff;
      }
      s.before[i] = s.at[i];
      s.at[i] = s.at[i] + speed * kStep + push * (kStep * kStep);
    }
    // The points have moved freely and the bones are no longer as long as they should be. This
    // pass goes from the root down and sets each end anew from the point above it, so the order
    // matters.
    double above = placed.angle[parent];
    for (size_t i = 0; i < n; i++) {
      double angle = hanging(s.at[i], s.at[i + 1]);
      double turn = std::remainder(angle - above, 360);
      // The first bone is limited against the body, the others by their bend against the bone
      // above.
      const double least = i == 0 ? chain.least : -chain.bend, most = i == 0 ? chain.most : chain.bend;
      // Soft stops, so that cloth doesn't knock.
      if (turn < least) turn = least + (turn - least) * 0.1;
      // A tenth of the excess remains: with a limit of 30, a turn of 50 becomes 32.
      if (turn > most) turn = most + (turn - most) * 0.1;
      angle = above + turn;
      Point end = s.at[i] + turned({0, chain.lengths[i]}, angle);
      if (end.y > -chain.wide) {  // cloth lies down on the ground instead of hanging into it
        // The angle at which the end just touches the ground. With the upper point 50 above it, a
        // width of 5 and a length of 60, that is acos(45 / 60), about 41 degrees. The clamp covers
        // ground out of reach, and the sign keeps the side.
        const double flat =
            std::acos(std::clamp((-chain.wide - s.at[i].y) / chain.lengths[i], -1.0, 1.0)) * 180 / M_PI;
        angle = std::remainder(angle, 360) < 0 ? -flat : flat;
        end = s.at[i] + turned({0, chain.lengths[i]}, angle);
      }
      // Before the first pass the stored angles are only zeros, so there is nothing to measure a
      // step against.
      if (s.settled) {  // cloth may be quick, but it doesn't flip
        const double most = kQuickest * kStep, step = std::remainder(angle - s.angles[i], 360);
        if (std::abs(step) > most) {
          angle = s.angles[i] + std::copysign(most, step);
          end = s.at[i] + turned({0, chain.lengths[i]}, angle);
        }
      }
      s.angles[i] = angle;
      // The old point stays as it was, so the next step's speed already contains this correction.
      s.at[i + 1] = end;
      above = angle;
    }
    s.settled = true;
  }

  // Strands point into the body's chains, so the body must outlive the cloth and the strands taken
  // from it.
  const Body& body_;
  const int near_ = body_.find("thigh-near"), far_ = body_.find("thigh-far");
  const int nearShin_ = body_.find("shin-near"), farShin_ = body_.find("shin-far");
  std::vector<Strand> strands_;
};

// Goes the short way: halfway from 350 to 10 is 360, not 180.
double blendAngle(double a, double b, double k) { return a + std::remainder(b - a, 360) * k; }

}  // namespace

const Film& Studio::film(const std::string& name) {
  if (const auto found = films_.find(name); found != films_.end()) return found->second;
  const Move& move = moves_[name];
  Film film{name, move.length, move.loop, {}, &move, {}};
  Follower muscles;
  // A loop settles into its own rhythm instead of going on from another film. The film named by
  // after is made first, so such a chain must not lead back here.
  const bool follows = !move.after.empty() && !move.loop && move.after != name;
  Cloth cloth(body_, follows ? this->film(move.after).strands : std::vector<Strand>());
  const int total = std::max(1, int(std::lround(move.length * kRate)));
  // Were kRate 30, 0.51 seconds would make 15 frames and a span of 0.5. Advance stretches the time
  // so that the movement still ends on the last frame.
  const double span = double(total) / kRate;  // whole frames

  const auto advance = [&](double time, double air) {
    muscles.step(move.at(time / span * move.length));
    const Frame frame = solve(body_, muscles.now);
    cloth.step(place(body_, frame), {muscles.now[kWind], -muscles.now[kWindUp]}, air, span);
    return frame;
  };
  const auto keep = [&](Frame frame) {
    cloth.write(place(body_, frame), frame);
    film.frames.push_back(std::move(frame));
  };

  // Let everything come to rest, or into its rhythm, before the first frame.
  muscles.start(move.at(0));
  // A loop runs in whole rounds, at least two and at least 2.5 seconds, through negative times up
  // to 0, so it arrives in step: a span of 0.8 takes 4 rounds. Other movements hold their first
  // pose for 1.5 seconds.
  const int warm = move.loop ? total * kSteps * std::max(2, int(std::ceil(2.5 / span))) : int(1.5 / kStep);
  for (int i = warm; i > 0; i--) advance(move.loop ? -i * kStep : 0, move.loop ? -i * kStep : -i * kStep);
  keep(solve(body_, muscles.now));
  for (int i = 1; i <= total * kSteps; i++) {
    const Frame frame = advance(i * kStep, i * kStep);
    // One step in eight is kept; with the frame before the loop that makes total + 1.
    if (i % kSteps == 0) keep(frame);
  }
  // The simulation comes round only nearly, so the end is made equal to the beginning.
  if (move.loop) film.frames.back() = film.frames.front();

  // The strands as they hang after the last step, for films that go on from this one.
  film.strands = cloth.strands();
  // Without this, a next film that names this one as its after would start it again without end.
  // The reference is used beyond the nested call, so films_ must keep it valid while it grows.
  Film& made = films_[name] = std::move(film);  // known already, should the next one ask how this one ends

  // What hangs loose comes to meet the movement that usually follows.
  if (!move.then.empty() && move.then != name && !move.loop) {
    const Frame& goal = this->film(move.then).frames.front();
    // At most nine frames and two thirds of the film: 12 gives 8.
    const int count = std::min(total * 2 / 3, 9);
    for (int i = 0; i < count; i++) {
      // Goes backwards from the last frame, which takes the goal wholly; with 8 frames, the one 4
      // before it takes half, and earlier ones less.
      const double u = 1 - double(i) / count, k = u * u * (3 - 2 * u);
      Frame& frame = made.frames[made.frames.size() - 1 - size_t(i)];
      for (const Chain& chain : body_.chains)
        for (const int bone : chain.bones)
          frame.angle[size_t(bone)] = blendAngle(frame.angle[size_t(bone)], goal.angle[size_t(bone)], k);
    }
  }
  return made;
}

// Reads the film's movement through its pointer, so that must still exist.
Value written(const Body& body, const Film& film) {
  Value tracks = Value::map();
  // Values are stored as whole numbers of 1 / unit. A track that stays at its still value is left
  // out, and one that is constant otherwise shrinks to one entry: a steady shift of 3 becomes
  // [30].
  const auto track = [&](Value& bone, const char* name, auto&& read, double unit, double still) {
    Value list = Value::list();
    bool moves = false, matters = false;
    double last = 0;
    for (size_t i = 0; i < film.frames.size(); i++) {
      const double v = std::round(read(film.frames[i]) * unit);
      if (i > 0 && v != last) moves = true;
      if (v != still * unit) matters = true;
      last = v;
      list.push(v);
    }
    if (!matters) return;
    if (!moves) list = Value(Value::List{Value(last)});
    bone.set(name, std::move(list));
  };
  for (size_t b = 0; b < body.bones.size(); b++) {
    Value bone = Value::map();
    // Angles may pass 360; from frame to frame they take the short way.
    double turn = 0;
    bool first = true;
    track(
        bone, "r",
        [&](const Frame& f) {
          // Each angle builds on the one before, so read has to be called once a frame and in
          // order. 170 followed by -170 becomes 190, and whoever blends between them does not turn
          // the long way round.
          turn = first ? std::remainder(f.angle[b], 360) : turn + std::remainder(f.angle[b] - turn, 360);
          first = false;
          return turn;
        },
        10, 0);
    track(
        bone, "x", [&](const Frame& f) { return f.shift[b].x * body.scale; }, 10, 0);
    // The rig counts y downwards, the tracks upwards.
    track(
        bone, "y", [&](const Frame& f) { return -f.shift[b].y * body.scale; }, 10, 0);
    track(
        bone, "sx", [&](const Frame& f) { return f.stretch[b].x; }, 100, 1);
    track(
        bone, "sy", [&](const Frame& f) { return f.stretch[b].y; }, 100, 1);
    // A bone that keeps its rest throughout gets no entry.
    if (bone.size() > 0 || !bone.entries().empty()) tracks.set(body.bones[b].name, std::move(bone));
  }
  Value out = Value::map();
  // The first frame stands at time 0, so 16 frames span 15 gaps.
  out.set("length", std::round(film.frames.size() - 1.0) / kRate);
  out.set("rate", kRate);
  out.set("tracks", std::move(tracks));
  if (!film.move->pictures.empty()) {
    Value pictures = Value::map();
    for (const auto& [slot, changes] : film.move->pictures) {
      Value list = Value::list();
      for (const auto& [time, picture] : changes) list.push(Value(Value::List{time, picture}));
      pictures.set(slot, std::move(list));
    }
    out.set("pictures", std::move(pictures));
  }
  Value events = Value::list();
  auto sorted = film.move->events;
  // Stable, so that events at the same time keep the order in which the movement lists them.
  std::stable_sort(sorted.begin(), sorted.end(), [](auto& a, auto& b) { return a.first < b.first; });
  for (const auto& [time, event] : sorted) events.push(Value(Value::List{time, event}));
  if (events.size() > 0) out.set("events", std::move(events));
  return out;
}

}  // namespace content::rig
