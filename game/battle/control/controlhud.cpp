// The head-up display: the player's head, bosses and partners, a stage's conditions and time, the countdown
// of a victory.
#include <algorithm>
#include <cmath>

#include "engine/base/clock.h"
#include "engine/scene/director.h"
#include "game/battle/control/bossinfo.h"
#include "game/battle/control/controllayer.h"
#include "game/battle/control/hpitem.h"
#include "game/battle/control/roleinfo.h"
#include "game/battle/control/skillnameanimation.h"
#include "game/battle/control/winconditions.h"
#include "game/core/gametime.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/online/dataeye.h"
#include "game/player/session.h"
#include "game/ui/colors.h"
#include "game/ui/rolebuffbar.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kRoleAt{64, 656}, kBuffsAt{50, -50}, kBossAt{1146, 656}, kFriendAt{75, 540};
constexpr Vec2 kMiddle{640, 360}, kConditionsAt{950, 652}, kTimeAt{640, 710};
constexpr float kBelowBoss = 60;
constexpr Rect kSkillName{375, 368, 530, 116};  // with its stroke
constexpr float kHighestName = 510;             // its middle; the goal ends above it
constexpr double kVictoryTime = 15;
constexpr double kOtherBoss = 0.5;  // seconds without a blow on the one whose life is shown

}  // namespace

void ControlLayer::addHud() {
  roleHpView = &add<RoleInfo>();
  place(*roleHpView, kRoleAt, {0, 200});
  roleHpView->add<RoleBuffBar>().setPosition(kBuffsAt);
  const auto holder = [this](Vec2 at, Vec2 away) {
    Node& made = add<Node>();
    place(made, at, away);
    return &made;
  };
  bosses_ = holder(kBossAt, {0, 400});
  friends_ = holder(kFriendAt, {0, 300});
  course_ = holder({}, {0, 300});
  moneyFrame = &holder({}, {-410, 0})->add<MoneyInfo2>();  // gone even while it is out
  moneyFrame->setPosition(-350, 456);
  moneyFrame->hide();
}

void ControlLayer::changeHp(double change) { roleHpView->changeHp(change); }
void ControlLayer::changeMp() { roleHpView->changeMp(); }
void ControlLayer::setCurHP(double life) { roleHpView->setCurHP(life); }
void ControlLayer::reset() { roleHpView->reset(); }

void ControlLayer::showSkillName(int skill) {
  Scene* scene = director().running();
  if (!scene) return;
  float middle = kSkillName.center().y;
  for (const auto& side : {enemysOfField(), friendsOfField()})
    for (const CharacterBase* fighter : side)  // above what is being said
      if (const auto words = fighter->look.words(); words && words->intersects(kSkillName))
        middle = std::max(middle, std::min(words->top() + kSkillName.height / 2, kHighestName));
  // A boss pushes the goal down into its way.
  const bool isBeside = isBossShown() && middle > kHighestName - kBelowBoss;
  scene->add<SkillNameAnimation>(skill).setPosition(isBeside ? -50 : 0, middle - kMiddle.y);
}

// --- bosses and partners

template <class T>
T* ControlLayer::viewOf(const std::vector<View<T>>& views, const CharacterBase& fighter) {
  for (const View<T>& view : views)
    if (view.of.get() == &fighter) return view.view;
  return nullptr;
}

bool ControlLayer::isBossShown() const { return bossUIView && bossUIView->isVisible(); }

void ControlLayer::showBoss(BossInfo* view) {
  const bool wasShown = isBossShown();
  for (const auto& boss : bossHpViews) boss.view->setVisible(boss.view == view);
  bossUIView = view;
  if (isBossShown() != wasShown) placeConditions();
}

void ControlLayer::initBossUIView(CharacterBase& boss, const Enemy& data) {
  if (bossUIView) bossUIView->setVisible(false);
  if (viewOf(bossHpViews, boss)) return;
  const double life = boss.stats.mMaxLife > 0 ? boss.stats.mMaxLife : data.hp;
  bossUIView = &bosses_->add<BossInfo>(data, life);
  bossUIView->setNormal(GameDataMgr::isCalcDamage());
  bossUIView->setVisible(false);  // until he is hit
  bossHpViews.push_back({boss, bossUIView});
  placeConditions();
}

void ControlLayer::updateBossHpView(CharacterBase& boss, double change) {
  BossInfo* view = viewOf(bossHpViews, boss);
  if (!view) return;
  // Of several the one whom she strikes, whatever the others do meanwhile. Where her blows meet more than
  // one, the bar stays with the first.
  const double now = engine::clock().monotonic();
  if (!isBossShown() || (change < 0 && now - bossStruck_ > kOtherBoss)) showBoss(view);
  if (change < 0 && bossUIView == view) bossStruck_ = now;
  view->updateHp(change);
}

void ControlLayer::setBossHpBarNormal(bool on) {
  if (bossUIView) bossUIView->setNormal(on);
}

