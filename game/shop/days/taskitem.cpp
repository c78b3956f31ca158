/*
 * Shows one task as a row with a progress ring, up to two rewards and a button. The constructor
 * looks the task up once, fills in what stays the same and calls updateUI(), which has to be
 * called again whenever the progress changes. Pressing the button claims nothing here: it sends an
 * event through the dispatcher, and the listener does the rest.
 */
#include "game/shop/days/taskitem.h"

#include <algorithm>

#include "game/core/nodeeffects.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/tasks.h"
#include "game/player/achieve.h"
#include "game/ui/csbloader.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;

// The lookup uses the member id_, as the parameter has been moved from by then, so id_ must stay
// declared before row_.
TaskItem::TaskItem(std::string id) : id_(std::move(id)), row_(CfgMgr::getTask().find(id_)) {
  layout_ = &addChild(CsbLoader::createNode("ui/main/TaskItem.csb"));
  const auto addRing = [this](const char* place, const char* picture) -> Node* {
    auto& ring =
        UIUtil::bindWidget(*layout_, place).add<ProgressSprite>(picture, ProgressSprite::Way::Counter);
    // Brings either picture to a width of 92; the floor of 1 avoids a division by zero.
    ring.setScale(92 / std::max(ring.width(), 1.f));
    ring.setProgress(100);
    return &ring;
  };
  ring_ = addRing("progress", "ui/main/zur-lingxing-3.png");
  full_ = addRing("progress_max", "ui/main/zur-lingxing-3-3.png");
  for (const char* name : {"desc", "prog", "num1", "num2", "reward_str"})
    UIUtil::bindWidget<Text>(*layout_, name).label().setOutline(2, {255, 255, 255, 255});
  UIUtil::bindTouchEvent_CCBUTTON(*layout_, "get_btn", [this] { onget_btntouched(); });
  if (row_) {
    UIUtil::setText(*layout_, "desc", row_->desc);
    UIUtil::bindWidget<Image>(*layout_, "icon").setPicture("icons/" + row_->icon);
  }
  showRewards();
  updateUI();
}

void TaskItem::showRewards() {
  for (size_t i = 0; i < 2; ++i) {
    auto& icon = UIUtil::bindWidget<Image>(*layout_, "icon" + std::to_string(i + 1));
    auto& num = UIUtil::bindWidget<Text>(*layout_, "num" + std::to_string(i + 1));
    const bool has = row_ && i < row_->items.size();
    icon.setVisible(has);
    num.setVisible(has);
    if (!has) continue;
    const Reward& item = row_->items[i];
    icon.setPicture(UIUtil::getItemResPath(item.id));
    icon.setScale(36 / std::max(icon.width(), 1.f));
    num.setText(std::to_string(item.num));
  }
}

void TaskItem::updateUI() {
  // The goal is at least 1 and progress is capped at it: 7 of 5 reads as 5/5 and 100 percent, 2 of
  // 5 as 40 percent.
  const double max = row_ ? std::max(row_->num, 1.0) : 1,
               now = std::min(double(GameDataMgr::getDailyTaskProg(id_)), max);
  const bool isDone = now >= max;
  UIUtil::setText(*layout_, "prog", numberText(now) + "/" + numberText(max));
  ring_->setProgress(float(now / max * 100));
  ring_->setVisible(!isDone);
  full_->setVisible(isDone);
  for (const char* name : {"t1", "bg", "t2", "icon"}) {
    Node& part = UIUtil::bindWidget(*layout_, name);
    isDone ? Util::unGrayCascade(&part) : Util::grayCascade(&part);
  }
  UIUtil::bindWidget(*layout_, "icon").setOpacity(isDone ? 255 : 76);
  Button& get = UIUtil::bindWidget<Button>(*layout_, "get_btn");
  UIUtil::setVisible_CCBUTTON(&get, isDone);
  // Ends the pulse of an earlier call, or each update would add another endless one.
  get.stopActions();
  if (isDone) get.run(forever(sequence(scaleTo(0.8, 1.1f), scaleTo(0.8, 1))));
}

void TaskItem::tell(const char* event) { dispatcher_.send(event, Value(Value::Map{{"name", event}})); }

}  // namespace game
