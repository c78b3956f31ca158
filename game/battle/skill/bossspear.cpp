// The champion of two weapons. He fights with the spear until he plants four of them: while they stand, each
// blow takes no more than a point of his life, and he fights with the sword. Those that nobody broke
// strengthen him when he takes them back.
#include "game/battle/fighter/monsterspear.h"
#include "game/battle/skill/families.h"
#include "game/battle/skill/steps.h"

namespace game::SkillBook {

using namespace engine;

namespace {

constexpr const char *kFormation = "2022", *kTakenBack = "2023";  // buffs
constexpr const char* kFire = "spear fire";

// All that changes with the weapon. The two stances below are told apart by their address and by
// their Stay name, so pass these very objects and keep those names different.
struct Stance {
  const char *Stay, *Run, *Hurt, *Dizzy, *HurtFly, *HurtFall, *HurtLand, *HurtStand;
  int skills[4];  // the first is his plain blow
};
constexpr Stance kSword{"jian-daiji",   "jian_yidong",  "jian_shouji",
                        "jian-xuanyun", "jian_jifei_1", "jian_jifei_2",
                        "jian_jifei_3", "jian_paqi",    {1400704, 1400705, 1400706, 1400708}};
constexpr Stance kSpear{"qiang_daiji",   "qiang_yidong",  "qiang_shouji",
                        "qiang-xuanyun", "qiang_jifei_1", "qiang_jifei_2",
                        "qiang_jifei_3", "qiang_paqi",    {1400701, 1400702, 1400703, 1400707}};

// There is no flag for the stance. It is read back from the standing animation, which change() has
// to set for this to hold.
bool isdao(const CharacterBase& c) { return c.look.mAniName.Stay == kSword.Stay; }

void spearBossChangeAniName(CharacterBase& c, const Stance& to) {
  AniNames& names = c.look.mAniName;
  names.Stay = to.Stay, names.Run = to.Run;
  names.Hurt = to.Hurt, names.Dizzy = to.Dizzy;
  names.HurtFly = to.HurtFly, names.HurtFall = to.HurtFall;
  names.HurtLand = to.HurtLand, names.HurtStand = to.HurtStand;
  // Compared by address: a copy of kSpear would count as the sword.
  const bool spear = &to == &kSpear;  // he sets off and stops with nothing else in hand
  names.StayToRun = spear ? c.mModel.anistaytorun : "";
  names.RunToStay = spear ? c.mModel.aniruntostay : "";
  for (const char* movement : {to.Stay, to.Run, to.Dizzy}) c.look.flowInto(movement);
}

void change(CharacterBase& c, const Stance& to) {
  spearBossChangeAniName(c, to);
  std::vector<SkillRef> skills;
  for (const int id : to.skills) {
    skills.push_back(loadSkill(id));
    // Off for the plain blow, which is the first in the list, and on for the other three.
    skills.back()->power = id != to.skills[0];
  }
  c.mDecision->setSkills(std::move(skills));
  // With the spear the skill for getting up comes from his data; with the sword it is the plain
  // blow.
  c.mStandUpSkill = loadSkill(&to == &kSpear ? c.data.standattack : to.skills[0]);
  Node* slot = c.look.mAni ? c.look.mAni->slotNode("wuqi") : nullptr;
  // The fire is missing when spearBossAddSpear() has not run or the skeleton has no such slot.
  // Then there is nothing to switch.
  if (Node* fire = slot ? slot->child(kFire) : nullptr) fire->setVisible(&to == &kSpear);
}

void addSpear(CharacterBase& c, Vec2 at) {
  constexpr Size kHalf{100, 150};
  constexpr int kBlows = 10;
  c.layer().add<MonsterSpear>(c, at, kHalf, kBlows);
}

void spearBossToBlade(CharacterBase& c) {
  constexpr Vec2 kPlaces[] = {{150, 90}, {1130, 90}, {300, 210}, {980, 210}};  // on the screen
  // A second call while he holds the sword must not plant four more spears or add the buff again.
  if (isdao(c)) return;
  change(c, kSword);
  // The places are given on the screen, so the spears stand in view wherever the field has
  // scrolled to; nearest() then fits them to the field.
  for (const Vec2 place : kPlaces) addSpear(c, field().nearest(field().fromScreen(place)));
  c.buffs.addBuff(kFormation);
}

void spearBossToSpear(CharacterBase& c) {
  if (!isdao(c)) return;
  // Listed before any is destroyed, because the number that stood is needed again for the buffs
  // below.
  const std::vector<MonsterSpear*> left = MonsterSpear::of(c);
  for (MonsterSpear* spear : left) spear->destroy(true);
  c.buffs.removeBuff(kFormation);  // which lets him take no others
  // One for each spear still standing: three left give three, none left gives none, and he changes
  // back to the spear all the same.
  for (size_t i = 0; i < left.size(); ++i) c.buffs.addBuff(kTakenBack);
  change(c, kSpear);
}

// Round the head of his spear.
void spearBossAddSpear(CharacterBase& c) {
  Node* slot = c.look.mAni ? c.look.mAni->slotNode("wuqi") : nullptr;
  if (!slot) return;
  Sprite& fire = play(*slot, {0, -105}, 0,
                      {.frames = "SpearFireExport_%03d.png",
                       .first = 1,
                       .count = 9,
                       .each = 0.072,
                       .anchor = {0.5f, 0.1f},
                       .rotation = 180,
                       .loop = true,
                       .sheet = "animateframes/spearboss"});
  // change() looks the fire up by this name.
  fire.setName(kFire);
  // Stays hidden until change() brings him back to the spear. As that happens only from the sword,
  // the fire does not burn before he has planted his spears once.
  fire.setVisible(false);
}

// --- with the spear

// He throws it through the whole screen.
void spearBossQiangSkill2(CharacterBase& c) {
  carry(onLineAttack(c, {-100, 130}, {1280, 130}, 0.5, 100),
        {.frames = "SpearSkill2FlyExport_%03d.png", .count = 4, .scale = {2, 2}});
}

void spearBossQiangSkill3(CharacterBase& c) {
  constexpr Path kBlows[] = {curve({220, 120}, {150, 40}, {0, -20}, {-200, -20}, 0.12, 90),
                             curve({110, 50}, {260, 50}, {260, 200}, {140, 350}, 0.12, 100),
                             line({170, 300}, {170, 0}, 0.12, 130)};
  // Strikes 1, 2 and 3 take rows 0, 1 and 2, and the fourth begins again with row 0.
  strike(c, kBlows[(countHit(c) - 1) % 3]);
}

// --- with the sword

constexpr StepRow kCut[] = {
    {"spearBossDaoSkill2",
     0,
     curve({100, 150}, {400, 150}, {400, 90}, {100, 90}, 0.12, 100),
     {"SwordSkill1-3BladeExport_%03d.png", 0, 9, 0.08, {0.6625f, 0.5f}, 999, Ink::Behind, {50, 120}}}};

// A wall of air to either side.
void spearBossDaoSkill3(CharacterBase& c) {
  constexpr Ink kShadow{"SwordSkill3-2ShadowExport_%03d.png", 0, 9, 0.08, {0.433f, 0.3f}, 1001};
  // 190 is half the wall's height of 380, so it reaches from the ground up.
  const Vec2 middle = underfoot(c) + Vec2{0, 190};
  // One wall to each side, starting 100 from him and running out to 800 in half a second. He
  // strikes both ways, whichever way he faces.
  for (const float way : {-1.f, 1.f})
    onRectAttack(c, {.from = middle + Vec2{100 * way, 0},
                     .to = middle + Vec2{800 * way, 0},
                     .size = {30, 380},
                     .life = 0.5});
  draw(c, kShadow);
}

}  // namespace

// Three skills come from tables alone, two from the paths here and one from kCut. The other six
// have functions, and none of those is given a target.
void addBossSpear() {
  constexpr PathRow kPaths[] = {
      {"spearBossQiangSkill1", arc(180, -90, 180, {0, 200}, 0.12, 90)},
      {"spearBossDaoSkill1", curve({60, 130}, {240, 20}, {240, 130}, {80, 130}, 0.12, 90)}};
  addPaths(kPaths);
  addSteps(kCut);
  addFighter("spearBossAddSpear", spearBossAddSpear);
  addFighter("spearBossToBlade", spearBossToBlade);
  addFighter("spearBossToSpear", spearBossToSpear);
  addFighter("spearBossQiangSkill2", spearBossQiangSkill2);
  addFighter("spearBossQiangSkill3", spearBossQiangSkill3);
  addFighter("spearBossDaoSkill3", spearBossDaoSkill3);
}

}  // namespace game::SkillBook
