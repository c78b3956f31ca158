/*
 * Fills a book of five tabs from the game's tables, with one horizontal list for all of them. A
 * tab leads through updateTab either to a grid of item icons, three to a column, or to cards with
 * one figure each. The list gets its columns and cards by index through a callback, so what the
 * callback reads has to last as long as the list uses it: ids_ for the items, a captured copy for
 * the people.
 */
#include "game/tavern/corners/pubbxslayer.h"

#include <algorithm>
#include <set>

#include "engine/draw/clip.h"
#include "engine/figure/figure.h"
#include "engine/system/files.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/items.h"
#include "game/player/bag.h"
#include "game/ui/colors.h"
#include "game/ui/radiomenu.h"
#include "game/ui/squareicon.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/items.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace Bag = PackageDataManager;
namespace {

constexpr size_t kRows = 3;
constexpr float kCell = 105, kPerson = 390;
constexpr const char* kPlainest = "0110";  // a piece as it is found first

const std::vector<std::string> kTabs = {"兵器谱", "衣着谱", "饰品谱", "珍材谱", "人物谱"};

std::string portrait(const Character& person) { return "npc/" + person.id + ".png"; }

// What the tab lists.
std::vector<ItemId> things(int tab) {
  std::vector<ItemId> ids;
  if (tab == 4) {
    for (const Material& row : CfgMgr::getMaterial())
      if (Bag::isMat(row.id)) ids.emplace_back(row.id);
  } else {
    const int kind = tab == 1 ? Bag::TYPE_WEAPON : tab == 2 ? Bag::TYPE_CLOTHE : Bag::TYPE_DECOR;
    for (const Equip& row : CfgMgr::getEquipInfo())
      if (row.id.starts_with(std::to_string(kind))) ids.emplace_back(row.id + kPlainest);
  }
  // Weapons are grouped by type, and the stable sort keeps the table's order within a type; the
  // other tabs go by the text of the id.
  if (tab == 1)
    std::ranges::stable_sort(ids, {}, Bag::getWeaponTypeById);
  else
    std::ranges::sort(ids, {}, [](const ItemId& id) { return id.text(); });
  return ids;
}

}  // namespace

PubBXSLayer::PubBXSLayer() : PubBaseLayer("ui2/PubBXS.csb") {
  auto& sage = UIUtil::bindWidget(*contentnode, "sage").add<Figure>("spine/baixiao", 3.4f);
  sage.setAnimation("daiji", true);
  list_ = &UIUtil::bindWidget<ListView>(*contentnode, "listrank");
  auto& tabs = UIUtil::bindWidget(*contentnode, "tabs").add<RadioMenu>();
  tabs.addTabs(kTabs, {140, 48}, 12);
  tabs.onSelectedCallback = [this](RadioMenu& menu, RadioMenu::Tab&, RadioMenu::Tab&) {
    updateTab(menu.getCurIndex());
  };
  tabs.select(1);
}

void PubBXSLayer::updateTab(int index) {
  if (index == int(kTabs.size())) return initListView_Character();
  initListView_Equip(things(index));
}

void PubBXSLayer::initListView_Equip(std::vector<ItemId> ids) {
  ids_ = std::move(ids);
  // Rounded up: 7 items need (7 + 2) / 3 = 3 columns, and the last holds one icon, because column
  // stops at the end of ids_.
  const size_t columns = (ids_.size() + kRows - 1) / kRows;
  list_->setRows(columns, {kCell + 5, kCell * kRows}, [this](size_t index) { return column(index); });
  list_->jumpToLeft();
}

// Filled from the top.
New<Node> PubBXSLayer::column(size_t index) {
  constexpr float kScale = 0.74f;
  auto made = Node::make<Node>();
  made->setSize({kCell + 5, kCell * kRows});
  for (size_t row = 0; row < kRows && index * kRows + row < ids_.size(); ++row) {
    const ItemId& id = ids_[index * kRows + row];
    auto& icon = made->add<SquareIcon>(id);
    icon.setName(id.text());
    icon.setScale(kScale);
    // Row 0 is the top one: its middle is at 105 * 2.5 = 262.5, that of row 2 at 52.5.
    icon.setPosition(made->width() / 2, kCell * (float(kRows - row) - 0.5f));
    icon.onClick([&icon, id] { UIUtil::showItemDetail(icon, id); });
    if (files().exists(UIUtil::getPackageItemIconById(id))) continue;
    icon.setLabel("暂无资源");
    icon.setEnabled(false);
  }
  return made;
}

void PubBXSLayer::initListView_Character() {
  std::vector<const Character*> people = CfgMgr::getMonsterInfo();
  std::set<std::string> known{CfgMgr::getCharacter().find(3)->name};  // she herself, with a bow
  // The portrait is checked first, so an entry without one doesn't use up its name for a later
  // entry that has one. Of several with the same name the first with a portrait stays.
  std::erase_if(people, [&](const Character* one) {
    return !files().exists(portrait(*one)) || !known.insert(one->name).second;
  });
  list_->setRows(people.size(), {kPerson, kCell * kRows}, [people](size_t index) {
    constexpr float kInside = 374, kFoot = 96;  // the frame
    constexpr float kHigh = 330, kSunk = -90;   // he stands behind the clouds
    const Character& person = *people[index];
    auto card = Node::make<Node>();
    card->setSize({kPerson, kCell * kRows});
    const auto put = [&card](const std::string& picture, Vec2 at) -> Sprite& {
      Sprite& part = card->add<Sprite>(picture);
      part.setPosition(at);
      return part;
    };
    const Vec2 middle{kPerson / 2 + 14, 157};
    put("ui/corners/leaf.png", middle);
    put("ui/corners/picture-back.png", middle + Vec2{6, 0});
    auto& frame = card->add<ClipRect>();  // whatever capes and feathers do
    frame.setPosition(middle + Vec2{6 - kInside / 2, -kFoot});
    frame.setSize({kInside, card->height() - frame.y() - 6});
    // The scale evens out the sizes: a figure 165 high is drawn at twice its size, to stand 330
    // high.
    auto& who = frame.add<Figure>(person.spine, kHigh / float(person.height));
    who.setPosition(kInside / 2 - 10, kSunk);
    who.setAnimation(person.anistay, true);
    put("ui/corners/picture-front.png", middle + Vec2{6, 0});
    UIUtil::write(*card, person.name, {kPerson / 2, 28}, 30, kInk);
    return card;
  });
  list_->jumpToLeft();
}

}  // namespace game
