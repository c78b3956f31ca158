// What monsters do with what they hold in their hands: one path in time with the animation. A few rush, wait
// for their chance, or come from behind.
#include "game/battle/skill/families.h"
#include "game/battle/skill/steps.h"

namespace game::SkillBook {

using namespace engine;

namespace {

// Gives the monsters' blows the names under which they are called. A blow that is only one path is
// a row of this table, which goes whole to addPaths; one that needs a condition, a later step or
// some memory has a function below. The foot soldier's parts work together through powerReady:
// dsBubingInit hangs a counting rule on the fighter, the rule sets the flag, and dsBubingSkill
// clears it. The assassin's function is entered several times in one attack and tells by the
// running animation, then by a count of hits, which step is due.
constexpr PathRow kPaths[] = {
    {"onDiziCiAttack", line({120, 113}, {239, 113}, 0.1, 70)},
    {"onDiziCiDashAttack", still({110, 140}, 0.5, 100)},
    {"onKillerDaoRotateKnifeAttack", line({80, 60}, {230, 200}, 0.15, 70)},
    {"onKillerJumpChopAttack", line({100, 170}, {170, 10}, 0.15, 70)},
    {"onKillerNvChopAttack", curve({80, 180}, {140, 100}, {155, 80}, {80, 20}, 0.1, 70)},
    {"onKillerNvJumpChopAttack", line({130, 180}, {120, 15}, 0.2, 60)},
    {"onZombiePawAttack", line({100, 120}, {140, 70}, 0.1, 60)},
    {"onZombieBiteAttack", line({100, 130}, {120, 120}, 0.1, 60)},
    {"onZombieDashAttack", line({120, 120}, {150, 120}, 0.3, 70)},
    {"onTiaoshiAttack", line({100, 120}, {140, 70}, 0.1, 60)},
    {"onPangshiAttack", still({60, 100}, 0.3, 100)},
    {"onDipiAttack", line({100, 130}, {200, 130}, 0.1, 70)},
    {"onXiaoAttack", curve({268, 126}, {145, 13}, {-50, -43}, {-160, -1}, 0.16, 70)},
    {"onXiaoTiaoAttack", line({150, 250}, {180, 10}, 0.1, 80)},
    {"onWolfBiteAttack", still({120, 90}, 0.12, 60)},
    {"onWolfSwoopAttack", line({120, 90}, {120, 70}, 0.8, 60)},
    {"onFeiFeiBoxingAttack", line({105, 180}, {115, 31}, 0.12, 50)},
    {"onShadaoAttack", curve({135, 224}, {214, 140}, {184, 26}, {123, 5}, 0.12, 70)},
    {"onShadaoTiaoAttack", line({90, 200}, {160, 40}, 0.1, 70)},
    {"anshaNormalAttack", line({80, 110}, {200, 110}, 0.1, 90)},
    {"dundaoAttack", line({80, 210}, {180, 40}, 0.1, 100)},
    {"dsBubingAttack", line({80, 210}, {240, 110}, 0.12, 100)},
    {"dsChangAttack", line({80, 110}, {280, 110}, 0.12, 100)},
    {"dsChangSkill2", still({10, 120}, 0.16, 110)},
    {"onjiGuanRenBoxingAttack", line({150, 150}, {230, 80}, 0.15, 50)},
    {"onModaoshouAttack", line({120, 150}, {230, 80}, 0.15, 80)},
    {"onModaoshouSkill", line({0, 110}, {250, 110}, 0.4, 80)},
    {"onQimaAttack", line({100, 100}, {280, 100}, 0.12, 90)},
    {"onQimaSkill1", curve({100, 126}, {280, 126}, {120, 44}, {0, -10}, 0.14, 86)},
};

// --- sand into the eyes, and a pounce along the ground

void onDipiPaoshaAttack(CharacterBase& c) {
  onLineAttack(c, {50, 160}, {600, 160}, 0.2, 80);
  // The picture lies on the layer and not on the fighter, so it has to be turned by facing()
  // itself. Its order is 1000 less the ground position: a lane at 200 gives 800, one at 150 gives
  // 850 and is drawn in front.
  play(c.layer(), underfoot(c, 80) + Vec2{0, 160}, int(1000 - c.getGroundPos()),
       {.frames = "DPLMAttack2EffectExport_%03d.png",
        .first = 1,
        .count = 19,
        .each = 0.08,
        .anchor = {0.1f, 0.5f},
        .scale = {2 * c.facing(), 2},
        .sheet = "animateframes/spells"});
}

void onTiaoshiPuAttack(CharacterBase& c) {
  // Both ends come from underfoot, which already counts ahead in the direction he looks, so they
  // are points of the field and need no mirroring.
  const Vec2 up{0, 100};
  onRectAttack(c, {.from = underfoot(c, 50) + up, .to = underfoot(c, 400) + up, .size = {80, 100}});
}

// --- the horseman's charge, which ends before the field does

void stopChongfeng(CharacterBase& c) {
  // Kept for the delayed step, which compares it with the record of that moment to learn whether
  // this charge is still the one going on.
  const SkillRef charge = c.mSkill;
  if (charge && c.look.has(charge->endani)) c.look.playAnimation(charge->endani, false);
  c.motion.stopKeepMove();
  c.doNextFrame(
      [&c, charge] {
        // In 0.66 seconds he may have died, been thrown out of the attack or begun another skill.
        // Without these tests the step would reset his pose and send him to rest in the middle of
        // that.
        if (!c.hasBody() || c.isDead() || !c.states.is(State::attacking) || c.mSkill != charge) return;
        c.look.setToSetupPose();
        c.states.doEvent(Do::stay);
      },
      0.66);
}

void onQimaSkill2(CharacterBase& c) {
  // At the edge only the ride is broken off: the blow and the buff below still follow.
  if (endOfField(c) != 0) stopChongfeng(c);
  onLineAttack(c, {110, 126}, {120, 126}, 0.3, 100);
  c.buffs.addBuff("2099");
}

// --- who strikes back: each third hit that he takes frees his strong blow

void dsBubingInit(CharacterBase& c) {
  c.powerReady = false;
  // The count is shared because rules get copied, as dsBubingHurt does with the whole list: every
  // copy must raise the same number. Each call of this function adds a further rule with its own
  // count, so it belongs at the start of a fighter's life.
  c.whenStruck.push_back([&c, hurtTimes = std::make_shared<int>(0)](Attacker&) {
    // Hits one and two stop here with counts 1 and 2; the third sets the count back to 0 and goes
    // on to free the blow.
    if (++*hurtTimes < 3) return;
    *hurtTimes = 0;
    c.powerReady = true;
    c.buffs.addBuff("2021");
  });
}

// Counts like a hit.
void dsBubingHurt(CharacterBase& c, CharacterBase& hurt) {
  // Runs all the rules of the one who is hurt, with c as the striker. The loop goes over a copy,
  // since a rule that changed whenStruck would otherwise invalidate it.
  const auto rules = hurt.whenStruck;
  for (const auto& rule : rules) rule(c);
}

void dsBubingSkill(CharacterBase& c) {
  // Spends the blow: it takes the rule's next third hit to free it again.
  c.powerReady = false;
  const Vec2 at = underfoot(c);
  onRectAttack(c, {.from = at - Vec2{0, 10}, .to = at + Vec2{0, 10}, .size = {400, 50}, .ground = at.y});
}

// --- the assassin: gone in ink, then behind her victim, and only then does she strike

void anshaSkillAttack(Attacker& attacker, CharacterBase* target) {
  constexpr const char* kSheet = "animateframes/assassin";
  CharacterBase* c = asFighter(&attacker);
  if (!c) return;
  // The first animation only hides her. Both clouds go on the layer at the place she leaves, so
  // they don't depend on her being visible.
  if (c->look.current() == "gongji_2-1") {
    const Vec2 from = c->getPosition();
    play(c->layer(), from, -1,
         {.frames = "TWFASZSkill_HintExport_%03d.png",
          .count = 10,
          .each = 0.08,
          .scale = {2, 2},
          .sheet = kSheet});
    play(c->layer(), from, int(1000 - c->getGroundPos()),
         {.frames = "TWFASZSkill_1Export_%03d.png",
          .first = 5,
          .count = 12,
          .each = 0.08,
          .anchor = {0.5f, 0.15f},
          .scale = {2, 2},
          .sheet = kSheet});
    vanish(*c);
  } else if (c->look.current() == "gongji_2-3") {
    if (countHit(*c) == 1) {
      // With no living victim she stands in for him, and so comes back 150 pixels behind her own
      // place.
      const CharacterBase& victim = target && target->hasBody() && !target->isDead() ? *target : *c;
      const bool right = victim.isRight();
      // Behind his back and looking his way: a victim at 500 who looks right puts her at 350,
      // looking right; one who looks left puts her at 650, looking left. The point is first
      // brought to the nearest one in the field.
      c->putAt(field().nearest(underfoot(victim, -150)));
      c->setRight(right);
      comeBack(*c);
    } else {
      // Set back to 0, so that the next attack begins with the reappearance again.
      c->states.cast().skillcount = 0;
      onLineAttack(*c, {80, 100}, {240, 100}, 0.1, 100);
    }
  }
}

}  // namespace

void addMonsterBlows() {
  addPaths(kPaths);
  addFighter("onDipiPaoshaAttack", onDipiPaoshaAttack);
  addFighter("onTiaoshiPuAttack", onTiaoshiPuAttack);
  addFighter("onQimaSkill2", onQimaSkill2);
  addFighter("stopChongfeng", stopChongfeng);
  addFighter("dsBubingInit", dsBubingInit);
  addAimed("dsBubingHurt", dsBubingHurt);
  addFighter("dsBubingSkill", dsBubingSkill);
  addFighter("dundaoSkill", [](CharacterBase& c) { c.buffs.addBuff("2020"); });
  // Added directly, because it takes any Attacker and a target that may be null, and checks both
  // itself.
  attackFunctions().add("anshaSkillAttack", anshaSkillAttack);
  // Gestures: their animation is all there is to see.
  for (const char* name : {"onPipaAttack", "dsWushiSkill", "onYingAttack", "onXSSAttack", "onXSSSkill1",
                           "onXSSSkill2", "qimaAttack"})
    addFighter(name, [](CharacterBase&) {});
}

}  // namespace game::SkillBook
