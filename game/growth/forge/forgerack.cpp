/*
 * Shows the bag beside the furnace, filtered by side and category, and passes taps on to the
 * shared ForgeChoice. The choice is changed first; then sync() brings tabs and list in line with
 * it, and changed_ tells the owner, with the place the thing came from. page_ and side_ are only
 * what was last shown, and comparing them with the choice tells whether the tabs must be rebuilt,
 * the list refilled or the cells merely marked again. turn() has to run before sides_ is used,
 * which sync() sees to when the page differs.
 */
#include "game/growth/forge/forgerack.h"

#include "engine/scene/director.h"
#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/player/bag.h"
#include "game/ui/colors.h"
#include "game/ui/util/placing.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

namespace Bag = PackageDataManager;

constexpr Vec2 kList{817, 51}, kSides{834, 553}, kCategories{1182, 468}, kElsewhere{1000, 550};
constexpr float kPitch = 120, kShown = 480, kCategoryPitch = 64;
constexpr const char* kSideNames[][2] = {{"", ""},         {"装备", "材料"}, {"装备", "材料"},
                                         {"有孔", "宝石"}, {"装备", "器魂"}, {"宝石", ""}};

// Iron plates, of which the chosen one is paper.
void addPlate(RadioMenu& menu, const std::string& name, const char* caption, Size size, Vec2 at) {
  RadioMenu::Tab& tab = menu.addItem(Node::make<RadioMenu::Tab>("ui/forge/plate-"));
  tab.setName(name + std::to_string(menu.count()));
  tab.setSize(size);
  tab.setPosition(at);
  UIUtil::write(tab, caption, {size.width / 2, size.height / 2 + 1}, 22, kGold);
}

// The former tab is coloured first, so if both are the same one it ends in the colour of the
// chosen.
void colour(RadioMenu::Tab& now, RadioMenu::Tab& before) {
  for (Node* words : before.children()) words->setColor(kGold);
  for (Node* words : now.children()) words->setColor(kInk);
}

}  // namespace

ForgeRack::ForgeRack(ForgeChoice& choice, Changed changed) : choice_(choice), changed_(std::move(changed)) {}

void ForgeRack::init() {
  Knapsack::Settings grid{.columns = 3, .cell = kPitch, .scale = 0.78f};
  grid.icon.callback = [this](IconEquipItem& cell) { tap(cell.id); };
  grid.icon.numCallFunc = [this](IconEquipItem& cell, int64_t delta) { step(cell, delta); };
  grid.shown = [this](IconEquipItem& cell) { mark(cell); };
  list_ = &add<Knapsack>(std::move(grid));
  list_->setName("listcommon");
  list_->setPosition(kList);
  list_->setSize({kPitch * 3, kShown});

  categories_ = &add<RadioMenu>();
  categories_->setPosition(kCategories);
  float y = 22;
  for (const char* name : BagList::kTabNames) {
    addPlate(*categories_, "category_", name, {78, 46}, {37, y});
    y -= kCategoryPitch;
  }
  // Selecting a category is what refills the list, also when sync() or offer() does it from code.
  categories_->onSelectedCallback = [this](RadioMenu&, RadioMenu::Tab& now, RadioMenu::Tab& before) {
    colour(now, before);
    fill();
  };

  constexpr Color kFaint = Color::hex(0xb09a78);
  room_ = &UIUtil::write(*this, "", {1138, 577}, 22, kFaint);
  none_ = &UIUtil::write(*this, "这里什么也没有", kList + Vec2{kPitch * 1.5f, kShown / 2}, 24, kFaint);
}

void ForgeRack::onEnter() {
  // The lessons tap the sword they gave, and the first gem.
  for (const auto& [event, id] : {std::pair{"itemclick", "211070211-2"}, {"baoshiclick", "31101"}})
    Notification::addListener(*this, event, [this, id = ItemId(id)](const Value&) { tap(id); });
}

// The captions depend on the page, so the side tabs are built anew. page_ must be set before
// sync(), which would otherwise call back here without end. side_ goes to 0, which no side has, so
// that sync() takes the side as changed and refills the list.
void ForgeRack::turn() {
  page_ = choice_.page();
  side_ = 0;
  if (sides_) sides_->removeFromParent();
  sides_ = &add<RadioMenu>();
  sides_->setPosition(kSides);
  float x = 56;
  for (const char* name : kSideNames[page_]) {
    // An empty caption makes no plate, so combining has a single tab.
    if (*name) addPlate(*sides_, "side_", name, {116, 46}, {x, 24});
    x += 132;
  }
  sides_->onSelectedCallback = [this](RadioMenu& menu, RadioMenu::Tab& now, RadioMenu::Tab& before) {
    colour(now, before);
    // sync() selects tabs too and may set this off; side_ is already up to date then, and the call
    // ends here. After a refused tap side_ still differs from the menu, and the sync() below puts
    // the tab back to the old side.
    if (menu.getCurIndex() == side_) return;
    if (const std::string why = choice_.show(menu.getCurIndex()); !why.empty()) UIUtil::toast(why);
    sync();
  };
  sync();
}

