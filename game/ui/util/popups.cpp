/*
 * Opens result screens, hints and a few short effects. The reward functions pack their data into
 * ScreenArguments and hand it to a screen by name, with what should follow attached as a callback.
 * The flying particles and the upload hint end their actions by removing themselves, so nobody has
 * to keep or free them.
 */
#include "game/ui/util/popups.h"

#include "engine/draw/label.h"
#include "engine/draw/particles.h"
#include "engine/scene/director.h"
#include "game/player/trials.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/obtainlayer.h"
#include "game/ui/util/lvlups.h"
#include "game/ui/util/prompts.h"

namespace game::UIUtil {
using namespace engine;

void showObtains(const Rewards& rewards) {
  ScreenArguments arguments{{"type", ObtainLayer::DLG_TYPE_SHOP}, {"data", toValue(rewards)}};
  // Experience may have been among them, and a new level with it.
  arguments.on("onFinished", [] { popLvlupDlg(nullptr, {kLevelRose}); });
  Screens::openAbove(depth::kDetail, "app.layer.ObtainLayer", arguments);
}

void showRank(const Rewards& rewards, int rank, std::function<void()> closed, bool bright) {
  Value::Map result{{"rewards", toValue(rewards)}};
  // A rank of 0 or less leaves the key out altogether, so the screen gets no rank rather than a
  // zero.
  if (rank > 0) result.emplace_back("rank", rank);
  ScreenArguments arguments{
      {"type", ObtainLayer::DLG_TYPE_JJC}, {"data", std::move(result)}, {"bright", bright}};
  Screens::openAbove(depth::kDetail, "app.layer.ObtainLayer", arguments.on("callback", std::move(closed)));
}

Node* showTimeLimitResult(Node& target, const ScreenArguments& result) {
  const auto kind = TrialKind(result["type"].integer());
  const bool isForMaterials = kind == TrialKind::Chests || kind == TrialKind::Snowmen;
  return Screens::openOn(target, depth::kPrompt,
                         isForMaterials ? "app.layer.MatResultDlg" : "app.layer.TimeLimitResultDlg", result);
}

DialogSureLayer& cailiaoLimitReult(Node& target, int64_t num, std::function<void()> surefunc) {
  DialogSureLayer& dialog =
      ask({.content = "获得" + std::to_string(num) + "个宝箱", .surefunc = std::move(surefunc)}, &target);
  // Without the close button surefunc can't be passed over that way.
  dialog.closeBtn->setVisible(false);
  return dialog;
}

void showHintDlg(const ScreenArguments& settings) {
  Screens::openAbove(depth::kDetail, "app.layer.HintDlg", settings);
}

// `done` runs at the target while the particles are still in the parent; they go right after it.
void flyParticleEffect(std::string_view file, Node& parent, Vec2 from, Vec2 to, double seconds,
                       std::function<void()> done) {
  Particles& particles = parent.add<Particles>(file);
  particles.setPosition(from);
  particles.run(sequence(moveTo(seconds, to), call(std::move(done)), removeSelf()));
}

void showUploadHint() {
  Scene* scene = director().running();
  if (!scene) return;
  auto hint = Node::make<Label>("正在上传存档,请勿退出游戏...", 20, Label::kTextFont);
  hint->setColor(kInk);
  hint->setOutline(3, Color::hex(0xefe2c4));
  // Held by its upper right corner, 16 in from the right edge and 12 below the top.
  hint->setAnchor(1, 1);
  hint->setPosition(kScreen.width - 16, kScreen.height - 12);
  // It goes after 3 seconds, whether or not the upload has ended.
  hint->run(sequence(delay(3), removeSelf()));
  scene->addChild(std::move(hint), depth::kCover);
}

}  // namespace game::UIUtil
