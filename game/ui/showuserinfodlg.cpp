/*
 * Shows one player's record as a profile window. The constructor takes a checked copy of the
 * record and fills the layout from it: worn things, skills, progress, and bars that compare him
 * with the player's own record. onEnter adds what comes later, the figure after half a second and
 * the likes when their answer arrives. The copy is const and belongs to the dialog, and the
 * methods that fill the window read from it, not from the arguments.
 */
#include "game/ui/showuserinfodlg.h"

#include <algorithm>

#include "game/core/schools.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"
#include "game/core/tables/items.h"
#include "game/core/tables/skills.h"
#include "game/core/texts.h"
#include "game/online/netfunctions.h"
#include "game/player/bag.h"
#include "game/player/fighting.h"
#include "game/player/profile.h"
#include "game/player/skills.h"
#include "game/player/stages.h"
#include "game/ui/colors.h"
#include "game/ui/rolefigure.h"
#include "game/ui/roundicon.h"
#include "game/ui/squareicon.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr int kStages = 10;         // of a chapter
constexpr float kSlotScale = 0.8f;  // of the worn things

// Things that this version doesn't know, and numbers that can't be.
SaveRecord checked(const Value& stored) {
  // Without "userdata" the player's own record is copied, so the repairs below never reach the
  // live one.
  SaveRecord record = stored.isNone() ? GameDataMgr::record() : SaveRecord::read(stored);
  const SaveRecord fresh;
  const auto exists = [](const ItemId& id) { return CfgMgr::getEquipInfo().find(id.base()) != nullptr; };
  // Weapon and clothes fall back to those of a fresh record when they are of the wrong kind or
  // missing in the equipment table. Decorations become kNoItem instead, since their places may be
  // empty and showWorn draws a frame for that.
  if (record.curWeapons.kind() != PackageDataManager::TYPE_WEAPON || !exists(record.curWeapons))
    record.curWeapons = fresh.curWeapons;
  if (record.curClothes.kind() != PackageDataManager::TYPE_CLOTHE || !exists(record.curClothes))
    record.curClothes = fresh.curClothes;
  for (ItemId& decor : record.curDecors)
    if (decor.kind() != PackageDataManager::TYPE_DECOR || !exists(decor)) decor = kNoItem;
  // Goes through the skill sets by pointer, so that the names are replaced in the record itself. A
  // name without a configuration becomes kNoItem.
  for (auto* skills : {&record.useSkills1, &record.useSkills2, &record.useSkills3, &record.useSkills4})
    for (std::string& skill : *skills)
      if (!CfgMgr::getSkillConfig(skill)) skill = kNoItem;
  record.nickName = Util::stringsub(Util::oneLine(record.nickName), 16);
  record.curFlagName = Util::stringsub(Util::oneLine(record.curFlagName), 16);
  if (record.nickName.empty() || record.nickName == record.userId) record.nickName = "青岚";  // a guest
  // Written as a negated range so that NaN, which fails both comparisons, becomes 0 as well, like
  // negative, infinite and huge values.
  if (!(record.fight >= 0 && record.fight < 1e9)) record.fight = 0;
  record.towerhistory = std::max(record.towerhistory, 0);
  record.championCount = std::max(record.championCount, 0);
  record.achieveValue = std::max<int64_t>(record.achieveValue, 0);
  return record;
}

}  // namespace

ShowUserInfoDlg::ShowUserInfoDlg(const ScreenArguments& arguments)
    : BaseDlg("ui2/DetailUserInfo.csb"),
      userdata_(checked(arguments["userdata"])),
      index_(int(arguments["index"].integer(1))) {
  using namespace UIUtil;
  setName("ShowUserInfoDlg");
  bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
  setText(*contentnode, "name", userdata_.nickName);
  Text& title = bindWidget<Text>(*contentnode, "infoflag");
  title.setText(GameDataMgr::getFlagText(userdata_));
  title.setColor(inked(GameDataMgr::getFlagColorByLevel(userdata_.curFlagLevel)));
  showWorn();
  showSkills();
  showProgress();
  showComparisons();
  // Comes last and only behind the switch: the lists and their buttons lie over the finished
  // window.
  if (switches().DEBUG_USER) showStore();
}

