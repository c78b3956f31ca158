/*
 * Turns the strokes written for a move into tracks and timed pictures for the bones and slots that
 * carry them. writtenStrokes hands a stroke to fit, which samples the moving weapon through blade
 * and returns a mark in pixels; that mark is then rounded into tracks and a run of numbered
 * pictures. strokeBones and strokeSlots give the fixed skeleton for this, so all three must agree
 * on kStrokes and on the names from "stroke-0" upward.
 */
#include <algorithm>
#include <cmath>

#include "tools/content/rig/bake.h"

namespace content::rig {

namespace {

constexpr double kFrameTime = 0.04;
// The drawn crescents: how far they reach round, and their radius in pixels of the screen.
constexpr struct {
  const char* name;
  double span;
} kCuts[] = {{"cut-s", 110}, {"cut-m", 180}, {"cut-l", 290}};
constexpr double kCutRadius = 150, kThrustLength = 200;
constexpr double kWarning = 0.22;  // before the blow

struct Blade {
  Point shoulder, hand, tip;
};

Blade blade(const Body& body, const Film& film, double time, bool far) {
  // Times outside the film hold its first or last frame. Two neighbours are mixed by k: f 1.5
  // takes half of frame 1 and half of frame 2. At the very end i stays one short and k becomes 1,
  // so a film needs at least two frames.
  const double f = std::clamp(time * kRate, 0.0, film.frames.size() - 1.0);
  const size_t i = std::min(size_t(f), film.frames.size() - 2);
  const double k = f - double(i);
  Blade out;
  for (int side = 0; side < 2; side++) {
    const Frame& frame = film.frames[i + size_t(side)];
    const Placed at = place(body, frame);
    const int weapon = body.find(far ? "weapon-far" : "weapon-near"),
              arm = body.find(far ? "arm-far" : "arm-near");
    const double share = side ? k : 1 - k;
    const Point tip = at.at[weapon] + turned({0, body.blade}, at.angle[weapon]);
    out.shoulder = out.shoulder + at.at[arm] * share;
    out.hand = out.hand + at.at[weapon] * share;
    out.tip = out.tip + tip * share;
  }
  return out;
}

struct Mark {
  std::string picture;
  Point at;  // pixels, y up
  double turn, wide, high, start;
};

Mark fit(const Body& body, const Film& film, const Stroke& stroke) {
  const bool far = stroke.picture.rfind("far-", 0) == 0;
  const std::string kind = far ? stroke.picture.substr(4) : stroke.picture;
  const double s = body.scale;
  if (kind == "thrust") {
    const Blade b = blade(body, film, stroke.time + 0.03, far);
    // A blade shorter than 120 counts as 120: at scale and size 1 that gives 120 * 1.3 / 200 =
    // 0.78 of the drawing.
    const double angle = hanging(b.hand, b.tip),
                 size = (std::max(length(b.tip - b.hand), 120.0) * 1.3 * s) / kThrustLength * stroke.size;
    const Point from = b.hand + (b.tip - b.hand) * 0.45;
    return {"thrust", {from.x * s, -from.y * s}, 90 + angle, size, size, stroke.time - 0.02};
  }
  if (kind == "glint") {
    const Point tip = blade(body, film, stroke.time, far).tip;
    return {kind, {tip.x * s, std::max(-tip.y * s, 40.0)}, 0, stroke.size, stroke.size, stroke.time};
  }
  if (kind != "cut")
    return {kind,       {-stroke.place.x * s, stroke.place.y * s}, stroke.angle, stroke.size, stroke.size,
            stroke.time};

  // Follow the tip to both sides as long as it is quick.
  const double step = 1.0 / 120;
  const auto angleAt = [&](double t) {
    const Blade b = blade(body, film, t, far);
    return hanging(b.shoulder, b.tip);
  };
  // Degrees per second, with a sign. The remainder makes a pass from 179 to -179 count as 2
  // degrees, not as -358.
  const auto speed = [&](double t) { return std::remainder(angleAt(t + step) - angleAt(t), 360) / step; };
  double peak = stroke.time, most = 0;
  for (double t = stroke.time - 0.05; t < stroke.time + 0.06; t += step)
    if (std::abs(speed(t)) > std::abs(most)) most = speed(t), peak = t;
  // The sweep grows while the blade turns the same way at more than 12 % of its peak speed, for
  // about 0.16 seconds to either side. A still blade has most 0, so both loops stop at once and
  // the size becomes 0.
  double from = peak, to = peak;
  while (from > 0 && peak - from < 0.16 && speed(from - step) * most > most * most * 0.12) from -= step;
  while (to < film.length && to - peak < 0.16 && speed(to) * most > most * most * 0.12) to += step;
  double span = 0, radius = 0;
  Point middle;
  int count = 0;
  for (double t = from; t < to; t += step, count++) {
    span += std::abs(speed(t)) * step;
    const Blade b = blade(body, film, t, far);
    radius = std::max(radius, length(b.tip - b.shoulder));
    middle = middle + b.shoulder;
  }
  middle = middle * (1.0 / std::max(count, 1));
  // The nearest span wins and a tie goes to the shorter: a sweep of 140 degrees takes cut-s, one
  // of 150 takes cut-m.
  const auto* best = &kCuts[0];
  for (const auto& cut : kCuts)
    if (std::abs(cut.span - span) < std::abs(best->span - span)) best = &cut;
  const double size = radius * s / kCutRadius * stroke.size;
  middle.y = std::min(middle.y, -radius * 0.86);  // low strokes graze the ground
  return {best->name,
          {middle.x * s, -middle.y * s},
          90 + angleAt(to) + (most > 0 ? 6 : -6),
          size,
          most > 0 ? size : -size,
          std::max(from, peak - 0.05)};  // never long before a heavy weapon
}

}  // namespace

// The root is number 0, so stroke-0 is bone 1; strokeSlots counts on this order with its i + 1.
Value strokeBones() {
  Value bones = Value::list();
  bones.push(Value::List{"root", -1, 0, 0, 0});
  for (int i = 0; i < kStrokes; i++) bones.push(Value::List{"stroke-" + std::to_string(i), 0, 0, 0, 0});
  return bones;
}

Value strokeSlots() {
  Value slots = Value::list();
  for (int i = 0; i < kStrokes; i++) slots.push(Value::List{"stroke-" + std::to_string(i), i + 1, ""});
  return slots;
}

Value writtenStrokes(const Body& body, const Film& film, bool warns) {
  std::vector<Stroke> strokes = film.move->strokes;
  const auto& events = film.move->events;
  const auto blow =
      std::find_if(events.begin(), events.end(), [](const auto& e) { return e.second == "gongji"; });
  // The warning goes in front so that it keeps its place when there are more strokes than
  // kStrokes. A blow at 0.8 with nothing raised glints at 0.58.
  if (warns && blow != events.end())
    strokes.insert(strokes.begin(),
                   {std::max(0.0, blow->first - kWarning - film.move->raised), "glint", {}, 0, 1});
  Value out = Value::map(), tracks = Value::map(), pictures = Value::map();
  out.set("length", std::round(film.frames.size() - 1.0) / kRate);
  out.set("rate", kRate);
  int next = 0;
  for (const Stroke& stroke : strokes) {
    if (next == kStrokes) break;
    const Mark mark = fit(body, film, stroke);
    const std::string name = "stroke-" + std::to_string(next++);
    const auto one = [](double v) { return Value(Value::List{std::round(v)}); };
    Value track = Value::map();
    // Angles and positions are written in tenths, scales in hundredths: a turn of 370 is brought
    // to 10 degrees and written as 100.
    track.set("r", one(std::remainder(mark.turn, 360) * 10));
    track.set("x", one(mark.at.x * 10));
    track.set("y", one(mark.at.y * 10));
    track.set("sx", one(mark.wide * 100));
    track.set("sy", one(mark.high * 100));
    tracks.set(name, std::move(track));
    Value changes = Value::list();
    const double start = std::max(mark.start, 0.0);
    for (int i = 0; i < kStrokeFrames; i++)
      changes.push(Value::List{std::round((start + i * kFrameTime) * 1000) / 1000,
                               mark.picture + "-" + std::to_string(i)});
    // Closes the run one frame time after the last picture began, so that this one also gets its
    // 0.04 seconds.
    changes.push(Value::List{std::round((start + kStrokeFrames * kFrameTime) * 1000) / 1000, ""});
    pictures.set(name, std::move(changes));
  }
  out.set("tracks", std::move(tracks));
  if (next > 0) out.set("pictures", std::move(pictures));
  return out;
}

}  // namespace content::rig
