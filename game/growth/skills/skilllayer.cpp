/*
 * Runs the skill screen: a wheel of all the player's skills, two slots for the worn ones and a
 * panel about the skill in focus. Turning the wheel or tapping a slot leads to focused, which
 * moves the selection, fills the panel and has the figure perform the skill. The buttons act on
 * focus_, and wearing also on slot_, then refresh what they changed. The weapon's attribute is
 * read once at construction and picks names, texts and icons throughout.
 */
#include "game/growth/skills/skilllayer.h"

#include <algorithm>
#include <cmath>

#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/skills.h"
#include "game/player/forgework.h"
#include "game/player/skills.h"
#include "game/player/weapons.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

// kStars and kSlots are also the highest numbers in widget names such as "lv5" and "skill2", so
// they must agree with the layout.
constexpr int kStars = 5, kSlots = 2;
constexpr float kRadius = 500, kApart = 112;

}  // namespace

SkillLayer::SkillLayer()
    : BaseLayer("ui/main/SkillLayer.csb", true),
      weaponAttr_(GameDataMgr::getWeaponAttr(GameDataMgr::getFirstWeaponId())),
      info_(UIUtil::bindWidget(*rootNode, "info")) {
  setName("SkillLayer");
  const auto back = [this] {
    audio::playSound("sound/s/9");
    // The fade outlasts this call, so its end is guarded against the layer being gone by then.
    UIUtil::transitionFade(guarded(*this, [this] { close(); }));
  };
  UIUtil::bindTouchEvent_CCBUTTON(*rootNode, "back_btn", back);
  listenBack(back);
  UIUtil::bindTouchEvent_CCBUTTON(info_, "strengthBtn", [this] { strengthBtn(); });
  UIUtil::bindTouchEvent_CCBUTTON(info_, "wearBtn", [this] { wearBtn(); });
  RoleFigure& she = UIUtil::showRole(UIUtil::bindWidget(*rootNode, "role_node"), {}, true, false, 1.6f);
  show_ = &add<SkillShow>(she, 1.6f);
  for (int slot = 1; slot <= kSlots; ++slot)
    UIUtil::bindTouchEvent(*rootNode, "skill" + std::to_string(slot) + "/skill/touch",
                           [this, slot] { chooseSlot(slot); });
  UIUtil::setText(*rootNode, "diamond_bg/num", std::to_string(GameDataMgr::getItem(GameDataMgr::ID_TQ)));
  // Comes after the figure and the buttons are bound, because building the wheel already fills the
  // panel for its first skill.
  buildWheel();
  showSlots();
}

void SkillLayer::onEnter() {
  BaseLayer::onEnter();
  gameAddListener("UPDATE_CURRENCY", *this, [this](const Value&) {
    UIUtil::rollLabel(&UIUtil::bindWidget<Text>(*rootNode, "diamond_bg/num").label(),
                      GameDataMgr::getItem(GameDataMgr::ID_TQ));
  });
  // The layer is out of sight from the start of a charge until its end.
  Notification::addListener(*this, "CHARGE_START", [this](const Value&) { setVisible(false); });
  Notification::addListener(*this, "CHARGE_END", [this](const Value&) { setVisible(true); });
}

void SkillLayer::onExit() {
  // Leaving the screen clears the marks of new skills, even of those never brought into focus.
  GameDataMgr::clearSkillMark();
  BaseLayer::onExit();
}

// Each skill stands there twice, those that she has before the others and the first worn one before all. The
// wheel is as large as they need; its edge stays where it is.
void SkillLayer::buildWheel() {
  std::vector<std::string> ids;
  for (const Skill* skill : CfgMgr::getPlayerSkill()) ids.push_back(skill->id);
  // With a, b, c, d of which b and d are owned, this gives b, d, a, c; if d is worn first, the
  // swap makes it d, b, a, c.
  std::ranges::stable_partition(ids, [](const std::string& id) { return GameDataMgr::getSkill(id); });
  const auto worn = std::ranges::find(ids, GameDataMgr::getCurSkills()[0]);
  if (worn != ids.end()) std::swap(*ids.begin(), *worn);
  std::vector<New<Widget>> widgets;
  for (int round = 0; round < 2; ++round)
    for (const std::string& id : ids) {
      auto item = Node::make<SkillItem>(id, weaponAttr_);
      // items_ keeps plain pointers in the order of the widgets, while the widgets themselves are
      // moved into the wheel. The callback below relies on this order.
      items_.push_back(item.get());
      widgets.push_back(std::move(item));
    }
  // Each item needs 112 of the rim. 28 items still fit the smallest radius of 500; 40 need 40 *
  // 112 / 6.28, about 713.
  const float radius = std::max(kRadius, float(widgets.size()) * kApart / float(2 * M_PI));
  // A larger radius pushes the middle out by the same amount: with 713 it lies 213 beyond the
  // screen's right side, and the left edge remains 500 inside it.
  const Vec2 middle{kScreen.width - kRadius + radius, UIUtil::bindWidget(*rootNode, "Node_14").y()};
  wheel_ = &rootNode->add<CircleMenu>(middle, radius, std::move(widgets));
  const auto fadeInfo = [this](double opacity) {
    for (Node* part : info_.children())
      if (part->name() != "b1") part->run(fadeTo(0.25, opacity));
  };
  // The panel fades out when the wheel is touched and returns with the next focus.
  wheel_->onTouchBeganCallback = [fadeInfo] { fadeInfo(0); };
  wheel_->onFocusCallback = [this, fadeInfo](Node&, int index) {
    fadeInfo(255);
    // The wheel counts from 1, items_ from 0.
    focused(*items_[size_t(index - 1)]);
  };
  // The start is set by hand, on the skill that was put first above.
  if (!items_.empty()) focused(*items_[0]);
}

