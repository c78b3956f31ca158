// How nodes are greyed, lit, faded and moved: the looks that many screens and fights share.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/scene/node.h"

namespace game::Util {

using engine::Node;

// Effects; all but the hue turn leave an invisible node alone. A missing node is no fault.
void graySprite(Node* node);
void bloomEffect(Node* node);
void frozenShader(Node* node);
void fireShader(Node* node);
void eleShader(Node* node);
struct OutLight {
  engine::Color u_outlineColor{255, 0, 255, 255};
  float u_threshold = 5, u_radius = 0.001f;
};
void outLight(Node* node, const OutLight& args = {});
struct Hue {
  float angle = 0, alpha = 1;  // radians
  std::string mask = {};       // a picture; only its opaque parts turn
};
void changeSpriteHue(Node* node, const Hue& args);
float elementHue(int element);  // makes red ink the colour of 1 ice, 2 fire, 3 thunder; radians
void removeShader(Node* node);

// A whole subtree; nodes for which the filter answers true are left out, their children are not.
using Filter = std::function<bool(Node&)>;
void grayCascade(Node* node, const Filter& filter = nullptr);
void unGrayCascade(Node* node, const Filter& filter = nullptr);

void fadeInAll(Node& node, double seconds);  // one fade of the node, cascading
void fadeOutAll(Node& node, double seconds);
engine::Action fadeInCascade(double seconds);  // starts a fade on every descendant and ends at once
engine::Action fadeOutCascade(double seconds);
void fadeInCascade1(Node& node, double seconds);  // now, on the node and every descendant
void fadeOutCascade1(Node& node, double seconds);
void setColorCascade(Node& node, engine::Color color);  // the node and its direct children

// A picture of the nodes, blurred; its blur can be eased away.
engine::New<Node> getBlurSpriteByNodes(const std::vector<Node*>& nodes);
void blurAction(Node& sprite, double seconds, float from, float to,
                std::function<void()> onFinished = nullptr);

engine::Action toAndFro(engine::Action there, engine::Action back);  // softly, for ever
engine::Action JumpPrompt();                                         // hops in place for ever
void startBoxPrompt(Node* node);  // shakes for ever; stopBoxPrompt puts it back
void stopBoxPrompt(Node* node);
// The call is lost when the target leaves first; without one the running scene is the target.
void doNextFrame(std::function<void()> f, double delay = 1.0 / 60, Node* target = nullptr);
void bezierFlyTo(Node& node, engine::Vec2 from, engine::Vec2 to, double delay,
                 std::function<void()> callback);

}  // namespace game::Util
