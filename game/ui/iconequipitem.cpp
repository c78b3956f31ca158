/*
 * Shows one item in a square frame, from the bag or with a number given to it, and lets the player
 * choose how many to take. setId() leads to fromHandler(), which draws an empty frame, a bag item
 * through refresh(), or the given number. setSelected() brings out the parts for choosing, which
 * makeSelector() builds on first need. A step on plus or minus just calls numCallFunc; the number
 * shown changes through setSelectNum().
 */
#include "game/ui/iconequipitem.h"

#include <algorithm>

#include "game/core/audio.h"
#include "game/player/bag.h"
#include "game/player/weapons.h"
#include "game/ui/util/placing.h"

namespace game {
namespace Bag = PackageDataManager;
using namespace engine;
namespace {

constexpr float kMiddle = SquareIcon::kSide / 2, kLow = kMiddle - 38, kBetweenSteps = 50;
constexpr const char* kElements[] = {"", "#logo_ice.png", "#logo_fire.png", "#logo_thunder.png"};

std::string times(int64_t n) { return "x" + std::to_string(n); }

}  // namespace

IconEquipItem::IconEquipItem(Settings settings) : from(settings.from), settings_(std::move(settings)) {
  onTouch([this](Widget&, Phase phase, const Touch& touch) {
    constexpr float kStill = 15;  // a finger that went further was scrolling
    if (phase == Phase::Ended && (touch.point - touch.start).length() <= kStill) clickHandler();
  });
  setId(settings_.id);
}

void IconEquipItem::setId(const ItemId& thing) {
  id = thing;
  isFull = false;
  setName(id.text());
  // An empty slot takes no touch, but one with ID_LOCK still can, so that it can be tapped.
  setTouchable(settings_.isTouch && id != ItemId(Bag::ID_EMPTYSLOT));
  setLabel(settings_.isShowName && isResultful() ? UIUtil::getNameById(id) : "");
  fromHandler();
}

void IconEquipItem::fromHandler() {
  if (!isResultful()) {
    const bool isForSale = id == ItemId(Bag::ID_LOCK);
    setSelected(false);
    setEmptyFrame();
    setCount("");
    // The same icon may have shown an item before, so what that one left behind is cleared.
    for (Mark mark : {Mark::Lock, Mark::Element, Mark::Equipped, Mark::New}) setMark(mark, false);
    setPicture(isForSale ? "ui2/mainenter/level_lock.png" : "", 0.5f);
    return;
  }
  show(id);
  if (isBag()) return refresh();
  // A single item needs no number and a negative one hides it, while 0 is shown as "x0".
  const bool hasCount = from != "ITEM_JUSTID" && !id.isEquip() && settings_.num >= 0 && settings_.num != 1;
  setCount(hasCount ? times(settings_.num) : "");
}

// Reads the item's state from the bag again and drops a selection, with the number chosen in it.
void IconEquipItem::refresh() {
  if (!isBag() || !isResultful()) return;
  isSelected = false;
  setSelected(false);
  show(id);
  setCount(stackText());
  // The clamp keeps the index within the four entries of kElements; 0 stands for no element and
  // hides the mark.
  const int element = id.isEquip() ? std::clamp(GameDataMgr::getEquipQHAttr(id), 0, 3) : 0;
  setMark(Mark::Element, element > 0, kElements[element]);
  setLocked(Bag::isLock(id));
  const bool isGrid = from == "ITEM_PACKAGE_BTN";
  setMark(Mark::Equipped, isGrid && Bag::isCurrentEquip(id));
  setMark(Mark::New, isGrid && Bag::getItemIsNew(id));
}

// How many there are; of equipment how far it was forged.
std::string IconEquipItem::stackText() const {
  // Souls are sorted out first and show nothing. Equipment shows its level from 2 on: level 3
  // gives "3级", level 1 nothing.
  if (id.isSoul()) return "";
  if (!id.isEquip()) return Bag::getItemNum(id) > 0 ? times(Bag::getItemNum(id)) : "";
  const int level = Bag::getEquipLevel(id);
  return level > 1 ? std::to_string(level) + "级" : "";
}

void IconEquipItem::setLocked(bool status) {
  isLock = status;
  setMark(Mark::Lock, status);
}

void IconEquipItem::clickHandler() {
  const Weak<IconEquipItem> self(this);
  if (settings_.callback) {
    // Copied because the callback may remove this icon, and settings_ with it, while it runs. For
    // the same reason self is checked before the mark is touched; until then the callback still
    // finds the item marked as new.
    const auto callback = settings_.callback;
    AudioUtil::press([this, &callback] { callback(*this); });
  }
  if (!self || !hasMark(Mark::New)) return;
  setMark(Mark::New, false);
  Bag::reomveNewItem(id);
}

void IconEquipItem::makeSelector() {
  if (selectNum_) return;
  const auto label = [this](Vec2 at, float anchorX) {
    Label& made = plate().add<Label>("", 22, Label::kTextFont);
    made.setZ(7);
    made.setAnchor(anchorX, 0.5f);
    made.setPosition(at);
    UIUtil::outline(made);
    return &made;
  };
  const auto step = [this](const char* name, const char* picture, float x, int delta) {
    auto& button = plate().add<ControlButton>(
        ControlButton::Settings{.background = picture, .scale = 0.9f, .outCallback = true});
    button.setName(name);
    button.setPosition(x, kLow + 3);
    button.setZ(7);
    button.onButtonPressed([this, delta] { btn_num_handler(delta, true); });
    button.onButtonRelease([this, delta] { btn_num_handler(delta, false); });
    return &button;
  };
  selectNum_ = label({kMiddle, kLow + 2}, 0.5f);
  btn_plus = step("btn_plus", "ui2/qh/ui_qianghua_jjia.png", kMiddle + 42, 1);
  btn_minus = step("btn_minus", "ui2/qh/ui_qianghua_jian.png", kMiddle - 42, -1);
  priceIcon_ = &plate().add<Sprite>();
  priceIcon_->setPosition(kMiddle - 32, kMiddle + 40);
  priceIcon_->setZ(7);
  price_ = label({kMiddle - 14, kMiddle + 41}, 0);
}

// The number and its two buttons belong to selectType 2; the price appears for any type while
// isSell is set. It starts at the price of one piece.
void IconEquipItem::setSelected(bool status) {
  const bool counts = status && selectType == 2;
  if (isBag() && isResultful()) setCount(counts ? "" : stackText());  // the chosen number stands there
  setChosen(status, counts);
  // Without this a finger still resting on a button would go on choosing for an icon that is no
  // longer selected.
  if (!status) steps_.stop();
  // An icon that was never selected has nothing to hide, so no parts are built for it.
  if (!selectNum_ && !status) return;
  makeSelector();
  for (Node* node : {(Node*)selectNum_, (Node*)btn_plus, (Node*)btn_minus}) node->setVisible(counts);
  priceIcon_->setVisible(status && isSell);
  price_->setVisible(status && isSell);
  if (status && isSell) showPrice(1);
}

// Passing null for the button leaves both as they are and just finds the place for the number. A
// number wider than 50 would run into the minus button, so it moves up by 28 while that one is
// visible.
void IconEquipItem::showStep(ControlButton* button, bool state) {
  if (button && selectType == 2 && isSelected) button->setVisible(state);
  if (!selectNum_) return;
  const bool isCovered = btn_minus->isVisible() && selectNum_->width() > kBetweenSteps;
  selectNum_->setY(isCovered ? kLow + 30 : kLow + 2);
}

void IconEquipItem::showPrice(int64_t units) {
  const Reward value = UIUtil::getItemValueById(id);
  priceIcon_->setPicture(value.id == ItemId(GameDataMgr::ID_TQ) ? "icons/91000.png" : "icons/92000.png");
  priceIcon_->setScale(0.55f);
  price_->setText(UIUtil::shortNumber(double(value.num * units)));
}

void IconEquipItem::setSelectNum(int64_t n) {
  makeSelector();
  const int64_t held = Bag::getNum(id);
  // Here isFull is set but not taken back; selectNone() and setId() clear it. With 5 held, asking
  // for 7 shows "+5" with the price of 5 and sets it, while asking for 3 shows "+3" and leaves it
  // alone.
  if (held <= n) isFull = true;
  const int64_t chosen = std::clamp<int64_t>(n, 0, held);
  selectNum_->setText("+" + std::to_string(chosen));
  showPrice(chosen);
}

void IconEquipItem::selectAll() {
  const int64_t held = Bag::getNum(id);
  // The whole stock is reported as a single step, before the display changes.
  if (settings_.numCallFunc) settings_.numCallFunc(*this, held);
  setSelectNum(held);
  isFull = true;
}

void IconEquipItem::selectNone() {
  makeSelector();
  btn_minus->setVisible(false);
  selectNum_->setVisible(false);
  // With nothing chosen, the price is that of the whole stock.
  showPrice(Bag::getNum(id));
  isFull = false;
}

// A quick tap is one step; a resting finger gives one each 0.1 s, and one more when it leaves.
void IconEquipItem::btn_num_handler(int delta, bool clicked) {
  const auto step = [this, delta] {
    // f is a copy, so the function outlives the call even if it removes this icon.
    if (const auto f = settings_.numCallFunc) f(*this, delta);
  };
  // The steps may also have been ended by setSelected(false); the release that follows must not
  // add another.
  if (!clicked && !steps_.isRunning()) return;  // the finger had left before
  steps_.stop();
  const Node& button = delta > 0 ? *btn_plus : *btn_minus;
  if (!clicked) return step();
  // The wait comes before the step, so a quick tap counts by its release alone. A finger that
  // rests for 0.35 s gives steps at about 0.1, 0.2 and 0.3 s and one on leaving, four in all.
  steps_ = run(forever(sequence(engine::delay(0.1), call([step, &button] {
                                  if (button.isVisible()) step();  // else there is nothing left to take
                                }))));
}

}  // namespace game
