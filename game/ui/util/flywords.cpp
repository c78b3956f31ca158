/*
 * Fetches other players' words from the server, keeps them as the current data and opens the layer
 * that flies them over a screen. A request remembers its target, so that pushFlyWords can later
 * add words to the same screen. Each target holds at most one such layer, found by its name.
 */
#include "game/ui/util/flywords.h"

#include <algorithm>

#include "engine/scene/director.h"
#include "game/core/gametime.h"
#include "game/online/netfunctions.h"
#include "game/player/profile.h"
#include "game/ui/depths.h"
#include "game/ui/screens.h"

namespace game::UIUtil {
using namespace engine;
namespace {

constexpr const char *kName = "_screenWords", *kLayer = "app.layer.ScreenWordsLayer";

// The screen that asked last: it lies on top, and what the player writes belongs to it.
Weak<Node>& lastTarget() {
  // Weak, so that a closed screen is not kept alive; pushFlyWords then falls back to the running
  // scene.
  static Weak<Node> target;
  return target;
}

// It begins with these words.
Node* addLayer(Node& target, const Value& words) {
  if (Node* old = target.child(kName)) old->removeFromParent();
  // Set before the layer is opened, so that the data is there when it starts.
  GameDataMgr::setCurBulletData(words);
  Node* layer = Screens::openOn(target, depth::kToast, kLayer);
  if (layer) layer->setName(kName);
  return layer;
}

}  // namespace

void showFlyWords(Node* wanted) {
  Scene* scene = director().running();
  if (!scene) return;
  Node& target = wanted ? *wanted : *scene;
  // The words are read now and not a second later, so a request for another screen in between
  // can't exchange them.
  target.after(1, [&target, words = GameDataMgr::getCurBulletData()] { addLayer(target, words); });
}

void hideFlyWords(bool hide) {
  if (Scene* scene = director().running())
    scene->walk([hide](Node& node) {
      if (node.name() == kName) node.setVisible(!hide);
    });
}

void requestScreenDataFromServer(Node& target) {
  lastTarget() = target;
  nf::getBulletScreenData(target, [&target](const Value& answer) {
    // Only error code 1 with at least one entry counts; any other answer leaves the current data
    // and the screen as they were.
    if (answer["error_code"].integer() != 1 || answer["result"].items().empty()) return;
    Value::List newestFirst = answer["result"].items();
    std::ranges::reverse(newestFirst);
    GameDataMgr::setCurBulletData(
        Value::Map{{"data", std::move(newestFirst)}, {"dayCounts", Util::getDayCounts()}});
    showFlyWords(&target);
  });
}

void pushFlyWords(const Value& words) {
  Node* target = lastTarget() ? lastTarget().get() : director().running();
  if (!target) return;
  Node* layer = target->child(kName);
  if (!layer) layer = addLayer(*target, {});  // the first words that anybody wrote here
  // The cast gives null both for a layer that did not open and for one that takes no words, and
  // then the words are dropped.
  if (auto* takes = dynamic_cast<ScreenWords*>(layer)) takes->pushWords(words);
}

}  // namespace game::UIUtil
