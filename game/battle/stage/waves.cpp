/*
 * Brings foes into the battle and decides what follows when one falls. Waves queue in enemywaves,
 * groups placed by the map in remainPreEnemys, and whoever exceeds the limit in remainEnemys.
 * beginAddEnemy() takes a wave, addMonster() spreads its arrivals over time, and loadEnemy() puts
 * each on the field. onEnemyKill() counts a fall; onEnemyDead() later strikes him off the list and
 * leads to next(), which picks the next arrival or the end. enemyscount must be filled before
 * that, as at zero the field counts as cleared.
 */
#include "game/battle/stage/waves.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "game/battle/fighter/enemy.h"
#include "game/battle/role/eqskill.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/skill/spawn.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/world/trigger.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/stages.h"
#include "game/core/tables/story.h"
#include "game/online/dataeye.h"
#include "game/player/stages.h"

namespace game {
using namespace engine;
namespace {

using Util::BattleType;

constexpr const char *kLockScreen = "REFRESHTAG_LEFTRIGHT_SCREEN", *kThief = "REFRESHTAG_THIEF";
constexpr float kLockWidth = 30, kBeyond = 100, kFromEdge = 40, kGap = 240;
constexpr float kAhead = 1040;  // in place of kFromEdge: the very first foe comes where she looks
constexpr float kDepths[] = {220, 30, 260, 100, 120};  // of a wave's members; 100 from the sixth on
constexpr float kNearLane = 25;                        // so far any blow reaches to either side
constexpr Vec2 kSnowman{670, 150};
constexpr int kSession = 10;  // at once, where the node doesn't say

// Friends fight along: nobody has to kill them. Who has no row never comes.
bool mustDie(std::string_view id) {
  const Enemy* row = RoleBuilder::enemyData(id);
  return row && !row->ally;
}

// Who keeps his place, or only vanishes from it, can't come from behind the screen's edge.
bool walks(std::string_view id) {
  const Enemy* row = RoleBuilder::enemyData(id);
  const Character* model = row ? CfgMgr::getCharacterConfig(row->model.text()) : nullptr;
  // Without a row or a model he counts as a walker.
  return !model || model->decision == "PatrolDecision";
}

}  // namespace

// A node with 3 foes and 2 friends gives 3, an unknown node 0.
int Waves::mustDieOf(std::string_view node) {
  const EnemyNode* row = DataManager::getEnemyNode(node);
  int all = 0;
  if (row)
    for (const Wave& wave : row->data)
      for (const auto& group : wave)
        if (mustDie(group.id)) all += group.count;
  return all;
}

// Adds to enemyscount without resetting it: a second count with no clear() between them would ask
// for each foe twice.
void Waves::countEnemyAmount() {
  if (const Dialogue* talk = scene.row ? CfgMgr::getSession(scene.row->bdlg) : nullptr)
    enemyscount += mustDieOf(talk->enemy);
  if (scene.mode->hasMapEnemies())
    for (const MapArea& area : scene.sceneData.enemy) {
      // The area's node, its items and its child groups reach the field by different ways, so each
      // is counted by itself.
      enemyscount += mustDieOf(area.id);
      const auto count = [this](const std::vector<MapPlace>& group) {
        enemyscount += int(std::ranges::count_if(group, [](const MapPlace& one) { return mustDie(one.id); }));
      };
      count(area.item);
      std::ranges::for_each(area.children, count);
    }
  enemyscount += scene.mode->countEnemies();
}

void Waves::clear() {
  enemyscount = loading_ = 0;
  enemywaves.clear();
  remainEnemys.clear();
  remainPreEnemys.clear();
}

bool Waves::isLastOneEnemy() const { return !scene.isPrologue() && enemyscount <= 0; }

// Holds while the last bodies still lie on the field. An empty field gives false, as all_of alone
// would be true for it.
bool Waves::isClearing() const {
  if (!isLastOneEnemy() || scene.outcome() != Outcome::Open || scene.stageMode == 3) return false;
  const std::vector<CharacterBase*> here = enemysOfField();
  return !here.empty() && std::ranges::all_of(here, [](const CharacterBase* one) { return one->isDead(); });
}

// --- who stands there from the start, and who is called by a line

void Waves::addEnemyAreas() {
  if (scene.cfg.type == BattleType::Bounty) return;
  for (const MapArea& area : scene.sceneData.enemy) {
    // Items stand there from the start and queue their area's node behind them; an area with
    // nothing but a size becomes a trigger.
    if (area.hasItem)
      addItems(area);
    else if (area.size)
      scene.enemyLayer()->add<Trigger>(area);
    if (area.children.empty()) continue;
    for (const auto& group : area.children) remainPreEnemys.push_back(group);
    addPreEnemy();
  }
}

void Waves::addItems(const MapArea& area) {
  for (const MapPlace& place : area.item)
    if (CharacterBase* enemy = loadEnemy(place.id, place.pos)) enemy->setRight(!place.flipx);
  addEnemyNode(area.id);
}

void Waves::addPreEnemy() {
  if (remainPreEnemys.empty()) return;
  const std::vector<MapPlace> group = std::move(remainPreEnemys.front());
  remainPreEnemys.pop_front();
  // Chest guards come regardless of the limit. Of the others, whoever exceeds it is queued and
  // loadEnemy() returns null, so the flag is not set on him when he comes later.
  for (const MapPlace& place : group)
    if (CharacterBase* enemy = loadEnemy(place.id, place.pos, scene.mLimitType == TrialKind::Chests))
      enemy->look.noBornShound = true;
}

void Waves::onContactEnemyTriggerPre(std::string_view node, std::string_view refreshtag) {
  if (refreshtag == kThief) return addThief();
  if (refreshtag != kLockScreen) return;
  scene.camera_.lock(kLockWidth);
  // Must be up before the wave arrives, as addMonster() asks for it at each arrival. onEnemyKill()
  // unlocks the screen after as many falls as are counted here.
  comesFromBehind_ = true;
  leftRightEnemysCur = 0;
  leftRightEnemysCount = mustDieOf(node);
}

void Waves::onContactEnemyTrigger(std::string_view node, std::string_view refreshtag) {
  // onContactEnemyTriggerPre() deals with the thief; he has no wave to start.
  if (refreshtag == kThief) return;
  addEnemyNode(scene.mode->nodeOfTrigger(node, refreshtag));
  beginAddEnemy();
}

void Waves::addThief() {
  const Vec2 at{scene.player->getPositionX() - 800, 100};
  auto thief = RoleBuilder::createSteal("1007", {.pos = at, .camp = CAMP_ENEMY});
  if (!thief) return;
  scene.steal = scene.enemyLayer()->addChild(std::move(thief));
  ++scene.stealTimes;
  DataEye::eventStat("触发小偷");
}

void Waves::addEnemyBySession(std::string_view talk) {
  const Dialogue* row = CfgMgr::getSession(talk);
  const EnemyNode* node = row ? DataManager::getEnemyNode(row->enemy) : nullptr;
  if (!node) return;
  // Holds from now on for whoever is loaded under the limit, not just for this node.
  maxEnemy = node->max > 0 ? node->max : kSession;
  addEnemyNode(row->enemy);
  beginAddEnemy();
}

// --- waves

void Waves::addEnemyNode(std::string_view node) {
  // Empty waves are left out: one would bring nobody, and with neither an arrival nor a death
  // nothing would call next().
  if (const EnemyNode* row = DataManager::getEnemyNode(node))
    for (const Wave& wave : row->data)
      if (!wave.empty()) enemywaves.push_back(wave);
}

// What is seen before the field's beginning is no place to come to.
Vec2 Waves::screenAt() const {
  return {std::max(scene.camera_.cameraNode.x, 0.f), scene.camera_.cameraNode.y};
}

// Nobody steps out of her: whoever would comes to her side.
float Waves::besideHer(float x) const {
  constexpr float kAside = 160;
  const float hers = scene.player->getPositionX();
  if (std::abs(x - hers) >= kAside) return x;
  // With her at 500, 560 becomes 660 and 450 becomes 340. In a field 2000 wide with her at 1800,
  // 1850 would become 1960, past the limit of 1900, so he comes at 1640 instead.
  const bool isRoom = hers + kAside <= scene.sceneWidth - kBeyond;
  return hers + (x > hers && isRoom ? kAside : -kAside);
}

void Waves::beginAddEnemy() {
  if (scene.stageMode == 2) return loopAddEnemy();
  if (enemywaves.empty()) return;
  const Wave wave = std::move(enemywaves.front());
  enemywaves.pop_front();
  // With the camera at 1000 the row begins at 1040: the first five come at 1280, 1520, 1760, 2000
  // and 2240, and the sixth at 1280 again.
  addMonster(wave, screenAt() + Vec2{scene.isPrologue() ? kAhead : kFromEdge, 0}, kGap, 0.3);
}

void Waves::loopAddEnemy() {
  // The wave stays queued for a later call while anyone is on the field or on his way.
  if (enemywaves.empty() || loading_ > 0 || !scene.enemysNow().empty()) return;
  const Wave wave = std::move(enemywaves.front());
  enemywaves.pop_front();
  // In a field 4000 wide, with a screen of 1280 and the camera at 1000, they come at 2380; once
  // she is past 2720 they come at 3900.
  const float end = scene.sceneWidth - kBeyond, ahead = screenAt().x + kScreen.width + kBeyond;
  const bool isNearEnd = scene.player->getPositionX() > scene.sceneWidth - kScreen.width;
  addMonster(wave, {isNearEnd ? end : std::min(ahead, end), screenAt().y}, 0, 1);
}

// The first of all groups come at once, the others one by one.
void Waves::addMonster(const Wave& wave, Vec2 begin, float gap, double delay) {
  // Shared by all calls of this wave, so k follows the order of arrival across the groups, while j
  // counts within one group.
  const auto came = std::make_shared<int>(0);
  for (const auto& group : wave)
    for (int j = 0; j < group.count; ++j) {
      // Raised when the arrival is planned, not when it happens, so next() doesn't start another
      // wave between two members of this one.
      ++loading_;
      // The call takes its own id, because the wave is a local of the caller and gone before a
      // delayed call runs.
      scene.later(delay * j, [=, this, id = group.id] {
        const int k = (*came)++;
        float x = besideHer(std::min(begin.x + float(1 + k % 5) * gap, scene.sceneWidth - kBeyond));
        if (comesFromBehind_ && walks(id)) {
          const float seen = screenAt().x + kScreen.width;  // beyond the field's end nobody can come from
          // About half come from the left and half from the right; when the screen reaches past
          // the field's end, all come from the left.
          x = seen > scene.sceneWidth || dice().whole(1, 10000) < 5000
                  ? scene.cameraMinMove - kBeyond
                  : std::max(scene.cameraMaxMove + kScreen.width, seen) + kBeyond;
        }
        float y = begin.y + (j < int(std::size(kDepths)) ? kDepths[j] : 100);
        // With her at 150, a depth of 220 is drawn in to 175, where her blows still reach him.
        if (const float hers = scene.player->getGroundPos(); !walks(id))  // he never comes into her lane
          y = std::clamp(y, hers - kNearLane, hers + kNearLane);
        loadEnemy(id, scene.mLimitType == TrialKind::Snowmen ? kSnowman : Vec2{x, y});
        --loading_;
        // If those who came before him are dead already, no further death may follow to move
        // things on, so the last arrival asks too.
        if (loading_ == 0) next();
      });
    }
}

CharacterBase* Waves::loadEnemy(std::string_view id, Vec2 at, bool nolimit) {
  if (scene.outcome() != Outcome::Open) return nullptr;  // whoever still was on his way
  // He waits with his id and place, and next() brings such people back one at a time.
  if (!nolimit && int(scene.enemysNow().size()) >= maxEnemy) {
    remainEnemys.push_back({std::string(id), at});
    return nullptr;
  }
  Placement placement{.pos = at, .camp = CAMP_ENEMY};
  // Each stage has its own elements, drawn when it was opened.
  if (scene.row) placement.attr = StageMgr::getMonsterAttrByIndex(scene.main, scene.sub, ++spawned_, id);
  auto enemy = RoleBuilder::createEnemy(id, std::move(placement));
  return enemy ? asFighter(scene.addEnemy(New<Actor>(enemy.release()))) : nullptr;
}

// --- who falls, and what follows

void Waves::onEnemyKill(CharacterBase& fallen) {
  if (fallen.getCamp() != CAMP_ENEMY) return;
  OfferManager::chenckDie({.boss = fallen.isBoss()});
  --enemyscount;
  if (comesFromBehind_ && ++leftRightEnemysCur >= leftRightEnemysCount) unlock();
  if (!isLastOneEnemy()) return;
  // He has been counted but still lies on the field, which is what isClearing() looks for.
  if (isClearing()) {
    scene.removeBlindEffct();  // she sees him fall, and what he leaves
    scene.player->outlive();
    if (CharacterBase* ward = globalDefend()) ward->outlive();
    for (Actor* one : scene.friendsNow()) asFighter(one)->outlive();
  }
  scene.picture.stopShakeScene();
  scene.picture.focusViewWidthScaleGap(fallen);
}

void Waves::onEnemyDead(CharacterBase& gone) {
  if (scene.camera_.focus() == &gone) {
    scene.camera_.setFocusObject(*scene.player);
    scene.camera_.setFast(false);
  }
  // The result tells whether he was on that list. A friend just leaves it; a foe who changed sides
  // goes on below as one who died.
  const auto leave = [&gone](std::vector<Weak<Actor>>& list) {
    return std::erase_if(list, [&gone](const Weak<Actor>& one) { return one.get() == &gone; }) > 0;
  };
  if (leave(scene.friends) || !leave(scene.enemys)) return;
  if (gone.getCamp() == CAMP_FRIEND && !gone.isDead()) scene.friends.push_back(gone);  // he changed sides
  checkEnemyDead(gone);
}

void Waves::checkEnemyDead(CharacterBase& gone) {
  if (scene.isPrologue() && scene.enemysNow().empty()) return;
  if (!gone.data.edlg.empty()) scene.talks.preDialog(gone.data.edlg);
  const OfferManager::Dead dead{.boss = gone.isBoss()};
  isLastOneEnemy() ? OfferManager::lastBossDead(dead) : OfferManager::notLastBossDead(dead);
  // Comes before the count below, so whoever next() puts on the field at once is included in it.
  next();
  EQSkill::updateYuanhua(*scene.player, int(scene.enemysNow().size()));
  EQSkill::checkGenDun(*scene.player);
  SkillBook::checkKuangbao(enemysOfField());
  scene.mode->enemyDead(gone);
}

// Exactly one thing follows; nothing when it isn't time for any.
void Waves::next() {
  const std::vector<CharacterBase*> here = enemysOfField();
  // The order of these tests is the order of precedence: the map's next group once the field is
  // empty, then one who waits for room, then a new wave or the end.
  if (here.empty() && !remainPreEnemys.empty()) return addPreEnemy();
  if (!remainEnemys.empty() && int(here.size()) < maxEnemy) {
    const Waiting waiting = std::move(remainEnemys.front());
    remainEnemys.pop_front();
    loadEnemy(waiting.id, waiting.pos);
    return;
  }
  const auto bosses = std::ranges::count_if(here, [](const CharacterBase* one) { return one->isBoss(); });
  // When just bosses are left to kill and all of them are here, no wave is started, and later
  // comers no longer arrive from behind.
  if (enemyscount > 0 && enemyscount == bosses) {
    comesFromBehind_ = false;
  } else if (bosses == int(here.size()) && scene.stageMode != 3 && loading_ == 0) {
    // Reached with an empty field (0 of 0) or with nobody but bosses on it, so bosses don't hold
    // up a wave, while a single ordinary foe does.
    if (enemywaves.empty()) unlock();
    if (isLastOneEnemy())
      scene.ending.fieldCleared();
    else
      beginAddEnemy();
  }
}

void Waves::unlock() {
  scene.camera_.unlock();
  comesFromBehind_ = false;
}

}  // namespace game
