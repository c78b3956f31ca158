#include "game/battle/stage/talks.h"

#include <algorithm>

#include "game/battle/stage/basescene.h"
#include "game/battle/stage/bossbanner.h"
#include "game/battle/world/npc.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/story.h"
#include "game/player/stages.h"
#include "game/ui/npclayer.h"

namespace game {
using namespace engine;
namespace {

constexpr const char *kReason = "talk", *kListens = "listens";
constexpr float kDistance = 400;  // between her and a boss who speaks; no partner speaks from farther away
constexpr float kNear = 200;      // … nor anybody else from farther than this: he is called to her side
constexpr float kTooFar = 300;    // from her to who waits on the road
constexpr float kBeside = 80;     // between him and the next
constexpr double kAppear = 0.25;
constexpr float kFirst = 480;  // of the picture, where the first of them is seen beside who stands large …
constexpr float kAlone = 260;  // … or where nobody does at the left
constexpr float kRim = 100;    // of the picture, where no boss speaks
constexpr Vec2 kAside{665, 130};   // of the picture, where she listens to who came; the scroll hides no feet
constexpr double kTogether = 0.1;  // who comes with him is there, too, when he begins

std::vector<CharacterBase*> othersOnField() {
  std::vector<CharacterBase*> all = enemysOfField();
  for (CharacterBase* partner : {globalDefend(), globalConvoy()})
    if (partner) all.push_back(partner);
  return all;
}

// Of several men alike whoever brought the talk, or the nearest to her.
CharacterBase* speakerOf(const DialogueLine& line, const Dialogue& talk, float hers) {
  std::vector<CharacterBase*> some = othersOnField();
  std::erase_if(some, [&line](const CharacterBase* one) {
    return one->isDead() || (one->mModel.id != line.body && one->data.name != line.name);
  });
  const auto far = [&talk, hers](const CharacterBase* one) {
    return one->data.bdlg == talk.id ? 0 : std::abs(one->getPositionX() - hers);
  };
  const auto nearest = std::ranges::min_element(some, {}, far);
  return nearest == some.end() ? nullptr : *nearest;
}

}  // namespace

Talks::Talks(BaseScene& scene) : people(scene), scene(scene) {}

void Talks::addNpcs() {
  Node& layer = scene.addWorldLayer(scene.enemyLayer()->z() - 1);
  for (const MapPlace& place : scene.sceneData.npc)
    if (const Dialogue* row = CfgMgr::getSession(place.id)) {
      Dialogue talk = *row;
      if (!place.figure.empty())  // stands beside him, and goes as he does
        talk.npc = place.figure, talk.trriger = 0, talk.disappear = 1;
      npcs_.push_back(layer.add<NPC>(talk, place.pos, scene.sub));
    }
}

bool Talks::isTalking() const { return npclayerdialog || (scene.player && scene.player->npcLayerVisible); }

void Talks::afterTalk(std::function<void()> f) {
  if (isTalking())
    afterwards_.push_back(std::move(f));
  else
    f();
}

bool Talks::preDialog(std::string_view id, std::function<void()> end) {
  if (!CfgMgr::getSession(id)) return false;
  auto begin = [this, id = std::string(id), end = std::move(end)] { open(id, end); };
  if (npclayerdialog)
    afterwards_.push_back(std::move(begin));
  else
    begin();
  return true;
}

void Talks::open(const std::string& id, std::function<void()> end) {
  scene.ctrlLayer->releaseAll();
  scene.ctrlLayer->disable(kReason);
  scene.ctrlLayer->hide(kReason);
  scene.player->setActive(false, kReason);
  gather(*CfgMgr::getSession(id));  // she has stopped, and looks where she is turned
  scene.player->npcLayerVisible = true;
  scene.setNPCActive(false, kReason);
  if (scene.ultimate.isRunning()) scene.pauseGame(kListens);  // it goes on afterwards
  scene.ultimate.show(false);
  people.comeFor(id);
  if (!people.npcs().empty()) makeRoom();
  npclayerdialog =
      scene.addChild(Node::make<NPCLayer>(NPCLayer::Options{
                         .id = id,
                         .endFunc = [this, id, end = std::move(end)] { closed(id, end); },
                         .nomask = !people.npcs().empty(),  // what they do is to be seen
                         // A seal is enough: 2-10 counts as passed only once the tavern has led on.
                         .canskip = scene.row && (StageMgr::getSubStatus(scene.main, scene.sub) == 2 ||
                                                  StageMgr::getStarAndScore(scene.main, scene.sub).star > 0),
                         .flyword = [this] { scene.addFlyWordInputLayer(); }}),
                     2);
}

void Talks::closed(const std::string& id, const std::function<void()>& end) {
  npclayerdialog.reset();
  scene.player->npcLayerVisible = false;
  if (!people.npcs().empty()) scene.player->motion.stopMoveTo();
  for (CharacterBase* partner : {globalDefend(), globalConvoy()})
    if (partner && !partner->isDead()) partner->motion.stopMoveTo();
  scene.camera_.followAgain();
  scene.resumeGame(kListens);
  scene.ultimate.show(true);
  scene.ctrlLayer->enable(kReason);
  scene.ctrlLayer->show(kReason);
  for (const Weak<NPC>& one : npcs_)
    if (one && one->dlgid == id) {
      scene.player->motion.stopMoveTo();  // she may still be on her way to him
      one->remove();
    }
  scene.player->setActive(true, kReason);
  scene.setNPCActive(true, kReason);
  scene.waves.addEnemyBySession(id);
  if (end) end();
  for (auto& f : std::exchange(afterwards_, {})) afterTalk(std::move(f));
}

// --- people on the field

void Talks::introduce(CharacterBase& newcomer) {
  if (newcomer.data.bdlg.empty() || scene.cfg.type == Util::BattleType::Arena) return;
  const auto speak = [this, newcomer = Weak<CharacterBase>(newcomer)] {
    if (!newcomer) return;
    if (newcomer->isBoss()) {
      const float hers = scene.player->getPositionX();
      const bool isRoom = hers - kDistance >= scene.camera_.cameraNode.x + kRim;
      meet(*newcomer, hers + (isRoom ? -kDistance : kDistance));
    }
    preDialog(newcomer->data.bdlg, [newcomer] {
      if (!newcomer) return;
      for (const SkillRef& skill : newcomer->mSkillList)
        SkillBook::played(*skill);  // he was talking, not resting
    });
  };
  if (!newcomer.isBoss()) return scene.later(kTogether, speak), void();
  scene.pauseGame(kReason);
  showBossComing(scene, scene.cfg.bossId, [this, speak] {
    scene.resumeGame(kReason);
    speak();
  });
}

// Whoever speaks stands near her, and the picture shows both between the two who stand large before it.
void Talks::gather(const Dialogue& talk) {
  Player& her = *scene.player;
  float hers = her.getPositionX();
  for (const Weak<NPC>& one : npcs_)  // she goes up to who waits on the road
    if (one && one->dlgid == talk.id && one->pos.x > hers + kTooFar) {
      hers = one->pos.x - kNear;
      her.motion.wantMoveTo(hers, her.getGroundPos(), [&her] { her.setRight(true); });
    }
  float first = hers;
  bool isLeftTaken = false;  // by one of the large ones
  for (const DialogueLine& line : talk.items) {
    isLeftTaken |= line.area == "1";
    CharacterBase* speaker = speakerOf(line, talk, hers);
    if (!speaker) continue;
    const bool isCommon = speaker->getCamp() == CAMP_ENEMY && !speaker->isBoss();
    const float reach = isCommon ? kNear : kDistance;
    float x = speaker->getPositionX();
    if (x >= hers - reach && x <= hers + reach)
      meet(*speaker, x);
    else
      callOver(*speaker, x = freePlace(*speaker));
    first = std::min(first, x);
  }
  scene.camera_.show(first - (isLeftTaken ? kFirst : kAlone));
}

// A partner who is in the picture comes on his own feet; anybody else fades in beside her.
void Talks::callOver(CharacterBase& speaker, float x) {
  const float seen = speaker.getPositionX() - scene.camera_.cameraNode.x;
  const bool isRight = x > scene.player->getPositionX();
  if (scene.ultimate.isRunning()) return meet(speaker, x);  // it would keep him unseen, and holds everybody
  if (speaker.getCamp() == CAMP_FRIEND && seen > 0 && seen < kScreen.width) {
    scene.player->setRight(isRight);
    return speaker.motion.wantMoveTo(x, speaker.getGroundPos(),
                                     [&speaker, isRight] { speaker.setRight(!isRight); });
  }
  meet(speaker, x);
  speaker.setOpacity(0);
  speaker.run(fadeIn(kAppear));
}

// Beside her, where the picture has more room and nobody else stands.
float Talks::freePlace(const CharacterBase& newcomer) const {
  const float hers = scene.player->getPositionX();
  const float side = hers - scene.camera_.cameraNode.x > kScreen.width / 2 ? -1 : 1;
  float x = hers + side * kNear;
  const std::vector<CharacterBase*> all = othersOnField();
  const auto isTaken = [&](const CharacterBase* one) {
    return one != &newcomer && std::abs(one->getPositionX() - x) < kBeside;
  };
  while (std::ranges::any_of(all, isTaken)) x += side * kBeside;
  return x;
}

// Who came for a talk stands in the middle of the picture, and that stands still.
void Talks::makeRoom() {
  Player& her = *scene.player;
  const float left = scene.camera_.cameraNode.x;
  scene.camera_.show(left);
  her.motion.wantMoveTo(left + kAside.x, kAside.y, [&her] { her.setRight(false); });
}

// He stands there, and they look at one another.
void Talks::meet(CharacterBase& speaker, float x) {
  speaker.putAt({x, speaker.getPositionY()});
  const bool isRight = x > scene.player->getPositionX();
  scene.player->setRight(isRight);
  speaker.setRight(!isRight);
}

}  // namespace game