void ControlLayer::removeBossHpView(CharacterBase& boss) {
  BossInfo* view = viewOf(bossHpViews, boss);
  if (!view) return;
  std::erase_if(bossHpViews, [&](const auto& entry) { return entry.view == view; });
  if (bossUIView == view) {  // who falls by the same blow isn't shown for a moment
    const auto next =
        std::ranges::find_if(bossHpViews, [](const auto& entry) { return entry.of && !entry.of->isDead(); });
    showBoss(next == bossHpViews.end() ? nullptr : next->view);
  }
  view->removeFromParent();
}

void ControlLayer::showFriend(HpItem* view) {
  for (const auto& partner : friendHpViews) partner.view->setVisible(partner.view == view);
  mFriendHpView = view;
}

void ControlLayer::initFriendHpView(CharacterBase& partner, std::string_view enemy) {
  if (viewOf(friendHpViews, partner)) return showFriend(nullptr);
  HpItem& view = friends_->add<HpItem>(enemy);
  friendHpViews.push_back({partner, &view});
  showFriend(&view);
}

void ControlLayer::updateFriendHpView(CharacterBase& partner, double change) {
  HpItem* view = viewOf(friendHpViews, partner);
  if (!view) return;
  showFriend(view);
  view->updateHp(change);
}

// --- a stage's conditions and time

void ControlLayer::addWinCondition(std::function<void()> settled) {
  win_cond = &course_->add<WinConditions>(CfgMgr::getStageMainSub(main_, sub_));
  win_cond->setPosition(kMiddle + Vec2{0, 170});  // signs of danger come in below it
  win_cond->settle([this] { return conditionsAt(); }, std::move(settled));
  if (hidden_.any()) win_cond->pauseBelow();
}

Vec2 ControlLayer::conditionsAt() const { return kConditionsAt - Vec2{0, isBossShown() ? kBelowBoss : 0}; }

void ControlLayer::placeConditions() {
  if (win_cond && win_cond->isSettled()) win_cond->run(engine::moveTo(0.2, conditionsAt()));
}

void ControlLayer::refreshWinCondition(int which, bool holds) {
  if (win_cond) win_cond->mark(which, holds);
}

void ControlLayer::setGoal(std::string_view text) {
  if (win_cond) win_cond->setGoal(text);
}

void ControlLayer::addTimeCount() {
  if (timeCount) timeCount->removeFromParent();
  Label& label = course_->add<Label>("00:00", 36.f);
  label.setAnchor(0.5f, 1);
  label.setPosition(kTimeAt);
  label.setOutline(3, kInk);
  label.setColor(kCream);
  timeCount = label;
}

void ControlLayer::refreshCount(double seconds) {
  if (timeCount) timeCount->setText(Util::getTimeFormat(std::floor(seconds)));
}

void ControlLayer::warnCount() {
  if (!timeCount) return;
  timeCount->setColor(Color::hex(0xc23a22));
  timeCount->setOutline(3, kCream);  // red on ink is black to who doesn't see red
  timeCount->run(forever(sequence(fadeOut(0.5), fadeIn(0.5))));
}

void ControlLayer::addTally(std::string_view picture) {
  Sprite& what = course_->add<Sprite>(picture);
  what.setScale(46 / std::max(what.height(), 1.f));
  what.setPosition(kTimeAt - Vec2{36, 24});
  Label& count = UIUtil::write(*course_, "x0", kTimeAt - Vec2{4, 24}, 36, kCream, 0);
  count.setOutline(3, kInk);
  tally_ = count;
  if (timeCount) timeCount->setPosition(kTimeAt - Vec2{0, 52});
}

void ControlLayer::refreshTally(int count) {
  if (tally_) tally_->setText("x" + std::to_string(count));
}

// --- the countdown of a victory: time to pick up what lies there

void ControlLayer::showVictoryTime(double seconds) {
  if (won_) return;
  won_ = true;
  for (Node* button : {stopBtn, flywordBtn})  // nothing is left to be paused
    button->run(sequence(together(moveBy(0.3, {0, 180}), fadeOut(0.2)), engine::hide()));
  aoyiBtn->setEnabled(false);

  auto& skip = course_->add<ControlButton>(ControlButton::Settings{
      .background = "ui2/btn/btn_yello_4.png", .text = "点击跳过", .textcolor = kCream, .scale = 1.1f});
  skip.gate = &open_;
  skip.setPosition(kMiddle);
  auto& number = course_->add<BitmapLabel>("", "ui/game/combo/combo.fnt");
  number.setPosition(kMiddle + Vec2{0, 112});  // below what she is told to have picked up
  const auto left = std::make_shared<int>(int(seconds > 0 ? seconds : kVictoryTime));
  number.setText(std::to_string(*left));
  number.every(1, [left, &number, &skip] {
    if (--*left >= 0) return number.setText(std::to_string(*left));
    skip.setVisible(false);
    number.removeFromParent();
  });
  skip.onButtonRelease([this, number = Weak<Node>(number)](ControlButton& button) {
    hasClickOver_ = true;
    setEnabled(false);
    button.setVisible(false);
    if (number) number->setVisible(false);
    if (onSkip) onSkip();
    DataEye::remainsStat("win_jump", std::to_string(main_) + "_" + std::to_string(sub_));
  });
  if (hidden_.any())  // she has just fallen into a dream: the seconds wait for her
    for (Node* shown : course_->children()) shown->pauseBelow();
}

}  // namespace game
