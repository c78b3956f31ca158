// Where the blows of the player's combos strike, by school and step. How hard they are stands in the table of
// skills.
#include "game/battle/skill/families.h"
#include "game/core/schools.h"

namespace game::SkillBook {

using namespace engine;

namespace {

enum class Burst : uint8_t { none, blades, spear };  // ink of a closing blow
// A default Blow has no burst and a default Path. Steps that a table row leaves out and steps that
// blow() doesn't know both end up as this.
struct Blow {
  Path path;
  Burst burst = Burst::none;
  float ahead = 0;  // of the spear's burst
};
// Sword, double blades, spear, bow. A step that a school lacks is a plain blow about the feet.
using Schools = Blow[4][5];
// The row is picked by the number in the model's id, so a new school needs its row in both tables
// before School::Last may grow.
static_assert(std::extent_v<Schools> == School::Last);

// The second index is the step minus one. The spear has four steps here, so aggregate
// initialisation fills its fifth with a default Blow. For school 2, step 4, the closing curve
// comes with Burst::spear 240 ahead; the same step in kAir has it at 124.
constexpr Schools kGround = {
    {{curve({80, 120}, {240, 120}, {240, 120}, {80, 120}, 0.12, 80)},
     {curve({80, 100}, {80, 100}, {320, 100}, {320, 100}, 0.12, 90)},
     {curve({190, 161}, {271, 68}, {180, 10}, {-109, 92}, 0.12, 80)},
     {curve({156, 73}, {308, 280}, {64, 352}, {-33, 266}, 0.12, 80)},
     {curve({185, 226}, {310, 0}, {-110, -67}, {-56, 160}, 0.12, 96)}},

    {{curve({80, 100}, {240, 100}, {240, 100}, {80, 100}, 0.12, 80)},
     {curve({108, 30}, {150, 120}, {100, 187}, {0, 230}, 0.12, 80)},
     {curve({75, 238}, {247, 128}, {236, 54}, {200, 0}, 0.12, 80)},
     {curve({-240, 100}, {-80, 100}, {80, 100}, {240, 100}, 0.12, 80)},
     {curve({140, 300}, {140, 150}, {140, 150}, {140, 0}, 0.12, 100), Burst::blades}},

    {{arc(200, -60, 270, {0, 200}, 0.16, 120)},
     {arc(210, 160, -150, {0, 200}, 0.16, 120)},
     {curve({50, 180}, {44, 184}, {36, 187}, {30, 190}, 0.16, 200)},
     {curve({154, 262}, {180, 215}, {220, 100}, {240, 0}, 0.12, 120), Burst::spear, 240}},

    {{curve({80, 120}, {180, 120}, {180, 120}, {80, 120}, 0.12, 80)},
     {curve({114, 128}, {114, 128}, {217, 127}, {217, 127}, 0.12, 80)},
     {curve({214, 124}, {435, 121}, {-192, 40}, {-88, 68}, 0.12, 80)},
     {curve({156, 73}, {308, 280}, {64, 352}, {-33, 266}, 0.12, 80)},
     {line({100, 120}, {520, 120}, 0.1, 80)}},
};

// The plunge repeats until she lands; the step after it is the landing blow.
constexpr Schools kAir = {
    {{curve({96, 125}, {143, 12}, {-136, -37}, {-110, 155}, 0.12, 80)},
     {arc(120, -60, 160, {44, 130}, 0.12, 80)},
     {still({50, 75}, 0.12, 120)},
     {curve({120, 160}, {130, 110}, {142, 60}, {160, 0}, 0.12, 100)}},

    {{curve({96, 100}, {143, 30}, {0, -10}, {-80, 80}, 0.12, 80)},
     {curve({88, 68}, {230, 225}, {30, 276}, {-36, 193}, 0.12, 80)},
     {curve({140, 280}, {140, 150}, {140, 150}, {140, 0}, 0.12, 120)},
     {still({140, 0}, 0.12, 120), Burst::blades}},

    {{curve({0, 80}, {60, 26}, {120, -16}, {180, -80}, 0.12, 94)},
     {curve({0, 80}, {60, 26}, {120, -16}, {180, -80}, 0.12, 94)},
     {curve({0, 80}, {60, 26}, {120, -16}, {180, -80}, 0.12, 94)},
     {curve({110, 240}, {110, 160}, {110, 80}, {110, -10}, 0.12, 100), Burst::spear, 124}},

    {{curve({96, 125}, {143, 12}, {-136, -37}, {-110, 155}, 0.12, 80)},
     {curve({88, 68}, {230, 225}, {30, 276}, {-36, 193}, 0.12, 80)},
     {still({16, 96}, 0.12, 120)},
     {still({16, 96}, 0.12, 120)},
     {curve({30, 160}, {160, 160}, {140, 20}, {230, 20}, 0.12, 80)}},
};

// Bursts stand on the ground, also below one who is in the air.
void burst(CharacterBase& c, float ahead, const FrameShow& show) {
  // The z falls as the ground position rises: ground 200 gives 800 and ground 300 gives 700, so a
  // burst further up the field is drawn behind a nearer one.
  const float ground = c.getGroundPos();
  play(c.layer(), {c.getPositionX() + c.facing() * ahead, ground}, int(1000 - ground), show);
}

// Also callable without a blow, as addCombos() adds it under its own name. That is why its
// distance is fixed and it takes nothing but the fighter.
void onShuangDaoLastAttack(CharacterBase& c) {
  burst(c, 124,
        {.frames = "BothEdgeFiveHitEffectExport_%03d.png",
         .count = 15,
         .each = 1 / 15.0,
         .anchor = {0.5f, 0.2171f},
         .scale = {2, 2},
         .sheet = "animateframes/BothEdgeFiveHitEffectExport"});
}

void onSpearAirLastAttack(CharacterBase& c, float ahead) {
  burst(c, ahead,
        {.frames = "SpearThreeHitEffectExport_%03d.png",
         .first = 12,
         .count = 12,
         .each = 1 / 15.0,
         .anchor = {0.5f, 0.21f},
         .scale = {2, 2},
         .sheet = "animateframes/SpearThreeHitEffect"});
}

// Ink first, then the area that hurts. A model id without leading digits is read as 0 by atoi, and
// thus as the first school.
void blow(CharacterBase& c, const Schools& schools) {
  const int school = std::atoi(c.mModel.id.c_str()), step = c.mCurAttackIndex;
  // Both indices are checked before the table is touched. Steps count from 1, so 0 and 6 both lead
  // to the default Blow instead of reading outside the row.
  const bool known = school >= 0 && school < School::Last && step >= 1 && step <= 5;
  const Blow blow = known ? schools[school][step - 1] : Blow();
  if (blow.burst == Burst::blades) onShuangDaoLastAttack(c);
  if (blow.burst == Burst::spear) onSpearAirLastAttack(c, blow.ahead);
  // HurtArea asks for hitback before a friend's blow may strike down or turn an enemy's missile;
  // without it the combos would leave missiles alone.
  strike(c, blow.path).hitback = true;
}

}  // namespace

void addCombos() {
  addFighter("onPlayerStandJianAttack", [](CharacterBase& c) { blow(c, kGround); });
  addFighter("onPlayerAirJianAttack", [](CharacterBase& c) { blow(c, kAir); });
  addFighter("onShuangDaoLastAttack", onShuangDaoLastAttack);
}

}  // namespace game::SkillBook
