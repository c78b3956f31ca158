/*
 * Builds a layer from a layout file and tells of its end in two ways: removeFromParent() first
 * informs those who registered through onClosed(), and onExit() then sends a game-wide refresh
 * with the layer's name. The derived layer adds sounds and a way back, which is the scene's top
 * bar or a button of its own.
 */
#include "game/ui/baselayer.h"

#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/ui/controlbutton.h"
#include "game/ui/csbloader.h"
#include "game/ui/depths.h"
#include "game/ui/rootscene.h"

namespace game {
using namespace engine;

BaseLayer::BaseLayer(std::string_view file, bool modal) {
  if (!file.empty()) rootNode = addChild(CsbLoader::createNode(file)).child("root");
  // Only a root that is a Panel counts as a mask; with any other, hiding and showing it do
  // nothing.
  mask_ = dynamic_cast<Panel*>(rootNode);
  if (mask_) maskColor_ = mask_->background();
  if (modal) listenTouch({});
  listenBack({});
}

void BaseLayer::init() {
  gameAddListener(UI_EVENT_REFRESH_BASE, *this, [this](const Value& closed) { onFresh(closed); });
}

void BaseLayer::removeFromParent() {
  // A listener may destroy the layer during send(), so no member may be touched afterwards until
  // this is checked. A nested call finds closing_ set and goes straight to the removal, without
  // telling the listeners twice.
  const Weak<BaseLayer> self(this);
  if (!closing_) {  // a listener may close it once more
    closing_ = true;
    dispatcher_.send(Event{UI_EVENT_ON_LAYER_CLOSED, {}, this});
  }
  if (self) Layer::removeFromParent();
}

void BaseLayer::onClosed(Owner owner, std::function<void()> f) {
  dispatcher_.add(
      UI_EVENT_ON_LAYER_CLOSED, [f = std::move(f)](const Event&) { f(); }, std::move(owner));
}

void BaseLayer::onExit() {
  // Only removeFromParent() tells the onClosed() listeners; a layer that leaves in another way,
  // with its scene for instance, drops them unheard.
  dispatcher_.removeAll();
  gameDispatcher(UI_EVENT_REFRESH_BASE, Value::Map{{"name", name()}});
}

void BaseLayer::hideBlackMask() {
  if (mask_) mask_->setBackground(Color{0, 0, 0, 0});
}

void BaseLayer::showBlackMask() {
  if (mask_) mask_->setBackground(maskColor_);
}

bool BaseLayer::onTouchBegan(const Touch& touch) {
  if (Scene* scene = director().running()) {
    auto halo = Node::make<Sprite>("ui/main/zur-xsjc-guangquan.png");
    // The halo belongs to the scene, not to this layer, so it needs the scene's coordinates and
    // can finish even if the touch closes the layer.
    halo->setPosition(scene->toLocal(touch.point));
    halo->setScale(0);
    halo->run(sequence(together(scaleTo(0.5, 0.8f), fadeOut(0.5)), removeSelf()));
    scene->addChild(std::move(halo), depth::kTouchHalo);
  }
  return true;
}

MainEnterSceneLayer::MainEnterSceneLayer() {
  listenBack([this] {
    RootScene* scene = RootScene::running();
    if (!scene || !scene->pressBackButton()) removeFromParent();
  });
}

void MainEnterSceneLayer::onEnter() { audio::playSound(AudioUtil::UIEffect.at("openLayer")); }

void MainEnterSceneLayer::onTransitionFinished() {
  if (!addToTopBar())  // the bar may come a moment later, or there is none
    after(0.1, [this] {
      // The second try has failed too, so the layer gets its own button, unless the tavern's case
      // below has added one already.
      if (!addToTopBar() && !child("btn_back")) addBackButton();
    });
  const RootScene* scene = RootScene::running();
  if (scene && scene->isInPub()) addBackButton();
}

bool MainEnterSceneLayer::addToTopBar() {
  RootScene* scene = RootScene::running();
  return scene && scene->addToTopBar(*this);
}

void MainEnterSceneLayer::addBackButton() {
  auto& back = add<ControlButton>(ControlButton::Settings{.normal = "ui2/top_bar_back.png", .scale = 0.9f});
  // The delayed check in onTransitionFinished() finds the button by this name; under another one
  // the tavern could get two.
  back.setName("btn_back");
  back.setPosition(80, 680);
  back.onButtonRelease([this] { removeFromParent(); });
}

void MainEnterSceneLayer::onExit() {
  audio::playSound(AudioUtil::UIEffect.at("closeLayer"));
  BaseLayer::onExit();
}

}  // namespace game
