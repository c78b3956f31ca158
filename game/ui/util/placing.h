// Where things stand beside each other, how large they are there, and small things that stand on others: a
// red dot, the player's money, a text that runs downwards.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/label.h"
#include "engine/widget/field.h"
#include "engine/widget/widget.h"

namespace game {

class MoneyInfo;

namespace UIUtil {

void outline(engine::Label& label, float spacing = 0, float width = 2, engine::Color color = {0, 0, 0, 255});

// The middle of the text lies there; with an anchor of 0 its left end, of 1 its right end.
engine::Label& write(engine::Node& place, std::string_view text, engine::Vec2 at, float size,
                     engine::Color color, float anchor = 0.5f);
void narrow(engine::Node& text, float widest);    // draws it smaller when it is wider than that
void fitInto(engine::Node& picture, float side);  // as large as a square of that side holds

// What needs two lines breaks where the sentence pauses, if it can.
void setInLines(engine::Text& text, const std::string& words);

// While a field has the keyboard, which covers the lower half of a phone: the window rises by so much, and
// sinks again.
void adjustInputUI(engine::Node& window, engine::TextField::Event event, float gap);
void setSubline(engine::Node& text, float spacing);  // ruled lines below it, as on letter paper

std::vector<float> layoutPos(int count, float centerX, float gap);  // side by side round the centre
void mid2Node(engine::Node& left, engine::Node& right,
              const engine::Node& middle);  // as one, centred on the third
void left2Node(engine::Node& first, engine::Node& second, const engine::Node& start);

engine::Node& addMark(engine::Node& node);  // a red dot at the icon's upper right; one at most
void removeMark(engine::Node& node);
MoneyInfo& addCoinMoney(engine::Node& parent, engine::Vec2 at);
struct VerticalText {
  std::string text = {};
  float gap = 0, fontsize = 20;
  engine::Color color = {};
  float height = 200;
};
engine::Node& addVerticalText(engine::Node& parent, engine::Vec2 at, const VerticalText& settings);

}  // namespace UIUtil
}  // namespace game
