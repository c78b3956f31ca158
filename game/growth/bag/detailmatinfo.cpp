/*
 * Shows one material with its description and worth, and for a soul its level, and offers buttons
 * that depend on where it was opened. The forge's modes use the single button btn_do: confirm sets
 * its title and price, and a press hands the popup to the callback. In the bag the two btn_tmp
 * buttons act by the kind of thing; deeds done on the spot end in finish, the others lead to
 * another screen. The buttons must be chosen before layOut, which measures what is visible and
 * returns the length of the paper to unroll.
 */
#include "game/growth/bag/detailmatinfo.h"

#include "game/core/audio.h"
#include "game/core/gametime.h"
#include "game/core/notification.h"
#include "game/growth/bag/packageitemlayer.h"
#include "game/growth/bag/thingdesk.h"
#include "game/growth/forge/forgechoice.h"
#include "game/player/bag.h"
#include "game/player/bagdeeds.h"
#include "game/player/forge.h"
#include "game/player/forgework.h"
#include "game/player/session.h"
#include "game/ui/colors.h"
#include "game/ui/countdown.h"
#include "game/ui/softly.h"
#include "game/ui/uiutil.h"

namespace game {
namespace Bag = PackageDataManager;
using namespace engine;
namespace {

// What the bag's buttons say, by the kind of thing. A single one stands in the middle.
struct Buttons {
  int kind;
  // With one button the second text is "" and not null, because showButtons reads its first
  // character.
  const char *first, *second;
};
// Each kind listed here needs its case in btn_tmp_handler; without one its button would make a
// sound and do nothing.
constexpr Buttons kButtons[] = {
    {Bag::TYPE_MAT_GEM, "镶嵌", "合成"},
    {Bag::TYPE_MAT_SOUL, "强化", "器魂"},
    {Bag::TYPE_MAT_EAT, "使用", ""},
    {Bag::TYPE_MAT_MEDICINE, "使用", ""},
    {Bag::TYPE_MAT_TREASUREMAP, "寻宝", ""},
    {Bag::TYPE_MAT_FRAG, "合成地图", ""},
    {Bag::TYPE_MAT_KONGFUMAP_PART, "合成秘籍", ""},
    {Bag::TYPE_MAT_KONGFUMAP, "修炼秘籍", ""},
};

// Null for a kind without a row, and showButtons then leaves the whole row hidden.
const Buttons* buttonsOf(const ItemId& id) {
  for (const Buttons& row : kButtons)
    if (row.kind == id.kind()) return &row;
  return nullptr;
}

}  // namespace

DetailMatInfo::DetailMatInfo(const ScreenArguments& arguments)
    : DetailMatInfo(Settings{.id = arguments["id"].text(),
                             .isPackage = arguments["isPackage"].truth(true),
                             .pos = posOf(arguments)}) {}

DetailMatInfo::DetailMatInfo(Settings settings)
    : DetailPopup("ui2/DetailMatInfo.csb", settings.id, settings.pos), settings_(std::move(settings)) {
  setName("DetailMatInfo");
  UIUtil::bindTouchEvent_CCBUTTON(contentnode, "buttons/btn_do", [this] { btn_do_handler(); });
  UIUtil::bindTouchEvent_CCBUTTON(contentnode, "buttons/btn_tmp1", [this] { btn_tmp_handler(1); });
  UIUtil::bindTouchEvent_CCBUTTON(contentnode, "buttons/btn_tmp2", [this] { btn_tmp_handler(2); });
  UIUtil::bindTouchEvent<Image>(contentnode, "bindlock", [this] {
    toggleLock(settings_.fromItem);
    refresh();
  });
  UIUtil::outline(UIUtil::bindWidget<Text>(contentnode, "node_level/info_levelslider").label());
  UIUtil::outline(UIUtil::bindWidget<Text>(contentnode, "buttons/btn_do/num").label());
  UIUtil::bindWidget(contentnode, "wrap_icon").add<ThingDesk>(id);
  refresh();
  showButtons();
  unroll(layOut());
}

// The notice ends in the same handler as a tap, which does nothing while btn_do is hidden.
void DetailMatInfo::onEnter() {
  Notification::addListener(*this, "doxiangqian", [this](const Value&) { btn_do_handler(); });
}

// Runs at the start and after each toggle of the lock. It does not stack the parts again, so the
// paper keeps its length.
void DetailMatInfo::refresh() {
  const auto write = [this](const char* name, const std::string& text) {
    UIUtil::setText(contentnode, name, text);
  };
  write("name", UIUtil::getNameById(id));
  UIUtil::setInLines(UIUtil::bindWidget<Text>(contentnode, "info_desc"), UIUtil::getDescById(id));
  write("node_base/info_base", UIUtil::getMatAttrDesc(id));
  // The lock is offered only for a thing she has, and not where the popup merely shows something.
  UIUtil::bindWidget(contentnode, "bindlock").setVisible(settings_.isPackage && Bag::hasItem(id));
  showLock();
  UIUtil::bindWidget(contentnode, "node_level").setVisible(id.isSoul());
  if (!id.isSoul()) return;
  UIUtil::bindWidget<LoadingBar>(contentnode, "node_level/levelslider")
      .setPercent(GameDataMgr::getSoulExpPercent(id));
  write("node_level/info_levelslider",
        std::to_string(Bag::getSoulLevel(id)) + "/" + std::to_string(GameDataMgr::getSoulMaxLevel()));
}

void DetailMatInfo::showButtons() {
  Node& row = UIUtil::bindWidget(contentnode, "buttons");
  // All three are hidden first, so each mode below has to turn on only its own.
  for (const char* name : {"btn_do", "btn_tmp1", "btn_tmp2"})
    UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(row, name), false);
  const std::string& from = settings_.from;
  if (from == kTakeGem) return confirm("卸下", GameDataMgr::getGemXQCost(id).down);
  if (from == kSetGem) return confirm("镶嵌", GameDataMgr::getGemXQCost(id).up);
  if (from == kBindSoul) return confirm("器魂", GameDataMgr::getSoulCost(id).up);
  // The price of taking a soul out changes with time, so it has a method of its own that can be
  // repeated.
  if (from == kTakeSoul) return showSoulPrice();
  // A mode that is none of the above and not the bag's gets no buttons.
  const Buttons* texts = from == kBag ? buttonsOf(id) : nullptr;
  if (!texts) return;
  Button &first = UIUtil::bindWidget<Button>(row, "btn_tmp1"),
         &second = UIUtil::bindWidget<Button>(row, "btn_tmp2");
  UIUtil::setVisible_CCBUTTON(&first, true);
  first.setText(texts->first);
  if (*texts->second) {
    UIUtil::setVisible_CCBUTTON(&second, true);
    return second.setText(texts->second);
  }
  // One button alone is made wider and moved halfway between the two places: from 100 and 220 it
  // goes to 160.
  first.setPictures("ui2/btn/btn_yello_4.png");
  first.setSize({188, first.height()});
  first.setX((first.x() + second.x()) / 2);
}

