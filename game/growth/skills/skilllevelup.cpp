/*
 * Lets the player look through the skills of one weapon's school at a time, raise them and put
 * them into one of three slots. A tab goes through updateTab, which stores the school in tabIndex
 * and chooses its first skill. From there reFreshRightView picks what the right side shows, and
 * refreshLeftArea writes the details of the chosen skill. Both read shared state, tabIndex and id,
 * so these must be set before either is called. Raising or wearing a skill ends by drawing again
 * what has changed.
 */
#include "game/growth/skills/skilllevelup.h"

#include <algorithm>

#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/schools.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/skills.h"
#include "game/growth/character/detailinfolayer.h"
#include "game/online/dataeye.h"
#include "game/player/bag.h"
#include "game/player/bagdeeds.h"
#include "game/player/forge.h"
#include "game/player/forgework.h"
#include "game/player/kongfu.h"
#include "game/player/playerlevel.h"
#include "game/player/skills.h"
#include "game/player/wearing.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

// passive and event may be empty: reFreshRightView then hides the passive's text with its
// background, and study sends no event.
struct Tab {  // by school
  const char *tab, *title, *art, *passive, *event;
};
constexpr Tab kTabs[] = {
    {"ui2/detailinfo/radio_skill_dajian_", "白岳剑法", "", "被攻击时有5%的几率触发减伤效果，减免5%所有伤害",
     ""},
    {"ui2/detailinfo/radio_skill_shuangdao_", "雾隐刀法", "ui2/detailinfo/ui_jineng2_dao.png",
     "攻击时有5%的几率触发暴击效果，使暴击伤害提高100%", "解锁双刀"},
    {"ui2/detailinfo/radio_skill_changqiang_", "怒涛枪术", "ui2/detailinfo/ui_jineng2_qiang.png",
     "攻击时有2%的几率触发重击效果，使敌人眩晕1秒", "解锁长枪"},
    {"ui2/detailinfo/radio_skill_gongjian_", "落日弓术", "ui2/detailinfo/ui_jineng2_gong.png", "", ""},
};
// tabOf clamps to School::Last, so a school without a row here would read past the end of the
// table.
static_assert(std::size(kTabs) == School::Last);
// Schools count from 1, rows from 0. An index out of range gets the nearest row: 0 gives the first
// and 9 the fourth.
const Tab& tabOf(int index) { return kTabs[size_t(std::clamp(index, 1, int(School::Last)) - 1)]; }

constexpr int kColumns = 3;
// "246%": the number that the next level changes.
std::string grown(const std::string& now, const std::string& next) {
  constexpr const char* kNumber = "0123456789.%";
  // From "deals 240%" to "deals 246%" the texts first differ at the 6, index 8. The search back
  // from there stops at the space, index 5, so the number begins at 6 and "246%" is cut out whole,
  // not just its changed digit.
  const auto differs = std::ranges::mismatch(now, next).in2;
  const size_t before = next.find_last_not_of(kNumber, size_t(differs - next.begin()));
  const size_t begin = before == std::string::npos ? 0 : before + 1;
  // When the number ends the text, the search finds nothing and the length becomes huge; substr
  // cuts it to what is left.
  return next.substr(begin, next.find_first_not_of(kNumber, begin) - begin);
}

// kLowest is the least height of the scrolled area. Three rows need 3 * 159 = 477 and still get
// 478; a fourth makes it 636.
constexpr float kCellWide = 187, kCellHigh = 159, kLowest = 478, kIcon = 1.08f;

}  // namespace

// panel_ has to be bound first, since the other widgets are looked up inside it. Members are set
// up in the order of their declaration, so panel_ must stay ahead of them in the header.
SkillLevelUpLayer::SkillLevelUpLayer(DetailInfoLayer& owner)
    : DetailPage(owner),
      panel_(UIUtil::bindWidget(addChild(CsbLoader::createNode("ui2/SkillLevelUp.csb")), "relative_panel")),
      left_(UIUtil::bindWidget(panel_, "left_info_node")),
      lock_(UIUtil::bindWidget(panel_, "lock_layout")),
      unlock_(UIUtil::bindWidget(panel_, "unlock_layout")),
      list_(UIUtil::bindWidget<ScrollView>(panel_, "listcommon")) {
  UIUtil::bindTouchEvent_CCBUTTON(left_, "btn_qh", [this] { btn_qh_handler(); });
  UIUtil::bindTouchEvent_CCBUTTON(left_, "btn_use", [this] { btn_use_handler(); });
  price_ = &UIUtil::bindWidget(left_, "ybnum").add<PriceRow>(Reward{}, 30.f);
  // The id is just a start value, which refreshLeftArea replaces with the chosen skill.
  picture_ = &UIUtil::bindWidget(left_, "info_icon")
                  .add<IconSkillItem>(IconSkillItem::Settings{.id = "41001", .isTouch = false});
  picture_->setScale(1.25f);

  tabs_ = &panel_.add<RadioMenu>();
  for (int i = 1; i <= 4; ++i) {
    RadioMenu::Tab& tab = tabs_->addItem(Node::make<RadioMenu::Tab>(tabOf(i).tab));
    tab.setName("school_" + std::to_string(i));
    tab.setScale(0.88f);
    tab.setPosition(UIUtil::bindWidget(panel_, "wrap_radio" + std::to_string(i)).position());
  }
  tabs_->onSelectedCallback = [this](RadioMenu& menu, RadioMenu::Tab&, RadioMenu::Tab&) {
    updateTab(menu.getCurIndex());
  };
}

