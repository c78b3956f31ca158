/*
 * Small helpers that place, scale and decorate nodes, each working on what it is given and keeping
 * nothing between calls. Sizes are read when a helper is called, so texts and pictures need their
 * content first, and a later change needs a new call. The red dot is the one thing found again, by
 * its tag.
 */
#include "game/ui/util/placing.h"

#include <algorithm>

#include "engine/draw/sprite.h"
#include "game/core/switches.h"
#include "game/ui/moneyinfo.h"
#include "game/ui/vtext.h"

namespace game::UIUtil {
using namespace engine;
namespace {
constexpr int kMarkTag = 1;
}

void outline(Label& label, float spacing, float width, Color color) {
  label.setOutline(width, color);
  label.setSpacing(spacing);
}

void adjustInputUI(Node& window, TextField::Event event, float gap) {
  if (!switches().isPhone()) return;
  // Both events have to come with the same gap, or the window doesn't return to where it stood.
  if (event == TextField::Event::Attached) window.setY(window.y() + gap);
  if (event == TextField::Event::Detached) window.setY(window.y() - gap);
}

void setSubline(Node& text, float spacing) {
  const Rect place = text.box();
  // The lines are added to the text's parent, so the text needs one and must be in place already.
  // A height of 60 with a spacing of 25 gives lines at 0, 25 and 50; a spacing of 0 draws none
  // instead of looping forever.
  for (float y = 0; y < place.height && spacing > 0; y += spacing) {
    Sprite& line = text.parent()->add<Sprite>("ui2/line_1.png");
    line.setSize({0.9f * place.width, 4});
    line.setAnchor(0, 0.5f);
    line.setPosition(place.x, place.y + y);
  }
}

Label& write(Node& place, std::string_view text, Vec2 at, float size, Color color, float anchor) {
  Label& label = place.add<Label>(text, size);
  label.setAnchor(anchor, 0.5f);
  label.setPosition(at);
  label.setColor(color);
  return label;
}

// Shrinks but doesn't enlarge: 200 wide with 150 allowed gives 0.75, 100 wide stays at 1. The
// lower bound of 1 keeps an empty text from dividing by 0.
void narrow(Node& text, float widest) { text.setScale(std::min(1.f, widest / std::max(text.width(), 1.f))); }

void fitInto(Node& picture, float side) {
  // The longer side decides, and small pictures grow: 200 by 100 into 50 gives 0.25, 20 by 10
  // gives 2.5.
  picture.setScale(side / std::max({picture.width(), picture.height(), 1.f}));
}

void setInLines(Text& text, const std::string& words) {
  constexpr std::string_view kPauses[] = {"，", "。", "？", "！", ",", " "};
  text.setText(words);
  // The text's own width is the mark to beat, so a break that still leaves a line too wide isn't
  // taken, and without a better one the words stay unbroken.
  float least = text.width();
  if (text.label().naturalSize().width <= least) return;
  std::string best = words;
  for (const std::string_view pause : kPauses)
    for (size_t at = words.find(pause); at != words.npos; at = words.find(pause, at + 1)) {
      std::string broken = words;
      // Tries one break after each pause, by the mark's length in bytes, as the Chinese ones take
      // several. In a width of 200, a break whose wider line is 180 is kept until one with 160
      // turns up.
      text.setText(broken.insert(at + pause.size(), "\n"));
      const float width = text.label().naturalSize().width;
      if (width < least) least = width, best = std::move(broken);
    }
  // The trials were written into the text itself to be measured, so the best one has to be put
  // back.
  text.setText(best);
}

std::vector<float> layoutPos(int count, float centerX, float gap) {
  std::vector<float> places;
  // Three places around 100 with a gap of 40 are 60, 100 and 140; two are 80 and 120.
  for (int i = 0; i < count; ++i) places.push_back(centerX + (float(i) - float(count - 1) / 2) * gap);
  return places;
}

void mid2Node(Node& left, Node& right, const Node& middle) {
  // Widths of 60 and 40 make half 50: the left one spans -50 to 10 and the right one 10 to 50, so
  // they touch and the pair is centred.
  const float half = (left.width() * left.scaleX() + right.width() * right.scaleX()) / 2;
  left.setAnchor(0, 0.5f);
  right.setAnchor(1, 0.5f);
  left.setPosition(middle.x() - half, middle.y());
  right.setPosition(middle.x() + half, middle.y());
}

void left2Node(Node& first, Node& second, const Node& start) {
  first.setAnchor(0, 0.5f);
  second.setAnchor(0, 0.5f);
  first.setPosition(start.position());
  second.setPosition(start.x() + first.width() * first.scaleX() + 2, start.y());
}

Node& addMark(Node& node) {
  constexpr float kCorner = 0.85f, kSmall = 60;  // on small icons it is small, too
  // Returning the dot that is there keeps repeated notices from stacking dots or starting the
  // growth anew.
  if (Node* mark = node.child(kMarkTag)) return *mark;
  auto made = Node::make<Sprite>("#dot-red.png");
  made->setName("mark");
  made->setPosition(node.width() * kCorner, node.height() * kCorner);
  Sprite& mark = node.addChild(std::move(made), 10, kMarkTag);
  mark.setScale(0);
  mark.run(ease(Ease::BackOut, scaleTo(0.25, node.width() < kSmall ? 0.7f : 1.f)));
  return mark;
}

void removeMark(Node& node) {
  if (Node* mark = node.child(kMarkTag)) mark->removeFromParent();
}

MoneyInfo& addCoinMoney(Node& parent, Vec2 at) {
  MoneyInfo& info = parent.add<MoneyInfo>();
  info.setPosition(at);
  return info;
}

Node& addVerticalText(Node& parent, Vec2 at, const VerticalText& settings) {
  VText& text = parent.add<VText>(VText::Settings{.content = settings.text,
                                                  .fontsize = settings.fontsize,
                                                  .fontname = Label::kTextFont,
                                                  .gap = settings.gap,
                                                  .direction = VText::RIGHT_TO_LEFT,
                                                  .color = settings.color,
                                                  .height = settings.height});
  text.setPosition(at);
  return text;
}

}  // namespace game::UIUtil
