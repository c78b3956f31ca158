/*
 * Fills the first page with her values, power, rank and level, and slides the slip with the finer
 * values in and out. refresh() reads everything anew from the player's data and keeps nothing of
 * its own. showValues() serves the second page as well, which passes narrower widths. Texts are
 * set before they are measured, because scale and position follow from their widths.
 */
#include "game/growth/character/rolepage.h"

#include <cmath>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"
#include "game/player/fighting.h"
#include "game/player/forge.h"
#include "game/player/playerlevel.h"
#include "game/ui/csbloader.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

// highlvl_btn_handler() tells open from closed by the sign of the height, so the closed one must
// stay below 0 and the open one must not.
constexpr float kOpen = 66, kClosed = -44;  // the slip's height in its window

// A value and what stands behind it, in the middle of their column. Where they need more room the value
// shrinks most: it is the larger one.
void showPair(Node& column, double value, const std::string& more, float widest) {
  // The smallest letter size the second text is shrunk to.
  constexpr float kLeast = 18;
  Text &first = UIUtil::bindWidget<Text>(column, "info_1"),
       &second = UIUtil::bindWidget<Text>(column, "info_2");
  first.setText(numberText(value));
  second.setText(more);
  // The 1 is the gap between the two. Say 122 is allowed, the value is 120 wide and the rest 60 at
  // letter size 24: 122 / 181 is 0.67, but 18 / 24 holds the rest at 0.75, which makes it 45 wide.
  const float scale = std::min(1.f, widest / (first.width() + 1 + second.width()));
  second.setScale(std::max(scale, kLeast / second.label().fontSize()));
  const float rest = 1 + second.width() * second.scaleX();
  // The value gets what is left, in the same example 122 - 46 = 76. The pair then starts at -61
  // and the second text at 16, with the column's middle at 0.
  UIUtil::narrow(first, widest - rest);
  first.setX(-(first.width() * first.scaleX() + rest) / 2);
  second.setX(first.x() + first.width() * first.scaleX() + 1);
}

}  // namespace

void showValues(Node& node_detail, const std::array<float, 4>& widest) {
  const GameDataMgr::Attributes worn = GameDataMgr::getPlayerAttr();
  const GameDataMgr::WornGains gains = GameDataMgr::getWornGains();
  const auto show = [&](const char* name, double value, double gain, float room) {
    // A gain below 1 is not shown, instead of standing there as "+0" or a rounded-up "+1".
    const std::string more = gain >= 1 ? "+" + numberText(std::round(gain)) : "";
    showPair(UIUtil::bindWidget(node_detail, name), value, more, room);
  };
  // What the worn things add to life directly counts as part of the value, not as a gain behind
  // the plus.
  const double life = PlayerDataManager::getMaxLife() + worn.life;
  // The share of attack is taken from damage and flat gain together: 200 damage, 50 flat and 0.1
  // give 50 + 25, shown as "+75". For life and inner power it is taken from the value alone: 1000,
  // 100 flat and 0.1 give "+200", not "+210".
  show("node_gongji", worn.damage, gains.attack + (worn.damage + gains.attack) * gains.attackShare,
       widest[0]);
  show("node_qixue", life, gains.life + life * gains.lifeShare, widest[1]);
  const double magic = PlayerDataManager::getMaxMagic();
  show("node_neili", magic, gains.magic + magic * gains.magicShare, widest[2]);
  showPair(UIUtil::bindWidget(node_detail, "node_fuzhong"), GameDataMgr::getEquipWeightAll(),
           "/" + numberText(GameDataMgr::getEquipWeightLimit()), widest[3]);
}

RolePage::RolePage(DetailInfoLayer& owner) : DetailPage(owner) {
  // The name is needed: the other methods find their widgets by paths that begin with "layout".
  addChild(CsbLoader::createNode("ui2/detailinfo_role.csb")).setName("layout");
  Node& area = UIUtil::bindWidget(*this, "layout/area_role");
  UIUtil::bindTouchEvent_CCBUTTON(area, "highlvl_btn", [this] { highlvl_btn_handler(); }).setPressedZoom(0);
  UIUtil::outline(UIUtil::bindWidget<Text>(area, "node_dengji/info_2").label());
}

void RolePage::refresh() {
  using namespace UIUtil;
  Node& area = bindWidget(*this, "layout/area_role");
  Node& detail = bindWidget(*this, "layout/area_roleinfo_detail");
  showValues(bindWidget(detail, "node_detail"), {122, 122, 122, 122});
  rollLabel(&bindWidget<Text>(detail, "battlevalue").label(), int64_t(GameDataMgr::calcFighting()), 0.2);

  const int rank = GameDataMgr::getFightLevel();
  // A rank without a row in the table leaves the text as it was.
  for (const FightRank& row : CfgMgr::getRankCfgInfo())
    if (row.level == rank) {
      Text& name = bindWidget<Text>(area, "node_jingjie/info_1");
      name.setText(row.name);
      narrow(name, 74);
    }
  const int level = PlayerDataManager::getPlayerLvl();
  const double exp = double(PlayerDataManager::getPlayerExp()), need = PlayerDataManager::getLvlExp(level);
  setText(area, "node_dengji/info_1", std::to_string(level));
  narrow(bindWidget(area, "node_dengji/info_1"), 46);
  setText(area, "node_dengji/info_2", shortNumber(exp) + "/" + shortNumber(need));
  // The bar counts in hundredths: 300 of 1200 gives 25. Where no experience is needed it stands
  // full, which also avoids dividing by zero.
  progressTo(&bindWidget<LoadingBar>(area, "node_dengji/slider_lvl"), 0.15,
             need > 0 ? exp / need * 100 : 100);

  const GameDataMgr::Attributes worn = GameDataMgr::getPlayerAttr();
  // Rounded to two places after the point: 0.12346 becomes 1235 and then "12.35%".
  const auto share = [](double value) { return numberText(std::round(value * 10000) / 100) + "%"; };
  Node& slip = bindWidget(area, "highlv_layout/highlvl_frame");
  setText(slip, "baoji", "暴击伤害: " + share(worn.critDamage) + "  暴击几率: " + share(worn.critChance));
  setText(slip, "gedang", "减伤值: " + share(worn.defence));
  // One line of three, in the middle of its slip.
  constexpr float kGap = 16;
  Node &crit = bindWidget(slip, "baoji"), &guard = bindWidget(slip, "gedang");
  // In a slip 400 wide, texts of 220 and 100 start at 32 and 268, which leaves 32 free on either
  // side.
  crit.setX((slip.width() - crit.width() - kGap - guard.width()) / 2);
  guard.setX(crit.x() + crit.width() + kGap);
}

void RolePage::highlvl_btn_handler() {
  Node& area = UIUtil::bindWidget(*this, "layout/area_role");
  Button& button = UIUtil::bindWidget<Button>(area, "highlvl_btn");
  Node& slip = UIUtil::bindWidget(area, "highlv_layout/highlvl_frame");
  // The slip's own height is the only record of its state. The button is therefore disabled during
  // the half second of the move, so that a press finds the slip at rest.
  const bool opens = slip.y() < 0;
  slip.stopActions();
  button.setEnabled(false);
  slip.run(sequence(ease(Ease::InOut, engine::moveTo(0.5, {slip.x(), opens ? kOpen : kClosed})),
                    call([&button, opens] {
                      // Taken from the width's scale, which is never turned, so repeated presses
                      // cannot add up to a wrong direction.
                      button.setScaleY(opens ? -button.scaleX() : button.scaleX());  // points down
                      button.setEnabled(true);
                    })));
}

}  // namespace game
