// Scenes and the order of a frame.
//
// One logic frame, always in this order: answers from outside; touches and keys; actions and delayed calls;
// per-frame callbacks (the scene's first); timers; skeletons, timelines and particles, then their callbacks;
// scene change, freeing, flushing of stores. Every frame passes exactly interval x time scale, never a
// measured time.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/node.h"

namespace engine {

class Scene : public Layer {
 public:
  virtual void onBack();       // the back key was released: tells the topmost window, see node.h
  virtual void onLeaving() {}  // another one takes its place: it is still drawn for a while, and still runs
};

class Director {
 public:
  Director();
  ~Director();

  // The change happens at the end of the frame; the caller's remaining code runs on living objects. A fade
  // goes through black. A second request in the same frame or during a transition is refused and logged.
  void replace(New<Scene> scene, double fade = 0);
  // Plays the node's animation over the change: the target is shown at half of it, 4 s at the latest.
  void replace(New<Scene> scene, New<Node> cover, double coverSeconds);
  Scene* running() const;  // during a transition the new one already
  bool isChanging() const;
  // The orderly end of loop and process. The first call asks the game, which may have something to finish:
  // it then calls this again when it has. Three seconds are enough, and a second close ends at once.
  void end();
  bool hasEnded() const;
  std::function<bool()> mayEnd;  // true: nothing to wait for
  std::function<void()> onEnd;   // the loop is over; before stores are flushed

  double interval() const;
  void setInterval(double seconds);  // 0.05 s to begin with
  uint64_t frames() const;

  void frame();  // one logic frame
  void draw(Canvas& canvas);
  // Worker threads and the system put their answers here; the next frame delivers them. Safe from any thread.
  void post(std::function<void()> f);
  // Runs f under the loop's guard: an error is logged and reported, the game goes on.
  void guarded(const std::function<void()>& f);
  std::function<void(const std::string& text)> onError;  // crash reporter

  // Skeletons and the like move on together after the timers: first every step, then every deliver, for their
  // callbacks.
  void addStage(std::function<void(double)> step, std::function<void()> deliver);
  // Called in this frame once everything has moved; dropped when the owner is gone by then.
  void afterMotion(Owner owner, std::function<void()> f);

  // Input, as the window or a play gives it; handled in the next frame, in order of arrival.
  void touch(Phase phase, int finger, Vec2 point);
  void key(const std::string& name, bool down);
  const std::vector<std::string>& keysDown() const;  // in the order in which they were pressed
  void type(std::string_view text);                  // typed text, for the field that has the keyboard
  void cancelInput();                                // focus lost
  std::vector<Node*> touched(Vec2 point) const;      // who would be asked for a touch there, topmost first
  bool takesTouch(Vec2 point) const;                 // not for a moment after windows have changed
  // After a press that shouldn't count twice: the second click of a double one does nothing.
  void skipSecondClick();

  // While a field has the keyboard, keys go to it alone. Escape, return and a tap elsewhere take it away
  // again.
  void takeKeyboard(Node& field, TextInput input);
  void returnKeyboard();
  Node* typing() const;
  void background(bool entered);  // the player goes away, or comes back
  bool isAway() const;
  void behind(bool entered);  // another window comes to the front, or this one does
  bool isWatched() const;     // neither away nor behind another window

  int nodes() const;  // alive, for statistics and leak tests
  void clear();       // no scene, nothing waiting: at the end, and between tests

 private:
  struct State;
  void change();
  std::unique_ptr<State> state_;
};

Director& director();

}  // namespace engine
