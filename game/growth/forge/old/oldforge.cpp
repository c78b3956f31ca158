/*
 * Holds the five pages of the older forge layout and the screen that makes them. Each page's
 * show() draws the current piece and choice afresh, and its handlers make the change through
 * Forge. After a success they go to finish(), which refreshes the forge and opens the result, or
 * just refresh when a gem or soul was taken out. Gems and souls need two steps: a socket or slot
 * is chosen first, then picked() offers what was picked for it.
 */
#include "game/growth/forge/old/oldforge.h"

#include <cmath>

#include "game/core/audio.h"
#include "game/growth/bag/detailmatinfo.h"
#include "game/growth/forge/dlgdighole.h"
#include "game/growth/forge/dlgstrengthend.h"
#include "game/growth/forge/forgepage.h"
#include "game/growth/forge/old/dlgrandomexp.h"
#include "game/player/bag.h"
#include "game/player/forge.h"
#include "game/player/lessonmarks.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace Bag = PackageDataManager;
namespace {

constexpr const char* kNothing = "攻击 +0    暴击 +0";

// What these pages have in common.
class OldPage : public ForgePage {
 public:
  using ForgePage::ForgePage;

 protected:
  Text& text(std::string_view name) { return UIUtil::bindWidget<Text>(area, name); }
  LoadingBar& bar(std::string_view name) { return UIUtil::bindWidget<LoadingBar>(area, name); }
  void showGrade() {
    const bool has = piece().isEquip();
    // Grade points as a share of the most for this piece: 30 of 120 gives 25. The factor 100.0
    // keeps the division from being cut to whole numbers, and without equipment the bar is empty.
    bar("pro_pinjie").setPercent(has ? 100.0 * Bag::getPJ(piece()) / GameDataMgr::getEquipMaxPJ(piece()) : 0);
    text("infoattr").setText(has ? UIUtil::getEquipAttrDesc(piece()) : kNothing);
    UIUtil::narrow(text("infoattr"), 270);
  }
  // It is done and saved: shown, told, and the page is known from now on.
  void finish(DlgStrengthEnd::Settings result) {
    GameDataMgr::setGuide(choice().page() + 1);
    const int type = choice().page();
    result.type = type;
    forge.refresh(type == ForgeChoice::kCombine);
    // Opened after the refresh, so the page beneath already shows the new state when the result is
    // closed.
    openAbove(forge, Node::make<DlgStrengthEnd>(std::move(result)));
  }
};

// Feeds the chosen units to a piece. The plain gain is booked first and the hammer only decides on
// the extra, so the dialog's callback has nothing left to charge.
class OldStrengthen : public OldPage {
 public:
  using OldPage::OldPage;
  void init() override {
    price_ = &addPrice(UIUtil::bindWidget(area, "ybnum"), kOnIron);
    strengthen_ = &UIUtil::bindTouchEvent_CCBUTTON(area, "btn_qh", [this] { btn_qh_qianghua_handler(); });
    fill_ = &UIUtil::bindTouchEvent_CCBUTTON(area, "btn_yijian", [this] { btn_yijian_handler(); });
  }
  void turned() override { forge.standSmith({516, 52}, "forge"); }

  void show() override {
    const ItemId& id = piece();
    const Forge::Growth growth = choice().growth();
    const bool has = !id.empty();
    text("info_cailiao")
        .setText("已选材料  " + std::to_string(choice().units().size()) + "/" +
                 std::to_string(GameDataMgr::getQHSelectCountMax()));
    UIUtil::rollLabel(&text("num_alladd").label(), int64_t(growth.exp), 0.15);
    // Without units this is the piece as it stands, so the bar and the missing amount show the
    // present level, while the level text above them comes from the choice's own growth.
    const double open = Forge::growth(id, {}).missing;  // of the present level
    // Rounded up so that the number shown is enough: 12.2 missing reads as 13.
    UIUtil::rollLabel(&text("num_upneed").label(), int64_t(std::ceil(has ? open : 0)), 0.15);
    text("num_jibie").setText(has ? std::to_string(growth.level) + "/" + std::to_string(growth.top) : "0/0");
    bar("pro_jibie").setPercent(has ? Forge::growth(id, {}).percent : 0);
    showGrade();
    // These parts tell of the grade, which is hidden for a soul.
    for (const char* name : {"txtpj", "back_pinjie", "pro_pinjie", "infoattr"})
      UIUtil::bindWidget(area, name).setVisible(!id.isSoul());
    // A soul shows no price at all, a piece that of its level, and an empty place a plain 0.
    price_->setPrice(id.isSoul() ? Reward{} : has ? Forge::levelCost(id) : Reward{GameDataMgr::ID_TQ, 0});
    for (Button* button : {strengthen_, fill_}) UIUtil::setEnabled_CCBUTTON(button, has);
  }

