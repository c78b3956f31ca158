/*
 * Runs one battle on its field. The constructor reads the config, chooses the mode and sets the
 * map; onEnter then brings in the player, the controls, the things and the waves, and update
 * counts fighting time and drives the mode and the field. A fall comes in through the listener set
 * in addEnemy or through onEnemyKill, and goes on to the waves or to the ending, while decide lets
 * only the first outcome stand. Holds on the fight go by named reasons, so whoever holds something
 * must let go under the same word. At the end the scenes and screens are registered by name.
 */
#include "game/battle/stage/basescene.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/battle/control/lifegasqte.h"
#include "game/battle/fighter/effects.h"
#include "game/battle/role/eqskill.h"
#include "game/battle/role/inputdecision.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/skill/spawn.h"
#include "game/battle/stage/cutscene.h"
#include "game/battle/stage/jjcloadlayer.h"
#include "game/battle/stage/overlayer.h"
#include "game/battle/stage/pauselayer.h"
#include "game/battle/stage/prologue.h"
#include "game/battle/stage/relivelayer.h"
#include "game/battle/stage/things.h"
#include "game/battle/stage/timelimitresultdlg.h"
#include "game/battle/stage/towerclearinglayer.h"
#include "game/battle/stage/treasureresultlayer.h"
#include "game/battle/stage/trialplayer.h"
#include "game/core/constants.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/stages.h"
#include "game/core/tables/story.h"
#include "game/online/dataeye.h"
#include "game/player/competition.h"
#include "game/player/fighting.h"
#include "game/player/lessonmarks.h"
#include "game/player/playerlevel.h"
#include "game/player/profile.h"
#include "game/player/session.h"
#include "game/player/stages.h"
#include "game/ui/depths.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

using Util::BattleType;

constexpr const char *kPauseLayer = "app.layer.PauseLayer", *kFlywordDlg = "app.layer.FlyWordsInputDlg",
                     *kDream = "app.layer.DreamLayer", *kHeld = "field";
// Brings inner force back, where fights are longer than the story's.
constexpr const char* kBreath = "4004";
constexpr double kAchievements = 5;             // seconds between two looks for them
constexpr double kCalm = 0.6;                   // of the music's volume, while no enemy is there
constexpr double kWarming = 0.8, kCooling = 5;  // seconds from nothing to all of it

// A screen that asks the running fight. Without one it isn't opened.
template <class T>
void addInFight(const char* name) {
  // The lambda keeps the bare pointer, so the name must outlive the registration, as a literal
  // does.
  Screens::add(name, [name](const ScreenArguments& arguments) -> New<Node> {
    if (BaseScene::running()) return Screens::makeFrom<T>(arguments);
    return logInfo(std::string(name) + " needs a fight"), nullptr;
  });
}

}  // namespace

// Null while another kind of scene runs, so callers outside a fight must check.
BaseScene* BaseScene::running() { return dynamic_cast<BaseScene*>(director().running()); }

// The mode is made before row, player, waves and the other members declared after it exist. A
// mode's constructor may keep the reference to the scene, but must not use those members yet.
BaseScene::BaseScene(const BattleConfig& config) : cfg(config), mode(makeMode(*this, config.type)) {
  setName("battle");
  director().setInterval(1.0 / 60);
  mBattleType = cfg.type;
  timeLimitId = cfg.timeLimitId;
  if (cfg.type == BattleType::None) {
    main = cfg.main, sub = cfg.sub;
    row = CfgMgr::getStageMainSub(main, sub);
    // Chapter 1, stage 0 is the prologue whatever its row says. A stage without a row counts as
    // plain. Other battle types skip this block and keep the 1 from the header, so they are never
    // a prologue.
    stageMode = main == 1 && sub == 0 ? 0 : row ? row->mode : 1;
  }
  if (mode)
    if (auto map = CfgMgr::getMapInfoByName(mode->map())) setMap(std::move(*map));
  camera_.followRect.width += Camera::kThumb;
  if (isPrologue()) DataEye::eventStat("guide_0");
  OfferManager::clear();
  OfferManager::setBattle(Weak<const OfferManager::Battle>(this));
  NPCUtil::setField(Weak<NPCUtil::Field>(this));

  using namespace GameDataMgr;
  session().roleLevelRecord = PlayerDataManager::getPlayerLvl();
  session().roleFightLevelRecord = getFightLevel();
  setNewbieGuide(isPrologue());
  setCompetitionScore(0);
  setShowUpLoadLayer(false);
  resetGrandCollectData();
}

