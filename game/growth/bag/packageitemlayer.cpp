/*
 * Shows the player's things in a list that slides in from the side, tells about a tapped one and
 * sells many at once. The mode decides the layout: the whole bag has tabs and selling, the bag for
 * one place has a single fixed tab. Things flow from BagList through listItems and showTab's
 * filter into the Knapsack, which calls dress for the cells it shows. The choice for sale lives in
 * chosen_, apart from the cells, because these are used again. Changes elsewhere arrive as events
 * and lead to rebuild or refresh.
 */
#include "game/growth/bag/packageitemlayer.h"

#include <algorithm>
#include <utility>

#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/growth/bag/detailequipinfo.h"
#include "game/growth/bag/detailmatinfo.h"
#include "game/player/bag.h"
#include "game/player/baglist.h"
#include "game/player/trade.h"
#include "game/player/wearing.h"
#include "game/ui/csbloader.h"
#include "game/ui/uiutil.h"

namespace game {
namespace Bag = PackageDataManager;
using namespace engine;
namespace {

constexpr float kIn = 792, kOut = 1308;
constexpr double kSlide = 0.4;
// A piece whose limit is 6 brings the sterner question before a sale, one of 5 doesn't.
constexpr int kColumns = 3, kBuyMore = 8, kWarnAbove = 5;
constexpr float kCell = 120, kScale = 0.83f;

// Whatever is neither clothes nor weapon falls to the decorations.
int tabOf(int slot) {
  return slot == Wearing::kClothes  ? BagList::kClothes
         : slot == Wearing::kWeapon ? BagList::kWeapons
                                    : BagList::kDecors;
}

void click() { audio::playSound(AudioUtil::UIEffect.at("btn_click")); }

}  // namespace

PackageItemLayer::PackageItemLayer(const ScreenArguments& arguments)
    : PackageItemLayer(
          Settings{.from = arguments["from"].text(kBag), .index = int(arguments["index"].integer())}) {}

// settings_ is declared before packagenode and so is ready when isWhole() picks the layout.
PackageItemLayer::PackageItemLayer(Settings settings)
    : settings_(std::move(settings)),
      packagenode(UIUtil::bindWidget(
          addChild(CsbLoader::createNode(isWhole() ? "ui2/PackageSmall.csb" : "ui2/PackageBig.csb")),
          "packagenode")) {
  setName("PackageItemLayer");
  UIUtil::closeBeside(*this, *packagenode.parent(), [this] { close(); });
  listenBack([this] { close(); });

  Node& place = UIUtil::bindWidget(packagenode, "listcommon");
  // The list has to exist before the tabs and the sale are built: buildSale calls setSelling,
  // which refreshes it.
  listcommon = &packagenode.add<Knapsack>(Knapsack::Settings{
      .columns = kColumns,
      .cell = kCell,
      .scale = kScale,
      .icon = {.from = "ITEM_PACKAGE_BTN",
               .isShowName = false,
               .callback = [this](IconEquipItem& cell) { onCell(cell); },
               .numCallFunc = [this](IconEquipItem& cell, int64_t delta) { onStep(cell, delta); }},
      .shown = [this](IconEquipItem& cell) { dress(cell); }});
  listcommon->setName("list");
  listcommon->setPosition(place.position());
  listcommon->setSize(place.size());
  curIndex = isWhole() ? int(BagList::kAll) : tabOf(settings_.index);
  // Tabs count from 1, their names from 0.
  isWhole() ? buildTabs() : UIUtil::setText(packagenode, "sign/word", BagList::kTabNames[curIndex - 1]);
  if (isWhole()) buildSale();
  rebuild();

  packagenode.setX(kOut);
  // isMoving_ starts as true, so close() does nothing until the bag has arrived.
  packagenode.run(sequence(ease(Ease::InOut, engine::moveTo(kSlide, {kIn, packagenode.y()})),
                           call([this] { isMoving_ = false; })));
}

void PackageItemLayer::onEnter() {
  tellSlide(true);
  Notification::addListener(*this, "itemclick", [this](const Value&) { autoClick("211070211-2"); });
  Notification::addListener(*this, "baoshiclick", [this](const Value&) { autoClick("31101"); });
  gameAddListener("NOTICE_EQUIP_CHANGED", *this, [this](const Value&) { rebuild(); });
  // A lock that was just turned also comes this way; refresh then drops what may no longer be
  // sold.
  gameAddListener(UI_EVENT_REFRESH_PACKAGE_COUNT, *this, [this](const Value&) {
    showCount();
    refresh();
  });
}

// Marks of new things are taken away on leaving, so they stay visible as long as the bag is open.
// seen_ holds what dress has shown, not what lies further down the list.
void PackageItemLayer::onExit() {
  tellSlide(false);
  for (const ItemId& id : seen_) Bag::reomveNewItem(id);
}

// Tells the screen about a change of direction once: close() reports false, and onExit, which
// follows, finds isIn_ already false. A bag removed without sliding is still reported by onExit.
void PackageItemLayer::tellSlide(bool in) {
  if (in != std::exchange(isIn_, in) && settings_.slides) settings_.slides(in);
}

void PackageItemLayer::close() {
  if (isMoving_) return;
  // Stays true until the bag is removed, so a second call can't start another slide.
  isMoving_ = true;
  tellSlide(false);
  packagenode.run(sequence(ease(Ease::InOut, engine::moveTo(kSlide, {kOut, packagenode.y()})),
                           call([this] { removeFromParent(); })));
}

// --- what is seen

void PackageItemLayer::buildTabs() {
  tabs_ = &packagenode.add<RadioMenu>();
  tabs_->setName("tabs");
  for (const char* name : BagList::kTabNames) {
    RadioMenu::Tab& tab = tabs_->addItem(Node::make<RadioMenu::Tab>(name, Size{76, 50}));
    const std::string number = std::to_string(tabs_->count());
    tab.setName("tab_" + number);
    tab.setPosition(UIUtil::bindWidget(packagenode, "wrap_radio" + number).position());
  }
  // Chosen before the callback is set, so showTab doesn't run yet on an empty listItems; the
  // constructor's rebuild fills the list.
  tabs_->select(curIndex);
  tabs_->onSelectedCallback = [this](RadioMenu& menu, RadioMenu::Tab&, RadioMenu::Tab&) {
    curIndex = menu.getCurIndex();
    setSelling(false);
    showTab();
  };
  showCount();
}

// The bag for one place has no tabs, and there this does nothing. Open pop-ups belong to the old
// view and go first.
void PackageItemLayer::jumptoTab(int tab) {
  if (!tabs_) return;
  for (const char* popup : {"DetailEquipInfo", "DetailMatInfo"})
    if (Node* open = child(popup)) open->removeFromParent();
  tabs_->select(tab);
}

void PackageItemLayer::showCount() {
  if (!isWhole()) return;
  UIUtil::setText(packagenode, "count",
                  "(" + std::to_string(Bag::getCount()) + "/" + std::to_string(Bag::getMax()) + ")");
}

// Reads the belongings anew and clears the flag that would make refresh come here again. The list
// ends up at its top; who wants to keep the place must restore it, as refresh does.
void PackageItemLayer::rebuild() {
  forgetGone();
  listItems = BagList::all();
  Bag::resetRebuild();
  showTab();
}

void PackageItemLayer::showTab() {
  std::vector<ItemId> shown;
  std::ranges::copy_if(listItems, std::back_inserter(shown),
                       [this](const ItemId& id) { return BagList::belongsTo(id, curIndex); });
  UIUtil::bindWidget(packagenode, "none_hint").setVisible(shown.empty());
  if (isWhole() && curIndex == BagList::kAll) {
    // With room for 50 and 47 things, 3 empty places follow and then 8 locked ones, 58 cells
    // together. If there are more things than places, nothing is cut off. A negative maximum
    // counts as 0, since as size_t it would become huge.
    if (const auto places = size_t(std::max(Bag::getMax(), 0)); shown.size() < places)
      shown.resize(places, ItemId(Bag::ID_EMPTYSLOT));
    shown.insert(shown.end(), kBuyMore, ItemId(Bag::ID_LOCK));
  }
  listcommon->setItems(std::move(shown));
  listcommon->jumpToTop();
  updateSellNum();
}

// Redraws in place when the same things are still there, otherwise rebuilds. The scroll position
// is read first, because rebuild jumps to the top.
void PackageItemLayer::refresh(bool clearMainId) {
  if (clearMainId) selectMainId = {};
  if (Bag::needRebuild()) {
    const float passed = listcommon->passed();
    rebuild();
    return listcommon->comeBack(passed);
  }
  forgetGone();
  listcommon->refresh();
  updateSellNum();
}

// What was chosen for sale stays so while other things come and go.
void PackageItemLayer::forgetGone() {
  std::erase_if(chosen_, [](const auto& entry) { return !BagList::isForSale(entry.first); });
  // If 5 were chosen and 3 are left, 3 stay chosen.
  for (auto& [id, units] : chosen_) units = std::min(units, Bag::getNum(id));
}

// Cells are used again for other things: each is told anew what it is.
void PackageItemLayer::dress(IconEquipItem& cell) {
  seen_.insert(cell.id);
  const auto units = chosen_.find(cell.id);
  const bool isChosen = isSell ? units != chosen_.end() : cell.isResultful() && cell.id == selectMainId;
  cell.setSelectType(isSell ? 2 : 1);
  cell.isSell = isSell;
  cell.isFull = false;
  cell.isSelected = isChosen;
  cell.setSelected(isChosen);
  if (isSell && isChosen) {
    cell.setSelectNum(units->second);
    cell.setBtnPlusShow(cell.id == active_ && !cell.isFull);
    cell.setBtnMinusShow(cell.id == active_);
  }
  // The arrow is made once for a cell and later shown or hidden, so one left over from an earlier
  // thing doesn't stay visible. It marks equipment that isn't worn and compares better than what
  // is, and it is hidden while selling.
  Sprite* arrow = cell.find<Sprite>("better");
  const bool isBetter = cell.id.isEquip() && !Bag::isCurrentEquip(cell.id) && Wearing::compare(cell.id) > 0;
  if (!arrow && isBetter) {
    arrow = &cell.add<Sprite>("ui/character/better.png");
    arrow->setName("better");
    arrow->setPosition(26, 30);
    arrow->setScale(0.8f);
    arrow->setZ(5);
  }
  if (arrow) arrow->setVisible(isBetter && !isSell);
}

// A thing without a cell, such as one scrolled out of view, gets a fixed point instead.
Vec2 PackageItemLayer::getItemPos(const ItemId& id) {
  const IconEquipItem* cell = listcommon->cell(id);
  return cell ? cell->worldBox().center() : Vec2{1000, 550};
}

void PackageItemLayer::autoClick(const ItemId& id) {
  const auto& items = listcommon->items();
  const auto found = std::ranges::find(items, id);
  if (found == items.end()) return;
  if (!listcommon->cell(id)) {
    // Item 10 lies in row 3, 360 pixels down; if the content is 720 higher than the view, that is
    // 50 percent. The last rows are held at 100, and a list that fits stays at 0.
    const float row = float((found - items.begin()) / kColumns) * kCell;
    const float way = listcommon->innerSize().height - listcommon->height();
    listcommon->jumpTo(0, way > 0 ? std::min(100.f, row / way * 100) : 0);
    // Lays the cells out at once, so that the lookup below can find the one just scrolled to.
    listcommon->layout();
  }
  if (IconEquipItem* cell = listcommon->cell(id)) cell->clickHandler();
}

// --- taps

void PackageItemLayer::onCell(IconEquipItem& cell) {
  click();
  if (cell.id == ItemId(Bag::ID_LOCK)) return widen();
  if (isSell) {
    if (Bag::isLock(cell.id)) return UIUtil::toast("物品状态锁定中!不能选择哦!");
    if (!BagList::isForSale(cell.id)) return UIUtil::toast("此装备使用中!");
    chooseForSale(cell.id);
  } else {
    selectMainId = selectMainId == cell.id ? ItemId() : cell.id;
    listcommon->refresh();
  }
  if (isSell ? chosen_.contains(cell.id) : selectMainId == cell.id) openDetail(cell);
}

void PackageItemLayer::openDetail(IconEquipItem& cell) {
  Node* popup = nullptr;
  if (cell.id.isEquip())
    popup = &add<DetailEquipInfo>(
        DetailEquipInfo::Settings{.id = cell.id,
                                  .from = isWhole() ? DetailEquipInfo::kBag : DetailEquipInfo::kForSlot,
                                  .target = isWhole() ? Weak<Node>() : Weak<Node>(this),
                                  .fromItem = cell,
                                  .index = settings_.index,
                                  .isSell = isSell});
  else
    popup = &add<DetailMatInfo>(
        DetailMatInfo::Settings{.id = cell.id, .from = DetailMatInfo::kBag, .fromItem = cell});
  // Closed by anything but a tap on its cell, which comes in the same frame: the next tap opens it again.
  popup->atExit(guarded(*this, [this, id = cell.id] {
    // Waits until the tap that closed the pop-up has been handled. If that tap was on the same
    // cell, onCell has already cleared selectMainId and nothing happens here. Cleared at once, the
    // choice would be gone before onCell compares it, and the pop-up would open again.
    after(0, [this, id] {
      if (selectMainId == id) refresh(true);
    });
  }));
}

void PackageItemLayer::widen() {
  UIUtil::toast("你将花钱提高一个背包数量上限!");
  // The answer may come after the bag has closed, hence guarded. The rebuild lets the new places
  // appear.
  UIUtil::askUpgradePackage(guarded(*this, [this] {
    jumptoTab(BagList::kAll);
    rebuild();
    showCount();
  }));
}

// --- selling

void PackageItemLayer::buildSale() {
  UIUtil::bindTouchEvent_CCBUTTON(packagenode, "btn_sell_2", [this] {
    click();
    setSelling(true);
    UIUtil::toast("选择你要出售的物品吧!");
  });
  UIUtil::bindTouchEvent_CCBUTTON(packagenode, "btn_sell_cancel", [this] {
    click();
    setSelling(false);
  });
  UIUtil::bindTouchEvent_CCBUTTON(packagenode, "btn_sell", [this] { btn_sell_handler(); });
  CheckBox& all = UIUtil::bindWidget<CheckBox>(packagenode, "checkbox_sell");
  all.onChange([this](bool on) { checkbox_sell_handler(on); });
  UIUtil::bindTouchEvent<Text>(packagenode, "info_sell", [&all] { all.click(); });  // the box is small
  setSelling(false);
}

// Turns selling on or off and starts from an empty choice either way. A change of tab also comes
// here, so a choice doesn't reach across tabs. The bag for one place has none of these widgets and
// returns early.
void PackageItemLayer::setSelling(bool on) {
  if (!isWhole()) return;
  isSell = on;
  toggles_ = false;
  chosen_.clear();
  active_ = selectMainId = {};
  UIUtil::bindWidget<CheckBox>(packagenode, "checkbox_sell").setSelected(false);
  for (const char* name : {"checkbox_sell", "info_sell", "btn_sell", "btn_sell_cancel", "sell_num"})
    UIUtil::bindWidget(packagenode, name).setVisible(on);
  for (const char* name : {"btn_sell_2", "count"}) UIUtil::bindWidget(packagenode, name).setVisible(!on);
  listcommon->refresh();
  updateSellNum();
}

// The first tap chooses one unit. Further taps keep the number and move plus and minus to this
// cell, unless the box for everything was unticked before: then toggles_ is set and a second tap
// takes the thing out again.
void PackageItemLayer::chooseForSale(const ItemId& id) {
  if (!chosen_.contains(id))
    chosen_[id] = 1;
  else if (toggles_)
    chosen_.erase(id);
  active_ = id;
  listcommon->refresh();
  updateSellNum();
}

void PackageItemLayer::onStep(IconEquipItem& cell, int64_t delta) {
  if (!isSell) return;
  audio::playSound(AudioUtil::UIEffect.at("tianjiacailiao"));
  // The number stays between 0 and what the player has: from 3 of 5, a step of +10 gives 5 and one
  // of -4 gives 0, which removes the entry. Entries in chosen_ are thus not left at zero.
  const int64_t units = std::clamp<int64_t>(chosen_[cell.id] + delta, 0, Bag::getNum(cell.id));
  units > 0 ? void(chosen_[cell.id] = units) : void(chosen_.erase(cell.id));
  active_ = cell.id;
  dress(cell);
  updateSellNum();
}

void PackageItemLayer::checkbox_sell_handler(bool all) {
  chosen_.clear();
  active_ = {};
  toggles_ = !all;
  if (all)
    for (const ItemId& id : listcommon->items())
      if (BagList::isForSale(id)) chosen_[id] = Bag::getNum(id);
  if (all && chosen_.empty()) UIUtil::toast("没有可以出售的物品哦!");
  listcommon->refresh();
  updateSellNum();
}

int64_t PackageItemLayer::selectedUnits() const {
  int64_t units = 0;
  for (const auto& [id, num] : chosen_) units += num;
  return units;
}

// Two of one thing and one of another become three entries, the form in which Trade::sell takes
// them.
std::vector<ItemId> PackageItemLayer::getSelectResult() const {
  std::vector<ItemId> units;
  for (const auto& [id, num] : chosen_) units.insert(units.end(), size_t(num), id);
  return units;
}

void PackageItemLayer::updateSellNum() {
  if (!isSell) return;
  int64_t all = 0;
  for (const ItemId& id : listcommon->items())
    if (BagList::isForSale(id)) all += Bag::getNum(id);
  constexpr float kWidest = 98;  // up to the next button
  const std::string chosen = "(" + std::to_string(selectedUnits()), most = "/" + std::to_string(all) + ")";
  Text& count = UIUtil::bindWidget<Text>(packagenode, "sell_num");
  count.setText(chosen + most);
  // The width is known only after the text is set, so it is tried on one line first and broken
  // before the slash if too wide.
  if (count.width() > kWidest) count.setText(chosen + "\n" + most);
}

void PackageItemLayer::btn_sell_handler() {
  const std::vector<ItemId> units = getSelectResult();
  if (units.empty()) return UIUtil::toast("你还没有选择要出售的物品呢!");
  const auto values = UIUtil::getItemValueByIds(units);
  // A currency that brings nothing is left out of the question.
  const auto part = [&](const char* currency, const char* name) {
    const auto found = values.find(currency);
    return found != values.end() && found->second > 0 ? std::to_string(found->second) + name : std::string();
  };
  const bool isPrecious = std::ranges::any_of(chosen_, [](const auto& e) {
    return e.first.isEquip() && Bag::getEquipLimitPJById(e.first) > kWarnAbove;
  });
  const std::string question = "选择了" + std::to_string(units.size()) + "项,价值" +
                               part(GameDataMgr::ID_TQ, "铜钱,") + part(GameDataMgr::ID_YB, "元宝,") +
                               (isPrecious ? "\n包含五阶以上装备,确定出售?" : "是否要出售?");
  // units is a copy, so what is sold is what the question named, even if the choice changes
  // meanwhile. The bag may be gone by the answer; the sale still takes place, and just the
  // redrawing is skipped.
  const auto sell = [self = Weak<PackageItemLayer>(this), units] {
    const Transaction::Outcome sale = Trade::sell(units);
    Notification::postNotification("EVENT_ROLEINFO_MODIFY");  // a set may lack a piece now
    if (self) {
      // The choice is emptied first, so refresh doesn't go on with things that are sold.
      self->setSelling(false);
      self->refresh();
    }
    if (!sale) return UIUtil::toast(sale.why.empty() ? "没有可以出售的物品哦!" : sale.why);
    if (!sale.got.empty()) UIUtil::showObtains(sale.got);
  };
  UIUtil::ask({.content = question, .surefunc = sell}, this);
}

}  // namespace game
