/*
 * Builds a pop-up from a layout file, lets its paper unroll, and gives derived pop-ups the lock
 * and the way to the forge. The constructor places the content and ties a touch beside it and the
 * back key to closing. A derived class then measures its text and calls unroll, which for a moment
 * moves the content into a clipping window and afterwards puts it back. Lock changes are saved at
 * once and announced, so that lists showing the same thing can follow.
 */
#include "game/growth/bag/detailpopup.h"

#include "engine/scene/director.h"
#include "game/core/notification.h"
#include "game/player/bag.h"
#include "game/ui/csbloader.h"
#include "game/ui/softly.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/covers.h"

namespace game {
using namespace engine;
namespace {

constexpr double kUnroll = 0.25;
constexpr float kRod = 64;   // what is seen of the scroll at first
constexpr float kFoot = 16;  // half the lower rod

}  // namespace

// Without a position the content stays where the layout file puts it.
DetailPopup::DetailPopup(std::string_view file, ItemId thing, std::optional<Vec2> pos)
    : id(std::move(thing)),
      contentnode(UIUtil::bindWidget(addChild(CsbLoader::createNode(file)), "contentnode")) {
  if (pos) contentnode.setPosition(*pos);
  UIUtil::bindTouchEvent<Panel>(*contentnode.parent(), "swallowlayer", [this] { closeSoftly(*this); });
  listenBack([this] { closeSoftly(*this); });
}

std::optional<Vec2> DetailPopup::posOf(const ScreenArguments& arguments) {
  const Value& pos = arguments["pos"];
  if (!pos.isMap()) return {};
  return Vec2{float(pos["x"].number()), float(pos["y"].number())};
}

// The paper runs out from under the rod, and with it what is written on it.
void DetailPopup::unroll(float length) {
  Node& sheet = UIUtil::bindWidget(contentnode, "sheet");
  const float top = sheet.box().top();
  sheet.setSize({sheet.width(), length});
  // Resizing must not move the upper edge: with top 300, length 200 and an anchor at half height,
  // y becomes 200 and the sheet reaches from 100 to 300.
  sheet.setY(top - length * (1 - sheet.anchor().y));
  Node& home = *contentnode.parent();
  const Vec2 place = contentnode.position();
  Panel& window = home.add<Panel>();
  window.setClips(true);
  contentnode.moveTo(window);
  Node* foot = contentnode.child("foot");  // none where the paper runs off the screen
  // The window grows downwards while the writing stands still. Its origin is the lower edge, so
  // the content is shifted back by the same amount. For 200 pixels of paper, 64 are seen at share
  // 0, 132 at 0.5 and 200 at 1.
  const auto open = [this, foot, &window, place, top, length](float share) {
    const float lower = top - (kRod + (length - kRod) * share), edge = place.y + lower - (foot ? kFoot : 0);
    if (foot) foot->setY(lower);
    window.setPosition(0, edge);
    window.setSize({kScreen.width, kScreen.height - edge});
    contentnode.setPosition(place.x, place.y - edge);
  };
  open(0);
  window.run(sequence(ease(Ease::Out, tween(kUnroll, [open](Node&, float share) { open(share); })),
                      call([this, &window, &home, place] {
                        // The content has to leave the window before the window goes, or it would
                        // be removed with it.
                        contentnode.moveTo(home);
                        contentnode.setPosition(place);
                        window.removeFromParent();
                      })));
}

void DetailPopup::showLock() {
  UIUtil::bindWidget<Image>(contentnode, "bindlock")
      .setPicture(PackageDataManager::isLock(id) ? "ui2/detailinfo/lock1.png" : "ui2/detailinfo/lock2.png");
}

void DetailPopup::toggleLock(const Weak<IconEquipItem>& cell) {
  const bool locked = !PackageDataManager::isLock(id);
  PackageDataManager::setLock(id, locked);
  GameDataMgr::save();
  // List cells are used again for other things, so the tapped cell may show something else by now.
  if (cell && cell->id == id) cell->setLocked(locked);
  gameDispatcher(UI_EVENT_REFRESH_PACKAGE_COUNT);  // what was chosen for sale isn't any longer
}

void DetailPopup::goToForge(int page, std::function<void()> leave) {
  UIUtil::transitionLoading([page, id = id.text(), leave = guarded(*this, std::move(leave))]() mutable {
    Screens::openAbove(0, "app.layer.StrengthAllLayer", {{"index", page}, {"itemId", id}});
    leave();
  });
}

// Removes the highest of screen, bag and pop-up that isn't a Scene. What lies below goes with its
// parent, so a single removal is enough.
void leaveBag(Node& popup) {
  Node* bag = popup.parent();
  Node* screen = bag ? bag->parent() : nullptr;
  if (screen && !dynamic_cast<Scene*>(screen))
    screen->removeFromParent();
  else if (bag && !dynamic_cast<Scene*>(bag))
    bag->removeFromParent();
  else
    popup.removeFromParent();
}

}  // namespace game
