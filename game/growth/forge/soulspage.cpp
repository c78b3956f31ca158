// Souls: a weapon or clothes hold one. It comes off free of charge after a while, or at once for money.
#include "game/core/audio.h"
#include "game/core/gametime.h"
#include "game/core/nodeeffects.h"
#include "game/growth/forge/forgepage.h"
#include "game/player/bag.h"
#include "game/player/currency.h"
#include "game/player/forge.h"
#include "game/ui/colors.h"
#include "game/ui/countdown.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace Bag = PackageDataManager;
namespace {

constexpr int kPulse = 1;
constexpr float kEye = 0.9f;

// Everything on the slip comes from show(), which reads the piece, the soul it holds and the
// rack's choice anew. The handlers change nothing on the slip by themselves: they alter the choice
// or the bag and then have it drawn again, through show() or forge.refresh(). The pointers are
// null until init() has bound them.
class SoulsPage : public ForgePage {
 public:
  using ForgePage::ForgePage;
  void init() override;
  // A null animation hides the smith, and the position is then not used.
  void turned() override { forge.standSmith({}, nullptr); }
  void show() override;

 private:
  Node& row(const char* name) { return UIUtil::bindWidget(*info_, name); }
  Text& text(const char* name) { return UIUtil::bindWidget<Text>(*info_, name); }
  void showSlot(const ItemId& soul, bool isBound);
  void showSoul(const ItemId& soul, bool isBound);
  void showWait(bool isBound);
  void touch_handler();
  void bind();
  bool hasRoom();
  void takeFree();
  void takeAtOnce();
  void take();

