#include "game/battle/world/dropitem.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/label.h"
#include "engine/draw/particles.h"
#include "game/battle/world/field.h"
#include "game/player/bag.h"
#include "game/player/rewards.h"
#include "game/ui/csbloader.h"
#include "game/ui/util/items.h"
#include "game/ui/util/placing.h"
#include "game/ui/util/prompts.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace Bag = PackageDataManager;
namespace {

constexpr float kReach = 80;  // to its sides, and from lane to lane

}  // namespace

// She touches it wherever she could take it: otherwise a full bag would leave it there without a word.
DropItem::DropItem(const Reward& item, Vec2 pos)
    : Find(pos, {2 * kReach, 2 * kReach}), id(item.id), num(item.num) {
  qteHide = true;
}

void DropItem::init() {
  Find::init();
  SetUpdateMode(UPDATE_MODE_NODE_TO_BODY);
  constexpr float kSize = 56, kMiddle = 48;
  if (id.isEquip()) {
    CsbLoader::playCsbEffect(*this, "qte/effect/DropOutArticleShine.csb", Vec2{0, kMiddle}, {}, true);
    add<Particles>("qte/effect/DropOutArticlePoint.plist").setPosition(0, kMiddle);
  }
  Sprite& img = add<Sprite>(UIUtil::getItemResPath(id));
  img.setPosition(0, kMiddle);
  UIUtil::fitInto(img, kSize);

  Label& name = add<Label>(UIUtil::getNameById(id) + (num == 1 ? "" : "x" + std::to_string(num)), 18.f,
                           Label::kTextFont);
  name.setAnchor(0.5f, 1);
  name.setY(20);
  name.setColor(UIUtil::getColorByLimitPJ(id));
  UIUtil::outline(name);
  name.setVisible(false);  // in the air the names of all that falls lie on one another
  name_ = &name;
}

void DropItem::setCanTake(bool on) {
  cantake = on;
  setGroundPos(y());
  if (on) placeName();
}

// Below the names of what lies there already.
void DropItem::placeName() {
  constexpr float kLine = 21;
  name_->setVisible(true);
  const auto covers = [this](Node* thing) {
    const auto* other = dynamic_cast<DropItem*>(thing);
    return other && other != this && other->cantake && name_->worldBox().intersects(other->name_->worldBox());
  };
  for (int line = 0; line < 4 && std::ranges::any_of(parent()->children(), covers); ++line)
    name_->setY(name_->y() - kLine);
}

void DropItem::update(double seconds) {
  Find::update(seconds);
  Actor* role = field().role.get();
  if (!cantake || istake || !role || role->isDead() || !role->finder()) return;
  const Vec2 away = role->getPosition() - position();
  const bool near = std::abs(away.x) < kReach && std::abs(away.y) < kReach;
  if ((near || role->finder()->takesFromAfar()) && !refused(*role->finder())) onTake(*role->finder());
}

// The bag has no room for it. She is told once for each time that she comes to it.
bool DropItem::refused(Finder& finder) {
  if (!Bag::isValidId(id) || Bag::getState() != Bag::PACKAGE_STATE_FULL || Bag::isItemInPackage(id))
    return false;
  if (!onContact && !(finder.takesFromAfar() && finder.tellsFullBag())) return true;
  onContact = false;
  UIUtil::toast("背包达到上限不可拾取");
  const Vec2 ground{x(), getGroundPos()};  // it may still be in the air from her last try
  setPosition(ground + Vec2{0, 50});
  run(engine::moveTo(0.3, ground));
  UIUtil::askUpgradePackage();
  return true;
}

void DropItem::onTake(Finder& finder) {
  istake = true;
  const Reward got{id, finder.withBonus(id, num)};
  GameDataMgr::handleRewards({got}, false, {.source = "drop"});
  if (id == ItemId(GameDataMgr::ID_TQ)) finder.onCopperTaken(got.num);
  field().noteDrop(got);
  run(sequence(delay(0.1), removeSelf()));
  finder.collectAnimation(id, got.num);
}

}  // namespace game
