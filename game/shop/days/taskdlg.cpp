/*
 * Shows the tasks of the day as a row of cards and the points earned as a bar with a runner and
 * chests along it. What is done and taken is kept by TaskMgr; the window holds only score_ and
 * done_, to tell what has changed since it was last drawn. Taking a task moves the bar and the
 * chests through refreshView and has the cards built again through reCreateList. The listeners set
 * up in the constructor lead to the same two calls, so changes made elsewhere show up too.
 */
#include "game/shop/days/taskdlg.h"

#include <algorithm>
#include <utility>

#include "engine/widget/layout.h"
#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/tasks.h"
#include "game/player/daily.h"
#include "game/player/newday.h"
#include "game/player/session.h"
#include "game/player/tasks.h"
#include "game/ui/colors.h"
#include "game/ui/goodscard.h"
#include "game/ui/keeper.h"
#include "game/ui/rolefigure.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr int kChests = 5;
// The bar reaches from 326 to 326 + 826 = 1152. Runner and chests are placed on this same scale.
constexpr float kBarStart = 326, kBarWidth = 826, kChestFoot = 475;
constexpr Size kCard{276, 292}, kCell{300, 320};

// What a task is about, faintly behind its words.
struct Emblem {
  int first, last;  // event counters
  const char* picture;
};
using enum EventPointMgr::Counter;
// Both ends belong to a range, and the ranges lean on the order of the counters in EventPointMgr:
// a counter put between two ends gets their picture.
constexpr Emblem kEmblems[] = {{kEnemyBeaten, kStoryWon, "ui2/mainenter/level_shancun.png"},
                               {kArenaWon, kArenaWon, "ui2/mainenter/ac_wdh.png"},
                               {kFloorWon, kFloorWon, "ui2/mainenter/ac_qht.png"},
                               {kTreasureFound, kTreasureFound, "ui2/mainenter/ac_cbg.png"},
                               {kTrialWon, kTrialWon, "ui2/mainenter/sl_cailiao.png"},
                               {kOfferWon, kOfferWon, "ui2/mainenter/ac_xs.png"},
                               {kTopGrade, kTopGrade, "ui2/mainenter/level_shancun.png"},
                               {kStrengthened, kCombined, "ui2/mainenter/btn_duanzao.png"},
                               {kMoneySpent, kPaid, "ui2/topbar/shop.png"},
                               {kDrawn, kDrawn, "ui/bells/bell.png"},
                               {kSignedIn, kSignedIn, "ui2/topbar/sign.png"},
                               {kPubStory, kPubStory, "ui2/mainenter/jh_jiuguan.png"},
                               {kShared, kShared, "ui2/mainenter/ui_yaoqing.png"},
                               {kNovelRead, kWordsSent, "ui2/topbar/task.png"},
                               {kBossBeaten, kBossBeaten, "ui2/mainenter/level_shancun.png"},
                               {99001, 99005, "ui2/topbar/shop.png"}};
constexpr float kEmblem = 168;  // widest

double scoreInPercent() {
  // Points beyond the total are cut off, so the bar and the runner stop at the end.
  return std::min(100.0, double(TaskMgr::getTaskScore()) / double(TaskMgr::getTotalTaskScore()) * 100);
}

// Done ones first, finished ones last.
std::vector<const DailyTaskInfo*> sortedTasks() {
  std::vector<const DailyTaskInfo*> tasks;
  // The table is gone through once for each state, which keeps its order within a state. A task in
  // none of the three states isn't listed.
  for (const int state :
       {TaskMgr::TASK_STATE_ACHIEVE, TaskMgr::TASK_STATE_ING, TaskMgr::TASK_STATE_COMPLETED})
    for (const DailyTaskInfo& task : CfgMgr::getTaskCfgInfo()) {
      const bool isLeftOut =
          GameDataMgr::isAndroidChannelPack() && (task.id == "95020" || task.id == "95030");
      // The pointers lead into the table itself, and cards keep using them later, so the rows must
      // stay where they are.
      if (!isLeftOut && TaskMgr::getTaskState(task.id) == state) tasks.push_back(&task);
    }
  return tasks;
}

}  // namespace

