/*
 * Shows the floor of the tower that the player stands before, its guards and its prizes, and leads
 * to the fight, the reset and the sweep. Floor, prizes and counts are read from the player's data
 * at each redraw and not kept here, so whatever changes them must be followed by updateTowerInfo()
 * or the count updates. A stored sweep reopens its dialog in onEnter(), and that dialog reports
 * back through the two callbacks of openSweep().
 */
#include "game/modes/towerlayer.h"

#include <algorithm>

#include "engine/figure/figure.h"
#include "engine/system/shell.h"
#include "game/core/audio.h"
#include "game/core/gametime.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/core/texts.h"
#include "game/modes/competitoritem.h"
#include "game/modes/towersaodangdlg.h"
#include "game/online/dataeye.h"
#include "game/online/httpclient.h"
#include "game/player/bag.h"
#include "game/player/deeds.h"
#include "game/player/session.h"
#include "game/player/tower.h"
#include "game/player/unlocks.h"
#include "game/ui/colors.h"
#include "game/ui/rolefigure.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kTicket = "51003";
constexpr int kClick = 25;
constexpr const char* kMaybe[] = {"211010773", "220010773"};
constexpr float kMaybeSize = 0.5f, kGuard = 0.9f, kGuardPitch = 150, kGuardsWidth = 470, kPrizes = 0.9f;
constexpr float kWindows[] = {7, -103, 116}, kShadow = 0.5f;

}  // namespace

TowerLayer::TowerLayer() : ModeLayer("ui2/TowerLayer_za2.csb", "root") {
  // The picture around the page is animated only if it is a layout of its own; for another kind of
  // node the cast gives null and the step is left out.
  if (auto* picture = dynamic_cast<LayoutNode*>(page_.parent())) picture->play(true);
  UIUtil::showRole(UIUtil::bindWidget(*page_.parent(), "tower/she"), {0, 0}, true, false, 0.82f);
  for (const char* id : kMaybe) {
    // This compares pointers and not text. It holds because id is taken from kMaybe itself.
    SquareIcon& icon = UIUtil::bindWidget(page_, id == kMaybe[0] ? "item1" : "item2")
                           .addChild(UIUtil::createIconItem(id, 1, {.noname = true}));
    icon.setScale(kMaybeSize);
  }
  press("btn_help", [this] { showText("tips_tower.txt"); });
  press("btn_reset", [this] { onResetClicked(); });
  press("btn_forward", [this] { onChallengeClicked(); });
  press("btn_saodang", [this] { onSaodangClicked(); });
  // Set back, the clock would let her sweep the same day twice.
  UIUtil::bindWidget<Button>(page_, "btn_saodang").setEnabled(!GameDataMgr::isModifySD());
  updateTowerInfo();
  if (switches().CONFIG_GOV_REVIEW)
    for (const char* hidden : {"btn_saodang", "ticket_num"})
      UIUtil::bindWidget(page_, hidden).setVisible(false);
}

void TowerLayer::onEnter() {
  ModeLayer::onEnter();
  // The clock is asked only when a sweep is stored, since isClockLegal() shows an alert on failure
  // and would otherwise trouble everyone who enters.
  if (GameDataMgr::getTowerSaodangData() && isClockLegal()) openSweep();
}

void TowerLayer::showCounts() {
  updateSdTicket();
  updateResetTimeShow();
}

void TowerLayer::updateTowerInfo() {
  showPrizes();
  showGuards();
  write("history", "历史最高 " + std::to_string(GameDataMgr::getTowerTopHistory()) + "层");
  write("text_level", "第" + Util::getCNNumber(GameDataMgr::getTowerLevel()) + "层");
}

// Three fit; with more the row glides to and fro.
void TowerLayer::showPrizes() {
  Panel& frame = UIUtil::bindWidget<Panel>(page_, "node_reward");
  frame.removeChildren();
  Node& row = frame.addChild(UIUtil::getTowerRewardNode(GameDataMgr::getTowerReward(), true));
  row.setScale(kPrizes);
  // Both widths must be in the frame's measure, hence the scale. A row of 600 becomes 540; in a
  // frame of 400 that leaves 140 hidden, and the row glides 140 to the left and 140 back.
  const float width = row.width() * kPrizes, hidden = width - frame.width();
  row.setX(std::max(width, frame.width()) / 2);
  if (hidden <= 0) return;
  // Two seconds of rest come before each move. Both moves have the same length, so the row doesn't
  // drift however long it runs.
  const auto glide = [](float way) { return sequence(delay(2), ease(Ease::InOut, moveBy(0.6, {way, 0}))); };
  row.run(forever(sequence(glide(-hidden), glide(hidden))));
}

