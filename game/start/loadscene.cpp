/*
 * Shows a picture, a tip and a bar while the next scene's files are fetched, then builds that
 * scene and changes to it. init() makes the plan and starts two independent courses: loadNext()
 * and loaded() work through the files kind by kind and raise count_, while update() lets the bar
 * follow that count each frame. When the files, the bar and the reading time are all done,
 * skipFun() enters at once or first asks for a tap. cfg_ travels through unchanged but for the
 * boss's model, and is handed to the next scene.
 */
#include "game/start/loadscene.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "engine/figure/figure.h"
#include "game/core/audio.h"
#include "game/core/constants.h"
#include "game/core/schools.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/stages.h"
#include "game/core/texts.h"
#include "game/online/dataeye.h"
#include "game/player/activities.h"
#include "game/player/competition.h"
#include "game/player/lessonmarks.h"
#include "game/player/session.h"
#include "game/player/stages.h"
#include "game/player/weapons.h"
#include "game/ui/csbloader.h"
#include "game/ui/depths.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
using Util::BattleType;
namespace {

// A full bar takes at least a third of a second; at 30 frames a second it moves at most 10 percent
// per frame.
constexpr double kPercentASecond = 300;  // the bar never jumps, and never makes anybody wait for it
constexpr double kCover = 1, kPlainFade = 0.5;
constexpr double kDuel = 2.6;  // until both have come and been looked at
constexpr double kLine = 1.4;  // to read a stage's own line on the way to a fight that she has yet to win
constexpr int kTrialChapter = 1, kTrialStage = 8, kTrialMark = 99;
constexpr const char *kPetals = "spine/kaichanghua", *kPetalsOver = "kaichanghua";
constexpr const char* kDressUpTips[] = {"哇，给青岚准备了这么多的造型，策划哥哥么么哒！",
                                        "青岚有这么多衣服可以选，每件都是美美哒！"};

// What she can wear, on two screens of their own.
struct Look {
  School::Number school;
  const char *clothes, *weapon;
};
// The first row belongs to picture 12, the second to 13; layout() picks it with a comparison used
// as an index.
constexpr Look kLooks[][4] = {{{School::Sword, "hongyi", "longyin"},
                               {School::Blades, "zhuyi", "liuye"},
                               {School::Spear, "jinpao", "panlong"},
                               {School::Bow, "lanpao", "wuqi"}},
                              {{School::Spear, "zijia", "fangtian"},
                               {School::Sword, "baiyi", "duanshui"},
                               {School::Bow, "hongyi", "wuqi"},
                               {School::Blades, "lanpao", "yueya"}}};

// The four figures stand 290 apart, at x 230, 520, 810 and 1100, each with its shadow at the same
// point.
void showLooks(Node& root, const Look (&looks)[4]) {
  float x = 230;
  for (const Look& look : looks) {
    const std::string folder = schoolOf(look.school).folder;
    auto& shadow = root.add<Sprite>("shadow.png");
    shadow.setPosition(x, 170);
    shadow.setSize({210, 30});
    auto& figure = root.add<Figure>(
        folder + "nvzhu.json",
        std::vector{folder + "hero.atlas", "hero/yifu/" + std::string(look.clothes) + ".atlas",
                    folder + look.weapon + ".atlas"});
    figure.setPosition(x, 170);
    figure.setScale(1.8f);
    figure.setAnimation("daiji", true);
    x += 290;
  }
}

// The prologue reports a run of steps: 8 when loading begins, 9 to 11 for the quarters, 12 on
// entering. New steps must not collide with these.
void tellFresh(int step) { DataEye::eventStat("fresh_" + std::to_string(step)); }

// init() and enterGame() both use this, so that the events pair up, as in "load_game_begin" and
// "load_game_end".
std::string where(int scene) { return scene == SCENE_ID_BATTLE ? "game_" : "home_"; }

}  // namespace

// The table is indexed by distance from SCENE_ID_MISSION, so the ids up to SCENE_ID_TRAIN must
// stay consecutive and in this order. An id added between them needs an entry here too.
std::string LoadScene::targetOf(int scene) {
  constexpr const char* targets[] = {"MainEnterScene", "BaseScene", "PubScene", "CutScene", "TrainScene"};
  return scene >= SCENE_ID_MISSION && scene <= SCENE_ID_TRAIN
             ? "app.scenes." + std::string(targets[scene - SCENE_ID_MISSION])
             : "";
}

