/*
 * Builds the town's buttons from one table and keeps their dots up to date. init walks through the
 * table, places each button in its corner and ties its release to a method of the town. Buttons
 * with a due condition are kept in marks_, which update goes through to show or hide the dots.
 */
#include "game/hub/controlcenter.h"

#include <algorithm>

#include "engine/base/random.h"
#include "game/core/nodeeffects.h"
#include "game/online/sdkumeng.h"
#include "game/player/achieve.h"
#include "game/player/activities.h"
#include "game/player/competition.h"
#include "game/player/daily.h"
#include "game/player/goods.h"
#include "game/player/session.h"
#include "game/player/skills.h"
#include "game/player/stages.h"
#include "game/player/tower.h"

namespace game {
using namespace engine;
using namespace GameDataMgr;
namespace {

bool hasReached(int main) { return StageMgr::isMoreThanMainSub(StageMgr::getNewestStage(true), main, 1); }
bool canShop() {
  return std::ranges::any_of(std::array{"42", "43", "44", "46"},
                             [](const char* pack) { return isFirstBuy(pack); });
}

// The three corners where buttons stand: the first one's place, and the way to the next.
enum Corner { LowerRight, UpperRight, LowerLeft };
struct Row {
  Vec2 first, step;
};
constexpr Row kRows[] = {{{1200, 80}, {-150, 0}}, {{1210, 650}, {-125, 0}}, {{90, 70}, {135, 0}}};

}  // namespace

// due and shown may be null: no due means no changing dot, no shown means the button is there in
// any case.
struct ControlCenter::Button {
  Corner corner;
  const char *name, *file;
  void (Town::*open)();
  bool (*due)() = nullptr;  // a dot on it
  bool (*shown)() = nullptr;
};

// The order within a corner sets the places: "setting" stands at x = 1200 and "skill" one step on,
// at 1050.
const ControlCenter::Button ControlCenter::kButtons[] = {
    {LowerRight, "setting", "zur-anniu-shezhi", &Town::addSettingLayer},
    {LowerRight, "skill", "zur-anniu-jineng", &Town::addSkillLayer, needSkillMark},
    {LowerRight, "forge", "zur-anniu-duanzao", &Town::addForgeLayer},
    {LowerRight, "equip", "zur-anniu-zhuangbei", &Town::addWeaponLayer, [] { return needEquipMark(); }},
    {UpperRight, "shop", "zur-anniu-shengdian", &Town::addShopLayer},
    {UpperRight, "achieve", "zur-anniu-chengjiu", &Town::addAchievementLayer, needAchievementMark},
    {UpperRight, "acvity", "zur-anniu-renwu", &Town::addAcvityLayer,
     [] { return needTaskMark() || isUnLoginToday() || hasTimeAcvity(); }},
    {LowerLeft, "vs", "zur-anniu-wudaohui", &Town::addVSLayer,
     [] { return getCompetitionLeftCount() > 0 && hasReached(6); }},
    {LowerLeft, "tower", "zur-anniu-qianhuanta", &Town::addTowerLayer,
     [] { return hasReached(3) && !isTowerClick(); }},
    {LowerLeft, "rank", "zur-anniu-paihang", &Town::addRankLayer, nullptr, SDKUmeng::isShowRank},
    {LowerLeft, "offer", "zur-anniu-xuanshangl-1", &Town::addOfferLayer}};

void ControlCenter::init() {
  // Counts the buttons placed in each corner. A hidden one takes no place: "offer" stands at 90 +
  // 3 * 135 = 495, or at 360 when "rank" is left out.
  int placed[3] = {};
  for (const Button& kind : kButtons) {
    if (kind.shown && !kind.shown()) continue;
    auto& button = add<ControlButton>(ControlButton::Settings{
        .normal = "ui/main/button/" + std::string(kind.file) + ".png", .scale = 1.1f, .releaseSound = true});
    button.setName(kind.name);
    const Row& row = kRows[kind.corner];
    button.setPosition(row.first + row.step * float(placed[kind.corner]++));
    // kind may be held by reference because the table is static and outlives the buttons.
    button.onButtonRelease([this, &kind](ControlButton& pressed) {
      if (kind.open == &Town::addVSLayer) setJJCRemindStatus(false);
      // Ends the pulse that the "vs" button may have been given below, and resets the scale it
      // stopped at.
      pressed.stopActions();
      pressed.setScale(1);
      if (target_) (target_.get()->*kind.open)();
    });
    if (kind.due) marks_.push_back({&addMark(button), kind.due});
    // This dot isn't put into marks_, so it is decided once here and update leaves it alone.
    if (kind.open == &Town::addShopLayer && canShop()) addMark(button);
    if (kind.open == &Town::addVSLayer && isNeedRemindJJC())
      button.run(forever(sequence(scaleTo(0.8, 1.2f), scaleTo(0.8, 1))));
  }
  setUpdates(true);
  // Sets the dots at once, so none shows wrongly before the first update.
  update(0);
}

Node& ControlCenter::addMark(ControlButton& button) {
  Sprite& dot = button.add<Sprite>("ui/main/zur-tishihongdian.png");
  dot.setPosition(button.width() - 25, button.height() - 25);
  dot.run(sequence(delay(dice().real()), Util::JumpPrompt()));  // not in step with the others
  return dot;
}

void ControlCenter::update(double) {
  // Each condition is asked anew at every update, so it should stay cheap and change nothing.
  for (const Mark& mark : marks_) mark.dot->setVisible(mark.due());
}

}  // namespace game
