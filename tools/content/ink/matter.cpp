// What flies, burns, rises and falls.
#include "tools/content/ink/recipe.h"

namespace content::ink {

namespace {

// Counts the sides that a ray to the right crosses; an odd number means inside. The strict
// comparison gives a shared corner to one of its two sides and passes over level sides, so the
// division never meets zero. The last point joins the first by itself, and the direction of the
// points does not matter.
bool insidePolygon(const std::vector<Point>& p, double x, double y) {
  bool in = false;
  for (size_t i = 0, j = p.size() - 1; i < p.size(); j = i++)
    if ((p[i].y > y) != (p[j].y > y) && x < (p[j].x - p[i].x) * (y - p[i].y) / (p[j].y - p[i].y) + p[i].x)
      in = !in;
  return in;
}

// A round head around `at` with radius `size`, flying towards `angle`, and a tail of length `tail`
// that tapers off behind it.
struct Drop {
  Point at;
  double size, angle, tail;
};

void drops(Brush& b, const std::vector<Drop>& all, const Tone& color, double alpha) {
  for (const Drop& drop : all) {
    if (drop.size < 0.4) continue;
    // The box has room for head and tail in any direction, so it needs no turning with the drop.
    const double c = std::cos(drop.angle), s = std::sin(drop.angle), pad = drop.size + drop.tail + 2;
    b.canvas.paint(
        drop.at.x - pad, drop.at.y - pad, drop.at.x + pad, drop.at.y + pad, [&](double x, double y) -> Tone {
          const double along = (x - drop.at.x) * c + (y - drop.at.y) * s,
                       side = -(x - drop.at.x) * s + (y - drop.at.y) * c;
          // Runs from 0 at the head to 1 at the end of the tail. With size 4 and tail 12, a point
          // 6 behind has back = 0.5, and the drop is 2 wide to either side there.
          const double back = along < 0 && drop.tail > 0 ? clamp01(-along / drop.tail) : 0;
          const double width = drop.size * (1 - back);
          // Distance to the edge, negative inside: a wedge behind the middle, a circle ahead of
          // it, or a circle all round without a tail.
          const double d =
              along < 0 && drop.tail > 0 ? std::abs(side) - width : std::hypot(along, side) - drop.size;
          Tone t = color;
          // Alpha falls from 1 to 0 across one stored pixel, with 0.5 right on the edge. Past the
          // tail's end the width is 0 and the axis itself would still count as edge, so a thin
          // line would run on to the box without the last factor.
          t.a = clamp01(0.5 - d / (2 * b.canvas.soft())) * alpha * (back >= 1 ? 0 : 1);
          return t;
        });
  }
}

}  // namespace

// Fills the polygon with smooth edges by testing 16 points in each pixel. It may be hollow or
// cross itself; where it covers itself twice it is open.
void polygon(Canvas& canvas, const std::vector<Point>& p, const Tone& color, double alpha) {
  double left = 1e9, right = -1e9, bottom = 1e9, top = -1e9;
  for (const Point& q : p)
    left = std::min(left, q.x), right = std::max(right, q.x), bottom = std::min(bottom, q.y),
    top = std::max(top, q.y);
  // A quarter of a stored pixel, so the four samples along an axis lie at -0.375, -0.125, 0.125
  // and 0.375 pixels from the middle.
  const double step = canvas.soft() / 2;
  canvas.paint(left - 1, bottom - 1, right + 1, top + 1, [&](double x, double y) -> Tone {
    int hit = 0;
    for (int i = 0; i < 4; i++)
      for (int j = 0; j < 4; j++) hit += insidePolygon(p, x + (i - 1.5) * step, y + (j - 1.5) * step);
    Tone t = color;
    // With 4 of the 16 points inside, the pixel gets a quarter of alpha.
    t.a = hit / 16.0 * alpha;
    return t;
  });
}

// Ink thrown on paper: a blot that bursts into drops.
void splash(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double radius = b.how("radius", 70), flat = b.how("flat", 1), fall = b.how("fall", 60);
  const int count = int(b.how("drops", 12));
  const double spread = b.how("spread", 360) * kDegree, toward = b.how("angle", 90) * kDegree;
  const auto tones = b.how.tones("ink", "ink", "ink");
  const double out = blend(0.3, 1, easeOut(b.age, 2.2)), left = 1 - smooth(0.45, 1, b.age);
  // The root makes the area of the blot, not its radius, follow `left`: at 0.25 the blot is still
  // half as wide.
  const double blot = radius * b.how("blot", 0.45) * (0.5 + 0.5 * easeOut(b.age / 0.3)) * std::sqrt(left);
  if (blot > 1)
    b.canvas.paint(at.x - radius, at.y - radius * flat, at.x + radius, at.y + radius * flat,
                   [&](double x, double y) -> Tone {
                     // Dividing by `flat` turns the circle into an ellipse. turn goes once from
                     // 0.5 to 1.5 around the blot.
                     const double dx = x - at.x, dy = (y - at.y) / flat, r = std::hypot(dx, dy),
                                  turn = std::atan2(dy, dx) / (2 * M_PI) + 1;
                     // Nine units of noise around the blot, repeating after nine, so the rim meets
                     // itself on the left side. The rim lies between 0.72 and 1.32 times blot;
                     // with the default 0.45 that is at most 0.594 of the radius at full growth,
                     // well inside the painted box.
                     const double edge = blot * (0.72 + 0.6 * noise(turn * 9, 0, b.seed, 9));
                     Tone t = tones[0];
                     // The first factor draws the smooth rim, the second lets the rough pattern
                     // eat into the blot as `left` sinks.
                     t.a = clamp01(0.5 + (edge - r) / (2 * b.canvas.soft())) *
                           smooth(0.9 - left, 1.05 - left, rough(x / 16, y / 16, b.seed + 3) + 0.02);
                     return t;
                   });
  std::vector<Drop> all;
  for (int i = 0; i < count; i++) {
    // Each drop has a slice of the spread to itself and a random place in its first 0.6. With 12
    // drops over 360 degrees a slice is 30 degrees and the shift at most 18. The starts 40, 80 and
    // 120 keep the random numbers for angle, distance and size apart for up to 40 drops.
    const double a = toward + ((i + 0.6 * chance(b.seed, 40 + i)) / count - 0.5) * spread;
    const double far = radius * (0.45 + 0.6 * chance(b.seed, 80 + i)) * out;
    const double size =
        radius * (0.035 + 0.075 * chance(b.seed, 120 + i)) * out * (1 - smooth(0.55, 1, b.age));
    // The fall grows with the square of the age, as under gravity, and is not flattened.
    const Point p{at.x + std::cos(a) * far, at.y + std::sin(a) * far * flat - fall * b.age * b.age};
    // The tail points back to the middle, since the drop's angle is its direction of flight, and
    // is gone at age 1.
    all.push_back({p, size, a, size * 3.4 * (1 - b.age)});
  }
  drops(b, all, tones[1], 1);
}

// Puffs of dust or smoke with a drawn curl, as on old scrolls.
void puffs(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double width = b.how("width", 160), size = b.how("size", 26), rise = b.how("rise", 16),
               drift = b.how("drift", 0), alpha = b.how("alpha", 0.95);
  const int count = int(b.how("count", 6));
  const auto tones = b.how.tones("dark-dust", "dust", "dark-dust");
  const bool loop = b.how.v["loop"].truth();
  struct Puff {
    double x, y, r;
    bool curled;
  };
  std::vector<Puff> all;
  for (int i = 0; i < count; i++) {
    const uint32_t key = uint32_t(i);
    // In a loop the puffs are spread evenly over the cycle: with 4 of them they are 0, 0.25, 0.5
    // and 0.75 ahead. Ages 0 and 1 thus give the same picture.
    const double t = loop ? std::fmod(b.age + double(i) / count, 1.0) : b.age, open = easeOut(t, 2);
    // From -1 at the left end to 1 at the right; a single puff stands in the middle, where the
    // formula would divide by zero.
    const double side = count == 1 ? 0 : 2.0 * i / (count - 1) - 1;
    // Puffs in the middle are larger, with a factor of 1.12 against 0.67 at the ends.
    const double r = size * (0.4 + 0.85 * chance(b.seed, key)) * (1.12 - 0.45 * side * side) *
                     (0.45 + 0.75 * open) * (1 - smooth(0.55, 1, t) * 0.75);
    const double x = at.x + side * width / 2 * (0.4 + 0.6 * open) + drift * open +
                     (chance(b.seed, 20 + key) - 0.5) * size * 0.9;
    // Sitting half a radius above the ground, puffs overlap at the foot. Just large ones with an
    // even number get a curl, so that the cloud does not look stamped.
    all.push_back({x, at.y + r * 0.5 + rise * open * (0.3 + chance(b.seed, 60 + key)), r,
                   r > size * 0.62 && i % 2 == 0});
  }
  const double gone = loop ? 0 : smooth(0.55, 1, b.age);
  double left = 1e9, right = -1e9, bottom = 1e9, top = -1e9;
  for (const Puff& p : all) {
    // The margin beyond the radius leaves room for the wobble of the rim below, which moves points
    // by up to 3.
    left = std::min(left, p.x - p.r * 1.3), right = std::max(right, p.x + p.r * 1.3);
    bottom = std::min(bottom, p.y - p.r * 1.3), top = std::max(top, p.y + p.r * 1.3);
  }
  // Distance to the nearest puff's edge. Taking the least one melts the circles into a single
  // outline with no lines where they overlap. A shift moves the circles left and up: at 0.13 a
  // puff of radius 20 moves 2.6 left and 3.38 up, and what then lies outside at the lower right
  // becomes the dark foot.
  const auto outside = [&](double x, double y, double shift) {
    double d = 1e9;
    for (const Puff& p : all)
      d = std::min(d, std::hypot(x - p.x + shift * p.r, y - p.y - shift * 1.3 * p.r) - p.r);
    return d;
  };
  b.canvas.paint(left, bottom, right, top, [&](double x, double y) -> Tone {
    // Bending the point instead of the circles makes rim, foot and curls waver together.
    const double wx = x + (noise(x / 14, y / 14, b.seed) - 0.5) * 6,
                 wy = y + (noise(x / 14, y / 14, b.seed + 1) - 0.5) * 6;
    const double d = outside(wx, wy, 0);
    if (d > 1) return {0, 0, 0, 0};
    // One light shape, its dark foot, and on some puffs the curl that old scrolls give to clouds.
    Tone t = blend(tones[1], tones[0], smooth(-0.8, 0.8, outside(wx, wy, 0.13)));
    for (const Puff& p : all) {
      if (!p.curled) continue;
      // r is a share of the puff's radius, and turn goes from 0 to 1 around it, starting on the
      // left.
      const double r = std::hypot(wx - p.x, wy - p.y) / p.r,
                   turn = std::atan2(wy - p.y, wx - p.x) / (2 * M_PI) + 0.5;
      // The curl is a spiral from 0.2 of the radius out to 0.7 in one turn. Multiplying by p.r
      // brings the distance back to pixels, so the stroke keeps its thickness on small and large
      // puffs; it swells along the way.
      const double line = std::abs(r - 0.2 - 0.5 * turn) * p.r,
                   thick = 0.5 + 1.6 * turn * std::min(1.0, p.r / 22);
      if (r < 0.74 && turn > 0.1) t = blend(tones[2], t, smooth(thick * 0.5, thick, line));
    }
    t.a = clamp01(0.5 - d / (2 * b.canvas.soft())) *
          smooth(gone * 1.15 - 0.14, gone * 1.15, rough(x / 13, y / 13, b.seed + 7) + 0.001) * alpha;
    return t;
  });
}

// Splinters of stone, wood, ice or paper that fly apart and fall.
void shards(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double far = b.how("radius", 90), size = b.how("size", 14), fall = b.how("fall", 90),
               flat = b.how("flat", 1);
  const int count = int(b.how("count", 9));
  const double spread = b.how("spread", 220) * kDegree, toward = b.how("angle", 90) * kDegree;
  const auto tones = b.how.tones("dark-stone", "stone", "stone");
  for (int i = 0; i < count; i++) {
    // Slices as for the drops of splash, here with a shift of up to 0.7 of a slice.
    const double a = toward + ((i + 0.7 * chance(b.seed, i)) / count - 0.5) * spread,
                 go = far * (0.5 + 0.6 * chance(b.seed, 30 + i)) * easeOut(b.age, 1.7);
    const double x = at.x + std::cos(a) * go, y = at.y + std::sin(a) * go * flat - fall * b.age * b.age;
    const double s = size * (0.5 + 0.8 * chance(b.seed, 60 + i)) * (1 - smooth(0.6, 1, b.age)),
                 turn = 6 * (chance(b.seed, 90 + i) - 0.5) * 4 * b.age + i;
    if (s < 0.7) continue;
    std::vector<Point> whole, dark;
    // Corners 0 and 2 lie far out and 1 and 3 at 0.42 of that, which makes a long splinter; each
    // is varied a little, by a random number of its own.
    for (int k = 0; k < 4; k++) {
      const double t = turn + k * M_PI / 2,
                   r = s * (k % 2 ? 0.42 : 1) * (0.8 + 0.4 * chance(b.seed, 120 + i * 4 + k));
      whole.push_back({x + std::cos(t) * r, y + std::sin(t) * r});
    }
    // Corners 0 and 2 span the long diagonal, so this triangle is one half of the splinter. It
    // must be painted after the whole, or it would be covered.
    dark = {whole[0], whole[1], whole[2]};
    polygon(b.canvas, whole, tones[1]);
    polygon(b.canvas, dark, tones[0]);
  }
}

// Tongues of fire; loops run round.
void flame(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double width = b.how("width", 60), height = b.how("height", 120);
  const bool loop = b.how.v["loop"].truth(), round = b.how.v["round"].truth();
  const auto tones = b.how.tones("dark-red", "fire", "gold");
  const double tall = loop ? 1 : easeOut(b.age / 0.3) * (1 - smooth(0.7, 1, b.age) * 0.7),
               gone = loop ? 0 : smooth(0.6, 1, b.age);
  const int rounds = 4;
  // In a loop the noise moves by 4 units from age 0 to 1, exactly the length after which it
  // repeats, so the last frame runs into the first. Change both together. Without a loop nothing
  // has to meet, and the fire may run faster.
  const double scroll = b.age * rounds * (loop ? 1 : 1.5);
  b.canvas.paint(at.x - width, at.y - 4, at.x + width, at.y + height * 1.1, [&](double x, double y) -> Tone {
    // Height as a share of the flame, 0 at the foot and 1 at the tip. The added 1 keeps the
    // division sound when `tall` is 0.
    const double h = (y - at.y) / (height * tall + 1);
    if (h < 0 || h > 1.05) return {0, 0, 0, 0};
    // The sway grows with the height, so the foot stays where it is.
    const double sway = (noise(h * 3 - scroll, 1, b.seed, rounds) - 0.5) * width * 0.9 * h;
    const double side = std::abs(x - at.x - sway) / (width / 2);
    const double tongues =
        0.5 + 0.5 * noise(h * 3.4 - scroll, (x - at.x) / width * 4.5 + 9, b.seed + 2, rounds);
    // A round fire starts narrow and swells over its lowest third; the other kind stands on a
    // broad foot of 0.6.
    const double foot = round ? std::sqrt(std::min(1.0, h * 3)) : std::min(1.0, 0.6 + 4 * h);
    const double body = std::pow(std::max(0.0, 1 - h), 0.75) * foot * (0.35 + 0.9 * tongues);
    // 1 on the axis and 0 at the edge. The lower limit avoids a division by zero at the tip, where
    // body vanishes.
    const double v = 1 - side / std::max(body, 0.01);
    if (v <= 0) return {0, 0, 0, 0};
    Tone t = tones[0];
    // Heat falls towards the edge and the tip. At v = 0.5 the foot has 0.575 and takes the third
    // tone, while at h = 0.8 it is 0.355 and takes the second.
    const double heat = v * (1.15 - h * 0.55);
    if (heat > 0.26) t = tones[1];
    if (heat > 0.56) t = tones[2];
    // v * body * width / 2 is the distance to the edge in pixels, for a rim one stored pixel soft;
    // the second factor lets the fire break up along its tongues.
    t.a = clamp01(v * body * width / 2 / (2 * b.canvas.soft())) * smooth(gone - 0.1, gone + 0.05, tongues) *
          b.how("alpha", 1);
    return t;
  });
}

// Blades, spears or crystals that shoot up from the ground (or down, with "down").
void blades(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double width = b.how("width", 160), height = b.how("height", 140), thick = b.how("thick", 16),
               lean = b.how("lean", 26) * kDegree;
  const int count = int(b.how("count", 5));
  const bool down = b.how.v["down"].truth(), still = b.how.v["still"].truth();
  const auto tones = b.how.tones("ink", "steel", "dark-steel");
  for (int i = 0; i < count; i++) {
    // Five blades come in the order 0, 4, 1, 3, 2, so the middle one is painted last and stands in
    // front.
    const int order = i % 2 ? count - 1 - i / 2 : i / 2;  // from the sides to the middle
    // Random numbers go by `order`, the place in the row; each blade starts up to a quarter of the
    // time late.
    const double side = count == 1 ? 0 : 2.0 * order / (count - 1) - 1, start = 0.25 * chance(b.seed, order);
    const double t = still ? 0.5 : clamp01((b.age - start) / (1 - start));
    double out = easeOut(t / 0.25, 3) * (1 - smooth(0.72, 1, t));
    const double tall = height * (1 - 0.45 * side * side) * (0.75 + 0.35 * chance(b.seed, 20 + order));
    // Side blades lean outwards: at the left end side is -1, and the angle is more than upright by
    // the full lean.
    const double angle = M_PI / 2 - side * lean;
    // Feet in the middle stand up to 6 lower, which fits their place in front.
    Point foot{at.x + side * width / 2, at.y - 6 * (1 - std::abs(side))};
    double from = 0;
    if (down) {  // falls, sticks, fades
      // How far the blade still hangs back along its own axis: 2.2 heights at first, 0 once it has
      // struck. From here on `out` is its opacity and no longer its length.
      from = height * 2.2 * (1 - easeOut(t / 0.3, 1));
      out = t <= 0 ? 0 : 1 - smooth(0.8, 1, t);
    }
    if (out < 0.03) continue;
    const double c = std::cos(angle), s = std::sin(angle),
                 w = thick / 2 * (0.8 + 0.4 * chance(b.seed, 40 + order));
    // Turns a place on the blade, along its axis and across it, into one on the picture. `from`
    // moves the whole blade, so the shapes below need not know about the fall.
    const auto point = [&](double along, double across) {
      return Point{foot.x + c * (along + from) - s * across, foot.y + s * (along + from) + c * across};
    };
    const double top = down ? tall : tall * out, alpha = down ? out : 1;
    // Never longer than the blade itself, so that a short one is all tip and the shape does not
    // turn inside out.
    const double tip = std::min(top, thick * 1.8);
    if (down) {
      // A falling blade has its point at the foot. The outline is 1.5 wider on each side and comes
      // first; the two halves painted over it leave a dark rim.
      polygon(
          b.canvas,
          {point(0, 0), point(tip, -w - 1.5), point(top, -w - 1.5), point(top, w + 1.5), point(tip, w + 1.5)},
          tones[0], alpha);
      polygon(b.canvas, {point(2, 0), point(tip, -w), point(top, -w), point(top, 0)}, tones[1], alpha);
      polygon(b.canvas, {point(2, 0), point(tip, w), point(top, w), point(top, 0)}, tones[2], alpha);
    } else {
      // A rising blade points to its top, where the outline reaches 2 further than the halves.
      polygon(b.canvas,
              {point(0, -w - 1.5), point(0, w + 1.5), point(top - tip, w + 1.5), point(top + 2, 0),
               point(top - tip, -w - 1.5)},
              tones[0], alpha);
      polygon(b.canvas, {point(0, 0), point(0, w), point(top - tip, w), point(top, 0)}, tones[1], alpha);
      polygon(b.canvas, {point(0, 0), point(0, -w), point(top - tip, -w), point(top, 0)}, tones[2], alpha);
    }
  }
}

// A ball of force with a turning skin.
void orb(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double radius = b.how("radius", 30);
  const bool loop = b.how.v["loop"].truth();
  const auto tones = b.how.tones("ink", "fire", "white");
  const double size = radius * (loop ? 1 : easeOut(b.age / 0.5) * (1 - smooth(0.8, 1, b.age)));
  if (size < 1) return;
  // The skin reaches at most 1.0 times size, so this box holds it with room to spare.
  b.canvas.paint(at.x - radius * 1.2, at.y - radius * 1.2, at.x + radius * 1.2, at.y + radius * 1.2,
                 [&](double x, double y) -> Tone {
                   // Adding the age turns the skin once round from age 0 to 1, so a loop closes.
                   const double dx = x - at.x, dy = y - at.y, r = std::hypot(dx, dy) / size,
                                turn = std::atan2(dy, dx) / (2 * M_PI) + 1 + b.age;
                   // Seven units around with a repeat of seven: the rim has no seam, neither at
                   // the left side nor between the ends of a loop. v is the depth below the rim as
                   // a share of size.
                   const double edge = 0.9 + 0.2 * (noise(turn * 7, 0, b.seed, 7) - 0.5), v = (edge - r);
                   if (v <= 0) return {0, 0, 0, 0};
                   // Adding r * 3 to the angle winds the bands into a spiral.
                   const double band = noise(turn * 6 + r * 3, r * 3, b.seed + 1, 6);
                   // The bands move the borders between tones. At v = 0.4 a band of 0 gives the
                   // core's tone, and one of 0.5 moves the border to 0.51, so the middle tone
                   // shows.
                   Tone t = v < 0.16 + band * 0.12 ? tones[0] : v < 0.4 + band * 0.22 ? tones[1] : tones[2];
                   t.a = clamp01(v * size / (2 * b.canvas.soft()));
                   return t;
                 });
}

// Cracks in the ground, seen flat.
void crack(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double radius = b.how("radius", 120), flat = b.how("flat", 0.3), width = b.how("width", 9);
  const int count = int(b.how("count", 7));
  const auto tones = b.how.tones("ink", "ink", "dark-red");
  // A still crack is held at an age past its growth and before 0.6, so its inner stroke shows.
  const double age = b.how.v["still"].truth() ? 0.4 : b.age;
  const double out = easeOut(age / 0.25), alpha = 1 - smooth(0.65, 1, age);
  std::vector<std::pair<std::vector<Point>, double>> lines;
  for (int i = 0; i < count; i++) {
    const double a = 2 * M_PI * (i + 0.5 * chance(b.seed, i)) / count,
                 far = radius * (0.6 + 0.4 * chance(b.seed, 20 + i)) * out;
    std::vector<Point> line = {{at.x, at.y}};
    for (int k = 1; k <= 5; k++) {
      // Each joint strays by up to 0.25 radians from the crack's direction. Eight numbers are set
      // aside per crack, more than its five joints use, so cracks do not share any.
      const double r = far * k / 5, off = (chance(b.seed, 40 + i * 8 + k) - 0.5) * 0.5;
      line.push_back({at.x + std::cos(a + off) * r, at.y + std::sin(a + off) * r * flat});
    }
    for (size_t k = 0; k + 1 < line.size(); k++) {
      const Point p = line[k], q = line[k + 1];
      // Half widths at both ends of a piece: with width 9 the first runs from 4.5 to 3.6, and the
      // fifth ends in a point at 0. The tiny addition to the length avoids a division by zero
      // while the crack has no length yet.
      const double w0 = width * (1 - k / 5.0) / 2, w1 = width * (1 - (k + 1) / 5.0) / 2,
                   l = std::hypot(q.x - p.x, q.y - p.y) + 1e-6;
      // The unit vector across the piece, used to set the corners on either side.
      const double nx = -(q.y - p.y) / l, ny = (q.x - p.x) / l;
      polygon(b.canvas,
              {{p.x + nx * w0, p.y + ny * w0},
               {q.x + nx * w1, q.y + ny * w1},
               {q.x - nx * w1, q.y - ny * w1},
               {p.x - nx * w0, p.y - ny * w0}},
              tones[0], alpha);
      // While the crack is young, a stroke of 0.4 of the width glows inside it.
      if (age < 0.6)
        polygon(b.canvas,
                {{p.x + nx * w0 * 0.4, p.y + ny * w0 * 0.4},
                 {q.x + nx * w1 * 0.4, q.y + ny * w1 * 0.4},
                 {q.x - nx * w1 * 0.4, q.y - ny * w1 * 0.4},
                 {p.x - nx * w0 * 0.4, p.y - ny * w0 * 0.4}},
                tones[2], alpha);
    }
  }
}

// Many short strokes: rain, arrows, speed lines that run to or from a point.
void lines(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double width = b.how("width", 200), height = b.how("height", 200), length = b.how("length", 60),
               thick = b.how("thick", 3), angle = b.how("angle", -90) * kDegree;
  const int count = int(b.how("count", 14));
  const bool loop = b.how.v["loop"].truth(), radial = b.how.v["radial"].truth();
  const auto tones = b.how.tones("ink", "ink", "ink");
  for (int i = 0; i < count; i++) {
    // In a loop each stroke has a random lead and is wrapped into 0..1. Otherwise it starts up to
    // 0.35 late, and is left out while t is not above 0.
    double t = b.age + chance(b.seed, i) * (loop ? 1 : -0.35);
    if (loop) t -= std::floor(t);
    if (t <= 0 || t >= 1) continue;
    double a = angle, x = at.x + (chance(b.seed, 30 + i) - 0.5) * width,
           y = at.y + (chance(b.seed, 60 + i) - 0.5) * height;
    if (radial) {
      a = 2 * M_PI * (i + 0.6 * chance(b.seed, 90 + i)) / count;
      // Strokes run outwards from a quarter of the half width to the whole of it; the height then
      // squeezes the circle to an ellipse.
      const double r = blend(0.25, 1, easeOut(t)) * width / 2;
      x = at.x + std::cos(a) * r, y = at.y + std::sin(a) * r * height / width;
    } else {
      // Over its life a stroke travels the length of `height` and passes its random place at t =
      // 0.5.
      x += std::cos(a) * (t - 0.5) * height, y += std::sin(a) * (t - 0.5) * height;
    }
    // The sine lets a stroke grow from nothing and shrink to nothing, so none pops in or out.
    const double l = length * std::sin(M_PI * t), c = std::cos(a), s = std::sin(a),
                 w = thick * (0.6 + 0.6 * chance(b.seed, 120 + i)) / 2;
    if (l < 2) continue;
    // A thin diamond, pointed at both ends and widest in the middle.
    polygon(b.canvas,
            {{x - c * l / 2, y - s * l / 2},
             {x - s * w, y + c * w},
             {x + c * l / 2, y + s * l / 2},
             {x + s * w, y - c * w}},
            tones[size_t(i) % 3]);
  }
}

// Leaves, petals, feathers or sparks that drift.
void petals(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double width = b.how("width", 200), height = b.how("height", 160), size = b.how("size", 9),
               rise = b.how("rise", -60);
  const int count = int(b.how("count", 10));
  const bool loop = b.how.v["loop"].truth();
  const auto tones = b.how.tones("red", "petal", "petal");
  for (int i = 0; i < count; i++) {
    double t = b.age + (loop ? chance(b.seed, i) : 0);
    t -= std::floor(t);
    const double side = (chance(b.seed, 20 + i) - 0.5), out = loop ? 1 : easeOut(t);
    const double x = at.x + side * width * out + std::sin(2 * M_PI * (t + chance(b.seed, 40 + i))) * 12;
    // A loop drifts around the middle: with rise -60 from 30 above to 30 below. Without a loop the
    // drift begins at the petal's own place.
    const double y = at.y + (chance(b.seed, 60 + i) - 0.5) * height * out + rise * (t - (loop ? 0.5 : 0));
    // In a loop the size is 0 at both ends of t, which hides the jump from the end of the path
    // back to its start.
    const double s = size * (0.6 + 0.7 * chance(b.seed, 80 + i)) *
                     (loop ? std::sin(M_PI * t) : 1 - smooth(0.6, 1, t)),
                 turn = 5 * t + i;
    if (s < 0.8) continue;
    std::vector<Point> leaf, half;
    // One edge of the leaf, from -1 to 1 along its length, bulging to about 0.42 in the middle.
    for (int k = 0; k < 10; k++) {
      const double u = k / 9.0, w = std::sin(M_PI * u) * 0.42;
      leaf.push_back({u * 2 - 1, w});
    }
    // Copied before the other edge is added; the straight line that closes it is the middle of the
    // leaf.
    half = leaf;
    // Mirrors the edge on the way back. Points 9 and 0 lie on the axis and are left out, as they
    // would stand there twice.
    for (int k = 8; k > 0; k--) leaf.push_back({leaf[size_t(k)].x, -leaf[size_t(k)].y});
    // Squeezes the leaf across to between 0.4 and 1 of its width while it turns, so that it seems
    // to tumble.
    const double c = std::cos(turn), sn = std::sin(turn), fold = 0.4 + 0.6 * std::abs(std::cos(turn * 1.7));
    // Both shapes get the same turn, fold, size and place, so the half stays exactly on its leaf.
    for (auto* shape : {&leaf, &half})
      for (Point& p : *shape) p = {x + (p.x * c - p.y * fold * sn) * s, y + (p.x * sn + p.y * fold * c) * s};
    polygon(b.canvas, leaf, tones[1]);
    polygon(b.canvas, half, tones[0]);
  }
}

}  // namespace content::ink
