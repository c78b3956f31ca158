/*
 * Lets the figure perform a skill, with the pictures that belong to its strokes, and plays the
 * effects for new clothes and a raised skill. perform() loads the frame sheets and hands over to
 * begin(), which arms the figure, queues the animations and counts their strike events;
 * addEffects() looks up in kSights what each strike shows and where. A timer as long as the queued
 * animations then puts the figure back. isLoading_ covers the first half and mIsSkillAttack the
 * second, and while either is set another skill is refused.
 */
#include "game/growth/character/skillshow.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/system/files.h"
#include "game/core/audio.h"
#include "game/core/resourcemgr.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/forge.h"
#include "game/player/skills.h"
#include "game/player/weapons.h"
#include "game/ui/colors.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

// Seconds that one picture of an effect stands.
constexpr double kFrame = 0.07;
// Units per second for what flies, so that the 900 of kAhead take half a second.
constexpr float kSpeed = 1800;

// What a fight draws of an art comes with her first strike and about her feet, unless it stands here.
struct Sight {
  std::string_view art, picture;  // by a part of its frames' names, or a file
  size_t strike;                  // 0: each
  Vec2 at, flight = {};           // for her who looks right
};
constexpr Vec2 kString{90, 115}, kAhead{900, 0}, kUp{700, 700}, kDown{430, -410};
constexpr std::string_view kArrow = "weapon/arrow.png", kSword = "weapon/sword.png";
// Several rows may fit one picture and strike, and each draws its own copy: "41005" drops two
// swords at the first strike, two at the second and one at the third, then shows "Small" twice and
// "Large" once. An empty picture fits whatever the art has. A row also takes its picture out of
// the usual placing at the first strike.
constexpr Sight kSights[] = {
    {"41001", "", 1, {60, 120}, kAhead},
    {"41003", "Effect", 2, {}},
    {"41005", kSword, 1, {-300, 420}, kDown},
    {"41005", kSword, 1, {-120, 420}, kDown},
    {"41005", kSword, 2, {-210, 420}, kDown},
    {"41005", kSword, 2, {-30, 420}, kDown},
    {"41005", kSword, 3, {-150, 420}, kDown},
    {"41005", "Small", 4, {130, 10}},
    {"41005", "Small", 4, {310, 10}},
    {"41005", "Large", 5, {260, 10}},
    {"41006", "", 1, {150, 0}},
    {"42002", "_2", 1, {}},
    {"42002", "_2", 3, {}},
    {"42002", "_3", 5, {}},
    {"42003", "Fire", 2, {-100, 0}},
    {"42003", "Fire", 2, {100, 0}},
    {"42007", "_2", 1, {0, 100}},
    {"42007", "_2", 3, {0, 100}},
    {"42007", "_3", 5, {}},
    {"43001", "", 4, {240, 110}},
    {"43002", "", 2, {190, 0}},
    {"43005", "", 2, {150, 0}},
    {"43006", "", 7, {110, 0}},
    {"43009", "", 5, {0, 110}},
    {"44001", kArrow, 0, kString, kAhead},
    {"44002", kArrow, 0, kString, kUp},
    {"44003", kArrow, 0, {110, 107}, kAhead},
    {"44003", kArrow, 0, kString, kAhead},
    {"44003", kArrow, 0, {70, 123}, kAhead},
    {"44005", kArrow, 0, kString, kAhead},
    {"44006", kArrow, 0, kString, {900, 100}},
    {"44006", kArrow, 0, kString, {850, 320}},
    {"44006", kArrow, 0, kString, {750, 520}},
    {"44006", kArrow, 0, kString, {610, 680}},
    {"44006", kArrow, 0, kString, {440, 800}},
    {"44007", kArrow, 0, kString, kUp},
    {"44008", kArrow, 0, kString, kAhead},
    {"44009", kArrow, 0, kString, kAhead},
};

std::string sheetOf(const std::string& name) { return "animateframes/" + name + ".plist"; }

