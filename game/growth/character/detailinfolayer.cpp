/*
 * Shows the player's figure beside four pages, of which one is visible, and opens the bag over
 * them. init builds the figure, the pages and the tabs in that order and then selects the first
 * tab; from there each change of tab passes through updateTab. That shows the page, redraws name,
 * level, power and title, and tells the page that it is seen. Events about the player lead to
 * freshPlayerInfo, which also refreshes the current page. The bag reports its sliding through a
 * callback, and the pages make room.
 */
#include "game/growth/character/detailinfolayer.h"

#include <algorithm>

#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/growth/character/equippage.h"
#include "game/growth/character/rolepage.h"
#include "game/growth/deeds/achievepage.h"
#include "game/growth/skills/skilllevelup.h"
#include "game/online/dataeye.h"
#include "game/player/deeds.h"
#include "game/player/fighting.h"
#include "game/player/lessonmarks.h"
#include "game/player/playerlevel.h"
#include "game/player/profile.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr float kRoleSize = 1.94f;
constexpr Vec2 kBeam{450, 618};  // where a message hides no tab, no picture of a thing and nothing in the bag

// Gives the constructors of the different page classes one common signature, so that kTabs can
// hold them as function pointers.
template <class Page>
New<DetailPage> make(DetailInfoLayer& screen) {
  return Node::make<Page>(screen);
}

struct TabRow {
  const char *name, *word;
  const char* icon;
  float scale;
  New<DetailPage> (*page)(DetailInfoLayer&);
};
// The order matters: a row's place is the page's index in pages_ and, plus one, its tab number.
// chooseSkill and showSkill cast pages by these numbers without a check. The names are also parts
// of widget and picture names in the layout.
constexpr TabRow kTabs[] = {
    {"role", "角色", "icons/role.png", 0.72f, make<RolePage>},
    {"equip", "装备", "icons/package/22001.png", 0.72f, make<EquipPage>},
    {"skill", "武学", "icons/package/41001.png", 0.62f, make<SkillLevelUpLayer>},
    {"achive", "成就", "ui2/detailinfo/84icon.png", 0.7f, make<AchievePage>},
};

// True while the guides aren't over and number 1003 hasn't been done; onEnter and closeByTop ask
// this before showing one.
bool isGuided() { return !GameDataMgr::allGuideOver() && !GameDataMgr::getGuide(1003); }

}  // namespace

DetailInfoLayer::DetailInfoLayer(const ScreenArguments& arguments)
    : arguments_(arguments),
      view_(addChild(CsbLoader::createNode("ui2/detailinfo.csb"))),
      statue_(UIUtil::bindWidget(view_, "relative_panel/area_roleinfo_statue")) {
  setName("DetailInfoLayer");
}

void DetailInfoLayer::init() {
  MainEnterSceneLayer::init();
  Node& lantern = UIUtil::bindWidget(view_, "lantern");
  lantern.setRotation(-3);
  lantern.run(Util::toAndFro(rotateTo(1.8, 3), rotateTo(1.8, -3)));

  role = &UIUtil::showRole(statue_, UIUtil::bindWidget(statue_, "wrap_rolestaynode").position(), true, false,
                           kRoleSize);
  role->setZ(-1);  // before the ground, behind name and power
  role->isCrowded = true;
  role->changeShow();
  show_ = &add<SkillShow>(*role, kRoleSize);
  Node& panel = UIUtil::bindWidget(view_, "relative_panel");
  // pages_ must not be longer than kTabs, which is read with the same index. The pages start
  // hidden, and updateTab shows the chosen one.
  for (size_t i = 0; i < pages_.size(); ++i) {
    pages_[i] = &panel.addChild(kTabs[i].page(*this));
    pages_[i]->setName(std::string("page_") + kTabs[i].name);
    pages_[i]->setVisible(false);
  }
  Button& pouch = UIUtil::bindTouchEvent_CCBUTTON(view_, "btn_package", [this] {
    audio::playSound(AudioUtil::UIEffect.at("btn_click"));
    openBag(PackageItemLayer::kBag);
  });
  const Vec2 middle{pouch.width() / 2, pouch.height() / 2};
  if (Node* glow = CsbLoader::playCsb(pouch, "KnapsackGlow.csb", {.isloop = true, .pos = middle}))
    glow->setZ(-1);
  UIUtil::bindTouchEvent_CCBUTTON(statue_, "btn_flagname", [this] { btn_flagname_handler(); });
  buildTabs();
  // Comes after everything above, because updateTab reaches for the pages, the figure and the
  // performance.
  t->select(kRole);

  UIUtil::toastsAt(*this, kBeam);
  GameDataMgr::setCurBulletScreenId("roleinfo");
  UIUtil::requestScreenDataFromServer(*this);
  DataEye::remainsStat("mainscene_rolebtn_click");
}