void ShowUserInfoDlg::onEnter() {
  BaseDlg::onEnter();
  // The figure comes once the window stands still.
  after(0.5, [this] {
    // The figure gets the record before it fades in from opacity 0, so it is not seen in other
    // clothes first.
    RoleFigure& role =
        UIUtil::showRole(UIUtil::bindWidget(*contentnode, "wrap_rolestaynode"), {0, 0}, true, true);
    role.changeShow(userdata_);
    role.setOpacity(0);
    role.run(fadeIn(0.2));
  });
  nf::getThumbsUpInfo(
      this,
      [this](const Value& answer) {
        // A total that isn't positive leaves the layout's own text in place; 12 shows as "赞+12".
        if (const int64_t total = answer["totalnum"].integer(); total > 0)
          UIUtil::setText(*contentnode, "likes", "赞+" + std::to_string(total));
      },
      userdata_.userId, index_);
}

// Fills the places "wrap1" to "wrap5". The two arrays run in the same order and must be changed
// together: an empty third decoration, index 4, puts levelcolor_1.png and logo_dec.png into
// "wrap5".
void ShowUserInfoDlg::showWorn() {
  const ItemId worn[] = {userdata_.curClothes, userdata_.curWeapons, userdata_.curDecors[0],
                         userdata_.curDecors[1], userdata_.curDecors[2]};
  constexpr const char* logos[] = {"clothe", "weapon", "dec", "dec", "dec"};
  for (int i = 0; i < 5; ++i) {
    Node& place = UIUtil::bindWidget(*contentnode, "wrap" + std::to_string(i + 1));
    if (worn[i] != ItemId(kNoItem)) {
      // The owner makes the icon take its grades from the shown player's record, not from the
      // looker's. With a count of 1 no number is written.
      place.addChild(UIUtil::createIconItem(worn[i], 1, {.noname = true, .owner = &userdata_}))
          .setScale(kSlotScale);
      continue;
    }
    for (const std::string& picture : {std::string("levelcolor_1"), std::string("logo_") + logos[i]})
      place.add<Sprite>("ui2/detailinfo/" + picture + ".png").setScale(kSlotScale);
  }
}

void ShowUserInfoDlg::showSkills() {
  // The weapon decides whose skills are shown. One that belongs to no school counts as Sword, so
  // there is a set to read in any case.
  const School* worn = schoolOf(userdata_.curWeapons);
  const int school = worn ? worn->number : School::Sword;
  for (int i = 0; i < 3; ++i) {
    Node& place = UIUtil::bindWidget(*contentnode, "skillslot" + std::to_string(i + 1));
    // Slots count from 1, in the widget's name as in getUseSkills. A tap sends the whole record
    // along as a value, because the opened screen is reached by name and takes only
    // ScreenArguments.
    place.add<IconSkillItem>(
        IconSkillItem::Settings{.id = GameDataMgr::getUseSkills(school, i + 1, userdata_),
                                .callback =
                                    [this](IconSkillItem& icon) {
                                      Screens::openOn(*contentnode, 100, "app.item.DetailSkillInfoForShow",
                                                      {{"id", icon.id},
                                                       {"pos", Value::Map{{"x", 469}, {"y", 368}}},
                                                       {"data", userdata_.write()}});
                                    },
                                .userdata = &userdata_});
  }
}

