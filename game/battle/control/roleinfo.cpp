/*
 * Keeps its own copy of life and magic and draws it on the bars and texts of a loaded layout.
 * updateUI() fetches the maxima, level and experience, also whenever UPDATE_ROLEINFO_UI is posted,
 * while changeHp(), setCurHP() and changeMp() alter the current values. All of them draw through
 * show(), so the widgets must be bound before any is called.
 */
#include "game/battle/control/roleinfo.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "game/battle/fighter/character.h"
#include "game/core/notification.h"
#include "game/player/playerlevel.h"
#include "game/ui/csbloader.h"
#include "game/ui/outfit.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;
namespace {

constexpr float kSeal = 32;

double percent(double part, double whole) { return whole > 0 ? part / whole * 100 : 0; }
std::string number(double value) { return std::to_string(int64_t(value)); }

}  // namespace

void flinch(Node& portrait) {
  portrait.run(shake(0.5, 5, 5));
  portrait.run(sequence(tintTo(0.1, {255, 0, 0, 255}), delay(0.3), tintTo(0.1, {})));
}

void RoleInfo::init() {
  Node& root = addChild(CsbLoader::createNode("ui2/mainRoleInfo.csb"));
  portrait_ = &UIUtil::bindWidget<Sprite>(root, "heroinfo_10");
  bar_hp = &UIUtil::bindWidget<LoadingBar>(root, "heroinfo_9/bar_hp");
  bar_mp = &UIUtil::bindWidget<LoadingBar>(root, "heroinfo_7/bar_mp");
  txt_hp = &UIUtil::bindWidget<Text>(root, "txt_hp");
  txt_mp = &UIUtil::bindWidget<Text>(root, "txt_mp");
  txt_level = &UIUtil::bindWidget<Text>(root, "txt_level");
  seal_ = &UIUtil::bindWidget(root, "plate_level");
  ring_ = &UIUtil::bindWidget(root, "heroinfo_5").add<ProgressSprite>("#hud-exp.png");
  ring_->setRotation(225);  // begins at the level's seal
  Notification::addListener(*this, "UPDATE_ROLEINFO_UI", [this](const Value&) { updateUI(); });
  reset();
}

void RoleInfo::updateUI() {
  portrait_->setPicture(Outfit().picture("icons/role.png"));
  // Without a role the maxima stay as they were.
  if (const CharacterBase* role = globalRole()) initHP = role->getMaxLife(), initMP = role->getMaxMP();
  const int level = PlayerDataManager::getPlayerLvl();
  txt_level->setText(std::to_string(level));
  // A text 10 wide keeps the seal at 32, one 30 wide stretches it to 52.
  seal_->setSize({std::max(kSeal, txt_level->width() + 22), kSeal});  // three digits need a wider one
  ring_->setProgress(
      float(percent(double(PlayerDataManager::getPlayerExp()), PlayerDataManager::getLvlExp(level))));
  show();
}

void RoleInfo::reset() {
  updateUI();
  // The maxima are fresh by now, but updateUI() drew the old current values; hence the second
  // show() below.
  curHP = initHP, curMP = initMP;
  portrait_->stopActions();
  portrait_->setColor({});
  show();
}

void RoleInfo::changeHp(double change) {
  setCurHP(curHP + change);
  // A flinch cut short would leave its tint behind, so the colour is put back before another
  // begins.
  portrait_->stopActions();
  portrait_->setColor({});
  if (change < 0) flinch(*portrait_);
}

void RoleInfo::setCurHP(double life) {
  // The upper bound may not lie below the lower one, or clamp is undefined; a negative maximum
  // counts as zero.
  curHP = std::clamp(life, 0.0, std::max(initHP, 0.0));
  show();
}

void RoleInfo::changeMp() {
  if (const CharacterBase* role = globalRole()) curMP = role->stats.mMagic;
  show();
}

void RoleInfo::show() {
  bar_hp->setPercent(percent(curHP, initHP));
  bar_mp->setPercent(percent(curMP, initMP));
  // Life is rounded up, so that 0.3 reads 1 and not 0; magic loses its fraction instead.
  txt_hp->setText(number(std::ceil(curHP)) + "/" + number(std::ceil(initHP)));
  txt_mp->setText(number(curMP) + "/" + number(initMP));
}

}  // namespace game
