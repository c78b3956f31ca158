/*
 * Builds a balloon over a tail whose tip is the node's origin, and keeps the text on the screen.
 * The constructor settles the line breaks, fits the background to the label and starts a callback
 * for each frame, in which stayInSight shifts the balloon sideways. endUnheard adds a timer that
 * fades the whole once isHeard says no.
 */
#include "game/ui/talkframe.h"

#include <algorithm>

#include "engine/base/utf8.h"
#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "engine/scene/director.h"
#include "game/ui/colors.h"

namespace game {
using namespace engine;
namespace {

// In two lines, parted where the speaker breathes nearest to the middle; as it is if he doesn't.
std::string partedAtBreath(std::string_view text) {
  constexpr std::u32string_view kMarks = U"，。！？；：…—";
  const std::vector<char32_t> letters = utf8::decode(text);
  const auto isMark = [&](size_t i) { return kMarks.find(letters[i]) != kMarks.npos; };
  const auto offMiddle = [&](size_t i) { return std::abs(2 * int64_t(i) - std::ssize(letters)); };
  // The index where the second line would start; 0 means no break and is farther from the middle
  // than any other. With ten letters and marks at 2 and 5, breaks at 3 and 6 lie 4 and 2 off, so 6
  // wins. A break never falls between two marks or before a closing quote.
  size_t best = 0;
  for (size_t i = 1; i < letters.size(); ++i)
    if (isMark(i - 1) && !isMark(i) && letters[i] != U'”' && offMiddle(i) < offMiddle(best)) best = i;
  if (best == 0) return std::string(text);
  return utf8::part(text, 0, best) + "\n" + utf8::part(text, best, letters.size() - best);
}

}  // namespace

bool isHeard(const Node& speaker) {
  const Node* page = director().running()->topWindow();
  // Climbs through the parents: meeting the top window means heard, running out of parents means
  // not.
  const Node* one = &speaker;
  while (one && one != page) one = one->parent();
  return one;
}

TalkFrame::TalkFrame(std::string_view text, bool right, bool isexplain) {
  constexpr float kWidest = 260, kBeside = 20, kAbove = 10, kOverlap = 5, kFont = 28;
  auto& tail = add<Sprite>("ui/main/zur-paopao-1.png");
  tail.setAnchor(0, 0);
  tail.setZ(2);
  tail.setVisible(!isexplain);
  mTalkHandler = &tail;
  setRight(right);

  balloon_ = &add<Node>();
  // Overlaps the tail a little, and the tail's higher z covers the seam.
  balloon_->setY(tail.height() - kOverlap);
  balloon_->setZ(1);
  auto& back =
      balloon_->add<Sprite>(isexplain ? "ui/main/zur-shuzitanchuang.png" : "ui/main/zur-paopao-2.png");
  auto& label = balloon_->add<Label>(text, kFont, Label::kTextFont);
  label.setMaxWidth(kWidest);
  if (const int lines = label.lineCount(); lines > 1) {
    const std::string parted = partedAtBreath(text);
    label.setText(parted);
    // If there is no breath, or the break costs an extra line, the text goes back and the box is
    // narrowed instead: 300 wide on two lines gives 300 / 2 + 28 = 178. Should that need more
    // lines, the full width returns.
    if (parted == text || label.lineCount() > lines) {  // of one length, not a full one and a stump
      label.setText(text);
      label.setMaxWidth(std::min(kWidest, label.naturalSize().width / float(lines) + kFont));
      if (label.lineCount() > lines) label.setMaxWidth(kWidest);
    }
  }
  label.setAlign(Align::Left, AlignY::Center);
  label.setColor(isexplain ? Color{} : kInk);
  label.setPosition(0, label.height() / 2 + kAbove);

  back.setSize({label.width() + 2 * kBeside, label.height() + 2 * kAbove});
  back.setAnchor(0.5f, 0);
  reach_ = back.width() / 2;
  onFrame([this](double) { stayInSight(); });
}

void TalkFrame::setRight(bool right) { mTalkHandler->setScaleX(right ? 1 : -1); }

void TalkFrame::endUnheard() {
  every(0.1, [this] {
    if (!isHeard(*this)) fadeAway(0.12);
  });
}

// The tail stays with the speaker: who is out of the picture takes his words with him.
void TalkFrame::stayInSight() {
  constexpr float kMargin = 8, kTail = 8;
  // One unit of the node's own x axis as seen in the world. It carries scale and mirroring, and
  // dividing by side.x turns the shift back into local units.
  const Vec2 tip = toWorld({}), side = toWorld({1, 0}) - tip;
  const float scale = side.length(), reach = reach_ * scale;
  if (scale == 0) return;
  // With the tip at 100 and a reach of 150 at scale 1, the middle must be at 158 at least, so the
  // balloon moves by 58. It stops at 142, where it would otherwise leave its tail.
  const float inside = std::clamp(tip.x, kMargin + reach, kScreen.width - kMargin - reach) - tip.x;
  const float most = std::max(0.f, reach_ - kTail);
  balloon_->setX(std::clamp(inside / side.x, -most, most));
}

}  // namespace game
