/*
 * Brings the game's files up to date before the logo scene. loader_ does the work and reports by
 * name to onResult(), which turns the reports into text, a progress bar or a dialog; "success"
 * leads to finish(). Failures and a closed version end in showTips(), whose button ends the game.
 * isNew_ remembers that files were unpacked, so that finish() loads the kit again. With
 * CONFIG_GOV_REVIEW nothing is checked and finish() follows at once.
 */
#include "game/start/hotupdatescene.h"

#include <algorithm>
#include <cstdio>

#include "engine/base/log.h"
#include "engine/system/http.h"
#include "engine/widget/layout.h"
#include "game/core/identity.h"
#include "game/core/switches.h"
#include "game/ui/csbloader.h"
#include "game/ui/screens.h"
#include "game/ui/uiscreens.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/covers.h"
#include "game/ui/util/newcomer.h"
#include "game/ui/util/prompts.h"

namespace game {
using namespace engine;
namespace {

constexpr double kMegabyte = 1048576, kHandOver = 0.1;

std::string megabytes(double bytes) {
  char text[32];
  // 1572864 bytes become "1.50m".
  std::snprintf(text, sizeof text, "%.2fm", bytes / kMegabyte);
  return text;
}

}  // namespace

HotUpdateScene::HotUpdateScene()
    : loader_([this](std::string_view result, const Value& message) { onResult(result, message); }) {
  setName("update");
}

void HotUpdateScene::init() {
  director().setInterval(1.0 / 30);
  listenBack([this] { UIUtil::promptExit(*this); });
  LayoutNode& screen = addChild(CsbLoader::createNode("ui2/hotupdate.csb"));
  version_ = &UIUtil::bindWidget<Text>(screen, "version").label();
  text_ = &UIUtil::bindWidget<Text>(screen, "progress_text").label();
  bar_ = &UIUtil::bindWidget<LoadingBar>(screen, "progress");
  back_ = &UIUtil::bindWidget(screen, "progress_back");
  back_->setVisible(false);
  bar_->setVisible(false);
  if (switches().CONFIG_GOV_REVIEW) return finish();
  // Put off, so that init() is over before the loader can report.
  after(0, [this] {
    UIUtil::showLoading();
    showVersion();
    loader_.checkVersion();
  });
}

void HotUpdateScene::showVersion() {
  version_->setText("ResV:" + Util::getCodeVersion() + "/PackV:" + Util::getVersion());
}

void HotUpdateScene::showProgress(const std::string& text, double percent) {
  back_->setVisible(true);
  bar_->setVisible(true);
  bar_->setPercent(percent);
  text_->setText(text);
}

void HotUpdateScene::onResult(std::string_view result, const Value& message) {
  UIUtil::hideLoading();
  // Shown anew with each report, since an unpacked package may have changed the version.
  showVersion();
  const std::string why = message.text();
  if (result.starts_with("failed")) logWarning("no update: " + why);
  if (result == "askfor") {
    text_->setText("检测到更新资源,开始下载!");
    // This size is in megabytes, while the sizes in the download reports are in bytes;
    // askToDownload() converts it before it is printed.
    askToDownload(message["size"].number());
  } else if (result == "downloadbegin") {
    total_ = message.number();
    showProgress("开始下载...", 0);
  } else if (result == "progress") {
    const double got = message["size"].number();
    // Rounded down: 3 of 8 megabytes give 37. A total of 0 gives 0 and avoids the division.
    showProgress(
        "资源" + message["version"].text() + "下载中...(" + megabytes(got) + "/" + megabytes(total_) + ")...",
        total_ > 0 ? std::floor(100 * got / total_) : 0);
  } else if (result == "unzipbegin") {
    showProgress("下载完成,解压中...", 100);
  } else if (result == "unzipprogress") {
    // Set with the first report of unpacking, since from then on old files may have been replaced.
    isNew_ = true;
    showProgress("拼命解压中..." + why + "%", message.number());
    if (message.integer() == 100) UIUtil::showLoading();  // the service is asked for the next one
  } else if (result == "success") {
    finish();
  } else if (result == "failed_check") {
    showTips("获取下载地址失败!", "获取下载地址失败!:请检查网络连接");
  } else if (result == "failed_download") {
    showTips("下载更新资源失败!", "下载更新资源失败!:请检查网络连接");
  } else if (result == "failed_verify") {
    showTips("资源校验失败！", "更新资源校验失败!:更新包有问题，没有安装");
  } else if (result == "reinstall") {
    showTips("此版本已经关闭,请下载最新完整安装包!", "此版本已经关闭,请下载最新完整安装包!");
  }
}

// Who pays for what he downloads is asked.
void HotUpdateScene::askToDownload(double size) {
  if (hasWifi()) return loader_.start();
  // Refusing ends the game; there is no way past an update that was found.
  UIUtil::showSelectDlg(
      *this, "检测到有更新,大小为" + megabytes(size * kMegabyte) + ",当前非WIFI网络,是否更新?", "退出",
      [] { director().end(); }, "更新", [this] { loader_.start(); });
}

void HotUpdateScene::showTips(std::string text, const std::string& below) {
  text_->setText(below);
  DialogSureLayer& dialog =
      UIUtil::ask({.content = std::move(text), .surefunc = [] { director().end(); }}, this);
  // Without the close button the sure button is what remains, and it ends the game.
  dialog.closeBtn->setVisible(false);
}

void HotUpdateScene::finish() {
  // What was loaded from the old files is forgotten, once nothing of it is on show any more.
  if (isNew_) {
    // version_, text_, bar_ and back_ point into what is removed here, so nothing may show
    // progress after this.
    removeChildren();
    add<ColorLayer>(Color{255, 255, 255, 255});  // as the first picture begins
  }
  // At 30 frames a second this wait is about three frames, so the old widgets are off the screen
  // before loadKit() runs.
  after(kHandOver, [this] {
    if (isNew_) loadKit();
    Screens::open("app.scenes.LogoScene");
  });
}

}  // namespace game
