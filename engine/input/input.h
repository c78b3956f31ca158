// Gives touches and keys to the nodes of the running scene.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/owner.h"
#include "engine/input/touch.h"

namespace engine {

class Node;
class Scene;

class Input {
 public:
  // What was reported since the last frame, in order of arrival.
  void touch(Phase phase, int finger, Vec2 point);
  void key(const std::string& name, bool down);
  void type(std::string_view text);
  void cancel();

  void process(const std::function<Scene*()>& scene);  // the scene that takes input now, or none
  void cancelNow();                                    // touches and keys under way end
  void leaveScene();                                   // they end for it; keys stay down
  const std::vector<std::string>& keysDown() const { return keys_; }
  void takeKeyboard(Node& field, TextInput input);
  void returnKeyboard();
  Node* typing() const { return field_.get(); }

  static std::vector<Node*> under(Scene& scene, Vec2 point);  // who is asked for a touch there, in order
  // For a moment after a window has come up no touch begins, unless the window lets it through: its buttons
  // don't answer a tap that was meant for what it covers. Nor does the second click of a double one press
  // anything where the first has brought something else, or is to be skipped.
  bool takes(Scene& scene, Vec2 point) const;
  void skipSecondClick();

 private:
  struct Report {
    enum class Kind { Touch, Key, Text, Cancel } kind;
    Phase phase = Phase::Began;
    int finger = 0;
    Vec2 point;
    std::string text;
    bool down = false;
  };
  struct Held {  // a finger that is down
    Touch touch;
    std::vector<Weak<Node>> claimers;  // fixed when the touch begins
    bool taken = false;                // a scrolling view has it
    uint32_t since = 0;                // the frame in which it came down
    bool isOpen = false;               // nothing lay over who has it
  };
  void deliver(const Report& report, Scene* scene);
  void began(const Touch& touch, Scene* scene);
  void pickUp(const Touch& touch, Scene& scene);
  void moved(Held& held);
  void finish(Held held, Phase phase);
  static bool isOpen(Scene& scene, const Held& held);
  void cancelTouches(bool all);  // or only those that don't stay
  void keyNow(const std::string& name, bool down, Scene* scene);
  void back(Scene& scene);
  void changeWindows(Scene& scene, const std::function<void()>& act);
  static void tellKey(const std::string& name, bool down);
  void releaseKeys();
  static void collect(Node& node, const Affine& toWorld, Vec2 point, std::vector<Node*>& found);
  static void tell(Node& node, Phase phase, const Touch& touch);
  static bool asks(Node& node, const Touch& touch);

  struct Spot {
    Vec2 point;
    uint32_t frame = 0, pressed = 0;  // when the finger was lifted, and when it had come down
  };

  std::vector<Report> reports_;
  std::map<int, Vec2> down_;  // every finger, also one that nobody has
  std::vector<Held> held_;
  Spot lifted_;                    // where the last finger was; its frame while that is being told
  Spot done_;                      // where a second click doesn't count
  std::vector<std::string> keys_;  // that are down
  Weak<Node> meant_;               // the window that lay on top when the back key was pressed
  Weak<Node> field_;
  TextInput typed_;
};

}  // namespace engine
