// Strengthening: material is thrown onto the anvil and turned into experience of the piece on the fire.
#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/growth/forge/forgepage.h"
#include "game/player/bag.h"
#include "game/player/clothes.h"
#include "game/player/lessonmarks.h"
#include "game/player/weapons.h"
#include "game/ui/colors.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace Bag = PackageDataManager;
namespace {

constexpr double kRoll = 0.15, kHit = 0.34, kHeld = 0.5, kAgain = 0.1;
constexpr size_t kOnAnvil = 4;
constexpr Vec2 kTub{705, 165}, kFirst{386, 140}, kAnvil{457, 150};
constexpr float kBeside = 47;

// Zero or less gives an empty text, so no "+0" appears.
std::string gained(double value) { return value > 0 ? "+" + UIUtil::attrText(value) : ""; }

// The choice says which material is meant; thrown_ remembers what showHeap() last drew, and the
// difference decides what flies. Strengthening pays at once in strengthen(), while strike() shows
// the result when the hammer lands. In between the choice is already renewed and thrown_ may still
// be full.
class StrengthenPage : public ForgePage {
 public:
  using ForgePage::ForgePage;
  void init() override;
  void onEnter() override;
  void turned() override { forge.standSmith({516, 52}, "forge"); }
  void show() override;

 private:
  Node& row(const char* name) { return UIUtil::bindWidget(*info_, name); }
  void showLevel(const Forge::Growth& growth, double roll);
  void showValues(const Forge::Growth& growth);
  void showHeap();
  bool addNext();
  void btn_qh_qianghua_handler();
  void strengthen();
  void strike(double factor);
  void goOnWithLessons();

