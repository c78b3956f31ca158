// Items as every screen shows them, on the game's real tables: icons in all their states, the bag, and what
// tells that something was won.
#include "game/core/tables/items.h"

#include "engine/scene/director.h"
#include "engine/widget/layout.h"
#include "gallery/board.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/bag.h"
#include "game/player/tower.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/giftpackitem.h"
#include "game/ui/hiddenweaponitem.h"
#include "game/ui/iconequipitem.h"
#include "game/ui/knapsack.h"
#include "game/ui/obtainlayer.h"
#include "game/ui/roundicon.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace gallery {
using namespace engine;
using namespace game;
namespace Bag = PackageDataManager;
namespace {

// The order matters, since the shows take slices of it: icons() the first seven, win<3> the first
// three, the "win_rank" entry the second to the fourth. There are nine, so no slice may reach
// further.
const Rewards kPrizes = {{"211160733", 1}, {"91000", 3000}, {"31105", 2},  {"220360613", 1}, {"36010", 5},
                         {"92000", 60},    {"38001", 1},    {"35002", 12}, {"51003", 1}};

// Some of everything that there is.
void fillBag() {
  // A static that is set by running the lambda, so the filling happens once in a run of the
  // program, however often icons() and bag() ask for it.
  static const bool once = [] {
    // The limit is raised before anything is put in, so that there is room for all that follows.
    Bag::addMax(600);
    for (const Equip& row : CfgMgr::getEquipInfo())
      if (!ItemId(row.id).isSoul())
        for (const char* way : {"0110", "0310", "0531", "0613", "0733"}) Bag::addItem(row.id + way);
    // The amount comes from the last digit of the id, to get many different numbers: "31105" gives
    // 1 + 5 * 7 = 36. A last digit of 0 still gives 1, and 9 gives 64.
    for (const Material& row : CfgMgr::getMaterial())
      Bag::addItem(row.id, 1 + int64_t(row.id.back() - '0') * 7);
    return true;
  }();
  (void)once;
}

constexpr float kColumn = 130;

// Gives the icon to the show and returns it with its own type, so that callers can go on with
// calls such as setSelected(). Column 0 is centred at x 75 and column 6 at 855, which is the last
// that fits the stage.
template <class T>
T& put(Node& show, New<T> icon, int column, float y, float scale = 1) {
  icon->setPosition(75 + kColumn * float(column), y);
  icon->setScale(scale);
  return show.addChild(std::move(icon));
}

New<Node> icons() {
  auto show = playerStage();
  constexpr float kScale = 0.85f;
  for (int i = 0; i < 7; ++i)
    put(*show, UIUtil::createIconItem(kPrizes[size_t(i)].id, kPrizes[size_t(i)].num), i, 480, kScale);

  // Must come before the weapons are asked for: at(3) takes the fourth of them and throws if there
  // are fewer.
  fillBag();
  const ItemId sword = GameDataMgr::record().curWeapons,
               blade = Bag::getFilterResultByType({Bag::TYPE_WEAPON}).at(3);
  int column = 0;
  // Every call takes the next column of the middle row, so the order of the calls below is the
  // order on the stage. The returned reference lets each cell be put into its state afterwards.
  const auto cell = [&](const ItemId& id, const char* text) -> IconEquipItem& {
    IconEquipItem::Settings settings{.id = id, .from = "ITEM_PACKAGE_BTN", .isShowName = false};
    // The lambda keeps the running count and never lets it fall below zero: from 3, a delta of -5
    // shows 0.
    settings.numCallFunc = [count = 3](IconEquipItem& icon, int64_t delta) mutable {
      icon.setSelectNum(count = std::max(0, count + int(delta)));
    };
    IconEquipItem& made = put(*show, Node::make<IconEquipItem>(std::move(settings)), column++, 310, kScale);
    caption(*show, text, made.position() - Vec2{0, 74}, 18).setColor(kGrey);
    return made;
  };
  cell(sword, "装备中");
  cell(blade, "锁定").setLocked(true);
  cell("31203", "选中").setSelected(true);
  IconEquipItem& counted = cell("33003", "选数量");
  counted.setName("counted");
  counted.selectType = 2;
  counted.isSelected = counted.isSell = true;
  counted.setSelected(true);
  // The same 3 with which the count in numCallFunc starts; if they differ, the first change jumps.
  counted.setSelectNum(3);
  cell("36010", "不可选").setEnabled(false);
  cell(Bag::ID_EMPTYSLOT, "空格");
  cell(Bag::ID_LOCK, "未开");

  const auto skill = [&](const char* id) {
    return Node::make<IconSkillItem>(IconSkillItem::Settings{.id = id, .isShowName = true});
  };
  put(*show, skill("41001"), 0, 120).setSelected(true);
  put(*show, skill("41005"), 1, 120);
  put(*show, skill("-1"), 2, 120);
  put(*show, Node::make<IconArchiveItem>(IconArchiveItem::Settings{.id = "3", .isShowName = false}), 3, 120);
  put(*show, Node::make<IconItem>("211160733"), 4, 120).selectAnim(true);
  GameDataMgr::setItem("11001", 20);
  put(*show, Node::make<HiddenWeaponItem>("11001"), 5, 120).setSelected(true);
  put(*show, Node::make<IconSublevelItem>(IconSublevelItem::Settings{.isShowName = false}), 6, 120)
      .setSelected(true);
  return show;
}

New<Node> bag() {
  auto show = playerStage();
  fillBag();
  Label& told = caption(*show, "", {765, 320}, 24);
  told.setBox(290);
  told.setAlign(Align::Center);
  Knapsack::Settings settings;
  // The former choice is held weakly, because cells out of view may no longer exist. It is
  // unselected before the new one is selected, so tapping the same cell twice leaves it selected.
  settings.icon.callback = [&told, chosen = Weak<IconEquipItem>()](IconEquipItem& cell) mutable {
    if (chosen) chosen->setSelected(false);
    chosen = cell;
    cell.setSelected(true);
    std::string text = UIUtil::getNameById(cell.id);
    // Whatever has no text for this item is left out together with its blank line, so a material
    // shows no gaps where equipment would have its attributes.
    for (const std::string& more : {UIUtil::getEquipAttrDesc(cell.id), UIUtil::getEquipBuffDesc(cell.id),
                                    UIUtil::getMatAttrDesc(cell.id), UIUtil::getDescById(cell.id)})
      if (!more.empty()) text += "\n\n" + more;
    told.setText(text);
  };
  Knapsack& grid = show->add<Knapsack>(settings);
  grid.setName("grid");
  grid.setPosition(20, 20);
  grid.setSize({570, 530});
  // The list is sorted before the grid gets it, since setItems() is handed the finished order.
  std::vector<ItemId> all = Bag::getFilterResultByType();
  UIUtil::sortItemList(all);
  grid.setItems(all);
  return show;
}

// Asked anew at each press rather than kept from the time of building. It needs a running scene,
// as the pointer is used without a test.
Scene& scene() { return *director().running(); }

// The count is a template argument so that each win<n> is a plain function that can stand in the
// table below. It must not exceed the nine prizes.
template <size_t kCount>
void win() {
  UIUtil::showObtains({kPrizes.begin(), kPrizes.begin() + kCount});
}
// The shape of data depends on kind: weapons, clothes, skills and achievements pass an id, while
// DLG_TYPE_JJC passes a map with a rank and its rewards.
void obtain(int kind, const Value& data) {
  Screens::openOn(scene(), depth::kDetail, "app.layer.ObtainLayer", {{"type", kind}, {"data", data}});
}

New<Node> wins() {
  return board({
      {"win_1", "一件", win<1>},
      {"win_3", "三件", win<3>},
      {"win_4", "四件", win<4>},
      {"win_5", "五件", win<5>},
      {"win_7", "七件", win<7>},
      {"win_9", "更多", win<9>},
      {"win_weapon", "兵器", [] { obtain(ObtainLayer::DLG_TYPE_WEAPON, "211160733"); }},
      {"win_clothes", "衣物", [] { obtain(ObtainLayer::DLG_TYPE_CLOTHES, "220360613"); }},
      {"win_skill", "武学", [] { obtain(ObtainLayer::DLG_TYPE_SKILL, "41004"); }},
      {"win_achieve", "成就", [] { obtain(ObtainLayer::DLG_TYPE_ACHIEVE, "103"); }},
      {"win_rank", "武道会",
       [] {
         obtain(ObtainLayer::DLG_TYPE_JJC,
                Value::Map{{"rank", 3}, {"rewards", toValue({kPrizes.begin() + 1, kPrizes.begin() + 4})}});
       }},
      {"win_chest", "宝箱",
       [] {
         const Rewards few(kPrizes.begin(), kPrizes.begin() + 3);
         UIUtil::showTimeLimitResult(scene(), {{"type", 3}, {"num", 3}, {"data", toValue(few)}});
       }},
      {"win_chests", "许多宝箱",
       [] {
         UIUtil::showTimeLimitResult(scene(), {{"type", 4}, {"num", 12}, {"data", toValue(kPrizes)}});
       }},
      {"tip_set", "套装",
       [] {
         UIUtil::showDecDes("230010110", {640, 60});
       }},
      {"sword_flash", "剑光", UIUtil::showBigSwordAnimation},
      {"profile", "自己",
       [] {
         Screens::open("app.layer.ShowUserInfoDlg", {{"index", 1}});
       }},
      {"profile_other", "别人",
       [] {
         // As it may come from the service: some of it makes no sense.
         const Value stored = Value::Map{{"nickName", "月下独行千里不留名的人"},
                                         {"curWeapons", "212160733-1"},
                                         {"curClothes", "nothing"},
                                         {"curDecors", Value::List{"230010733-1", "-1", "99"}},
                                         {"fight", -5},
                                         {"towerhistory", 24},
                                         {"curFlagName", "独步江湖"},
                                         {"curFlagLevel", 5},
                                         {"asset", Value::Map{{"10001", 37}}},
                                         {"stage", Value::Map{{"newest", "A0301"}}}};
         Screens::open("app.layer.ShowUserInfoDlg", {{"index", 1}, {"userdata", stored}});
       }},
  });
}

New<Node> packs() {
  auto show = playerStage();
  // The pack has a node to itself, so that clearing it before the next one leaves the buttons
  // alone.
  Node& place = show->add<Node>();
  place.setPosition(465, 330);
  float x = 90;
  for (const GiftBag& pack : CfgMgr::getGiftBag()) {
    auto button = styled<Button>("small-dark");
    button->setName("pack_" + pack.id);
    button->setText(pack.id);
    button->setPosition(x, 40);
    // The pack is held by reference, so the click relies on the table's rows staying where they
    // are while the show is open.
    button->onClick([&place, &pack] {
      place.removeChildren();
      place.add<GiftPackItem>(pack);
    });
    show->addChild(std::move(button));
    // Buttons stand at 90, 240 and so on to 840, so six packs fit across the stage.
    x += 150;
  }
  // The first pack is shown without a press. This needs at least one row in the table.
  place.add<GiftPackItem>(*CfgMgr::getGiftBag().begin());
  return show;
}

// A field on which things fall.
struct Field : BattleThings {
  // The parent owns the icon; the pointer that is returned is only for finding it again. Touch is
  // turned off, so a thing on the ground does not answer taps as an icon elsewhere does.
  Node* addPickUp(Node& parent, const Reward& item, Vec2 at) override {
    SquareIcon& icon = parent.addChild(UIUtil::createIconItem(item.id, item.num, {.noname = true}));
    icon.setTouchable(false);
    icon.setScale(0.4f);
    icon.setPosition(at);
    return &icon;
  }
  void setCanTake(Node& thing) override {
    // The thing lies for a second, fades in 0.3 and is removed 0.3 later, so it is gone 1.6
    // seconds after it could be taken.
    thing.run(sequence(delay(1), fadeDescendants(0.3, 0), delay(0.3), removeSelf()));
  }
  std::optional<Bounds> bounds() override { return Bounds{kStage.width, 250}; }
};

New<Node> spoils() {
  auto show = playerStage();
  // Static because UIUtil is given its address: the field outlasts the show, and the exit handler
  // takes the address back when the show leaves.
  static Field field;
  UIUtil::bindBattleThings(&field);
  show->atExit([] { UIUtil::bindBattleThings(nullptr); });
  // Set first because getTowerReward() is given no level; the caption below names the same tenth
  // level.
  GameDataMgr::setTowerLevel(10);
  show->addChild(UIUtil::getTowerRewardNode(GameDataMgr::getTowerReward())).setPosition(465, 400);
  caption(*show, "通天塔第十层的奖励", {465, 374}, 20);
  float x = 120;
  for (const char* enemy : {"12001", "13002", "14003"}) {
    show->addChild(UIUtil::createEnemyIcon(enemy)).setPosition(x, 130);
    x += 180;
  }
  auto button = styled<Button>("red");
  button->setName("btn_kill");
  button->setText("击败");
  button->setPosition(800, 130);
  // The show is kept as a plain pointer, since its ownership goes to the caller on return. The
  // button is a child of that show, so it cannot be pressed after the show is gone.
  button->onClick([node = show.get()] {
    UIUtil::addDropItem({.index = 2, .main = 1, .sub = 10}, {650, 120}, *node);
  });
  show->addChild(std::move(button));
  return show;
}

}  // namespace

Shows items() {
  return {{"Icons", "Prizes, cells of the bag, skills and stages. A tap tells more.", icons},
          {"Bag", "Hundreds of things; only those in view exist.", bag},
          {"Wins", "What tells that something was won, and who won most.", wins},
          {"Spoils", "What fighting brings; a fallen enemy scatters it.", spoils},
          {"Packs", "What the shop's gift packs hold.", packs}};
}

}  // namespace gallery
