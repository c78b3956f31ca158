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

Weak<Node>& lastTarget() {
  static Weak<Node> target;
  return target;
}

Node* layerOf(Node* target) { return target ? target->child(kName) : nullptr; }

}  // namespace

void showFlyWords(Node* wanted) {
  Scene* scene = director().running();
  if (!scene || !Screens::knows(kLayer)) return;
  scene->after(1, [scene, given = wanted != nullptr, wanted = Weak<Node>(wanted)] {
    if (given && !wanted) return;
    Node& target = given ? *wanted : *scene;
    if (Node* old = layerOf(&target)) old->removeFromParent();
    if (Node* layer = Screens::openOn(target, depth::kToast, kLayer)) layer->setName(kName);
    lastTarget() = target;
  });
}

void hideFlyWords(bool hide) {
  if (Node* layer = layerOf(lastTarget().get())) layer->setVisible(!hide);
}

void requestScreenDataFromServer(Node& target) {
  nf::getBulletScreenData(target, [&target](const Value& answer) {
    if (answer["error_code"].integer() != 1 || answer["result"].items().empty()) return;
    Value::List newestFirst = answer["result"].items();
    std::ranges::reverse(newestFirst);
    GameDataMgr::setCurBulletData(
        Value::Map{{"data", std::move(newestFirst)}, {"dayCounts", Util::getDayCounts()}});
    showFlyWords(&target);
  });
}

void pushFlyWords(const Value& words) {
  Node* layer = layerOf(lastTarget() ? lastTarget().get() : director().running());
  if (auto* takes = dynamic_cast<ScreenWords*>(layer)) takes->pushWords(words);
}

}  // namespace game::UIUtil
