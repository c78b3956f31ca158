#include "game/start/playwords.h"

#include <sstream>
#include <stdexcept>

#include "engine/app/play.h"
#include "engine/scene/director.h"
#include "engine/system/store.h"
#include "game/core/audio.h"
#include "game/player/guide.h"
#include "game/player/stages.h"
#include "game/ui/screens.h"

namespace game {
namespace {

using engine::Value;

void freshRecord(const std::string& stage) {
  int main = 1, sub = 1;
  std::istringstream(stage) >> main >> sub;
  GameDataMgr::setRecord({});
  SaveManager::upgradeData();
  GameDataMgr::skipAllGuide();
  for (int chapter = 1; chapter <= main; ++chapter)
    for (int passed = 1; passed <= (chapter == main ? sub - 1 : StageMgr::getSubTotal()); ++passed)
      StageMgr::unLockNext(chapter, passed);
}

}  // namespace

void addPlayWords() {
  using engine::Play;
  Play::addReader("save", [](const std::string& path) {
    const Value record = GameDataMgr::record().write();
    return path.empty() ? record : record.path(path);
  });
  Play::addReader("switch", [](const std::string& key) { return Value(engine::store().text(key)); });
  Play::addReader("music", [](const std::string&) { return Value(audio::currentMusic()); });
  Play::addCommand("record", freshRecord);
  Play::addCommand("open", [](const std::string& name) { Screens::open(name); });
  Play::addCommand("background", [](const std::string&) { engine::director().background(true); });
  Play::addCommand("foreground", [](const std::string&) { engine::director().background(false); });
  Play::addCommand("fault", [](const std::string&) {
    engine::director().post([] { throw std::runtime_error("asked for by the play"); });
  });
}

}  // namespace game
