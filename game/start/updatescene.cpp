/*
 * Builds the title page and carries the player from a tap to the game. A tap reaches touched,
 * which takes the stored account, asks the channel or opens the choice dialog; an account that
 * comes of it goes to enter. There the network and the repair switch are checked before login
 * runs, and its result passes through onLogin to enterGame, which picks the first screen. isBusy_
 * guards this path: it's set while a login runs and again once the game is entered, and further
 * taps and accounts are dropped meanwhile.
 */
#include "game/start/updatescene.h"

#include <algorithm>

#include "engine/system/store.h"
#include "game/core/audio.h"
#include "game/core/constants.h"
#include "game/core/identity.h"
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/online/dataeye.h"
#include "game/online/savesync.h"
#include "game/online/statutil.h"
#include "game/player/activities.h"
#include "game/player/currency.h"
#include "game/player/lessonmarks.h"
#include "game/player/session.h"
#include "game/player/stages.h"
#include "game/start/dialogs/phoneaccounts.h"
#include "game/start/myapp.h"
#include "game/start/sociallogin.h"
#include "game/start/testscene.h"
#include "game/ui/csbloader.h"
#include "game/ui/depths.h"
#include "game/ui/rolefigure.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr const char *kGuest = "YOUKE", *kChoice = "app.layer.LoginSelectDlg";
// These channels want to be asked at every start.
constexpr std::string_view kAskedAgain[] = {"letv", "iqiyi", "papa", "cc", "xlj", "htc", "jjcq", "gg"};
constexpr int kCornerStep = 23;  // of the first hours, from which on the books are offered
constexpr float kLeftShore = -160,
                kRightShore = 720;  // where the boat turns: out of sight, and before the cliff
constexpr Vec2 kBirds[] = {{700, 610}, {772, 566}, {838, 632}};

}  // namespace

UpdateScene::UpdateScene() { setName("login"); }

// The upload timer stops and the record is emptied before the page is built, so that nothing of an
// earlier player is carried on. root_ must be bound before addLife and addCorner, which hang their
// nodes on it, and start_ before showStart can run.
void UpdateScene::init() {
  director().setInterval(1.0 / 30);
  nf::stopIntervalUploadUserData();
  app().IS_IN_GAME_SCENE = false;
  Util::setDataFileName("EMPTY");  // nobody's record can be written until somebody has logged in
  GameDataMgr::setRecord({});
  GameDataMgr::load();
  RootScene::init();

  LayoutNode& screen = addChild(CsbLoader::createNode("ui2/updatescene_vk2.csb"));
  root_ = &UIUtil::bindTouchEvent<Panel>(screen, "root", [this] { touched(); });
  start_ = &UIUtil::bindWidget(*root_, "click_start");
  UIUtil::setText(*root_, "versioninfo", "ResV:" + Util::getCodeVersion() + "/PackV:" + Util::getVersion());
  UIUtil::bindWidget(*root_, "publication").setVisible(GameDataMgr::isShowVersionDetail());
  Node& logo = UIUtil::bindWidget(*root_, "logo");
  logo.setScale(0.9f);
  logo.setY(logo.y() + 45);
  // The brush goes first, then the name stands in its stroke.
  auto& stroke = logo.addChild(
      Node::make<ProgressSprite>("ui2/updatescene/updatescene_5.png", ProgressSprite::Way::FromLeft), -1);
  stroke.setPosition(logo.width() / 2, logo.height() / 2);
  stroke.setProgress(0);
  stroke.run(sequence(delay(0.4), ease(Ease::Out, progress(0.5, 0, 100))));
  double when = 0.65;
  for (const char* letter : {"jiang", "hu"}) {
    UIUtil::bindWidget(logo, letter).run(sequence(delay(when), fadeIn(0.3)));
    when += 0.15;
  }
  after(1, [this] {
    if (!child(kChoice)) showStart(true);  // who was quicker is choosing already
  });
  start_->setY(start_->y() - 100);
  addLife();
  addCorner();
  addFrameEvent();

  for (const char* event : {EVENT_GET_PLATFORM_KEY_BACK, EVENT_PHONE_LOGIN})
    gameAddListener(event, *this, [this](const Value& login) {
      enter({login["tag"].text(), login["key"].text(), login["password"].text()});
    });
  DataEye::remainsStat("enter_loginscene");
}

