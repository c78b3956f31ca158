/*
 * Shows the last tournament's winner and trades a ticket for a place in the next one. The register
 * button goes through askForTicket(), which looks for a ticket and puts the question; a yes runs
 * enroll(), where the entry is really made, and the arena replaces this menu. Both steps can end
 * in the same toast, and then the menu stays as it is.
 */
#include "game/modes/challengeregisterlayer.h"

#include <map>

#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/modes/competitoritem.h"
#include "game/online/dataeye.h"
#include "game/player/bag.h"
#include "game/player/competition.h"
#include "game/player/enemies.h"
#include "game/player/tower.h"
#include "game/ui/screens.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr const char *kTicket = "51001", *kNoTicket = "武道会入场券的数量不够哦!";

// The factor hangs on the enemy's model, so enemies that share a model share it. Models outside
// the table count as 1, the player "-1" as 1.2. showChampion() multiplies once more: model 50005
// ends at 1.2 * 1.2 = 1.44.
float sizeOf(const std::string& id) {
  static const std::map<std::string, float> sizes = {
      {"50005", 1.2f}, {"50007", 1.1f}, {"50008", 1.2f}, {"50009", 1.1f}};
  const auto found = sizes.find(DataManager::getEnemyModelId(id));
  return id == "-1" ? 1.2f : found == sizes.end() ? 1 : found->second;
}

}  // namespace

ChallengeRegisterLayer::ChallengeRegisterLayer()
    : ModeLayer("ui2/ChallengeRegisterLayer_za2.csb", "root", "ui2/arenaground.csb") {
  showChampion();
  press("register_btn", [this] { askForTicket(); });
  press("btn_rule", [this] { showText("tips_wdh_left.txt"); });
  press("btn_prize", [this] { showText("tips_wdh_right.txt"); });
}

void ChallengeRegisterLayer::onEnter() {
  ModeLayer::onEnter();
  audio::goOnWithMusic(AudioUtil::bg.at("BeforeJJC"));
  // While the way to the shop is open it would only be in the way.
  Notification::addListener(*this, "CHARGE_START", [this](const Value&) { setVisible(false); });
  Notification::addListener(*this, "CHARGE_END", [this](const Value&) { setVisible(true); });
  if (!GameDataMgr::isVSClick()) GameDataMgr::setVSClick();
}

void ChallengeRegisterLayer::showCounts() {
  write("count_left", "(" + std::to_string(PackageDataManager::getItemNum(kTicket)) + "/20)");
}

void ChallengeRegisterLayer::closeByTop() { audio::playMusic(AudioUtil::bg.at("MainEnterScene")); }

void ChallengeRegisterLayer::showChampion() {
  const std::string id = GameDataMgr::getLastWinner();
  write("name", nameOfCompetitor(id));
  showCompetitor(UIUtil::bindWidget(page_, "icon"), id, false, 1.2f * sizeOf(id));
}

// This looks into the bag but takes nothing: whoever answers no has lost nothing.
void ChallengeRegisterLayer::askForTicket() {
  audio::playSound(AudioUtil::sound.at(26));
  if (!PackageDataManager::hasItem(kTicket)) return UIUtil::toast(kNoTicket);
  UIUtil::ask({.content = "是否花费一张武道会入场券？", .surefunc = [this] { enroll(); }}, this);
}

void ChallengeRegisterLayer::enroll() {
  // The answer counts here, not the earlier look into the bag, since time has passed while the
  // question was open. On a refusal neither the event is counted nor the arena opened.
  if (!GameDataMgr::enterCompetition()) return UIUtil::toast(kNoTicket);
  DataEye::eventStat("vs_enter");
  // Not Screens::open(): the next dialog of the top bar would take its place.
  Screens::openAbove(0, "app.layer.ChallengeLayer", {{"from", "registerlayer"}});
  close();
}

}  // namespace game
