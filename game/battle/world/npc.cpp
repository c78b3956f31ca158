#include "game/battle/world/npc.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kFarmer = "old_farmer";  // cowers, whoever comes
constexpr int kCutScene = 99;

}  // namespace

NPC::NPC(const Dialogue& talk, Vec2 pos, int sub, Size size)
    : npcid(talk.npc),
      dlgid(talk.id),
      pos(pos),
      disappear(talk.disappear == 1),
      trriger(talk.trriger != 0),
      size(size) {
  mTag = TAG_NPC;
  if (npcid.empty()) return;
  const std::string file = "spine/" + npcid;
  mMainNode = &add<Figure>(file);
  mMainNode->setPosition(pos);
  const bool cowers = npcid == kFarmer && sub != kCutScene;
  mMainNode->setScaleX(cowers ? -1 : 1);
  mMainNode->setAnimation(sub == kCutScene ? "daiji1" : cowers ? "jingxiazhong" : "idle", true);
}

BodyRef NPC::onCreateBody() {
  if (!trriger) return nullptr;
  // Up to the sky, as the lines of the waves: with his talk come enemies, and nobody shall leap past them.
  const float sky = kScreen.height;
  return world().centredBox({0, sky - size.height / 2}, {size.width / 2, sky}, kind::trigger.options(), pos);
}

void NPC::turnTo(float x) {
  if (mMainNode && npcid != kFarmer) mMainNode->setScaleX(x > pos.x ? -1 : 1);  // drawn looking left
}

void NPC::remove() {
  destroyBody();
  if (!disappear) return;
  run(sequence(fadeOut(0.4), removeSelf()));
}

}  // namespace game
