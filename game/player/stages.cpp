/*
 * Keeps the story's progress in the save record: chapters by keys such as "A1", stages by keys
 * such as "A0101", where A is normal and B hard. A win of the newest stage goes through
 * unLockNext, which opens the following stage or chapter and moves the newest key of that mode
 * forward. Status is then read by comparing a stage's key with the newest one. Where a mode is
 * left at 0, the mode being played decides, so the same numbers can mean another stage after a
 * change of mode.
 */
#include "game/player/stages.h"

#include <algorithm>
#include <cstdio>

#include "engine/base/random.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/player/ports.h"
#include "game/player/session.h"

namespace game::StageMgr {
namespace {

using GameDataMgr::record;

constexpr int kSubs = 10, kAttributes = 200;
// A locked stage or chapter has no number here: a missing record reads as 0.
constexpr int kOpen = 1, kPassed = 2;

StagePart::Stages& all() { return record().stage; }
int modeOr(int mode) { return mode ? mode : GameDataMgr::getGameMode(); }

// The chapter number is not padded, unlike in genStageKey: chapter 1 is "A1", its first stage
// "A0101". The two kinds of key can't stand in for each other.
std::string chapterKey(int main, int mode) { return (modeOr(mode) == 2 ? "B" : "A") + std::to_string(main); }

// Rolls 1 to 3 for each enemy place once, when the record is made. Trying the stage again meets
// the same attributes, as getMonsterAttrByIndex reads them from here.
StageRecord fresh(int status) {
  StageRecord stage{status, 0, 0, std::vector<uint8_t>(kAttributes)};
  for (uint8_t& attr : stage.attr) attr = uint8_t(engine::dice().whole(1, 3));
  return stage;
}

void openEverything() {
  for (int main = 1; main <= getMainTotal(); ++main) {
    setMainUnlock(main);
    for (int sub = 1; sub <= kSubs; ++sub) setSubUnLock(main, sub, 1);
  }
}

// Two digits from the given place: "A0305" gives 3 from place 1 and 5 from place 3. A key too
// short for that, such as an empty one, gives 0.
int digits(std::string_view key, size_t from) {
  return key.size() < from + 2 ? 0 : int(ItemId(key.substr(from, 2)).number());
}

}  // namespace

void init() {
  // A record without stages is a new one and gets the first chapter and stage. Otherwise the
  // progress is left as it was loaded.
  if (all().stages.empty()) {
    all() = {};
    all().stages["A0101"] = fresh(kOpen);
    all().chapters["A1"].status = kOpen;
    GameDataMgr::setOpenHardMode(false);
  }
  if (switches().DEBUG_STAGEMGR) GameDataMgr::setOpenHardMode(true);
  if (switches().DEBUG_STAGEMGR || switches().CONFIG_GOV_REVIEW) openEverything();
}

std::string genStageKey(int main, int sub, int mode) {
  mode = modeOr(mode);
  if (mode != 1 && mode != 2) return "";
  char key[16];
  // Both numbers are padded to two digits so that keys sort in the order of play: "A0110" comes
  // before "A0201". getSubStatus relies on this.
  std::snprintf(key, sizeof key, "%c%02d%02d", mode == 1 ? 'A' : 'B', main, sub);
  return key;
}

// Chapter 3, stage 5 gives 50305. The mode has no part in it.
ItemId battleId(int main, int sub) { return ItemId(int64_t(50000 + main * 100 + sub)); }

int getMainByKey(std::string_view key) { return digits(key, 1); }
int getSubByKey(std::string_view key) { return digits(key, 3); }

const StageRecord* getStage(std::string_view key, const SaveRecord& userdata) {
  const auto found = userdata.stage.stages.find(key);
  return found == userdata.stage.stages.end() ? nullptr : &found->second;
}

StarAndScore getStarAndScore(int main, int sub) {
  const StageRecord* stage = getStage(genStageKey(main, sub));
  return stage ? StarAndScore{stage->star, stage->score} : StarAndScore{};
}

void setStarAndScore(int main, int sub, std::optional<int> star, std::optional<int64_t> score) {
  const auto [entry, isNew] = all().stages.try_emplace(genStageKey(main, sub));
  StageRecord& stage = entry->second;
  // A result for a stage without a record makes one that counts as passed.
  if (isNew) stage = fresh(kPassed);
  // Fewer is better, and 0 means not won yet: a first 3 is taken, a later 1 replaces it, and a 2
  // after that changes nothing.
  if (star) stage.star = stage.star == 0 ? *star : std::min(stage.star, *star);
  if (score) stage.score = std::max(stage.score, *score);
}

int64_t getScoreAll(const SaveRecord& userdata) {
  int64_t sum = 0;
  for (const auto& [key, stage] : userdata.stage.stages) sum += stage.score;
  return sum;
}

std::string getNewestStage(bool normal) {
  return normal || GameDataMgr::getGameMode() == 1 ? all().newest : all().hardnewest;
}

Place getNewestStageMainSub() {
  const std::string key = getNewestStage();
  return {getMainByKey(key), getSubByKey(key)};
}

bool isNewest(int main, int sub) { return getNewestStage() == genStageKey(main, sub); }
Place getCurrent() { return {getMainByKey(all().current), getSubByKey(all().current)}; }
void setCurrent(int main, int sub, int mode) { all().current = genStageKey(main, sub, mode); }

int cutSceneBefore(int main, int sub) {
  constexpr struct { int main, sub, id; } scenes[] = {{1, 4, 1}, {2, 1, 3}, {4, 1, 6}, {5, 1, 7}, {6, 1, 9}};
  for (const auto& scene : scenes)
    if (scene.main == main && scene.sub == sub) return scene.id;
  return 0;
}

bool isMainLock(int main, int mode) {
  const auto found = all().chapters.find(chapterKey(main, mode));
  return found == all().chapters.end() || found->second.status == 0;
}

// Counts from chapter 1 and stops at the first locked one, so a chapter open behind a gap is not
// counted.
int getMainsUnlock() {
  int open = 0;
  while (open < getMainTotal() && !isMainLock(open + 1)) ++open;
  return open;
}

void setMainUnlock(int main, int mode) {
  all().chapters[chapterKey(main, mode)] = {kOpen, 0};
  engine::Value data;
  data.set("jqId", main);
  ports().ui->pushLvlUpDialog(kNewChapter, data);
}

void setSubUnLock(int main, int sub, int mode) {
  const std::string key = genStageKey(main, sub, mode);
  // Writes a new record over an old one, so star and score of that stage start again and its
  // attributes are rolled anew. The newest key moves to this stage even when it lies further back.
  all().stages[key] = fresh(kOpen);
  (modeOr(mode) == 1 ? all().newest : all().hardnewest) = key;
}

bool isSubLock(int main, int sub, int mode) { return getSubStatus(main, sub, mode) == 0; }

int getSubStatus(int main, int sub, int mode) {
  const std::string key = genStageKey(main, sub, mode);
  const StageRecord* stage = getStage(key);
  if (!stage) return 0;
  // What lies behind her is passed, also the one after which the tavern leads on.
  return key < (modeOr(mode) == 1 ? all().newest : all().hardnewest) ? kPassed : stage->status;
}

bool unLockNext(int main, int sub) {
  const std::string key = genStageKey(main, sub);
  const auto stage = all().stages.find(key);
  // Winning an older stage again opens nothing, since its key is not the newest of the mode being
  // played.
  if (getNewestStage() != key || stage == all().stages.end()) return false;
  if (key == "A0506") GameDataMgr::setJJCRemindStatus(true);
  stage->second.status = kPassed;
  // Stage 10 is the last of a chapter: after 3-10 the number becomes 11, so chapter 4 opens with
  // stage 1.
  if (++sub > kSubs) {
    if (main >= getMainTotal()) {
      // The lock is asked first because opening hard mode again would put its newest stage back to
      // the first.
      if (GameDataMgr::getGameMode() == 1 && isMainLock(1, 2)) {
        setMainUnlock(1, 2);
        setSubUnLock(1, 1, 2);
      }
      return true;
    }
    sub = 1;
    setMainUnlock(++main);
  }
  setSubUnLock(main, sub);
  return true;
}

int getMainTotal() { return switches().CONFIG_GOV_REVIEW ? 4 : 10; }
int getSubTotal() { return kSubs; }
// Shows three chapters beyond those open, up to the total: 2 open give 5, 9 open give 10.
int getMainEnterSceneShowCount() { return std::min(getMainTotal(), getMainsUnlock() + 3); }

bool isMoreThanMainSub(std::string_view key, int main, int sub) {
  return getMainByKey(key) >= main && getSubByKey(key) >= sub;
}

// The plain opposite of the comparison above, so 3-5 counts as "less" than 2-7 as well.
bool isLessThanMainSub(std::string_view key, int main, int sub) { return !isMoreThanMainSub(key, main, sub); }

int getMonsterAttrByIndex(int main, int sub, int index, std::string_view enemy) {
  constexpr int kStageDecides = 4;
  const Enemy* row = CfgMgr::getEnemyInfo().find(enemy);
  if (!row) return 0;
  // An enemy with a fixed attribute has it in every stage; the others take the one rolled for
  // their place. Unknown enemies, missing stages and places out of range give 0.
  if (row->attr != kStageDecides) return row->attr;
  const StageRecord* stage = getStage(genStageKey(main, sub));
  return stage && index >= 1 && size_t(index) <= stage->attr.size() ? stage->attr[size_t(index - 1)] : 0;
}

void setMysteryShopStatus(std::string_view key, int status) {
  // Takes a chapter key such as "A1". A key that isn't there changes nothing, yet the record is
  // still marked for saving.
  const auto found = all().chapters.find(key);
  if (found != all().chapters.end()) found->second.mysteryShopStatus = status;
  GameDataMgr::save();
}

}  // namespace game::StageMgr
