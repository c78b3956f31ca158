/*
 * Shows a poster for each kind of treasure map and begins the hunt on the chosen one. The
 * constructor wires the buttons and has initListView build the posters and bring back the last
 * choice from the session. A touch and that restored choice both go through choose, which keeps
 * lastItem, the highlight and the shown cost in step. btn_go_handler works from lastItem alone,
 * and it writes the map into the session before the battle opens, which is what initListView looks
 * for on the way back.
 */
#include "game/modes/treasuremaplayer.h"

#include <algorithm>

#include "engine/draw/sprite.h"
#include "engine/system/files.h"
#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/modes.h"
#include "game/core/tables/rewards.h"
#include "game/player/bag.h"
#include "game/player/bagdeeds.h"
#include "game/player/currency.h"
#include "game/player/entry.h"
#include "game/player/kongfu.h"
#include "game/player/session.h"
#include "game/player/stages.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr float kPitch = 360;  // the fourth looks in from the side: there are more

// Two stages of the story whose foes carry it, the first ones.
std::string whereFound(const ItemId& piece) {
  std::vector<std::string> places;
  // The count is tested in the inner loop, so once two places are found the chapters that remain
  // pass without a lookup.
  for (int chapter = 1; chapter <= StageMgr::kLastChapter; ++chapter)
    for (int stage = 1; stage <= StageMgr::getSubTotal() && places.size() < 2; ++stage) {
      // A battle without a drop list gives null here and is passed over.
      const DropList* list =
          CfgMgr::getRewardStoryModeMonster1().find(StageMgr::battleId(chapter, stage).text());
      if (list && std::ranges::find(list->rows, piece, &Drop::id) != list->rows.end())
        places.push_back(std::to_string(chapter) + "-" + std::to_string(stage));
    }
  // The hint needs both places: a piece found in one stage gets no hint, just like one found in
  // none. With 1-3 and 2-1 it ends in "见于1-3、2-1".
  return places.size() < 2 ? "" : "  见于" + places[0] + "、" + places[1];
}

}  // namespace

TreasureMapItem::TreasureMapItem(const TreasureMap& row) : Poster("ui2/TreasureMapItem.csb"), data(row) {
  setName("map_" + row.id);
  writeName(row.desc);
  const int64_t held = PackageDataManager::getNum(ItemId(row.id));
  UIUtil::setText(content_, "numinfo", "x" + std::to_string(held));
  const ItemId piece = GameDataMgr::getTreasureMapFragmentId(ItemId(row.id));
  UIUtil::setText(content_, "pieces",
                  "残图 " + std::to_string(PackageDataManager::getNum(piece)) + "/" +
                      std::to_string(BagDeeds::piecesNeeded(piece)) + whereFound(piece));
  // A map she doesn't own is greyed but can still be chosen; btn_go_handler is what turns her
  // away.
  if (held < 1) {
    Util::graySprite(&UIUtil::bindWidget(content_, "icon"));
    Util::graySprite(&UIUtil::bindWidget(sheet_, "bg2"));
  }
  // Only equipment gets an icon, with the upper end of its number; other drops of the list are
  // left out. A row whose reward has no list shows no icons.
  std::vector<Reward> finds;
  if (const DropList* list = CfgMgr::getRewardTreasureMap().find(row.reward))
    for (const Drop& drop : list->rows)
      if (PackageDataManager::isEquip(drop.id)) finds.push_back({drop.id, drop.num.high});
  const std::vector<float> places = UIUtil::layoutPos(int(finds.size()), 0, SquareIcon::kSide + 10);
  for (size_t i = 0; i < finds.size(); ++i)
    UIUtil::bindWidget(content_, "listget")
        .addChild(UIUtil::createIconItem(finds[i].id, finds[i].num))
        .setX(places[i]);
}

