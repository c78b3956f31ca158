/*
 * Builds the page shown while a fight rests, and holds the fight still for as long as the page is
 * on the scene. The constructor lays out her figure, the goals and the four lanterns, each lantern
 * bound to one field of the saved record. onEnter halts the battle and its sounds and starts the
 * page's own tune; onExit undoes this in turn, so whichever way the page closes, the fight is
 * released. The back button may refuse, simply close the page, or ask first, before goHome ends
 * the fight.
 */
#include "game/battle/stage/pauselayer.h"

#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"
#include "engine/scene/events.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/stage/still.h"
#include "game/core/nodeeffects.h"
#include "game/core/schools.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/modes.h"
#include "game/core/tables/stages.h"
#include "game/core/texts.h"
#include "game/online/dataeye.h"
#include "game/online/sdkumeng.h"
#include "game/player/looks.h"
#include "game/player/profile.h"
#include "game/player/tower.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/outfit.h"
#include "game/ui/rolefigure.h"
#include "game/ui/softly.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/flywords.h"
#include "game/ui/util/prompts.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

using Util::BattleType;

// The fight is halted and released under this same word, so onEnter and onExit must both use it.
constexpr const char* kReason = "pause";
constexpr Color kPaperWash{239, 226, 196, 255};
constexpr Vec2 kLanternMiddle{0, -71};  // of the picture, from where it hangs

struct Goals {
  std::string title, first, second, third;
};

// Numbers the conditions that have a row, one to a line. An id without a row is skipped and uses
// up no number: of three ids with the middle one unknown, the others become 1 and 2.
std::string conditionsOf(const Offer& offer) {
  std::string all;
  int number = 0;
  for (const std::string& id : offer.condition)
    if (const OfferCondition* row = CfgMgr::getOfferCondition().find(id))
      all += (all.empty() ? "" : "\n") + std::to_string(++number) + "." + row->name + ":" + row->desc;
  return all;
}

// Picks title and lines by the kind of fight. Special fights fill only the second line, which puts
// their single goal in the middle of the scroll; a missing table row leaves it empty.
Goals goalsOf(const BaseScene& battle) {
  const BattleConfig& cfg = battle.cfg;
  switch (cfg.type) {
    case BattleType::Arena:
      return {"武道会", "", "击败对手", ""};
    case BattleType::Tower:
      return {"第" + Util::getCNNumber(GameDataMgr::getTowerLevel()) + "层", "", "击败守卫", ""};
    case BattleType::Bounty: {
      const Offer* row = CfgMgr::getOfferCfg().find(cfg.offerid);
      return {"悬赏", "", row ? conditionsOf(*row) : "", ""};
    }
    case BattleType::TreasureMap: {
      const TreasureMap* row = CfgMgr::getTreasureMap().find(cfg.treasureId);
      return {"藏宝图", "", row ? row->target_desc : "", ""};
    }
    case BattleType::TimeLimitMap: {
      const TimeLimitMap* row = CfgMgr::getTimeLimitMap().find(cfg.timeLimitId);
      return {"限时副本", "", row ? row->target_desc + "\n" + row->desc : "", ""};
    }
    case BattleType::None:
      break;
  }
  // Training has no battle type of its own: it comes here as None, like a story, and must be asked
  // for before the stage's row is used.
  if (battle.mIsTrain) return {"练武场", "这里的对手打不倒", "练够了，便回城", ""};
  const Stage* row = battle.row;
  // Main 3 and sub 2 give "3-2", followed by the stage's name if there is a row, else standing
  // alone with no goals.
  const std::string number = std::to_string(battle.main) + "-" + std::to_string(battle.sub);
  return row ? Goals{number + "  " + row->name, row->v_desc1, row->v_desc2, row->v_desc3}
             : Goals{number, "", "", ""};
}

}  // namespace

