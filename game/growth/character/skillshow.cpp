#include "game/growth/character/skillshow.h"

#include <algorithm>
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

constexpr double kFrame = 0.07;
constexpr size_t kFlying = 3;  // so few pictures belong to something that flies ahead
constexpr const char* kFountain = "SwordSkill41006Export";  // rises a few steps before her, as in a fight

std::string sheetOf(const std::string& name) { return "animateframes/" + name + ".plist"; }

// The sequences in a sheet: "SwordSkill41003EffectUpExport_" and its frames.
std::map<std::string, std::vector<std::string>> sequencesOf(const std::string& sheet) {
  std::map<std::string, std::vector<std::string>> sequences;
  const auto plist = Value::parse(files().read(sheetOf(sheet)));
  if (!plist) return sequences;
  for (const auto& [frame, place] : (*plist)["frames"].entries())
    sequences[frame.substr(0, frame.rfind('_'))].push_back(frame);
  for (auto& [name, frames] : sequences) std::ranges::sort(frames);
  return sequences;
}

}  // namespace

void SkillShow::perform(const std::string& id) {
  const Skill* skill = CfgMgr::getSkillConfig(id);
  if (!skill) return;
  if (mIsSkillAttack || isLoading_) return UIUtil::toast("正在使用技能中");
  std::vector<std::string> sheets;
  for (const std::string& name : skill->res)
    if (!name.empty()) sheets.push_back(sheetOf(name));
  if (sheets.empty()) return begin(*skill);
  isLoading_ = true;
  UIUtil::showLoading();
  // One that can't be read has arrived as well: she performs without it.
  const auto missing = std::make_shared<size_t>(sheets.size());
  ResourceMgr::loadFramesAsync(sheets, this, [this, skill, missing](const std::string&, bool) {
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
    SaveRecord armed = GameDataMgr::record();
    armed.curWeapons = GameDataMgr::sampleWeapon(school);
    role_.changeShow(armed);
  }
  std::vector<std::string> steps = {level.preani};
  if (level.mutiani.empty())
    steps.insert(steps.end(), size_t(std::max(level.loops, 1)), level.ani);
  else
    steps.insert(steps.end(), level.mutiani.begin(), level.mutiani.end());
  steps.push_back(level.endani);
  std::erase_if(steps, [this](const std::string& step) { return !role_.body().hasAnimation(step); });
  if (steps.empty()) return role_.changeShow();

  mIsSkillAttack = true;
  for (const std::string& sound : level.anisd) audio::playSound(sound);
  double length = 0;
  for (const std::string& step : steps) {
    length == 0 ? role_.playAnimation(step, false) : role_.addAnimation(step, false);
    length += role_.body().animationLength(step);
  }
  stepForward(length);
  after(std::min(0.3, length / 2), [this, &skill] { addEffects(skill); });
  after(length, [this] {
    mIsSkillAttack = false;
    role_.changeShow();
  });
}

void SkillShow::stepForward(double seconds) {
  ++forward_;
  role_.parent()->setZ(1);
  after(seconds, [this] {
    if (--forward_ == 0) role_.parent()->setZ(0);
  });
}

void SkillShow::addEffects(const Skill& skill) {
  for (const std::string& sheet : skill.res)
    for (const auto& [name, frames] : sequencesOf(sheet)) {
      Sprite& effect = stage().add<Sprite>("#" + frames[0]);
      if (!effect.frame()) {
        effect.removeFromParent();
        continue;
      }
      const FrameRef frame = effect.frame();
      effect.setAnchor(frame->pivot.x / frame->size.width, frame->pivot.y / frame->size.height);
      const Action show = animate({frames, kFrame});
      if (frames.size() > kFlying) {
        stepForward(double(frames.size()) * kFrame);
        if (name == kFountain) effect.setX(150);
        effect.run(sequence(show, removeSelf()));
        continue;
      }
      effect.setPosition(60, 120);
      effect.run(forever(show));
      effect.run(sequence(moveBy(0.5, {700, 0}), removeSelf()));
    }
}

// Effects are drawn for fighters of the usual size.
Node& SkillShow::stage() {
  if (!stage_) {
    stage_ = role_.add<Node>();
    stage_->setScale(size_);
  }
  return *stage_;
}

// A swirl, in which she changes.
void SkillShow::dress() {
  if (pictures().loadSheet(sheetOf("change_clothes"))) {
    Sprite& swirl = stage().add<Sprite>("#change_clothes0000.png");
    swirl.setAnchor(0.5f, 0);
    swirl.run(sequence(animate(Frames::numbered("change_clothes%04d.png", 0, 19, 0.04)), removeSelf()));
  }
  after(0.1, [this] { role_.changeShow(); });
}

void SkillShow::levelUp() {
  audio::playSound(AudioUtil::UIEffect.at("jinengshengji"));
  if (!pictures().loadSheet(sheetOf("ProtagonistUpgrade"))) return;
  Sprite& light = stage().add<Sprite>("#ProtagonistUpgradeExport_000.png");
  light.setAnchor(0.5f, 0.08f);
  light.setScale(1.2f);
  light.run(sequence(animate(Frames::numbered("ProtagonistUpgradeExport_%03d.png", 0, 15, 1 / 15.0)),
                     removeSelf()));
  Label& word = UIUtil::write(stage(), "升级", {0, 200}, 30, kGold);
  word.setOutline(3, kInk);
  word.setOpacity(0);
  word.run(sequence(fadeIn(0.1), delay(0.6), together(fadeOut(0.4), moveBy(0.4, {0, 60})), removeSelf()));
}

}  // namespace game