LoadScene::LoadScene(Value cfg) : cfg_(std::move(cfg)) {
  setName("load");
  scene_ = int(cfg_["scene"].integer(SCENE_ID_MISSION));
  // Without a stage the numbers only choose the lines to read.
  main_ = cfg_.has("main") ? int(cfg_["main"].integer()) : int(dice().whole(1, 4));
  // A drawn number is at least 1, so only an explicit sub of 0 can make isPrologue() true.
  sub_ = cfg_.has("sub") ? int(cfg_["sub"].integer()) : int(dice().whole(1, 10));
  type_ = BattleType(cfg_["type"].integer());
}

// Without a versus screen or a novel node the widget pointers stay null; loading goes on all the
// same, and update() and skipFun() check for that.
void LoadScene::init() {
  director().setInterval(1.0 / 30);
  DataEye::eventStat("load_" + where(scene_) + "begin");
  if (isPrologue()) tellFresh(8);
  tryWeapon();  // first: the lists below hold what she will wear
  plan_ = planLoading(scene_, cfg_);
  // Stored in cfg_ because enterGame() builds the next scene from it.
  if (!plan_.bossId.empty()) cfg_.set("bossId", plan_.bossId);

  if (scene_ == SCENE_ID_BATTLE && type_ == BattleType::Arena) {
    if (auto versus = Screens::make("app.layer.JJCLoadLayer", {{"id", GameDataMgr::getCompetitor()}})) {
      addChild(std::move(versus));
      rest_ = kDuel;
    }
  } else {
    const std::string key = pictureKey();
    const LoadingScene* row = CfgMgr::getLoadingSceneInfo(key, switches().CONFIG_GOV_REVIEW);
    // Row "1" is the fallback for every key and must exist, for the result is used without another
    // check.
    if (!row) row = CfgMgr::getLoadingSceneInfo("1", switches().CONFIG_GOV_REVIEW);
    layout(*row, key == "12" || key == "13");
    showExcerpt(key);
  }
  setUpdates(true);
  after(0, [this] { loadNext(); });
}

// Once, the eighth stage is fought with borrowed gear of the fourth grade.
void LoadScene::tryWeapon() {
  // Cleared at each loading, so that the loan ends with the next change of scene.
  GameDataMgr::setTryWeapon(false);
  // Reads cfg_ rather than main_ and sub_, which may be drawn at random when no stage was given.
  const bool lends = scene_ == SCENE_ID_BATTLE && cfg_["main"].integer() == kTrialChapter &&
                     cfg_["sub"].integer() == kTrialStage;
  if (!lends || GameDataMgr::getGuide(kTrialMark)) return;
  // Marked before the fight begins, so leaving or losing it doesn't bring the loan back.
  GameDataMgr::setGuide(kTrialMark);
  GameDataMgr::setTryWeapon(true);
}

// Some targets have a fixed picture; the others draw one of 1 to 14. While the newest stage is
// still in chapter 1, about half of the draws are replaced by 12 or 13, the two screens of
// clothes.
std::string LoadScene::pictureKey() {
  if (scene_ == SCENE_ID_PUB) return "JG";
  if (scene_ == SCENE_ID_CUT || scene_ == SCENE_ID_TRAIN) return "1";
  if (scene_ == SCENE_ID_BATTLE) {
    if (type_ == BattleType::Tower) return "QHT";
    if (type_ == BattleType::Bounty) return "XS";
    if (type_ == BattleType::TreasureMap) return "CBT";
  } else if (GameDataMgr::getMissionOpenLayerIndex() == HubPage::Arena) {
    return "WDH";
  }
  int64_t key = dice().whole(1, 14);
  if (StageMgr::getNewestStageMainSub().main == 1 && dice().whole(1, 100) < 50)
    key = dice().whole(1, 100) < 50 ? 12 : 13;
  return std::to_string(key);
}