BaseScene::~BaseScene() = default;

// The order matters. The player comes before things, enemy areas and mode->entered(), because
// addEnemy turns newcomers towards her and a mode may set timers on her, as the arena does. The
// enemies are counted once the areas and the mode have had their turn.
void BaseScene::onEnter() {
  camera_.offset.y = mode->cameraY();
  FieldScene::onEnter();
  noteEntry();
  mode->build();
  addPlayer();
  addControls();
  placeThings(*this);
  waves.addEnemyAreas();
  if (mode->hasTalks()) talks.addNpcs();
  mode->entered();
  listen();
  if (isPrologue()) mainLayer()->add<Prologue>(*this);
  waves.countEnemyAmount();
  opening.enterScreen();
  GameDataMgr::setCurBulletScreenId(mode->bulletScreen());
  UIUtil::requestScreenDataFromServer(*this);
}

void BaseScene::addPlayer() {
  // The layer takes her over; player is only a plain pointer to her there.
  player = &enemyLayer()->addChild(RoleBuilder::createPlayer({.pos = nearest({0, 160})}));
  role = *player;
  if (cfg.type != BattleType::None) player->buffs.addBuff(kBreath);
  camera_.setFocusObject(*player);
}

void BaseScene::addControls() {
  ctrlLayer = &add<ControlLayer>(main, sub);
  useHud(Weak<Hud>(ctrlLayer));
  ctrlLayer->setClickListener(
      [this](bool pressed, int code, int skill) { return click(pressed, code, skill); });
  ctrlLayer->onAoyi = [this] { ultimate.addLifeGasQTE(); };
  ctrlLayer->onPause = [this] { onPause(); };
  ctrlLayer->onFlyword = [this] { addFlyWordInputLayer(); };
  ctrlLayer->onSkip = [this] { player->victoryDelay(true); };
  if (cfg.type == BattleType::TimeLimitMap) ctrlLayer->needHideAoyi();
  if (isPrologue()) ctrlLayer->setShown(ControlLayer::kPause, false);  // there is nowhere to go yet
  // They start out hidden under a word of their own. The other hides of this scene use "charge",
  // "still" and "dream", and each is taken back by a show with its own word.
  ctrlLayer->hide("opening");
}

void BaseScene::listen() {
  Notification::addListener(*this, "CHARGE_START", [this](const Value&) { ctrlLayer->hide("charge"); });
  Notification::addListener(*this, "CHARGE_END", [this](const Value&) { ctrlLayer->show("charge"); });
  // She is asked to log in again, and answers when she likes.
  events().listen("iselsewhere", *this, [this](const Event&) { pauseGame("elsewhere"); });
  // An escort has arrived.
  EventMgr().add(
      GB_EVENT_GAME_WIN, [this](const Event&) { ending.fieldCleared(); }, *this);
}

// The pause button acts on release and is looked at first, so it works even when no input is
// current. For the other buttons only a press can return true; a release returns false whatever it
// did.
bool BaseScene::click(bool pressed, int code, int skill) {
  if (code == EVENT_TOUCH_PAUSE_BUTTON) {
    if (!pressed && !isGameOver()) onPause();
    return false;
  }
  InputDecision* input = InputDecision::current();
  if (!input) return false;
  if (pressed) return input->onButtonPressed(code, skill);
  input->onButtonRelease(code);
  return false;
}

void BaseScene::startMusic() { Util::playBackMusic(main, sub, cfg.type, mode->limitBgm()); }

