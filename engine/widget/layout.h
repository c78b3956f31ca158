// Screens are data: a file describes a tree of nodes and widgets and, where it moves, a timeline.
//
// Keys of every node: name, type, in, at, size, anchor, scale (number or pair), rotation, z, tag, visible,
// opacity, color, flip (pair). By type:
//   node, layer
//   sprite     picture
//   image      picture, reach, touch, swallow
//   text       text, font (size), face, outline ([width, "#colour"]), spacing, align, alignY, box, line,
//              touch, swallow
//   bmtext     text, face, spacing
//   button     picture, pressed, disabled, text, font, face, textColor, outline, spacing, zoom, reach,
//              touch, swallow, enabled
//   panel      fill (colour), picture, clip, touch, swallow
//   bar        picture, percent, fromRight, touch
//   slider     bar, picture, knob, percent, touch
//   checkbox   off, on, selected, reach
//   field      placeholder, font, face, placeholderColor, password, most, picture
//   list, scroll  way ("vertical", "horizontal", "both"), inner, margin, bounce, bar, fill, picture;
//                 reach (list)
//   particles  file
//   include    file
// "reach" is a pair: so far beyond its picture, on each side, a widget still answers a finger.
// What lies in a list or scroll view is found below its node "inner".
//
// A timeline's tracks go by the path of a node below the layout; each property has keys [frame, value],
// linear between them: at, scale, rotation, opacity, color; from one to the next: visible, picture.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/node.h"

namespace engine {

// The made tree; lookup is by Node::child and Node::find.
class LayoutNode : public Node {
 public:
  // Plays the file's timeline from frame 0; after one run it stays on its last frame.
  void play(bool loop = false, double speed = 1, std::function<void()> done = nullptr);
  void stop();  // where it is
  bool hasTimeline() const { return timeline_ != nullptr; }
  bool isPlaying() const { return playing_; }
  void motion(double seconds) override;

 private:
  friend New<LayoutNode> loadLayout(std::string_view file);
  void show(double frame);
  std::shared_ptr<const struct Timeline> timeline_;
  std::vector<Weak<Node>> targets_;  // one a track
  std::function<void()> done_;
  double frame_ = 0, speed_ = 1;
  bool playing_ = false, loop_ = false;
};

// A missing or broken file is logged and gives nothing. Parsed files are cached; every load makes its own
// nodes.
New<LayoutNode> loadLayout(std::string_view file);
void dropLayouts();

// One widget in a look of the game's, for what is made in code: the styles of layouts are built as a layout
// of their own, one node each. An unknown one gives a bare widget of the kind asked for.
New<Node> loadStyle(std::string_view style);
template <class T>
New<T> styled(std::string_view style) {
  New<Node> made = loadStyle(style);
  if (T* kept = dynamic_cast<T*>(made.get())) return made.release(), New<T>(kept);
  return Node::make<T>();
}

// Connects every button below the node whose name stands in the table.
void bindButtons(Node& root, const std::map<std::string, std::function<void()>>& handlers);

// Loads a layout, adds it and plays it. None when the file is missing.
LayoutNode* playLayout(std::string_view file, Node& parent, Vec2 at, float scale = 1, int z = 0,
                       bool loop = false);

}  // namespace engine