void LoadScene::layout(const LoadingScene& row, bool dressUp) {
  LayoutNode& screen = addChild(CsbLoader::createNode("ui2/loading_vk2.csb"));
  Node& root = UIUtil::bindWidget(screen, "root");
  UIUtil::bindWidget<Sprite>(root, "loading_dec1").setPicture(row.bg);
  node_novel = root.child("node_novel");
  // Leaves text and bar null; the scene is then entered without asking for a tap.
  if (!node_novel) return;
  isPicLeft_ = row.isPicLeft;
  node_percent = &UIUtil::bindWidget(root, "node_percent");
  txt_progress = &UIUtil::bindWidget<Text>(*node_percent, "txt_progress");
  bar_ = &UIUtil::bindWidget<LoadingBar>(root, "progress");
  bar_->setPercent(0);
  UIUtil::bindWidget(*node_percent, "loading_dec2").run(forever(rotateBy(10, -360)));

  Text& tip = UIUtil::bindWidget<Text>(root, "txt_tips");
  const auto& tips = CfgMgr::getTips();
  // The tips must be numbered from 1 without gaps, or a draw finds no row and the line stays
  // empty. The check for an empty table avoids drawing from 1 to 0.
  const Tip* told = tips.empty() ? nullptr : tips.find(dice().whole(1, int64_t(tips.size())));
  tip.setText(dressUp ? kDressUpTips[dice().whole(0, 1)] : told ? told->desc : "");
  tip.setZ(2);

  auto picture = Node::make<Sprite>(row.pic);
  picture->setName("picture");
  picture->setScale(0.9f);
  picture->setVisible(!dressUp);
  // The picture starts 600 outside its own edge: on the left with row.x 40 it slides from -600 to
  // 40. On the right the same sums start from the screen's width.
  const float edge = isPicLeft_ ? 0 : kScreen.width, beyond = isPicLeft_ ? -600 : 600;
  picture->setAnchor(isPicLeft_ ? 0 : 1, 0);
  picture->setPosition(edge + beyond, row.y);
  picture->run(ease(Ease::ExpoOut, engine::moveTo(1.2, {edge + row.x, row.y})));
  root.addChild(std::move(picture));
  if (dressUp) showLooks(root, kLooks[row.id == "13"]);
  node_novel->setVisible(!dressUp);
  UIUtil::bindWidget(root, "loading_dec3").setVisible(!dressUp);

  // Percent, tip, bar and novel all go to the side that the picture leaves free.
  node_percent->setPosition(isPicLeft_ ? 1225 : 59, 49);
  tip.setPosition(isPicLeft_ ? 843 : 407, 47);
  bar_->setX(tip.x());
  UIUtil::bindWidget(root, "progress_back").setX(tip.x());
  node_novel->setPosition(isPicLeft_ ? Vec2{880, 442} : Vec2{327, 478});
}

// The stage's own lines; those of a mode or of a homecoming go before them.
void LoadScene::showExcerpt(const std::string& key) {
  if (!node_novel || !node_novel->isVisible()) return;
  Text& content = UIUtil::bindWidget<Text>(*node_novel, "txt_content");
  Text& chapter = UIUtil::bindWidget<Text>(*node_novel, "txt_chapter");
  const std::string tag = cfg_["tag"].text();
  std::string special;
  if (key == "QHT") special = "qht";
  if (key == "JG") special = "jg";
  if (tag == "xz" || tag == "dlyx") special = tag;
  // An own line is shown but the search goes on, since a special one may follow and replaces it. A
  // special line ends the search, so it wins wherever it stands in the table.
  for (const LoadingText& text : CfgMgr::getLoadingInfo()) {
    const bool own = text.mainid == std::to_string(main_) && text.subid == std::to_string(sub_);
    if (!own && (special.empty() || text.mainid != special)) continue;
    content.setText(text.data);
    chapter.setText(own ? "摘自《Velkor》第" + Util::getCNNumber(main_) + "章" : "");
    if (!own) return;
    const bool isStory = scene_ == SCENE_ID_BATTLE && type_ == BattleType::None;
    if (isStory && StageMgr::isNewest(main_, sub_)) rest_ = kLine;
  }
}

// Skeletons, then sheets, then pictures: what the last scene needed of a kind goes before the new comes.
void LoadScene::loadNext() {
  // Both arguments are ignored: each answer counts as one file done, whatever it says. The loaders
  // must answer exactly once per entry; too few answers would stop the bar for good, too many
  // would wrap phaseLeft_ below zero.
  const auto one = [this](const std::string&, bool) { loaded(); };
  // Moves on at once past a kind with nothing to load; otherwise it stops here until loaded() has
  // counted that kind down. phaseLeft_ is set before each request, so an answer that comes during
  // the call already finds it.
  while (phaseLeft_ == 0 && phase_ < 3) {
    switch (phase_++) {
      case 0:
        phaseLeft_ = plan_.skeletons.size();
        ResourceMgr::loadSpineAsync(plan_.skeletons, *this, one, true);
        break;
      case 1:
        phaseLeft_ = plan_.sheets.size();
        ResourceMgr::loadFramesAsync(plan_.sheets, *this, one, true);
        for (const std::string& picture : plan_.ahead)
          pictures().load(picture, kForever, [](const std::string&, bool) {});
        break;
      case 2:
        phaseLeft_ = plan_.textures.size();
        ResourceMgr::loadTextureAsync(plan_.textures, *this, one);
        break;
    }
  }
}

// The quarter is tested before the new file is counted: with 40 files, step 9 is sent when the
// eleventh arrives, step 10 at the twenty-first, step 11 at the thirty-first.
void LoadScene::loaded() {
  // How far new players wait for their first fight: a quarter, a half, three quarters.
  if (isPrologue() && quarters_ < 3 && count_ * 4 >= plan_.total() * (quarters_ + 1))
    tellFresh(9 + int(quarters_++));
  ++count_;
  if (--phaseLeft_ == 0) loadNext();
}