// "SwordSkill41003EffectUpExport" and its frames, or a file alone.
std::map<std::string, std::vector<std::string>> picturesOf(const Skill& skill) {
  // Frames are gathered under their name up to the last underscore, so "X_000.png" and "X_001.png"
  // both go to "X". A sheet that cannot be read or parsed adds nothing. The "#" marks a frame of a
  // sheet, as against a file.
  std::map<std::string, std::vector<std::string>> pictures;
  for (const std::string& sheet : skill.res)
    if (const auto plist = Value::parse(files().read(sheetOf(sheet))))
      for (const auto& [frame, place] : (*plist)["frames"].entries())
        pictures[frame.substr(0, frame.rfind('_'))].push_back("#" + frame);
  // The order by name is the order of play. It holds while the numbers have equal length: "_10"
  // would come before "_9".
  for (auto& [name, frames] : pictures) std::ranges::sort(frames);
  // Arrows and swords are in no sheet of the skill, so they are added from the table. Several rows
  // with the same file make one entry here; addEffects() multiplies it.
  for (const Sight& sight : kSights)
    if (sight.art == skill.id && sight.picture.ends_with(".png"))
      pictures[std::string(sight.picture)] = {std::string(sight.picture)};
  return pictures;
}

}  // namespace

void SkillShow::perform(const std::string& id) {
  const Skill* skill = CfgMgr::getSkillConfig(id);
  if (!skill) return;
  if (mIsSkillAttack || isLoading_) return UIUtil::toast("正在使用技能中");
  std::vector<std::string> sheets;
  for (const std::string& name : skill->res)
    if (!name.empty()) sheets.push_back(sheetOf(name));
  // Without sheets no callback would ever come, so she begins at once.
  if (sheets.empty()) return begin(*skill);
  isLoading_ = true;
  UIUtil::showLoading();
  // One that can't be read has arrived as well: she performs without it.
  const auto missing = std::make_shared<size_t>(sheets.size());
  ResourceMgr::loadFramesAsync(sheets, this, [this, skill, missing](const std::string&, bool) {
    // The count is shared by all calls of the callback: with three sheets the first two only lower
    // it, and the third begins the performance.
    if (--*missing > 0) return;
    isLoading_ = false;
    UIUtil::hideLoading();
    begin(*skill);
  });
}

void SkillShow::begin(const Skill& skill) {
  const SkillLevel& level = skill.level(GameDataMgr::getSkillLv(skill.id));
  const int school = GameDataMgr::getWeaponIdBySkillId(skill.id);
  if (school && school != GameDataMgr::getCurWeaponType()) {  // with a weapon of its school
    // A copy, so that the player's own record keeps its weapon. The changeShow() without a record,
    // at the end, gives it back to the figure.
    SaveRecord armed = GameDataMgr::record();
    armed.curWeapons = GameDataMgr::sampleWeapon(school);
    role_.changeShow(armed);
  }
  // Opening, middle and end. With three loops and no list of its own the middle is the same
  // animation three times, five steps in all; a loop count of 0 or less still gives one.
  std::vector<std::string> steps = {level.preani};
  if (level.mutiani.empty())
    steps.insert(steps.end(), size_t(std::max(level.loops, 1)), level.ani);
  else
    steps.insert(steps.end(), level.mutiani.begin(), level.mutiani.end());
  steps.push_back(level.endani);
  // Asked after the change of weapon, because the figure must have the animation as she is armed
  // now. Steps it lacks are left out, and if none remains she is dressed as before.
  std::erase_if(steps, [this](const std::string& step) { return !role_.body().hasAnimation(step); });
  if (steps.empty()) return role_.changeShow();

  mIsSkillAttack = true;
  for (const std::string& sound : level.anisd) audio::playSound(sound);
  double length = 0;
  for (const std::string& step : steps) {
    // The first step replaces what she was doing, the later ones queue behind it. The summed
    // length tells the timer below when to end.
    length == 0 ? role_.playAnimation(step, false) : role_.addAnimation(step, false);
    length += role_.body().animationLength(step);
  }
  role_.parent()->setZ(1);  // before the papers of the page, which would hide the stroke
  const auto strikes = [this, &skill, evt = level.evt, strike = size_t(0)](const std::string& event,
                                                                           const std::string&) mutable {
    // The count lives in the handler and starts anew with each performance. Events that come after
    // the end are ignored.
    if (mIsSkillAttack && event == evt) addEffects(skill, ++strike);
  };
  role_.body().onEvent(guarded(*this, strikes));
  after(length, [this] {
    mIsSkillAttack = false;
    role_.parent()->setZ(0);
    role_.changeShow();
  });
}

