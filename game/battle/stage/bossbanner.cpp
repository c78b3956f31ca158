#include "game/battle/stage/bossbanner.h"

#include "engine/draw/sprite.h"
#include "engine/system/files.h"
#include "game/ui/depths.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kMiddle{kScreen.width / 2, kScreen.height / 2};
constexpr double kSlide = 0.5, kStay = 3, kLeave = 0.3;

}  // namespace

void showBossComing(Node& scene, std::string_view boss, std::function<void()> end) {
  const std::string folder = "ui2/bossinfo/" + std::string(boss) + "/";
  if (boss.empty() || !files().exists(folder + "role.png")) return end();
  auto& banner = scene.addChild(Node::make<Layer>(), depth::kUILayer);
  banner.listenTouch({});
  banner.listenBack({});
  banner.setX(-kScreen.width);
  const auto part = [&](const std::string& picture, float from) -> Sprite& {
    auto& sprite = banner.add<Sprite>(picture);
    sprite.setPosition(kMiddle);
    if (from > 0) sprite.setScale(from), sprite.run(sequence(delay(kSlide), scaleTo(kStay, 1)));
    return sprite;
  };
  part("ui2/bossinfo/back.png", 0);
  auto& role = part(folder + "role.png", 0.95f);
  role.setX(kMiddle.x + kScreen.width);
  role.run(sequence(delay(kSlide), engine::moveTo(0.3, kMiddle)));
  for (const char* name : {"name1.png", "name2.png"}) {
    auto& sprite = part(folder + name, 0.9f);
    sprite.setOpacity(0);
    sprite.run(sequence(delay(kSlide + 0.3), fadeIn(0.2)));
  }
  banner.run(sequence(ease(Ease::SineInOut, engine::moveTo(kSlide, {0, 0})), delay(kStay),
                      moveBy(kLeave, {-1500, 0}), call(std::move(end)), removeSelf()));
}

}  // namespace game