TaskDlg::TaskDlg() : BaseDlg("ui2/TaskDlg.csb") {
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
  standKeeper(*contentnode, {144, 46},
              {.skeleton = "spine/shifu", .words = "来得正好。", .size = 1.72f, .wordsAt = {12, 396}});
  // Both calls come before the score is read, because the bar, score_, the runner and the cards
  // below start from what they leave behind.
  NewDay::beginIfDue();
  TaskMgr::init();
  bar_ = &UIUtil::bindWidget<LoadingBar>(*contentnode, "task_prog");
  bar_->setPercent(scoreInPercent());
  score_ = TaskMgr::getTaskScore();
  runner_ = &UIUtil::bindWidget(*contentnode, "runner");
  // Half of the points put the runner at 326 + 413 = 739, right at the end of the filled part.
  runner_->setX(kBarStart + kBarWidth * float(bar_->percent()) / 100);
  role_ = &UIUtil::showRole(*runner_, {}, true, false, 0.42f);
  UIUtil::setText(*contentnode, "point_now_ttf", std::to_string(score_));
  addChests();
  createView();
  // Something was done meanwhile, maybe on a screen above this one.
  for (const char* event : {"REFRESH_TASK_DLG", "tasknotice", UI_EVENT_REFRESH_BASE})
    gameAddListener(event, *this, [this](const Value&) { reCreateList(true), refreshView(); });
}

// --- the cards

void TaskDlg::createView(bool stays) {
  const auto tasks = sortedTasks();
  const int64_t done = std::ranges::count_if(tasks, [](const DailyTaskInfo* task) {
    return TaskMgr::getTaskState(task->id) == TaskMgr::TASK_STATE_ACHIEVE;
  });
  // exchange stores the new count and returns the old one. From one done task to two the list
  // starts at its front, where done tasks are sorted; from two to one, after a reward was taken,
  // it may stay in place.
  if (done > std::exchange(done_, done)) stays = false;  // what was done meanwhile waits in front
  // Must be read before the old list is removed.
  const std::optional<Vec2> place = list_ && stays ? std::optional(list_->innerPosition()) : std::nullopt;
  if (list_) list_->removeFromParent();
  list_ = &UIUtil::bindWidget(*contentnode, "view_layout").add<ListView>(ScrollView::Way::Horizontal);
  list_->setName("list");
  list_->setSize({992, kCell.height});
  list_->setClips(true);
  // The order is captured as it is now, so the rows asked for later fit the size given here even
  // if states change in between.
  list_->setRows(tasks.size(), kCell, [this, tasks](size_t index) { return createCard(*tasks[index]); });
  if (place) list_->setInnerPosition(*place);
}

void TaskDlg::reCreateList(bool stays) {
  // Several calls in a row end in a single rebuild with the last value of stays. The delay also
  // lets a card's button finish its click before the list that holds it is removed.
  rebuild_.stop();
  rebuild_ = after(0.1, [this, stays] { createView(stays); });
}

