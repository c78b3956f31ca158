/*
 * Turns a weapon and clothes into the files and the element that a figure is drawn with. Both are
 * looked up once, in the constructor, so a change of gear needs a new Outfit; the methods only
 * apply them to a figure.
 */
#include "game/ui/outfit.h"

#include "engine/draw/sprite.h"
#include "engine/system/files.h"
#include "game/core/nodeeffects.h"
#include "game/player/clothes.h"
#include "game/player/looks.h"
#include "game/player/weapons.h"

namespace game {
using namespace engine;
namespace {

constexpr const char *kGlowingBlade = "21124", *kGlowSlot = "changjian", *kGlow = "jianqi";

}  // namespace

Outfit::Outfit(const SaveRecord& owner)
    : Outfit(GameDataMgr::getCurWeapons(owner), GameDataMgr::getCurClothes(owner), owner) {}

Outfit::Outfit(const ItemId& weapon, const ItemId& clothes, const SaveRecord& owner)
    : weapon(weapon),
      files{GameDataMgr::getSpineDataById(weapon, clothes) + ".json",
            GameDataMgr::roleFolder(weapon) + "hero.atlas",
            GameDataMgr::getClothePngById(clothes, owner) + ".atlas",
            GameDataMgr::getWeaponPngById(weapon, owner) + ".atlas"},
      element(GameDataMgr::getWeaponAttr(weapon, owner)) {}

void Outfit::putOn(Figure& body) const {
  body.setAtlas(1, files.clothes);
  body.setAtlas(2, files.weapon);
}

// An element outside 1 to 3 takes the shader off, so that ink tinted for an earlier weapon does
// not keep its hue.
void Outfit::colourInk(Figure& ink) const {
  element >= 1 && element <= 3 ? Util::changeSpriteHue(&ink, {Util::elementHue(element), 1, ""})
                               : Util::removeShader(&ink);
}

// The old glow goes first: a second call does not add another, and a change to a different blade
// leaves none.
void Outfit::showJianqi(Figure& body) const {
  moveJianqi(body);
  Node* slot = weapon.base() == ItemId(kGlowingBlade) ? body.slotNode(kGlowSlot) : nullptr;
  if (!slot) return;
  auto& glow = slot->add<Sprite>("#jianqi_ice_00.png");
  glow.setName(kGlow);
  glow.setAnchor(0.5f, 0);
  glow.setPosition(-15, -1);
  glow.setRotation(90);
  glow.setScale(1.2f);
  glow.setBlend(Blend::Additive);
  glow.run(forever(ResourceMgr::getAnimateFormat("jianqi_ice_%02d.png", 0, 11, 0.07)));
}

// Clothes in "a/b.atlas" turn "icons/role.png" into "a/b/icons/role.png"; if there is no such
// file, the plain name is given back.
std::string Outfit::picture(const std::string& file) const {
  const std::string worn = files.clothes.substr(0, files.clothes.rfind('.')) + "/" + file;
  return engine::files().exists(worn) ? worn : file;
}

void moveJianqi(Figure& body) {
  Node* slot = body.slotNode(kGlowSlot);
  if (Node* glow = slot ? slot->child(kGlow) : nullptr) glow->removeFromParent();
}

}  // namespace game
