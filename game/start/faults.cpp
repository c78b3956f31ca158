/*
 * Hangs itself into the director's error handler, so that an uncaught error reaches the earlier
 * handler, then the log, and for testers an alert.
 */
#include "game/start/faults.h"

#include <string>

#include "engine/base/value.h"
#include "engine/scene/director.h"
#include "engine/system/shell.h"
#include "game/core/identity.h"
#include "game/core/switches.h"

namespace game {
namespace {

bool isForTesters() {
  const std::string channel = Util::getChannelId();
  return switches().DEBUG_USER || channel == "ORVO10001" || channel == "ORVO20001";
}

// The message and what called last, as much as the screen holds.
std::string shortened(const std::string& text) {
  size_t end = 0;
  // Stops at the eighth line break, or at npos when there are fewer, and then substr() returns the
  // whole text.
  for (int line = 0; line < 8 && end != std::string::npos; ++line) end = text.find('\n', end + 1);
  return text.substr(0, end);
}

}  // namespace

std::string CrashCollecter::getRunTimeEnvironment() {
  return Util::getDeviceName() + " " + Util::getOSVersion() + ", " + Util::getDeviceRam() + " MB";
}

void CrashCollecter::push(std::string_view error) {
  debugLog(engine::Value(engine::Value::Map{{"app", "jianghu"},
                                            {"channel", Util::getChannelId()},
                                            {"version", Util::getCodeVersion()},
                                            {"environment", getRunTimeEnvironment()},
                                            {"error", error}})
               .write());
}

void bindFaults() {
  // The earlier handler is copied before it is replaced and is still called first. Binding twice
  // would chain the two and log an error twice.
  engine::director().onError = [log = engine::director().onError](const std::string& text) {
    if (log) log(text);
    CrashCollecter::push(text);
    static bool isShown = false;  // what fails may fail in every frame
    // Tested after push(), so errors are logged while an alert is open. Closing it lets the next
    // one show.
    if (isShown || !isForTesters()) return;
    isShown = true;
    engine::shell().alert("错误提示", shortened(text), {"OK"}, [](int) { isShown = false; });
  };
}

}  // namespace game
