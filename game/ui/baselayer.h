// The base of every full screen. When it closes it tells its own listeners, then all other screens, which
// refresh what they show. The back key leaves it open, unless it says otherwise: listenBack().
#pragma once
#include <string_view>

#include "engine/base/value.h"
#include "engine/scene/events.h"
#include "engine/widget/layout.h"
#include "engine/widget/widget.h"

namespace game {

class BaseLayer : public engine::Layer {
 public:
  // A modal one takes every touch that its own widgets leave.
  explicit BaseLayer(std::string_view file = "", bool modal = false);

  void removeFromParent() override;  // "UI_EVENT_ON_LAYER_CLOSED" to its listeners first
  void close() { removeFromParent(); }
  void onClosed(engine::Owner owner, std::function<void()> f);
  engine::Dispatcher& dispatcher() { return dispatcher_; }

  virtual void onFresh(const engine::Value&) {}  // another layer has closed; its name in "name"
  virtual void activeLayer() {}                  // shown by a host
  virtual void closeByTop() {}                   // about to be closed by the back button of the top bar
  virtual void onActive() { setVisible(true); }  // what lay above it is gone
  virtual void onInActive() { setVisible(false); }

  void hideBlackMask();
  void showBlackMask();
  bool onTouchBegan(const engine::Touch& touch);  // a halo under the finger

  void init() override;
  void onExit() override;

 protected:
  engine::Node* rootNode = nullptr;  // the layout's "root"; none without a layout

 private:
  engine::Dispatcher dispatcher_{this};
  engine::Panel* mask_ = nullptr;
  engine::Color maskColor_;
  bool closing_ = false;
};

// The hub's menus and character screens: closed by the top bar's back button; in the tavern they bring their
// own. The back key presses either.
class MainEnterSceneLayer : public BaseLayer {
 public:
  MainEnterSceneLayer();
  void onEnter() override;
  void onTransitionFinished() override;
  void onExit() override;

 private:
  bool addToTopBar();
  void addBackButton();
};

}  // namespace game
