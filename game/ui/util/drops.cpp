/*
 * Shows items and effects around a battle: things that fall and scatter, portals, the sword
 * stroke, enemy and reward icons, and the tip about a set of accessories. The falling things and
 * portals come from the bound BattleThings, which is shared by the whole program and can be
 * exchanged at any time. The icon makers hand over a node that the caller must add, while
 * showDecDes adds its tip to the running scene itself.
 */
#include "game/ui/util/drops.h"

#include <algorithm>

#include "engine/draw/label.h"
#include "engine/scene/director.h"
#include "game/core/audio.h"
#include "game/core/constants.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/player/clothes.h"
#include "game/player/tower.h"
#include "game/ui/depths.h"
#include "game/ui/squareicon.h"
#include "game/ui/util/items.h"

namespace game::UIUtil {
using namespace engine;
namespace {

// The pointer starts at an object that does nothing and is never null, so callers use it without a
// check.
BattleThings*& bound() {
  static BattleThings nothing;
  static BattleThings* things = &nothing;
  return things;
}

// On the field, with a little room to its edges.
Vec2 withinField(Vec2 at) {
  // Without bounds the point stays as it is. Otherwise each side that was crossed pulls it back
  // inside: on a field 800 wide, x = 830 becomes 795 and x = -20 becomes 5.
  const auto field = bound()->bounds();
  if (!field) return at;
  if (at.x < 0) at.x = 5;
  if (at.x > field->width) at.x = field->width - 5;
  if (at.y < field->limitAreaBeginY) at.y = field->limitAreaBeginY + 10;  // not behind the foreground
  if (at.y > field->limitAreaEndY) at.y = field->limitAreaEndY - 5;
  return at;
}

}  // namespace

// Null brings back an object that does nothing. Whoever binds its own must unbind it before that
// object ends, since only the pointer is kept.
void bindBattleThings(BattleThings* things) {
  static BattleThings nothing;
  bound() = things ? things : &nothing;
}

Node* addPortal(const Value& settings, Node& parent) { return bound()->addPortal(parent, settings); }

void addDropItem(const GameDataMgr::DropRequest& request, Vec2 pos, Node& parent) {
  scatter(GameDataMgr::getRewardsAll(request), pos, parent);
}

void scatter(const Rewards& items, Vec2 pos, Node& parent) {
  constexpr Vec2 offsets[] = {{-50, -50}, {50, -50}, {-100, 10}, {100, 10}, {20, 20}};
  for (size_t i = 0; i < items.size(); ++i) {
    Node* pickUp = bound()->addPickUp(parent, items[i], pos);
    if (!pickUp) continue;
    // The first four items each get their own direction; the fifth and all later ones share the
    // last offset, {20, 20}.
    const Vec2 offset = offsets[std::min(i, std::size(offsets) - 1)];
    // The jump may end outside the field, so the landing point is corrected afterwards. Only then
    // can the thing be taken, so nobody picks it up in flight.
    pickUp->run(sequence(jumpBy(0.6, offset, 160, 1), call([to = pos + offset](Node& landed) {
                           landed.setPosition(withinField(to));
                           bound()->setCanTake(landed);
                         })));
    audio::playSound("sound/s/31");
  }
}

void showBigSwordAnimation() {
  Scene* scene = director().running();
  if (!scene) return;
  // The sheet must be loaded before the sprite below asks for one of its frames by "#" name.
  pictures().loadSheet("animateframes/bigblade.plist");
  auto black = Node::make<ColorLayer>(COLOR_TEXT_BLACK);
  black->run(sequence(delay(0.3), fadeOut(0.1), removeSelf()));
  scene->addChild(std::move(black), 10);
  auto blade = Node::make<Sprite>("#bigblade01.png");
  blade->setPosition(kScreen.width / 2, kScreen.height / 2);
  blade->setScale(3);
  blade->run(sequence(animate(Frames::numbered("bigblade%02d.png", 1, 10, 0.05)), removeSelf()));
  scene->addChild(std::move(blade), 10);
}

New<Node> createEnemyIcon(std::string_view enemy) {
  auto ring = Node::make<Sprite>("ui/main/zur-anniu-hei-1.png");
  ring->setScale(1.4f);
  const Vec2 middle{ring->width() / 2, ring->height() / 2};
  // A negative z puts a picture behind the ring, which is their parent: the face at -1 lies
  // between the ring and its back at -2.
  const auto behind = [&](const std::string& picture, int z) -> Sprite& {
    Sprite& sprite = ring->add<Sprite>(picture);
    sprite.setPosition(middle);
    sprite.setZ(z);
    return sprite;
  };
  behind("ui/main/zur-anniu-hei-2.png", -2).setScale(0.9f);
  Sprite& face = behind("icons/" + std::string(enemy) + ".png", -1);
  // Brings every face to a width of 64 before the ring's own scale: a picture 128 wide gets 0.5.
  // The 1 keeps an empty picture from dividing by zero.
  face.setScale(64 / std::max(face.width(), 1.f));
  face.setY(middle.y - 5);  // the ring covers the shoulders' edge
  return ring;
}

New<Node> getTowerRewardNode(const Rewards& rewards, bool noname) {
  constexpr float kScale = 0.8f, kGap = 10, kWidth = SquareIcon::kSide * kScale;
  auto row = Node::make<Node>();
  const float count = float(rewards.size());
  // Three icons need three widths and two gaps. For no rewards the sum would be -10, so it is held
  // at 0.
  row->setSize({std::max(0.f, count * kWidth + (count - 1) * kGap), SquareIcon::kSide});
  row->setAnchor(0.5f, 0);
  float x = kWidth / 2;
  for (const Reward& reward : rewards) {
    SquareIcon& icon = row->addChild(createIconItem(reward.id, reward.num, {.noname = noname}));
    icon.setScale(kScale);
    icon.setPosition(x, SquareIcon::kSide / 2);
    x += kWidth + kGap;
  }
  return row;
}

ItemTip& showDecDes(const ItemId& accessory, Vec2 position) {
  constexpr Color kWhite, kGrey{148, 148, 148}, kGreen{120, 233, 63}, kOrange{255, 102, 0};
  constexpr float kWrap = 292;
  // The reference stays good after made is moved at the end, because the move hands on the node's
  // ownership and not the node.
  auto made = Node::make<ItemTip>(position);
  ItemTip& tip = *made;
  const auto row = [&](const std::string& text, float size, Color color, float above = 0) {
    auto label = Node::make<Label>(text, size, Label::kTextFont);
    label->setColor(color);
    label->setAlign(Align::Center);
    label->setMaxWidth(kWrap);
    tip.addItem(std::move(label), above);
  };

  const Equip* shown = CfgMgr::getDecoration().find(accessory.base());
  if (shown) row(shown->desc, 20, kWhite);
  if (const DecorationSet* set =
          CfgMgr::getDecorationSet().find(GameDataMgr::getDecorationSetBelong(accessory))) {
    const auto owned =
        std::ranges::count_if(set->items, [](const ItemId& id) { return GameDataMgr::hasDecortaion(id); });
    // Green only when every piece is owned. The same colour marks the title, the values and the
    // effect, and decides below whether the hint about wearing comes.
    const Color color = owned == std::ssize(set->items) ? kGreen : kGrey;
    row(set->name + "(" + std::to_string(owned) + "/" + std::to_string(set->items.size()) + ")", 26, color,
        15);
    for (const ItemId& piece : set->items) {
      const Equip* equip = CfgMgr::getDecoration().find(piece.base());
      const bool isOwned = GameDataMgr::hasDecortaion(piece);
      // Missing pieces are grey, the accessory that was asked about is orange if owned, and the
      // other owned ones are green.
      row(equip ? equip->name : getNameById(piece), 20,
          !isOwned                           ? kGrey
          : piece.base() == accessory.base() ? kOrange
                                             : kGreen);
    }
    row("套装属性", 26, kWhite, 15);
    // bj goes in as a hundredth because attrText writes values below 1 as per cent: 25 becomes
    // 0.25 and reads "25%".
    for (const AttrRow& attr : parseAttr({set->gj, set->fx, set->bj / 100, set->qx}))
      row(attr.name + "+" + attrText(attr.val), 20, color);
    row("套装效果", 26, kWhite, 15);
    row(set->desc, 20, color);
    // The player has the whole set but does not wear it, so the values above don't count yet.
    if (color == kGreen && GameDataMgr::getCurDecorationSet() != set->id)
      row("所戴饰品皆出此套，方能生效", 20, kOrange, 15);
  }
  tip.doLayout();
  return director().running()->addChild(std::move(made), depth::kDetail);
}

}  // namespace game::UIUtil
