/*
 * Builds small tappable icons and shows whether they are lit, greyed, locked or pressed. RoundIcon
 * stacks ring, picture, light and label, and the skill and archive icons build on it; the sublevel
 * icon takes its parts from a layout file and handles light and press itself. A tap goes to a copy
 * of the owner's callback, as the settings may be gone by then. The parts are children held by
 * bare pointers, so a pointer is cleared when its part is removed.
 */
#include "game/ui/roundicon.h"

#include <algorithm>

#include "engine/scene/director.h"
#include "game/core/nodeeffects.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/skills.h"
#include "game/player/skills.h"
#include "game/player/stages.h"
#include "game/player/weapons.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/depths.h"
#include "game/ui/screens.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;
namespace {

// Tags the turning of the light, so that this action can be stopped by itself.
constexpr int kTurn = 1;

}  // namespace

RoundIcon::RoundIcon(std::string_view ring, std::string_view picture) {
  bg = &add<Sprite>(ring);
  icon = &add<Sprite>(picture);
  // Comes before the positions, since middle() reads the size.
  setSize(bg->size());
  setAnchor(0.5f, 0.5f);
  bg->setPosition(middle());
  icon->setPosition(middle());
}

void RoundIcon::setSelected(bool status) {
  // The old light goes first, so lighting an icon twice doesn't stack two. showPressed() relies on
  // the null.
  if (hilight) hilight->removeFromParent(), hilight = nullptr;
  if (!status) return;
  hilight = &add<Sprite>("ui2/detailinfo/archive_hilight.png");
  hilight->setPosition(middle());
}

// The label is made on the first call and reused afterwards. It hangs by its top edge, 2 below the
// icon.
void RoundIcon::setLabel(std::string_view text) {
  if (!label_) {
    label_ = &add<Label>("", 20, Label::kTextFont);
    label_->setColor(kInk);
    label_->setOutline(3, kPaper);
    label_->setAnchor(0.5f, 1);
    label_->setPosition(middle().x, -2);
  }
  label_->setText(text);
}

void RoundIcon::setGrey(bool on) {
  // Both directions use the same test, so they treat the same nodes alike. Without a label it
  // matches none.
  const auto isText = [this](Node& node) { return &node == label_; };
  on ? Util::grayCascade(this, isText) : Util::unGrayCascade(this, isText);
}

void RoundIcon::showPressed(bool pressed) {
  // The picture in the middle keeps its size, and so does the widget, whose own scale is left to
  // the owner.
  for (Sprite* part : {bg, hilight})
    if (part) part->setScale(pressed ? 0.94f : 1);
}

IconSkillItem::IconSkillItem(const Settings& settings)
    : RoundIcon("ui2/detailinfo/skill_downbg.png", "ui2/detailinfo/84icon.png") {
  if (settings.isTouch) {
    setSwallows(false);
    onClick([this, f = settings.callback] {
      if (f) f(*this);
    });
  }
  if (settings.isShowName) setLabel(nameOf(settings.id));
  // Without userdata the player's own record decides about the lock.
  setId(settings.id, settings.userdata ? *settings.userdata : GameDataMgr::record());
}

std::string IconSkillItem::nameOf(std::string_view id) {
  const Skill* row = CfgMgr::getSkillConfig(id);
  if (!row) return "";
  const int element = GameDataMgr::getWeaponAttr(GameDataMgr::getFirstWeaponId());
  // An element outside 0 to 3 is pulled to the nearest, so 5 reads name 3. An empty name falls
  // back to the first.
  const std::string& name = row->name.at(size_t(std::clamp(element, 0, 3)));
  return name.empty() ? row->name[0] : name;
}

void IconSkillItem::setId(std::string_view skill, const SaveRecord& userdata) {
  id = skill;
  // An empty slot shows no picture and gets no lock here.
  const bool isEmpty = id.empty() || id.starts_with('-');
  icon->setVisible(!isEmpty);
  if (!isEmpty) {
    icon->setPicture("icons/skill/" + id + ".png");
    // The width is that of the picture just set. One 130 wide comes out at 82, one of 90 or less
    // stays as it is.
    icon->setScale(icon->width() > 90 ? 82.f / 130 : 1);
  }
  setLocked(!isEmpty && !GameDataMgr::hasSkill(id, userdata));
}