// The forge's button. Without a price only its title stands on it.
void DetailMatInfo::confirm(std::string_view title, const Reward& price) {
  Button& button = UIUtil::bindWidget<Button>(contentnode, "buttons/btn_do");
  UIUtil::setVisible_CCBUTTON(&button, true);
  // The price is kept in every mode, also when setting a gem or binding a soul, where the button
  // does not show it.
  costtype = price.id;
  costnum = price.num;
  const bool costs = settings_.from == kTakeGem || settings_.from == kTakeSoul;
  Text& name = UIUtil::bindWidget<Text>(button, "name");
  name.setText(title);
  name.setX(costs ? 68 : button.width() / 2);
  Sprite& logo = UIUtil::bindWidget<Sprite>(button, "logo_yuanbao");
  Text& num = UIUtil::bindWidget<Text>(button, "num");
  logo.setVisible(costs);
  num.setVisible(costs);
  if (!costs) return;
  logo.setPicture("icons/" + costtype.text() + ".png");
  num.setText(std::to_string(costnum));
}

// What it costs now, and how long until it costs nothing.
void DetailMatInfo::showSoulPrice() {
  const ItemId equip = Bag::getQHBindEquipId(id);
  confirm("卸下", Forge::soulPrice(equip));
  Node& row = UIUtil::bindWidget(contentnode, "buttons");
  Countdown* label = row.find<Countdown>("countdown");
  const double wait = Forge::soulWait(equip);
  if (wait <= 0) {
    // Hidden, not removed: a missing label would be made anew later and start a second timer.
    if (label) label->setVisible(false);
    return;
  }
  if (!label) {
    label = &row.add<Countdown>(20.f);
    label->setName("countdown");
    label->setColor(kGrey);
    label->setPosition(175, 52);
    // Stands in the branch that makes the label, so there is one timer however often this runs.
    every(1, [this] { showSoulPrice(); });
  }
  // A countdown still running is left alone; the call of each second would otherwise set it going
  // again.
  if (label->remaining() <= 0) label->runTo(Util::getCurTime() + wait, "免费倒计时 ");
}

// The text's length decides where the buttons stand and where the paper ends.
float DetailMatInfo::layOut() {
  constexpr float kGap = 10, kFoot = 34;
  const auto node = [this](const char* name) -> Node& { return UIUtil::bindWidget(contentnode, name); };
  Text& name = UIUtil::bindWidget<Text>(contentnode, "name");
  UIUtil::narrow(name, 240);
  float y = name.y() - 38;
  Text& worth = UIUtil::bindWidget<Text>(contentnode, "node_base/info_base");
  UIUtil::narrow(worth, 312);
  if (!worth.text().empty()) {
    node("node_base").setY(y);
    y -= 34;
  }
  if (id.isSoul()) {
    node("node_level").setY(y);
    y -= 30;
  }
  node("divider").setY(y);
  y -= 16;
  Text& text = UIUtil::bindWidget<Text>(contentnode, "info_desc");
  text.setY(y);
  y -= text.height() + kGap;
  Node& row = node("buttons");
  bool hasButtons = false;
  // The second bag button need not be asked, as it is not shown without the first.
  for (const char* button : {"btn_do", "btn_tmp1"}) hasButtons |= row.child(button)->isVisible();
  if (hasButtons) {
    // The countdown stands above the buttons and needs more room: the row takes 66 + 34 = 100 with
    // it and 72 without.
    const float above = row.child("countdown") ? 66.f : 38.f;
    row.setY(y - above);
    y -= above + 34;
  }
  return node("sheet").box().top() - y + kFoot;
}

