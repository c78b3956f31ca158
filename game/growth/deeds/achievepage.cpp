/*
 * Lists one row for each type of achievement and sets out a chest while a reward waits. Showing
 * the page builds the rows if isListed_ is false, then refreshes points and chest; news tagged
 * achievelistview clears that flag. A tap on a row rebuilds the whole list with another type
 * unfolded. A tap on the chest takes the reward, and once the open chest has faded the next one
 * may appear. The closed and the open chest share box_, which keeps a second from being added.
 */
#include "game/growth/deeds/achievepage.h"

#include <algorithm>
#include <set>

#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/tasks.h"
#include "game/growth/character/detailinfolayer.h"
#include "game/growth/deeds/detailachieveitem.h"
#include "game/player/achieve.h"
#include "game/ui/csbloader.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kBox{540, 196};
constexpr float kGap = 8;

// Those that are done come first, the latest before the others. What is worth nothing can't be done yet.
std::vector<std::string> shownDeeds() {
  // A set, so that a type with many rows is asked for once, and the types come in rising order.
  std::set<int> types;
  for (const AchievementInfo& row : CfgMgr::getAchievement())
    if (row.value > 0) types.insert(row.type);
  std::vector<std::string> ids;
  for (const int type : types)
    if (std::string id = GameDataMgr::getAchieveShowIDByType(type); !id.empty()) ids.push_back(std::move(id));
  const auto& records = GameDataMgr::record().achieve;
  // Sorts downwards by as, then by at. A record with 2 and 500 comes before one with 2 and 300,
  // and both before an id without a record, which counts as 1 and 0. Ties keep the order of the
  // types.
  std::ranges::stable_sort(ids, std::greater(), [&](const std::string& id) {
    const auto record = records.find(id);
    return record == records.end() ? std::pair(1, 0.0) : std::pair(record->second.as, record->second.at);
  });
  return ids;
}

}  // namespace

AchievePage::AchievePage(DetailInfoLayer& owner)
    : DetailPage(owner),
      area_(UIUtil::bindWidget(addChild(CsbLoader::createNode("ui2/detailinfo_achive.csb")), "area_achive")),
      list_(UIUtil::bindWidget<ListView>(area_, "achivelist")) {
  list_.setMargin(kGap);
  list_.onSelect([this](size_t index, bool end) {
    if (end) AudioUtil::press([this, index] { onSelected(index); });
  });
}

void AchievePage::onEnter() {
  gameAddListener(EVENT_UPDATE_UI, *this, [this](const Value& news) { updateUI(news); });
}

void AchievePage::shown() {
  if (!isListed_) initListView();
  showPoints();  // of deeds whose words still pass, too
  showAchieveBox();
  if (GameDataMgr::getAchieveRewardToTake()) screen.figure().playAnimation("laugh", true);
}

// The points follow every such event, the rows just the tagged one. If the page is hidden, the
// cleared flag makes the next shown() build them.
void AchievePage::updateUI(const Value& news) {
  showPoints();
  if (news["tag"].text() != "achievelistview") return;
  isListed_ = false;
  if (isVisible()) shown();
}

void AchievePage::showPoints() {
  const std::optional<double> next = UIUtil::getNextAchieveValue();
  std::string points = std::to_string(GameDataMgr::getAchieveValue());
  // With 120 points and a next threshold of 200 this reads 120/200; past the last threshold the
  // number stands alone.
  if (next) points += "/" + std::to_string(int64_t(*next));
  UIUtil::setText(area_, "numachive", points);
  UIUtil::narrow(UIUtil::bindWidget(area_, "numachive"), 112);  // within the banner's frame
}

void AchievePage::initListView() {
  const std::vector<std::string> ids = shownDeeds();
  // Has to be read before types_ is cleared. The first listing unfolds the top row; later ones
  // keep open_, even when it is 0 and everything is folded.
  const bool isFirst = types_.empty();
  list_.removeAll();
  types_.clear();
  for (const std::string& id : ids) {
    const AchievementInfo* row = CfgMgr::getAchievement().find(id);
    if (isFirst && types_.empty()) open_ = row->type;
    types_.push_back(row->type);
    list_.append(Node::make<DetailAchieveItem>(*row, row->type == open_));
  }
  if (isFirst) list_.jumpToTop();
  isListed_ = true;
}

void AchievePage::onSelected(size_t index) {
  if (index >= types_.size()) return;
  // A tap on the unfolded row sets 0, which folds it and ends the method at the search below.
  open_ = types_[index] == open_ ? 0 : types_[index];
  initListView();
  const auto open = std::ranges::find(types_, open_);
  if (open == types_.end()) return;
  const Vec2 place = list_.innerPosition();
  // The row's lower edge as seen in the view, where 0 is the bottom. With the inner part at -300
  // and the row at 250 it is -50, so the inner part is raised to -250 and the edge meets the
  // bottom.
  const float below = place.y + list_.item(size_t(open - types_.begin()))->box().y;
  if (below < 0) list_.setInnerPosition({place.x, place.y - below});  // else it would unfold out of sight
}

// --- the chest

void AchievePage::showAchieveBox() {
  const int reward = GameDataMgr::getAchieveRewardToTake();
  // Does nothing while a chest stands, closed or fading, so repeated calls do no harm.
  if (box_ || !reward) return;
  Button& box = area_.add<Button>("ui2/taskdlg/task_box_close_5.png");
  box.setName("achieve_box");
  box.setPosition(kBox);
  Sprite& glow = box.add<Sprite>("ui2/taskdlg/DailyMissionBoxGlow1.png");
  glow.setZ(-1);
  glow.setPosition(box.width() / 2 + 4, box.height() / 2 - 5);
  glow.run(forever(sequence(fadeTo(0.5, 155), fadeIn(0.5))));
  Util::startBoxPrompt(&box);
  box.onClick([this, reward] { openBox(reward); });
  box_ = box;
}

void AchievePage::openBox(int reward) {
  audio::playSound(AudioUtil::UIEffect.at("btn_click"));
  // The closed chest goes first: if the taking fails, showAchieveBox can set out a new one only
  // when box_ is empty.
  if (box_) box_->removeFromParent();
  const Transaction::Outcome taken = GameDataMgr::takeAchieveReward(reward);
  if (!taken) return showAchieveBox();
  RoleFigure& she = screen.figure();
  // While another reward waits she keeps her present animation.
  if (!GameDataMgr::getAchieveRewardToTake()) she.playAnimation(she.anistay, true);
  audio::playSound(AudioUtil::sound.at(31));
  Sprite& open = area_.add<Sprite>("ui2/taskdlg/task_box_open_5.png");
  open.setPosition(kBox);
  // For the 1.2 seconds of its fading the open chest holds the place. It is removed before the
  // next call, which would otherwise return at once.
  box_ = open;
  open.run(sequence(delay(0.6), fadeOut(0.6), call([this] {
                      if (box_) box_->removeFromParent();
                      showAchieveBox();
                    })));
  UIUtil::toast("获得成就值奖励!");
  UIUtil::showObtains(taken.got);
  showPoints();
  UIUtil::checkAchiveReward();
}

}  // namespace game
