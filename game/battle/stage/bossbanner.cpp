/*
 * Slides a layer with the boss's picture and two name plates over the scene, lets it stay, then
 * moves it out and calls back. All parts run on their own timers, set to the same constants.
 */
#include "game/battle/stage/bossbanner.h"

#include "engine/draw/sprite.h"
#include "engine/system/files.h"
#include "game/ui/depths.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kMiddle{kScreen.width / 2, kScreen.height / 2}, kFeet{985, -300};
constexpr double kSlide = 0.5, kStay = 3, kLeave = 0.3;
constexpr float kLarge = 1.55f;

}  // namespace

// end must be callable, as it is called without a check on both ways out.
void showBossComing(Node& scene, std::string_view boss, std::function<void()> end) {
  const std::string folder = "ui2/bossinfo/" + std::string(boss) + "/";
  if (boss.empty() || !files().exists(folder + "role.png")) return end();
  auto& banner = scene.addChild(Node::make<Layer>(), depth::kUILayer);
  banner.setName("boss_coming");
  banner.listenTouch({});
  banner.listenBack({});
  banner.setX(-kScreen.width);
  const auto part = [&](const std::string& picture, Vec2 at, float from, float to) -> Sprite& {
    auto& sprite = banner.add<Sprite>(picture);
    sprite.setPosition(at);
    // from is a share of the final size: the role starts at 0.95 * 1.55 = 1.4725 and grows to 1.55
    // while the banner stays.
    sprite.setScale(from * to);
    sprite.run(sequence(delay(kSlide), scaleTo(kStay, to)));
    return sprite;
  };
  part("ui2/bossinfo/back.png", kMiddle, 1, 1);
  auto& role = part(folder + "role.png", kFeet + Vec2{kScreen.width, 0}, 0.95f, kLarge);
  role.setAnchor(0.55f, 0);  // his weapon reaches far ahead
  role.setVisible(false);
  // Runs beside the growth set in part. He waits one screen to the right until the banner has
  // arrived, then comes in within 0.3 seconds.
  role.run(sequence(delay(kSlide), show(), ease(Ease::Out, engine::moveTo(0.3, kFeet))));
  const auto name = [&](const char* file, Vec2 at) {
    auto& sprite = part(folder + file, at, 0.9f, 1);
    sprite.setRotation(-4);
    sprite.setOpacity(0);
    // The names begin to show at 0.8 seconds, just as he has arrived.
    sprite.run(sequence(delay(kSlide + 0.3), fadeIn(0.2)));
  };
  name("name2.png", {336, 312});
  name("name1.png", {410, 172});
  // end is called after 0.5 + 3 + 0.3 = 3.8 seconds, while the banner still exists; it is removed
  // afterwards.
  banner.run(sequence(ease(Ease::SineInOut, engine::moveTo(kSlide, {0, 0})), delay(kStay),
                      moveBy(kLeave, {-1500, 0}), call(std::move(end)), removeSelf()));
}

}  // namespace game