void DetailInfoLayer::buildTabs() {
  t = &add<RadioMenu>();
  t->setName("tabs");
  for (const TabRow& row : kTabs) {
    auto tab = Node::make<RadioMenu::Tab>("ui2/detailinfo/btn_" + std::string(row.name) + "_");
    tab->setName(std::string("tab_") + row.name);
    tab->setPosition(UIUtil::bindWidget(view_, "absolute_panel/wrap_btn" + std::string(row.name)).position());
    // Icon first, then word: updateTab finds them as children 0 and 1.
    tab->add<Sprite>(row.icon).setScale(row.scale);
    Label& word = tab->add<Label>(row.word, 22.f);
    word.setColor(kGold);
    word.setOutline(3, kInk);
    t->addItem(std::move(tab));
  }
  t->onSelectedCallback = [this](RadioMenu& menu, RadioMenu::Tab&, RadioMenu::Tab&) {
    updateTab(menu.getCurIndex());
    if (tabindex == kEquip) DataEye::remainsStat("main_role_equip_click");
  };
}

void DetailInfoLayer::updateTab(int tab) {
  // Set before anything else, since freshPlayerInfo below picks the page to refresh by it. Tabs
  // count from 1; 0 would lead outside pages_.
  tabindex = tab;
  for (int i = 1; i <= t->count(); ++i) {  // the chosen one is larger
    const RadioMenu::Tab& item = *t->getItem(i);
    item.children()[0]->setPosition(item.width() / 2, item.height() / 2 + 4);
    item.children()[1]->setPosition(item.width() / 2, 8);
  }
  for (size_t i = 0; i < pages_.size(); ++i) pages_[i]->setVisible(int(i) + 1 == tab);
  UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(view_, "btn_package"), tab != kAchieve);
  UIUtil::bindWidget(statue_, "battlevalue_downbg").setVisible(tab != kRole);  // that page has its own
  freshPlayerInfo();
  // A performance that is running isn't cut short by a change of tab.
  if (!show_->isPerforming()) role->playAnimation(role->anistay, true);
  pages_[size_t(tab - 1)]->shown();
}

// subindex counts for the skills page alone, and 0 or less leaves that page as it is.
void DetailInfoLayer::select(int tab, int subindex) {
  t->select(tab);
  if (tab == kSkills && subindex > 0) pages_[kSkills - 1]->jumptoTab(subindex);
}