 private:
  void btn_yijian_handler() {
    // A reason doesn't end the handler: rack and page are brought up to date either way.
    if (const std::string why = choice().fillUp(); !why.empty()) UIUtil::toast(why);
    forge.rack->offer();
    show();
  }

  // The price, the material and the plain experience are settled before the hammer runs; a hit adds as much
  // again.
  void btn_qh_qianghua_handler() {
    const ItemId id = piece();
    // Worked out before the units are eaten, and kept with the id for the callback, which comes
    // only after the refresh below may have changed the choice.
    const double exp = Forge::eatenExp(choice().units());
    if (!isDone(Forge::strengthenPlainly(id, choice().units()))) return;
    openAbove(forge, Node::make<DlgRandomExp>(DlgRandomExp::Settings{
                         .callback = guarded(*this, [this, id, exp](int times) {
                           // Adds the difference of the rounded sums, so that both parts together
                           // make floor(2 * exp): with 10.6 it is 21 - 10 = 11, where doubling the
                           // rounded 10 would lose one.
                           if (times == 2) Forge::doubleExp(id, std::floor(2 * exp) - std::floor(exp));
                           finish({.id = id});
                         })}));
    // The units are already spent, so the page is refreshed at once under the dialog; finish()
    // does it again when the hammer has decided.
    forge.refresh();
  }

  PriceRow* price_ = nullptr;
  Button *strengthen_ = nullptr, *fill_ = nullptr;
};

// Raises the grade of a piece that has reached its highest level; until then neither materials nor
// a price are shown.
class OldAdvance : public OldPage {
 public:
  using OldPage::OldPage;
  void init() override {
    price_ = &addPrice(UIUtil::bindWidget(area, "ybnum"), kOnIron);
    UIUtil::bindTouchEvent_CCBUTTON(area, "btn_qh", [this] { btn_jinjie_handler(); });
  }
  void turned() override { forge.standSmith({746, 36}, "forge"); }

  void show() override {
    showGrade();
    const bool isTop = !piece().empty() && GameDataMgr::isEquipLvMax(piece());
    const Rewards needs = isTop ? GameDataMgr::getJJMatById(piece()) : Rewards{};
    // The layout has three pots; those beyond the list of needs are hidden, which is all three
    // when the piece isn't at its top level.
    for (size_t i = 0; i < 3; ++i) {
      Node& pot = UIUtil::bindWidget(area, "jjneed_" + std::to_string(i + 1));
      pot.setVisible(i < needs.size());
      if (i < needs.size()) showNeed(pot, needs[i], true);
    }
    // A piece at the highest grade has nothing to pay for, so its price stays at 0 even though its
    // level is full.
    const bool canRise = isTop && !GameDataMgr::isEquipPjMax(piece());
    price_->setPrice(canRise ? Forge::advanceCost(piece()) : Reward{GameDataMgr::ID_TQ, 0});
  }

 private:
  void btn_jinjie_handler() {
    const ItemId id = piece();
    const Transaction::Outcome outcome = Forge::advance(id, false);
    // A lack of material comes back without words but with the id of what is lacking, so it gets
    // its own toast here; the other outcomes go to isDone().
    if (!outcome && outcome.why.empty() && Bag::isValidId(outcome.lacking))
      return UIUtil::toast("所需要的进阶材料数量不足哦!");
    if (isDone(outcome)) finish({.id = id});
  }

  PriceRow* price_ = nullptr;
};

class OldGems : public OldPage {
 public:
  using OldPage::OldPage;
  void init() override {
    for (int i = 1; i <= 3; ++i)
      UIUtil::bindTouchEvent(area, "xqtouch" + std::to_string(i), [this, i] { xqtouch_handler(i); });
  }
  void turned() override { forge.standSmith({}, nullptr); }