void SkillLayer::focused(SkillItem& item) {
  // No performance when the screen opens, only on later changes.
  const bool isFirst = !focus_;
  // The old item is reset before the new one is set, which also holds if both are the same.
  if (focus_) {
    focus_->setSelected(false);
    focus_->updateUI();
    focus_->selectAnim(false);
  }
  focus_ = &item;
  item.setSelected(true);
  item.updateUI();
  item.selectAnim(true);
  showInfo();
  // A performance under way is not broken off, so a skill focused meanwhile is shown in the panel
  // but not performed.
  if (!isFirst && !show_->isPerforming()) show_->perform(item.id());
}

void SkillLayer::chooseSlot(int slot) {
  slot_ = slot;
  showSlots();
  const std::string worn = GameDataMgr::getCurSkills()[size_t(slot - 1)];
  for (size_t i = 0; i < items_.size(); ++i)
    if (items_[i]->id() == worn) return wheel_->focus(int(i + 1));
}

void SkillLayer::showSlots() {
  for (int slot = 1; slot <= kSlots; ++slot) {
    Node& plate = UIUtil::bindWidget(*rootNode, "skill" + std::to_string(slot) + "/skill");
    if (auto* picture = dynamic_cast<Sprite*>(&plate))
      picture->setPicture(slot == slot_ ? "ui/main/zur-wuqiyadi-2.png" : "ui/main/zur-wuqiyadi-1.png");
    Node& icon = UIUtil::bindWidget(plate, "icon");
    // The icon is made anew each time, so the former one has to go first or they would pile up.
    icon.removeChildren();
    const std::string worn = GameDataMgr::getCurSkills()[size_t(slot - 1)];
    // Not touchable, so that the tap is left to the slot's own touch widget.
    icon.add<SkillItem>(worn, weaponAttr_).setTouchable(false);
    const Skill* row = CfgMgr::getSkillConfig(worn);
    UIUtil::setText(plate, "name", row ? row->name[size_t(weaponAttr_)] : "");
  }
}

void SkillLayer::showInfo() {
  const std::string& id = focus_->id();
  const Skill* row = CfgMgr::getSkillConfig(id);
  if (!row) return;
  const int level = GameDataMgr::getSkillLv(id);
  const bool isOwned = GameDataMgr::getSkill(id);
  const Reward price = Forge::skillCost(id);
  // A skill can rise if it is owned, below five stars and has a price; an empty price id means
  // that there is none. Price and button appear and vanish together.
  const bool canRise = isOwned && level < kStars && !price.id.empty();
  UIUtil::setText(info_, "name", row->name[size_t(weaponAttr_)]);
  UIUtil::setText(info_, "desc", row->desc[size_t(weaponAttr_)]);
  for (int star = 1; star <= kStars; ++star) {
    // At level 3 the widgets lv1 to lv3 are seen over all five of lv_1 to lv_5; a skill not owned
    // shows no star.
    UIUtil::bindWidget(info_, "lv" + std::to_string(star)).setVisible(isOwned && star <= level);
    UIUtil::bindWidget(info_, "lv_" + std::to_string(star)).setVisible(isOwned);
  }
  UIUtil::setText(info_, "price1", std::to_string(price.num));
  UIUtil::bindWidget<Image>(info_, "y1")
      .setPicture(price.id == ItemId(GameDataMgr::ID_YB) ? "#zur-icon-yuanbao.png" : "#zur-icon-yinqian.png");
  for (const char* part : {"price1", "y1"}) UIUtil::bindWidget(info_, part).setVisible(canRise);
  UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(info_, "strengthBtn"), canRise);
  const Texts worn = GameDataMgr::getCurSkills();
  UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(info_, "wearBtn"),
                              isOwned && id != worn[0] && id != worn[1]);
  UIUtil::bindWidget(info_, "has_state").setVisible(!isOwned);
}

void SkillLayer::wearBtn() {
  if (!GameDataMgr::getSkill(focus_->id())) return;
  audio::playSound("sound/s/8");
  // The slot is changed first, as the three refreshes after it read the worn skills again.
  GameDataMgr::setCurSkill(slot_, focus_->id());
  showSlots();
  for (SkillItem* item : items_) item->updateUI();
  showInfo();
}

void SkillLayer::strengthBtn() {
  const Transaction::Outcome raised = Forge::raiseSkill(focus_->id());
  audio::playSound(raised ? "sound/s/13" : "sound/s/8");
  // Missing means lead to the charge question, so this is asked before the general failure, which
  // ends without a message.
  if (!raised.lacking.empty()) return UIUtil::askCharge(raised.lacking);
  if (!raised) return;
  showInfo();
  // Held to five, as there is no star widget beyond it.
  const int level = std::min(GameDataMgr::getSkillLv(focus_->id()), kStars);
  const std::string star = std::to_string(level);
  // The size to return to is taken from the lv_ widget, since the star itself may still be swollen
  // from the last press.
  const float size = UIUtil::bindWidget(info_, "lv_" + star).scaleX();
  UIUtil::bindWidget(info_, "lv" + star).run(sequence(scaleTo(0.5, 2), scaleTo(0.5, size)));
  const Skill* row = CfgMgr::getSkillConfig(focus_->id());
  if (row && level >= row->top) UIUtil::popAchievement(nullptr, this);
}

}  // namespace game
