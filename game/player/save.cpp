// How the record reaches the disk and comes back.
#include <chrono>
#include <future>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/system/saver.h"
#include "engine/system/store.h"
#include "game/core/identity.h"
#include "game/core/switches.h"
#include "game/player/bag.h"
#include "game/player/currency.h"
#include "game/player/fighting.h"
#include "game/player/lessonmarks.h"
#include "game/player/ports.h"
#include "game/player/profile.h"
#include "game/player/skills.h"
#include "game/player/stages.h"
#include "game/player/store.h"

namespace game {
namespace {

struct Pending {
  bool changed = false;
  double written = -1e9;      // when the file was last written, by the clock that nobody can move
  double warned = -1e9;       // when the player last heard that it couldn't be
  std::future<bool> writing;  // a disk may take longer than a frame has
};

Pending& pending() {
  static Pending pending;
  return pending;
}

// Empty while nobody is logged in.
std::string fileName() { return Util::getDataFileName().value_or(""); }

engine::Value takeRecord() {
  Pending& p = pending();
  p.changed = false;
  p.written = engine::clock().monotonic();
  SaveRecord& r = GameDataMgr::record();
  r.saveTag = std::max<int64_t>(r.saveTag, 1) + 1;
  return r.write();
}

engine::Saver file(const std::string& name) { return {name, buildSetting("recordKey")}; }

// What could not be written is tried again with the next second. The player hears of it while room can be
// made.
void endWriting(bool good) {
  Pending& p = pending();
  if (good) return;
  p.changed = true;
  if (engine::clock().monotonic() - p.warned < 60) return;
  p.warned = engine::clock().monotonic();
  ports().ui->toast("进度存不下来！请检查磁盘是否已满");
}

void finishWriting() {
  if (pending().writing.valid()) endWriting(pending().writing.get());
}

}  // namespace

namespace GameDataMgr {

void setRecord(SaveRecord loaded) {
  finishWriting();
  record() = std::move(loaded);
  // Music is switched for this device, title page included. Until somebody does so the record decides.
  if (engine::store().has("GLOBALMUSIC"))
    record().music = isMusicOn();
  else if (!record().music)
    setMusicOn(false);
  pending().changed = false;
}

void save() {
  if (!allGuideOver()) return;
  pending().changed = true;
  ports().net->addCountUploadUserData();
}

void saveNow(bool guidesave) {
  if (allGuideOver() || guidesave) ports().net->uploadUserData();
}

void savePaid() {
  pending().changed = true;
  ports().net->addCountUploadUserData();
  writeNow();
  ports().net->uploadUserData();
}

void writeWhenDue() {
  Pending& p = pending();
  if (engine::clock().monotonic() - p.written < 1) return;
  if (p.writing.valid() && p.writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
  finishWriting();
  const std::string name = p.changed ? fileName() : "";
  if (!name.empty())
    p.writing = std::async(std::launch::async, [to = file(name), taken = takeRecord()]() mutable {
      return to.save(taken.write());
    });
}

void writeNow() {
  engine::store().flush();  // first: they tell that the service has yet to hear of what the record holds
  finishWriting();
  const std::string name = fileName();
  if (pending().changed && !name.empty()) endWriting(file(name).save(takeRecord().write()));
}

}  // namespace GameDataMgr

namespace SaveManager {

bool initData() {
  finishWriting();
  const std::string name = fileName();
  if (name.empty()) return false;
  const auto text = file(name).load();
  if (!text) return false;
  const auto stored = engine::Value::parse(*text);
  if (!stored || !stored->isMap()) {
    engine::logError("the player's record could not be read");
    return false;
  }
  GameDataMgr::setRecord(SaveRecord::read(*stored));
  return true;
}

void upgradeData() {
  using namespace GameDataMgr;
  load();
  StageMgr::init();
  ports().stats->coinInit(getCoin(), "铜钱");
  ports().stats->coinInit(getMoney(), "元宝");
  ports().stats->eventStat("进入游戏时境界级数：" + std::to_string(getFightLevel()));
  if (record().skills.empty()) initSkills();
  PackageDataManager::initBaseData();
}

}  // namespace SaveManager
}  // namespace game
