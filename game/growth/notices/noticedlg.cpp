/*
 * Gives the notices their common frame: they keep their arguments, report the click on the button,
 * close and then call the callback. LvlupBaseDlg adds an entrance of its own and helpers for timed
 * effects, where hide comes first and fadeInAfter brings the parts back.
 */
#include "game/growth/notices/noticedlg.h"

#include "engine/widget/widget.h"
#include "game/online/dataeye.h"
#include "game/ui/rootscene.h"
#include "game/ui/softly.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/keys.h"

namespace game {
using namespace engine;

NoticeDlg::NoticeDlg(std::string_view file, const ScreenArguments& arguments)
    : BaseDlg(file), userdata_(arguments) {
  Button& sure = UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_sure", [this] { btn_sure_handler(); });
  // This way on clicks the button too, so it also ends in btn_sure_handler.
  UIUtil::onlyWayOn(*this, [&sure] { sure.click(); });
}

void NoticeDlg::setText(std::string_view widget, std::string_view text) {
  UIUtil::setText(*contentnode, widget, text);
}

void NoticeDlg::setPicture(std::string_view widget, std::string_view picture) {
  UIUtil::bindWidget<Image>(*contentnode, widget).setPicture(picture);
}

void NoticeDlg::btn_sure_handler() {
  // A dialog already off the tree ignores further clicks, so the callback is not called once more.
  if (!parent()) return;
  const RootScene* scene = RootScene::running();
  if (scene && !stat_.empty()) DataEye::remainsStat(stat_ + "_sure_click", scene->stageNumber());
  // Closing may end this dialog and userdata_ with it, so the callback is called from a copy.
  const ScreenArguments told = userdata_;
  closeSoftly(*this);  // else the page below would flash up between two
  told.call("callback");
}

LvlupBaseDlg::LvlupBaseDlg(std::string_view file, const ScreenArguments& arguments)
    : NoticeDlg(file, arguments) {
  greyLayer->setOpacity(228);
}

void LvlupBaseDlg::onEnter() {
  setOpacity(0);
  run(ease(Ease::ExpoOut, fadeIn(0.3)));  // there at once: the page below must not flash up between two
  contentnode->setScale(0);
  contentnode->run(ease(Ease::SineOut, scaleTo(0.2, 1)));
}

void LvlupBaseDlg::hide(std::initializer_list<std::string_view> widgets) {
  // Takes the opacity and not the visibility, because fadeInAfter only raises the opacity again.
  for (const std::string_view name : widgets) UIUtil::bindWidget(*contentnode, name).setOpacity(0);
}

void LvlupBaseDlg::fadeInAfter(double seconds, std::string_view widget) {
  UIUtil::bindWidget(*contentnode, widget).run(sequence(delay(seconds), fadeIn(0.3)));
}

void LvlupBaseDlg::slideStrips(double wait, double seconds) {
  for (const char* name : {"lvlup_5", "lvlup_6", "lvlup_7", "lvlup_8"}) {
    Node& strip = UIUtil::bindWidget(*contentnode, name);
    // The place must be read before x is set to 0, else the strip would have nowhere to return to.
    const Vec2 home = strip.position();
    strip.setX(0);
    strip.setVisible(false);
    strip.run(sequence(delay(wait), show(), ease(Ease::ExpoOut, engine::moveTo(seconds, home))));
  }
}

}  // namespace game