void SkillLevelUpLayer::onEnter() {
  // A book is learnt, or a weapon of another school is worn now: from the bag, for which this page fades out.
  for (const char* event : {"kongfuunlock", "NOTICE_EQUIP_CHANGED"})
    gameAddListener(event, *this, [this](const Value&) {
      // A hidden page can skip this, because shown() draws everything anew through refreshView.
      if (!isVisible()) return;
      reFreshRightView();
      refreshLeftArea(id);
    });
}

void SkillLevelUpLayer::refreshView() { jumptoTab(GameDataMgr::getCurWeaponIndex()); }

// A school outside 1 to 4 goes to the nearest tab. updateTab is called here directly, so the page
// is drawn whether or not select runs the menu's callback.
void SkillLevelUpLayer::jumptoTab(int school) {
  tabs_->select(std::clamp(school, 1, 4));
  updateTab(tabs_->getCurIndex());
}

// tabIndex is set first because choose draws the right side from it. The overlay with the three
// slots is closed since it shows those of the school being left. The school's list must hold at
// least one skill.
void SkillLevelUpLayer::updateTab(int school) {
  tabIndex = school;
  closeWearing();
  choose(GameDataMgr::getSkillListByIndex(school).front());
}

// id is stored before the right side is drawn, as initListView compares each icon with it to mark
// the chosen one. A skill of another school would leave no icon marked.
void SkillLevelUpLayer::choose(const std::string& skill) {
  id = skill;
  reFreshRightView();
  refreshLeftArea(id);
}

// --- the sheet at the right

void SkillLevelUpLayer::reFreshRightView() {
  const School& school = schoolOf(tabIndex);
  const bool isLearnt = GameDataMgr::isStudyKongFu(ItemId(int64_t(school.weapons)));
  // A book counts just while the school isn't learnt. That keeps the three states apart: the list
  // if learnt, unlock_ if the book is in the bag, lock_ if neither.
  const bool hasBook = !isLearnt && PackageDataManager::getItemNum(school.book) > 0;
  list_.setVisible(isLearnt);
  left_.setVisible(isLearnt);
  lock_.setVisible(!isLearnt && !hasBook);
  unlock_.setVisible(hasBook);
  UIUtil::bindWidget<Sprite>(panel_, "school_bg")
      .setPicture("ui/character/school-" + std::to_string(tabIndex) + ".png");
  UIUtil::bindWidget(panel_, "school_bg").setVisible(isLearnt);
  if (isLearnt)
    initListView();
  else
    showSchool(hasBook ? unlock_ : lock_);
  const char* passive = tabOf(tabIndex).passive;
  for (const char* part : {"info_bg_1", "info_1"}) UIUtil::bindWidget(panel_, part).setVisible(*passive);
  UIUtil::setText(panel_, "info_1", passive);
}

// Fills one of the two sheets for a school not yet learnt. lock_ gets the count of fragments, such
// as "(3/10)", and is done; unlock_ gets the book and the button to learn it.
void SkillLevelUpLayer::showSchool(Node& view) {
  const School& school = schoolOf(tabIndex);
  UIUtil::setText(view, "title", tabOf(tabIndex).title);
  UIUtil::bindWidget<Image>(view, "weapon_bg").setPicture(tabOf(tabIndex).art);
  if (&view == &lock_) {
    const ItemId fragment = school.fragment;
    UIUtil::setText(view, "info_2",
                    UIUtil::getNameById(fragment) + "(" +
                        std::to_string(PackageDataManager::getItemNum(fragment)) + "/" +
                        std::to_string(GameDataMgr::getKongFuMapNeedCount(fragment)) + ")");
    return;
  }
  // Each refresh builds the book and its button again, so the former ones must go first or they
  // would pile up in the sheet.
  if (book_) book_->removeFromParent();
  book_ = &UIUtil::bindWidget(view, "book_node").add<Node>();
  book_->addChild(UIUtil::createIconItem(school.book)).setScale(0.9f);
  // Sliding off the button counts as a press; one touch learns once.
  auto& learn = book_->add<ControlButton>(ControlButton::Settings{.background = "ui2/btn/btn_yello_2.png",
                                                                  .text = "习得",
                                                                  .textsize = 24,
                                                                  .textcolor = kCream,
                                                                  .scale = 1.4f,
                                                                  .originalscale = 1.55f,
                                                                  .outCallback = true});
  learn.setName("btn_study");
  learn.setScale(1.55f);
  learn.setPosition(226, 0);
  learn.onButtonRelease([this] { study(); });
  UIUtil::showFinger(*book_, learn.x() + 80, learn.y() + 20);  // beside the word, above the last line
}

