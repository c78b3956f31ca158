// Every feature of the engine as a small scene that one can look at and touch: a list at the left, the show
// at the right.
//
// A file here is a topic: it gives a table of names and makers, and stands in topics.cpp.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/draw/label.h"
#include "engine/figure/figure.h"
#include "engine/scene/director.h"
#include "engine/widget/widget.h"

namespace gallery {

using engine::New, engine::Node, engine::Size, engine::Vec2;

inline constexpr Size kStage{930, 560};  // what a show has for itself; 0,0 is its lower left corner

struct Show {
  std::string name;  // in the list
  std::string hint;  // one line below the stage: what to look at or to do
  std::function<New<Node>()> make;
};
using Shows = std::vector<Show>;

struct Topic {
  std::string name;
  Shows (*shows)();
};
const std::vector<Topic>& topics();

New<engine::Scene> open(const std::string& show = "");  // the first one when there is none of that name

// --- what shows are made of

New<Node> stage();  // empty
// In the gallery's own hand, centred at a point.
engine::Label& caption(Node& parent, const std::string& text, Vec2 at, float size = 20);
engine::Button& button(Node& parent, const std::string& text, Vec2 at, std::function<void()> click,
                       float width = 130);  // its name is its text
// The heroine at rest, with one of the schools' weapons: "sword", "doubleblade", "spear", "bowarrow".
engine::Figure& hero(Node& parent, const std::string& school, Vec2 at, float scale);

}  // namespace gallery
