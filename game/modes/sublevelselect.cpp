/*
 * Lets the player pick one of a chapter's stages and starts its battle. The choice lives in sub_:
 * the constructor takes it from the newest stage, turn() moves it, and refresh() redraws the
 * texts, the lock, the drops and the record from it. isTurning_ keeps the road from answering
 * until the lantern has stopped and refresh() has its turn. go() checks the lock, the map and the
 * bag, then enter() takes the vitality and sets isGo, after which no further turn or start is
 * accepted.
 */
#include "game/modes/sublevelselect.h"

#include <algorithm>

#include "engine/base/utf8.h"
#include "engine/draw/sprite.h"
#include "engine/system/files.h"
#include "game/battle/stage/battleconfig.h"
#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/core/tables/rewards.h"
#include "game/core/tables/stages.h"
#include "game/core/texts.h"
#include "game/online/dataeye.h"
#include "game/online/netfunctions.h"
#include "game/player/bag.h"
#include "game/player/currency.h"
#include "game/player/lessonmarks.h"
#include "game/player/session.h"
#include "game/player/stages.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/depths.h"
#include "game/ui/rootscene.h"
#include "game/ui/softly.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"
#include "game/ui/vtext.h"

namespace game {
using namespace engine;
namespace {

constexpr int kTrialGear = 99;  // the lesson that lends it for 1-8
constexpr float kSwipe = 30, kIcon = 0.76f, kPitch = 102;
constexpr double kTurn = 0.3, kSecondClick = 0.45;
constexpr Vec2 kSky{520, 576};  // where a message hides no stage's name

// Does nothing while no scene runs or the scene has no bar.
void showTopBar(bool on) {
  RootScene* scene = RootScene::running();
  if (Node* bar = scene ? scene->topBar() : nullptr) bar->setVisible(on);
}

}  // namespace

// A chapter below 1 counts as 1. The nodes are looked up one inside the other, so page_, content_
// and info_ must stay declared in this order: members are initialised as declared.
SubLevelSelect::SubLevelSelect(const ScreenArguments& arguments)
    : arguments_(arguments),
      main_(std::max(1, int(arguments["main"].integer()))),
      page_(addChild(CsbLoader::createNode("ui2/SubLevelSelect.csb"))),
      content_(UIUtil::bindWidget(page_, "contentnode")),
      info_(UIUtil::bindWidget(content_, "node_info")) {
  const StageMgr::Place newest = StageMgr::getNewestStageMainSub();
  // Only the chapter that holds the newest stage opens on it; any other opens on its first. The
  // clamp turns a sub of 0 into 1.
  if (newest.main == main_) sub_ = std::clamp(newest.sub, 1, StageMgr::getSubTotal());

  // A tap gives the stage itself, while turn() wants a distance: from stage 3 a tap on 7 becomes
  // turn(4).
  auto road = Node::make<ChapterRoad>(main_, [this](int sub) {
    if (!isGo && !isTurning_ && sub != sub_) turn(sub - sub_);
  });
  road_ = &addChild(std::move(road), -1);
  // Below the buttons: a thumb that slides on one of them only presses it.
  road_->listenTouch({.ended = [this](const Touch& touch) {
    // Only the way between touch and release counts, and only sideways. A release 45 to the left
    // of the start gives -45, beyond kSwipe, and turns to the next stage; 20 either way does
    // nothing.
    const float way = touch.point.x - touch.start.x;
    if (!isGo && !isTurning_ && std::abs(way) > kSwipe) turn(way < 0 ? 1 : -1);
  }});
  road_->choose(sub_);
  UIUtil::setText(content_, "chapter", "第" + Util::getCNNumber(main_) + "章·" + ChapterRoad::nameOf(main_));

  const auto button = [](Node& root, const char* name, std::function<void()> act) {
    UIUtil::bindTouchEvent_CCBUTTON(root, name, std::move(act));
  };
  button(content_, "btn_back", [this] { closeSoftly(*this); });
  button(content_, "btn_left", [this] {
    if (!isGo) turn(-1);
  });
  button(content_, "btn_right", [this] {
    if (!isGo) turn(1);
  });
  Button& start = UIUtil::bindTouchEvent_CCBUTTON(info_, "btn_go", [this] { go(); });
  start.setTouchable(false);  // the second click on the town's great button, where this one lies now
  after(kSecondClick, [&start] { start.setTouchable(true); });
  Node& help = UIUtil::bindWidget(info_, "help_node");
  help.setVisible(false);
  // A click while the hint still shows begins it anew. Without stopActions() the earlier sequence
  // would go on and hide the hint before its new time is over.
  button(info_, "btn_help", [&help] {
    help.stopActions();
    help.setVisible(true);
    help.setOpacity(0);
    help.run(sequence(fadeIn(0.35), delay(3), fadeOut(0.15), engine::hide()));
  });
  listenBack([this] { closeSoftly(*this); });
  refresh();
  DataEye::remainsStat("main_enter_pass_click", std::to_string(main_) + "_" + std::to_string(sub_));
  arguments_.call("shown");
}

// What changes outside this screen is the top bar: it is hidden here and comes back in onExit(),
// so the two must stay a pair.
void SubLevelSelect::onEnter() {
  BaseLayer::onEnter();
  showTopBar(false);
  UIUtil::toastsAt(*this, kSky);
  UIUtil::popAchievement(nullptr, this, UIUtil::Place::Stages);
  // The event takes the same way as the start button, so all checks in go() hold for it too.
  Notification::addListener(*this, "qianwang", [this](const Value&) { go(); });
}

void SubLevelSelect::onExit() {
  showTopBar(true);
  arguments_.call("closed");
  BaseLayer::onExit();
}

bool SubLevelSelect::isLocked() const { return StageMgr::isSubLock(main_, sub_); }
ItemId SubLevelSelect::battleId() const { return StageMgr::battleId(main_, sub_); }

void SubLevelSelect::turn(int step) {
  const int all = StageMgr::getSubTotal();
  // Wraps round at both ends. step % all keeps the sign of step, so all is added before the last
  // remainder. With ten stages, -1 from stage 1 gives (0 - 1 + 10) % 10 + 1 = 10, and +1 from
  // stage 10 gives (9 + 1 + 10) % 10 + 1 = 1.
  sub_ = (sub_ - 1 + step % all + all) % all + 1;
  audio::playSound("sound/s/denglong");
  // Holds back the road's taps and swipes. The left and right buttons don't ask for it: a click
  // during the swing moves sub_ on and starts the swing again, and refresh() then runs for the
  // last choice.
  isTurning_ = true;
  road_->choose(sub_);
  Node& lantern = UIUtil::bindWidget(content_, "lamp_anima_1");
  const auto eachSign = [this](auto act) {  // written on it
    for (const char* sign : {"levename", "levename_num", "grade"}) act(UIUtil::bindWidget(content_, sign));
  };
  eachSign([](Node& sign) {
    sign.stopActions();
    sign.setOpacity(0);
  });
  // Three swings of two halves each, so a half takes 0.3 / 6 = 0.05 seconds and the whole turn
  // kTurn.
  const double side = kTurn / 6;
  lantern.stopActions();
  // A swing that was cut short may have left the lantern narrow.
  lantern.setScaleX(1);
  lantern.run(
      sequence(repeat(3, sequence(scaleTo(side, 0.25f, 1), scaleTo(side, 1, 1))), call([this, eachSign] {
                 // The signs are still transparent here, so the new texts are written unseen and
                 // then fade in together.
                 isTurning_ = false;
                 refresh();
                 eachSign([](Node& sign) { sign.run(fadeIn(0.5)); });
               })));
}

void SubLevelSelect::refresh() {
  // There may be no row for this stage. Then a fixed name stands in and the descriptions stay
  // empty.
  const Stage* row = CfgMgr::getStageMainSub(main_, sub_);
  const auto write = [](Node& root, const char* name, const std::string& text) {
    UIUtil::setText(root, name, text);
  };
  Node& name = UIUtil::bindWidget(content_, "levename");
  name.removeChildren();
  const std::vector<std::string> parts = Util::splitWidthEmpty(row ? row->name : "桃源试炼", "·");
  std::string columns;
  for (const std::string& part : parts) columns += (columns.empty() ? "" : "#") + part;
  // The name is cut at each "·" and joined again with "#", so "甲乙·丙丁" becomes "甲乙#丙丁". Two parts
  // or more than four characters get the smaller size 34, a single short name gets 40.
  name.add<VText>(VText::Settings{.content = columns,
                                  .fontsize = parts.size() > 1 || utf8::length(columns) > 4 ? 34.f : 40.f,
                                  .gap = 44,  // else two columns read across
                                  .direction = VText::RIGHT_TO_LEFT,
                                  .color = Color::hex(0x3a3430),
                                  .height = 240});
  write(content_, "levename_num", std::to_string(main_) + "-" + std::to_string(sub_));
  write(info_, "levelinfo", row ? row->desc : "");
  write(info_, "info_win1", row ? row->v_desc1 : "");
  write(info_, "info_win2", row ? row->v_desc2 : "");
  write(info_, "info_win3", row ? row->v_desc3 : "");
  write(info_, "vitnum", std::to_string(GameDataMgr::getVitCostByBattleId(battleId())));

  const bool locked = isLocked();
  for (const char* part : {"sheet", "levelinfo", "rule", "info_win1", "info_win2", "info_win3", "mark_1",
                           "mark_2", "mark_3", "logo_vit", "vitnum", "vit_back", "vit_word", "btn_go"})
    UIUtil::bindWidget(info_, part).setVisible(!locked);
  UIUtil::bindWidget(content_, "node_lock").setVisible(locked);
  showDrops();

  const StageMgr::StarAndScore own = StageMgr::getStarAndScore(main_, sub_);
  write(info_, "jjpz_txt", std::to_string(own.score));
  // Clears the record of the stage shown before. It stays so for a locked stage, and also when
  // askRecord() gets no usable reply.
  write(info_, "jjpz_record_num", "0");
  write(info_, "jjpz_record_name", "");
  Sprite& grade = UIUtil::bindWidget<Sprite>(content_, "grade");
  // Only 1 to 3 stars have a picture: 2 stars load resultwin_12.png. With any other number, or
  // behind a lock, the grade is hidden.
  grade.setVisible(!locked && own.star >= 1 && own.star <= 3);
  if (grade.isVisible()) grade.setPicture("ui2/resultwin/resultwin_1" + std::to_string(own.star) + ".png");
  if (!locked) askRecord();
}

void SubLevelSelect::askRecord() {
  // Chapter and stage make one number: 1-10 gives 20 and 2-1 gives 21, so with stages 1 to 10 no
  // two share a list.
  const int list = main_ * 10 + sub_;
  nf::getRankResultData(
      *this,
      [this, asked = sub_](const HttpClient::Reply& ranking) {
        // The reply may come after the player has turned on. asked holds the stage of the request,
        // and a reply for another stage is dropped, or it would overwrite the record now shown.
        const Value::List& all = ranking["resultAll"].items();
        if (ranking["error_code"].integer() != 1 || asked != sub_ || all.empty()) return;
        UIUtil::setText(info_, "jjpz_record_num", std::to_string(all[0]["value"].integer()));
        Text& name = UIUtil::bindWidget<Text>(info_, "jjpz_record_name");
        name.setText(Util::stringsub(all[0]["name"].text(), 12));
        // The name follows the number at a distance of 14, so it is placed after the number has
        // its final width.
        name.setX(UIUtil::bindWidget(info_, "jjpz_record_num").box().right() + 14);
      },
      list);
}

// Looks up the battle in two drop tables, the first one's finds in front. Each item is listed once
// however often it occurs, money and empty ids are left out, and a table without this battle adds
// nothing.
std::vector<ItemId> SubLevelSelect::allDropsOf(int main, int sub) {
  const std::string key = StageMgr::battleId(main, sub).text();
  std::vector<ItemId> found;
  for (const Table<DropList>* table :
       {&CfgMgr::getRewardStoryModeMonster1(), &CfgMgr::getRewardStoryModeMonster2()})
    if (const DropList* list = table->find(key))
      for (const Drop& drop : list->rows) {
        const bool isMoney = drop.id == ItemId(GameDataMgr::ID_YB) || drop.id == ItemId(GameDataMgr::ID_TQ);
        if (!drop.id.empty() && !isMoney && std::ranges::find(found, drop.id) == found.end())
          found.push_back(drop.id);
      }
  return found;
}

std::vector<ItemId> SubLevelSelect::dropsOf(int main, int sub) {
  std::vector<ItemId> found = allDropsOf(main, sub);
  namespace Bag = PackageDataManager;
  // The sort key compares from left to right: the highest grade first, at equal grade equipment
  // before other things, and among equipment the higher weapon type.
  const auto worth = [](const ItemId& id) {
    const bool isEquip = Bag::isEquip(id);
    return std::tuple(isEquip ? Bag::getEquipLimitPJById(id) : UIUtil::getGrades(id).limit, isEquip,
                      isEquip ? Bag::getWeaponTypeById(id) : 0);
  };
  // Stable, so that equals keep the order of the tables and the cut to five picks the same ones
  // every time.
  std::ranges::stable_sort(found, [&](const ItemId& a, const ItemId& b) { return worth(a) > worth(b); });
  if (found.size() > 5) found.resize(5);
  return found;
}

void SubLevelSelect::showDrops() {
  Node& wrap = UIUtil::bindWidget(info_, "wrap_equip");
  // refresh() comes here after each turn, and the icons of the last stage would otherwise pile up.
  wrap.removeChildren();
  const std::vector<ItemId> drops = dropsOf(main_, sub_);
  const std::vector<float> places = UIUtil::layoutPos(int(drops.size()), 0, kPitch);
  for (size_t i = 0; i < drops.size(); ++i) {
    Node& icon = wrap.addChild(UIUtil::createIconItem(drops[i], 1, {.noname = true}));
    icon.setScale(kIcon);
    icon.setX(places[i]);
  }
}

// --- into the fight

void SubLevelSelect::go() {
  // The button is hidden on a locked stage, but the event from onEnter() can still come, so the
  // lock is asked here as well.
  if (isGo || isLocked()) return;
  // Asked before enter(), so no vitality is spent on a stage whose map isn't there.
  if (!files().exists(CfgMgr::sceneFile(main_, sub_)))
    return UIUtil::toast("本小关地图还未准备好,敬请期待哦!");
  if (!PackageDataManager::isNeedClearPkg()) return enter();
  UIUtil::showSelectDlg(
      *this, "背包快满了，继续前进么？", "去清理",
      [this] {
        Screens::openOn(*this, depth::kPrompt, "app.layer.PackageItemLayer", {{"from", "BTNPACKAGE"}});
      },
      "前行", [this] { enter(); });
}

void SubLevelSelect::enter() {
  // Stage 1-8 offers the trial only as long as its guide mark isn't set.
  const bool isTrial = main_ == 1 && sub_ == 8 && !GameDataMgr::getGuide(kTrialGear);
  const auto leave = [this, isTrial] {
    // The order matters: isGo is asked first, so a second confirmation can't pay twice, and it is
    // set only after the payment, so a failed one leaves the screen usable.
    if (isGo || !UIUtil::consumeVit(battleId(), "enter_sublvl")) return;
    isGo = true;
    GameDataMgr::setGamePlace(1);
    StageMgr::setCurrent(main_, sub_);
    if (isTrial)
      DataEye::remainsStat("weapon_try_dlg_sure");
    else
      DataEye::remainsStat("mainenter_pass_go_click", std::to_string(main_) + "_" + std::to_string(sub_));
    Screens::open("app.scenes.LoadScene", ScreenArguments(wayToStage(main_, sub_)));
  };
  // The dialog gets leave as a copy that holds its own values, since enter() has returned by the
  // time the player answers.
  if (isTrial) return void(UIUtil::showTryDlg(this, leave));
  leave();
}

}  // namespace game