// Needs a running battle, since the pointer to it is dereferenced at once.
PauseLayer::PauseLayer()
    : battle_(*BaseScene::running()), page_(addChild(CsbLoader::createNode("ui2/pause_vk2.csb"))) {
  setName("app.layer.PauseLayer");
  addGreyFight(*this);
  addChild(Node::make<ColorLayer>(kPaperWash, 130), -1);
  listenTouch({});
  listenBack([this] { closeSoftly(*this); });
  showHer();
  UIUtil::bindWidget(page_, "steam").run(forever(sequence(fadeTo(1.4, 110), fadeTo(1.4, 230))));
  UIUtil::bindTouchEvent_CCBUTTON(page_, "btn_resume", [this] { btn_resume(); });
  UIUtil::bindTouchEvent_CCBUTTON(page_, "btn_back", [this] { btn_back(); });
  showGoals();

  // Must stay a reference: the lanterns keep references to its fields, and switches thrown on a
  // copy would never reach the saved record.
  SaveRecord& own = GameDataMgr::record();
  // The setting is already flipped when this runs. playTune has to come before the test, which
  // reads the soundid it leaves: with music on and a tune playing, the fight's music stays paused;
  // with music on and soundid 0, it is resumed.
  addLantern("check_music", "音乐", own.music, [this] {
    GameDataMgr::setMusicOn(GameDataMgr::record().music);
    playTune();
    const bool isSilent = GameDataMgr::record().music && soundid == 0;
    isSilent ? audio::resumeMusic() : audio::pauseMusic();  // without a tune the fight's own is heard
  });
  addLantern("check_voice", "配音", own.voice);
  addLantern("check_effect", "音效", own.sound);
  // The setting says whether the words are shown, the call whether they are hidden, hence the
  // negation.
  addLantern("check_danmu", "弹幕", own.flyword,
             [] { UIUtil::hideFlyWords(!GameDataMgr::record().flyword); });
  setOpacity(0);
  run(fadeIn(0.12));
}

void PauseLayer::showHer() {
  RoleFigure& she = UIUtil::showRole(UIUtil::bindWidget(page_, "role_node"), {}, true, false, 2);
  she.playAnimation("sit", true);
  she.freeHands();  // what she fights with stands beside her, held by nobody
  if (Node* hand = she.body().follow("weapon-near"))
    hand->add<Sprite>("ui/stage/pause-cup.png").setScale(0.5f);
  const Outfit own(GameDataMgr::record());
  // A second figure that wears nothing but the weapon. Its time scale of 0 below keeps it fixed in
  // the pose of the chosen animation, which differs for a bow.
  Figure& weapon = UIUtil::bindWidget(page_, "weapon_node")
                       .add<Figure>(own.files.json, std::vector{own.files.weapon}, 1.3f);
  weapon.setAnimation(GameDataMgr::roleKind(own.weapon) == School::Bow ? "xuanyun" : "daiji", true);
  weapon.setTimeScale(0);
}

void PauseLayer::showGoals() {
  const Goals goals = goalsOf(battle_);
  UIUtil::setText(page_, "sheet/title", goals.title);
  const bool isStory = battle_.cfg.type == BattleType::None;
  const std::string* lines[] = {&goals.first, &goals.second, &goals.third};
  for (int i = 0; i < 3; ++i) {
    const std::string number = std::to_string(i + 1);
    Text& line = UIUtil::bindWidget<Text>(page_, "sheet/goal_" + number);
    line.setText(*lines[i]);
    // Marks belong to lines that have text, and only where the type is None. Training counts here
    // too: its first two lines are marked, its empty third is not.
    UIUtil::bindWidget(page_, "sheet/mark_" + number).setVisible(isStory && !lines[i]->empty());
    if (isStory) continue;
    // Without marks the text gets a place and a width of its own; a story's lines keep those of
    // the layout.
    line.setX(52);
    line.label().setBox(300);
    if (battle_.cfg.type == BattleType::Bounty)  // a list
      line.label().setFontSize(20);
    else
      line.label().setAlign(Align::Center);
  }
}