// --- what can be done with it

void DetailMatInfo::btn_do_handler() {
  if (!UIUtil::bindWidget(contentnode, "buttons/btn_do").isVisible()) return;  // a guide presses it, too
  audio::playSound(AudioUtil::sound.at(25));
  const Weak<DetailMatInfo> self(this);
  // Asks the price again, for the wait may have ended since the last tick, and the callback should
  // find the present one in costtype and costnum.
  if (settings_.from == kTakeSoul) showSoulPrice();  // of this moment
  // Copied, because the callback may destroy the popup and with it the function being run; self
  // tells afterwards whether there is still something to close.
  const auto callback = settings_.callback;
  if (callback) callback(*this);
  if (self) closeSoftly(*this);
}

void DetailMatInfo::btn_tmp_handler(int button) {
  audio::playSound(AudioUtil::sound.at(25));
  const std::string name = UIUtil::getNameById(id);
  // The popup and the bag are left inside the function given to goToForge, not before the forge is
  // asked for.
  const auto forge = [this](int page) { goToForge(page, [this] { leaveBag(*this); }); };
  // The text is built before finish looks at the outcome, so a refused deed with nothing gained
  // must give an empty name here. Of several things gained, the first is named.
  const auto gotName = [](const Transaction::Outcome& outcome) {
    return outcome.got.empty() ? std::string() : UIUtil::getNameById(outcome.got[0].id);
  };
  switch (id.kind()) {
    case Bag::TYPE_MAT_GEM:
      return forge(button == 1 ? ForgeChoice::kGems : ForgeChoice::kCombine);
    case Bag::TYPE_MAT_SOUL:
      return forge(button == 1 ? ForgeChoice::kStrengthen : ForgeChoice::kSouls);
    case Bag::TYPE_MAT_TREASUREMAP:
      return goToTreasure();
    case Bag::TYPE_MAT_EAT:
    case Bag::TYPE_MAT_MEDICINE:
      // The deed is done while the arguments are evaluated; finish only reports it, and drops the
      // text if it was refused.
      return finish(BagDeeds::use(id), "使用了 [" + name + "]");
    case Bag::TYPE_MAT_KONGFUMAP:
      return finish(BagDeeds::study(id), "恭喜你,修炼 [" + name + "] 成功!");
    case Bag::TYPE_MAT_FRAG: {
      const auto made = BagDeeds::combine(id);
      return finish(made, "合成成功!恭喜获得一张[" + gotName(made) + "]");
    }
    case Bag::TYPE_MAT_KONGFUMAP_PART: {
      const auto made = BagDeeds::combine(id);
      return finish(made, "合成成功!恭喜获得[" + gotName(made) + "]");
    }
    default:
      return;
  }
}

// Done, told and closed; or refused, and it stays open.
void DetailMatInfo::finish(const Transaction::Outcome& outcome, const std::string& told) {
  // If something was lacking, the message names the thing shown here; otherwise it gives the
  // outcome's own reason.
  if (!outcome)
    return UIUtil::toast(outcome.lacking.empty() ? outcome.why
                                                 : "[" + UIUtil::getNameById(id) + "]的数量不够哦!");
  const Weak<DetailMatInfo> self(this);
  UIUtil::toast(told);
  // Worked out before the bag is refreshed, since id belongs to the popup, which may not outlive
  // the refresh.
  const bool isOfBook = id.kind() == Bag::TYPE_MAT_KONGFUMAP || id.kind() == Bag::TYPE_MAT_KONGFUMAP_PART;
  // Outside the bag the cast gives null, and there is no list to refresh.
  if (auto* bag = dynamic_cast<PackageItemLayer*>(parent())) bag->refresh(true);
  if (isOfBook) gameDispatcher("kongfuunlock");
  if (self) closeSoftly(*this);
}

void DetailMatInfo::goToTreasure() {
  GameDataMgr::session().treasureMap = id.text();  // chosen there
  // The popup may be gone when the fade calls this, so it is held weakly; the map's screen opens
  // either way, with the choice already in the session.
  UIUtil::transitionFade([self = Weak<DetailMatInfo>(this)] {
    if (self) leaveBag(*self);
    Screens::open("addTreasureMapLayer");
  });
}

}  // namespace game