void UpdateScene::onEnter() {
  RootScene::onEnter();
  nf::requestGameSwitch(*this, [](bool good) {
    if (!good) UIUtil::toast("获取游戏数据失败![switch]");
  });
  UIUtil::showGameNotice(*this);
}

void UpdateScene::startMusic() { audio::playMusic(AudioUtil::bg.at("UpdateScene")); }

// The heroine looks out over it: a man in his boat, birds, reeds, and mist that moves.
void UpdateScene::addLife() {
  Node& life = UIUtil::bindWidget(*root_, "life");
  const auto figure = [&](const std::string& name, Vec2 at) {
    Figure& made = life.add<Figure>("ui2/updatescene/" + name);
    if (const auto all = made.animations(); !all.empty()) made.setAnimation(all.front(), true);
    made.setPosition(at);
    return &made;
  };
  boat_ = figure("chuanren", {520, 96});
  constexpr struct {
    const char* picture;
    Rect place;  // from its middle
    int opacity;
  } ripples[] = {{"shadow.png", {4, -10, 330, 40}, 150},
                 {"#stroke.png", {24, -20, 250, 10}, 50},
                 {"#stroke.png", {-6, -32, 150, 7}, 32}};
  // The ripples hang on the boat, so they travel with it and turn over when update mirrors it; the
  // depth of -1 puts them behind it.
  for (const auto& r : ripples) {
    auto& ripple = boat_->addChild(Node::make<Sprite>(r.picture), -1);
    ripple.setSize({r.place.width, r.place.height});
    ripple.setPosition(r.place.x, r.place.y);
    ripple.setOpacity(r.opacity);
  }
  for (size_t i = 0; i < std::size(kBirds); ++i)
    birds_.push_back(figure(i ? "nia" + std::to_string(i + 1) : "nia", kBirds[i])), birds_[i]->setScale(0.5f);
  for (const char* mist : {"mist_1", "mist_2"}) {
    const float way = mist[5] == '1' ? 90 : -70;
    UIUtil::bindWidget(*root_, mist).run(Util::toAndFro(moveBy(13, {way, 0}), moveBy(13, {-way, 0})));
  }
  UIUtil::showRole(life, {955, 230}, false, false, 1.25f);
  figure("cao1", {60, 0});
  figure("cao2", {190, -14});
}

void UpdateScene::addCorner() {
  if (switches().CONFIG_GOV_REVIEW) return;
  Button& help = root_->addChild(styled<Button>("help"));
  help.setName("btn_ask");
  help.setPosition(1233, 670);
  help.onClick([this] {
    DataEye::remainsStat("login_btn_help");
    UIUtil::showHelp(*this, depth::kUILayer);
  });
  if (store().whole("remiansStat_step") < kCornerStep) return;
  // What to read, where there is something.
  float x = 1140;
  // Sets a button and moves x on for the next, from right to left: the reader stands at 1140, the
  // comic at 1048.
  const auto book = [&](const char* name, const char* picture, std::function<void()> open) {
    Button& button = root_->add<Button>(picture);
    button.setName(name);
    button.setScale(0.75f);
    button.setPosition(x, 670);
    button.onClick(std::move(open));
    x -= 92;
  };
  book("btn_reader", "ui2/updatescene/ui_denglu_xiaoshuo.png", UIUtil::showReader);
  if (!GameDataMgr::isAndroidChannelPack() && !CfgMgr::getConfig("comic").empty())
    book("btn_comic", "ui2/updatescene/ui_denglu_manhua.png", UIUtil::showComic);
}

