/*
 * Lets the player pick a stage of one chapter from a row of icons, and shows its text, goals and
 * drops before the battle. A tap goes to choose(), which turns locked stages away and changes
 * sub_; showInfo() then draws everything again from main_ and sub_. go() saves the same pair as
 * the current place and starts the battle.
 */
#include "game/modes/oldstagechoice.h"

#include <algorithm>

#include "game/core/audio.h"
#include "game/core/constants.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/stages.h"
#include "game/modes/sublevelselect.h"
#include "game/player/stages.h"
#include "game/ui/csbloader.h"
#include "game/ui/iconequipitem.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr float kDrop = 0.8f, kPitch = 130;
constexpr size_t kDrops = 5;

}  // namespace

OldStageChoice::OldStageChoice(const ScreenArguments& arguments)
    : main_(std::max(1, int(arguments["main"].integer()))),
      content_(UIUtil::bindWidget(addChild(CsbLoader::createNode("ui2/SubLevelSelect_backup.csb")),
                                  "contentnode")) {
  listenTouch({});
  // The layout must have a node "wrap_sub1", "wrap_sub2" and so on for every stage of a chapter.
  for (int sub = 1; sub <= StageMgr::getSubTotal(); ++sub)
    icons_.push_back(
        &UIUtil::bindWidget(content_, "wrap_sub" + std::to_string(sub))
             .add<IconSublevelItem>(IconSublevelItem::Settings{
                 .main = main_, .sub = sub, .isShowName = false, .callback = [this](IconSublevelItem& icon) {
                   choose(icon.sub);
                 }}));
  UIUtil::bindTouchEvent_CCBUTTON(content_, "btn_back", [this] { close(); });
  UIUtil::bindTouchEvent_CCBUTTON(content_, "btn_go", [this] { go(); });
  const StageMgr::Place current = StageMgr::getCurrent();
  // Starts on the stage last played if that was in this chapter. The bounds keep a saved number
  // within the icons: with ten stages, a 12 would become 10. For another chapter sub_ stays as it
  // was set up.
  if (current.main == main_) sub_ = std::clamp(current.sub, 1, StageMgr::getSubTotal());
  showInfo();
}

void OldStageChoice::choose(int sub) {
  audio::playSound("sound/s/1");
  // Leaves before sub_ changes, so the earlier choice and its text remain.
  if (StageMgr::isSubLock(main_, sub)) return UIUtil::toast("当前关卡还未解锁哦!");
  sub_ = sub;
  showInfo();
}

void OldStageChoice::showInfo() {
  for (IconSublevelItem* icon : icons_) icon->setSelected(icon->sub == sub_);
  const Stage* row = CfgMgr::getStageMainSub(main_, sub_);
  // A stage without a row writes empty texts, as otherwise those of the stage chosen before would
  // stay on the screen.
  const std::pair<const char*, std::string> texts[] = {{"levename", row ? row->name : ""},
                                                       {"levelinfo", row ? row->desc : ""},
                                                       {"info_win1", row ? row->v_desc1 : ""},
                                                       {"info_win2", row ? row->v_desc2 : ""},
                                                       {"info_win3", row ? row->v_desc3 : ""}};
  for (const auto& [name, text] : texts) UIUtil::setText(content_, name, text);

  Node& wrap = UIUtil::bindWidget(content_, "wrap_equip");
  // The icons of the last choice go first, or the new ones would pile up on them.
  wrap.removeChildren();
  std::vector<ItemId> drops = SubLevelSelect::allDropsOf(main_, sub_);
  // There is room for five, so of seven drops the first five are shown. A shorter list is left
  // alone, since resize() would fill it up with empty ids.
  if (drops.size() > kDrops) drops.resize(kDrops);
  const std::vector<float> places = UIUtil::layoutPos(int(drops.size()), 0, kPitch);
  for (size_t i = 0; i < drops.size(); ++i) {
    Node& icon = wrap.add<IconEquipItem>(
        IconEquipItem::Settings{.id = drops[i], .from = "ITEM_SUBLEVELSELECT", .isShowName = true});
    icon.setScale(kDrop);
    icon.setX(places[i]);
  }
}

void OldStageChoice::go() {
  // Answers once, so a quick second press doesn't open another loading scene.
  if (std::exchange(isGo_, true)) return;
  // Saved before the battle opens; the constructor reads it to choose this stage again next time.
  StageMgr::setCurrent(main_, sub_);
  Screens::open("app.scenes.LoadScene", {{"scene", int(SCENE_ID_BATTLE)}, {"main", main_}, {"sub", sub_}});
}

}  // namespace game