void IconSkillItem::setLocked(bool status) {
  if (lock_) lock_->removeFromParent(), lock_ = nullptr;
  // Greys what is there before the lock is added, so the lock keeps its own colours.
  setGrey(status);
  if (!status) return;
  lock_ = &add<Sprite>("ui2/detailinfo/lock1.png");
  lock_->setPosition(middle());
  lock_->setScale(0.7f);
}

IconArchiveItem::IconArchiveItem(const Settings& settings)
    : RoundIcon("ui2/detailinfo/archive_downbg.png", "ui2/detailinfo/84icon.png"), id(settings.id) {
  // Held weakly: if the target is gone by the time of the tap, the detail opens on the running
  // scene.
  if (settings.target) target_ = *settings.target;
  if (settings.isShowName) setLabel("成就名称" + id);
  if (!settings.isTouch) return;
  setSwallows(false);
  onTouch([this, area = settings.toucharea, f = settings.callback](Widget&, Phase phase, const Touch& touch) {
    // Where the touch began decides, not where it ended.
    if (phase != Phase::Ended || (area && !area->contains(touch.start))) return;
    setSelected(true);
    // Opening the detail may remove this icon, and then its callback is skipped.
    const Weak<IconArchiveItem> self(this);
    Node* target = target_ ? target_.get() : director().running();
    Screens::openOn(*target, depth::kDetail, "app.item.DetailArchiveInfo",
                    {{"id", id}, {"pos", Value::Map{{"x", 355}, {"y", 588}}}});
    if (self && f) f(*this);
  });
}

IconSublevelItem::IconSublevelItem(const Settings& settings) : main(settings.main), sub(settings.sub) {
  LayoutNode& root = addChild(CsbLoader::createNode("ui2/IconSublevelItem.csb"));
  const Image& bg = UIUtil::bindWidget<Image>(root, "bg");
  icon = &UIUtil::bindWidget<Image>(root, "icon");
  hilight = &UIUtil::bindWidget<Image>(root, "hilight");
  setSize(bg.size());
  setAnchor(0.5f, 0.5f);
  root.setPosition(width() / 2, height() / 2);
  Text& info = UIUtil::bindWidget<Text>(root, "info");
  info.setText("小关卡名称" + std::to_string(sub));
  info.setVisible(settings.isShowName);
  UIUtil::bindWidget(root, "new").setVisible(StageMgr::genStageKey(main, sub) == StageMgr::getNewestStage());
  // The chapter's last stage is drawn a third larger. showPressed() multiplies this scale, which
  // gives about 1.25 while pressed.
  if (sub == StageMgr::getSubTotal()) scale_ = 4.f / 3;
  setScale(scale_);
  // Read once and before setSelected() needs it, so a stage unlocked later takes a new icon.
  // Locked icons report taps too; the owner has to tell them apart.
  locked_ = StageMgr::isSubLock(main, sub);
  if (settings.isTouch) {
    setSwallows(false);
    onClick([this, f = settings.callback] {
      if (f) f(*this);
    });
  }
  setSelected(false);
}

void IconSublevelItem::setSelected(bool status) {
  // Stage 3 shows 3_1.png when lit and 3_0.png when not; a locked one has the same picture for
  // both.
  icon->setPicture(locked_ ? "ui2/sublevel/lock.png"
                           : "ui2/sublevel/" + std::to_string(sub) + (status ? "_1.png" : "_0.png"));
  hilight->setVisible(status);
  // Without this a second selection would add another turn to the one running. The rotation is
  // reset so that each turn begins upright.
  hilight->stopActions(kTurn);
  hilight->setRotation(0);
  if (status) hilight->run(forever(rotateBy(6, -360)), kTurn);
}

void IconSublevelItem::showPressed(bool pressed) { setScale(scale_ * (pressed ? 0.94f : 1)); }

}  // namespace game