void BaseScene::warmMusic(double seconds) {
  // One living enemy is enough for full volume. Fallen ones still in the list don't count, so the
  // music begins to sink while the last of them lies there.
  const double wanted =
      std::ranges::any_of(enemysNow(), [](const Actor* one) { return !one->isDead(); }) ? 1 : kCalm;
  if (heat_ == wanted) return;
  // The clamp bounds the step by the frame's length: up by at most seconds / 0.8, down by at most
  // seconds / 5. The last step is just the rest, so the volume doesn't overshoot.
  heat_ += std::clamp(wanted - heat_, -seconds / kCooling, seconds / kWarming);
  audio::setMusicVolume(heat_);
}

void BaseScene::update(double seconds) {
  // Reading costs no time, and neither does the ultimate.
  const bool isFighting =
      phase_ == BattlePhase::Playing && !isStill() && !isTalking() && !ultimate.isRunning();
  // Taken once, before the mode and the field move on, so a frame that began as fighting is
  // treated as such to its end.
  if (isFighting) {
    if (!waves.isClearing()) mGameDurationTime += seconds;  // the last blow counts, not his fall
    mode->update(seconds);
    warmMusic(seconds);
  }
  FieldScene::update(seconds);
  // Who looks elsewhere isn't struck, in a fight that has just begun or has no pause menu either. The scenery
  // stands by now.
  constexpr const char* kReason = "unwatched";
  // One of the two is called on every frame, so giving or dropping the same reason again has to be
  // harmless.
  director().isWatched() ? resumeGame(kReason) : pauseGame(kReason);
  // The gap grows only in fighting frames, since the left side of the condition returns first. The
  // five seconds are therefore seconds of fighting, not of the clock.
  if (!isFighting || (checkAchieveTimeGap += seconds) < kAchievements) return;
  checkAchieveTimeGap = 0;
  UIUtil::popAchievement(nullptr, this, UIUtil::Place::Battle);
}

// --- how far it is

bool BaseScene::decide(Outcome outcome) {
  if (outcome_ != Outcome::Open) return false;
  outcome_ = outcome;
  return true;
}

// Sets the outcome directly, because decide refuses once one stands. With the phase back at
// Entering, isStart is false again until the next floor is being played.
void BaseScene::openAgain() {
  outcome_ = Outcome::Open;
  phase_ = BattlePhase::Entering;
  ending.openAgain();
}

bool BaseScene::isGuiding() const { return isPrologue() || (main == 1 && GameDataMgr::isLessonDue(sub)); }

// --- off and on

void BaseScene::onPause() {
  // The back key and the pause button both end here, so a second menu is prevented by looking for
  // an open child of that name. The word input blocks it too.
  if (isGameOver() || isPrologue() || phase_ == BattlePhase::VictoryCountdown || isTalking() ||
      child(kPauseLayer) || child(kFlywordDlg))
    return;
  Screens::openOn(*this, depth::kExit, kPauseLayer, {{"main", main}, {"sub", sub}});
}

// Keys reach the controls behind any menu, and their countdown runs by itself: both rest while nobody fights.
void BaseScene::applyPauses() {
  FieldScene::applyPauses();
  constexpr const char* kReason = "still";
  // Null until addControls has run, and a pause may come before that.
  if (ctrlLayer) isStill() ? ctrlLayer->hide(kReason) : ctrlLayer->show(kReason);
  combo_.hold(isStill());
  if (ultimate.isRunning() && !isStill()) picture.showHidden(false);
}

// Whoever is still falling counts at once, and only once.
void BaseScene::keepVictory() {
  // isWon already holds while the waves are clearing, before any outcome is decided. A player who
  // leaves while the last enemy falls thus keeps the victory; in any other case the mode keeps
  // what there is so far.
  if (!isWon()) return mode->keepSoFar();
  for (CharacterBase* enemy : enemysOfField())
    if (enemy->isDead()) waves.onEnemyDead(*enemy);
  mode->keepVictory();
}

