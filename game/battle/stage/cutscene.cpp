/*
 * Stages one story from its map to the place it leads to. onEnter() puts the people on the field,
 * starts their poses and sends the camera across while the title stands; when the title has faded,
 * enterScreen() gives the steps to a CutPlayer. That player calls back into talk() and addToSky(),
 * and its end calls leave(). The skip button calls leave() too, and isLeaving_ lets only the first
 * call through.
 */
#include "game/battle/stage/cutscene.h"

#include "engine/base/random.h"
#include "engine/draw/label.h"
#include "engine/draw/particles.h"
#include "engine/widget/widget.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/stage/cutplayer.h"
#include "game/core/audio.h"
#include "game/core/constants.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/online/dataeye.h"
#include "game/player/lessonmarks.h"
#include "game/player/profile.h"
#include "game/player/session.h"
#include "game/player/stages.h"
#include "game/ui/npclayer.h"
#include "game/ui/outfit.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr const char *kHeroine = "1000", *kTavern = "enterPub";
constexpr int kSky = 100, kTitle = 1000, kTalk = 1001, kSkip = 1002;
constexpr double kStay = 3.5, kFade = 1.5;  // of the title
constexpr int kLift = 1;
constexpr float kScroll = 168;  // its upper edge: feet shall stand above it while somebody talks
constexpr double kSink = 0.45;  // back in its place before the scroll has uncovered what lies below
constexpr float kMiddle = 500;  // of the field's first screen, as the camera sees it
constexpr float kSway = 40;     // the camera never stands quite still

// What the loading screen is opened with: for "cut 2", "stage 1-4", "tavern" or "hub".
Value destination(const std::string& way) {
  // "stage 1-4" gives main 1 and sub 4. Whatever fits neither pattern, such as "hub", leads to
  // SCENE_ID_MISSION.
  int main = 0, sub = 0;
  if (std::sscanf(way.c_str(), "cut %d", &main) == 1)
    return Value::Map{{"scene", SCENE_ID_CUT}, {"id", main}};
  if (std::sscanf(way.c_str(), "stage %d-%d", &main, &sub) == 2)
    return Value::Map{{"scene", SCENE_ID_BATTLE}, {"main", main}, {"sub", sub}};
  return Value::Map{{"scene", SCENE_ID_MISSION}};
}

}  // namespace

CutScene::CutScene(const CutStory& story) : story_(story) {
  setName("cutscene");
  director().setInterval(1.0 / 60);
  // The field is built from this map in onEnter(), so it has to be set by then.
  if (auto map = CfgMgr::getMapInfoByName("scene/scene_cut_" + story.id + ".json")) setMap(std::move(*map));
  NPCUtil::setField(Weak<NPCUtil::Field>(this));
}

void CutScene::onEnter() {
  // This comes first, as it makes the layers to which people, title and players are added.
  FieldScene::onEnter();
  noteEntry();
  addPeople();
  lookRound();
  // The empty function counts as an end, so the poses are played once and not over and over.
  mainLayer()->add<CutPlayer>(*this, story_.poses, [] {});
  showSceneName();
  if (story_.gate.size() == 2 && StageMgr::getSubStatus(story_.gate[0], story_.gate[1]) == 2) addSkip();
  GameDataMgr::setCurBulletScreenId("cutscene" + story_.id);
  UIUtil::requestScreenDataFromServer(*this);
}

void CutScene::startMusic() { audio::playMusic("sound/bg/" + story_.music); }

void CutScene::addPeople() {
  const auto add = [this](const std::string& id, Vec2 at, SkeletonFiles skeleton = {}) -> CharacterBase* {
    auto made = RoleBuilder::createActor(id, {.pos = at, .skeleton = std::move(skeleton)});
    if (!made) return nullptr;
    made->look.noBornShound = true;
    made->states.needStayDie = true;  // who lies there gets up when he is told to
    people.add(id, enemyLayer()->addChild(std::move(made)));
    return people.find(id);
  };
  for (const MapPlace& place : sceneData.npc) add(place.id, place.pos);
  // Her outfit is used twice: its skeleton files go into her making, and the rest is put on once
  // she has her mAni.
  const Outfit worn;
  CharacterBase* heroine = add(kHeroine, sceneData.initPos, worn.files);
  if (!heroine) return;
  if (heroine->look.mAni) worn.putOn(*heroine->look.mAni);
  role = *heroine;
}

