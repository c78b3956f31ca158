/*
 * Builds the contents of one gift pack from a block of a layout file. The constructor looks the
 * pack up by its id, takes the block out of the loaded layout and fills its numbered nodes with
 * icons, coin badges or a backdrop, as the arrangement asks. The items come from the row in their
 * order, and places beyond the last item stay empty.
 */
#include "game/ui/giftpackitem.h"

#include <algorithm>

#include "game/core/tables/items.h"
#include "game/player/fighting.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/items.h"

namespace game {
using namespace engine;
namespace {

enum Arrangement { Money = 1, Gems, Equipment, Growth, FourItems };
struct Known {
  const char *id, *block;
  Arrangement arrangement;
};
constexpr Known kPacks[] = {{"604008", "item2", Gems},
                            {"604010", "item2", FourItems},
                            {"604005", "item3", Equipment},
                            {"604009", "item3", Growth}};
constexpr Known kOther = {"", "item1", Money};

}  // namespace

GiftPackItem::GiftPackItem(const GiftBag& row) : id_(row.id) {
  // id_ is a std::string, so the ids are compared by their text and not as pointers. A pack that
  // isn't listed gets the money arrangement of kOther.
  const auto known = std::ranges::find(kPacks, id_, &Known::id);
  const Known& pack = known == std::end(kPacks) ? kOther : *known;
  const auto layout = CsbLoader::createNode("ui/main/PackItem.csb");
  // Just the chosen block is kept; the rest of the layout goes when the constructor ends.
  root_ = &addChild(UIUtil::bindWidget(*layout, pack.block).detach());
  const auto icons = [&](size_t count, float scale) {
    for (size_t i = 0; i < std::min(count, row.items.size()); ++i)
      putIcon(anchor(int(i) + 1), row.items[i], scale);
  };

  switch (pack.arrangement) {
    case Money: {
      for (size_t i = 0; i < std::min<size_t>(2, row.items.size()); ++i) {
        Node& place = anchor(int(i) + 1);
        // An item counts as money if it has a currency icon. Others in this arrangement are shown
        // as plain icons.
        const bool isMoney = !UIUtil::getCurrencyIconInfo(row.items[i].id).path.empty();
        isMoney ? void(place.addChild(createMoneyNode(row.items[i]))) : void(putIcon(place, row.items[i], 1));
      }
      break;
    }
    case Gems:
      icons(4, 0.9f);
      // These three bags look the same whatever the row holds; its items fill nodes 1 to 4.
      for (int n : {5, 6, 7}) {
        IconItem& bag = putIcon(anchor(n), {"", 1}, 0.9f);
        bag.setIcon("ui/main/ui_chaojidalibao_baoshi.png");
        bag.setTitle("宝石袋");
      }
      break;
    case Equipment:
      putBackdrop(anchor(3), "ui/main/ui_shenzhuang_back.png");
      icons(2, 1);
      break;
    case Growth:
      putBackdrop(anchor(3), "ui/main/ui_chengzhang_qinglian.png");
      // Raised before the second pair is placed, as that pair is measured from here: item 2 goes
      // 180 below node1 and item 3 below node2, which is 100 below where the layout had those
      // nodes.
      for (int n : {1, 2}) anchor(n).setY(anchor(n).y() + 80);
      icons(2, 0.8f);
      for (size_t i = 2; i < std::min<size_t>(4, row.items.size()); ++i)
        putIcon(*root_, row.items[i], 0.8f).setPosition(anchor(int(i) - 1).position() - Vec2{0, 180});
      break;
    case FourItems:
      for (int n : {1, 2, 3, 4}) anchor(n).setY(anchor(n).y() - 70);
      icons(4, 1);
      break;
  }
}

Node& GiftPackItem::anchor(int n) { return UIUtil::bindWidget(*root_, "node" + std::to_string(n)); }

IconItem& GiftPackItem::putIcon(Node& at, const Reward& item, float scale) {
  IconItem& icon = at.add<IconItem>(item.id, item.num);
  icon.scaleChildren(scale);
  // The values are added after the scaling of the children, and their distance is worked out from
  // the scale: 94 below the centre at scale 1, 78 at 0.8.
  if (item.id.isEquip()) icon.addChild(equipDesc(item.id)).setPosition(-46, -80 * scale - 14);
  return icon;
}

void GiftPackItem::putBackdrop(Node& at, std::string_view picture) { at.add<Sprite>(picture); }

New<Node> GiftPackItem::createMoneyNode(const Reward& money) const {
  auto badge = CsbLoader::createNode("ui/main/PackItemMoneyNode.csb");
  badge->setScale(0.65f);
  const bool isPremium = money.id == ItemId(GameDataMgr::ID_YB);
  const UIUtil::CurrencyIcon info = UIUtil::getCurrencyIconInfo(money.id);
  UIUtil::setText(*badge, "desc", info.name + "x" + std::to_string(money.num));
  // The name is put together from the currency and the pack: ID_YB in pack 604007 gives
  // "icons/zur-j-1.png", another currency in another pack "icons/zur-y-5.png".
  UIUtil::bindWidget<Image>(*badge, "icon")
      .setPicture(std::string(isPremium ? "icons/zur-j-" : "icons/zur-y-") + (id_ == "604007" ? "1" : "5") +
                  ".png");
  UIUtil::bindWidget(*badge, "light").run(forever(rotateBy(10, 360)));
  return badge;
}

New<Node> GiftPackItem::equipDesc(const ItemId& id) {
  const GameDataMgr::Attributes attr = GameDataMgr::getEquipAttr(id);
  const std::pair<const char*, double> values[] = {
      {"攻击", attr.damage}, {"暴击", attr.critDamage}, {"防御", attr.defence}, {"生命", attr.life}};
  auto lines = Node::make<Node>();
  float y = 0;
  for (const auto& [caption, value] : values) {
    // A value that is left out takes no room, since y moves on after a written line: with attack
    // and life alone they stand at 0 and -26.
    if (value <= 0) continue;
    Label& line = lines->add<Label>(std::string(caption) + " " + UIUtil::attrText(value), 22,
                                    "fonts/zur-zhongwen-max.ttf");
    line.setColor(kJade);
    line.setAnchor(0, 0.5f);
    line.setPosition(0, y);
    y -= 26;
  }
  return lines;
}

}  // namespace game
