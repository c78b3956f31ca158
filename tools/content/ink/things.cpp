// Small things that effects show.
#include "tools/content/ink/recipe.h"

namespace content::ink {

// Coins, seen from all sides in turn.
void coin(Brush& b) {
  // The paint box reaches 1.1 radii from the middle, which leaves room for the soft rim.
  const Point at = b.how.at("at", 0, 0);
  // The width follows the cosine of the turn: full at age 0, and at age 0.25 the cosine is 0, so
  // the floor of 0.12 holds. That floor keeps a sliver to see edge-on and keeps the division by
  // thin below from reaching zero.
  const double radius = b.how("radius", 16), turn = 2 * M_PI * b.age,
               thin = std::max(0.12, std::abs(std::cos(turn)));
  const auto tones = b.how.tones("dark-gold", "gold", "dark-gold");
  b.canvas.paint(at.x - radius * 1.1, at.y - radius * 1.1, at.x + radius * 1.1, at.y + radius * 1.1,
                 [&](double x, double y) -> Tone {
                   // Dividing dx by thin squeezes the round coin into an ellipse. The larger of
                   // the two distances, instead of their hypotenuse, makes the hole square.
                   const double dx = (x - at.x) / thin, dy = y - at.y, r = std::hypot(dx, dy),
                                hole = std::max(std::abs(dx), std::abs(dy));
                   if (r > radius + 1) return {0, 0, 0, 0};
                   // With radius 16 the dark rim begins at 13.1, and a dark square reaches 6.1
                   // from the middle, around a hole that reaches 3.8.
                   Tone t = r > radius * 0.82 || hole < radius * 0.38 ? tones[0] : tones[1];
                   // Times thin, the distance to the rim is back in canvas measure, so a narrow
                   // coin does not get a hard edge; exactly on the rim the alpha is 0.5. At thin
                   // 0.3 or less the hole closes and shows the dark tone.
                   t.a = clamp01(0.5 + (radius - r) * thin / (2 * b.canvas.soft())) *
                         (thin > 0.3 && hole < radius * 0.24 ? 0 : 1);
                   return t;
                 });
}

// Little stars that circle over a dazed head.
void stars(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double radius = b.how("radius", 40), flat = b.how("flat", 0.32), size = b.how("size", 9);
  const int count = int(b.how("count", 4));
  const auto tones = b.how.tones("dark-gold", "gold", "ink");
  std::vector<std::pair<double, int>> order;
  // The sine of a star's angle is its depth: 1 at the back, -1 at the front. The reversed sort
  // puts the back first, so nearer stars are painted over farther ones.
  for (int i = 0; i < count; i++) order.emplace_back(std::sin(2 * M_PI * (b.age + double(i) / count)), i);
  std::sort(order.rbegin(), order.rend());
  for (const auto& [far, i] : order) {
    // Depth also sets the size: 0.65 of it at the back, 1.35 at the front.
    const double a = 2 * M_PI * (b.age + double(i) / count), s = size * (1 - 0.35 * far);
    const double x = at.x + std::cos(a) * radius, y = at.y + far * radius * flat;
    std::vector<Point> star, inner;
    // Ten corners that alternate between radius 1 and 0.45 give five points, the first one
    // upwards. The sine term rocks the star by up to 0.3 radians as it circles. The same corners
    // at 1.25 and 0.9 give the outline and the filling, so the outline has to be painted first.
    for (int k = 0; k < 10; k++) {
      const double t = M_PI / 2 + k * M_PI / 5 + std::sin(a) * 0.3, r = k % 2 ? 0.45 : 1;
      star.push_back({x + std::cos(t) * s * 1.25 * r, y + std::sin(t) * s * 1.25 * r});
      inner.push_back({x + std::cos(t) * s * 0.9 * r, y + std::sin(t) * s * 0.9 * r});
    }
    polygon(b.canvas, star, tones[2]);
    polygon(b.canvas, inner, tones[1]);
  }
}

// A block of ice around whoever stands in it: a column with three faces, splinters at its foot. It shoots up
// from the ground.
void iceblock(Brush& b) {
  const double width = b.how("width", 120), height = b.how("height", 180);
  // Growing scales only the heights, so the block has its full width from the start.
  const double grown = b.how.v["grow"].truth() ? easeOut(b.age / 0.7) : 1;
  const auto tones = b.how.tones("dark-ice", "ice", "white");
  // Places are shares of the width, counted from the middle, and of the height, counted from the
  // ground: fully grown, (0.4, 0.5) is (48, 90) by default.
  const auto at = [&](double x, double y) { return Point{x * width, y * height * grown}; };
  // A long triangle, 2 * thick wide at p and pointed near q. The least length of 1 prevents a
  // division by zero when both ends coincide.
  const auto edge = [&](Point p, Point q, double thick) {
    const double dx = q.x - p.x, dy = q.y - p.y, length = std::max(1.0, std::hypot(dx, dy));
    const double nx = -dy / length * thick, ny = dx / length * thick;
    polygon(b.canvas, {{p.x - nx, p.y - ny}, {p.x + nx, p.y + ny}, {q.x + nx * 0.3, q.y + ny * 0.3}},
            tones[2], 0.9);
  };
  // The dark triangle is the whole splinter; the lighter one covers its right half up to the same
  // tip and so makes a lit side.
  const auto splinter = [&](double x, double lean, double thick, double tall) {
    polygon(b.canvas, {at(x - thick, -0.05), at(x + lean, tall), at(x + thick, -0.07)}, tones[0], 0.75);
    polygon(b.canvas, {at(x, -0.06), at(x + lean, tall), at(x + thick, -0.07)}, tones[1], 0.8);
  };
  // These two are painted before the column and stand behind it; the two at the end stand in
  // front.
  splinter(-0.4, -0.1, 0.1, 0.34);
  splinter(0.42, 0.08, 0.1, 0.42);

  const Point foot[] = {at(-0.38, -0.05), at(-0.14, -0.1), at(0.2, -0.1), at(0.4, -0.04)};
  const Point waist[] = {at(-0.42, 0.5), at(-0.2, 0.56), at(0.22, 0.5), at(0.43, 0.58)};
  const Point head[] = {at(-0.27, 0.93), at(-0.1, 1.02), at(0.16, 1.08), at(0.3, 0.9)};
  const double alpha[] = {0.62, 0.3, 0.5};
  // Face i lies between points i and i + 1 of each row, so four points a row make three faces. The
  // middle one is the palest and lets most through.
  for (int i = 0; i < 3; i++) {
    const Tone& tone = tones[i == 0 ? 0 : i == 1 ? 2 : 1];
    polygon(b.canvas, {foot[i], waist[i], head[i], head[i + 1], waist[i + 1], foot[i + 1]}, tone, alpha[i]);
  }
  for (int i = 0; i < 4; i++) {
    edge(waist[i], head[i], 2.2);
    edge(waist[i], foot[i], 2.2);
  }
  for (int i = 0; i < 3; i++) edge(head[i], head[i + 1], 2);
  // A gleam inside the middle face, painted after the faces so that it stays bright.
  polygon(b.canvas, {at(-0.02, 0.3), at(0.04, 0.34), at(0.02, 0.86), at(-0.03, 0.8)}, tones[2], 0.7);
  splinter(-0.16, -0.1, 0.09, 0.2);
  splinter(0.2, 0.1, 0.08, 0.16);
}

// The gate to the next field: a whirl of ink with light behind.
void portal(Brush& b) {
  const Point at = b.how.at("at", 0, 0);
  const double radius = b.how("radius", 50) * (b.how.v["grow"].truth() ? easeOut(b.age) : 1);
  const auto tones = b.how.tones("ink", "dark-jade", "jade");
  // The whirl below divides by the radius, so a gate that has hardly begun to grow is left out.
  if (radius < 2) return;
  b.canvas.paint(at.x - radius * 1.1, at.y - radius * 1.2, at.x + radius * 1.1, at.y + radius * 1.2,
                 [&](double x, double y) -> Tone {
                   // From here r is a share of the radius, and the gate is a tenth taller than
                   // wide. The cut at 1.05 reaches 1.155 radii upwards and so stays inside the
                   // painted box.
                   const double dx = x - at.x, dy = (y - at.y) / 1.1, r = std::hypot(dx, dy) / radius;
                   if (r > 1.05) return {0, 0, 0, 0};
                   // The angle in rounds, from 0.5 to 1.5.
                   const double turn = std::atan2(dy, dx) / (2 * M_PI) + 1;
                   // Adding r to the angle bends the noise into spiral arms, and taking age away
                   // carries them round once while age goes from 0 to 1. The rim is uneven through
                   // noise of its own, with another seed.
                   const double arm = noise((turn + r * 0.9 - b.age) * 5, r * 2.4, b.seed, 5),
                                edge = 0.86 + 0.18 * noise((turn - b.age) * 8, 1, b.seed + 1, 8);
                   if (r > edge) return {0, 0, 0, 0};
                   // The share of r makes dark tones gather outside: ink needs an arm above 0.76
                   // at r 0.4, but only above 0.54 at r 0.8.
                   Tone t = arm + r * 0.55 > 0.98 ? tones[0] : arm + r * 0.3 > 0.62 ? tones[1] : tones[2];
                   if (r < 0.3 + 0.12 * arm) t = tone("white");
                   // This comes after the choice of tone because it replaces the alpha of
                   // whichever was chosen. It fades to 0 at the uneven rim and stays at 0.94 at
                   // most.
                   t.a = clamp01((edge - r) * radius / (2 * b.canvas.soft())) * 0.94;
                   return t;
                 });
}

// A paper lantern that turns on its string.
void lantern(Brush& b) {
  // The sway is added after scaling, so it is 3 units either way for every size.
  const double size = b.how("size", 1), sway = std::sin(2 * M_PI * b.age) * 3;
  const auto tones = b.how.tones("dark-red", "red", "fire");
  const auto box = [&](double x0, double y0, double x1, double y1, const Tone& tone) {
    polygon(b.canvas,
            {{x0 * size + sway, y0 * size},
             {x1 * size + sway, y0 * size},
             {x1 * size + sway, y1 * size},
             {x0 * size + sway, y1 * size}},
            tone);
  };
  box(-1, 40, 1, 62, tone("ink"));
  std::vector<Point> body;
  for (int i = 0; i < 24; i++) {
    const double a = 2 * M_PI * i / 24;
    body.push_back({(std::cos(a) * 32) * size + sway, (std::sin(a) * 34 + 4) * size});
  }
  polygon(b.canvas, body, tones[1]);
  for (int i = 0; i < 4; i++) {  // ribs that wander round show the turning
    // The ribs stand an eighth of a round apart and move on by one gap in each quarter of age.
    // Then each stands where the next one stood, and the last, at the right rim, begins again at
    // the left, so the jump back is not seen.
    const double a = M_PI * (i + 2 * b.age * 2 - std::floor(2 * b.age * 2)) / 4, x = -std::cos(a) * 31;
    std::vector<Point> rib;
    // Down one side and back up the other, 2.4 further right, closes the band. The sine bows it:
    // about 0.19 of x at the ends, all of it in the middle.
    for (int k = 0; k <= 8; k++)
      rib.push_back({x * std::sin(M_PI * (0.06 + 0.88 * k / 8)) * size + sway, (38 - 68.0 * k / 8) * size});
    for (int k = 8; k >= 0; k--)
      rib.push_back(
          {(x * std::sin(M_PI * (0.06 + 0.88 * k / 8)) + 2.4) * size + sway, (38 - 68.0 * k / 8) * size});
    polygon(b.canvas, rib, tones[0]);
  }
  // The caps come after the ribs and cover their ends at 38 and -30.
  box(-15, 34, 15, 42, tone("gold"));
  box(-15, -34, 15, -27, tone("gold"));
  // Five tassels; the middle one is 22 long, the outermost 16.
  for (int i = -2; i <= 2; i++) box(i * 5 - 1.5, -56 + std::abs(i) * 3, i * 5 + 1.5, -34, tones[1]);
}

}  // namespace content::ink