  Node *info_ = nullptr, *none_ = nullptr, *heap_ = nullptr, *banner_ = nullptr;
  ControlButton* add_ = nullptr;
  PriceRow* price_ = nullptr;
  Button* button_ = nullptr;
  std::vector<ItemId> thrown_;
  std::optional<Vec2> from_;
  Running holding_;
};

void StrengthenPage::init() {
  info_ = &UIUtil::bindWidget(area, "qianghua_info_node");
  none_ = &UIUtil::bindWidget(area, "qianghua_none_node");
  banner_ = &row("ok_qianghua");
  // A node of its own, so that clearing the heap leaves the tub alone.
  heap_ = &add<Node>();
  price_ = &addPrice(row("ybnum"), kOnIron);
  button_ = &UIUtil::bindTouchEvent_CCBUTTON(*info_, "btn_qh", [this] { btn_qh_qianghua_handler(); });

  add_ = &add<ControlButton>(
      ControlButton::Settings{.background = "ui/forge/ore-tub.png", .scale = 0.9f, .outCallback = true});
  add_->setName("btn_add");
  add_->setPosition(kTub);
  const Vec2 middle{add_->width() / 2, add_->height() / 2};
  add_->add<Sprite>("ui/forge/add-mark.png").setPosition(middle + Vec2{44, 42});
  Sprite& plate = add_->add<Sprite>("ui/forge/plate-1.png");
  plate.setSize({88, 38});
  plate.setPosition(middle - Vec2{0, 47});
  UIUtil::write(*add_, "添加", middle - Vec2{0, 48}, 22, kGold);
  add_->onButtonPressed([this] {
    // A press adds one unit at once, and the repeating starts only if that worked. It ends on
    // release, when the tub is hidden or at the first refusal, so the reason is not shown over and
    // over.
    holding_.stop();
    if (!addNext()) return;
    const Action next = call([this] {
      if (!add_->isVisible() || !addNext()) holding_.stop();
    });
    // The long delay is waited once, the short one before each repeat: holding for a second adds
    // at 0, then at about 0.6, 0.7, 0.8, 0.9 and 1.0, six units in all.
    holding_ = run(sequence(delay(kHeld), forever(sequence(delay(kAgain), next))));
  });
  add_->onButtonRelease([this] { holding_.stop(); });
}

void StrengthenPage::onEnter() {
  Notification::addListener(*this, "tianjia", [this](const Value&) { addNext(); });
  Notification::addListener(*this, "qianghua", [this](const Value&) { btn_qh_qianghua_handler(); });
}

bool StrengthenPage::addNext() {
  // The notification can arrive while another tab is open, since the page goes on listening when
  // hidden.
  if (choice().page() != ForgeChoice::kStrengthen) return false;
  const std::string why = choice().addNext();
  if (why.empty())
    audio::playSound(AudioUtil::UIEffect.at("tianjiacailiao"));
  else
    UIUtil::toast(why);
  // Tells showHeap() that the new unit comes from the tub. It is cleared right after show(),
  // otherwise units picked in the rack would fly from the tub too.
  from_ = kTub;
  forge.rack->offer();
  show();
  from_ = {};
  return why.empty();
}

void StrengthenPage::show() {
  const ItemId& id = piece();
  // Must be read before showSlip(), which may change whether the slip is visible.
  const double roll = info_->isVisible() ? kRoll : 0;  // a new slip brings its numbers along
  showSlip(*info_, *none_);
  showHeap();
  // The heap has been brought up to date by now; the other numbers need a piece.
  if (id.empty()) return add_->setVisible(false);

  const Forge::Growth growth = choice().growth();
  showName(row("icon_name"), id);
  showLevel(growth, roll);
  showValues(growth);
  const bool isReady = !choice().units().empty() && !growth.isTop();
  UIUtil::setVisible_CCBUTTON(button_, isReady);
  row("Text_26_Copy").setVisible(isReady);
  price_->setPrice(isReady ? Forge::strengthenCost(id, choice().units()) : Reward{});
  UIUtil::narrow(*price_, 120);
  // The tub is for equipment only and goes away once the chosen material fills the piece or it has
  // reached the top.
  add_->setVisible(id.isEquip() && !growth.isTop() && !growth.isFull());
  // A finger may still be down when the tub vanishes, and the repeating must not go on.
  if (!add_->isVisible()) holding_.stop();
  // Of the two notices at most one is seen: the top goes before being full.
  row("qianghua_yiman").setVisible(growth.isFull() && !growth.isTop());
  row("ui_jineng_yimanji").setVisible(growth.isTop());
}

void StrengthenPage::showLevel(const Forge::Growth& growth, double roll) {
  Node& level = row("icon_dengji");
  const auto text = [&](const char* name) -> Text& { return UIUtil::bindWidget<Text>(level, name); };
  text("info_2").setText(std::to_string(growth.level));
  Text& more = text("info_2_Copy");
  // Level 7 that would reach 9 shows "+2"; if no level is gained the text is empty.
  more.setText(growth.reached > growth.level ? "+" + std::to_string(growth.reached - growth.level) : "");
  more.setX(text("info_2").x() + text("info_2").width() + 16);
  for (const char* name :
       {"progress0", "pro_jibie", "pro_jibie_plus", "info_3", "info_3_Copy", "slash", "info_4"})
    UIUtil::bindWidget(level, name).setVisible(!growth.isTop());
  UIUtil::rollLabel(&text("info_3").label(), int64_t(growth.exp), roll);
  // Rounded up, so that a missing 0.4 shows as 1 and not as nothing left to do.
  UIUtil::rollLabel(&text("info_4").label(), int64_t(std::ceil(growth.missing)), roll);
  const auto place = [&level] {  // behind the number, however long it is
    Text &gives = UIUtil::bindWidget<Text>(level, "info_3"),
         &slash = UIUtil::bindWidget<Text>(level, "slash");
    slash.setX(gives.x() + gives.width() + 10);
    UIUtil::bindWidget(level, "info_4").setX(slash.x() + 18);
  };
  place();
  // While the numbers roll their width changes, so the slash and the second number are moved along
  // in each frame. The extra 0.05 seconds covers the last change.
  level.run(tween(roll + 0.05, [place](Node&, float) { place(); }));
  UIUtil::progressTo(&UIUtil::bindWidget<LoadingBar>(level, "pro_jibie"), roll, growth.percent);
  UIUtil::progressTo(&UIUtil::bindWidget<LoadingBar>(level, "pro_jibie_plus"), roll, growth.after);
}

void StrengthenPage::showValues(const Forge::Growth& growth) {
  const ItemId& id = piece();
  Node &attack = row("icon_gongji"), &life = row("icon_qixue"), &effect = row("icon_xiaoguo");
  attack.setVisible(id.kind() == Bag::TYPE_WEAPON);
  life.setVisible(id.kind() == Bag::TYPE_CLOTHE);
  effect.setVisible(id.kind() == Bag::TYPE_DECOR || id.isSoul());
  // The gain stands behind the value, whatever its length.
  const auto show = [](Node& at, const char* value, double has, const char* gain, double more) {
    Text& number = UIUtil::bindWidget<Text>(at, value);
    Text& plus = UIUtil::bindWidget<Text>(at, gain);
    number.setText(UIUtil::attrText(has));
    plus.setText(gained(more));
    // A value that ends at 684 puts the gain at 700, which leaves it 68 up to the edge at 768.
    plus.setX(number.x() + number.width() + 16);
    UIUtil::narrow(plus, 768 - plus.x());
  };
  show(attack, "info_2", GameDataMgr::getWeaponDamage(id), "info_3", growth.attack);
  show(life, "info_2", GameDataMgr::getClothesQX(id), "info_3", growth.life);
  show(life, "info_5", GameDataMgr::getClothesGD(id), "info_6", growth.defence);
  UIUtil::setText(effect, "info_2", id.isSoul() ? soulText(id) : UIUtil::getEquipBuffDesc(id));
}

// What is new flies onto the anvil; of many only the first lie there, with their number beside them.
void StrengthenPage::showHeap() {
  const std::vector<ItemId>& units = choice().units();
  // True if the units shown before are the beginning of the new list. After A, B the list A, B, C
  // lets C alone fly; A, C clears the heap and lays it out again without flight. The sizes are
  // compared first because std::equal reads as many units as thrown_ has.
  const bool isMore =
      units.size() >= thrown_.size() && std::equal(thrown_.begin(), thrown_.end(), units.begin());
  if (!isMore) {
    heap_->removeChildren();
    thrown_.clear();
  }
  // Starts behind what already lies there; with four or more drawn before, nothing is added. The
  // places are 386, 433, 480 and 527.
  for (size_t i = thrown_.size(); i < std::min(units.size(), kOnAnvil); ++i) {
    Sprite& piece = heap_->add<Sprite>(UIUtil::getPackageItemIconById(units[i]));
    const Vec2 to = kFirst + Vec2{kBeside * float(i), 0};
    const Vec2 from = from_.value_or(forge.rack->getItemPos(units[i]));
    piece.setScale(0.7f);
    if (!isMore) {
      piece.setPosition(to);
      continue;
    }
    piece.setPosition(from);
    piece.run(sequence(together(jumpBy(0.3, to - from, 110, 1), rotateBy(0.3, 360), scaleTo(0.3, 0.7f)),
                       jumpBy(0.12, {}, 8, 1)));
  }
  // Keeps the whole list, not just the four that are seen, so that a change further back is
  // noticed too.
  thrown_ = units;
  UIUtil::setText(*info_, "info_cailiao", units.empty() ? "" : "(" + std::to_string(units.size()) + ")");
  const size_t shown = std::min(units.size(), kOnAnvil);
  // With three shown the number stands at 386 + 141 - 4 = 523; from four on it stays at 570.
  UIUtil::bindWidget(*info_, "info_cailiao").setX(kFirst.x + kBeside * float(shown) - 4);  // beside the last
}

void StrengthenPage::btn_qh_qianghua_handler() {
  if (choice().page() != ForgeChoice::kStrengthen) return;
  if (choice().units().empty() && !thrown_.empty()) return;  // the hammer is still on its way
  // A piece at the top goes straight to strengthen(), without a question about costly material
  // first.
  if (choice().growth().isTop() || !Forge::holdsTreasure(choice().units())) return strengthen();
  UIUtil::ask(
      {.content = "材料包含五阶以上装备,确定强化?", .surefunc = guarded(*this, [this] { strengthen(); })},
      &forge);
}

void StrengthenPage::strengthen() {
  const Forge::Strengthened outcome = Forge::strengthen(piece(), choice().units());
  if (!isDone(outcome)) return;
  choice().refresh();  // a second tap must not use up as much again
  audio::playSound(AudioUtil::UIEffect.at("qainghua"));
  strike(outcome.factor);
  goOnWithLessons();
}

void StrengthenPage::strike(double factor) {
  forge.smith->setAnimation("strike", false);
  forge.smith->queueAnimation("forge", true);
  // The bag has changed already; only the picture waits for the hammer.
  after(kHit, [this, factor] {
    effect("EquipAdvanceEffect", kAnvil);
    forge.furnace->flare();
    // Within those 0.34 seconds a change of tab may have emptied the fire, and nothing must be put
    // back on it then.
    if (forge.furnace->taken() == piece()) forge.furnace->take(piece());  // a grown soul looks different
    UIUtil::setText(*banner_, "info_1", numberText(factor) + "倍经验");
    // A second strike may come while the banner is still up. Without the reset to 310 it would
    // climb 20 higher each time. One showing lasts 1.7 seconds.
    banner_->stopActions();
    banner_->setOpacity(0);
    banner_->setY(310);
    banner_->run(sequence(together(fadeIn(0.2), moveBy(0.2, {0, 20})), delay(1), fadeOut(0.5)));
    forge.rack->refresh();  // the choice was renewed when it was paid: what has been added since stays
    // Goes through the layer, because another page may be open by now.
    forge.updateLeftArea();
  });
}

void StrengthenPage::goOnWithLessons() {
  // Outside a lesson, or once its end mark is set, nothing follows the strike.
  if (!forge.teaches() || GameDataMgr::getGuide(2004)) return;
  UIUtil::addSwallowTouchLater();  // who taps on meanwhile doesn't leave the lesson
  after(1, [] {
    UIUtil::hideSwallowTouchLater();
    // The first one ends in the hub: by then the forge is gone.
    UIUtil::showGuide(2003, [] { UIUtil::showGuide(2004); });
  });
}

}  // namespace

New<ForgePage> makeStrengthenPage(StrengthAllLayer& forge, Node& area) {
  return Node::make<StrengthenPage>(forge, area);
}

}  // namespace game
