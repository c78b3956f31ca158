/*
 * Shows the chapters as a strip that slides under a heroine who stays in place, and opens the
 * town's menus over it. Taps and swipes both end in select, which either walks to another chapter
 * or, for the one she stands at, enters its battle. After each walk the strip is built anew around
 * chapter_. Screens go through addUILayer, whose count canMove_ blocks walking and pop-ups until
 * the last one has closed.
 */
#include "game/hub/missionscene.h"

#include <algorithm>

#include "engine/draw/clip.h"
#include "engine/draw/sprite.h"
#include "game/core/constants.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/online/sdkumeng.h"
#include "game/player/competition.h"
#include "game/player/lessonmarks.h"
#include "game/player/session.h"
#include "game/player/stages.h"
#include "game/player/tower.h"
#include "game/ui/baselayer.h"
#include "game/ui/csbloader.h"
#include "game/ui/npclayer.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

// The last three are chapters the story must have reached, one more than the chapter whose
// completion the toasts ask for: the arena's 6 goes with "clear chapter five".
constexpr int kChapters = 8, kArena = 6, kTower = 3, kBounties = 5;
constexpr float kApart = 360, kPace = 360;  // pixels, and pixels a second
constexpr float kSwipe = 30, kLink = 60, kChain = 124;
constexpr Vec2 kStand{640, 96}, kRoad{640, 430};

// The chapters: a swipe may begin on one of them.
struct Strip : Node {
  // The strip claims a touch only once it has strayed more than 30 pixels sideways, so a plain tap
  // is left to the chapter under it.
  bool takesTouch(const Touch& touch) override { return std::abs(touch.point.x - touch.start.x) > kSwipe; }
};

// Kept within 1 and 8, since positions and the number of chapters shown are worked out from it.
int newestChapter() { return std::clamp(StageMgr::getNewestStageMainSub().main, 1, kChapters); }

// What the town offers hangs on the story, in hard mode too.
bool hasReached(int chapter) { return StageMgr::getMainByKey(StageMgr::getNewestStage(true)) >= chapter; }

}  // namespace

void MissionScene::init() {
  RootScene::init();
  setName("MissionScene");
  addChild(CsbLoader::createNode("ui2/scenery.csb"));
  const auto swipe = [this](const Touch& touch) {
    const float way = touch.point.x - touch.start.x;
    if (std::abs(way) > kSwipe) select(chapter_ + (way < 0 ? 1 : -1));
  };
  // The same handler listens here and on the strip, as a swipe may start beside the chapters or on
  // them. Moving the finger left leads to the next chapter.
  listenTouch({.ended = swipe});
  // One chapter beyond the newest is shown as an outlook: with the third as newest, four are shown
  // and she stands at the third. Both values are needed by buildStages below.
  shown_ = std::min(kChapters, newestChapter() + 1);
  chapter_ = std::min(newestChapter(), StageMgr::kLastChapter);
  strip_ = &add<Strip>();
  strip_->listenTouch({.ended = swipe});
  buildStages();
  role_ = &UIUtil::showRole(*this, kStand, true, true, 0.8f);
  panels_ = &add<Node>();
  panels_->add<ControlCenter>(Weak<Town>(this));
  addFrameEvent();
  // The switch to hard mode and back stands on the chapters themselves.
  Notification::addListener(*this, "CHANGE_GAMEMODE",
                            [this](const Value&) { after(0, [this] { buildStages(); }); });
}

// The chapters hang on two chains that slide against each other.
void MissionScene::buildStages() {
  // Throws away the chapter items, so it must not run inside a click on one of them. That is why
  // the change of mode waits with after(0) and select builds only when the walk is over.
  strip_->removeChildren();
  // Brings the current chapter to the middle of the road: for chapter 3 the strip lies at 640 -
  // 720 = -80, and the item at 720 on it appears at 640.
  strip_->setX(kRoad.x - kApart * float(chapter_ - 1));
  if (shown_ > 1) {
    auto& window = strip_->add<Panel>();
    window.setClips(true);
    window.setSize({kApart * float(shown_ - 1), kChain});
    window.setPosition(0, kRoad.y - kChain / 2);
    for (int row = 0; row < 2; ++row) {
      links_[row] = &window.add<Node>();
      links_[row]->setPosition(0, kChain / 2 + (row ? -55.5f : 55.5f));
      // One spare link beyond each end covers the gap that sliding by up to half a link would
      // open; the window clips what sticks out.
      for (float x = -kLink; x < window.width() + kLink; x += kLink)
        links_[row]->add<Sprite>("ui/main/chain.png").setPosition(x, 0);
    }
  }
  stages_ = &strip_->add<Node>();
  for (int chapter = 1; chapter <= shown_; ++chapter) {
    ScreenArguments arguments{{"main", chapter}, {"selected", chapter == chapter_}};
    arguments.on("clicked", [this, chapter] { select(chapter); });
    auto item = Screens::make("app.items.Stage", arguments);
    // An item that can't be made leaves its place empty; the others keep theirs, as positions
    // follow the chapter's number.
    if (!item) continue;
    item->setPosition(kApart * float(chapter - 1), kRoad.y);
    stages_->addChild(std::move(item));
  }
}

void MissionScene::update(double seconds) {
  RootScene::update(seconds);
  for (int row = 0; row < 2 && links_[row]; ++row) {
    const float x = links_[row]->x() + (row ? -0.2f : 0.2f);
    // Past half a link the row jumps back by a whole one, from about 30.2 to -29.8. The links
    // repeat every 60 pixels, so the jump can't be seen.
    links_[row]->setX(std::abs(x) > kLink / 2 ? x - std::copysign(kLink, x) : x);
  }
}