void UpdateScene::update(double seconds) {
  RootScene::update(seconds);
  // The horizontal scale doubles as the direction. At 1 the boat goes left by 0.1 a frame; past
  // -160 it's mirrored to -1, and the same subtraction then carries it right until 720. The step
  // is per frame, so the rate set in init decides the speed: about 3 units a second at 30 frames.
  boat_->setX(boat_->x() - 0.1f * boat_->scaleX());
  if (boat_->x() < kLeftShore) boat_->setScaleX(-1);
  if (boat_->x() > kRightShore) boat_->setScaleX(1);
  // One height for each entry of kBirds, so another bird there needs another start here. A bird
  // that has climbed 20 above the screen comes in again at the left edge, the first at -10, the
  // second at 150.
  constexpr float starts[] = {-10, 150, 300};
  for (size_t i = 0; i < birds_.size(); ++i) {
    birds_[i]->setPosition(birds_[i]->position() + Vec2{0.08f, 0.08f});
    if (birds_[i]->y() > kScreen.height + 20) birds_[i]->setPosition(-10, starts[i]);
  }
}

// Stopping the old actions first keeps a second call from stacking another fade and another pulse
// on the prompt. The scale starts at 0.9, the upper end of the pulse, which shrinks to 0.8 and
// returns.
void UpdateScene::showStart(bool on) {
  start_->stopActions();
  start_->setVisible(on);
  if (!on) return;
  start_->setScale(0.9f);
  start_->setOpacity(0);
  start_->run(fadeIn(0.4));
  start_->run(Util::toAndFro(scaleTo(0.9, 0.8f), scaleTo(0.9, 0.9f)));
}

void UpdateScene::close() { UIUtil::promptExit(*this); }

// --- the way into the game

void UpdateScene::touched() {
  if (isBusy_) return;
  DataEye::remainsStat("login_click");
  if (switches().CONFIG_GOV_REVIEW) return loginBy("WX");
  // A channel pack runs on Android and logs in by device. For it a stored account is used at once
  // unless its channel is in kAskedAgain; then, or without an account, the channel is asked, and
  // its answer is entered under the tag WX. Elsewhere a missing account leads to the choice.
  const bool isChannelPack =
      switches().platform == "android" && GameDataMgr::getLoginType() == GameDataMgr::LOGIN_MODE_DEVICE;
  const bool isAsked = isChannelPack && std::ranges::count(kAskedAgain, GameDataMgr::getSP()) > 0;
  if (const auto account = storedAccount(); account && !isAsked) return enter(*account);
  if (isChannelPack) return getChannelLoginKey(GameDataMgr::getSP(), answered("WX"));
  choose();
}

void UpdateScene::choose() {
  if (child(kChoice)) return;
  showStart(false);
  ScreenArguments choices;
  choices.on("callback1",
             [this] {
               enter({kGuest, kGuest});
             })
      .on("callback2",
          [this] { Screens::openOn(*this, depth::kUILayer, "app.layer.AccountPasswordLoginDlg"); })
      .on("callback3", [this] { loginBy("QQ"); })
      .on("callback4",
          [this] {
            DataEye::remainsStat("wechat_login_click");
            loginBy("WX");
          })
      .on("closed", [this] {
        if (!isBusy_) showStart(true);
      });
  Screens::openOn(*this, depth::kUILayer, kChoice, choices);
}

void UpdateScene::loginBy(const std::string& mode) { platformLogin(mode, answered(mode)); }

// The platform may answer after the page has gone, so the callback holds the page weakly and drops
// a late answer. The mode is copied in, since the caller's string may be gone by then too. An
// empty account counts as a failed login.
std::function<void(const std::string&)> UpdateScene::answered(const std::string& mode) {
  return [mode, self = Weak<UpdateScene>(this)](const std::string& account) {
    if (!self) return;
    if (account.empty()) return UIUtil::toast("登录失败");
    self->enter({mode, account});
  };
}