New<Node> TaskDlg::createCard(const DailyTaskInfo& task) {
  const int state = TaskMgr::getTaskState(task.id);
  const bool isDone = state == TaskMgr::TASK_STATE_ACHIEVE, isOver = state == TaskMgr::TASK_STATE_COMPLETED;
  auto cell = Node::make<Node>();
  cell->setSize(kCell);
  GoodsCard& card = cell->add<GoodsCard>(kCard);
  card.setName("task_" + task.id);
  card.setPosition(kCell.width / 2, kCell.height / 2);
  card.setLit(isDone);
  for (const Emblem& emblem : kEmblems) {
    // Both ends included; a task outside all the ranges simply has no picture.
    if (task.eventid.number() < emblem.first || task.eventid.number() > emblem.last) continue;
    Sprite& picture = card.add<Sprite>(emblem.picture);
    UIUtil::fitInto(picture, kEmblem);
    picture.setPosition(kCard.width / 2, 164);
    picture.setOpacity(30);
  }
  card.setTitle(task.name, 28);
  Sprite& rule = card.add<Sprite>("#divider.png");
  rule.setScale(0.82f);
  rule.setPosition(kCard.width / 2, 232);
  UIUtil::narrow(UIUtil::write(card, task.desc, {kCard.width / 2, 200}, 24, kGrey), 236);
  Label& reward = UIUtil::write(card, "活跃值奖励:", {56, 152}, 23, kInk, 0);
  UIUtil::write(card, numberText(task.hyreward), {56 + reward.width() + 10, 152}, 28, kVermilion, 0);

  UIUtil::write(card, "进度", {26, 104}, 23, kInk, 0);
  const auto bar = [&card](const char* picture, Size size) -> LoadingBar& {
    LoadingBar& part = card.add<LoadingBar>(picture);
    part.setSize(size);
    part.setAnchor(0, 0.5f);
    // Anchored on the left so that it fills to the right, yet centred on 169: the back goes from
    // 84 to 254, the jade part from 92 to 246.
    part.setPosition(169 - size.width / 2, 104);
    return part;
  };
  bar("#bar-back.png", {170, 30});
  // The counter goes on after the goal is reached, so 7 of 5 is shown as 5/5.
  const double now = std::min(double(EventPointMgr::getValue(task.eventid.text())), task.descnum);
  // A goal of 0 counts as full and avoids the division.
  bar("#bar-jade.png", {154, 18}).setPercent(task.descnum > 0 ? now / task.descnum * 100 : 100);
  UIUtil::write(card, numberText(now) + "/" + numberText(task.descnum), {169, 105}, 20, {255, 255, 255})
      .setOutline();

  // A task still under way has a button only if it has a place to go to.
  if (!isDone && !isOver && task.isjump != 1) return cell;
  auto made = styled<Button>(isDone ? "red" : "dark");
  made->setName("btn_task_" + task.id);
  made->setSize({172, 52});
  made->setPosition(kCard.width / 2, 35);
  made->setText(isDone ? "领取" : isOver ? "已完成" : "前往");
  made->setEnabled(!isOver);
  // The task is captured by reference and used when the button is pressed, so createCard must be
  // given a row of the table and not a local copy.
  made->onClick([this, &task] { press(task); });
  card.addChild(std::move(made));
  if (isOver) card.setOpacity(170);
  return cell;
}

void TaskDlg::press(const DailyTaskInfo& task) {
  // The state is read again here, as it may have changed since the card was built.
  if (TaskMgr::getTaskState(task.id) == TaskMgr::TASK_STATE_ING) return TaskMgr::goTask(task);
  const auto taken = TaskMgr::takeTask(task.id);
  // Nothing was taken, so neither the bar nor the cards have to change.
  if (!taken) return;
  refreshView();
  reCreateList();
  if (!taken->empty()) UIUtil::showObtains(*taken);
}

// --- points and chests

void TaskDlg::addChests() {
  for (int n = 1; n <= kChests; ++n) {
    const ActivityChest* row = CfgMgr::getTaskHyCfgInfo().find(n);
    // Without a row there is no chest; refreshChest later finds no box of that number and does
    // nothing.
    if (!row) continue;
    // A chest at 60 of 100 points stands at 326 + 826 * 0.6 = 821.6, just where the runner is with
    // 60 points.
    const float x = kBarStart + kBarWidth * float(row->all) / float(TaskMgr::getTotalTaskScore());
    auto glow = Node::make<Sprite>("ui2/taskdlg/Box2Glow.png");
    glow->setName("glow_" + std::to_string(n));
    glow->setPosition(x, kChestFoot + 36);
    // The glow lies at depth 1 and the box at 2, so it shines from behind.
    contentnode->addChild(std::move(glow), 1);
    auto box = Node::make<Image>();
    box->setName("box_" + std::to_string(n));
    box->setAnchor(0.5f, 0);
    box->setPosition(x, kChestFoot);
    box->onClick([this, n] { touchChest(n); });
    contentnode->addChild(std::move(box), 2);
    auto plate = Node::make<Sprite>("#btn-small-dark.png");
    plate->setSize({78, 32});
    plate->setPosition(x, 430);
    UIUtil::write(*plate, numberText(row->all), {39, 17}, 22, kGold).setName("prog_num_" + std::to_string(n));
    contentnode->addChild(std::move(plate), 2);
    // Gives the box its first picture. It finds box and glow by name, so both must have been added
    // before.
    refreshChest(n);
  }
}

