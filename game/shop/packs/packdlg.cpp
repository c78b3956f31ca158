/*
 * Lays out the contents of a pack and brings the dialog around them to life. The constructor binds
 * the buttons to handlers, the confirming one left to the derived class, then places the icons and
 * the two figures and starts the animations. There are two ways out: closing reports a cancel,
 * while finishing shows what was obtained. Both send the interface update before the dialog exits.
 */
#include "game/shop/packs/packdlg.h"

#include <algorithm>

#include "game/core/notification.h"
#include "game/player/clothes.h"
#include "game/player/weapons.h"
#include "game/ui/keeper.h"
#include "game/ui/outfit.h"
#include "game/ui/rolefigure.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr float kIcon = 0.94f;

// A row of so many icons: from one to the next.
float pitchOf(size_t count) {
  // Four or five icons stand 140 apart; from six on they share a width of 720, so 8 icons stand 90
  // apart.
  return count <= 2 ? 180 : count == 3 ? 160 : std::min(140.f, 720.f / float(count));
}

}  // namespace

PackDlg::PackDlg(std::string_view title, const Rewards& things, const ScreenArguments& arguments)
    : BaseDlg("ui2/PackDlg.csb"), arguments_(arguments) {
  UIUtil::setText(*contentnode, "title", title);
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_sure", [this] { btn_sureHandler(); });
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { btn_closeHandler(); });
  greyLayer->setOpacity(215);
  showThings(things);
  showPeople(things);

  Node& cat = UIUtil::bindWidget(*contentnode, "cat");
  // Lowered first and raised by the same 70 later, so the cat ends at its place in the layout.
  cat.setY(cat.y() - 70);
  cat.run(sequence(delay(0.9), ease(Ease::BackOut, moveBy(0.4, {0, 70}))));
  Node& stamp = UIUtil::bindWidget(*contentnode, "tag_tag");
  stamp.setOpacity(0);
  stamp.setScale(2);
  stamp.run(sequence(delay(0.4), together(fadeIn(0.12), ease(Ease::In, scaleTo(0.16, 1)))));
  UIUtil::bindWidget(*contentnode, "btn_sure")
      .run(forever(sequence(delay(1.4), scaleTo(0.14, 1.05f), scaleTo(0.2, 1))));
}

std::vector<Vec2> PackDlg::getPosArr(size_t total, Vec2 centre) {
  std::vector<Vec2> places;
  // Up to five things form one row at the centre's height. More are split in two, the upper row
  // taking the odd one: 7 give 4 above and 3 below, each row with its own spacing. Places come
  // upper row first, in the order of the things.
  const size_t above = total <= 5 ? total : (total + 1) / 2;
  const float raised = total <= 5 ? 0 : total == 6 ? 80 : 70;
  for (const float x : UIUtil::layoutPos(int(above), centre.x, pitchOf(above)))
    places.push_back({x, centre.y + raised});
  for (const float x : UIUtil::layoutPos(int(total - above), centre.x, pitchOf(total - above)))
    places.push_back({x, centre.y - raised});
  return places;
}

void PackDlg::showThings(const Rewards& things) {
  Node& shelf = UIUtil::bindWidget(*contentnode, "centernode");
  const std::vector<Vec2> places = getPosArr(things.size(), {0, 0});
  // Two rows are shrunk as a whole, which narrows the gaps along with the icons.
  if (things.size() > 5) shelf.setScale(0.74f);
  for (size_t i = 0; i < things.size(); ++i) {
    Node& icon = shelf.addChild(UIUtil::createIconItem(things[i].id, things[i].num));
    icon.setPosition(places[i]);
    icon.setScale(0);
    // Each icon starts 0.08 seconds after the one before: the first at 0.15, the fourth at 0.39.
    icon.run(sequence(delay(0.15 + 0.08 * double(i)), ease(Ease::BackOut, scaleTo(0.25, kIcon))));
  }
}

void PackDlg::showPeople(const Rewards& things) {
  // What the player wears now is the fallback for whatever the pack lacks. Of several weapons the
  // first is taken, of several clothes the last.
  ItemId weapon = GameDataMgr::getCurWeapons(), clothes = GameDataMgr::getCurClothes();
  bool isArmed = false;  // with the first of several weapons
  for (const Reward& thing : things) {
    if (thing.id.kind() == 21 && !isArmed) weapon = thing.id, isArmed = true;
    if (thing.id.kind() == 22) clothes = thing.id;
  }
  RoleFigure& role = UIUtil::showRole(*contentnode, {126, 36}, true, false, 2);
  role.wear(Outfit(weapon, clothes));
  role.playAnimation("admire", true);  // upright, so that no blade covers the goods or leaves the picture
  standKeeper(*contentnode, {1150, 36}, {.skeleton = "spine/zhanggui", .animation = "bow"}).setScaleX(1);
}

void PackDlg::btn_closeHandler() {
  // Only this way out calls the cancel callback; finishing with goods does not.
  arguments_.call("canclefunc");
  gameDispatcher(EVENT_UPDATE_UI, Value::Map{{"tag", "btn"}});
  exit();
}

void PackDlg::done(const Rewards& got) {
  UIUtil::bindWidget(*contentnode, "cat").run(moveBy(0.1, {0, -90}));
  gameDispatcher(EVENT_UPDATE_UI, Value::Map{{"tag", "btn"}});
  UIUtil::showObtains(got);
  exit();
}

}  // namespace game