void DetailInfoLayer::freshPlayerInfo() {
  using namespace UIUtil;
  Text &name = bindWidget<Text>(statue_, "name"), &level = bindWidget<Text>(statue_, "name_lvl");
  level.setText(std::to_string(PlayerDataManager::getPlayerLvl()) + "级");
  // The level follows the name, whose width differs from player to player.
  level.setX(name.box().right() + 10);
  Text& power = bindWidget<Text>(statue_, "battlevalue_downbg/battlevalue");
  const auto fighting = int64_t(GameDataMgr::calcFighting());
  rollLabel(&power.label(), fighting, 0.2);
  // Up to four digits keep full size; six are drawn at 4/6, about 0.67.
  power.setScale(std::min(1.f, 4 / float(std::to_string(fighting).size())));  // up to its plate's edge
  Text& title = bindWidget<Text>(statue_, "flagname");
  title.setText(GameDataMgr::getFlagText());
  title.setColor(inked(GameDataMgr::getFlagColorByLevel(GameDataMgr::getCurFlagLevel())));
  UIUtil::narrow(title, 124);
  pages_[size_t(tabindex - 1)]->refresh();
}

void DetailInfoLayer::refreshRole() { role->changeShow(); }

void DetailInfoLayer::chooseSkill(const std::string& id) {
  static_cast<EquipPage*>(pages_[kEquip - 1])->chooseSkill(id);
}

void DetailInfoLayer::showSkill(const std::string& id) {
  select(kSkills);
  static_cast<SkillLevelUpLayer*>(pages_[kSkills - 1])->choose(id);
}

PackageItemLayer& DetailInfoLayer::openBag(std::string from, int index) {
  PackageItemLayer& bag = add<PackageItemLayer>(
      PackageItemLayer::Settings{.from = std::move(from), .index = index, .slides = [this](bool in) {
                                   for (DetailPage* page : pages_) page->giveWay(in);
                                   if (tabindex == kRole)
                                     UIUtil::bindWidget(statue_, "battlevalue_downbg").setVisible(in);
                                 }});
  _packageItemLayer = bag;
  return bag;
}

void DetailInfoLayer::btn_flagname_handler() {
  Node& title = UIUtil::bindWidget(statue_, "flagname");
  const auto blinks = [&title] { title.run(sequence(fadeOut(0.15), fadeIn(0.15))); };
  blinks();
  ScreenArguments arguments{{"pos", Value::Map{{"x", title.x() + 140}, {"y", title.y() - 17}}}};
  // The list of titles may outlive this screen, hence guarded. After a choice the text is renewed
  // first and then blinks, to show what has changed.
  arguments.on("callback", guarded(*this, [this, blinks] {
                 freshPlayerInfo();
                 blinks();
               }));
  Screens::openOn(*this, 0, "app.item.DetailFlagInfo", arguments);
}

// --- coming and going

void DetailInfoLayer::onEnter() {
  MainEnterSceneLayer::onEnter();
  Notification::addListener(*this, "EVENT_ROLEINFO_MODIFY", [this](const Value&) { freshPlayerInfo(); });
  gameAddListener(DATA_EVENT_REFRESH_ROLEBUFF, *this, [this](const Value&) { freshPlayerInfo(); });
  Notification::addListener(*this, "EVENT_ROLEANIM_MODIFY", [this](const Value&) { refreshRole(); });
  // Counted on each entry, because things may have been spent or won on another screen.
  countBelongings();  // she may come from the forge or the bells
  UIUtil::popAchievement(
      [] {
        gameDispatcher(EVENT_UPDATE_UI, Value::Map{{"tag", "achievelistview"}});
      },
      this, UIUtil::Place::Character);
  UIUtil::bindMark(*t->getItem(kAchieve), "AchiveRewardNotice");
  UIUtil::checkAchiveReward();
  listenToGuides();
  // A number outside the range of tabs keeps the tab that is already chosen.
  if (const int tab = int(arguments_["index"].integer()); tab >= kRole && tab <= kAchieve)
    select(tab, int(arguments_["subindex"].integer()));
}

void DetailInfoLayer::listenToGuides() {
  Notification::addListener(*this, "zhuangbei", [this](const Value&) { select(kEquip); });
  if (isGuided()) UIUtil::showGuide(1002);
}

void DetailInfoLayer::closeByTop() {
  if (isGuided()) UIUtil::showGuide(1003);
}

}  // namespace game
