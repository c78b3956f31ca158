#include "game/start/faults.h"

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

}  // namespace

void bindFaults() {
  engine::director().onError = [log = engine::director().onError](const std::string& text) {
    if (log) log(text);
    static bool isShown = false;  // what fails may fail in every frame
    if (isShown || !isForTesters()) return;
    isShown = true;
    engine::shell().alert("错误提示", text, {"OK"}, [](int) { isShown = false; });
  };
}

}  // namespace game
