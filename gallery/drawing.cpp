// Pictures and what can be done to them: stretching, cutting, colouring, blurring, scattering.
#include <algorithm>
#include <cmath>

#include "engine/draw/clip.h"
#include "engine/draw/particles.h"
#include "engine/draw/sprite.h"
#include "engine/draw/streak.h"
#include "engine/figure/figure.h"
#include "gallery/gallery.h"
#include "game/ui/colors.h"

namespace gallery {
using namespace engine;
using namespace game;
namespace {

// The parent owns the sprite; the reference is for adjusting it further and is good as long as the
// sprite stays in the tree.
Sprite& sprite(Node& parent, const char* picture, Vec2 at, float scale = 1) {
  Sprite& made = parent.add<Sprite>(picture);
  made.setPosition(at);
  made.setScale(scale);
  return made;
}

New<Node> sprites() {
  auto show = stage();
  // Plain function pointers are enough, since none of the ways captures anything.
  struct Way {
    const char* name;
    void (*set)(Sprite&);
  };
  // Two roads to a mirrored picture: the second entry uses the sprite's flip, the third turns its
  // scale negative, which keeps the 0.95 it was made with and is combined with a rotation.
  const Way ways[] = {{"as it is", [](Sprite&) {}},
                      {"flipped", [](Sprite& s) { s.setFlip(true, false); }},
                      {"mirrored and turned", [](Sprite& s) { s.setScaleX(-s.scaleX()), s.setRotation(30); }},
                      {"coloured", [](Sprite& s) { s.setColor(Color::hex(0xdba94e)); }},
                      {"half seen", [](Sprite& s) { s.setOpacity(128); }}};
  float x = 100;
  for (const Way& way : ways) {
    Sprite& made = sprite(*show, "#act-attack.png", {x, 450}, 0.95f);
    way.set(made);
    caption(*show, way.name, {x, 354}, 16);
    x += 182;
  }
  const char* names[] = {"#star-on.png", "#seal.png",     "#joy-knob.png",
                         "#lock.png",    "#act-dart.png", "#radio-on.png"};
  // Thirty columns by eight rows, with six pictures in turn. Number 65 is in column 5 of row 2,
  // shows the sixth picture and stands at (182.5, 122).
  for (int i = 0; i < 240; ++i) {  // one sheet, one batch
    Sprite& small = sprite(*show, names[i % 6], {35.f + float(i % 30) * 29.5f, 60.f + float(i / 30) * 31});
    // Brings pictures of different sizes to a width of 26. The lower bound of 1 keeps a picture
    // without width from causing a division by zero.
    small.setScale(26 / std::max(1.f, small.width()));
    // Each column starts 0.05 seconds after the one to its left, which makes the wave. The closing
    // delay gives back what the first one took: column 10 waits 0.5, moves for 0.8 and rests for
    // 1.0. Every column thus takes 2.3 seconds a round, and the wave keeps its shape.
    const double wait = 0.05 * (i % 30);
    small.run(forever(sequence(delay(wait), moveBy(0.4, {0, 12}), moveBy(0.4, {0, -12}), delay(1.5 - wait))));
  }
  return show;
}

New<Node> slices() {
  auto show = stage();
  // Sets a size instead of a scale, for it is the size that makes the middle stretch while the
  // corners stay as they are.
  const auto place = [&](const char* picture, Vec2 at, Size size) {
    Sprite& made = sprite(*show, picture, at);
    made.setSize(size);
  };
  place("#panel.png", {170, 380}, {300, 300});
  place("#btn-red.png", {480, 500}, {160, 64});
  place("#btn-red.png", {740, 500}, {300, 64});
  place("#btn-dark.png", {480, 410}, {160, 64});
  place("#btn-dark.png", {740, 410}, {300, 64});
  place("#title.png", {610, 310}, {520, 80});
  place("#inset.png", {480, 190}, {200, 120});
  place("#panel-dark.png", {740, 190}, {280, 140});
  Sprite& breathing = sprite(*show, "#btn-red.png", {170, 120});
  // The time has to last from frame to frame and beyond this function, so the handler shares in
  // owning it.
  const auto time = std::make_shared<double>(0);
  breathing.onFrame([&breathing, time](double seconds) {
    *time += seconds;
    const float wave = float(std::sin(*time * 2));
    // Swings between 50 by 46 and 290 by 86, small enough at one end to show what the caption
    // says.
    breathing.setSize({170 + 120 * wave, 66 + 20 * wave});
  });
  caption(*show, "smaller than its borders it shrinks them evenly", {200, 40}, 16);
  return show;
}

New<Node> clipping() {
  auto show = stage();
  // Reads the size of the clip for its ground and for the middle of its lines, so it has to be
  // called after setSize().
  const auto fill = [](Node& clip) {
    ColorLayer& ground = clip.add<ColorLayer>(Color::hex(0xdfe3d0));
    ground.setSize(clip.size());
    for (int i = 0; i < 5; ++i) {
      Label& line = caption(clip, "竹影扫阶尘不动", {clip.width() / 2, 20 + 48.f * float(i)}, 30);
      line.setColor(i % 2 ? kInk : kVermilion);
      // Neighbouring lines start in opposite directions and run 120 past the middle, so that the
      // edges have something to cut. Each way out is followed by the same way back, and no line
      // drifts off.
      line.run(
          forever(sequence(moveBy(2, {i % 2 ? 120.f : -120.f, 0}), moveBy(2, {i % 2 ? -120.f : 120.f, 0}))));
    }
  };
  ClipRect& upright = show->add<ClipRect>();
  upright.setSize({240, 220});
  upright.setPosition(30, 290);
  fill(upright);
  ClipRect& turning = show->add<ClipRect>();
  turning.setSize({240, 220});
  // With the anchor in the middle the rectangle turns about its centre and not about a corner.
  turning.setAnchor(0.5f, 0.5f);
  turning.setPosition(465, 400);
  turning.run(forever(rotateBy(12, 360)));
  fill(turning);
  ClipRect& outer = show->add<ClipRect>();
  outer.setSize({240, 220});
  outer.setPosition(660, 290);
  fill(outer);
  ClipRect& inner = outer.add<ClipRect>();
  inner.setSize({160, 160});
  inner.setAnchor(0.5f, 0.5f);
  // The middle of the outer rectangle's right edge, so about half of the inner square lies outside
  // and is cut away: only what is in both remains.
  inner.setPosition(240, 110);
  inner.setRotation(45);
  ColorLayer& red = inner.add<ColorLayer>(kVermilion);
  red.setSize({160, 160});
  caption(*show, "a rectangle", {150, 262}, 16);
  caption(*show, "turning", {465, 250}, 16);
  caption(*show, "nested: the common part", {780, 262}, 16);

  hero(*show, "sword", {200, 30}, 0.9f);
  caption(*show, "黑夜里，一灯如豆", {560, 120}, 40);
  // Comes after the hero and the line of text, so that the darkness covers them. What is added to
  // the clip is drawn except where its stencil has a picture, and so the moving round button
  // becomes a hole of light.
  ClipHoles& night = show->add<ClipHoles>();
  ColorLayer& dark = night.add<ColorLayer>(kInk, 225);
  dark.setSize({870, 210});
  dark.setPosition(30, 20);
  Sprite& light = sprite(night.stencil(), "#btn-round.png", {200, 110}, 2.2f);
  light.run(forever(sequence(moveBy(3, {520, 0}), moveBy(3, {-520, 0}))));
  return show;
}

New<Node> effects() {
  auto show = stage();
  using Kind = Effect::Kind;
  // An effect with nothing but its kind set; the rest keeps its defaults.
  const auto of = [](Kind kind) {
    Effect e;
    e.kind = kind;
    return e;
  };
  // The loop below counts to ten by hand, so an entry added here needs a new limit there. The
  // first has no effect at all: its fading comes from the opacity set in the loop.
  const std::pair<const char*, Effect> all[] = {{"faded", {}},
                                                {"grey", of(Kind::Grey)},
                                                {"ice", of(Kind::Ice)},
                                                {"fire", of(Kind::Fire)},
                                                {"electric", of(Kind::Electric)},
                                                {"bloom", of(Kind::Bloom)},
                                                {"outline", Effect::outline(kVermilion)},
                                                {"hue 1.2", Effect::hue(1.2f)},
                                                {"hue 3.2", Effect::hue(3.2f)},
                                                {"blur", Effect::blur(2, 2)}};
  for (int i = 0; i < 10; ++i) {
    // Two rows of five: number 7 stands in the lower row, third from the left, at (464, 50).
    const Vec2 at{100 + float(i % 5) * 182, i < 5 ? 310.f : 50.f};
    Figure& figure = hero(*show, "sword", at, 0.9f);
    figure.setEffect(all[i].second);
    if (i == 0) figure.setOpacity(110);  // as one: no limb shows through another
    caption(*show, all[i].first, at + Vec2{0, -24}, 16);
  }
  return show;
}

New<Node> blending() {
  auto show = stage();
  const std::pair<const char*, Blend> blends[] = {
      {"normal", Blend::Normal}, {"added", Blend::Additive}, {"multiplied and added", Blend::Multiply}};
  float x = 165;
  // The same ground, hero and two lights each time, with only the blend differing. The lights are
  // added last, so they have ground, hero and, for the glow, the halo beneath them to blend with.
  for (const auto& [name, blend] : blends) {
    ColorLayer& ground = show->add<ColorLayer>(Color::hex(0x3a3430));
    ground.setSize({270, 400});
    ground.setPosition(x - 135, 110);
    hero(*show, "sword", {x, 160}, 0.9f);
    sprite(*show, "#halo.png", {x - 40, 340}, 1).setBlend(blend);
    Sprite& glow = sprite(*show, "#glow.png", {x + 40, 260}, 1);
    glow.setColor(Color::hex(0xdba94e));
    glow.setBlend(blend);
    caption(*show, name, {x, 80}, 18);
    x += 300;
  }
  return show;
}

New<Node> texts() {
  auto show = stage();
  // Added before the texts, to lie behind the edged column, which starts at 610.
  ColorLayer& jade = show->add<ColorLayer>(Color::hex(0x74897f));
  jade.setSize({310, 310});
  jade.setPosition(590, 240);
  float y = 520;
  for (const float size : {18.f, 20.f, 24.f, 28.f, 34.f, 42.f}) {
    Label& plain = caption(*show, "江湖夜雨十年灯 +268", {20, y}, size);
    // Anchored at the left, so that all the sizes begin on one line whatever their widths.
    plain.setAnchor(0, 0.5f);
    Label& edged = caption(*show, "破招 1286", {610, y}, size);
    edged.setAnchor(0, 0.5f);
    edged.setColor(kVermilion);
    // The edge grows with the letters: 1.8 at size 18, 4.2 at size 42.
    edged.setOutline(size / 10, kPaper);
    // Each line moves the next one down by its own size and nearly half as much again: from 520 to
    // 493.9 after the first, and to 340.2 for the last.
    y -= size * 1.45f;
  }
  ColorLayer& wood = show->add<ColorLayer>(Color::hex(0x3a3430));
  wood.setSize({880, 90});
  wood.setPosition(20, 140);
  Label& gold = caption(*show, "竹林伏击", {140, 185}, 34);
  gold.setColor(kGold);
  Label& black = caption(*show, "黑边二像素", {370, 185}, 34);
  black.setColor(kPaper);
  black.setOutline();
  Label& close = caption(*show, "字距收紧", {590, 185}, 34);
  close.setColor(kPaper);
  close.setSpacing(-5);
  Label& wide = caption(*show, "字距放宽", {785, 185}, 34);
  wide.setColor(kPaper);
  wide.setSpacing(10);
  float x = 130;
  // The colour is part of the font's file name, so each word here needs a file of that name.
  for (const char* font : {"red", "yellow", "white", "blue"}) {
    BitmapLabel& number = show->add<BitmapLabel>("-1286", std::string("ui/game/hurt/") + font + ".fnt");
    number.setPosition(x, 70);
    x += 222;
  }
  return show;
}

New<Node> wrapping() {
  auto show = stage();
  const char* text =
      "第一回　少年青岚下山，行至竹林，忽闻刀声。“谁？”他按剑而立，风过竹叶，沙沙作响。The quick fox said "
      "nothing.";
  const std::pair<Align, const char*> aligns[] = {
      {Align::Left, "left"}, {Align::Center, "centre"}, {Align::Right, "right"}};
  float x = 130;
  for (const auto& [align, name] : aligns) {
    ColorLayer& ground = show->add<ColorLayer>(Color::hex(0xdfe3d0));
    ground.setSize({230, 230});
    ground.setPosition(x - 115, 300);
    Label& label = caption(*show, text, {x, 415}, 20);
    // The box is as large as the ground behind it, which reaches from 300 to 530 with its middle
    // at 415, where the label is. That way the alignment can be judged against visible edges.
    label.setBox(230, 230);
    // The vertical alignment is taken from the horizontal one by its number, so three labels show
    // three of each. Reordering either enumeration would change the pairs.
    label.setAlign(align, AlignY(int(align)));
    caption(*show, name, {x, 280}, 16);
    x += 250;
  }
  Label& down = caption(*show, "江湖夜雨十年灯", {850, 410}, 30);
  // As wide as one letter at size 30, so every character gets a line of its own and the text runs
  // downwards.
  down.setBox(30);
  Label& breathing = caption(*show, text, {465, 140}, 20);
  breathing.setAlign(Align::Left, AlignY::Center);
  const auto time = std::make_shared<double>(0);
  breathing.onFrame([&breathing, time](double seconds) {
    *time += seconds;
    // The width goes from 350 to 850 and back, and the text is broken anew on the way. No height
    // is given.
    breathing.setBox(600 + 250 * float(std::sin(*time)));
  });
  return show;
}

New<Node> shares() {
  auto show = stage();
  using Way = ProgressSprite::Way;
  const std::pair<const char*, Way> ways[] = {{"clockwise", Way::Clockwise},
                                              {"counter", Way::Counter},
                                              {"from left", Way::FromLeft},
                                              {"from right", Way::FromRight},
                                              {"from bottom", Way::FromBottom}};
  float x = 100;
  for (const auto& [name, way] : ways) {
    // The first pair is spelled out so that the type of the list can be deduced; the second
    // follows it.
    for (const auto& [picture, y] : {std::pair{"#act-attack.png", 400.f}, {"#btn-round.png", 200.f}}) {
      // The whole picture, faint, behind its share, so that the missing part can be seen too.
      Sprite& behind = sprite(*show, picture, {x, y});
      behind.setOpacity(60);
      ProgressSprite& share = show->add<ProgressSprite>(picture, way);
      share.setPosition(x, y);
      // Fills in 2 seconds, holds for half a second and empties in 1, a round of 3.5 seconds.
      share.run(forever(sequence(progress(2, 0, 100), delay(0.5), progress(1, 100, 0))));
    }
    caption(*show, name, {x, 90}, 16);
    x += 182;
  }
  return show;
}

New<Node> particles() {
  auto show = stage();
  show->add<Particles>("particles/flower.plist").setPosition(200, 540);
  ParticleSpec sparks;
  sparks.picture = "#glow.png";
  // The cap is meant to stay out of the way: the rate of 90 times the longest life of 1.5 makes
  // 135, below 200.
  sparks.rate = 90, sparks.most = 200;
  sparks.life = 1.2f, sparks.lifeSpread = 0.3f;
  sparks.speed = 260, sparks.speedSpread = 80, sparks.angleSpread = 25;
  sparks.gravity = {0, -420};
  sparks.startSize = 22, sparks.endSize = 2;
  sparks.startColor = Color::hex(0xdba94e), sparks.endColor = Color::hex(0xc23a22, 0);
  show->add<Particles>(sparks).setPosition(700, 120);
  for (const bool follows : {false, true}) {
    // Starts as a copy of the sparks and changes only what is set here, so rate, life and sizes
    // remain those above; changing them there changes the trails too.
    ParticleSpec trail = sparks;
    trail.follows = follows;
    trail.gravity = {}, trail.speed = 20, trail.angleSpread = 180;
    trail.startColor = kJade, trail.endColor = Color::hex(0x6fae97, 0);
    Particles& made = show->add<Particles>(trail);
    made.setPosition(480, follows ? 300.f : 420.f);
    // Both trails make the same journey, so that the difference comes from follows alone.
    made.run(forever(sequence(moveBy(1.5, {360, 0}), moveBy(1.5, {-360, 0}))));
    caption(*show, follows ? "move with their node" : "stay where they appeared",
            {660, follows ? 260.f : 380.f}, 16);
  }
  return show;
}

// A trail behind the finger, and one that draws by itself.
New<Node> streaks() {
  auto show = stage();
  Streak& own = show->add<Streak>(0.5f, 10.f, 40.f, kVermilion);
  Streak& drawn = show->add<Streak>(0.8f, 10.f, 24.f, kInk);
  const auto time = std::make_shared<double>(0);
  drawn.onFrame([&drawn, time](double seconds) {
    *time += seconds;
    // Two swings at 2 and 3 times the pace draw a closed curve that repeats after about 6.3
    // seconds, between 135 and 795 across and 120 and 480 upwards.
    drawn.addPoint({465 + 330 * float(std::sin(*time * 2)), 300 + 180 * float(std::sin(*time * 3))});
  });
  TouchHandler touch;
  // Clears the last stroke first, or a line would join its end to the new touch. The points are
  // turned into the streak's own coordinates. The commas put all of it into one expression, whose
  // value is the final true.
  touch.began = [&own](const Touch& t) { return own.clear(), own.addPoint(own.toLocal(t.point)), true; };
  touch.moved = [&own](const Touch& t) { own.addPoint(own.toLocal(t.point)); };
  show->listenTouch(std::move(touch));
  return show;
}

New<Node> snapshot() {
  auto show = stage();
  Node& scene = *show;
  ClipRect& frame = scene.add<ClipRect>();
  frame.setSize({880, 500});
  frame.setPosition(25, 30);
  sprite(frame, "map/bg-sky.png", {440, 250});
  for (int i = 0; i < 3; ++i) hero(frame, "sword", {200.f + 240 * float(i), 120}, 0.9f);
  caption(frame, "三人行", {440, 400}, 60);
  // The picture is taken while the frame holds only the scene, and then laid over it inside the
  // same frame, so that it is cut to the same edges.
  show->after(1.5, [&frame] {
    auto blurred = blurredSnapshot({&frame}, 4);
    // Without a picture the scene simply stays as it is, with no panel over it.
    if (!blurred) return;
    const Vec2 corner = frame.toWorld({0, 0});
    // The picture is placed in world coordinates but becomes a child of the frame, so the frame's
    // corner is taken off: with the corner at (25, 30), (465, 280) becomes (440, 250), the middle
    // of the frame.
    blurred->setPosition(blurred->position() - corner);
    frame.addChild(std::move(blurred));
    // Added after the blurred picture, so panel and letter lie above it and stay sharp.
    sprite(frame, "#panel.png", {440, 250}, 1.5f);
    caption(frame, "胜", {440, 260}, 90).setColor(kVermilion);
  });
  return show;
}

}  // namespace

Shows drawing() {
  return {{"Sprites", "one sheet: however many there are, they are handed on in one batch", sprites},
          {"Nine slices", "corners keep their size, sides and middle stretch", slices},
          {"Clipping", "rectangles that may turn, and holes in the dark", clipping},
          {"Effects", "each belongs to its node and moves with it", effects},
          {"Blending", "over the picture, added to it, and coloured by it", blending},
          {"Texts", "edges grow outwards and leave the letters in their places", texts},
          {"Wrapping", "between any two characters, at blanks, and downwards", wrapping},
          {"Shares", "for cool-downs and gauges", shares},
          {"Particles", "petals, sparks and trails", particles},
          {"Streaks", "draw with the finger", streaks},
          {"Snapshot", "after a moment the scene turns into a blurred picture of itself", snapshot}};
}

}  // namespace gallery
