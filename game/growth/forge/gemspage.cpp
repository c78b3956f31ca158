// Sockets and gems: a weapon or clothes have up to three sockets, to be drilled, filled and emptied.
#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/growth/bag/detailmatinfo.h"
#include "game/growth/forge/dlgdighole.h"
#include "game/growth/forge/forgepage.h"
#include "game/player/bag.h"
#include "game/player/currency.h"
#include "game/player/forge.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace Bag = PackageDataManager;
namespace {

constexpr int kMost = 3;
constexpr double kFlight = 0.35;
constexpr const char* kFlash = "EquipIntensifyEffect/EquipIntensifyEffect.csb";  // glides with its socket
constexpr float kFirst = 499, kPitch = 126, kRow = 390;

// show() reads the sockets from the bag and the chosen one from the ForgeChoice each time; the
// page itself remembers only what it last laid out and the gem in flight. A press goes through
// xqtouch_handler(), which empties, drills or chooses a socket by its state. Once a socket is
// chosen, picked() shows the gem and setGem() puts it in.
class GemsPage : public ForgePage {
 public:
  using ForgePage::ForgePage;
  void init() override;
  void onEnter() override;
  void turned() override { forge.standSmith({}, nullptr); }
  void show() override;
  void picked() override;

 private:
  Node& frame(int socket) { return UIUtil::bindWidget(*info_, "xiangqian_frame_" + std::to_string(socket)); }
  // Above 0 it is the id of the gem, 0 is an open and empty socket, -1 one still to be drilled,
  // and -2 means that the piece has no such socket.
  int64_t stateOf(int socket) const;
  void fillFrame(int socket);
  void place(int sockets);
  void xqtouch_handler(int socket);
  void lookAt(int socket);
  void drill(int socket);
  void takeOut(int socket);
  void setGem(const ItemId& gem);

