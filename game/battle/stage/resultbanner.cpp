/*
 * Lays short-lived pictures over the battle scene and hands control on through callbacks that
 * their own action sequences run. When time ran out, the time words come first and get the outcome
 * as their callback, so the two banners follow one another; otherwise the outcome shows at once.
 * Prizes go to a separate screen, which reports back through its onFinished event.
 */
#include "game/battle/stage/resultbanner.h"

#include "engine/draw/sprite.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/stage/offertipsitem.h"
#include "game/ui/depths.h"
#include "game/ui/obtainlayer.h"

namespace game {
using namespace engine;
namespace {

constexpr double kSlide = 0.2, kStay = 1;
constexpr float kRaised = 30;
constexpr float kFirstLine = -64, kLineGap = 44, kLineScale = 1.5f;

// Two words that meet in the middle.
Node& slideIn(BaseScene& scene, const char* left, const char* right) {
  Node& words = scene.addChild(Node::make<Node>(), depth::kUILayer);
  const float middle = kScreen.width / 2, y = kScreen.height / 2 + kRaised;
  // The word starts a whole screen width beyond its end, to the left for way -1 and to the right
  // for 1. The end lies half the word's own width from the middle.
  const auto come = [&](const char* picture, float way) {
    Sprite& word = words.add<Sprite>(picture);
    const float end = middle + way * word.width() / 2;
    word.setPosition(end + way * middle * 2, y);
    word.run(ease(Ease::Out, engine::moveTo(kSlide, {end, y})));
  };
  come(left, -1);
  come(right, 1);
  return words;
}

void showOutcome(BaseScene& scene, const BattleResult& result, std::function<void()> then) {
  auto& shade = scene.addChild(Node::make<ColorLayer>(Color{0, 0, 0, 255}, 0), depth::kUILayer);
  shade.run(fadeTo(kSlide, 128));
  const bool won = result.won;
  Node& words = slideIn(scene, won ? "ui/main/ui_xuanshang_renwu.png" : "ui/main/ui_xuanshang_renwu1.png",
                        won ? "ui/main/ui_xuanshang_chenggong.png" : "ui/main/ui_xuanshang_shibai.png");
  float y = kScreen.height / 2 + kRaised + kFirstLine;
  // The first missed condition stands 34 below the screen's middle (30 - 64), each further one 44
  // lower.
  for (const int condition : result.missed) {
    OfferTipsItem& line = words.add<OfferTipsItem>(std::to_string(condition));
    line.setFail();
    line.setScale(kLineScale);
    line.setPosition((kScreen.width - kLineScale * line.width()) / 2, y);
    y -= kLineGap;
  }
  // The callback comes after 1 second (0.2 + 0.8), and only then do the words go, taking the
  // condition lines with them. The shade belongs to the scene and stays.
  words.run(sequence(delay(kSlide + 0.8), call(std::move(then)), removeSelf()));
}

}  // namespace

void showTimeOver(BaseScene& scene, std::function<void()> then) {
  Node& words = slideIn(scene, "ui/main/ui_xuanshang_shijian.png", "ui/main/ui_xuanshang_jieshu.png");
  words.run(sequence(delay(kSlide + kStay), call(std::move(then)), removeSelf()));
}

void showResultBanner(BaseScene& scene, BattleResult result, std::function<void()> then) {
  // The result is copied because this may run after the function has returned; the scene is only
  // referenced and has to live until then.
  auto outcome = [&scene, result, then = std::move(then)] { showOutcome(scene, result, then); };
  result.timeOver ? showTimeOver(scene, std::move(outcome)) : outcome();
}

void showPrizes(BaseScene& scene, const Rewards& got, std::function<void()> then, bool bright) {
  if (got.empty()) return then();
  ScreenArguments prizes{{"type", ObtainLayer::DLG_TYPE_SHOP}, {"data", toValue(got)}, {"bright", bright}};
  prizes.on("onFinished", std::move(then));
  Screens::openOn(scene, depth::kDetail, "app.layer.ObtainLayer", prizes);
}

}  // namespace game
