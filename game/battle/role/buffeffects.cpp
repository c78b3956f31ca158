/*
 * Gives buffs their looks and what goes with them on the fighter. addBuffEffects registers a begin
 * and an end function for each row of kEffects, and the row's name also finds the picture in
 * kPictures, if there is one. Both functions ask holds about other live buffs of that name, so a
 * look starts with the first of them and ends with the last. What is shown is kept by name in a
 * BuffLooks node on the fighter, where the end finds it again.
 */
#include "game/battle/role/buffeffects.h"

#include <algorithm>

#include "game/battle/fighter/monsterspear.h"
#include "game/battle/role/buffperiods.h"
#include "game/battle/world/oneshot.h"
#include "game/core/nodeeffects.h"

namespace game {

using namespace engine;

namespace {

// begin relies on its own buff not being in the list yet, end on it being gone or marked isDie.
// Otherwise the first would show nothing and the last would leave its look behind.
bool holds(const CharacterBase& c, std::string_view effect) {
  for (const auto& buff : c.buffs.list())
    if (!buff->isDie && buff->row && buff->row->skfun == effect) return true;
  return false;
}

// The pictures that a fighter's buffs show, one a name. Those in the layer go with him.
class BuffLooks : public Node {
 public:
  static BuffLooks& of(CharacterBase& c) {
    if (auto* looks = dynamic_cast<BuffLooks*>(c.child("buffs"))) return *looks;
    BuffLooks& looks = c.add<BuffLooks>();
    looks.setName("buffs");
    return looks;
  }
  // Null for a name never kept as well as for a picture that has gone.
  Node* find(std::string_view name) const {
    const auto found = shown_.find(name);
    return found == shown_.end() ? nullptr : found->second.get();
  }
  void keep(std::string_view name, Node& look) { shown_.insert_or_assign(std::string(name), look); }
  void remove(std::string_view name) {
    if (Node* look = find(name)) look->removeFromParent();
  }
  // Ground pictures and rings hang in his layer and read his position through a reference each
  // frame, so they have to go when he does.
  void onExit() override {
    for (auto& [name, look] : shown_)
      if (look) look->removeFromParent();
    shown_.clear();
  }

