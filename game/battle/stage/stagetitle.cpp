/*
 * Writes the name letter by letter in a row, sets a seal with the stage's number behind the last
 * one and removes everything by itself. One clock runs through it: each letter's delay adds to the
 * next, and the seal and the final fade count from its end.
 */
#include "game/battle/stage/stagetitle.h"

#include "engine/base/utf8.h"
#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "game/core/texts.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr float kHeight = 458, kFirst = 330, kFont = 190;
constexpr double kEach = 0.16, kStay = 1.1;
constexpr Color kInk = Color::hex(0x1c1a19), kPaper = Color::hex(0xf6ecd3);

// Each falls onto the paper.
void drop(Node& part, double when) {
  // The scale set before the call is the one it lands on, so setScale() has to come before drop().
  const float size = part.scaleX();
  part.setOpacity(0);
  part.setScale(1.5f * size);
  part.run(sequence(delay(when), together(fadeIn(0.08), ease(Ease::In, scaleTo(0.12, size)))));
}

}  // namespace

void showStageTitle(Node& layer, const std::string& name, int main, int sub) {
  const std::vector<char32_t> letters = utf8::decode(name);
  // Long names are set closer and smaller: five letters run from 330 to 930, four from 330 to 918.
  const float gap = letters.size() > 4 ? 150 : 196, size = letters.size() > 4 ? 0.78f : 1;
  auto& title = layer.addChild(Node::make<Node>(), 1000);
  float x = kFirst;
  double when = 0.2;
  for (char32_t letter : letters) {
    Label& label = UIUtil::write(title, utf8::encode(letter), {x, kHeight}, kFont, kInk);
    label.setOutline(9, kPaper);
    label.setScale(size);
    drop(label, when);
    x += gap;
    when += kEach;
  }
  auto& seal = title.add<Sprite>("ui/game/seal.png");
  // x is already one gap beyond the last letter, hence the half gap back.
  seal.setPosition(x - gap / 2 + 46, kHeight + 40);
  const std::string place = sub > 0 ? Util::getCNNumber(main) + "之" + Util::getCNNumber(sub) : "序章";
  Label& number = UIUtil::write(seal, place, {seal.width() / 2, seal.height() / 2}, 25, kPaper);
  number.setBox(26);
  number.setLineHeight(28);
  drop(seal, when + 0.1);
  title.run(sequence(delay(when + kStay), fadeOut(0.35), removeSelf()));
}

}  // namespace game