void TaskDlg::refreshChest(int n) {
  auto* box = contentnode->find<Image>("box_" + std::to_string(n));
  if (!box) return;
  const int state = TaskMgr::getTaskGiftState(n);
  const bool isOpen = state == TaskMgr::TASK_STATE_COMPLETED, waits = state == TaskMgr::TASK_STATE_ACHIEVE;
  box->setPicture("ui2/taskdlg/task_box_" + std::string(isOpen ? "open_" : "close_") + std::to_string(n) +
                  ".png");
  // Stopped in any case before it may start again: refreshes come often and must neither add a
  // second prompt nor leave one on a chest that was opened.
  Util::stopBoxPrompt(box);
  if (waits) Util::startBoxPrompt(box);
  if (Node* glow = contentnode->child("glow_" + std::to_string(n))) glow->setVisible(waits);
}

void TaskDlg::refreshView() {
  for (int n = 1; n <= kChests; ++n) refreshChest(n);
  // The chests above are checked on each call, but the bar moves only when the score differs from
  // the one last shown.
  if (score_ == TaskMgr::getTaskScore()) return;
  score_ = TaskMgr::getTaskScore();
  // A fifth of a second for each percent: from 20 to 35 takes 3 seconds. A score that fell gives a
  // negative value and takes the least, 0.1. The start is what the bar shows now, so a movement
  // cut short goes on from there.
  const double from = bar_->percent(), to = scoreInPercent(), seconds = std::max((to - from) * 0.2, 0.1);
  const float end = kBarStart + kBarWidth * float(to) / 100;
  bar_->stopActions();
  bar_->run(sequence(delay(0.1), progress(seconds, float(from), float(to))));
  runner_->stopActions();
  role_->playAnimation("yidong", true);
  // The same delay and time as for the bar keep the runner at its end; once there, he goes back
  // from one animation to the other.
  runner_->run(sequence(delay(0.1), engine::moveTo(seconds, {end, runner_->y()}),
                        call([this] { role_->playAnimation("daiji", true); })));
  // Sparks fly only for points gained, not when the score falls.
  if (to > from)
    UIUtil::flyParticleEffect("ui2/effect/DailyMissionIntegralPointBlue.plist", *contentnode,
                              {runner_->x(), 462}, {end, 462}, seconds);
  UIUtil::rollLabel(&UIUtil::bindWidget<Text>(*contentnode, "point_now_ttf").label(), score_, seconds);
}

void TaskDlg::touchChest(int n) {
  audio::playSound(AudioUtil::UIEffect.at("btn_click"));
  const int state = TaskMgr::getTaskGiftState(n);
  if (state == TaskMgr::TASK_STATE_ING) return UIUtil::toast("活跃值不足");
  if (state == TaskMgr::TASK_STATE_COMPLETED) return UIUtil::toast("礼盒已领取");
  const auto taken = TaskMgr::takeChest(n);
  // Done before the check, so that the picture follows the state even when nothing was given.
  refreshChest(n);
  if (!taken) return;
  audio::playSound(AudioUtil::sound.at(31));
  if (!taken->empty()) UIUtil::showObtains(*taken);
}

}  // namespace game
