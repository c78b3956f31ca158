#include "game/ui/talkframe.h"

#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "game/ui/colors.h"

namespace game {
using namespace engine;

TalkFrame::TalkFrame(std::string_view text, bool right, bool isexplain) {
  constexpr float kWidest = 240, kBeside = 20, kAbove = 10, kOverlap = 5;
  auto& tail = add<Sprite>("ui/main/zur-paopao-1.png");
  tail.setAnchor(0, 0);
  tail.setZ(2);
  tail.setVisible(!isexplain);
  mTalkHandler = &tail;
  setRight(right);
  const float above = tail.height() - kOverlap;

  auto& label = add<Label>(text, 28.f, Label::kTextFont);
  label.setMaxWidth(kWidest);
  label.setAlign(Align::Left, AlignY::Center);
  label.setColor(isexplain ? Color{} : kInk);
  label.setPosition(0, label.height() / 2 + kAbove + above);
  label.setZ(3);

  auto& back = add<Sprite>(isexplain ? "ui/main/zur-shuzitanchuang.png" : "ui/main/zur-paopao-2.png");
  back.setSize({label.width() + 2 * kBeside, label.height() + 2 * kAbove});
  back.setAnchor(0.5f, 0);
  back.setPosition(0, above);
  back.setZ(1);
}

void TalkFrame::setRight(bool right) { mTalkHandler->setScaleX(right ? 1 : -1); }

}  // namespace game
