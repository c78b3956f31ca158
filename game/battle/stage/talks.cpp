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
constexpr float kDistance = 400;  // between her and a boss who speaks
constexpr float kNear = 200;      // … and anybody else who would stand farther away
constexpr float kBeside = 80;     // between him and the next
constexpr double kAppear = 0.25;
constexpr float kFirst = 480;  // of the picture, where the first of them is seen beside who stands large …
constexpr float kAlone = 260;  // … or where nobody does at the left
constexpr float kRim = 100;    // of the picture, where no boss speaks
constexpr Vec2 kAside{665, 130};   // of the picture, where she listens to who came; the scroll hides no feet
constexpr double kTogether = 0.1;  // who comes with him is there, too, when he begins

}  // namespace

Talks::Talks(BaseScene& scene) : people(scene), scene(scene) {}

void Talks::addNpcs() {
  Node& layer = scene.addWorldLayer(scene.enemyLayer()->z() - 1);
  for (const MapPlace& place : scene.sceneData.npc)
    if (const Dialogue* row = CfgMgr::getSession(place.id)) {
      Dialogue talk = *row;
      const bool isOther = !place.figure.empty();  // stands beside him, and goes as he does
      if (isOther) talk.npc = place.figure, talk.trriger = 0, talk.disappear = 1;
      NPC& made = layer.add<NPC>(talk, place.pos, scene.sub);
      if (!isOther) npc_ = made;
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
  gather(id);  // she has stopped, and looks where she is turned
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
  scene.camera_.show({});
  scene.resumeGame(kListens);
  scene.ultimate.show(true);
  scene.ctrlLayer->enable(kReason);
  scene.ctrlLayer->show(kReason);
  if (npc_ && npc_->dlgid == id)
    for (Node* one : npc_->parent()->children()) static_cast<NPC*>(one)->remove();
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
      const bool isRoom = scene.player->getPositionX() - kDistance >= scene.camera_.cameraNode.x + kRim;
      meet(*newcomer, isRoom ? -kDistance : kDistance);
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
void Talks::gather(const std::string& id) {
  const Dialogue* talk = CfgMgr::getSession(id);
  if (!talk) return;
  std::vector<CharacterBase*> all = enemysOfField();
  for (CharacterBase* partner : {globalDefend(), globalConvoy()})
    if (partner) all.push_back(partner);
  const float hers = scene.player->getPositionX();
  const auto way = [hers](const CharacterBase* one) { return one->getPositionX() - hers; };
  const float side = hers - scene.camera_.cameraNode.x > kScreen.width / 2 ? -1 : 1;
  float first = 0;
  for (const DialogueLine& line : talk->items) {
    CharacterBase* speaker = nullptr;  // of several men alike whoever brought the talk, or the nearest
    const auto far = [&](const CharacterBase* one) { return one->data.bdlg == id ? 0 : std::abs(way(one)); };
    for (CharacterBase* one : all)
      if (!one->isDead() && (one->mModel.id == line.body || one->data.name == line.name) &&
          (!speaker || far(one) < far(speaker)))
        speaker = one;
    if (!speaker) continue;
    float x = way(speaker);
    const bool isNew = speaker->getCamp() == CAMP_ENEMY && !speaker->isBoss();
    if (std::abs(x) > (isNew ? kNear : kDistance)) {
      const auto isTaken = [&](const CharacterBase* one) {
        return one != speaker && std::abs(way(one) - x) < kBeside;
      };
      for (x = side * kNear; std::ranges::any_of(all, isTaken);) x += side * kBeside;
      if (!scene.ultimate.isRunning()) {  // which would keep him unseen
        speaker->setOpacity(0);
        speaker->run(fadeIn(kAppear));
      }
    }
    meet(*speaker, x);
    first = std::min(first, x);
  }
  const bool isBoth =
      std::ranges::any_of(talk->items, [](const DialogueLine& line) { return line.area == "1"; });
  scene.camera_.show(hers + first - (isBoth ? kFirst : kAlone));
}

// Who came for a talk stands in the middle of the picture, and that stands still.
void Talks::makeRoom() {
  Player& her = *scene.player;
  const float left = scene.camera_.cameraNode.x;
  scene.camera_.show(left);
  her.motion.wantMoveTo(left + kAside.x, kAside.y, [&her] { her.setRight(false); });
}

void Talks::meet(CharacterBase& speaker, float way) {
  speaker.putAt({scene.player->getPositionX() + way, speaker.getPositionY()});
  scene.player->setRight(way > 0);
  speaker.setRight(way < 0);
}

}  // namespace game