TreasureMapLayer::TreasureMapLayer(const ScreenArguments& arguments)
    : ModeLayer("ui2/TreasureMap.csb", "contentnode", "ui2/board.csb"),
      list_(UIUtil::bindWidget<ListView>(page_, "list")) {
  arguments.call("callback");
  for (const char* lantern : {"ground/lantern_1", "ground/lantern_2"})  // the maps hang too close for them
    UIUtil::bindWidget(*this, lantern).setVisible(false);
  for (const char* hidden : {"btn_left", "btn_right"})
    UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(page_, hidden), false);
  press("btn_help", [this] { showText("tips_treasure.txt"); });
  press("btn_go", [this] { btn_go_handler(); });
  initListView();
}

void TreasureMapLayer::initListView() {
  const auto isOwned = [](const TreasureMap& map) { return PackageDataManager::getNum(ItemId(map.id)) > 0; };
  // Two passes over the table, so that within the owned and the unowned maps the order of the
  // table is kept.
  for (const bool owned : {true, false})  // hers first
    for (const TreasureMap& row : CfgMgr::getTreasureMap())
      if (isOwned(row) == owned)
        items_.push_back(
            static_cast<TreasureMapItem*>(&hang(list_, Node::make<TreasureMapItem>(row), kPitch)));
  // The start of the list is the resting place when no map is brought back; the jump below
  // overrides it.
  list_.jumpToLeft();
  // Back from a hunt, or out of the bag, that map is chosen, unless it was her last one of the place.
  const auto last = std::ranges::find_if(items_, [&](const TreasureMapItem* item) {
    return item->data.id == GameDataMgr::session().treasureMap && isOwned(item->data);
  });
  // The distance that the list can scroll. It is zero or less when all posters fit, and then the
  // division below must not happen.
  const float way = list_.innerSize().width - list_.width();
  // Puts the middle of the poster in the middle of the list, as a percentage of the way. For the
  // fifth poster in a list 1000 wide with 3600 inside: (4.5 * 360 - 500) / 2600, about 43 percent.
  if (last != items_.end() && way > 0)
    list_.jumpTo(100 * (float(last - items_.begin() + 0.5f) * kPitch - list_.width() / 2) / way, 0);
  if (last != items_.end()) choose(**last);
  // items_ was filled in the order in which the posters were hung, so the list's index serves for
  // both. Whoever sorts one must sort the other.
  list_.onSelect([this](size_t index, bool end) {
    if (!end) return;
    audio::playSound("sound/s/1");
    choose(*items_[index]);
  });
}

void TreasureMapLayer::choose(TreasureMapItem& item) {
  // The old poster is cleared before the new one is set, so choosing the same poster twice leaves
  // it selected.
  if (lastItem) lastItem->setSelected(false);
  lastItem = &item;
  item.setSelected(true);
  write("vitnum", std::to_string(GameDataMgr::getVitCostByBattleId(ItemId(item.data.id))));
}

void TreasureMapLayer::btn_go_handler() {
  if (!lastItem) return UIUtil::toast("你还没有选择要探索的藏宝图哦!");
  const TreasureMap& map = lastItem->data;
  const ItemId id(map.id);
  if (PackageDataManager::getNum(id) < 1) return UIUtil::toast("你还未拥有此藏宝图哦!");
  // Tested before payTreasure is called, so a map whose scene is missing costs her nothing.
  if (!files().exists("scene/" + map.scene + ".json")) return UIUtil::toast("本地图还未准备好,敬请期待哦!");
  // The order matters: while a battle is already opening, isGoing() ends the test and a second
  // press never reaches payTreasure.
  if (isGoing() || !UIUtil::tellEntry(Entry::payTreasure(id), id, "enter_treasuremap")) return;
  GameDataMgr::session().treasureMap = map.id;
  fight(Util::BattleType::TreasureMap,
        {{"filename", map.scene + ".json"}, {"desc", map.target_desc}, {"treasureId", map.id}});
}

}  // namespace game
