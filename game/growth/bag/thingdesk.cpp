/*
 * Draws a thing on a small desk and picks one of three displays by its kind and by how many the
 * player has. Pieces are laid out as strips of a map, a book lies open between two performing
 * figures, and other things appear as a large picture, food with steam and a paw. Everything is
 * built in the constructor; afterwards the endless actions run by themselves. The desk clips its
 * children, which lets the paw wait outside its edge.
 */
#include "game/growth/bag/thingdesk.h"

#include "engine/figure/figure.h"
#include "game/core/schools.h"
#include "game/player/bag.h"
#include "game/player/bagdeeds.h"
#include "game/player/clothes.h"
#include "game/player/weapons.h"
#include "game/ui/outfit.h"
#include "game/ui/util/items.h"

namespace game {
namespace Bag = PackageDataManager;
using namespace engine;
namespace {

constexpr Size kDesk{328, 208};
constexpr Vec2 kMiddle{kDesk.width / 2, kDesk.height / 2};
constexpr float kThing = 1.5f, kDancer = 0.55f;
constexpr Size kMap{280, 160};
constexpr const char* kCharm = "36022";  // used like food, but of paper

}  // namespace

ThingDesk::ThingDesk(const ItemId& id) {
  setSize(kDesk);
  setAnchor(0.5f, 0.5f);
  setClips(true);
  put("ui/character/desk.png", kMiddle);
  const int kind = id.kind(), needed = BagDeeds::piecesNeeded(id), held = int(Bag::getItemNum(id));
  // Both numbers must be positive: layPieces divides by needed. Pieces of which the player has
  // none are shown as a plain picture.
  if (kind == Bag::TYPE_MAT_FRAG && needed > 0 && held > 0) {
    layPieces(held, needed);
  } else if (kind == Bag::TYPE_MAT_KONGFUMAP) {
    openBook(id);
  } else {
    put("ui/character/bright.png", kMiddle);
    const bool isEaten = kind == Bag::TYPE_MAT_EAT && id != ItemId(kCharm);
    // The mat is put down before the dish and the steam after it, so that they lie below and above
    // it.
    if (isEaten) lay();
    put(UIUtil::getItemResPath(id), kMiddle).setScale(kThing);
    if (isEaten) serve();
  }
}

Sprite& ThingDesk::put(std::string_view picture, Vec2 at) {
  Sprite& sprite = add<Sprite>(picture);
  sprite.setPosition(at);
  return sprite;
}

void ThingDesk::lay() {
  put("ui/character/mat.png", kMiddle);
  put("ui/character/chopsticks.png", {kDesk.width - 50, kMiddle.y - 6});
}

void ThingDesk::serve() {
  Sprite& steam = put("ui/character/steam.png", {kMiddle.x, kMiddle.y + 58});
  steam.setOpacity(0);
  // Rises by 8 and 10 and drops back by 18 while invisible, so the steam doesn't climb further
  // with each round.
  steam.run(forever(sequence(together(fadeTo(1, 200), moveBy(1, {0, 8})),
                             together(fadeOut(1.2), moveBy(1.2, {0, 10})), moveBy(0, {0, -18}))));
  Sprite& paw = put("ui/character/paw.png", {-90, 52});
  // The moves add up to zero: from -90 the paw reaches 30, taps to 44 and back, and withdraws to
  // -90.
  paw.run(forever(sequence(delay(2.6), ease(Ease::Out, moveBy(0.5, {120, 0})), delay(0.5),
                           moveBy(0.12, {14, 0}), moveBy(0.12, {-14, 0}), delay(0.3),
                           ease(Ease::In, moveBy(0.25, {-120, 0})), delay(4))));
}

// The map in as many strips as it takes pieces; those that are missing show the desk.
void ThingDesk::layPieces(int held, int needed) {
  const float width = kMap.width / float(needed);
  const Vec2 corner{kMiddle.x - kMap.width / 2, kMiddle.y - kMap.height / 2};
  for (int i = 0; i < std::min(held, needed); ++i) {
    Panel& strip = add<Panel>();
    strip.setClips(true);
    strip.setPosition(corner.x + width * float(i), corner.y);
    strip.setSize({width, kMap.height});
    Sprite& map = strip.add<Sprite>("ui/character/map.png");
    // Each strip holds the whole map, shifted left by the strip's own offset, so the slices join
    // up. With 4 needed a strip is 70 wide, and the maps sit at 140, 70, 0 and -70.
    map.setPosition(kMap.width / 2 - width * float(i), kMap.height / 2);
  }
  constexpr int kMostTears = 12;  // more would hide the map
  for (int i = 1; i < needed && needed <= kMostTears; ++i)
    if (i <= held) put("ui/character/tear.png", {corner.x + width * float(i), kMiddle.y});
}

// Two figures in what the player wears, with the first weapon of the book's school.
void ThingDesk::openBook(const ItemId& book) {
  put("ui/character/open-book.png", kMiddle);
  const School* school = schoolOfBook(book);
  const ItemId weapon = school ? GameDataMgr::sampleWeapon(school->weapons) : ItemId();
  // A book without a school, or a school without a sample weapon, shows just the open book.
  if (weapon.empty()) return;
  const Outfit outfit(weapon, GameDataMgr::getCurClothes());
  constexpr const char* moves[] = {"gongji_1", "gongji_3"};
  for (int i = 0; i < 2; ++i) {
    auto& figure = add<Figure>(outfit.files.json, outfit.files.atlases(), kDancer);
    figure.setPosition(kMiddle.x + (i ? 72.f : -72.f), kMiddle.y - 66);
    figure.setScaleX(i ? 1 : -1);
    figure.setAnimation("daiji", true);
    // The rounds last 2.8 and 3.4 seconds, so the figures don't keep in step. The queued "daiji"
    // brings each back to rest after its move.
    figure.run(forever(sequence(delay(0.6 + 1.2 * i), call([&figure, move = moves[i]] {
                                  figure.setAnimation(move, false);
                                  figure.queueAnimation("daiji", true);
                                }),
                                delay(2.2 - 0.6 * i))));
  }
}

}  // namespace game
