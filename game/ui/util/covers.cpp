/*
 * Lays covers over the running scene that swallow touches and the back key, with or without a
 * picture. The loading and swallow covers have a name, so that a later call can find and remove
 * them; the two transitions have none and remove themselves at the end of their sequence. Without
 * a running scene nothing is laid, and a transition's callback is then not called.
 */
#include "game/ui/util/covers.h"

#include "engine/draw/sprite.h"
#include "engine/scene/director.h"
#include "game/ui/depths.h"

namespace game::UIUtil {
using namespace engine;
namespace {

constexpr int kCoverTag = 12345678;
constexpr const char *kLoading = "loading", *kSwallow = "swallowLayer";

// No finger and no back key gets past it.
template <class T, class... A>
New<T> makeCover(A&&... arguments) {
  auto made = Node::make<T>(std::forward<A>(arguments)...);
  // An empty handler is enough: the listening itself keeps the touch from going further down.
  made->listenTouch({});
  made->listenBack({});
  return made;
}

New<Node> makeSpinner() {
  auto made = makeCover<Layer>();
  made->add<ColorLayer>(Color{0, 0, 0, 255}, 0).run(fadeTo(0.15, 128));
  Sprite& ring = made->add<Sprite>("ui/main/zur-loadingquan.png");
  ring.setPosition(kScreen.width / 2, kScreen.height / 2);
  ring.setOpacity(0);
  ring.run(sequence(delay(0.15), fadeIn(0.15)));  // most waits are over by then
  ring.run(forever(rotateBy(2, 360)));
  return made;
}

// One of each name a scene; a new one takes the old one's place.
void cover(const char* name, New<Node> made) {
  Scene* scene = director().running();
  if (!scene) return;
  // The old one goes first, so that the name leads to one node and a single uncover() clears it.
  if (Node* old = scene->child(name)) old->removeFromParent();
  made->setName(name);
  scene->addChild(std::move(made), depth::kCover, kCoverTag);
}

// Looks only in the scene that runs now. If the scene has changed since cover(), nothing is found
// and nothing needs to be done.
void uncover(const char* name) {
  Scene* scene = director().running();
  if (Node* old = scene ? scene->child(name) : nullptr) old->removeFromParent();
}

}  // namespace

void transitionFade(std::function<void()> callback) {
  Scene* scene = director().running();
  if (!scene) return;
  auto black = makeCover<ColorLayer>(Color{0, 0, 0, 255}, 0);
  // The callback runs at 0.4 seconds, when the black is full, so a change below it is not seen.
  // The cover still blocks touches during the 0.6 seconds of fading out.
  black->run(sequence(fadeIn(0.4), call(std::move(callback)), fadeOut(0.6), removeSelf()));
  scene->addChild(std::move(black), depth::kCover, kCoverTag);
}

void transitionLoading(std::function<void()> callback) {
  Scene* scene = director().running();
  if (!scene) return;
  auto spinner = makeSpinner();
  spinner->run(sequence(delay(0.1), call(std::move(callback)), removeSelf()));
  scene->addChild(std::move(spinner), depth::kCover, kCoverTag);
}

void showLoading() { cover(kLoading, makeSpinner()); }
void hideLoading() { uncover(kLoading); }
bool isLoading() {
  const Scene* scene = director().running();
  return scene && scene->child(kLoading);
}

void addSwallowTouchLater() { cover(kSwallow, makeCover<Layer>()); }
void hideSwallowTouchLater() { uncover(kSwallow); }

// Unlike the covers above, this one belongs to the given parent, listens to touches only and
// leaves the back key alone. It has no name, so the caller removes it through the returned node.
Node& createSwallowTouchLayer(Node& parent) {
  Layer& layer = parent.add<Layer>();
  layer.listenTouch({});
  return layer;
}

void createAlphaBlackBackGround(Node* parent, bool fade, double seconds) {
  if (!parent) parent = director().running();
  if (!parent) return;
  ColorLayer& black = parent->add<ColorLayer>(Color{0, 0, 0, 255}, 0);
  if (fade) black.run(fadeTo(seconds, 200));
}

}  // namespace game::UIUtil