  void show() override {
    const std::vector<int64_t> sockets = Bag::getXQData(piece());
    // Without a piece all three places stand there as undrilled ones; with one, as many as it has
    // data for, up to three.
    const int count = piece().empty() ? 3 : std::min<int>(int(sockets.size()), 3);
    const std::vector<float> places = UIUtil::layoutPos(count, 628, 118);
    std::vector<ItemId> gems;
    for (int i = 0; i < 3; ++i) {
      Node& touch = UIUtil::bindWidget(area, "xqtouch" + std::to_string(i + 1));
      touch.setVisible(i < count);
      if (i >= count) continue;
      const int64_t state = size_t(i) < sockets.size() ? sockets[size_t(i)] : -1;
      touch.setX(places[size_t(i)]);
      touch.stopActions();
      // The swelling may have been stopped halfway, so the size is set back before the chosen
      // socket starts again.
      touch.setScale(1);
      if (choice().socket() == i + 1) touch.run(forever(sequence(scaleTo(0.4, 1.15f), scaleTo(0.4, 1))));
      UIUtil::setText(touch, "tip", state < 0 ? "未打孔" : state == 0 ? "镶嵌" : "");
      Sprite& icon = UIUtil::bindWidget<Sprite>(touch, "icon");
      icon.setVisible(state > 0);
      if (state <= 0) continue;
      icon.setPicture(UIUtil::getPackageItemIconById(ItemId(state)));
      // Only filled sockets get here, and their gems together give the text of the combined
      // attributes.
      gems.emplace_back(state);
    }
    text("attrinfo").setText(gems.empty() ? "无任何宝石属性加成" : UIUtil::getGemCombineAttrDesc(gems));
  }

  void picked() override {
    const ItemId gem = choice().picked();
    openDetail(gem, DetailMatInfo::kSetGem, [this, gem] {
      // Piece and socket are read when the button is pressed, while the gem is the one that was
      // shown.
      const ItemId id = piece();
      if (isDone(Forge::inlay(id, choice().socket(), gem)))
        finish({.id = id, .info = UIUtil::getMatAttrDesc(gem)});
    });
  }

 private:
  void xqtouch_handler(int socket) {
    if (piece().empty()) return UIUtil::toast("还未选择可镶嵌的装备!");
    const ItemId id = piece();
    const std::vector<int64_t> sockets = Bag::getXQData(id);
    // A socket without an entry counts as undrilled here, so anything below 0 leads to the
    // drilling dialog, anything above 0 to the gem's detail, and 0 chooses the socket.
    const int64_t state = size_t(socket) <= sockets.size() ? sockets[size_t(socket - 1)] : -1;
    if (state < 0) {
      forge.addChild(Node::make<DlgDighole>(DlgDighole::Settings{.id = id, .index = socket}), kPopup);
      return;
    }
    if (state > 0) {
      return openDetail(ItemId(state), DetailMatInfo::kTakeGem, [this, id, socket] {
        if (!isDone(Forge::takeGem(id, socket, false))) return;
        GameDataMgr::setGuide(4);
        forge.refresh();
      });
    }
    if (const std::string why = choice().chooseSocket(socket); !why.empty()) return UIUtil::toast(why);
    forge.rack->offer();
    show();
  }
};

// A piece has one slot for a soul. The slot is chosen like a socket, and the furnace shows the
// beast of the soul already in it.
class OldSouls : public OldPage {
 public:
  using OldPage::OldPage;
  void init() override {
    UIUtil::bindTouchEvent(area, "touch1", [this] { qhtouch_handler(); });
  }
  void turned() override { forge.standSmith({}, nullptr); }

  void show() override {
    // isSoul() decides below whether the slot is filled, so an empty id or one of another kind
    // shows as a blank slot.
    const ItemId soul = piece().empty() ? ItemId() : Bag::getQHData(piece());
    Node& touch = UIUtil::bindWidget(area, "touch1");
    touch.stopActions();
    touch.setScale(1);
    if (choice().isSlotChosen()) touch.run(forever(sequence(scaleTo(0.4, 1.15f), scaleTo(0.4, 1))));
    Sprite& icon = UIUtil::bindWidget<Sprite>(touch, "icon");
    icon.setPicture(soul.isSoul() ? UIUtil::getPackageItemIconById(soul) : "ui2/blankhold.png");
    UIUtil::bindWidget(touch, "tip").setVisible(!soul.isSoul());
    text("attrinfo").setText(soul.isSoul() ? UIUtil::getSoulAttrDesc(soul) : "无器魂属性加成");
    // Shown as bound, because this soul already sits in the piece; 0 clears the beast left by the
    // piece before.
    forge.furnace->showSpirit(soul.isSoul() ? GameDataMgr::getAttrIndexByQHID(soul) : 0, true);
  }

