/*
 * Leads from the walk-in to the start of play as a chain in which one step calls the next:
 * enterScreen(), arrive(), beginGame(), guideFun(), activeGame(), then either the countdown and
 * play(), or begin() after a short wait. What is held on the way is held under kReason and has to
 * be let go under the same word. The NPCs stay held until begin(), so a step that doesn't hand on
 * leaves them standing.
 */
#include "game/battle/stage/opening.h"

#include "engine/draw/label.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/stage/bossbanner.h"
#include "game/battle/stage/stagetitle.h"
#include "game/core/constants.h"
#include "game/core/tables/stages.h"
#include "game/online/dataeye.h"
#include "game/player/kongfu.h"
#include "game/player/lessonmarks.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

using Util::BattleType;

constexpr const char *kReason = "opening", *kGuideLayer = "app.layer.GuideLayer";
constexpr int kControls = 1, kFirstLesson = 1003;
constexpr float kWidest = 620;
constexpr double kFade = 0.3;  // of the headline
constexpr float kWhole = 130;  // this far beyond the left end she is seen whole as she waits there
constexpr const char* kHelper = "1008";

}  // namespace

void Opening::enterScreen() {
  scene.setNPCActive(false, kReason);
  scene.camera_.followRect.x = -kWhole;
  if (scene.row) showStageTitle(*scene.mainLayer(), scene.row->name, scene.main, scene.sub);
  scene.later(2, [this] {  // not as if a key were down: who lets go of one would stop her
    scene.player->motion.moveLRTag = Way::right;
    scene.player->doRun(true);
  });
  scene.later(2.5, [this] { arrive(); });
}

void Opening::arrive() {
  scene.player->doStay(true);
  // The ends are closed once she has come in; closed earlier, they would stand between her and the
  // field.
  scene.newBorder();
  const bool isOneField = scene.cfg.type != BattleType::None && scene.cfg.type != BattleType::Arena;
  scene.camera_.followRect.x = isOneField ? -Camera::kStick : 0;
  const bool isAnnounced = scene.cfg.main == 1 && !scene.cfg.bossId.empty();
  // beginGame() hangs on this callback with or without a boss to announce.
  showBossComing(scene, isAnnounced ? scene.cfg.bossId : "", [this] { beginGame(); });
  if (scene.row && GameDataMgr::consumePubSpecialGift("1001")) createGM();
}

void Opening::createGM() {
  DataEye::eventStat("触发GM助战");
  auto made = RoleBuilder::createGM(kHelper, {.pos = {100, 100}});
  if (!made) return;
  CharacterBase& helper = scene.enemyLayer()->addChild(std::move(made));
  helper.status.mSkillInvincible = true;
  scene.gm = helper;
  // The hold from enterScreen() was set before he was there, so it is set again now that he is.
  scene.setNPCActive(false, kReason);  // him, too
}

void Opening::beginGame() {
  scene.ctrlLayer->show(kReason);
  // When preDialog() returns false there is no talk to wait for, and the chain goes on here at
  // once.
  if (!scene.row || !scene.talks.preDialog(scene.row->bdlg, [this] { guideFun(); })) guideFun();
}

// A picture that explains what is new here, once: in the very first fight what her hands and feet are for.
void Opening::guideFun() {
  if (scene.outcome() != Outcome::Open) return;  // she has left already
  // A stage with a row uses the mark for the controls, other battles the one of their mode, where
  // 0 means that there is nothing to explain.
  const int mark = scene.row ? kControls : scene.mode->guideMark();
  const bool isTaught = scene.row && (GameDataMgr::getGuide(kFirstLesson) || GameDataMgr::allGuideOver());
  if (!mark || isTaught || GameDataMgr::getGuide(mark)) return activeGame();
  // Marked before the page opens, so it counts as seen even if she never closes it. The two holds
  // below are undone in "closeback".
  GameDataMgr::setGuide(mark);
  scene.ctrlLayer->hide(kReason);
  scene.player->setActive(false, kReason);
  ScreenArguments page{{"id", scene.mode->guide()}};
  page.on("closeback", [this] {
    scene.ctrlLayer->show(kReason);
    scene.player->setActive(true, kReason);
    activeGame();
    DataEye::remainsStat("guide_1_1_click");
  });
  Screens::openOn(scene, depth::kUILayer, kGuideLayer, page);
}

void Opening::activeGame() {
  scene.player->doStay(scene.player->isRight());
  if (scene.mode->hasCountdown()) return countdownStartGame();
  scene.ctrlLayer->enable(kReason);
  scene.setPhase(BattlePhase::Playing);
  scene.later(0.2, [this] { begin(); });
}

void Opening::begin() {
  scene.mode->begin();
  scene.setNPCActive(true, kReason);
}

void Opening::countdownStartGame() {
  scene.setPhase(BattlePhase::Countdown);
  scene.ctrlLayer->hide(kReason);
  // Before a further floor of the tower the NPCs have already been freed by an earlier begin(), so
  // they are held again here.
  scene.setNPCActive(false, kReason);
  const Vec2 above{kScreen.width / 2, kScreen.height / 2 + 180};
  Label& headline = UIUtil::write(scene, scene.mode->headline(), above, 76, kCream);
  headline.setOutline(4, kInk);
  UIUtil::narrow(headline, kWidest);
  headline.setOpacity(0);
  headline.run(fadeIn(kFade));
  headline_ = headline;
  auto made = Node::make<BitmapLabel>("", "ui/game/combo/combo.fnt");
  made->setPosition(kScreen.width / 2, kScreen.height / 2 + 30);
  made->setScale(1.8f);
  // The digits hang on the main layer, whose time stands still with the fight. The call of play()
  // is part of their actions and so waits as well.
  auto& label = scene.mainLayer()->addChild(std::move(made), depth::kTouchHalo);
  const auto say = [&label](const char* number) { return call([&label, number] { label.setText(number); }); };
  const auto next = [&](const char* number) {
    return sequence(scaleTo(0.1, 2.5f), say(number), scaleTo(0.1, 2));
  };
  // "3" shows at 0.5 seconds, "2" at 1.6, "1" at 2.6, each swap at the peak of the swelling;
  // play() comes at 3.5, while the "1" is yet to fade.
  label.run(sequence(delay(0.5), say("3"), delay(1), next("2"), delay(0.8), next("1"), delay(0.8),
                     call([this] { play(); }), fadeOut(0.5), removeSelf()));
}

void Opening::play() {
  // Taken away before the outcome is looked at, so the headline goes even if the battle was
  // decided during the countdown.
  if (headline_) headline_->run(sequence(fadeOut(kFade), removeSelf()));
  if (scene.outcome() != Outcome::Open) return;
  scene.setPhase(BattlePhase::Playing);
  scene.ctrlLayer->enable(kReason);
  scene.ctrlLayer->show(kReason);
  begin();
}

}  // namespace game