void UpdateScene::enter(const nf::Account& account) {
  if (isBusy_) return;
  if (!HttpClient::hasNetWorkConnection()) {
    UIUtil::ask({.content = "网络无法连接,登录失败!"}, this, depth::kDetail);
    return;
  }
  if (GameDataMgr::getSwitch("SERVER_REPAIR_SWITCH") == "1") {
    nf::requestGameSwitch(*this, nullptr);  // for the next tap: repairs end
    return UIUtil::showGameNotice(*this, "服务器正在维护，请稍后再来。");
  }
  // Who came here without a network hears only now what is open.
  if (GameDataMgr::getSwitch("SERVER_REPAIR_SWITCH") == "EMPTY") nf::requestGameSwitch(kForever, nullptr);
  DataEye::remainsStat("startlogin");
  isBusy_ = true;
  UIUtil::showLoading();
  login(account, *this, [this](LoginEnd end) {
    // Cleared before onLogin, since enterGame sets it again for good, and a later reset would let
    // taps through during the change of screens.
    isBusy_ = false;
    UIUtil::hideLoading();
    onLogin(end);
  });
}

void UpdateScene::onLogin(LoginEnd end) {
  switch (end) {
    case LoginEnd::New:
      StatUtil::deviceStat();
      [[fallthrough]];
    case LoginEnd::Known:
      StatUtil::userBaseStat();
      return enterGame();
    case LoginEnd::Replaced: {
      // Both buttons do the same, as there is nothing to decide: the login goes on as for a known
      // player. The guard covers the page being gone by the time of the answer.
      const auto goOn = guarded(*this, [this] { onLogin(LoginEnd::Known); });
      UIUtil::ask({.content = "你已在别的设备上继续游戏，这里没有传上去的进度由那边的代替。",
                   .surefunc = goOn,
                   .nofunc = goOn},
                  this, depth::kDetail);
      return;
    }
    case LoginEnd::Banned:
      Screens::openOn(*this, depth::kDetail, "app.layer.ForbidDlg");
      return;
    case LoginEnd::NoRecord:
      return UIUtil::toast("获取存档数据失败!");
    case LoginEnd::Refused:
      choose();
      return UIUtil::toast("账号或密码不对，请重新登录。");
    case LoginEnd::Unreachable:
      return UIUtil::toast("游戏登录失败！请重新进入游戏更新到最新版本！ ", nullptr, {}, 3);
  }
}

void UpdateScene::enterGame() {
  using namespace GameDataMgr;
  isBusy_ = true;  // nothing more to do here
  DataEye::remainsStat("login_done");
  DataEye::login();
  record().isAccountbundle = Util::getLoginMode() != kGuest;
  if (!switches().CONFIG_GOV_REVIEW) nf::startIntervalUploadUserData();
  if (switches().IS_SDK_TEST) return director().replace(Node::make<TestScene>(), 1);

  if (switches().STARTS_IN_TOWN) skipAllGuide();
  // The story begins on the road, for whoever has never fought.
  const bool hasFought =
      getGuide(kRoadWalked) || getPlayerLvl() > 1 || getExp() > 0 || !StageMgr::isNewest(1, 1);
  // One sign of four is enough to count as having fought: the road walked, a level above 1, some
  // experience, or a newest stage other than 1-1.
  if (!hasFought && !switches().STARTS_IN_TOWN)
    return void(Screens::open("app.scenes.LoadScene", {{"scene", SCENE_ID_BATTLE}, {"main", 1}, {"sub", 0}}));
  // Who left within the tutorial goes on with its next battle, or in town with the lesson after the last one.
  const StageMgr::Place newest = StageMgr::getNewestStageMainSub();
  // Finds the first lesson still due, or 4 when the three are done. With lesson 2 due and newest
  // stage 1-2, isWon is false and battle 1-2 opens. With newest 1-3 that battle is won already, so
  // the player goes to town. With newest 1-1 the min gives stage 1, whose lesson isn't due, so
  // it's town again.
  int stage = 1;
  while (stage <= 3 && !isLessonDue(stage)) ++stage;
  const bool isWon = newest.sub > stage;
  stage = std::min(stage, newest.sub);
  if (newest.main == 1 && !isWon && isLessonDue(stage))
    Screens::open("app.scenes.LoadScene", {{"scene", SCENE_ID_BATTLE}, {"main", 1}, {"sub", stage}});
  else
    Screens::open("app.scenes.LoadScene", {{"scene", SCENE_ID_MISSION}, {"tag", "dlyx"}});
}

}  // namespace game
