#include "game/start/dialogs/uploadlayer.h"

#include "engine/system/shell.h"
#include "engine/widget/layout.h"
#include "game/core/notification.h"
#include "game/online/firstgeneration.h"
#include "game/player/session.h"
#include "game/player/store.h"
#include "game/player/tower.h"
#include "game/ui/softly.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/covers.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kRegistered = "register_finish";

void tell(const char* title, const char* text) { shell().alert(title, text, {"OK"}, nullptr); }

}  // namespace

UploadLayer::UploadLayer(const ScreenArguments& cfg)
    : BaseLayer("", true), isArena_(cfg["type"].text() == "jjc") {
  dimBelow(*this, 128);
  constexpr Size kSheet{520, 320};
  Panel& sheet = addChild(styled<Panel>("sheet"));
  sheet.setSize(kSheet);
  sheet.setAnchor(0.5f, 0.5f);
  sheet.setPosition(kScreen.width / 2, kScreen.height / 2);
  Text& text = sheet.addChild(styled<Text>("heading"));
  text.setText(cfg["text"].text());
  text.setPosition(kSheet.width / 2, 200);
  const auto button = [&](const char* style, const char* name, const char* title, Vec2 at) -> Button& {
    Button& one = sheet.addChild(styled<Button>(style));
    one.setName(name);
    if (*title) one.setText(title), one.setSize({200, 72});
    one.setPosition(at);
    return one;
  };
  button("red", "btn_sure", "上传", {kSheet.width / 2, 76}).onClick([this] { ask(); });
  button("close", "btn_close", "", {kSheet.width - 20, kSheet.height - 18}).onClick([this] { close(); });
  listenBack([this] { close(); });
}

void UploadLayer::init() {
  BaseLayer::init();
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
        if (answer["isAdd"].truth()) close();
      },
      isArena_ ? "jjc" : "tower", score);
}

}  // namespace game
