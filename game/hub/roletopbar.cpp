/*
 * Builds the hub's top bar, binds its buttons to screens and keeps a list of the menus lying under
 * it. addLayers puts a menu on that list and switches the bar to its back button; the menu's
 * closing callback takes it off again and brings the head back once no live one is left. A press
 * on the back button goes through closeTop, which either has goBack close the newest menu or hands
 * the press to the scene. The list holds weak references, so hasLayers must drop dead ones from
 * its end before the newest is used.
 */
#include "game/hub/roletopbar.h"

#include "engine/scene/director.h"
#include "game/core/notification.h"
#include "game/core/switches.h"
#include "game/player/currency.h"
#include "game/player/lessonmarks.h"
#include "game/player/session.h"
#include "game/ui/csbloader.h"
#include "game/ui/moneyinfo.h"
#include "game/ui/screens.h"
#include "game/ui/softly.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;

void RoleTopBar::init() {
  LayoutNode& bar = addChild(CsbLoader::createNode("ui2/roletopbar.csb"));
  Node& back = UIUtil::bindWidget(bar, "top_bar_bg");
  back.setOpacity(200);
  bar.setPosition(0, -back.height() / 2);  // hangs from the screen's edge

  bindButtons(bar);
  UIUtil::addCoinMoney(UIUtil::bindWidget(bar, "moneynode"), {0, 0});
  Node& place = UIUtil::bindWidget(bar, "headnode");
  head_ = &place.add<MainRoleInfo>();
  back_ = &place.add<ControlButton>(ControlButton::Settings{.normal = "ui2/top_bar_back.png", .scale = 0.9f});
  back_->setName("btn_back");
  back_->onButtonRelease([this] {
    closeTop();
    director().skipSecondClick();  // it stays, and would leave the next page, too
  });
  // Needs head_ and back_, which share one place in the layout; from here on setType shows one of
  // them at a time.
  setType(1);
  updateTireShow();
}

void RoleTopBar::bindButtons(Node& bar) {
  const auto open = [](const char* screen, ScreenArguments arguments = {}) {
    return [=] { Screens::open(screen, arguments); };
  };
  const std::pair<const char*, std::function<void()>> buttons[] = {
      {"setting_btn", open("app.layer.SettingDlg")},
      {"shop_btn", open("app.layer.ShopDlg", {{"idx", 2}})},
      {"mail_btn",
       [] {
         if (UIUtil::checkNetwork()) Screens::open("app.layer.MailDlg");
       }},
      {"activity_btn", open("app.layer.CollectDlg")},
      {"task_btn", open("app.layer.TasKDlg")},
      {"firstcharge_btn", open("app.layer.SignInDlg")},
  };
  for (const auto& [name, act] : buttons) UIUtil::bindTouchEvent_CCBUTTON(bar, name, act);
  constexpr std::pair<const char*, const char*> notices[] = {{"activity_btn", "activitynotice"},
                                                             {"task_btn", "tasknotice"},
                                                             {"firstcharge_btn", "signInnotice"},
                                                             {"mail_btn", "mailnotice"}};
  for (const auto& [name, event] : notices) UIUtil::bindMark(UIUtil::bindWidget(bar, name), event);
  if (!switches().CONFIG_GOV_REVIEW) return;
  UIUtil::bindWidget(bar, "task_btn").setPosition(UIUtil::bindWidget(bar, "mail_btn").position());
  for (const char* hidden : {"mail_btn", "firstcharge_btn", "activity_btn"})
    UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(bar, hidden), false);
}

void RoleTopBar::onEnter() {
  Notification::addListener(*this, "UPDATE_VIT", [this](const Value&) { updateTireShow(); });
  Notification::addListener(*this, "fanhui", [this](const Value&) { goBack(); });
  gameAddListener("UPDATE_NICKNAME", *this, [this](const Value&) { rename(); });
  // Today's gift shows itself, once while the game runs, but never over something that she has opened.
  gameAddListener("signInnotice", *this, [](const Value& notice) {
    bool& shown = GameDataMgr::session().isSignPoped;
    if (notice["num"].number() <= 0 || shown || !GameDataMgr::getGuide(3003)) return;
    Scene* scene = director().running();
    // Returning before the mark is set leaves the gift for a later notice.
    if (scene->topWindow() != scene) return;
    shown = true;
    Screens::open("app.layer.SignInDlg");
  });
}

void RoleTopBar::rename() {
  head_->refreshView();
  UIUtil::toast("昵称修改成功! : " + GameDataMgr::getNickName());
}

void RoleTopBar::addLayers(BaseLayer& layer) {
  // Whoever comes by way of a task to a menu that is still open leaves it once, not twice.
  const std::vector<Weak<BaseLayer>> open = _layer;
  // The new menu is listed before older ones of its name leave, so a closing callback still finds
  // a live menu and keeps the back button.
  _layer.push_back(layer);
  // Walks the copy, because a closing callback erases from _layer and would upset a loop over it.
  // With A, B listed and a second A arriving, the first A goes and B, A remain.
  for (const Weak<BaseLayer>& other : open)
    if (other && other.get() != &layer && other->name() == layer.name()) other->removeFromParent();
  setType(2);
  layer.onClosed(*this, [this, closed = Weak<BaseLayer>(layer)] {
    std::erase(_layer, closed);
    setType(hasLayers() ? 2 : 1);
  });
}

void RoleTopBar::setType(int type) {
  const bool open = type == 2;
  open ? head_->hideHead() : head_->showHead();
  back_->setVisible(open);
  back_->setEnabled(open);
}

void RoleTopBar::updateTireShow() {
  const double most = double(GameDataMgr::getVitMax());
  // 30 of 120 fills 25 percent; a maximum of 0 gives an empty bar instead of a division by zero.
  head_->settiao(most > 0 ? double(GameDataMgr::getVit()) / most * 100 : 0);
  head_->settiaoNum(GameDataMgr::getVit());
}

// Whatever lies above a menu and below the bar goes first, as by the back key.
void RoleTopBar::closeTop() {
  Scene* scene = director().running();
  const Node* top = scene->topWindow();
  top == scene || dynamic_cast<const MainEnterSceneLayer*>(top) ? goBack() : scene->onBack();
}

void RoleTopBar::goBack() {
  if (!back_->isVisible()) return;
  UIUtil::hideSwallowTouchLater();
  if (!hasLayers()) return setType(1);
  // A weak copy, since closeByTop may destroy the menu and its callback may shrink _layer;
  // closeSoftly is called only if the menu has survived.
  const Weak<BaseLayer> top = _layer.back();
  top->closeByTop();
  if (top) closeSoftly(*top);
}

// Cleans only the end: a dead entry between live ones may stay, which is why addLayers tests each
// before using it.
bool RoleTopBar::hasLayers() {
  while (!_layer.empty() && !_layer.back()) _layer.pop_back();
  return !_layer.empty();
}

}  // namespace game
