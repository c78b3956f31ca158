/*
 * Settles the cleared floor while it is being built, shows the reward and reports it, then offers
 * the way home or up. The mode keeps the settled result, so opening this page doesn't win the
 * floor twice. Going up darkens the screen first, has the mode prepare the next floor and closes
 * the page.
 */
#include "game/battle/stage/towerclearinglayer.h"

#include "game/battle/stage/basescene.h"
#include "game/battle/stage/towermode.h"
#include "game/core/texts.h"
#include "game/online/dataeye.h"
#include "game/player/tower.h"
#include "game/ui/csbloader.h"
#include "game/ui/softly.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/drops.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr double kSinks = 0.2;

}  // namespace

TowerClearingLayer::TowerClearingLayer() {
  // Needs a running battle whose mode is a TowerMode: the casts here and in the button don't check
  // it.
  BaseScene& battle = *BaseScene::running();
  dimBelow(*this, 160);
  Node& page = addChild(CsbLoader::createNode("ui2/TowerClearing_vk2.csb"));
  const auto& [floor, rewards] = static_cast<TowerMode&>(*battle.mode).settle();
  UIUtil::setText(page, "title", "第" + Util::getCNNumber(floor) + "层已破");
  constexpr float kPaper = 560;  // a tenth floor may leave more than fits on it
  UIUtil::narrow(UIUtil::bindWidget(page, "node_reward").addChild(UIUtil::getTowerRewardNode(rewards)),
                 kPaper);

  DataEye::levelComplete("qht_" + std::to_string(floor));
  for (const Reward& got : rewards)
    if (got.id.base() == ItemId("1151") || got.id.base() == ItemId("1207"))
      DataEye::eventStat(got.id.base().text() + "_unlock");

  // Both buttons share this flag, so the first press decides and later ones do nothing, even
  // during the fade. It is shared because it must outlive the constructor.
  const auto once = std::make_shared<bool>(false);
  Button& back = UIUtil::bindTouchEvent_CCBUTTON(page, "btn_back", [&battle, once] {
    if (!std::exchange(*once, true)) battle.ending.backHome();
  });
  Button& next = UIUtil::bindTouchEvent_CCBUTTON(page, "btn_next", [this, &battle, once] {
    if (std::exchange(*once, true)) return;
    auto& tower = static_cast<TowerMode&>(*battle.mode);
    add<ColorLayer>(Color{0, 0, 0, 255}, 0).run(fadeIn(kSinks));
    after(kSinks, [this, &tower] {
      tower.nextTower();  // comes out of the same dark
      close();
    });
  });
  // After the last floor there is nothing above: just the way home stays, in the middle.
  if (!GameDataMgr::isTowerClear()) return;
  next.setVisible(false);
  back.setX(kScreen.width / 2);
}

void TowerClearingLayer::onEnter() {
  BaseLayer::onEnter();
  openSoftly(*this);
}

}  // namespace game
