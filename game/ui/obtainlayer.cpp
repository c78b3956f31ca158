/*
 * Builds a popup for one kind of gain and closes it again. The constructor sizes the panel by the
 * shape of the data, then a switch on "type" hands the data to one show method, which fills
 * content_ with icons and texts. What is to spring out goes into flying_ at its final place and
 * scale, because onEnter takes these as the goal of the movement. The buttons end in
 * btn_sure_handler, which calls the opener's handlers and closes.
 */
#include "game/ui/obtainlayer.h"

#include <algorithm>

#include "game/core/audio.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/core/tables/tasks.h"
#include "game/core/texts.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/roundicon.h"
#include "game/ui/softly.h"
#include "game/ui/squareicon.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/keys.h"
#include "game/ui/util/placing.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kMiddle{kScreen.width / 2, kScreen.height / 2};
constexpr float kIconScale = 0.9f, kRoomAbove = 160;

}  // namespace

// Up to four things stand in one row, 12 above the middle; from five on there are two rows, at 80
// and -60. Five give x 0, -150, 150 above and -75, 75 below. More than kMost still give kMost
// places, so the result can be shorter than count.
std::vector<Vec2> ObtainLayer::places(size_t count, Vec2 middle) {
  constexpr float kWide[] = {-195, -65, 65, 195}, kThree[] = {0, -150, 150}, kLowThree[] = {0, -130, 130},
                  kTwo[] = {-75, 75}, kPair[] = {-100, 100};
  const float high = count > 4 ? 80 : 12, low = count > 4 ? -60 : -90;
  std::vector<Vec2> all;
  const auto row = [&](std::span<const float> xs, float y) {
    for (float x : xs) all.push_back(middle + Vec2{x, y});
  };
  switch (std::min(count, kMost)) {
    case 0:
      break;
    case 1:
      row({kThree, 1}, high);
      break;
    case 2:
      row(kPair, high);
      break;
    case 3:
      row(kThree, high);
      break;
    case 4:
      row(kWide, high);
      break;
    case 5:
      row(kThree, high), row(kTwo, low);
      break;
    case 6:
      row(kThree, high), row(kThree, low);
      break;
    case 7:
      row(kWide, high), row(kLowThree, low);
      break;
    default:
      row(kWide, high), row(kWide, low);
  }
  return all;
}

ObtainLayer::ObtainLayer(const ScreenArguments& arguments) : arguments_(arguments) {
  dimBelow(*this, arguments["bright"].truth() ? 0 : 140);
  const Value& data = arguments_["data"];
  Node& root = UIUtil::bindWidget(addChild(CsbLoader::createNode("ui2/ObtainLayer_za2.csb")), "root");
  panel_ = &UIUtil::bindWidget(root, "bg");
  // The same bound as in places(): more than four things need two rows, and so the taller panel.
  const bool isTall = data.isList() && data.size() > 4, isRank = data.isMap();
  const float height = isTall ? 414 : isRank ? 380 : 303;
  panel_->setSize({610, height});
  UIUtil::bindWidget(*panel_, "title_bg").setY(height - 10);
  title_ = &UIUtil::bindWidget<Text>(*panel_, "title_bg/title");
  Button& close = UIUtil::bindTouchEvent_CCBUTTON(*panel_, "close_btn", [this] { btn_sure_handler(); });
  close.setY(height - 10);
  close.setVisible(false);
  Button& sure = UIUtil::bindTouchEvent_CCBUTTON(*panel_, "btn_sure", [this] {
    audio::playSound(AudioUtil::UIEffect.at("btn_click"));
    btn_sure_handler();
  });
  sure.setY(20);
  UIUtil::onlyWayOn(*this, [&sure] { sure.click(); });
  content_ = &add<Layer>();
  // A tall one makes room for the line that tells what was bought or redeemed.
  const float lower = std::max(0.f, height / 2 - kRoomAbove);
  // Half of 414 is 207, so a tall panel goes 47 down; one of 380 goes 30, and one of 303 stays.
  // The content moves as far, to keep its place on the panel.
  panel_->setY(panel_->y() - lower);
  content_->setY(-lower);

  // Without a type the data is taken as a list of rewards, as for the shop.
  switch (arguments_["type"].integer(DLG_TYPE_SHOP)) {
    case DLG_TYPE_WEAPON:
      showWeapon(data.text());
      break;
    case DLG_TYPE_ACHIEVE:
      showAchievement(data.text());
      break;
    case DLG_TYPE_CLOTHES:
      showClothes(data.text());
      break;
    case DLG_TYPE_SKILL:
      showSkill(data.text());
      break;
    case DLG_TYPE_JJC:
      showRank(data);
      break;
    default:
      showRewards(toRewards(data));
  }
}

// Takes its own copy, because it reorders it. Pieces come first and both groups keep their order:
// if the last two of ten are pieces, they take the first two places and the last two of the others
// drop out. The loop runs over the places, which are never more than the rewards.
void ObtainLayer::showRewards(Rewards rewards) {
  addGlow(0);
  // What is rare is seen, however much else there is.
  std::ranges::stable_partition(rewards, [](const Reward& reward) { return reward.id.isPiece(); });
  const std::vector<Vec2> spots = places(rewards.size(), kMiddle);
  for (size_t i = 0; i < spots.size(); ++i) {
    SquareIcon& icon = content_->addChild(UIUtil::createIconItem(rewards[i].id, rewards[i].num));
    if (rewards[i].id.isBuff()) icon.setTouchable(false);
    icon.setScale(kIconScale);
    icon.setPosition(spots[i]);
    flying_.push_back(&icon);
  }
}

