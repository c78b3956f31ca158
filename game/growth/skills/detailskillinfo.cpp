/*
 * Shows a skill's details in two popups that share one routine for the texts. DetailSkillInfo
 * lists the worn skills and the others of the weapon's type; a tap goes to select, which remembers
 * the icon and decides which buttons can be seen. The buttons close the popup and hand the chosen
 * skill to the DetailInfoLayer that holds it. DetailSkillInfoForShow has no list and reads the
 * level from the record it was given.
 */
#include "game/growth/skills/detailskillinfo.h"

#include <algorithm>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/skills.h"
#include "game/growth/character/detailinfolayer.h"
#include "game/player/forge.h"
#include "game/player/skills.h"
#include "game/ui/softly.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

constexpr float kCell = 114;

// The callers pass the level text and the words before the cost, as the two popups phrase them
// differently.
void show(Node& sheet, const Skill& skill, int lv, const std::string& level, const std::string& cost) {
  const auto write = [&sheet](const char* name, const std::string& text) {
    UIUtil::setText(sheet, name, text);
  };
  write("infodesc", skill.level(lv).desc1);
  write("name", skill.name[0]);
  write("infolevel", level);
  write("infomana", cost + std::to_string(int64_t(skill.level(lv).nlcost)));
}

}  // namespace

DetailSkillInfo::DetailSkillInfo(const ScreenArguments& arguments)
    : DetailPopup("ui2/DetailSkillInfo_vk2.csb", ItemId(arguments["id"].text()), posOf(arguments)) {
  UIUtil::bindTouchEvent_CCBUTTON(contentnode, "btn_qh", [this] { btn_qh_handler(); });
  UIUtil::bindTouchEvent_CCBUTTON(contentnode, "btn_genghuan", [this] { btn_genghuan_handler(); });
  // Both start hidden; select brings back only label_mainji.
  for (const char* name : {"label_mainji", "lable_xiedai"})
    UIUtil::bindWidget(contentnode, name).setVisible(false);
}

void DetailSkillInfo::onEnter() {
  auto& list = UIUtil::bindWidget<ListView>(contentnode, "skilllist");
  const Texts worn = GameDataMgr::getCurSkills();
  for (const std::string& skill : worn) addCell(list, skill);
  // Worn skills are already in the list, so they are skipped here and none appears twice.
  for (const std::string& skill : GameDataMgr::getSkillListByWeaponType(GameDataMgr::getCurWeaponType()))
    if (std::ranges::find(worn, skill) == worn.end()) addCell(list, skill);
}

void DetailSkillInfo::addCell(ListView& list, const std::string& skill) {
  Node& cell = list.append(Node::make<Node>());
  cell.setSize({kCell, kCell});
  auto& icon = cell.add<IconSkillItem>(
      IconSkillItem::Settings{.id = skill, .callback = [this](IconSkillItem& tapped) { select(tapped); }});
  icon.setName("choice_" + skill);
  icon.setPosition(kCell / 2, kCell / 2);
  if (GameDataMgr::isInCurSkills(skill) && GameDataMgr::hasSkill(skill)) {
    Sprite& badge = cell.add<Sprite>("ui2/detailinfo/ui_jineng_yixiedai.png");
    badge.setScale(0.7f);
    badge.setPosition(kCell / 2 + 14, 20);
  }
  // The first cell is chosen at once so that there is always a choice, and the cell of the wanted
  // id takes over when it comes. If that id is not in the list, the first stays chosen.
  if (!chosen_ || skill == id.text()) select(icon);
}

void DetailSkillInfo::select(IconSkillItem& icon) {
  if (chosen_) chosen_->setSelected(false);
  // The choice moves even if the skill has no row; then the texts and buttons keep their former
  // state.
  chosen_ = icon;
  icon.setSelected(true);
  const Skill* row = CfgMgr::getSkillConfig(icon.id);
  if (!row) return;
  const int lv = GameDataMgr::getSkillLv(icon.id);
  show(contentnode, *row, lv, std::to_string(lv) + "级", "内力消耗 ");

  const bool isOwned = GameDataMgr::hasSkill(icon.id), isWorn = GameDataMgr::isInCurSkills(icon.id);
  // A full skill shows the label in place of btn_qh. At level 3 of 5 an owned skill has btn_qh, at
  // 5 the label; one not owned has neither, nor btn_genghuan.
  const bool isFull = lv >= row->top;
  UIUtil::bindWidget(contentnode, "label_mainji").setVisible(isOwned && isFull);
  UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(contentnode, "btn_qh"), isOwned && !isFull);
  UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(contentnode, "btn_genghuan"), isOwned && !isWorn);
}

void DetailSkillInfo::btn_qh_handler() {
  const std::string skill = chosen_->id;
  // Skill and parent are read before closing, since afterwards the popup may have left its parent.
  // Under any other parent it just closes.
  auto* screen = dynamic_cast<DetailInfoLayer*>(parent());
  closeSoftly(*this);
  if (screen) screen->showSkill(skill);
}

void DetailSkillInfo::btn_genghuan_handler() {
  if (!chosen_) return UIUtil::toast("你没有选择要替换的技能!");
  const std::string skill = chosen_->id;
  // Skills not yet owned can be chosen in the list too, so ownership is checked again before the
  // exchange.
  if (!GameDataMgr::hasSkill(skill)) return UIUtil::toast("你选择的技能还未解锁哦!");
  auto* screen = dynamic_cast<DetailInfoLayer*>(parent());
  closeSoftly(*this);
  if (screen) screen->chooseSkill(skill);
}

DetailSkillInfoForShow::DetailSkillInfoForShow(const ScreenArguments& arguments)
    : DetailPopup("ui2/DetailskillInfoForShow_vk2.csb", ItemId(arguments["id"].text()), posOf(arguments)) {
  const Skill* row = CfgMgr::getSkillConfig(id.text());
  if (!row) return;
  // From here on the level is that of the record's owner, not of the player who looks.
  const SaveRecord owner = SaveRecord::read(arguments["data"]);
  // The upper bound is at least 1, because clamp needs it no lower than the lower one. A level of
  // 0 with a top of 5 is shown as 1/5.
  const int lv = std::clamp(GameDataMgr::getSkillLv(id.text(), owner), 1, std::max(row->top, 1));
  show(contentnode, *row, lv, "等级 " + std::to_string(lv) + "/" + std::to_string(row->top), "耗蓝 ");
}

}  // namespace game
