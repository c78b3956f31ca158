/*
 * The constructor builds the whole picture and queues its actions, and no later call is needed to
 * drive them. Both figures need 1.6 seconds to settle: a wait of 1, then two slides of 0.3. The
 * cut and the title wait for kStart + 2 * kSlide, the same sum, so a change to the slides in
 * addFighter() has to be carried over to them.
 */
#include "game/battle/stage/jjcloadlayer.h"

#include <algorithm>

#include "engine/base/utf8.h"
#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/ui/colors.h"
#include "game/ui/rolefigure.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kHeroine = "青岚";
constexpr Vec2 kMiddle{640, 360};
constexpr float kLarge = 4.4f, kFeet = -250, kPlate = 460;
constexpr float kOutside = 850;  // of the edge: there not even the point of a spear is seen
constexpr double kStart = 1, kSlide = 0.3;

}  // namespace

JJCLoadLayer::JJCLoadLayer(const ScreenArguments& arguments) {
  add<Sprite>("ui/stage/vs-back.png").setPosition(kMiddle);

  RoleFigure& she = UIUtil::showRole(*this, {}, true, false, kLarge);
  she.playAnimation("challenge", true);
  addFighter(she, -kOutside, 190);

  // An unknown id, or a model without a figure, leaves the right side empty. The name plate needs
  // the row alone, so a rival without a figure is still named.
  const Enemy* rival = CfgMgr::getEnemyInfo().find(arguments["id"].text());
  const Character* model = rival ? CfgMgr::getCharacter().find(rival->model) : nullptr;
  if (model && !model->spine.empty()) {
    Figure& he = add<Figure>(model->spine, kLarge * 0.95f);
    he.setAnimation("daiji", true);
    addFighter(he, kScreen.width + kOutside, kScreen.width - 190);
  }

  Sprite& cut = add<Sprite>("ui/stage/vs-cut.png");
  cut.setPosition(kMiddle);
  cut.setOpacity(0);
  cut.run(sequence(delay(kStart + 2 * kSlide), fadeIn(0.2)));

  Node& title = add<Node>();
  title.setOpacity(0);
  title.setScale(1.6f);
  title.setPosition(kMiddle + Vec2{0, 130});
  title.add<Sprite>("ui/stage/vs-blot.png");
  UIUtil::write(title, "对决", {}, 150, kCream);
  title.run(sequence(delay(kStart + 2 * kSlide),
                     together(fadeIn(0.08), scaleTo(0.08, 1), moveBy(0.08, {0, -10})), shake(0.1, 5, 5)));

  addPlate(40, kHeroine);
  if (rival) addPlate(kScreen.width - 40, rival->name);
}

// Past the place, and back.
void JJCLoadLayer::addFighter(Node& figure, float from, float to) {
  // The sign follows the way the figure runs. From -850 to 190 it overshoots to 390 and comes
  // back; the rival overshoots by 200 to the left.
  const float past = (to > from ? 1.f : -1.f) * 200;
  figure.setPosition(from, kFeet);
  figure.run(sequence(delay(kStart), ease(Ease::Out, engine::moveTo(kSlide, {to + past, kFeet})),
                      ease(Ease::BackOut, engine::moveTo(kSlide, {to, kFeet}))));
}

void JJCLoadLayer::addPlate(float x, const std::string& name) {
  Sprite& plate = add<Sprite>("ui/stage/vs-plate.png");
  plate.setPosition(x, kPlate);
  const std::vector<char32_t> letters = utf8::decode(name);
  // Names of one or two letters keep the full pitch of 60, and four letters close up to 40. The
  // lower bound of 1 keeps an empty name from dividing by zero.
  const float pitch = std::min(60.f, 160 / float(std::max<size_t>(letters.size(), 1)));
  // The column is centred: with three letters the first stands one pitch above the middle, the
  // last one below.
  float y = plate.height() / 2 - 5 + float(letters.size() - 1) * pitch / 2;
  for (char32_t letter : letters) {
    UIUtil::write(plate, utf8::encode(letter), {plate.width() / 2, y}, 28, kCream);
    y -= pitch;
  }
}

}  // namespace game
