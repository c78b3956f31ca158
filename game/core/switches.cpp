#include "game/core/switches.h"

#include "engine/base/log.h"
#include "engine/base/value.h"
#include "engine/system/files.h"

namespace game {

Switches& switches() {
  static Switches switches;
  return switches;
}

void Switches::boot() {
  struct Row {
    const char* platform;
    bool hotUpdate, dataEye, umeng;
  };
  // The desktop updates itself too; without a service the check just passes on.
  constexpr Row rows[] = {{"windows", false, false, false},
                          {"android", true, true, true},
                          {"ios", true, true, true},
                          {"linux", true, false, false}};
  CONFIG_HOTUPDATE = USE_DATAEYE = USE_UMENG = false;
  for (const Row& row : rows)
    if (platform == row.platform) {
      CONFIG_HOTUPDATE = row.hotUpdate;
      USE_DATAEYE = row.dataEye;
      USE_UMENG = row.umeng;
    }
  if (IS_NOSDK_PACK) {
    CONFIG_HOTUPDATE = true;
    USE_DATAEYE = USE_UMENG = false;
  }
  if (CONFIG_GOV_REVIEW) CONFIG_HOTUPDATE = false;
  debugLog(CONFIG_HOTUPDATE ? "-------热更新开关状态:开" : "---------热更新开关状态:关");
  CONFIG_SERVER_MAIN_ADDRESS.clear();
}

// Fighters can still be hurt: one wants to see it.
void Switches::openAll() { DEBUG_USER = DEBUG_STAGEMGR = DEBUG_SKILL = true; }

// Keys and addresses stay what they were built with: no update may change whom the game trusts.
std::string buildSetting(std::string_view name) {
  return engine::Value::parse(engine::files().readOriginal("settings.json"))
      .value_or(engine::Value())[name]
      .text();
}

void debugLog(const std::string& text) {
  if (switches().DEBUG_USER || switches().DEBUG > 0) engine::logInfo("debugLog-->>" + text);
}

}  // namespace game
