// Strokes of a brush: what blades, blows and forces leave behind.
#include "tools/content/ink/recipe.h"

namespace content::ink {
namespace {

// From the rim's colour to the heart's. They meet within one stored pixel, without stairs.
Tone layers(const std::array<Tone, 3>& tones, double deep, double rim, double first, double second) {
  // The change runs from a third of rim before the border to a third after it: with rim and border
  // both 0.3, deep 0.2 gives 0 and 0.4 gives 1.
  const auto past = [&](double border) { return clamp01((deep - border) / rim * 1.5 + 0.5); };
  return blend(blend(tones[0], tones[1], past(first)), tones[2], past(second));
}

}  // namespace

Tone stroke(const std::array<Tone, 3>& tones, double v, double dry, double gone, double edge) {
  const double rim = std::max(edge, 1e-6);
  Tone t = layers(tones, v + (dry - 0.5) * 0.22, rim, 0.3, 0.56);
  // The first factor softens the edge. The second drops streaks whose dry is under gone - 0.12 and
  // keeps those above gone + 0.06 whole: at a gone of -0.1 none is lost, at 0.8 those up to 0.68
  // are.
  t.a = clamp01(v / rim) * smooth(gone - 0.12, gone + 0.06, dry);
  return t;
}

// A crescent: the trail of a swung blade. The edge is outside, the heart inside, thin lines follow within.
void arc(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double radius = b.how("radius", 100), width = b.how("width", radius * 0.42), from = b.how("from", 60);
  const double to = b.how("to", -60), flat = b.how("flat", 1), span = std::abs(to - from),
               sign = to < from ? -1 : 1;
  const auto tones = b.how.tones("ink", "red", "white");
  const double age = b.how.v["still"].truth() ? 0.3 : b.age;
  // Both are shares of the sweep. The head arrives at age 0.3; the tail sets out at 0.18 and stops
  // at 0.96, so a sliver is left at the end.
  const double head = easeOut(age / 0.3, 2), tail = std::pow(smooth(0.18, 1.0, age), 0.9) * 0.96;
  const double thin = 1 - 0.55 * smooth(0.3, 1, age), gone = blend(-0.1, 0.8, smooth(0.25, 1, age));
  const double reach = radius * 1.12 + 4;
  b.canvas.paint(
      at.x - reach, at.y - reach * flat, at.x + reach, at.y + reach * flat, [&](double x, double y) -> Tone {
        const double dx = x - at.x, dy = (y - at.y) / flat, r = std::hypot(dx, dy);
        if (r > reach || r < radius * 0.3) return {0, 0, 0, 0};
        // Degrees travelled since `from` in the direction of the swing, wrapped into 0..360 by the
        // next line. Sweeping from 60 to -60, a point at 30 has turned 30 of 120, while one at 90
        // wraps to 330 and falls outside.
        double turn = sign * (std::atan2(dy, dx) / kDegree - from);
        turn -= std::floor(turn / 360) * 360;
        // 0 at the tail, 1 at the head. The 0.02 keeps the divisor above zero at age 0, when both
        // stand at the start.
        const double s = (turn / span - tail) / std::max(head - tail, 0.02);
        if (s <= 0 || s >= 1) return {0, 0, 0, 0};
        const double along = turn * radius * kDegree;
        // Pointed at both ends and widest about two thirds of the way from tail to head.
        const double w = width * thin * std::pow(s, 0.75) * std::pow(1 - s, 0.4) * 1.75;
        const double outer =
            radius + (rough(along / 26, 0, b.seed) - 0.5) * width * 0.3 * (0.4 + 0.6 * (1 - s));
        const double deep = outer - r, dry = rough(along / 70, r / 2.6, b.seed + 5);
        if (deep > 0 && deep < w) {
          // Depth counts from the outer edge, so the first tone lies outside. The tail dries
          // first, as gone is up to 0.3 higher there.
          Tone t = stroke(tones, deep / w, dry, gone + (1 - s) * 0.3, 2 * b.canvas.soft() / w * 1.5);
          // `stroke` softens only the side where v is 0; without this fade the inner side would
          // end in a hard step.
          t.a *= clamp01((w - deep) / (2 * b.canvas.soft()));
          return t;
        }
        // Loose hairs of the brush.
        const double hairs = (deep - w) / (width * 0.5);
        if (hairs > 0.12 && hairs < 1 && s > 0.12) {
          Tone t = tones[0];
          // The threshold climbs from 0.7 at the stroke to 0.95 half a width further in, so the
          // hairs get sparser towards the centre.
          t.a = smooth(0.7 + 0.25 * hairs, 0.78 + 0.25 * hairs, noise(along / 90, r / 2.4, b.seed + 9)) *
                (1 - hairs) * thin;
          return t;
        }
        return {0, 0, 0, 0};
      });
}

// A straight stroke, pointed at the head: a thrust, a flying blade, a speed line.
void thrust(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double length = b.how("length", 200), width = b.how("width", 26) / 2,
               angle = b.how("angle", 0) * kDegree;
  const bool still = b.how.v["still"].truth(), stays = still || b.how.v["stays"].truth();
  const auto tones = b.how.tones("ink", "red", "white");
  // `still` shows the whole stroke at once; `stays` lets it shoot out until age 0.35 and then
  // keeps it, with no tail following.
  const double head = still ? 1 : easeOut(b.age / 0.35, 2), tail = stays ? 0 : smooth(0.2, 1, b.age) * 0.95;
  const double thin = stays ? 1 : 1 - 0.6 * smooth(0.3, 1, b.age);
  const double gone = stays ? 0.1 : blend(-0.1, 0.85, smooth(0.3, 1, b.age)), c = std::cos(angle),
               sn = std::sin(angle);
  const double ex = at.x + c * length, ey = at.y + sn * length, pad = width + 6;
  const double scroll = still ? b.age * 40 : 0;
  b.canvas.paint(
      std::min(at.x, ex) - pad, std::min(at.y, ey) - pad, std::max(at.x, ex) + pad, std::max(at.y, ey) + pad,
      [&](double x, double y) -> Tone {
        const double along = (x - at.x) * c + (y - at.y) * sn, side = -(x - at.x) * sn + (y - at.y) * c;
        const double s = (along / length - tail) / std::max(head - tail, 0.02);
        if (s <= 0 || s >= 1) return {0, 0, 0, 0};
        // Swells from nothing at the tail to full width at s 0.82, then closes to the point. At s
        // 0.41 it has 0.62 of the width already.
        const double shape = s > 0.82 ? std::pow((1 - s) / 0.18, 0.8) : std::pow(s / 0.82, 0.7);
        // The comparison gives 0 or 1 as second noise coordinate, so the two flanks waver
        // independently.
        const double w =
            width * thin * shape * (0.86 + 0.28 * rough((along + scroll) / 30, side > 0, b.seed));
        const double v = 1 - std::abs(side) / std::max(w, 0.01);
        if (v <= 0) return {0, 0, 0, 0};
        const double dry = rough((along + scroll) / 60, side / 2.2, b.seed + 3);
        return stroke(tones, v, dry, gone + (1 - s) * 0.45, 2 * b.canvas.soft() / std::max(w, 1.0) * 1.5);
      });
}

// The star of a blow.
void burst(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double radius = b.how("radius", 80), flat = b.how("flat", 1);
  const int spikes = int(b.how("spikes", 11));
  const auto tones = b.how.tones("ink", "red", "white");
  const double age = b.how.v["still"].truth() ? 0.3 : b.age;
  const double grown = 0.45 + 0.55 * easeOut(age / 0.35), hole = smooth(0.35, 1, age);
  b.canvas.paint(
      at.x - radius * 1.1, at.y - radius * flat * 1.1, at.x + radius * 1.1, at.y + radius * flat * 1.1,
      [&](double x, double y) -> Tone {
        const double dx = x - at.x, dy = (y - at.y) / flat, r = std::hypot(dx, dy),
                     turn = std::atan2(dy, dx) / (2 * M_PI) + 1;
        // Spikes of uneven width and length.
        const double pos = turn * spikes + 0.7 * noise(turn * spikes * 0.5, 0, b.seed, 0);
        const double i = std::floor(pos), f = pos - i;
        // Spikes a full lap apart share a key: with 11 of them, 5 and 16 both give 5. The 1 added
        // to turn keeps the number from going negative, where % would follow it.
        const uint32_t key = uint32_t(int(i) % spikes);
        const double tall = 0.52 + 0.48 * chance(b.seed, key), edge = std::abs(f - 0.5) * 2;
        // edge is 0 along the middle of a spike and 1 between two. Fully grown at radius 80, the
        // valleys lie at 27.2 and a spike with tall 1 reaches 80.
        const double bound = radius * grown * (0.34 + (tall - 0.34) * std::pow(1 - edge, 1.7));
        const double v = 1 - r / bound;
        if (v <= 0) return {0, 0, 0, 0};
        const double dry = rough(turn * 30, r / 30, b.seed + 2);
        Tone t = stroke({tones[0], tones[1], tones[2]}, v * 1.15, dry, -0.2, 3 * b.canvas.soft() / bound);
        const double inner = r / (radius * grown);
        // The hole opens from the centre after age 0.35. At age 1 its rim runs from 0.83 to 0.97
        // of the grown radius, shifted a little by dry, so the spike tips go last.
        t.a *= smooth(hole * 0.95 - 0.12, hole * 0.95 + 0.02, inner + (dry - 0.5) * 0.2);
        return t;
      });
}

// A ring that runs outwards; flat ones lie on the ground.
void ring(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double radius = b.how("radius", 100), flat = b.how("flat", 1), width = b.how("width", 16);
  const auto tones = b.how.tones("ink", "ink", "paper");
  const bool shrink = b.how.v["inward"].truth(), still = b.how.v["still"].truth();
  // An inward ring runs the growth backwards, from full radius to a quarter, while thinning and
  // drying still follow age forwards.
  const double grow = still ? 1 : blend(0.25, 1, easeOut(shrink ? 1 - b.age : b.age));
  const double r0 = radius * grow, w = width * (still ? 1 : 1 - 0.75 * smooth(0.2, 1, b.age)),
               gone = still ? 0.16 : blend(-0.05, 0.86, smooth(0.25, 1, b.age));
  const double spin = still ? b.age : 0;
  b.canvas.paint(at.x - radius - width, at.y - (radius + width) * flat, at.x + radius + width,
                 at.y + (radius + width) * flat, [&](double x, double y) -> Tone {
                   const double dx = x - at.x, dy = (y - at.y) / flat, r = std::hypot(dx, dy),
                                turn = std::atan2(dy, dx) / (2 * M_PI) + 1 + spin;
                   // One lap covers 16 noise units, and 16 is also the last argument; the calls
                   // below pair their numbers the same way. Change both together.
                   const double bumpy = r0 + (noise(turn * 16, 0, b.seed, 16) - 0.5) * w * 0.9;
                   const double thick = w * (0.45 + 0.75 * noise(turn * 5, 3, b.seed + 4, 5));
                   const double v = 1 - std::abs(r - bumpy) / std::max(thick, 0.01);
                   if (v <= 0) return {0, 0, 0, 0};
                   const double dry = 0.6 * noise(turn * 24, r / 3, b.seed + 5, 24) +
                                      0.4 * noise(turn * 60, r / 2, b.seed + 6, 60);
                   // One unit of y on the canvas is 1 / flat units of r, so a flat ring needs an
                   // edge that much softer.
                   return stroke(tones, v, dry, gone, 3 * b.canvas.soft() / thick / flat);
                 });
}

// Lightning: a crooked line that jumps from frame to frame.
void bolt(Brush& b) {
  const Point from = b.how.at("at", 0, 0);
  const double length = b.how("length", 260), angle = b.how("angle", 90) * kDegree, width = b.how("width", 9),
               bend = b.how("bend", 34);
  const int branches = int(b.how("branches", 3)), jumps = int(b.how("jumps", 5));
  const auto tones = b.how.tones("dark-thunder", "thunder", "white");
  // Each of the `jumps` equal spans of age has its own shape: with 5, age 0.5 gives floor(2.4975)
  // = 2. The 0.999 keeps age 1 from starting a sixth.
  const uint32_t seed = b.seed + uint32_t(std::floor(b.age * jumps * 0.999)) * 97;
  const double thin = b.how.v["loop"].truth() ? 1 : 1 - smooth(0.45, 1, b.age) * 0.9,
               alpha = b.how.v["loop"].truth() ? 1 : 1 - smooth(0.8, 1, b.age);
  struct Piece {
    Point a, b;
    double from, to;  // how wide
  };
  std::vector<Piece> all;
  const auto line = [&](Point start, double toward, double far, double wide, uint32_t key) {
    const int steps = std::max(3, int(far / 26));
    const double c = std::cos(toward), s = std::sin(toward);
    Point last = start;
    std::vector<Point> points = {start};
    for (int i = 1; i <= steps; i++) {
      // The offset is taken from the straight axis, not from the last point, so the line can't
      // drift away. It is smaller at the tip and on lines shorter than 120.
      const double along = far * i / steps, off = (chance(key, i) - 0.5) * bend * 2 * (i == steps ? 0.3 : 1) *
                                                  std::min(1.0, far / 120);
      const Point next{start.x + c * along - s * off, start.y + s * along + c * off};
      all.push_back({last, next, wide * (1 - 0.92 * (i - 1) / steps), wide * (1 - 0.92 * i / steps)});
      last = next;
      points.push_back(next);
    }
    return points;
  };
  const std::vector<Point> trunk = line(from, angle, length, width * thin, seed);
  for (int i = 0; i < branches; i++) {
    // Aims at an inner point, so that branches leave neither root nor tip. At least 3 steps make 4
    // points or more, so size - 2 can't wrap below zero.
    const size_t at = 1 + size_t(chance(seed, 70 + i) * (trunk.size() - 2));
    line(trunk[at], angle + (chance(seed, 80 + i) - 0.5) * 2.2, length * (0.2 + 0.2 * chance(seed, 90 + i)),
         width * 0.55 * thin, seed + 100 + i);
  }
  double left = 1e9, right = -1e9, bottom = 1e9, top = -1e9;
  for (const Piece& p : all)
    for (const Point& q : {p.a, p.b})
      left = std::min(left, q.x), right = std::max(right, q.x), bottom = std::min(bottom, q.y),
      top = std::max(top, q.y);
  b.canvas.paint(left - width, bottom - width, right + width, top + width, [&](double x, double y) -> Tone {
    double v = -1;
    for (const Piece& p : all) {
      // k is the nearest spot on the piece as a share of its length. Clamping it rounds the ends,
      // which closes the joints; the 1e-9 covers a piece of no length.
      const double dx = p.b.x - p.a.x, dy = p.b.y - p.a.y,
                   k = clamp01(((x - p.a.x) * dx + (y - p.a.y) * dy) / (dx * dx + dy * dy + 1e-9));
      // The strongest piece wins, so overlapping pieces merge instead of adding up.
      v = std::max(
          v, 1 - std::hypot(x - p.a.x - dx * k, y - p.a.y - dy * k) / std::max(blend(p.from, p.to, k), 0.5));
    }
    if (v <= 0) return {0, 0, 0, 0};
    const double rim = 3 * b.canvas.soft() / width;
    Tone t = layers(tones, v, rim, 0.3, 0.62);
    t.a = clamp01(v / rim) * alpha;
    return t;
  });
}

// Ribbons that wind up around whoever stands at the anchor.
void swirl(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double radius = b.how("radius", 60), height = b.how("height", 150), flat = b.how("flat", 0.28),
               width = b.how("width", 14);
  const int count = int(b.how("count", 3));
  const bool loop = b.how.v["loop"].truth(), behind = b.how.v["behind"].truth();
  const auto tones = b.how.tones("dark-jade", "jade", "white");
  const double gone = loop ? 0.1 : blend(0, 0.8, smooth(0.55, 1, b.age));
  for (int i = 0; i < count; i++) {
    // Looping ribbons are spread over the height and wrap from top to bottom: 3 of them start at
    // 0, 1/3 and 2/3. Otherwise the next line lets them rise together, less than 0.2 apart.
    double t = b.age + double(i) / count;
    t -= std::floor(t);
    if (!loop) t = b.age * 0.8 + 0.2 * i / count;
    // In a loop the ribbon is faded out at both ends of its climb, which hides the jump back to
    // the bottom.
    const double level = at.y + height * t, r = radius * (1 - 0.35 * t) * (loop ? std::min(1.0, 4 * t) : 1),
                 fade = loop ? smooth(0, 0.15, t) * (1 - smooth(0.75, 1, t)) : 1 - smooth(0.8, 1, b.age);
    // Two whole turns from age 0 to 1, so the head ends at the angle where it began and a loop
    // closes.
    const double lead = (b.age * 2 + double(i) / count) * 2 * M_PI;
    b.canvas.paint(at.x - r - width, level - (r + width) * flat - width, at.x + r + width,
                   level + (r + width) * flat + width, [&](double x, double y) -> Tone {
                     const double dx = x - at.x, dy = (y - level) / flat, turn = std::atan2(dy, dx);
                     // Without the key both halves are drawn. With it, true keeps the half above
                     // the ribbon's level and false the other, so two layers can enclose what is
                     // drawn between them. Writing false is not the same as leaving it out.
                     if ((dy > 0) != behind && b.how.v.has("behind")) return {0, 0, 0, 0};
                     // How far the point lies behind the head, in laps. Since along is cut below
                     // 0.25, a ribbon covers three quarters of a lap.
                     double s = (lead - turn) / (2 * M_PI);
                     s -= std::floor(s);
                     // Distance from the ring with y only partly flattened. At flat 0.28 the
                     // factor is 0.712, so front and back are about 0.39 as thick as the sides
                     // instead of 0.28.
                     const double along = 1 - s,
                                  edge = std::hypot(dx, dy * (0.6 + 0.4 * flat)) -
                                         r * std::hypot(std::cos(turn), std::sin(turn) * (0.6 + 0.4 * flat));
                     const double w = width / 2 * std::pow(along, 0.8) * (s < 0.04 ? s / 0.04 : 1);
                     const double v = 1 - std::abs(edge) / std::max(w, 0.01);
                     if (v <= 0 || along < 0.25) return {0, 0, 0, 0};
                     Tone c = stroke(tones, v, rough(turn * 4, edge / 2, b.seed + i),
                                     gone + (1 - along) * 0.4, 3 * b.canvas.soft() / std::max(w, 1.0));
                     c.a *= fade;
                     return c;
                   });
  }
}

}  // namespace content::ink