void ForgeRack::sync() {
  if (page_ != choice_.page()) return turn();
  const bool isOther = side_ != choice_.side();
  side_ = choice_.side();
  sides_->select(side_);
  if (!isOther) return list_->refresh();
  stepped_ = {};
  // Refilling hangs on a change of category, so when the rack already stands at kAll it is called
  // directly.
  if (categories_->getCurIndex() == BagList::kAll) return fill();
  categories_->select(BagList::kAll);
}

void ForgeRack::offer() {
  sync();
  if (choice_.side() == ForgeChoice::kUsed) categories_->select(BagList::kAll);
}

void ForgeRack::fill() {
  std::vector<ItemId> ids = choice_.listed(categories_->getCurIndex());
  none_->setVisible(ids.empty());
  list_->setItems(std::move(ids));
  list_->jumpToTop();
  showRoom();
}

void ForgeRack::showRoom() {
  room_->setText("(" + std::to_string(Bag::getCount()) + "/" + std::to_string(Bag::getMax()) + ")");
  UIUtil::narrow(*room_, 96);
}

// Used after the bag has changed: the list is filled again but stays where it was scrolled. The
// position is read first because fill() jumps to the top. When the side has changed, sync() has
// refilled the list already and the old position means nothing.
void ForgeRack::refresh() {
  stepped_ = {};
  const float passed = list_->passed();
  const bool isOther = side_ != choice_.side();
  sync();
  if (isOther) return;
  fill();
  list_->comeBack(passed);
}

bool ForgeRack::countsUnits() const {
  return choice_.page() == ForgeChoice::kStrengthen && choice_.side() == ForgeChoice::kUsed;
}

// Cells are used again for other items, so each mark is set or cleared here and none is taken over
// from before.
void ForgeRack::mark(IconEquipItem& cell) {
  cell.setVisible(cell.isResultful());  // the last row may be short
  if (!cell.isResultful()) return;
  const int64_t units = countsUnits() ? choice_.unitsOf(cell.id) : 0;
  const bool isPicked = choice_.side() == ForgeChoice::kUsed && cell.id == choice_.picked();
  const bool isPiece = choice_.side() == ForgeChoice::kPieces && cell.id == choice_.piece();
  cell.setSelectType(countsUnits() ? 2 : 1);
  cell.isSelected = units > 0 || isPicked || isPiece;
  cell.setSelected(cell.isSelected);
  if (!units) return;
  cell.setSelectNum(units);
  // Plus and minus stand only on the cell that was stepped last. With 3 chosen of a stack of 3 it
  // keeps the minus alone, and the plus also goes when the growth is full.
  const bool steps = cell.id == stepped_;
  cell.setBtnMinusShow(steps);
  cell.setBtnPlusShow(steps && units < Bag::getNum(cell.id) && !choice_.growth().isFull());
}

void ForgeRack::tap(const ItemId& id) {
  audio::playSound(AudioUtil::UIEffect.at("btn_click"));
  // Taken before the choice changes, since sync() may switch the side and refill the list, and the
  // cell would no longer be there.
  const Vec2 from = getItemPos(id);
  if (const std::string why = choice_.tap(id); !why.empty()) return UIUtil::toast(why);
  director().skipSecondClick();  // it would take the thing off the fire again
  if (countsUnits()) stepped_ = id;
  sync();
  changed_(from);
}

void ForgeRack::step(IconEquipItem& cell, int64_t delta) {
  const ItemId id = cell.id;
  const Vec2 from = getItemPos(id);
  if (const std::string why = choice_.step(id, delta); !why.empty()) UIUtil::toast(why);
  audio::playSound(AudioUtil::UIEffect.at("tianjiacailiao"));
  // When the last unit is taken back, no cell keeps the buttons.
  stepped_ = choice_.unitsOf(id) ? id : ItemId();
  // Not refreshed: that would end the steps of a resting finger.
  list_->inner().walk([this](Node& node) {
    if (auto* other = dynamic_cast<IconEquipItem*>(&node)) mark(*other);
  });
  changed_(from);
}

// An id may have no cell in the list, for example when a lesson's notification taps it; the flight
// then starts from a fixed place.
Vec2 ForgeRack::getItemPos(const ItemId& id) {
  const IconEquipItem* cell = list_->cell(id);
  return cell ? cell->toWorld({}) : kElsewhere;
}

}  // namespace game