 private:
  std::map<std::string, Weak<Node>, std::less<>> shown_;
};

// What plays as long as the buff lasts. `Body` turns with him, `Chest` goes up and down with his besides,
// `Ground` lies in his layer.
enum On { Fighter, Body, Chest, Ground };
struct Picture {
  std::string_view effect, sheet, frames;
  int count;
  double each;
  float scale;  // 0: by his width
  On on;
  float height;  // where, in shares of his own,
  Vec2 plus;     // and pixels besides
  int z = 10;
  bool once = false;  // stays on its last frame
  float anchorY = 0.5f, hue = 0;
};

// clang-format off
constexpr Picture kPictures[] = {
    {"FSEffect", "JianCiWaiKeLoop", "JianCiWaiKeLoop_%03d.png", 10, 0.08, 0, Chest, 0.5f, {}, -1},
    {"KJEffect", "HunLuan", "5HunLuanExport_%03d.png", 12, 0.06, 1.4f, Fighter, 1, {0, 10}, 10, false, 0.5f, 1.95f},
    {"BDEffect", "FrozenEffect", "FrozenStartExport_%03d.png", 8, 0.06, 0, Ground, 0, {}, 0, true, 0.2f},
    {"Jiansu", "SlowDown", "SlowDownExport_%03d.png", 15, 0.06, 0, Body, 0, {}, -1},
    {"DizzyEffect", "swoon", "SwoonExport_%03d.png", 8, 0.06, 1.1f, Body, 1, {}},
    {"Dingshen", "KLBLLAttack2Effect", "KLBLLAttack2NetExport_%03d.png", 4, 0.06, 0, Ground, 0, {0, 6}, 0, true},
    {"HLEffect", "HunLuan", "5HunLuanExport_%03d.png", 12, 0.06, 1.4f, Fighter, 1, {0, 10}},
    {"QiangzhenEffect", "spearboss", "BuffuExport_%03d.png", 5, 0.08, 1.8f, Fighter, 0.5f, {}},
    {"DingsiEffect", "bosses", "DingSiLoopExport_%03d.png", 10, 0.08, 1, Body, 0, {}, -1},
    {"FuhunEffect", "BothEdgeSkill42004", "BothEdgeSkill42004LoopExport_%03d.png", 10, 0.06, 1.8f, Body, 0, {}, -1, false, 0.192f},
    {"XinhuoEffect", "UnderAttackFire", "UnderAttackFireExport_%03d.png", 10, 0.06, 0, Body, 0.5f, {}},
    {"TakeEffect", "AutoPickupEffect", "AutoPickupEffectExport_%03d.png", 15, 0.08, 1.2f, Body, 0, {}, -1},
};
// clang-format on

void showPicture(CharacterBase& c, std::string_view effect) {
  const auto* p = std::find_if(std::begin(kPictures), std::end(kPictures),
                               [effect](const Picture& each) { return each.effect == effect; });
  // Some effects, such as Jiying and Qianxing, have no row in the table and get no picture from
  // here.
  if (p == std::end(kPictures)) return;
  // KJEffect on a fighter 200 high comes to 200 x 1 + 10 = 210.
  Vec2 at = Vec2{0, c.mHeight * p->height} + p->plus;
  const bool turns = (p->on == Body || p->on == Chest) && c.look.mAni;
  Node* parent = turns ? static_cast<Node*>(c.look.mAni) : &c;
  int z = p->z;
  if (p->on == Ground) {
    parent = c.parent();
    // Without a layer there is no picture, but begin still calls the effect's own function.
    if (!parent) return;
    at = Vec2{c.getPositionX(), c.getGroundPos()} + p->plus;
    // The lower his ground, the higher the z, so who stands further down is drawn in front: 300
    // gives 700, 100 gives 900.
    z = int(1000 - c.getGroundPos());
  }
  // A row with scale 0 grows with him: a width of 120 gives 1.5.
  const float scale = p->scale > 0 ? p->scale : c.mWidth / 80;
  Sprite& look = play(*parent, at, z,
                      {.frames = std::string(p->frames),
                       .count = p->count,
                       .each = p->each,
                       .anchor = {0.5f, p->anchorY},
                       .scale = {scale, scale},
                       .loop = !p->once,
                       .stays = p->once,
                       .hue = p->hue,
                       .sheet = "animateframes/" + std::string(p->sheet)});
  if (p->on == Chest)
    look.onFrame([&c, &look](double) {
      const std::optional<Vec2> chest = c.look.mAni ? c.look.mAni->bone("hit") : std::nullopt;
      if (chest) look.setPosition(*chest);
    });
  if (p->on == Ground)  // wherever he was thrown, or drags himself
    look.onFrame([&c, &look, plus = p->plus](double) {
      look.setPosition(Vec2{c.getPositionX(), c.getGroundPos()} + plus);
      look.setZ(int(1000 - c.getGroundPos()));
    });
  BuffLooks::of(c).keep(effect, look);
}

// --- what single ones do besides

// Ice and stone lie on the same picture: what still holds comes back when another ends.
void showSkin(CharacterBase& c) {
  c.look.showHue();
  if (holds(c, "BDEffect") || holds(c, "FrozenEffect") || c.status.has(Status::Frozen))
    Util::frozenShader(c.look.mAni);
  // Comes last, so stone has the final word over ice when both hold.
  if (holds(c, "StoneEffect")) Util::graySprite(c.look.mAni);
}

void freeze(CharacterBase& c) {
  Util::frozenShader(c.look.mAni);
  c.status.breakOff();
}

void thaw(CharacterBase& c) {
  showSkin(c);
  // end calls this before it removes the look, so the block is still there to lend its place and
  // size to the breaking ice.
  if (Node* block = BuffLooks::of(c).find("BDEffect"); block && block->parent())
    play(*block->parent(), block->position(), block->z(),
         {.frames = "FrozenEndExport_%03d.png",
          .count = 16,
          .anchor = {0.5f, 0.3f},
          .scale = {block->scaleX(), block->scaleY()},
          .sheet = "animateframes/FrozenEffect"});
}

void petrify(CharacterBase& c) {
  Util::graySprite(c.look.mAni);
  c.status.breakOff();
}

// The look alone: unlike freeze and petrify it doesn't call breakOff.
void frost(CharacterBase& c) { Util::frozenShader(c.look.mAni); }

void stun(CharacterBase& c) { c.status.dizzy(); }

void wake(CharacterBase& c) {
  const AniNames& names = c.look.mAniName;
  const std::string& now = c.look.current();
  if (c.motion.mHutrFly || now == names.HurtLand || now == names.HurtStand) return;  // he gets up by himself
  // An empty Dizzy name means that he has no such animation, and it must not match an empty
  // current one.
  if (!names.Dizzy.empty() && now == names.Dizzy) c.look.playAnimation(names.Stay, true);
  c.states.doEvent(Do::stay);
}

void halt(CharacterBase& c) { c.doStay(c.isRight()); }

void turnToWay(CharacterBase& c) {
  if (c.motion.moveLRTag != Way::none) c.setRight(c.motion.moveLRTag == Way::right);
}

void blind(CharacterBase& c) {
  if (c.isPlayer()) field().addBlindEffct();
}

void see(CharacterBase& c) {
  if (c.isPlayer()) field().removeBlindEffct();
}

void hide(CharacterBase& c) {
  if (c.status.isQianxing()) return;
  c.status.setQianxing();
  // searchTarget turns a hidden target down only when it searches, so a pursuit already begun has
  // to be broken off here.
  for (CharacterBase* enemy : enemysOfField()) enemy->mDecision->forgetTarget();
}

void unhide(CharacterBase& c) {
  if (c.status.isQianxing()) c.status.removeQianxing();
}

// While spears of his stand, taking them back is all that is left to him.
void takeSpearsBack(CharacterBase& c) {
  if (MonsterSpear::of(c).empty()) return;
  const SkillRef back = SkillBook::loadSkill(1400708);
  // With cd at 0 he needn't wait for it; setAttackSkills is then given this skill alone.
  back->cd = 0;
  c.mDecision->setAttackSkills({back});
}

// Rings under his feet, one for each stack.
void showStacks(CharacterBase& c) {
  if (!c.parent()) return;
  auto made = Node::make<Node>();
  for (int i = 1; i <= 5; i++) {
    auto ring = Node::make<Sprite>("animateframes/JFBuff" + std::to_string(i) + ".png");
    ring->setScale(1.2f);
    made->addChild(std::move(ring), 0, 1000 + i);
  }
  Node& rings = c.parent()->addChild(std::move(made), -1);
  const auto follow = [&c, &rings](double) {
    rings.setPosition(c.getPositionX(), c.getGroundPos());
    // At the first call the buff isn't listed yet, since begin has just asked holds; the 1 makes
    // the first ring show all the same.
    int stacks = 1;
    for (const auto& buff : c.buffs.list())
      if (!buff->isDie && buff->row && buff->row->skfun == "Jiying") stacks = buff->cnums;
    // Three stacks show rings 1 to 3; more than five show all five.
    for (int i = 1; i <= 5; i++) rings.child(1000 + i)->setVisible(i <= stacks);
  };
  // Called once by hand, or the rings would lie at the layer's origin until the first frame.
  follow(0);
  rings.onFrame(follow);
  BuffLooks::of(c).keep("Jiying", rings);
}

// A picture and what else goes with it, from the buff's beginning to its end.
struct Effect {
  // The name must equal the skfun of the buff's row, and the effect in kPictures if a picture is
  // wanted. A null function means that nothing happens there besides the picture coming or going.
  std::string_view name;
  void (*begin)(CharacterBase&) = nullptr;
  void (*end)(CharacterBase&) = nullptr;
};
constexpr Effect kEffects[] = {
    {"FSEffect"},
    {"ZhimangEffct", blind, see},
    {"KJEffect", runInFear, halt},
    {"Jiying", showStacks},
    {"BDEffect", freeze, thaw},
    {"StoneEffect", petrify, showSkin},
    {"Jiansu"},
    {"DizzyEffect", stun, wake},
    {"Dingshen"},
    {"HLEffect", nullptr, turnToWay},
    {"QiangzhenEffect", nullptr, takeSpearsBack},
    {"DingsiEffect"},
    {"FuhunEffect"},
    {"XinhuoEffect"},
    {"Qianxing", hide, unhide},
    {"FrozenEffect", frost, showSkin},
    {"TakeEffect"},
};

void begin(CharacterBase& c, const Effect& effect) {
  if (holds(c, effect.name)) return;  // one look, however many buffs call for it
  showPicture(c, effect.name);
  if (effect.begin) effect.begin(c);
  // Whoever is only appearing is hidden, and can't be covered yet.
  if (c.look.mAni && !c.look.mAni->isVisible()) c.after(0.5, [&c] { showSkin(c); });
}

void end(CharacterBase& c, const Effect& effect) {
  if (holds(c, effect.name)) return;
  if (effect.end) effect.end(c);
  BuffLooks::of(c).remove(effect.name);
}

}  // namespace

void addBuffEffects() {
  // The registered functions keep references to these rows, which works because the table stands
  // at namespace scope and lasts as long as the program. A local table would leave them dangling.
  for (const Effect& effect : kEffects)
    buffEffects().add(effect.name, {[&effect](CharacterBase& c) { begin(c, effect); },
                                    [&effect](CharacterBase& c) { end(c, effect); }});
  addBuffPeriods();
}

}  // namespace game