// While the title stands the camera comes from the far end to where it is told.
void CutScene::lookRound() {
  // The camera follows this unseen node. It keeps 500 to the left of it, so an eye at 500 shows
  // the field from 0, and one at 540 from 40.
  auto& eye = enemyLayer()->add<Node>();
  const float end = sceneWidth - kScreen.width;
  eye.setX(kMiddle + end);
  // Set outright: follow() covers only a share of the way each frame and would begin at the wrong
  // end.
  camera_.cameraNode = {end, 0};
  camera_.setFocusObject(eye);
  const auto sway = [&eye](float to) { return ease(Ease::SineInOut, engine::moveTo(9, {kMiddle + to, 0})); };
  eye.run(sequence(ease(Ease::SineInOut, engine::moveTo(kStay, {kMiddle, 0})),
                   call([&eye, sway] { eye.run(forever(sequence(sway(kSway), sway(0)))); })));
}

void CutScene::showSceneName() {
  auto& title = mainLayer()->addChild(Node::make<Node>(), kTitle);
  title.setPosition(kScreen.width / 2, kScreen.height / 2 + 124);
  auto& banner = title.add<Sprite>("map/cutscene/cutnamebg.png");
  title.add<Sprite>("map/cutscene/cutnameline.png").setY(-banner.height() / 2);
  auto& name = title.add<Label>(story_.title, 64.f);
  name.setOutline(3, Color::hex(0x1c1a19));
  // The title is the clock of the opening: 3.5 seconds standing and 1.5 fading, so the steps begin
  // after five. enterScreen() is called before the title removes itself and its actions with it.
  title.run(sequence(delay(kStay), fadeOut(kFade), call([this] { enterScreen(); }), removeSelf()));
}

void CutScene::addSkip() {
  auto& skip = addChild(Node::make<Button>("npc/ui_tiaoguo.png"), kSkip);
  skip.setName("btn_skip");
  skip.setScale(1.05f);
  skip.setPosition(kScreen.width - 100, kScreen.height - 50);
  skip.onClick([this] { leave(story_.skip); });
}

void CutScene::enterScreen() {
  mainLayer()->add<CutPlayer>(*this, story_.steps, [this] {
    // After a skip this player may still reach its end, which then must not report the story's
    // stat.
    if (!isLeaving_ && !story_.stat.empty()) DataEye::remainsStat(story_.stat);
    leave(story_.next);
  });
}

// Who speaks stands on the field between the two who are seen large.
void CutScene::talk(const std::string& dialogue, double aside, std::function<void()> next) {
  people.comeFor(dialogue);
  // 0 means that the camera isn't led, so it goes on swaying with the eye.
  if (aside != 0) camera_.show(float(aside));
  const auto lift = [this](float height) {
    const double seconds = height > 0 ? 1 : kSink;
    mainLayer()->run(ease(Ease::ExpoOut, engine::moveTo(seconds, {0, height})), kLift);
  };
  // The field rises only as far as the feet need: by 68 if they stand at 100, not at all from 168
  // upward.
  lift(std::max(0.f, kScroll - sceneData.initPos.y));
  addChild(Node::make<NPCLayer>(NPCLayer::Options{.id = dialogue,
                                                  .endFunc =
                                                      [this, lift, next = std::move(next)] {
                                                        // next() comes last: a step it releases may lift the
                                                        // field and lead the camera anew, which these two
                                                        // calls would undo.
                                                        lift(0);
                                                        camera_.followAgain();
                                                        next();
                                                      },
                                                  .nomask = true}),
           kTalk);
}

void CutScene::addToSky(const std::string& particles) {
  const Vec2 at{float(dice().whole(100, 720)), float(dice().whole(380, 620))};
  // It hangs on the scene and not on the field's layer, so neither the camera nor a talk's lift
  // moves it.
  addChild(Node::make<Particles>(particles), kSky).setPosition(at);
}

void CutScene::leave(const std::string& way) {
  if (std::exchange(isLeaving_, true)) return;
  // This asks for story_.next and not for way, so whoever skips gets the mark as well.
  if (story_.next == "tavern") GameDataMgr::setGuide(GameDataMgr::kLetterRead, true);
  if (way == "tavern") return Screens::open(kTavern), void();
  Screens::open("app.scenes.LoadScene", ScreenArguments(destination(way)));
}

}  // namespace game
