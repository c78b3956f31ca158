/*
 * Fills a popup with the values, sockets, soul and set of one piece of equipment and offers what
 * can be done with it. The data is read through owner(), which is either the record handed over or
 * the player's own. The constructor fills the parts first, then stacks them, then chooses the
 * buttons by settings_.from, and unrolls the paper last. The handlers do not change what is worn
 * themselves: they send an EquipRequest or call the callback, and then close the popup. As such
 * calls may destroy the popup, they hold a weak pointer to it and test that before touching it
 * again.
 */
#include "game/growth/bag/detailequipinfo.h"

#include <algorithm>

#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/core/texts.h"
#include "game/growth/bag/equiprequest.h"
#include "game/growth/forge/forgechoice.h"
#include "game/player/bag.h"
#include "game/player/clothes.h"
#include "game/player/forge.h"
#include "game/player/weapons.h"
#include "game/player/wearing.h"
#include "game/ui/baselayer.h"
#include "game/ui/softly.h"
#include "game/ui/uiutil.h"

namespace game {
namespace Bag = PackageDataManager;
using namespace engine;
namespace {

// Stacking starts below kUpperEdge and goes down; kLine is the height of one socket, set or soul
// line. The paper is unrolled to kLength however many parts are shown.
constexpr float kLine = 42, kUpperEdge = -196, kLength = 648;
constexpr int kSockets = 3;

// Anything but a map gives null, and owner() then falls back on the player's own record. The rules
// are applied while the copy can still be changed, for it is handed out as const.
std::shared_ptr<const SaveRecord> ownerOf(const Value& stored) {
  if (!stored.isMap()) return {};
  auto owner = std::make_shared<SaveRecord>(SaveRecord::read(stored));
  Bag::keepToRules(*owner);
  return owner;
}

// Below zero the socket is locked, at zero it is open and empty. Otherwise the third digit of the
// gem's id picks the picture, so an id beginning with 345 gives hole_1_5; an id of one digit would
// make substr throw.
std::string socketPicture(int64_t gem) {
  if (gem < 0) return "ui2/detailinfo/dighole_lock.png";
  if (gem == 0) return "ui2/detailinfo/dighole_0.png";
  return "ui2/detailinfo/hole_1_" + std::to_string(gem).substr(2, 1) + ".png";
}

}  // namespace

DetailEquipInfo::DetailEquipInfo(const ScreenArguments& arguments)
    : DetailEquipInfo(Settings{.id = arguments["id"].text(),
                               .from = arguments["from"].text(kJustShow),
                               .callback = arguments.callback("callback"),
                               .gdata = ownerOf(arguments["gdata"]),
                               .pos = posOf(arguments)}) {}

// The base is built before settings_ takes over the contents of settings, so it still reads them
// whole. isEquiped needs settings_ and must stay declared after it; it is false for another
// player's piece and does not change while the popup lives.
DetailEquipInfo::DetailEquipInfo(Settings settings)
    : DetailPopup("ui2/DetailEquipInfo_vk2.csb", settings.id, settings.pos),
      settings_(std::move(settings)),
      isEquiped(!settings_.gdata && GameDataMgr::isEquiped(id)) {
  setName("DetailEquipInfo");
  UIUtil::bindTouchEvent_CCBUTTON(contentnode, "btn_genghuan", [this] { btn_genghuan_handler(); });
  UIUtil::bindTouchEvent_CCBUTTON(contentnode, "btn_xiexia", [this] { btn_xiexia_handler(); });
  UIUtil::bindTouchEvent_CCBUTTON(contentnode, "btn_dazao", [this] { btn_dazao_handler(); });
  UIUtil::bindTouchEvent<Image>(contentnode, "bindlock", [this] { bindlock_handler(); });
  UIUtil::bindWidget(contentnode, "wrap_icon").addChild([this] {
    auto icon = Node::make<IconEquipItem>(
        IconEquipItem::Settings{.id = id, .from = "ITEM_JUSTID", .isShowName = false, .isTouch = false});
    icon->show(id, owner());
    return icon;
  }());
  showValues();
  showSockets();
  showSoul();
  showSet();
  // This has to follow the show calls, because it reads the texts and the visibility they have
  // set.
  layOut();
  refreshMode();
  unroll(kLength);
}

void DetailEquipInfo::onEnter() {
  Notification::addListener(*this, "genghuan", [this](const Value&) { btn_genghuan_handler(); });
}

void DetailEquipInfo::write(std::string_view widget, const std::string& text) {
  UIUtil::setText(contentnode, widget, text);
}

// Grade 3 of 7 and level 12 of 30 read "三阶(3/7)  12级(12/30)". A grade of 0 is written as a digit,
// as getCNNumber does outside 1 to 999.
void DetailEquipInfo::showValues() {
  const int grade = Bag::getPJ(id, owner()), limit = Bag::getEquipLimitPJById(id);
  const int level = Bag::getEquipLevel(id, owner()), most = GameDataMgr::getEquipMaxLevel(id, owner());
  const auto of = [](int n, int all) { return "(" + std::to_string(n) + "/" + std::to_string(all) + ")"; };
  write("info_jp_lvl", Util::getCNNumber(grade) + "阶" + of(grade, limit) + "  " + std::to_string(level) +
                           "级" + of(level, most));
  // The clamp keeps the name within jiping_1 to jiping_7 whatever the limit is.
  UIUtil::bindWidget<Image>(contentnode, "icon_jp")
      .setPicture("ui2/detailinfo/jiping_" + std::to_string(std::clamp(limit, 1, 7)) + ".png");
  write("info_fuzhong_num", numberText(GameDataMgr::getEquipWeight(id, owner())));
  write("info_base", UIUtil::getEquipAttrDesc(id, owner()));
  // Line breaks at the end would count in the height that layOut leaves for this text.
  std::string effects = UIUtil::getEquipBuffDesc(id, owner());
  while (effects.ends_with('\n')) effects.pop_back();
  write("info_tsxg", effects);
  UIUtil::bindWidget<LoadingBar>(contentnode, "levelslider")
      .setPercent(GameDataMgr::getEquipExpPercent(id, 0, owner()));

  Sprite& arrow = UIUtil::bindWidget<Sprite>(contentnode, "better");
  // A worn piece is not compared with itself. At 0 the arrow is hidden, and for a gain it keeps
  // the picture from the layout.
  const int gain = isEquiped ? 0 : Wearing::compare(id, owner());
  arrow.setVisible(gain != 0);
  if (gain < 0) arrow.setPicture("ui/character/worse.png");
}

// Sockets of {gem, 0, -1} show three holes, filled, empty and locked, but only the first has a
// text beside it. A place beyond the end of the list has neither hole nor text.
void DetailEquipInfo::showSockets() {
  const std::vector<int64_t> sockets = Bag::getXQData(id, owner());
  Node& holes = UIUtil::bindWidget(contentnode, "wrap_dknode");
  Node& gems = UIUtil::bindWidget(contentnode, "wrap_xqnode");
  holes.setVisible(!sockets.empty() && id.kind() != Bag::TYPE_DECOR);
  // The gem texts hang on a node of their own, so they must be hidden along with the holes and
  // also when no socket is filled.
  gems.setVisible(holes.isVisible() && Bag::getXQCount(id, owner()) > 0);
  for (int i = 0; i < kSockets; ++i) {
    Image& hole = UIUtil::bindWidget<Image>(holes, "dighole_" + std::to_string(i));
    Text& text = UIUtil::bindWidget<Text>(gems, "info_xq" + std::to_string(i + 1));
    const bool exists = size_t(i) < sockets.size();
    const int64_t gem = exists ? sockets[size_t(i)] : 0;
    hole.setVisible(exists);
    if (exists) hole.setPicture(socketPicture(gem));
    text.setVisible(gem > 0);
    if (gem <= 0) continue;
    text.setText(UIUtil::getGemAttrDesc(ItemId(gem)));
    UIUtil::narrow(text, 276);
  }
}

void DetailEquipInfo::showSoul() {
  constexpr const char* flames[] = {"#logo_ice.png", "#logo_fire.png", "#logo_thunder.png"};
  const ItemId soul = Bag::getQHData(id, owner());
  Node& line = UIUtil::bindWidget(contentnode, "wrap_qhnode");
  line.setVisible(soul.isSoul());
  if (!soul.isSoul()) return;
  // Schools 341, 342 and 343 give the indices 0, 1 and 2; the clamp keeps any other value inside
  // the array.
  UIUtil::bindWidget<Sprite>(line, "flame").setPicture(flames[std::clamp(soul.school() - 341, 0, 2)]);
  UIUtil::setText(line, "info_qh",
                  UIUtil::getSoulFullName(soul, owner()) + " " + UIUtil::getSoulAttrDesc(soul, owner()));
}

// How much of its set she has; a tap tells what the set gives.
void DetailEquipInfo::showSet() {
  Button& button = UIUtil::bindWidget<Button>(contentnode, "btn_set");
  // hasDecortaion is asked without a record, so the count would not be about another player; with
  // gdata the button is hidden instead.
  const DecorationSet* set =
      settings_.gdata ? nullptr : CfgMgr::getDecorationSet().find(GameDataMgr::getDecorationSetBelong(id));
  button.setVisible(set);
  if (!set) return;
  const auto owned = std::ranges::count_if(set->items, GameDataMgr::hasDecortaion);
  button.setText(set->name + "  " + std::to_string(owned) + "/" + std::to_string(set->items.size()));
  button.onClick([this] {
    // The paper is measured at the tap, so the description stands beside the place the paper has
    // by then.
    const Rect paper = UIUtil::bindWidget(contentnode, "sheet").worldBox();
    UIUtil::showDecDes(id, {paper.right() + 190, 30});
  });
}

// What a piece lacks leaves no gap: the rest moves up.
void DetailEquipInfo::layOut() {
  const auto node = [this](const char* name) -> Node& { return UIUtil::bindWidget(contentnode, name); };
  float y = kUpperEdge - 36;
  // Puts a part at the current height and then moves down by what it takes up. The first stands at
  // -196 - 36 = -232; a base text of 38 sends the next to -270.
  const auto place = [&](const char* name, float height) {
    node(name).setY(y);
    y -= height;
  };
  if (!UIUtil::bindWidget<Text>(contentnode, "info_base").text().empty()) place("info_base", 38);
  // Caption and number of the weight share a line, so the caption is set without moving down.
  node("fuzhong").setY(y);
  place("info_fuzhong_num", 18);
  Text& effects = UIUtil::bindWidget<Text>(contentnode, "info_tsxg");
  place("info_tsxg", effects.text().empty() ? 0 : effects.height() + 4);
  const bool hasSet = node("btn_set").isVisible();
  // Set, sockets and soul stand below the second rule. Without any of them the rule goes too, and
  // the hidden parts need no place.
  const bool hasMore = hasSet || node("wrap_dknode").isVisible() || node("wrap_qhnode").isVisible();
  node("rule_2").setVisible(hasMore);
  if (!hasMore) return;
  y -= 10;
  place("rule_2", 30);
  if (node("wrap_dknode").isVisible()) {
    // The gem texts start at the same height as their holes, and only the holes move y. Two
    // sockets take 84; more than three count as three, as no more are drawn.
    node("wrap_xqnode").setY(y);
    place("wrap_dknode", kLine * float(std::min<size_t>(Bag::getXQData(id, owner()).size(), kSockets)));
  }
  if (hasSet) place("btn_set", kLine);
  // The soul comes last, so placing it while it is hidden shifts nothing.
  place("wrap_qhnode", kLine);
}

// --- what can be done with it

void DetailEquipInfo::refreshMode() {
  write("name", GameDataMgr::getWeaponName(id));
  Text& name = UIUtil::bindWidget<Text>(contentnode, "name");
  UIUtil::narrow(name, 148);
  UIUtil::bindWidget(contentnode, "equiped").setVisible(isEquiped);
  UIUtil::bindWidget(contentnode, "bindlock").setVisible(settings_.from != kJustShow);
  showLock();
  showButtons();
}

// A worn piece can be exchanged only from where it is worn, and only a decoration can be taken off
// there. The forge is not offered from a bag that fills one place. The positions are reckoned from
// the take-off button, which is not moved, so repeated calls give the same row.
void DetailEquipInfo::showButtons() {
  const bool isDecor = id.kind() == Bag::TYPE_DECOR, onBody = settings_.from == kWorn;
  const bool canAct = settings_.from != kJustShow && !settings_.isSell;
  Button& change = UIUtil::bindWidget<Button>(contentnode, "btn_genghuan");
  Button& off = UIUtil::bindWidget<Button>(contentnode, "btn_xiexia");
  Button& forge = UIUtil::bindWidget<Button>(contentnode, "btn_dazao");
  UIUtil::setVisible_CCBUTTON(&change, canAct && (onBody || !isEquiped));
  UIUtil::setVisible_CCBUTTON(&off, canAct && onBody && isDecor);
  UIUtil::setVisible_CCBUTTON(&forge, canAct && settings_.from != kForSlot);
  // An empty decoration place says 装备, an occupied one 更换.
  const bool isFree = Wearing::wornIn(settings_.index) == ItemId(kNoItem);
  if (isDecor && settings_.from == kBag) change.setText("装备");
  if (isDecor && settings_.from == kForSlot)
    change.setText(settings_.index >= Wearing::kDecor1 && isFree ? "装备" : "更换");
  if (forge.isVisible() && !change.isVisible()) forge.setX(off.x());  // alone
  if (!off.isVisible()) return;
  for (Button* button : {&change, &forge}) button->setSize({104, button->height()});  // three in a row
  change.setX(off.x() + 112);
  forge.setX(off.x() - 112);
}

void DetailEquipInfo::btn_genghuan_handler() {
  if (!UIUtil::bindWidget(contentnode, "btn_genghuan").isVisible()) return;  // a guide presses it, too
  audio::playSound(AudioUtil::sound.at(25));
  const Weak<DetailEquipInfo> self(this);
  if (settings_.from == kWorn) {
    // The function is copied first, because calling it may destroy the popup and settings_ with
    // it.
    const auto choose = settings_.callback;
    if (choose) choose();
    if (self) closeSoftly(*this);
    return;
  }
  // The request carries a pointer to this local, so a listener must set it during send and must
  // not keep it. After send only the local is read, as the popup may be gone by then.
  bool isHeard = false;
  // Both are held weakly, so this may run when the popup or the bag is already gone.
  const auto close = [self, bag = settings_.target] {
    if (self) closeSoftly(*self);
    if (bag) closeSoftly(*bag);
  };
  EquipRequest request{.id = id, .worn = close, .heard = &isHeard};
  if (settings_.from == kBag && id.kind() == Bag::TYPE_DECOR) request.from = kBag;
  events().send(EquipRequest::kEvent, request);
  if (!isHeard) UIUtil::toast("换装，去“角色”那一页。");  // the bag was opened elsewhere
}

void DetailEquipInfo::btn_xiexia_handler() {
  audio::playSound(AudioUtil::sound.at(25));
  const Weak<DetailEquipInfo> self(this);
  // Taking off is a request like putting on, with kNoItem in place of a piece.
  events().send(EquipRequest::kEvent, EquipRequest{.id = kNoItem});
  if (self) closeSoftly(*this);
}

void DetailEquipInfo::btn_dazao_handler() {
  audio::playSound(AudioUtil::sound.at(25));
  goToForge(ForgeChoice::kStrengthen, [this] {
    // Opened from the bag's list, the popup is a child of the bag; otherwise the bag is known
    // through target, which may be empty.
    const Weak<Node> bag = settings_.from == kBag ? Weak<Node>(parent()) : settings_.target;
    // The choice of a stage hides the top bar, and with it the way back from the forge.
    if (bag && bag->parent() && !dynamic_cast<MainEnterSceneLayer*>(bag->parent())) return leaveBag(*this);
    // This may destroy the popup; the bag is in a local variable, so it can still be removed
    // afterwards.
    removeFromParent();
    if (bag) bag->removeFromParent();
  });
}

void DetailEquipInfo::bindlock_handler() {
  if (!Bag::hasItem(id)) return;
  // Read before the toggle, since the toast tells what has just happened.
  const bool wasLocked = Bag::isLock(id);
  toggleLock(settings_.fromItem);
  constexpr Vec2 kMiddle{kScreen.width / 2, kScreen.height / 2};  // the hint stands where toasts would
  UIUtil::toast(wasLocked ? "已解锁" : "已锁定", nullptr, kMiddle);
  refreshMode();
  gameDispatcher("NOTICE_DETAILINFO_EQUIP_STATE_CHANGED");
  Node& hint = UIUtil::bindWidget(contentnode, "lockhint");
  // A second tap within the 3.5 seconds starts the hint afresh; otherwise the old sequence would
  // go on and hide it too early.
  hint.stopActions();
  hint.setOpacity(0);
  hint.run(sequence(engine::show(), fadeIn(0.35), delay(3), fadeOut(0.15), engine::hide()));
}

}  // namespace game