  void picked() override {
    const ItemId soul = choice().picked();
    // The soul is copied for the button in the detail, as the choice may have moved on by then.
    openDetail(soul, DetailMatInfo::kBindSoul, [this, soul] {
      const ItemId id = piece();
      if (isDone(Forge::bindSoul(id, soul))) finish({.id = id, .subId = soul});
    });
  }

 private:
  void qhtouch_handler() {
    const ItemId id = piece();
    const ItemId soul = id.empty() ? ItemId() : Bag::getQHData(id);
    // A filled slot shows its soul with the offer to take it out. An empty slot, or no piece at
    // all, goes on to chooseSlot(), which gives the reason if it refuses.
    if (soul.isSoul())
      return openDetail(soul, DetailMatInfo::kTakeSoul, [this, id] {
        if (!isDone(Forge::takeSoul(id))) return;
        GameDataMgr::setGuide(5);
        forge.refresh();
      });
    if (const std::string why = choice().chooseSlot(); !why.empty()) return UIUtil::toast(why);
    forge.rack->offer();
    show();
  }
};

// Turns several gems of one kind into the next. There is no picking here: the piece itself is the
// gem.
class OldCombine : public OldPage {
 public:
  using OldPage::OldPage;
  void init() override {
    price_ = &addPrice(UIUtil::bindWidget(area, "ybnum"), kOnIron, 23);
    UIUtil::bindTouchEvent_CCBUTTON(area, "btn_qh", [this] { btn_hecheng_handler(); });
  }
  void turned() override { forge.standSmith({}, nullptr); }

  void show() override {
    const ItemId& gem = piece();
    const int64_t held = gem.empty() ? 0 : Bag::getNum(gem);
    for (int i = 1; i <= GameDataMgr::getGemNeedCountCfg(); ++i) {
      Node& slot = UIUtil::bindWidget(area, "bshc" + std::to_string(i));
      Sprite& icon = UIUtil::bindWidget<Sprite>(slot, "icon");
      // One slot for each gem needed, filled as far as the bag reaches: if 3 are needed and 2
      // held, the first two show the gem and the third its text.
      icon.setVisible(i <= held);
      if (i <= held) icon.setPicture(UIUtil::getPackageItemIconById(gem));
      UIUtil::bindWidget(slot, "txt").setVisible(i > held);
    }
    Node& next = UIUtil::bindWidget(area, "iconnext");
    // show() adds a new icon each time, so the one before has to go.
    next.removeChildren();
    if (!gem.empty()) next.addChild(UIUtil::createIconItem(GameDataMgr::getGemNextId(gem)));
    // Given without a starting point, so the gem lies there at once instead of flying in; an empty
    // id clears the fire.
    forge.furnace->take(gem);
    price_->setPrice(gem.empty() ? Reward{GameDataMgr::ID_TQ, 0} : GameDataMgr::getGemCombineCost(gem));
  }

 private:
  void btn_hecheng_handler() {
    // Looked up before combining, since the gems are used up by it and the refresh may change the
    // piece; the result has to name the new gem.
    const ItemId next = GameDataMgr::getGemNextId(piece());
    if (isDone(Forge::combine(piece()))) finish({.id = next});
  }

  PriceRow* price_ = nullptr;
};

}  // namespace

OldForge::OldForge(const ScreenArguments& arguments)
    : StrengthAllLayer(arguments, "ui2/StrengthAll_orig.csb") {
  // The same limit that OldStrengthen shows after the slash, so the count can't promise more than
  // the choice takes.
  choice.setMostUnits(GameDataMgr::getQHSelectCountMax());
}

New<ForgePage> OldForge::makePage(int index, Node& area) {
  switch (index) {
    case ForgeChoice::kStrengthen:
      return Node::make<OldStrengthen>(*this, area);
    case ForgeChoice::kAdvance:
      return Node::make<OldAdvance>(*this, area);
    case ForgeChoice::kGems:
      return Node::make<OldGems>(*this, area);
    case ForgeChoice::kSouls:
      return Node::make<OldSouls>(*this, area);
    // kCombine has no case of its own: any index not named above gets this page.
    default:
      return Node::make<OldCombine>(*this, area);
  }
}

}  // namespace game