void BaseScene::addFlyWordInputLayer() {
  constexpr const char* kReason = "flyword";
  ScreenArguments input;
  input.on("closed", [this] { resumeGame(kReason); });
  pauseGame(kReason);
  // A screen that didn't open will never report "closed", so the pause is lifted here. Otherwise
  // the fight would stand still for good.
  if (!Screens::openOn(*this, depth::kToast, kFlywordDlg, input)) resumeGame(kReason);
}

// Everybody moves again only when the last reason is gone: held for "dream" and for a second
// reason, they stay held after "dream" is dropped. The fighters themselves see the single word
// kHeld, however many reasons there are. Partners and the helper may be null.
void BaseScene::setNPCActive(bool on, std::string_view reason) {
  on ? held_.drop(reason) : held_.add(reason);
  for (const auto& some : {enemysOfField(), friendsOfField(), {globalDefend(), globalConvoy(), gm.get()}})
    for (CharacterBase* one : some)
      if (one) one->setActive(!held_.any(), kHeld);
}

// --- who comes and who falls

Actor* BaseScene::addEnemy(New<Actor> newcomer, int z) {
  // The cast isn't checked: whoever is passed in must be a CharacterBase.
  auto& fighter = static_cast<CharacterBase&>(enemyLayer()->addChild(std::move(newcomer), z));
  const Vec2 at = fighter.getPosition();
  // Only the depth is brought into the walkable strip; x stays, so an enemy may start beyond the
  // view.
  fighter.putAt({at.x, std::clamp(at.y, limitAreaBeginY, limitAreaEndY)});
  fighter.setActive(!held_.any(), kHeld);
  // Turns him towards her: at x 1000 with her at 200 he looks left.
  fighter.setRight(at.x < player->getPositionX());
  (fighter.getCamp() == CAMP_FRIEND ? friends : enemys).push_back(fighter);
  fighter.dispatcher.add(
      EVENT_DEAD, [this, &fighter](const Event&) { waves.onEnemyDead(fighter); }, *this);
  talks.introduce(fighter);
  // Comes after the newcomer has joined his list, so an enemy is already counted.
  EQSkill::updateYuanhua(*player, int(enemysNow().size()));
  return &fighter;
}

// Enemies are the waves' business. A fallen friend loses the fight if he is the partner to defend
// or escort, or if fewer than fnums friends are left. With fnums 2 and three friends, the first
// fall leaves 2 and the fight goes on; the second leaves 1 and it is lost. Zero asks for no
// survivors.
void BaseScene::onEnemyKill(Actor& fallen) {
  if (fallen.getCamp() != CAMP_FRIEND) return waves.onEnemyKill(static_cast<CharacterBase&>(fallen));
  const bool isPartner = &fallen == defend.get() || &fallen == convoy.get();
  const int needed = row ? row->fnums : 0;
  // The fallen one is left out by address, so the count is right whether or not he is marked dead
  // yet.
  const auto left = std::ranges::count_if(
      friendsNow(), [&fallen](const Actor* one) { return one != &fallen && !one->isDead(); });
  if (!isPartner && (needed == 0 || left >= needed)) return;
  // At once, though she may lie there herself: nobody is asked to pay for rising into a lost fight.
  if (!decide(Outcome::Lost)) return;
  // Reached once at most, as decide has just turned away a fight already won or lost.
  ending.takeControls();
  if (isPartner || isGameOver()) return;  // a partner's end follows his fall
  focusViewWidthScaleGap(fallen);
  gameOver(false, true);
}

int BaseScene::playerAttr() const { return player->stats.mAttr; }

double BaseScene::playerLife() const {
  if (!player) return 1;  // she comes later
  const double most = player->getMaxLife();
  // A share from 0 to 1: 150 of 600 gives 0.25. A maximum of zero gives 0 instead of a division by
  // zero.
  return most > 0 ? std::clamp(player->stats.mLife / most, 0.0, 1.0) : 0;
}

// --- talks and dreams

void BaseScene::addNpcLayerDialog(std::string_view id, std::function<void()> end) {
  // end goes to preDialog with the talk. If that returns false, nothing here calls end.
  if (!talks.preDialog(id, std::move(end))) player->npcLayerVisible = false;
}