  Node *info_ = nullptr, *none_ = nullptr;
  std::array<PriceRow*, kMost> prices_{};
  // The piece whose sockets were laid out last; place() decides by it whether the frames glide or
  // jump.
  ItemId placed_;
  Weak<Node> flying_;  // until it arrives, its socket still offers to take a gem
};

void GemsPage::init() {
  info_ = &UIUtil::bindWidget(area, "xiangqian_info_node");
  none_ = &UIUtil::bindWidget(area, "xiangqian_none_node");
  for (int i = 1; i <= kMost; ++i) {
    Node& one = frame(i);
    // The button acts at once, while a touch on the socket itself goes through lookAt(), which
    // shows a gem before it can be taken out.
    UIUtil::bindTouchEvent_CCBUTTON(one, "btn_1", [this, i] { xqtouch_handler(i); });
    UIUtil::bindTouchEvent(one, "xqtouch", [this, i] { lookAt(i); });
    PriceRow& price = UIUtil::bindWidget(one, "info_4").add<PriceRow>(Reward{}, 22.f);
    price.setName("price");
    prices_[size_t(i - 1)] = &price;
  }
}

void GemsPage::onEnter() {
  for (const char* event : {"xqxuanzhe", "dianjidakong"})
    Notification::addListener(*this, event, [this](const Value&) {
      // The listeners stay while another page is open, so an event counts as a press on the first
      // socket only when this page is the chosen one.
      if (choice().page() == ForgeChoice::kGems) xqtouch_handler(1);
    });
}

int64_t GemsPage::stateOf(int socket) const {
  const auto sockets = Bag::getXQData(piece());
  // Sockets count from 1, the list from 0: with two entries, socket 2 reads the entry at 1 and
  // socket 3 gives -2 instead of reading past the end.
  return size_t(socket) <= sockets.size() ? sockets[size_t(socket - 1)] : -2;
}

void GemsPage::show() {
  const ItemId& id = piece();
  showSlip(*info_, *none_);
  // Forgetting the piece makes its frames jump to their places when it is laid down again, rather
  // than glide.
  if (id.empty()) return placed_ = {}, void();
  Node& main = UIUtil::bindWidget(*info_, "xiangqian_main_info_frame");
  showName(UIUtil::bindWidget(main, "name_node"), id);
  showAttribute(UIUtil::bindWidget(main, "atrr_node_1"), id);
  const bool isWeapon = id.kind() == Bag::TYPE_WEAPON;
  UIUtil::bindWidget(*info_, "blade").setVisible(isWeapon);
  UIUtil::bindWidget(*info_, "sash").setVisible(!isWeapon);
  // Capped because the layout and prices_ have room for three sockets.
  const int sockets = std::min(Bag::getDKPlaceCount(id), kMost);
  for (int i = 1; i <= kMost; ++i) {
    frame(i).setVisible(i <= sockets);
    if (i <= sockets) fillFrame(i);
  }
  place(sockets);
}

// A single socket stands near the fire until it is open; then it glides to the middle.
void GemsPage::place(int sockets) {
  // Must be compared before placed_ is overwritten in the next step.
  const bool isKnown = placed_ == piece();
  placed_ = piece();
  // Three sockets stand at 499, 625 and 751, two at 562 and 688, so both rows have their middle at
  // 625. A lone closed socket stands at 499 and moves one pitch on to 625 when open.
  const float first = sockets == 2 ? kFirst + kPitch / 2 : kFirst;
  for (int i = 1; i <= sockets; ++i) {
    const bool isOpenAlone = sockets == 1 && stateOf(1) >= 0;
    const Vec2 to{first + kPitch * float(i - 1 + isOpenAlone), kRow};
    Node& one = frame(i);
    if (one.position() == to) continue;
    // A frame still gliding is stopped and goes on from where it is, so two movements never pull
    // at it together.
    one.stopActions();
    if (isKnown)
      one.run(ease(Ease::InOut, engine::moveTo(0.3, to)));
    else
      one.setPosition(to);
  }
}

void GemsPage::fillFrame(int socket) {
  Node& one = frame(socket);
  const int64_t state = stateOf(socket);
  // The negative states become 0 here; the id is used only where hasGem holds.
  const ItemId gem(std::max<int64_t>(state, 0));
  const bool isOpen = state >= 0, hasGem = state > 0, isChosen = choice().socket() == socket;
  const auto text = [&](const char* name, const std::string& words) { UIUtil::setText(one, name, words); };
  UIUtil::bindWidget<Sprite>(one, "hole")
      .setPicture(isOpen ? "ui/forge/socket-open.png" : "ui/forge/socket-closed.png");
  Sprite& icon = UIUtil::bindWidget<Sprite>(one, "icon");
  icon.setVisible(hasGem);
  if (hasGem) icon.setPicture(UIUtil::getPackageItemIconById(gem));
  text("info_1", hasGem ? UIUtil::getNameById(gem) : isOpen ? "没有任何\n物品" : "");
  text("info_2", hasGem ? UIUtil::getMatAttrDesc(gem) : "");
  Sprite& tool = UIUtil::bindWidget<Sprite>(one, "tool");
  tool.setVisible(!isOpen);
  if (!isOpen) tool.setPicture(UIUtil::getPackageItemIconById("35002"));
  PriceRow& price = *prices_[size_t(socket - 1)];
  // Only a filled socket has a price here, that of taking its gem out, the same one that takeOut()
  // asks for.
  price.setPrice(hasGem ? GameDataMgr::getGemXQCost(gem).down : Reward{});
  UIUtil::narrow(price, 88);
  Button& button = UIUtil::bindWidget<Button>(one, "btn_1");
  button.setText(hasGem ? "卸下" : isOpen ? "镶嵌" : "打孔");
  const bool isNext = isOpen && !hasGem;  // the one thing to do is red
  button.setPictures(isNext ? "#btn-small-red.png" : "#btn-small-dark.png");
  button.title().setColor(isNext ? kCream : kGold);

  Node& gleam = UIUtil::bindWidget(one, "gleam");
  // show() runs again after each change, so the old pulse is ended first. Otherwise pulses would
  // pile up and a socket no longer chosen would go on gleaming.
  gleam.stopActions();
  gleam.setOpacity(0);
  if (isChosen) gleam.run(Util::toAndFro(fadeTo(0.4, 255), fadeTo(0.4, 110)));
}

void GemsPage::xqtouch_handler(int socket) {
  audio::playSound(AudioUtil::UIEffect.at("btn_click"));
  const int64_t state = stateOf(socket);
  if (state > 0) return takeOut(socket);
  if (state == -1) return drill(socket);
  // What remains is an open, empty socket or one that doesn't exist; chooseSocket() answers with a
  // reason if it refuses, and then nothing is redrawn.
  if (const std::string why = choice().chooseSocket(socket); !why.empty()) return UIUtil::toast(why);
  forge.rack->offer();
  show();
  if (!UIUtil::isGuideShown()) UIUtil::toast("请选择镶嵌的宝石");  // Aluo says it herself
}

// Who taps on a gem wants to see it: only its button takes it out at once.
void GemsPage::lookAt(int socket) {
  const int64_t gem = stateOf(socket);
  if (gem <= 0) return xqtouch_handler(socket);
  openDetail(ItemId(gem), DetailMatInfo::kTakeGem, [this, socket] { takeOut(socket); });
}

void GemsPage::drill(int socket) {
  // The dialog is given the piece and the socket; when it calls back, the flash plays on that
  // socket's frame and show() reads the states anew, which also sets a lone opened socket gliding
  // to the middle.
  forge.addChild(Node::make<DlgDighole>(DlgDighole::Settings{
                     .id = piece(),
                     .index = socket,
                     .callback = guarded(*this,
                                         [this](DlgDighole& dialog) {
                                           CsbLoader::playCsb(frame(dialog.index), kFlash, {.stayT = 2});
                                           show();
                                         })}),
                 kPopup);
}

void GemsPage::takeOut(int socket) {
  // setGem() has already stored the gem when the flight begins, so a press during those 0.35
  // seconds would find it in the socket and take it straight out again.
  if (flying_) return;
  // Copied, as the answer to the question below may come after another piece has been chosen.
  const ItemId id = piece();
  if (const std::string why = Forge::whyNotTakeGem(id, socket); !why.empty()) return UIUtil::toast(why);
  const auto take = [this, id, socket] {
    const Transaction::Outcome outcome = Forge::takeGem(id, socket);
    if (outcome.lacking == ItemId(GameDataMgr::ID_TQ)) return UIUtil::toast("你的铜钱不够哦!");
    if (isDone(outcome)) forge.refresh();
  };
  const Reward price = GameDataMgr::getGemXQCost(ItemId(stateOf(socket))).down;
  // Only a price in this currency, and above 0, is put to the player first; with any other,
  // takeGem() is called directly and its outcome tells whether something was lacking.
  if (price.id != ItemId(GameDataMgr::ID_YB) || price.num <= 0) return take();
  GameDataMgr::consumeMoneyResure(price.num, "是否花费" + std::to_string(price.num) + "元宝卸下",
                                  guarded(*this, [take](bool) { take(); }));
}

void GemsPage::picked() {
  // The copy keeps the gem that was shown, even if the choice changes before the button in the
  // detail is pressed.
  const ItemId gem = choice().picked();
  openDetail(gem, DetailMatInfo::kSetGem, [this, gem] { setGem(gem); });
}

void GemsPage::setGem(const ItemId& gem) {
  const int socket = choice().socket();
  // Asked before inlay() takes the gem from the bag, while its cell can still be found in the
  // rack.
  const Vec2 from = forge.rack->getItemPos(gem);
  if (!isDone(Forge::inlay(piece(), socket, gem))) return;
  audio::playSound(AudioUtil::UIEffect.at("xiangqian"));
  const Vec2 to = frame(socket).position();
  Sprite& flying = add<Sprite>(UIUtil::getPackageItemIconById(gem));
  flying_ = Weak<Node>(&flying);
  flying.setPosition(from);
  // The gem is already stored, but the refresh waits for the landing so that the socket fills at
  // that moment. removeSelf() stands last because the sequence runs on the sprite it removes.
  flying.run(sequence(together(ease(Ease::In, engine::moveTo(kFlight, to)), scaleTo(kFlight, 0.62f)),
                      call([this, to] {
                        effect("EquipIntensifyEffect", to);
                        forge.refresh();
                      }),
                      removeSelf()));
}

}  // namespace

// GemsPage is local to its source, so the forge gets it through this function as a plain
// ForgePage.
New<ForgePage> makeGemsPage(StrengthAllLayer& forge, Node& area) { return Node::make<GemsPage>(forge, area); }

}  // namespace game