void ShowUserInfoDlg::showProgress() {
  using namespace UIUtil;
  const auto text = [this](const char* name, const std::string& value) {
    setText(*contentnode, name, value);
  };
  const int rank = GameDataMgr::getFightLevel(userdata_);
  // If no row has this rank, the layout's text stays.
  for (const FightRank& row : CfgMgr::getRankCfgInfo())
    if (row.level == rank) text("num_right1", row.name);
  text("num_right2", numberText(std::floor(userdata_.fight)));

  // At least 1, even with an empty table: clamp needs an upper bound that isn't below the lower
  // one, and the bar divides by it.
  const int64_t highest = std::max<int64_t>(1, int64_t(CfgMgr::getPlayerLvlInfo().size()));
  // A level beyond the table shows as the highest. Level 45 of 60 reads "45/60" and fills the bar
  // to 75 percent.
  const int64_t level =
      std::clamp<int64_t>(GameDataMgr::getItem(GameDataMgr::ID_LEVEL, userdata_), 1, highest);
  text("num_right3", std::to_string(level) + "/" + std::to_string(highest));
  constexpr float kBesideBar = 84;
  narrow(bindWidget(*contentnode, "num_right3"), kBesideBar);
  bindWidget<LoadingBar>(*contentnode, "progress1").setPercent(double(level) / double(highest) * 100);

  // As with the levels, at least 1 keeps the clamp and the division below valid. Chapter and stage
  // are clamped too, so an odd key can't push the bar out of its range.
  const int chapters = std::max(1, StageMgr::getMainTotal());
  const int chapter = std::clamp(StageMgr::getMainByKey(userdata_.stage.newest), 1, chapters);
  const int stage = std::clamp(StageMgr::getSubByKey(userdata_.stage.newest), 1, kStages);
  // Stages counted through from 1: chapter 3, stage 4 is 2 * 10 + 4 = 24, which with 12 chapters
  // fills 24 of 120, or 20 percent.
  const int reached = (chapter - 1) * kStages + stage;
  bindWidget<LoadingBar>(*contentnode, "progress3").setPercent(double(reached) / (chapters * kStages) * 100);
  // The stage before the newest one, counted from 0, so that division and remainder give chapter
  // and stage. 24 becomes 22 and shows "3-3"; 11 becomes 9 and shows "1-10". Both 1 and 2 end at
  // 0.
  const int cleared = std::max(reached - 2, 0);  // from 0; a beginner shows 1-1
  text("num_right5", std::to_string(cleared / kStages + 1) + "-" + std::to_string(cleared % kStages + 1));
}

void ShowUserInfoDlg::showComparisons() {
  const SaveRecord& mine = GameDataMgr::record();
  compare("compnode1", userdata_.towerhistory, mine.towerhistory);
  compare("compnode2", 0, 0);
  compare("compnode3", userdata_.championCount, mine.championCount);
  compare("compnode4", userdata_.achieveValue, mine.achieveValue);
}

void ShowUserInfoDlg::compare(const char* row, int64_t his, int64_t mine) {
  Node& node = UIUtil::bindWidget(*contentnode, row);
  UIUtil::setText(node, "txt1", std::to_string(his));
  UIUtil::setText(node, "txt2", std::to_string(mine));
  // Added as doubles, so two large values can't overflow. 30 against 10 fills 75 percent; where
  // the sum is 0 there is nothing to divide by, and the bar stands at the middle.
  const double all = double(his) + double(mine);
  UIUtil::bindWidget<LoadingBar>(node, "rankcompbg").setPercent(all > 0 ? double(his) / all * 100 : 50);
}

// Lays the package out on two hidden pages, materials on 0 and equipment on 1, each with a button
// that shows it.
void ShowUserInfoDlg::showStore() {
  UIUtil::write(*this, "id: " + userdata_.userId, {20, 14}, 24, kCream, 0);
  Node* pages[2];
  for (int page = 0; page < 2; ++page) {
    Node& icons = *(pages[page] = &add<Node>());
    icons.setVisible(false);
    icons.setZ(100);
    int i = 0;
    for (const auto& [item, held] : userdata_.package) {
      // Souls go on neither page. i counts only what is shown, so skipped items leave no gaps.
      if (item.isSoul() || item.isEquip() != (page == 1)) continue;
      SquareIcon& icon =
          icons.addChild(UIUtil::createIconItem(item, held.num, {.noname = true, .owner = &userdata_}));
      icon.setScale(0.6f);
      // Fourteen to a row, 80 apart: the fifteenth icon has i = 14 and starts the second row at
      // 120, 160.
      icon.setPosition(120 + 80 * float(i % 14), 80 + 80 * float(i / 14));
      ++i;
    }
  }
  // A loop of its own, because each button holds both pages and the second must exist before the
  // first button is made.
  for (int page = 0; page < 2; ++page) {
    auto button = styled<Button>("small-dark");
    button->setText(page ? "查看装备" : "查看材料");
    button->setPosition(1222, page ? 440 : 500);  // beside the sheet: the hub's bar lies above it
    // Hides the other page first, so that the two never show together; a second click on the same
    // button closes its page.
    button->onClick([shown = pages[page], hidden = pages[1 - page]] {
      hidden->setVisible(false);
      shown->setVisible(!shown->isVisible());
    });
    addChild(std::move(button), 101);
  }
}

}  // namespace game