// She and the others are held, her effect plays, the screen goes black, and the dream opens under
// cover of it. Once the dream closes, wake fades the black away and gives everything back. After
// the game is over it does nothing, and back isn't called.
void BaseScene::jumpToDream(int type, std::function<void()> back) {
  if (isGameOver()) return;
  constexpr const char* kReason = "dream";
  // Holds or frees her, the others and the controls together under one reason, so that no part is
  // forgotten on the way back.
  const auto still = [this](bool on) {
    player->setActive(!on, kReason);
    setNPCActive(!on, kReason);
    on ? ctrlLayer->hide(kReason) : ctrlLayer->show(kReason);
  };
  // Runs long after jumpToDream has returned, so it holds its own copies of still and back. The
  // fight resumes only after the one-second fade, and back comes last, when all can move again.
  const auto wake = [this, still, back = std::move(back)] {
    // Below the dream, which sinks into it.
    auto& black = addChild(Node::make<ColorLayer>(Color{0, 0, 0, 255}), depth::kPrompt);
    black.run(sequence(fadeOut(1), call([this, still, back] {
                         resumeAllEnemy();
                         still(false);
                         if (back) back();
                       }),
                       removeSelf()));
  };
  player->stopAllOperation();
  player->motion.setFixed();
  still(true);
  player->appearance.doDreamEffect([this, type, wake] {
    pauseAllEnemy();
    // Starts transparent and is black after one second. Only then is the dream opened, and the
    // black stays another half second before it clears.
    auto& black = addChild(Node::make<ColorLayer>(Color{0, 0, 0, 255}, 0), depth::kDetail);
    ScreenArguments dream{{"type", type}};
    dream.on("closed", wake);
    black.run(sequence(fadeIn(1),
                       call([this, dream] { Screens::openOn(*this, depth::kTouchHalo, kDream, dream); }),
                       delay(0.5), fadeOut(1), removeSelf()));
  });
}

void addBattleScreens() {
  addFightWord();
  Effect::addEffects();
  SkillBook::addSkills();
  addRoles();
  addControlScreens();
  addInFight<OverLayer>("app.layer.OverLayer");
  addInFight<PauseLayer>("app.layer.PauseLayer");
  addInFight<ReliveLayer>("app.layer.ReliveLayer");
  addInFight<TowerClearingLayer>("app.layer.TowerClearingLayer");
  Screens::add<JJCLoadLayer>("app.layer.JJCLoadLayer");
  Screens::add<TimeLimitResultDlg>("app.layer.TimeLimitResultDlg");
  Screens::add<TreasureResultLayer>("app.layer.TreasureResultLayer");
  // A battle without a field isn't entered.
  const auto open = [](const BattleConfig& config) -> New<Node> {
    auto battle = Node::make<BaseScene>(config);
    // The constructor sets a field only when the mode's map is found, so a width of zero means
    // there is nothing to fight on.
    if (battle->sceneData.size.width > 0) return battle;
    UIUtil::toast("本小关地图还未准备好,敬请期待哦!");
    return nullptr;
  };
  Screens::add("app.scenes.BaseScene",
               [open](const ScreenArguments& arguments) { return open(BattleConfig::read(arguments.data)); });
  Screens::add("app.scenes.TrainScene", [open](const ScreenArguments& arguments) -> New<Node> {
    const BattleConfig config = BattleConfig::read(arguments.data);
    // Training without opponents isn't opened, and unlike a missing map it shows no message.
    return config.emids.empty() ? nullptr : open(config);
  });
  Screens::add("app.scenes.CutScene", [](const ScreenArguments& arguments) -> New<Node> {
    // Without an id the first story is taken; an unknown id opens nothing.
    const CutStory* story = CfgMgr::getCutStory().find(arguments["id"].integer(1));
    return story ? New<Node>(Node::make<CutScene>(*story)) : nullptr;
  });
}

}  // namespace game
