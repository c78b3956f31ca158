/*
 * Lets the player type a short message and send it to fly over the screen, or switch such messages
 * on and off. A message passes the checks in btngo_handler, is shown here at once, and then goes
 * to the server, while the dialog closes without waiting for the answer. The switch is kept in the
 * save record and works at once. However the dialog is left, onExit tells the caller.
 */
#include "game/shop/days/flywordsinputdlg.h"

#include "engine/base/utf8.h"
#include "game/core/gametime.h"
#include "game/core/msgparser.h"
#include "game/core/texts.h"
#include "game/online/dataeye.h"
#include "game/online/netfunctions.h"
#include "game/player/deeds.h"
#include "game/player/playerlevel.h"
#include "game/ui/colors.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr size_t limitLen = 16;  // characters

}  // namespace

FlyWordsInputDlg::FlyWordsInputDlg(const ScreenArguments& arguments)
    : BaseDlg("ui2/FlyWordDlg.csb"), arguments_(arguments) {
  edit_ = &UIUtil::bindWidget<TextField>(*contentnode, "accountedit");
  edit_->onEvent([this](TextField::Event event) { handler1(event); });
  go_ = &UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btngo", [this] { btngo_handler(); });
  close_ = &UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btnclose", [this] { exit(); });
  listenBack([this] { exit(); });
  addSwitch();
}

void FlyWordsInputDlg::onExit() {
  BaseDlg::onExit();
  // The callback is called from a local, so that it outlasts this dialog if the call should
  // destroy it.
  const ScreenArguments arguments = std::move(arguments_);
  arguments.call("closed");
}

void FlyWordsInputDlg::addSwitch() {
  Node& place = UIUtil::bindWidget(*contentnode, "switch_node");
  auto& box = place.add<ControlButton>(ControlButton::Settings{.normal = "ui2/settinglayer/checkbox.png"});
  box.setName("check_flyword");
  Sprite& tick = box.add<Sprite>("ui2/btn_yes.png");
  tick.setScale(0.6f);
  tick.setPosition(box.width() / 2, box.height() / 2);
  tick.setVisible(GameDataMgr::record().flyword);
  UIUtil::write(place, "弹幕开关", {40, 0}, 26, kInk, 0);
  // The tick is a child of this button, so the reference is good as long as the button can be
  // released.
  box.onButtonRelease([&tick] {
    DataEye::remainsStat("flyword_switch_click");
    bool& on = GameDataMgr::record().flyword;
    on = !on;
    GameDataMgr::save();
    tick.setVisible(on);
    UIUtil::toast(on ? "弹幕已打开" : "弹幕已关闭");
    UIUtil::hideFlyWords(!on);
  });
}

void FlyWordsInputDlg::handler1(TextField::Event event) {
  const bool isAttached = event == TextField::Event::Attached;
  if (isAttached || event == TextField::Event::Detached) {
    // While the field is being typed in, neither button can be pressed. They come back when it is
    // left.
    go_->setEnabled(!isAttached);
    close_->setEnabled(!isAttached);
    UIUtil::adjustInputUI(*contentnode, event, 167);
  } else if (event == TextField::Event::Inserted && utf8::length(edit_->text()) > limitLen) {
    // This only warns and leaves the text in the field; the cut is made when it is sent.
    UIUtil::toast("你输入的长度超过限制,只能部分显示哦!");
  }
}

void FlyWordsInputDlg::btngo_handler() {
  const std::string text = Util::oneLine(edit_->text());
  if (!HttpClient::hasNetWorkConnection()) return UIUtil::toast("请检查网络连接");
  if (text.empty()) return UIUtil::toast("您输入的内容为空!");
  // The filter gives back a changed text when it finds a forbidden word, so any difference refuses
  // the message. The whole text is checked, also what will be cut off.
  if (MsgParser::getString(text) != text) return UIUtil::toast("你输入昵称包含敏感词!");
  // Counts characters, not bytes, so no Chinese character is split: of 20 characters the first 16
  // go out.
  const std::string message = utf8::part(text, 0, limitLen);
  const std::string& user = GameDataMgr::record().userId;
  // Shown on her own screen before the server has answered, so it flies even if sending fails.
  UIUtil::pushFlyWords(Value::Map{{"uuid", user},
                                  {"name", user},
                                  {"content", message},
                                  {"lv", std::to_string(PlayerDataManager::getPlayerLvl())},
                                  {"time", 1},
                                  {"color", "#00ff00"}});
  nf::sendBulletScreenData(
      kForever,
      [](const Value& answer) {
        if (answer["error_code"].integer() != 1) return;
        UIUtil::toast("弹幕发送成功!");
        did(Deed::WordsSent);
        DataEye::eventStat("发射弹幕", Value::Map{{"time", std::to_string(int64_t(Util::getCurTime()))}});
        DataEye::remainsStat("flyword_send");
      },
      message);
  exit();
}

}  // namespace game