void SkillLevelUpLayer::study() {
  const char* event = tabOf(tabIndex).event;
  // If the book can't be learnt, the page stays as it is and nothing is reported.
  if (!BagDeeds::study(schoolOf(tabIndex).book)) return;
  updateTab(tabIndex);
  // The callback gets its own copy of whether these are the blades, as tabIndex may have changed
  // by the time it runs.
  UIUtil::popLvlupDlg(nullptr, {UIUtil::kNewSkill}, [isBlades = tabIndex == School::Blades] {
    if (isBlades) UIUtil::showDearDLg();
  });
  if (*event) DataEye::eventStat(event);
  DataEye::remainsStat("guide_getskill_click");
}

void SkillLevelUpLayer::initListView() {
  const Texts skills = GameDataMgr::getSkillListByIndex(tabIndex);
  Node& inner = list_.inner();
  inner.removeChildren();
  // Rounds up to whole rows: 3 skills give (3 - 1) / 3 + 1 = 1 row, 4 give 2.
  const int rows = (int(skills.size()) - 1) / kColumns + 1;
  const float high = std::max(float(rows) * kCellHigh, kLowest);
  list_.setInnerSize({kCellWide * kColumns, high});
  for (size_t i = 0; i < skills.size(); ++i) {
    auto& icon = inner.add<IconSkillItem>(IconSkillItem::Settings{
        .id = skills[i], .isShowName = true, .callback = [this](IconSkillItem& tapped) {
          tapSkill(tapped);
        }});
    icon.setName("skill_" + skills[i]);
    icon.setScale(kIcon);
    // Heights count from the bottom, so rows are taken off the full height. Skill 4 (from 0) of a
    // list 478 high stands in column 1, row 1: x = 187 * 1.5 = 280.5, y = 478 - 238.5 + 12 =
    // 251.5.
    icon.setPosition(kCellWide * (float(i % kColumns) + 0.5f),
                     high - kCellHigh * (float(i / kColumns) + 0.5f) + 12);
    // The icons are new after each rebuild, so the selection is found again by id.
    if (skills[i] == id) {
      icon.setSelected(true);
      selected_ = icon;
    }
    if (!GameDataMgr::isInCurSkills(skills[i]) || !GameDataMgr::getSkill(skills[i])) continue;
    // The badge is added beside the icon, not to it, so the icon's scale doesn't change its size
    // or offset.
    Sprite& badge = inner.add<Sprite>("ui2/detailinfo/ui_jineng_yixiedai.png");
    badge.setName("worn_" + skills[i]);
    badge.setScale(0.7f);
    badge.setPosition(icon.position() + Vec2{32, -32});
  }
  list_.jumpToTop();
}

// Moves the mark from one icon to the other without a rebuild, which would throw the list back to
// its top. selected_ is weak, as a rebuild may have removed the icon it pointed to.
void SkillLevelUpLayer::tapSkill(IconSkillItem& icon) {
  if (selected_) selected_->setSelected(false);
  selected_ = icon;
  icon.setSelected(true);
  refreshLeftArea(icon.id);
  perform(icon.id);
}

// She can show a skill just with a weapon of its school in hand; otherwise a toast says so.
void SkillLevelUpLayer::perform(const std::string& skill) {
  if (GameDataMgr::getCurWeaponIndex() == tabIndex)
    screen.roleShowSkill(skill);
  else
    UIUtil::toast("当前武器无法展示此技能");
}

// --- the scroll at the left