void SkillShow::addEffects(const Skill& skill, size_t strike) {
  for (const auto& [name, frames] : picturesOf(skill)) {
    bool hasPlace = false;
    for (const Sight& sight : kSights) {
      // An empty picture in a row is found in every name, so such a row fits them all.
      if (sight.art != skill.id || name.find(sight.picture) == std::string::npos) continue;
      // Noted before the strike is compared. A picture whose row names strike 5 is thereby kept
      // from also appearing at strike 1 as one without a row.
      hasPlace = true;
      if (sight.strike == 0 || sight.strike == strike) addEffect(frames, sight.at, sight.flight);
    }
    if (!hasPlace && strike == 1) addEffect(frames, {}, {});
  }
}

void SkillShow::addEffect(const std::vector<std::string>& frames, Vec2 at, Vec2 flight) {
  Sprite& effect = stage().add<Sprite>(frames[0]);
  effect.setPosition(at);
  // Frames of a sheet are hung by their pivot, turned into a fraction of their size: 50 in a width
  // of 200 gives 0.25. A lone picture keeps its usual anchor.
  if (const FrameRef frame = effect.frame(); frame && frames.size() > 1)
    effect.setAnchor(frame->pivot.x / frame->size.width, frame->pivot.y / frame->size.height);
  // Without a flight the frames play once on the spot. What flies shows its first frame all the
  // way.
  if (flight == Vec2{}) return void(effect.run(sequence(animate({frames, kFrame}), removeSelf())));
  // The angle is turned round in sign because atan2 counts against the clock: kUp gives -45, kDown
  // about 44. Its length divided by the speed gives the time, for kUp some 0.55 seconds.
  effect.setRotation(float(-std::atan2(flight.y, flight.x) * 180 / M_PI));
  effect.run(sequence(moveBy(std::hypot(flight.x, flight.y) / kSpeed, flight), removeSelf()));
}

// Before all papers, and drawn for fighters of the usual size.
Node& SkillShow::stage() {
  if (!stage_) {
    stage_ = add<Node>();
    stage_->setScale(size_);
  }
  // Set on each call, since the figure may have moved since the last one. Effects still playing on
  // the stage move along.
  stage_->setPosition(toLocal(role_.toWorld(Vec2{})));
  return *stage_;
}

// A swirl, in which she changes.
void SkillShow::dress() {
  if (pictures().loadSheet(sheetOf("change_clothes"))) {
    Sprite& swirl = stage().add<Sprite>("#change_clothes0000.png");
    swirl.setAnchor(0.5f, 0);
    swirl.run(sequence(animate(Frames::numbered("change_clothes%04d.png", 0, 19, 0.04)), removeSelf()));
  }
  // A moment later, so that the swirl is already before her when the clothes change. Without its
  // sheet she changes all the same.
  after(0.1, [this] { role_.changeShow(); });
}

void SkillShow::levelUp() {
  audio::playSound(AudioUtil::UIEffect.at("jinengshengji"));
  // Without the sheet the sound is all there is; the word is left out along with the light.
  if (!pictures().loadSheet(sheetOf("ProtagonistUpgrade"))) return;
  Sprite& light = stage().add<Sprite>("#ProtagonistUpgradeExport_000.png");
  light.setAnchor(0.5f, 0.08f);
  light.setScale(1.2f);
  light.run(sequence(animate(Frames::numbered("ProtagonistUpgradeExport_%03d.png", 0, 15, 1 / 15.0)),
                     removeSelf()));
  Label& word = UIUtil::write(stage(), "升级", {0, 200}, 30, kGold);
  word.setOutline(3, kInk);
  word.setOpacity(0);
  // Gone after 1.1 seconds: 0.1 to appear, 0.6 to stand, and 0.4 in which it fades and rises by
  // 60.
  word.run(sequence(fadeIn(0.1), delay(0.6), together(fadeOut(0.4), moveBy(0.4, {0, 60})), removeSelf()));
}

}  // namespace game