  Node *info_ = nullptr, *none_ = nullptr;
  Button *bind_ = nullptr, *free_ = nullptr, *atOnce_ = nullptr;
  Countdown* wait_ = nullptr;
  PriceRow* price_ = nullptr;
  engine::Timer falling_;
};

void SoulsPage::init() {
  info_ = &UIUtil::bindWidget(area, "qihun_info_node");
  none_ = &UIUtil::bindWidget(area, "qihun_none_node");
  bind_ = &UIUtil::bindTouchEvent_CCBUTTON(*info_, "btn_qihun", [this] { bind(); });
  free_ = &UIUtil::bindTouchEvent_CCBUTTON(*info_, "btn_xiexia", [this] { takeFree(); });
  atOnce_ = &UIUtil::bindTouchEvent_CCBUTTON(*info_, "btn_mashangxiexia", [this] { takeAtOnce(); });
  UIUtil::bindTouchEvent(*info_, "touch1", [this] { touch_handler(); });
  wait_ = &row("btn_xiexia_time").add<Countdown>(22.f);
  wait_->setColor(kGrey);
  price_ = &row("btn_mashangxiexia_price").add<PriceRow>(Reward{}, 24.f);
}

void SoulsPage::show() {
  const ItemId& id = piece();
  showSlip(*info_, *none_);
  // A soul the piece already holds goes before one picked in the rack. An empty id is not looked
  // up in the bag.
  const ItemId held = id.empty() ? ItemId() : Bag::getQHData(id);
  const bool isBound = held.isSoul();
  const ItemId soul = isBound ? held : choice().picked();
  forge.furnace->showSpirit(soul.isSoul() ? GameDataMgr::getAttrIndexByQHID(soul) : 0, isBound);
  // Without a piece the rest of the slip is left as it was, but showWait() must still run: it
  // stops the countdown and the price timer of the piece before.
  if (id.empty()) return showWait(false);
  // Nothing frightens the cat like a beast that has not been bound yet.
  UIUtil::bindWidget<Sprite>(area, "cat")
      .setPicture(soul.isSoul() && !isBound ? "ui/forge/cat-arched.png" : "ui/forge/cat-awake.png");
  showSlot(soul, isBound);
  showSoul(soul, isBound);
  showWait(isBound);
}

void SoulsPage::showSlot(const ItemId& soul, bool isBound) {
  Sprite& icon = UIUtil::bindWidget<Sprite>(*info_, "icon");
  icon.setVisible(soul.isSoul());
  if (soul.isSoul()) icon.setPicture(UIUtil::getPackageItemIconById(soul));
  row("tip").setVisible(!soul.isSoul());
  Node& eye = row("eye");
  // show() runs again on each choice. Without stopping the old pulse and setting the scale back,
  // pulses would pile up and a broken one would leave the eye at a chance size. It swells from 0.9
  // to 1.035 and back.
  eye.stopActions(kPulse);
  eye.setScale(kEye);
  if (!isBound && choice().isSlotChosen())
    eye.run(Util::toAndFro(scaleTo(0.4, kEye * 1.15f), scaleTo(0.4, kEye)), kPulse);
}

// The slip tells of the piece; while a soul is being chosen, of that.
void SoulsPage::showSoul(const ItemId& soul, bool isBound) {
  // There are three cases: a soul picked but not bound (offered), a soul bound, and no soul. The
  // piece's own name and attributes give way only in the first.
  const bool isOffered = soul.isSoul() && !isBound;
  Node& main = row("qihun_main_info_frame");
  main.setVisible(!isOffered);
  showName(UIUtil::bindWidget(main, "name_node"), piece());
  showAttribute(UIUtil::bindWidget(main, "atrr_node_1"), piece());
  row("hint").setVisible(!soul.isSoul());
  for (const char* name : {"soul_icon", "qihun_name", "attrinfo"}) row(name).setVisible(soul.isSoul());
  for (const char* name : {"level", "desc"}) row(name).setVisible(isOffered);
  UIUtil::setVisible_CCBUTTON(bind_, isOffered);
  if (!soul.isSoul()) return;
  // Offered, the icon stands at 572 and the name at 588; bound, they stand at 466 and 482, below
  // the piece's name.
  const float up = isOffered ? 106 : 0;  // it takes the place of the piece's name
  UIUtil::bindWidget<Sprite>(*info_, "soul_icon").setPicture(UIUtil::getPackageItemIconById(soul));
  row("soul_icon").setY(466 + up);
  text("qihun_name").setText(UIUtil::getSoulFullName(soul));
  row("qihun_name").setY(482 + up);
  UIUtil::narrow(text("qihun_name"), 205);
  text("level").setText("等级 " + std::to_string(Bag::getSoulLevel(soul)) + "/" +
                        std::to_string(GameDataMgr::getSoulMaxLevel()));
  row("level").setY(556);
  text("attrinfo").setText(soulText(soul));
  row("attrinfo").setPosition(isOffered ? Vec2{495, 500} : Vec2{562, 450});
  text("desc").setText(UIUtil::getDescById(soul));
  row("desc").setY(458);
}

// Without a bound soul both buttons are hidden. While the wait lasts, the free one is greyed and
// moves to 559 to make room for the paid one; afterwards it stands alone at 628.
void SoulsPage::showWait(bool isBound) {
  // Both timers belong to the piece shown before, so they end first, whatever comes next.
  wait_->stop();
  falling_.stop();
  const double left = isBound ? Forge::soulWait(piece()) : 0;
  const bool waits = left > 0;
  UIUtil::setVisible_CCBUTTON(free_, isBound);
  UIUtil::setEnabled_CCBUTTON(free_, !waits);
  UIUtil::setVisible_CCBUTTON(atOnce_, waits);
  free_->setX(waits ? 559 : 628);
  wait_->setVisible(waits);
  price_->setPrice(waits ? Forge::soulPrice(piece()) : Reward{});
  if (!waits) return;
  // The page lives on while another tab is open. Drawing it then would change the furnace that all
  // pages share, hence the check.
  wait_->runTo(Util::getCurTime() + left, "", [this] {
    if (choice().page() == ForgeChoice::kSouls) show();
  });
  // The price depends on the moment, so it is asked for again each second until the next
  // showWait().
  falling_ = every(1, [this] { price_->setPrice(Forge::soulPrice(piece())); });
}

void SoulsPage::touch_handler() {
  audio::playSound(AudioUtil::UIEffect.at("btn_click"));
  // An empty answer means the slot is chosen; otherwise it is the reason to show. After success
  // show() sets the eye pulsing.
  if (const std::string why = choice().chooseSlot(); !why.empty()) return UIUtil::toast(why);
  forge.rack->offer();
  show();
}

void SoulsPage::bind() {
  const ItemId soul = choice().picked();
  if (!choice().isSlotChosen() || !soul.isSoul()) return UIUtil::toast("你还没有选择器魂的槽位哦!");
  // Sound, flare and redrawing come only after success. The refresh stands last and lets show()
  // find the soul bound.
  if (!isDone(Forge::bindSoul(piece(), soul))) return;
  audio::playSound(AudioUtil::UIEffect.at("qihun"));
  effect("EquipAdvanceEffect", forge.furnace->toWorld({}));
  forge.furnace->pulse();
  forge.refresh();
}

bool SoulsPage::hasRoom() {
  // The soul needs one free place: with room for 100, a bag of 99 passes and one of 100 does not.
  if (Bag::getCount() + 1 <= Bag::getMax()) return true;
  UIUtil::toast("背包空间不够");
  UIUtil::askUpgradePackage();
  return false;
}

void SoulsPage::takeFree() {
  // The button shows the state of the last drawing, so the wait is asked for again. If time is
  // left after all, the slip is drawn anew and nothing is taken.
  if (Forge::soulWait(piece()) > 0) return show();
  if (hasRoom()) take();
}

// The price is that of the moment of the answer: less than was asked, or nothing.
void SoulsPage::takeAtOnce() {
  // Room comes before the price, so that nobody is asked to pay for a soul that has nowhere to go.
  if (!hasRoom()) return;
  const Reward price = Forge::soulPrice(piece());
  // If the price has sunk to nothing since the slip was drawn, there is nothing to ask.
  if (price.num <= 0) return take();
  GameDataMgr::consumeMoneyResure(price.num, "是否花费" + std::to_string(price.num) + "元宝马上卸下？",
                                  guarded(*this, [this](bool) { take(); }));
}

void SoulsPage::take() {
  // The layer's refresh, not show(), because the rack must also learn of the change.
  if (isDone(Forge::takeSoul(piece()))) forge.refresh();
}

}  // namespace

New<ForgePage> makeSoulsPage(StrengthAllLayer& forge, Node& area) {
  return Node::make<SoulsPage>(forge, area);
}

}  // namespace game
