// What is seen when life goes or comes: the numbers that fly up, and the swirl of a healing.
#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/draw/label.h"
#include "game/battle/fighter/character.h"
#include "game/battle/world/oneshot.h"

namespace game {
using namespace engine;
namespace {

// Far above the z order of ordinary children, so a number added late still covers the fighters of
// the layer.
constexpr int kNumbers = 200000;  // in front of everybody
constexpr float kHighest = 260;   // above where it came up; by then nobody reads it
constexpr float kBadge = 90;      // what it takes before a critical number
constexpr Color kHealed{0, 255, 255, 255};

struct NumberLook {
  const char *font, *critical;
};
// Rows follow the order of Restriction and are read at restriction - RESTRICT_NONE: 1 takes
// yellow, 2 blue, 3 red. A new value in the enum needs its row here, or the index runs past the
// end.
constexpr NumberLook kLooks[] = {{"ui/game/hurt/yellow.fnt", "control/baoji_huangse.png"},
                                 {"ui/game/hurt/blue.fnt", "control/baoji_zise.png"},
                                 {"ui/game/hurt/red.fnt", "control/baoji_hongsese.png"}};

// Ends after 0.9 s, before damageNumber() removes the holder at 1.1 s, so the digits are gone
// before the node is.
Action fadeLate() { return sequence(delay(0.4), fadeOut(0.5)); }

// Rounds to the nearest whole, halves away from zero: 12.5 shows 13, 0.4 shows 0.
New<BitmapLabel> numberOf(double life, const char* font) {
  auto number = Node::make<BitmapLabel>(std::to_string(std::llround(life)), font);
  number->setSpacing(-5);
  return number;
}

// The holder moves and scales while its children fade. Its own type is what lets makeRoom() tell
// numbers from the layer's other children.
struct Flying : Node {
  Rect room;  // that it takes, from its place
  float lifted = 0;
  Rect covers() const { return {x() + room.x, y() + room.y, room.width, room.height}; }
};

// A place above the fighter on the picture that shakes; none where there is no fight.
Flying* addAbove(CharacterBase& c, float height) {
  // The height is counted in the fighter's parent, so the point goes through world coordinates
  // into the layer. The layer owns the node; callers must check for null.
  Node* layer = field().mainLayer();
  if (!layer || !c.parent()) return nullptr;
  auto place = Node::make<Flying>();
  place->setPosition(layer->toLocal(c.parent()->toWorld(c.getPosition() + Vec2{0, height})));
  return &layer->addChild(std::move(place), kNumbers);
}

// Lifts the older numbers that this one would cover, and those above them: each can be read.
void makeRoom(const Flying& made) {
  // Works in the layer's coordinates, so the new number must already be its child and have its
  // room set.
  const Rect own = made.covers();
  std::vector<Flying*> older;
  for (Node* node : made.parent()->children())
    if (auto* one = dynamic_cast<Flying*>(node); one && one != &made) {
      const Rect his = one->covers();
      if (his.x < own.right() && own.x < his.right() && his.top() > own.y) older.push_back(one);
    }
  // From the lowest up, so that each lift starts where the one below now ends.
  std::ranges::sort(older, {}, [](const Flying* one) { return one->covers().y; });
  float free = own.top();
  // With the new number at 100 to 140 and older ones at 110 to 150 and 145 to 185, the first rises
  // by 30 to 140, the second by 35 to 180. The first that needs no lift ends the loop, as the rest
  // lie no lower.
  for (Flying* one : older) {
    const float by = free - one->covers().y;
    if (by <= 0) break;
    one->setY(one->y() + by);
    free += one->room.height;
    if ((one->lifted += by) > kHighest) one->removeFromParent();
  }
}

}  // namespace

New<Node> digitsOf(double life, Restriction restriction) {
  return numberOf(life, kLooks[restriction - RESTRICT_NONE].font);
}

void Damage::damageNumber(double life, HurtType type, Restriction restriction) {
  if (me.status.mSkillInvincible && me.mSkill && me.mSkill->invheft) return;
  Flying* place = addAbove(me, me.mHeight);
  if (!place) return;
  const bool critical = type == HURT_CRITICAL;
  auto number = digitsOf(life, restriction);
  number->setAnchor(critical ? 0 : 0.5f, 0.5f);
  number->run(fadeLate());
  place->addChild(std::move(number));
  if (critical) {
    auto badge = Node::make<Sprite>(kLooks[restriction - RESTRICT_NONE].critical);
    badge->setX(-50);
    badge->setScale(0.65f);
    badge->run(fadeLate());
    place->addChild(std::move(badge));
  }
  const float scale = critical ? 1.5f : 1;  // once it has arrived
  // The digits went in first, so they are in front; number itself was moved from and is empty by
  // now.
  const Size size = place->children().front()->size();
  const float left = critical ? kBadge : size.width / 2;
  // Reckoned at the final scale, not at that of the first 0.1 s. Digits of 60 by 40 take {-30,
  // -20, 60, 40} when plain and {-135, -30, 225, 60} when critical.
  place->room = {-left * scale, -size.height / 2 * scale, (size.width + (critical ? left : 0)) * scale,
                 size.height * scale};
  makeRoom(*place);
  place->setScale(critical ? 2 : 1.5f);
  place->run(sequence(scaleTo(0.1, scale), delay(0.4), moveBy(0.6, {0, 100}), removeSelf()));
}

void Damage::addLife(double life, bool needEffect) {
  // The bars move only by what was gained, the number shows all that was given: 30 for one at 90
  // of 100 moves them by 10.
  const double before = me.stats.mLife;
  me.stats.mLife = std::min(before + life, me.getMaxLife());
  if (me.stats.mLife > before) moveBars(me.stats.mLife - before);
  if (Node* place = addAbove(me, 200)) {
    auto number = numberOf(life, kLooks[0].font);
    number->setColor(kHealed);
    number->run(fadeOut(0.6));
    place->addChild(std::move(number));
    place->run(sequence(moveBy(0.6, {0, 100}), removeSelf()));
  }
  if (needEffect) me.backBloodAnimate();
}

void Damage::backBloodAnimate() {
  if (me.look.mAni)
    play(*me.look.mAni, {0, 110}, 1,
         {.frames = "backblood%04d.png", .count = 9, .each = 0.1, .sheet = "animateframes/backblood"});
}

void Damage::hurtShake() {
  Node* holder = me.look.mAniHolder;
  if (!holder) return;
  constexpr int kShake = 1;
  // A shake cut short would leave the holder aside, so it goes back to 0 first. The moves add up
  // to nothing: with x = 20 he stands at 20, -20, 20, -20, 0.
  holder->stopActions(kShake);
  holder->setPosition(0, 0);
  const float x = me.isRight() ? -20 : 20;
  holder->run(sequence(moveBy(0.02, {x, 0}), moveBy(0.04, {-2 * x, 0}), moveBy(0.04, {2 * x, 0}),
                       moveBy(0.04, {-2 * x, 0}), moveBy(0.02, {x, 0})),
              kShake);
}

void Damage::quickPrompt() {
  if (me.isPlayer()) return;
  auto words = Node::make<Label>("死定了", 60.f, "fonts/zur-zhongwen-max.ttf");
  words->setPosition(0, 100);
  words->setScale(2);
  words->run(sequence(scaleTo(0.1, 1), together(moveBy(0.6, {0, 100}), fadeOut(0.6)), removeSelf()));
  me.addChild(std::move(words), 10);
}

}  // namespace game
