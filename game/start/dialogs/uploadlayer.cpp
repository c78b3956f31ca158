/*
 * Sends the best arena or tower score to the rankings in two or three requests: look the user up,
 * register him if he is new, add the score. The loading cover that ask() puts up stays through the
 * chain and goes with a failed lookup or the last answer.
 */
#include "game/start/dialogs/uploadlayer.h"

#include "engine/system/shell.h"
#include "game/core/notification.h"
#include "game/online/firstgeneration.h"
#include "game/player/session.h"
#include "game/player/store.h"
#include "game/player/tower.h"
#include "game/ui/util/covers.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kRegistered = "register_finish";

void tell(const char* title, const char* text) { shell().alert(title, text, {"OK"}, nullptr); }

}  // namespace

UploadLayer::UploadLayer(const ScreenArguments& cfg)
    : DialogSureLayer({.content = cfg["text"].text(), .suretext = "上传"}),
      isArena_(cfg["type"].text() == "jjc") {
  sureBtn->onButtonRelease([this] { ask(); });
  Notification::addListener(*this, kRegistered, [this](const Value&) { upload(); });
}

void UploadLayer::ask() {
  UIUtil::showLoading();
  nf::first::selectUser(*this, [this](const Value& answer) {
    if (answer["code"].integer() != 1) {
      UIUtil::hideLoading();
      return tell("网络错误", "暂时连不上排行榜。");
    }
    if (answer["isAdd"].truth()) return upload();
    // Any answer to the registration leads on to upload() through the listener, and the answer
    // there tells whether the score arrived.
    nf::first::registerUser(*this, [](const Value&) { Notification::postNotification(kRegistered); });
  });
}

void UploadLayer::upload() {
  const int64_t score = isArena_ ? GameDataMgr::getJJCTopDamage() : GameDataMgr::getTowerTopHistory();
  nf::first::addRankData(
      *this,
      [this](const Value& answer) {
        UIUtil::hideLoading();
        tell("提示", answer["isAdd"].truth() ? "上传成功" : "上传失败");
        // The layer closes on success alone; after a failure the button can be pressed again.
        if (answer["isAdd"].truth()) option(true);
      },
      isArena_ ? "jjc" : "tower", score);
}

}  // namespace game
