/*
 * Builds a poster from two layouts, the sheet's frame and the caller's content inside it, and
 * moves the sheet as it is hung, chosen and let go. hang() adds one to a row and gives it a tilt,
 * which stays in tilt_ so that letting go can turn the sheet back to it.
 */
#include "game/modes/poster.h"

#include "game/core/nodeeffects.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;
namespace {

constexpr Size kSheet{320, 440};
constexpr float kSwing = 5;
constexpr Vec2 kKnife{155, 220}, kFlight{260, 170};
constexpr float kMiddle = 260;  // in a row, which has more room above it: for the knife

}  // namespace

Poster::Poster(std::string_view content)
    : page_(addChild(CsbLoader::createNode("ui2/poster.csb"))),
      sheet_(UIUtil::bindWidget(page_, "sheet")),
      content_(UIUtil::bindWidget(sheet_, "content").addChild(CsbLoader::createNode(content))) {
  setSize(kSheet);
  setAnchor(0.5f, 0.5f);
}

void Poster::setTilt(float degrees) {
  tilt_ = degrees;
  sheet_.setRotation(degrees + kSwing);  // it has just been hung up
  sheet_.run(ease(Ease::BackOut, rotateTo(0.4, degrees)));
}

void Poster::setSelected(bool on) {
  // Choosing the chosen poster again ends here, so the knife is not thrown twice.
  if (std::exchange(isSelected_, on) == on) return;
  UIUtil::bindWidget(sheet_, "bg2").setVisible(on);
  UIUtil::bindWidget(sheet_, "nail").setVisible(!on);
  sheet_.stopActions();
  sheet_.run(rotateTo(0.15, on ? 0 : tilt_));
  Node& knife = UIUtil::bindWidget(sheet_, "knife");
  knife.stopActions();
  knife.setVisible(on);
  if (!on) return;
  // Starts at (415, 390) and lands on (155, 220) after 0.12 seconds.
  knife.setPosition(kKnife + kFlight);
  knife.run(sequence(ease(Ease::In, engine::moveTo(0.12, kKnife)), shake(0.2, 3, 2)));
}

void Poster::setDone() {
  for (const char* part : {"done", "seal"}) UIUtil::bindWidget(sheet_, part).setVisible(true);
}

void Poster::grey(bool on) { on ? Util::grayCascade(&sheet_) : Util::unGrayCascade(&sheet_); }

void Poster::writeName(std::string_view name) {
  constexpr float kFont = 24;
  Label& label = UIUtil::bindWidget(content_, "namenode").add<Label>(name, kFont);
  label.setAlign(Align::Center);
  // 25 wide for letters of 24: one character fills a line, so the name runs downwards.
  label.setBox(kFont + 1);
  label.setLineHeight(28);
  label.setColor(kGold);
}

Poster& hang(ListView& row, New<Poster> poster, float pitch) {
  auto cell = Node::make<Node>();
  cell->setSize({pitch, row.height()});
  Poster& hung = cell->addChild(std::move(poster));
  hung.setPosition(pitch / 2, kMiddle);
  // Counted before append(): the first poster finds 0 and leans -1, the second finds 1 and leans
  // 1.
  hung.setTilt(row.count() % 2 ? 1 : -1);
  row.append(std::move(cell));
  return hung;
}

}  // namespace game