// Their heads on the sheet, and their shadows behind the lit screens.
void TowerLayer::showGuards() {
  Node &heads = UIUtil::bindWidget(page_, "node_enemy"),
       &shadows = UIUtil::bindWidget(*page_.parent(), "tower/shadows");
  heads.removeChildren();
  shadows.removeChildren();
  std::vector<const Enemy*> guards;
  // An id without a row is passed over here, so size and places below count only guards that are
  // really drawn.
  for (const std::string& id : GameDataMgr::getTowerEnemys())
    if (const Enemy* row = CfgMgr::getEnemyInfo().find(id)) guards.push_back(row);
  // Up to three guards keep the full size. Four would need 600 of 470, so size becomes 0.9 * 470 /
  // 600 = 0.705 and the pitch 150 * 0.705 / 0.9 = 117.5, which fills the width exactly. The lower
  // bound of 1 avoids a division by zero on a floor without guards.
  const float size =
      std::min(kGuard, kGuard * kGuardsWidth / (kGuardPitch * float(std::max<size_t>(guards.size(), 1))));
  const std::vector<float> places = UIUtil::layoutPos(int(guards.size()), 0, kGuardPitch * size / kGuard);
  for (size_t i = 0; i < guards.size(); ++i) {
    const Enemy& guard = *guards[i];
    Node& one = heads.add<Node>();
    one.setX(places[i]);
    one.setScale(size);
    Node& head = one.addChild(UIUtil::createEnemyIcon(guard.model.text()));
    head.setScale(1.12f);
    head.setY(100);
    // An attr of 0 has no element to show.
    if (guard.attr > 0) {
      Sprite& element = one.add<Sprite>("ui/main/zur-touxiang-" + std::to_string(guard.attr) + ".png");
      element.setPosition(42, 138);
    }
    UIUtil::write(one, guard.name, {0, 24}, 22, kInk);

    // There are three windows, so later guards get a head but no shadow. The shadow must stay the
    // last step of the loop, because these two exits skip all that follows.
    if (i >= std::size(kWindows)) continue;
    const Character* model = CfgMgr::getCharacter().find(guard.model);
    if (!model || model->spine.empty()) continue;
    Figure& shadow = shadows.add<Figure>(model->spine, kShadow);
    shadow.setPosition(kWindows[i], 14);
    shadow.setColor(Color::hex(0x1d1410));
    shadow.setOpacity(175);
    shadow.setAnimation(model->anistay, true);
  }
}

void TowerLayer::updateSdTicket() {
  write("ticket_num", "(" + std::to_string(PackageDataManager::getItemNum(kTicket)) + "/10)");
  UIUtil::narrow(UIUtil::bindWidget(page_, "ticket_num"), 58);  // stays on its button
}

void TowerLayer::updateResetTimeShow() {
  write("reset_num", "(" + std::to_string(GameDataMgr::getFreeResetLeft()) + "/" +
                         std::to_string(GameDataMgr::getResetTotal()) + ")");
}

void TowerLayer::onResetClicked() {
  // Both refusals come before the question, so a reset can't be spent on the first floor, where it
  // would change nothing.
  if (!GameDataMgr::isCanFreeReset()) return UIUtil::toast("当日重置次数已用完");
  if (GameDataMgr::getTowerLevel() <= 1) return UIUtil::toast("已在第一层，不必重置");
  UIUtil::ask({.content = "重置之后\n将从第一层重新挑战",
               .surefunc = [this] { onResetBack(); },
               .type = "TOWER_RESET"},
              this, depth::kUILayer);
}

void TowerLayer::onResetBack() {
  audio::playSound(AudioUtil::sound.at(kClick));
  // The reset can still be refused after the player has agreed. Then nothing is redrawn or
  // counted.
  if (!GameDataMgr::resetTower()) return;
  updateTowerInfo();
  updateResetTimeShow();
  DataEye::eventStat("通天塔重置");
}

void TowerLayer::onChallengeClicked() {
  audio::playSound(AudioUtil::sound.at(kClick));
  if (GameDataMgr::isTowerClear()) return UIUtil::toast("当前已是最后一层");
  // Asked before the deed is noted, so a second click while the fight is loading doesn't count
  // twice.
  if (isGoing()) return;
  GameDataMgr::setGamePlace(3);
  did(Deed::TowerEntered);
  fight(Util::BattleType::Tower);
}

void TowerLayer::onSaodangClicked() {
  // The checks run from the unlock to the ticket, and the first that fails gives its own message.
  // The ticket is only looked for here; the sweep itself begins in the dialog.
  const auto unlock = GameDataMgr::getJhUnlockInfo("QHT_SD");
  if (unlock.isLock) return UIUtil::toast(unlock.unlockHintStr);
  const int top = GameDataMgr::getTowerTopHistory();
  if (top < 1) return UIUtil::toast("请先挑战");
  // Nothing is left to sweep when the player stands just above her best: with a best of 12 and
  // floor 13, 13 - 1 equals 12. After a reset she stands on floor 1 and the test lets her through.
  if (GameDataMgr::getTowerLevel() - 1 == top) return UIUtil::toast("无法扫荡，请先重置通天塔");
  if (!HttpClient::hasNetWorkConnection()) return UIUtil::toast("请检查网络连接");
  // Returns without a toast, as the alert has already told the reason.
  if (!isClockLegal()) return;
  if (!PackageDataManager::hasItem(kTicket)) return UIUtil::toast("扫荡券已用完,少侠请明日再来");
  openSweep();
}

void TowerLayer::openSweep() {
  // The first callback runs after a sweep has been settled, the second each time the dialog writes
  // its own ticket count, so both counts stay alike.
  add<TowerSaodangDlg>([this] { updateTowerInfo(); }, [this] { updateSdTicket(); }).setZ(depth::kPrompt);
}

bool TowerLayer::isClockLegal() {
  const bool isLegal = TimeUtil::checkServerTime().islegal;
  if (!isLegal) shell().alert("提示", "骚年！改时间是没有用的", {"OK"}, nullptr);
  return isLegal;
}

}  // namespace game
