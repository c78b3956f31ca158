/*
 * Lists the maps of one trial as posters and starts the one that is chosen. The layer makes an
 * item for each table row that belongs to the trial, and each item finds out for itself whether it
 * is locked or closed today. A tap leads to choose(), which keeps an unlocked item in lastItem;
 * btn_go_handler() starts from there and sets isLeaving_ once the start has succeeded.
 */
#include "game/modes/timelimitmaplayer.h"

#include "engine/draw/sprite.h"
#include "game/core/audio.h"
#include "game/core/gametime.h"
#include "game/core/identity.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/modes.h"
#include "game/player/currency.h"
#include "game/player/trials.h"
#include "game/player/unlocks.h"
#include "game/ui/colors.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr float kPitch = 404, kClosed = 90;
constexpr const char* kGrades[] = {"jiandan", "yiban", "bijiaokunnan"};

}  // namespace

// data refers to the row and doesn't copy it, so the row must outlive the item.
TimeLimitMapItem::TimeLimitMapItem(const TimeLimitMap& row) : Poster("ui2/TimeLimitMapItem.csb"), data(row) {
  setName("trial_" + row.id);
  writeName(row.name.empty() ? Trials::trialOf(row.id).title : std::string_view(row.name));
  UIUtil::setText(content_, "timeinfo", Trials::daysOf(row.id));
  UIUtil::bindWidget<Sprite>(content_, "icon")
      .setPicture("ui2/extern/xsfb" + std::to_string(row.icon) + ".png");
  // Grades count from 1 and the array from 0: grade 1 takes "jiandan", grade 3 "bijiaokunnan". Any
  // other grade would read outside the array.
  UIUtil::bindWidget<Sprite>(content_, "lvl_info")
      .setPicture("ui2/extern/ui_xuanshang_" + std::string(kGrades[Trials::gradeOf(row.id) - 1]) + ".png");
  const auto unlock = GameDataMgr::getJhUnlockInfo(Trials::unlockTag(row.id));
  isLock = unlock.isLock;
  lockTips = unlock.unlockHintStr.empty() ? "当前关卡还未解锁哦!" : unlock.unlockHintStr;
  // Reads isLock, so it comes after the lock is known.
  freshUI();
  // A locked map shows just its lock. One that is merely closed today gets a red word and a faint
  // icon but can still be chosen; the day is asked again at the start.
  if (isLock || Trials::isOpenToday(row.id)) return;
  UIUtil::setText(content_, "open_word", "今日不开");
  UIUtil::bindWidget<Text>(content_, "open_word").setColor(kVermilion);
  UIUtil::bindWidget(content_, "icon").setOpacity(kClosed);
}

void TimeLimitMapItem::freshUI() {
  UIUtil::bindWidget(content_, "lock").setVisible(isLock);
  UIUtil::bindWidget(content_, "icon").setVisible(!isLock);
  grey(isLock);
}

TimeLimitMapLayer::TimeLimitMapLayer(const ScreenArguments& arguments)
    : ModeLayer("ui2/TimeLimitMap.csb", "contentnode", "ui2/board.csb"),
      tag_(arguments["tag"].text()),
      list_(UIUtil::bindWidget<ListView>(page_, "list")) {
  arguments.call("callback");
  const Trials::Trial* known = Trials::find(tag_);
  // An unknown tag falls back to the trial of the empty tag for maps and help, and leaves the
  // title as the layout has it.
  const Trials::Trial& trial = known ? *known : Trials::trialOf("");
  if (known) write("title", trial.title);
  for (const char* hidden : {"btn_left", "btn_right"})
    UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(page_, hidden), false);
  UIUtil::bindWidget(page_, "close_hint").setVisible(false);
  press("btn_help", [this, &trial] { showText(trial.help); });
  press("btn_go", [this] { btn_go_handler(); });
  setGo(false);
  for (const TimeLimitMap& row : CfgMgr::getTimeLimitMap())
    if (row.id.starts_with(trial.ids))
      items_.push_back(
          static_cast<TimeLimitMapItem*>(&hang(list_, Node::make<TimeLimitMapItem>(row), kPitch)));
  // The index counts rows of the list. It fits items_ because both are filled in the same loop and
  // in the same order.
  list_.onSelect([this](size_t index, bool end) {
    if (end) choose(*items_[index]);
  });
}

void TimeLimitMapLayer::setGo(bool isOpen) {
  UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(page_, "btn_go"), isOpen);
}

void TimeLimitMapLayer::choose(TimeLimitMapItem& item) {
  audio::playSound("sound/s/1");
  if (item.isLock) UIUtil::toast(item.lockTips);
  // The old choice is cleared before the new one is set, so a second tap on the same item leaves
  // it selected. A locked item clears the choice altogether, and the start button goes with it.
  if (lastItem) lastItem->setSelected(false);
  lastItem = item.isLock ? nullptr : &item;
  if (lastItem) lastItem->setSelected(true);
  UIUtil::bindWidget(page_, "close_hint").setVisible(item.isLock);
  setGo(!item.isLock);
  write("btn_go/vitnum", std::to_string(GameDataMgr::getVitCostByBattleId(ItemId(item.data.id))));
}

void TimeLimitMapLayer::btn_go_handler() {
  if (isLeaving_) return;
  if (!lastItem) return UIUtil::toast("你还没有选择要挑战的副本地图哦!");
  const std::string& id = lastItem->data.id;
  // With this switch on, neither network nor day is asked. The debug switch lifts only the day.
  if (!switches().CONFIG_GOV_REVIEW) {
    if (!Util::hasNetWork()) return UIUtil::toast("网络好像出问题了呢!无法进入副本哦!");
    if (!Trials::isOpenToday(id) && !switches().DEBUG_STAGEMGR)
      return UIUtil::toast("今天是星期" + Util::getWeekIndexAndName().second + ",副本还未开放哦!");
  }
  // A start that fails leaves the flag false and the button enabled, so the player can try again.
  isLeaving_ = UIUtil::enterTimeLimit(id, tag_);
  if (isLeaving_) UIUtil::setEnabled_CCBUTTON(&UIUtil::bindWidget<Button>(page_, "btn_go"), false);
}

}  // namespace game
