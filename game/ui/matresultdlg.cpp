/*
 * Plays the opening of the chests and then lets the player confirm what they held. A tap on the
 * chest or on the lower button starts it. isOpening_ stops a second start and is not set back;
 * isShosOver turns the lower button from opening into confirming. That button is shut off for the
 * 1.3 seconds in between.
 */
#include "game/ui/matresultdlg.h"

#include <algorithm>

#include "game/core/audio.h"
#include "game/ui/squareicon.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/keys.h"

namespace game {
using namespace engine;

MatResultDlg::MatResultDlg(const ScreenArguments& arguments)
    : BaseDlg("ui2/MatResultDlg.csb"), arguments_(arguments) {
  using namespace UIUtil;
  setName("MatResultDlg");
  list_ = &bindWidget<ListView>(*contentnode, "listview");
  const Rewards rewards = toRewards(arguments_["data"]);
  for (const Reward& reward : rewards) list_->append(createIconItem(reward.id, reward.num));
  // A few of them stand in the middle, many are looked through.
  constexpr float kStep = SquareIcon::kSide + 20;
  // There is one gap less than there are icons: three take three sides and two gaps of 20.
  const float all = float(rewards.size()) * kStep - 20, wide = std::min(list_->width(), all);
  list_->setClips(all > wide);  // a long name is wider than its icon
  // Half of the room left over goes to the left. width() must still be the old one here, so this
  // comes before setSize.
  list_->setX(list_->x() + (list_->width() - wide) / 2);
  list_->setSize({wide, list_->height()});
  list_->setMargin(20);
  list_->setVisible(false);

  box_ = &bindTouchEvent_CCBUTTON(*contentnode, "btn_box", [this] { btn_box_handler(); });
  box_->background().setVisible(false);
  bindWidget(*box_, "light").run(forever(rotateBy(10, 360)));
  setText(*box_, "num", "x" + std::to_string(arguments_["num"].integer(1)));
  chest_ = &box_->add<Figure>("ui2/effect/spine/xiangzi", 0.85f);
  chest_->setPosition(box_->width() / 2, 20);
  chest_->setAnimation("BeforeOpenLoop", true);
  // "Open" is played once, so the open chest needs a loop to go on with.
  chest_->onComplete([this](const std::string& animation) {
    if (animation == "Open") chest_->setAnimation("AfterOpenLoop", true);
  });

  bottom_ = &bindTouchEvent_CCBUTTON(*contentnode, "bottom_btn", [this] { bottom_btn_handler(); });
  UIUtil::onlyWayOn(*this, [this] { bottom_->click(); });
  bindWidget<Button>(*contentnode, "btn_close").setVisible(false);
}

void MatResultDlg::btn_box_handler() { getGfitHandler(); }

void MatResultDlg::bottom_btn_handler() {
  if (!isShosOver) return getGfitHandler();
  // surefunc may take the dialog down itself, and then exit mustn't be called on it.
  const Weak<MatResultDlg> self(this);
  arguments_.call("surefunc");
  if (self) exit();
}

void MatResultDlg::getGfitHandler() {
  if (isOpening_) return;
  isOpening_ = true;
  box_->run(ease(Ease::Out, moveBy(0.3, {0, -97})));
  box_->setTouchable(false);
  bottom_->setEnabled(false);
  chest_->setAnimation("Open", false);
  after(0.25, [] { audio::playSound(AudioUtil::UIEffect.at("kaijiang")); });
  after(1.3, [this] { showRewards(); });
}

void MatResultDlg::showRewards() {
  isShosOver = true;
  list_->setVisible(true);
  list_->setOpacity(0);
  // Set 40 lower first, so that the move by 40 ends at the list's own place.
  list_->setY(list_->y() - 40);
  list_->run(together(fadeIn(0.25), ease(Ease::BackOut, moveBy(0.35, {0, 40}))));
  bottom_->setEnabled(true);
  bottom_->setText("确定");
}

}  // namespace game