// Keeps the reference to the setting for later clicks, so the field must outlive the lantern. The
// callback may be empty; it is called after the flip and takes the new value from the record.
void PauseLayer::addLantern(const char* name, const char* word, bool& setting,
                            std::function<void()> changed) {
  Node& holder = UIUtil::bindWidget(page_, name);
  auto& lantern = holder.add<Widget>();
  lantern.setSize({90, 150});
  lantern.setAnchor(0.5f, 1);
  Sprite& lit = lantern.add<Sprite>("ui/stage/pause-lantern.png");
  Sprite& dark = lantern.add<Sprite>("ui/stage/pause-lantern-off.png");
  // The lantern is 90 wide and 150 high and hangs from the middle of its top edge, so both
  // pictures are centred at (45, 79), one exactly over the other.
  for (Sprite* picture : {&lit, &dark}) picture->setPosition(Vec2{45, 150} + kLanternMiddle);
  Label& label = lantern.add<Label>(word, 26.f);
  label.setBox(27);
  label.setLineHeight(34);
  label.setPosition(45, 84);
  // Capturing by reference is sound after the return, because these names are themselves
  // references: the closure reaches the lantern's children and the setting, not locals of this
  // method.
  const auto show = [&lit, &dark, &label, &setting] {
    lit.setVisible(setting);
    dark.setVisible(!setting);
    label.setColor(setting ? kInk : Color::hex(0x3a3430));
  };
  show();
  // The flip comes first, as both show and the callback read the setting; saving comes last, so
  // that it stores the new state.
  lantern.onClick([&setting, show, changed] {
    setting = !setting;
    show();
    if (changed) changed();
    GameDataMgr::save();
  });
  holder.run(Util::toAndFro(rotateTo(1.7, 1.5f), rotateTo(1.7, -1.5f)));
}

// The fight's sounds are paused before the opening sound and the tune start; the other way round,
// these two would be silenced with them.
void PauseLayer::onEnter() {
  BaseLayer::onEnter();
  battle_.pauseGame(kReason);
  audio::pauseAllSounds();
  audio::pauseMusic();
  audio::playSound(AudioUtil::UIEffect.at("openLayer"));
  playTune();
  // Who comes back from another window finds the fight as silent as she left it, and this page's tune.
  events().listen("APP_ENTER_FOREGROUND_EVENT", *this, [this](const Event&) {
    audio::pauseAllSounds();
    audio::resumeSound(soundid);
  });
  SDKUmeng::showBanner();
}

// Stops the running tune and sets soundid to 0 before anything else, so that 0 afterwards means no
// tune: the stage has none, there is no stage row, or music is off. Called again at each switch of
// the music.
void PauseLayer::playTune() {
  audio::stopSound(std::exchange(soundid, 0));
  if (battle_.row && !battle_.row->esd.empty() && GameDataMgr::record().music)
    soundid = audio::playSound("sound/s/" + battle_.row->esd, true, kForever, nullptr, true);
}

// The page's tune ends before the fight's sounds return, so the two aren't heard together.
void PauseLayer::onExit() {
  audio::stopSound(soundid);
  audio::resumeAllSounds();
  audio::resumeMusic();
  SDKUmeng::hideBanner();
  battle_.resumeGame(kReason);
  BaseLayer::onExit();
}

void PauseLayer::btn_resume() { closeSoftly(*this); }

// The checks go from strongest to weakest: a guided fight can't be left, one being cleared just
// goes on, one without a stake is left unasked, and only a real stake brings up the question.
void PauseLayer::btn_back() {
  if (battle_.isGuiding()) return UIUtil::toast("教学引导过程中不能休整");
  if (battle_.waves.isClearing()) return closeSoftly(*this);  // else she would lose what is as good as won
  const std::string stake = battle_.mode->stake();
  if (stake.empty()) return goHome();
  UIUtil::ask({.content = "现在回城\n" + stake, .surefunc = [this] { goHome(); }, .suretext = "回城"}, this);
}

// The battle is taken into a local first, so that nothing after closeSoftly has to reach through
// this page.
void PauseLayer::goHome() {
  BaseScene& battle = battle_;
  DataEye::levelExit(battle.getMissionName(), "中途退出关卡");
  closeSoftly(*this);
  // Copper is hers as she takes it; what else a trial has brought comes at its end.
  if (battle.cfg.type == BattleType::TimeLimitMap && battle.mLimitType != TrialKind::Copper)
    battle.gameOver(false, true);
  else
    battle.ending.backHome(true);
}

}  // namespace game
