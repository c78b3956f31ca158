/*
 * Lets the player type a name or draw one, and keeps it once the service has accepted it. submit()
 * does the local checks, nf::rename decides, and renamed() writes the record and tells the rest of
 * the game. No close button is bound here: the dialog goes after a success, a failed request or
 * without a network, and stays for a name he can still change.
 */
#include "game/start/dialogs/renamedlg.h"

#include "engine/base/utf8.h"
#include "game/core/msgparser.h"
#include "game/core/notification.h"
#include "game/core/texts.h"
#include "game/online/dataeye.h"
#include "game/online/netfunctions.h"
#include "game/player/profile.h"
#include "game/player/session.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {
constexpr size_t kMostTyped = 6, kMost = 10;  // characters; the service may propose longer names
}

RenameDlg::RenameDlg() : BaseDlg("ui2/renameDlg.csb") {
  using namespace UIUtil;
  accountedit = &bindWidget<TextField>(*contentnode, "accountbg/accountedit");
  accountedit->setPlaceholder("请输入昵称", Color::hex(0x756c60));
  // The session's platomName is the first proposal, made one line and cut like a typed name.
  accountedit->setText(utf8::part(Util::oneLine(GameDataMgr::session().platomName), 0, kMostTyped));
  accountedit->onEvent([this](TextField::Event event) { typed(event); });
  bindTouchEvent_CCBUTTON(*contentnode, "btnrandom", [this] { random(); });
  bindTouchEvent_CCBUTTON(*contentnode, "btngo", [this] { submit(); });
}

void RenameDlg::typed(TextField::Event event) {
  UIUtil::adjustInputUI(*contentnode, event, 167);
  if (event == TextField::Event::Attached) DataEye::remainsStat("rename_dlg_input_click");
  // Characters are counted, not bytes: six Chinese ones take 18 bytes in UTF-8 and still fit.
  if (event != TextField::Event::Inserted || utf8::length(accountedit->text()) <= kMostTyped) return;
  UIUtil::toast("你输入的长度超过限制!");
  accountedit->setText(utf8::part(accountedit->text(), 0, kMostTyped));
}

void RenameDlg::random() {
  if (!UIUtil::checkNetwork()) return;
  UIUtil::showLoading();
  nf::getRandomName(*this, [this](const Value& answer) {
    UIUtil::hideLoading();
    if (answer["error_code"].integer() != 1) return UIUtil::toast("获取昵称失败!请检查你的网络哦!");
    DataEye::remainsStat("rename_dlg_random_click");
    // Not cut to kMostTyped: a proposed name of 8 characters stays whole and passes submit(),
    // where the limit is 10. If the player then edits it, typed() cuts it to 6.
    accountedit->setText(answer["nickname"].text());
  });
}

// Without a network nobody can be named: the town asks again next time.
void RenameDlg::submit() {
  if (!UIUtil::checkNetwork()) return exit();
  // This one string is checked, sent and stored, so the record can't differ from what the service
  // was asked for.
  const std::string name = Util::oneLine(accountedit->text());  // nobody is called by blanks
  if (utf8::length(name) > kMost) return UIUtil::toast("你输入的长度超过限制!");
  if (name.empty()) return UIUtil::toast("请输入昵称!");
  if (!MsgParser::isClean(name)) return UIUtil::toast("你输入昵称包含敏感词!");
  UIUtil::showLoading();
  nf::rename(
      *this,
      [this, name](const Value& answer) {
        UIUtil::hideLoading();
        const int64_t code = answer["error_code"].integer();
        if (code == 1) return renamed(name);
        // A taken name leaves the dialog open for another try; other failures close it with the
        // old name unchanged.
        if (code == 2) return UIUtil::toast("昵称已经被占用啦!");
        UIUtil::toast("修改昵称失败!请检查你的网络哦!");
        exit();
      },
      name);
}

void RenameDlg::renamed(const std::string& name) {
  // The record changes before it is saved and before the event goes out, so listeners that read it
  // find the new name. The ranking upload belongs to kForever because the dialog exits right
  // after.
  GameDataMgr::record().nickName = name;
  GameDataMgr::sureRename();
  GameDataMgr::addRenameTimes();
  GameDataMgr::save();
  GameDataMgr::saveNow(true);  // in the first evening too: the service has given her the name
  gameDispatcher("UPDATE_NICKNAME", Value::Map{{"name", name}});
  nf::uploadRankData(kForever, nullptr);
  DataEye::remainsStat("rename_dlg_submit_click");
  exit();  // the town goes on with the lesson that is due
}

}  // namespace game