void LoadScene::update(double seconds) {
  if (isEntering_ || isTapPending_) return;
  // Runs from the first frame, alongside the loading, so a slow loading isn't made longer by it.
  rest_ -= seconds;
  // The lower limit of 1 avoids a division by zero. An empty plan would stay at 0 percent, but
  // planLoading() always lists two sheets.
  const double reached = 100.0 * double(count_) / double(std::max<size_t>(plan_.total(), 1));
  // With 10 of 40 files done the goal is 25, and at 30 frames a second the bar shows 10, 20, 25
  // and waits there.
  shown_ = std::min(reached, shown_ + kPercentASecond * seconds);
  if (txt_progress) txt_progress->setText(std::to_string(int(shown_)) + "%");
  if (bar_) bar_->setPercent(shown_);
  // The director is asked too, because this scene may still be fading in when everything is ready.
  if (count_ >= plan_.total() && shown_ >= 100 && rest_ <= 0 && !director().isChanging()) skipFun();
}

void LoadScene::skipFun() {
  if (scene_ == SCENE_ID_MISSION || !node_percent || !GameDataMgr::isLoadingClick()) return enterGame();
  askToGoOn();
}

void LoadScene::askToGoOn() {
  // Stops update(), which would otherwise ask again in the next frame.
  isTapPending_ = true;
  // Hides the children rather than node_percent itself, which is to carry the prompt; the prompt
  // is added afterwards and so stays visible.
  for (Node* part : node_percent->children()) part->setVisible(false);
  bar_->setVisible(false);
  UIUtil::bindWidget(*bar_->parent(), "progress_back").setVisible(false);
  Label& prompt = node_percent->add<Label>("点击继续", 30.f);
  prompt.setName("go_on");
  prompt.setOutline();
  prompt.setAnchor(isPicLeft_ ? 1 : 0, 0.5f);
  prompt.setPosition(isPicLeft_ ? 30 : -30, 38);
  prompt.run(forever(sequence(fadeOut(1.5), fadeIn(1.5))));
  Layer& veil = add<Layer>();
  veil.setZ(depth::kPrompt);
  const auto goOn = [this] {
    if (!isEntering_) audio::playSound(AudioUtil::UIEffect.at("btn_click"));
    enterGame();
  };
  veil.listenTouch({.began = [goOn](const Touch&) {
    goOn();
    return true;
  }});
  UIUtil::onlyWayOn(veil, goOn);
}

void LoadScene::enterGame() {
  // Public and reached by several ways, so a second call must not build the scene twice.
  if (isEntering_) return;
  isEntering_ = true;
  DataEye::eventStat("load_" + where(scene_) + "end");
  DataEye::eventStat("finish_load");
  if (isPrologue()) tellFresh(12);
  const bool isFirstStage = scene_ == SCENE_ID_BATTLE && main_ == 1 && sub_ == 1;
  if (isFirstStage && !GameDataMgr::allGuideOver() && !GameDataMgr::getGuide(GameDataMgr::kRoadWalked)) {
    GameDataMgr::setGuide(GameDataMgr::kRoadWalked);
    GameDataMgr::savePaid();
  }
  if (GameDataMgr::getSP() == "oppo") audio::stopMusic();
  if (!GameDataMgr::getGuide(1003)) DataEye::remainsStat("loading_done");

  New<Node> made = Screens::make(targetOf(scene_), ScreenArguments(cfg_));
  auto* target = dynamic_cast<Scene*>(made.get());
  // No such screen, or one that isn't a scene: a new loading screen leads to the hub instead,
  // while isEntering_ keeps this one idle.
  if (!target) return Screens::open("app.scenes.LoadScene", {{"scene", SCENE_ID_MISSION}}), void();
  // release() runs first and gives up the old pointer's ownership, then the same object is taken
  // over as a Scene; without it two owners would delete it.
  New<Scene> next((made.release(), target));
  auto petals = Node::make<Figure>(kPetals);
  if (!petals->hasAnimation(kPetalsOver)) return director().replace(std::move(next), kPlainFade);
  petals->setPosition(kScreen.width / 2, 0);
  petals->setAnimation(kPetalsOver, false);
  // Fits the animation to the change: one of 2.5 seconds plays 2.5 times as fast and ends after 1.
  petals->setTimeScale(petals->animationLength(kPetalsOver) / kCover);
  director().replace(std::move(next), std::move(petals), kCover);
}

}  // namespace game