// Needs the panel's final size, which it reads for the clipping area: 610 by 303 leaves 578 by 271
// inside the rim. "above" lifts the centre of the rays to where the thing stands.
void ObtainLayer::addGlow(float above) {
  if (arguments_["bright"].truth()) return;  // a red sun stands above it, and wants no rays
  constexpr float kRim = 16;
  Panel& inside = panel_->add<Panel>();
  inside.setPosition(kRim, kRim);
  inside.setSize({panel_->width() - 2 * kRim, panel_->height() - 2 * kRim});
  inside.setClips(true);
  Sprite& glow = inside.add<Sprite>("ui/main/zur-guangquan-9.2.png");
  glow.setPosition(inside.width() / 2, inside.height() / 2 + above);
  glow.setScale(1.6f);
  glow.run(forever(rotateBy(10, 360)));
  // The rays were added after these three, which would otherwise lie beneath them.
  for (const char* above : {"title_bg", "btn_sure", "close_btn"}) UIUtil::bindWidget(*panel_, above).setZ(1);
}

Label& ObtainLayer::addText(const std::string& text, Vec2 at, float size) {
  return UIUtil::write(*content_, text, at, size, kInk);
}

void ObtainLayer::showWeapon(const ItemId& id) {
  const Equip* row = CfgMgr::getWeapon().find(id.base());
  LayoutNode& desk = content_->addChild(CsbLoader::createNode("ui/main/desk.csb"));
  desk.setPosition(kMiddle);
  addGlow(18);
  UIUtil::setText(desk, "name", UIUtil::getNameById(id));
  // The table's icon2 is used where the row exists and names one, else the icon from the bag.
  UIUtil::bindWidget<Image>(desk, "icon")
      .setPicture(row && !row->icon2.empty() ? row->icon2 : UIUtil::getPackageItemIconById(id));
  flying_.push_back(&desk);
}

// An id that the table lacks still gives a badge, with nothing after the colon and no description.
void ObtainLayer::showAchievement(const std::string& id) {
  title_->setText("达成成就");
  const AchievementInfo* row = CfgMgr::getAchievement().find(id);
  LayoutNode& badge = content_->addChild(CsbLoader::createNode("ui/main/GetAchievementPopLayer.csb"));
  badge.setPosition(kMiddle);
  addGlow(42);
  UIUtil::setText(badge, "name", "成就:" + (row ? row->name : ""));
  UIUtil::setText(badge, "desc", row ? row->desc : "");
  flying_.push_back(&badge);
}

void ObtainLayer::showClothes(const ItemId& id) {
  addGlow(12);
  SquareIcon& icon = content_->addChild(UIUtil::createIconItem(id));
  icon.setPosition(kMiddle + Vec2{0, 12});
  flying_.push_back(&icon);
}

void ObtainLayer::showSkill(const std::string& id) {
  title_->setText("习得武学");
  const Vec2 at = kMiddle + Vec2{0, 26};
  addGlow(26);
  IconSkillItem& icon = content_->add<IconSkillItem>(IconSkillItem::Settings{.id = id, .isTouch = false});
  icon.setLocked(false);  // it is the player's from now on
  icon.setScale(1.2f);
  icon.setPosition(at);
  flying_.push_back(&icon);
  addText(IconSkillItem::nameOf(id), kMiddle + Vec2{0, -66}, 30);
}

// Ranks 1 to 8 are written as a place, any other number as the second text. The rewards keep their
// order here, unlike in showRewards, and the first kMost stand in a single row.
void ObtainLayer::showRank(const Value& result) {
  title_->setText("恭喜你");
  addGlow(0);
  const int64_t rank = result["rank"].integer();
  addText(rank >= 1 && rank <= 8 ? "最终排名：第" + Util::getCNNumber(rank) + "名" : "战胜魔神",
          kMiddle + Vec2{0, 112}, 30);
  addText("你获得了", kMiddle + Vec2{0, 74}, 22).setColor(kGrey);
  const Rewards rewards = toRewards(result["rewards"]);
  const auto columns = UIUtil::layoutPos(int(std::min(rewards.size(), kMost)), kMiddle.x, 130);
  for (size_t i = 0; i < columns.size(); ++i) {
    SquareIcon& icon = content_->addChild(UIUtil::createIconItem(rewards[i].id, rewards[i].num));
    icon.setScale(kIconScale);
    icon.setPosition(columns[i], kMiddle.y - 24);
    flying_.push_back(&icon);
  }
}

void ObtainLayer::onEnter() {
  openSoftly(*this);
  audio::playSound("sound/s/5");
  // Each thing springs out of the middle to its place.
  double wait = 0.18;
  for (Node* thing : flying_) {
    const Vec2 place = thing->position();
    const float scale = thing->scaleX();
    thing->setPosition(kMiddle.x + (place.x - kMiddle.x) * 0.3f, kMiddle.y);
    thing->setScale(0);
    thing->run(sequence(delay(wait), together(ease(Ease::BackOut, scaleTo(0.3, scale)),
                                              ease(Ease::ExpoOut, engine::moveTo(0.3, place)))));
    wait += 0.06;
  }
}

// closing_ lets a second tap pass without calling the handlers again. A handler may remove this
// layer, so the arguments are copied first and the layer is touched afterwards only if the weak
// pointer still holds.
void ObtainLayer::btn_sure_handler() {
  if (closing_) return;
  closing_ = true;
  const Weak<ObtainLayer> self(this);
  const ScreenArguments told = arguments_;
  if (told["type"].integer() == DLG_TYPE_JJC) told.call("callback");
  told.call("onFinished");
  told.call("sureCallback");
  UIUtil::popAchievement();  // unless these have led elsewhere
  if (self) closeSoftly(*this);
}

}  // namespace game