void SkillLevelUpLayer::refreshLeftArea(const std::string& skill) {
  id = skill;
  // A skill without a row in the table leaves the old texts standing, though id has already
  // changed.
  const Skill* row = CfgMgr::getSkillConfig(id);
  if (!row) return;
  const int level = GameDataMgr::getSkillLv(id);
  const auto write = [this](const char* name, const std::string& text) {
    UIUtil::setText(left_, name, text);
  };
  picture_->setId(id);
  write("info_name", row->name[0]);
  write("info_curlevel", std::to_string(level) + "级");
  write("info_desc", row->level(level).desc1);
  write("info_mana", "内力消耗 " + std::to_string(int64_t(row->level(level).nlcost)));
  write("lock_bg/info_unlocklevel", std::to_string(row->unlock) + "级解锁");

  const bool isOpen = PlayerDataManager::getPlayerLvl() >= row->unlock, isFull = level >= row->top;
  const bool isOwned = GameDataMgr::getSkill(id);
  // level + 1 is looked up just below the top level, so no level past the last is asked for.
  write("info_next",
        isOpen && !isFull ? "下一级 " + grown(row->level(level).desc1, row->level(level + 1).desc1) : "");
  UIUtil::bindWidget(left_, "lock_bg").setVisible(!isOpen);
  UIUtil::bindWidget(left_, "lable_yimanji").setVisible(isOpen && isFull);
  price_->setPrice(isOpen && !isFull ? Forge::skillCost(id) : Reward{});
  // Raising needs three things: her level is high enough, the skill isn't at its top, and she owns
  // it. The price above doesn't depend on owning it.
  UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(left_, "btn_qh"), isOpen && !isFull && isOwned);
  UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(left_, "btn_use"), Wearing::canWearSkill(id));
}

void SkillLevelUpLayer::btn_qh_handler() {
  const Skill* row = CfgMgr::getSkillConfig(id);
  if (!row) return;
  if (GameDataMgr::getSkillLv(id) >= row->top) return UIUtil::toast("技能[" + row->name[0] + "]已达到最高级");
  const Transaction::Outcome raised = Forge::raiseSkill(id);
  // What is lacking comes before the general refusal, so that a shortage leads to the offer to
  // charge and not to a mere toast.
  if (!raised.lacking.empty()) return UIUtil::askCharge(raised.lacking);
  if (!raised) return UIUtil::toast(raised.why);
  // Read again after the raise: the level before it would give the wrong text and miss the step to
  // the top, which brings up the achievement.
  const int level = GameDataMgr::getSkillLv(id);
  UIUtil::toast("恭喜!技能[" + row->name[0] + "]成功升级到" + std::to_string(level) + "级");
  screen.showSkillLvlUpEffect();
  refreshLeftArea(id);
  screen.freshPlayerInfo();
  if (level >= row->top) UIUtil::popAchievement(nullptr, this);
}

// --- which three she takes along

void SkillLevelUpLayer::closeWearing() {
  // wearing_ is weak, so this may be called at any time and does nothing once the overlay is gone.
  if (wearing_) wearing_->removeFromParent();
}

// Opens the choice of slot over the whole character screen. An overlay still open is closed first,
// so two can't lie on each other. Back or a touch on the layer behind closes it with nothing
// changed.
void SkillLevelUpLayer::btn_use_handler() {
  closeWearing();
  Node& overlay = screen.addChild(CsbLoader::createNode("ui2/skillLayout.csb"), 10000);
  wearing_ = overlay;
  overlay.listenBack([this] { closeWearing(); });
  UIUtil::bindTouchEvent<Panel>(overlay, "swallowLayer", [this] { closeWearing(); });
  for (int slot = 1; slot <= 3; ++slot) {
    Node& place = UIUtil::bindWidget(overlay, "node_" + std::to_string(slot));
    auto& button = place.add<ControlButton>(
        ControlButton::Settings{.background = "ui2/detailinfo/skill_downbg.png", .scale = 0.9f});
    button.setName("slot_" + std::to_string(slot));
    const std::string worn = GameDataMgr::getUseSkills(tabIndex, slot);
    Sprite& icon = button.add<Sprite>("icons/skill/" + worn + ".png");
    UIUtil::fitInto(icon, 82);
    icon.setPosition(button.width() / 2, button.height() / 2);
    Label& word = place.add<Label>("更换", 30.f, Label::kTextFont);
    word.setColor(kCream);
    word.setPosition(0, -72);
    UIUtil::outline(word);
    button.onButtonPressed([this, slot] { wear(slot); });
  }
}

// A refusal leaves the overlay open for another slot. After success the pressed button goes with
// the overlay, so the rest works with the page and a copy of the id. The right side is rebuilt to
// move the badges.
void SkillLevelUpLayer::wear(int slot) {
  if (!Wearing::wearSkill(id, slot)) return;
  const std::string worn = id;
  closeWearing();
  refreshLeftArea(worn);
  reFreshRightView();
  screen.freshPlayerInfo();
  perform(worn);
}

}  // namespace game
