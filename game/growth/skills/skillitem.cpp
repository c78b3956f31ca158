/*
 * Draws a skill as a stack of centred pictures: ring, icon, lock and a red mark. setId changes the
 * skill and ends in updateUI, which picks the pictures by the state. setSelected merely stores its
 * flag, so updateUI must follow before the change can be seen.
 */
#include "game/growth/skills/skillitem.h"

#include <algorithm>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/skills.h"
#include "game/player/skills.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr float kIcon = 0.6f;
constexpr int kTurn = 1;

}  // namespace

// The member is clamped because it serves as an index into the skill's icons: 5 becomes 3, and -1
// becomes 0.
SkillItem::SkillItem(std::string id, int weaponType) : weaponType(std::clamp(weaponType, 0, 3)) {
  const auto layer = [this](const char* picture) {
    Sprite& sprite = add<Sprite>(picture);
    // The first picture gives the item its size, and the later ones are centred by it, so bg has
    // to come first.
    if (size_.width <= 0) setSize(sprite.size());
    sprite.setPosition(size_.width / 2, size_.height / 2);
    return &sprite;
  };
  setAnchor(0.5f, 0.5f);
  bg = layer("ui/main/zur-anniu-hei-2.png");
  icon = layer("ui2/blankhold.png");
  icon->setScale(kIcon);
  fg = layer("ui/main/zur-anniu-hei-1.png");
  // Added after the icon but drawn beneath it.
  fg->setZ(-1);
  mask = layer("ui2/detailinfo/lock1.png");
  mask->setScale(kIcon);
  mark = layer("#dot-red.png");
  mark->setPosition(size_.width - 12, size_.height - 12);
  setId(id);
}

void SkillItem::setId(const std::string& id) {
  _id = id;
  if (const Skill* row = CfgMgr::getSkillConfig(id)) {
    icon->setPicture(row->icon[size_t(weaponType)]);
    UIUtil::fitInto(*icon, 130 * kIcon);
  }
  // Before updateUI, which takes the mark away again if the item is selected.
  setMarkVisible(GameDataMgr::skillItemNeedMark(id));
  updateUI();
}

void SkillItem::updateUI() {
  const std::string ring = _selected ? "ui/main/zur-anniu-hong-" : "ui/main/zur-anniu-hei-";
  fg->setPicture(ring + "1.png");
  bg->setPicture(ring + "2.png");
  if (_selected) {
    // Being selected counts as seen: the mark goes from the player's data as well as from the
    // picture.
    GameDataMgr::removeSkillItemMark(_id);
    setMarkVisible(false);
  }
  const bool isOwned = GameDataMgr::getSkill(_id);
  icon->setVisible(isOwned);
  mask->setVisible(!isOwned);
}

void SkillItem::selectAnim(bool on) {
  // The old turn is stopped first, so calling this twice with true does not make the ring spin at
  // double speed.
  fg->stopActions(kTurn);
  fg->setRotation(0);
  if (on) fg->run(forever(rotateBy(6, 360)), kTurn);
}

void SkillItem::setMarkVisible(bool on) { mark->setVisible(on); }

}  // namespace game