void MissionScene::select(int chapter) {
  if (isRunning_ || canMove_ > 0 || chapter < 1 || chapter > shown_) return;
  if (chapter == chapter_) return enterStage();
  isRunning_ = true;
  // From chapter 3 to 1 the strip moves 720 pixels to the right in two seconds, while she faces
  // left. chapter_ changes only on arrival, and isRunning_ turns away other choices until then.
  const float way = kApart * float(chapter_ - chapter);
  role_->body().setScaleX(way < 0 ? 1 : -1);  // not her words
  role_->playAnimation("yidong", true);
  strip_->run(sequence(moveBy(std::abs(way) / kPace, {way, 0}), call([this, chapter] {
                         isRunning_ = false;
                         chapter_ = chapter;
                         role_->playAnimation(role_->anistay, true);
                         buildStages();
                       })));
}

void MissionScene::enterStage() {
  if (chapter_ > StageMgr::kLastChapter || StageMgr::isMainLock(chapter_, GameDataMgr::getGameMode()))
    return UIUtil::toast("当前关卡未解锁！");
  // The newest chapter goes on at its newest stage, earlier ones start at their first: with 3-4 as
  // newest, chapter 3 opens stage 4 and chapter 2 stage 1.
  const auto newest = StageMgr::getNewestStageMainSub();
  Screens::open(
      "app.scenes.LoadScene",
      {{"scene", SCENE_ID_BATTLE}, {"main", chapter_}, {"sub", newest.main == chapter_ ? newest.sub : 1}});
}

// --- what the town offers

Node* MissionScene::addUILayer(std::string_view name, const ScreenArguments& arguments) {
  Node* layer = RootScene::addUILayer(name, arguments);
  if (!layer) return nullptr;
  // Counted only when the layer exists, and taken back when it leaves. With one screen over
  // another, the panel and her place return after both are gone; guarded covers a scene that goes
  // first.
  ++canMove_;
  layer->atExit(guarded(*this, [this] {
    if (--canMove_ > 0) return;
    panels_->setVisible(true);
    role_->setPosition(kStand);
    gameDispatcher("UPDATE_CURRENCY");
  }));
  return layer;
}

// Menus fill the screen: the panel makes room, and she steps aside for those that show her.
void MissionScene::openMenu(std::string name, ScreenArguments arguments, float aside) {
  UIUtil::transitionFade([this, name, arguments, aside] {
    // The panel is hidden only after the screen has opened, or a failed one would leave the town
    // without its buttons.
    if (!addUILayer(name, arguments)) return;
    panels_->setVisible(false);
    role_->setPosition(kStand + Vec2{aside, 0});
  });
}

void MissionScene::addVSLayer() {
  if (!hasReached(kArena)) return UIUtil::toast("通关第五章解锁");
  openMenu(GameDataMgr::isInCompetition() ? "app.layer.ChallengeLayer" : "app.layer.ChallengeRegisterLayer");
}

void MissionScene::addTowerLayer() {
  if (!hasReached(kTower)) return UIUtil::toast("通关第二章解锁");
  GameDataMgr::setTowerClick();
  openMenu("app.layer.TowerLayer");
}

void MissionScene::addOfferLayer() {
  if (!hasReached(kBounties)) return UIUtil::toast("通关第四章解锁");
  openMenu("app.layer.OfferLayer");
}

void MissionScene::onTransitionFinished() {
  RootScene::onTransitionFinished();
  after(1, [this] { popUp(); });
}

// One thing a visit: what is new, what people have to say, then what the operators ask for.
void MissionScene::popUp() {
  // A screen opened during the second of waiting takes the place of the pop-up.
  if (canMove_ > 0) return;
  constexpr int kWelcome = 80020;
  bool& buysWeapon = GameDataMgr::session().get_guide_buy_weapon;
  if (GameDataMgr::isOpenHardMode()) {
    GameDataMgr::setOpenHardMode(false);
    return void(UIUtil::ask({.content = "困难模式已开启", .type = "OPEN_HARD_MODE"}));
  }
  if (!GameDataMgr::getGuide(kWelcome)) {
    // Marked before it is shown, so the welcome comes once.
    GameDataMgr::setGuide(kWelcome);
    return void(add<NPCLayer>(NPCLayer::Options{.id = std::to_string(kWelcome)}));
  }
  // Reading the wish also clears it. If something above came first, it is not read and stays for a
  // later call.
  if (std::exchange(buysWeapon, false)) return void(add<NPCLayer>(NPCLayer::Options{.id = "81070"}));
  if (SDKUmeng::isPopGiftPackInEndMission() || SDKUmeng::isPopGiftPackInHall())
    return void(addUILayer("app.layer.firstrechargeDlg"));
  if (SDKUmeng::getCommentType() == 0 || GameDataMgr::getRecordComment()) return;
  // Noted before the question, so declining counts as asked too; the time is recorded only if she
  // agrees.
  GameDataMgr::recordComment();
  UIUtil::ask({.content = "游戏不错\n给5星好评吧！\n完成评论，可获得" +
                          std::to_string(SDKUmeng::getCommentReward()) + "元宝奖励",
               .surefunc =
                   [] {
                     GameDataMgr::recordCommentTime();
                     UIUtil::jumpToBrowser(CfgMgr::getConfig("store"));
                   },
               .suretext = "前往评论"});
}

void MissionScene::close() { UIUtil::promptExit(*this); }

}  // namespace game
