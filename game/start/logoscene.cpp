/*
 * Shows the seal and the title one after the other, then plays the opening film and hands over to
 * the application. init() sets the pictures and a timer for gameVideo(), which lets taps in and
 * starts the film. The film's end, a second tap and two switches all lead to finish(), where
 * isFinished_ lets only the first through.
 */
#include "game/start/logoscene.h"

#include "engine/draw/sprite.h"
#include "engine/system/shell.h"
#include "engine/system/store.h"
#include "game/core/switches.h"
#include "game/online/dataeye.h"
#include "game/online/netfunctions.h"
#include "game/player/activities.h"
#include "game/start/loadscene.h"
#include "game/start/myapp.h"
#include "game/ui/colors.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr double kFade = 0.2;  // in and out; the title is to stand two seconds after the start
// The spelling is part of the stored key: a corrected one would no longer find the mark that
// players already have.
constexpr const char* kSeenVideo = "OPEN_VIDEO_ITME";
constexpr int kBlinks = 3;

void write(Node& logo, std::string_view text, float size, float aside) {
  Label& label = logo.add<Label>(text, size);
  label.setColor(kPaper);
  label.setAlign(Align::Center);
  label.setLineHeight(size);
  label.setPosition(logo.width() / 2 + aside, logo.height() / 2);
}

// Holds until the film has been marked as seen, unless the game data allows skipping from the
// start.
bool isJumpForbidden() { return store().whole(kSeenVideo) == 0 && !GameDataMgr::isOpenningJump(); }

}  // namespace

LogoScene::LogoScene() { setName("logo"); }

void LogoScene::init() {
  director().setInterval(1.0 / 30);
  add<ColorLayer>(Color{255, 255, 255, 255});
  write(showLogo(0, "logo/st.png"), "青\n石", 62, 0);
  // With fades of 0.2 seconds the seal takes 0 to 0.4, the title 0.4 to 0.8, and the film begins
  // at 0.8.
  Node& title = showLogo(2 * kFade, "logo/ad_3.jpg");
  write(title, "江湖", 130, -16);
  after(4 * kFade, [this] { gameVideo(); });
  nf::requestGameSwitch(kForever, [](bool) {});
  DataEye::remainsStat("logo_show");
  // The timer set above may still fire; gameVideo() then returns at once.
  if (switches().IS_SDK_TEST) finish();
}

Node& LogoScene::showLogo(double from, std::string_view file) {
  auto& logo = add<Sprite>(file);
  logo.setPosition(kScreen.width / 2, kScreen.height / 2);
  logo.setOpacity(0);
  logo.run(sequence(delay(from), fadeIn(kFade), fadeOut(kFade)));
  return logo;
}

void LogoScene::gameVideo() {
  if (isFinished_) return;
  if (switches().CONFIG_GOV_REVIEW) return finish();
  // The flag and the label must be set before skip() listens, since its handler uses both.
  isforddidenJump_ = isJumpForbidden();
  skipLabel_ = &add<Label>(isforddidenJump_ ? "" : "点击跳过", 28.f);
  skipLabel_->setAnchor(1, 1);
  skipLabel_->setPosition(kScreen.width - 30, kScreen.height - 30);
  skipLabel_->setVisible(false);
  skip();
  DataEye::remainsStat(GameDataMgr::isOpenningJump() ? "openninganim_1" : "openninganim_2");
  // Also told when there is no film, or when it breaks off.
  shell().playVideo("logo/game.mp4", guarded(*this, [this] {
                      // The mark is set here and not in finish(), so the other ways out don't
                      // count as having seen the film.
                      store().set(kSeenVideo, 1);
                      finish();
                    }));
}

// The first tap tells that a second one skips the film.
void LogoScene::skip() {
  listenTouch({.began = [this](const Touch&) {
    if (isforddidenJump_ || isFinished_) return true;
    if (skipLabel_->isVisible()) {
      DataEye::remainsStat("btn_jumpopenning");
      finish();
      return true;
    }
    skipLabel_->setOpacity(255);
    // Three blinks of two seconds each: a tap within these six seconds skips the film, a later one
    // only brings the label back.
    skipLabel_->run(sequence(show(), repeat(kBlinks, sequence(fadeOut(1), fadeIn(1))), hide()));
    return true;
  }});
}

void LogoScene::finish() {
  if (isFinished_) return;
  isFinished_ = true;
  app().run();
}

void addStartScenes() {
  Screens::addPlace("app.scenes.LogoScene",
                    [](const ScreenArguments&) { director().replace(Node::make<LogoScene>()); });
  Screens::addPlace("app.scenes.LoadScene", [](const ScreenArguments& arguments) {
    constexpr double kChange = 0.4;
    const std::string target = LoadScene::targetOf(int(arguments["scene"].integer(1)));
    // Checked before the change, so an unknown or empty target leaves the running scene in place
    // with a short notice.
    if (!Screens::knows(target)) return UIUtil::toast("敬请期待");
    director().replace(Node::make<LoadScene>(arguments.data), kChange);
  });
}

}  // namespace game
