// Everything seen is a node in one tree under the running scene.
//
// The parent owns its children; everyone else keeps a Weak<T> and asks before use. Removing works at once
// (exit hooks run, actions, timers, listeners and bodies end, for all descendants), freeing waits for the end
// of the frame: a node may remove itself, its parent or the whole scene in its own callback.
#pragma once
#include <any>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/owner.h"
#include "engine/draw/effect.h"
#include "engine/input/touch.h"
#include "engine/scene/action.h"
#include "engine/scene/events.h"
#include "engine/scene/timer.h"

namespace engine {

class Canvas;
class Node;

// A node that has no parent yet. Add it somewhere, or it is gone with the variable.
template <class T>
using New = std::unique_ptr<T>;

class Node : public Watched {
 public:
  Node();
  ~Node() override;

  // Constructs, then calls init(): an overridden step of construction sees the whole object.
  template <class T, class... A>
  static New<T> make(A&&... arguments) {
    New<T> node(new T(std::forward<A>(arguments)...));
    node->init();
    return node;
  }
  virtual void init() {}

  // --- the tree ---
  template <class T, class... A>
  T& add(A&&... arguments) {  // makes a child
    return addChild(make<T>(std::forward<A>(arguments)...));
  }
  template <class T>
  T& addChild(New<T> child) {
    T& kept = *child;
    attach(New<Node>(child.release()));
    return kept;
  }
  template <class T>
  T& addChild(New<T> child, int z, int tag = -1) {  // the child's own tag, when it has one, wins
    child->setZ(z);
    if (child->tag() == -1) child->setTag(tag);
    return addChild(std::move(child));
  }
  virtual void removeFromParent();  // does nothing without a parent; dialogs override it
  void removeChildren();            // without asking the children's removeFromParent
  New<Node> detach();               // out of the tree, exit hooks run; to be added elsewhere
  void moveTo(Node& newParent);     // keeps actions, timers, listeners, bodies and local position; no hooks

  Node* parent() const { return parent_; }
  const std::vector<Node*>& children() const { return children_; }  // in the order of adding
  std::vector<Weak<Node>> childrenNow() const;                      // for walks whose body adds or removes
  Node* child(std::string_view name) const;  // direct children only; none without a complaint
  Node* child(int tag) const;
  Node* find(std::string_view path) const;  // "root/panel/btn_ok"
  template <class T>
  T* find(std::string_view path) const {
    return dynamic_cast<T*>(find(path));
  }
  void walk(const std::function<void(Node&)>& f);  // this node, then those below, each before its children

  // --- place and look ---
  Vec2 position() const { return position_; }
  float x() const { return position_.x; }
  float y() const { return position_.y; }
  void setPosition(Vec2 p) {
    if (!(p == position_)) position_ = p, touchTransform();
  }
  void setPosition(float x, float y) { setPosition({x, y}); }
  void setX(float x) { setPosition({x, position_.y}); }
  void setY(float y) { setPosition({position_.x, y}); }
  float scaleX() const { return scaleX_; }
  float scaleY() const { return scaleY_; }
  void setScale(float s) { setScale(s, s); }
  void setScale(float x, float y) { scaleX_ = x, scaleY_ = y, touchTransform(); }
  void setScaleX(float x) { setScale(x, scaleY_); }
  void setScaleY(float y) { setScale(scaleX_, y); }
  float rotation() const { return rotation_; }  // degrees clockwise
  void setRotation(float degrees) { rotation_ = degrees, touchTransform(); }
  Vec2 anchor() const { return anchor_; }  // fractions of the size
  void setAnchor(float x, float y) { anchor_ = {x, y}, touchTransform(); }
  // Off: the position names the lower left corner, scale and turn still go round the anchor (full-screen
  // layers).
  void setAnchorCounts(bool counts) { anchorCounts_ = counts, touchTransform(); }
  Size size() const {
    measure();
    return size_;
  }
  float width() const { return size().width; }
  float height() const { return size().height; }
  virtual void setSize(Size s) { size_ = s, touchTransform(); }

  int z() const { return z_; }
  // Fractions are floored. Of equal values the one added later lies in front; below 0: behind the own
  // picture.
  void setZ(double z);
  bool isVisible() const { return visible_; }
  void setVisible(bool v) { visible_ = v; }
  bool isSeen() const;  // in the running scene, visible with all ancestors
  int opacity() const { return opacity_; }
  void setOpacity(double o);  // clamped to 0 to 255, cut to the whole number below
  Color color() const { return color_; }
  void setColor(Color c) { color_ = c; }
  // Opacity reaches all that hangs on a node; its colour only the children of one where this is on.
  void setCascade(bool on) { cascade_ = on; }
  // An inner part of a widget (a button's title): always follows its parent's colour, opacity and effect, and
  // tells it when its own size may have changed.
  void setPart(bool on) { part_ = on; }

  int tag() const { return tag_; }
  void setTag(int t) { tag_ = t; }
  const std::string& name() const { return name_; }
  void setName(std::string n) { name_ = std::move(n); }
  std::any& userData() { return userData_; }

  const Effect& effect() const;  // grey, glow, hue …: values of this node alone
  void setEffect(const Effect& e);
  void clearEffect() { setEffect(Effect()); }
  Blend blend() const { return blend_; }
  void setBlend(Blend b) { blend_ = b; }

  // --- conversions, by current values ---
  const Affine& toParent() const;
  Affine toWorld() const;
  Vec2 toWorld(Vec2 local) const { return toWorld().apply(local); }
  Vec2 toLocal(Vec2 world) const { return toWorld().inverse().apply(world); }
  Rect box() const;       // in the parent's space
  Rect worldBox() const;  // in the picture

  // --- what happens later ---
  // All of it waits until the node is in the running scene, stands still while the node is paused, and ends
  // with it. Delayed calls are actions: stopActions() ends them too.
  Running run(Action action, int tag = -1);
  void stopActions();
  void stopActions(int tag);
  bool isRunning(int actionTag) const;
  Timer after(double seconds, std::function<void()> f);  // 0: the next frame, never this one
  Timer every(double seconds, std::function<void()> f);
  void onFrame(std::function<void(double)> f);  // one a node; setting it again replaces it, nullptr stops it

  void pause();  // this node alone: not those below, not its touches, body or sounds
  void resume();
  void pauseBelow(const Node* except = nullptr);  // with the whole subtree, one branch left out
  void resumeBelow(const Node* except = nullptr);
  bool isPaused() const { return paused_; }

  // Heard only while this node is in the running scene.
  void listen(std::string_view event, std::function<void(const Event&)> f);
  void listenTouch(TouchHandler handler);  // one a node; see touch.h
  void listenKeys(KeyHandler handler);
  TouchHandler* touch() { return touch_.get(); }
  bool isRunningScene() const { return running_; }  // is in the running scene

  // --- windows ---
  // Makes it a window: a full screen, a dialog, a question, a pop-up, a cover. The back key goes to the
  // topmost one that can be seen, and to no other: a window that lies on another one's node comes before
  // that. It closes as its own button would; with {} it stays.
  void listenBack(std::function<void()> close);
  bool isWindow() const { return back_ != nullptr; }
  bool answersBack() const { return back_ && *back_; }
  Node* topWindow();  // here or below, or none
  // Removed at once, as by removeFromParent(). Only its picture stays for so long, and fades.
  void fadeAway(double seconds);

  // --- for kinds of nodes ---
  virtual void onEnter() {}               // children have entered already
  virtual void onTransitionFinished() {}  // after enter; at once when no transition runs
  virtual void onExit() {}                // before the children's
  virtual void update(double) {}          // each frame, after setUpdates(true)
  void setUpdates(bool on);
  virtual void motion(double) {}  // each frame after timers, after setMoves(true): timelines, particles
  void setMoves(bool on);         // what motion() has to tell goes through Director::afterMotion
  // Once, when this node leaves the running scene or is removed, after its exit hook: bodies and the like end
  // here.
  void atExit(std::function<void()> f);
  virtual void draw(Canvas&) {}  // own picture
  // This node with all below. On entry the canvas has what the parent hands down: the node's own place is
  // canvas.toWorld * toParent(). Clipping nodes override it and call it between push and pop.
  virtual void drawTree(Canvas&);
  virtual bool hits(Vec2 local) const;  // within the size
  // True: what lies below is cut to this node's size, touches too.
  virtual bool clips() const { return false; }
  // Asked of the node that claimed a touch and of those above it, nearest first, when the touch begins and at
  // each move until one answers true. That one takes it over: who had it is cancelled (or, at the beginning,
  // not asked), and its own touch handler gets the rest.
  virtual bool takesTouch(const Touch&) { return false; }
  virtual void layout() {}  // called before sizes are read or drawn, after touchLayout()
  void touchLayout() {
    layoutStale_ = true;
    if (part_ && parent_) parent_->touchLayout();
  }
  virtual void setProgress(float) {}  // what the progress action moves

 protected:
  void touchTransform() { transformStale_ = true; }
  void measure() const {
    if (layoutStale_) const_cast<Node*>(this)->measureNow();
  }
  Size size_;

 private:
  friend class Director;
  friend class Scene;
  friend class ActionList;
  friend class TimerList;
  friend class EventBus;
  friend class Input;
  friend struct Loop;
  void attach(New<Node> child);
  void link(Node& child);
  void unlink();
  void leave();  // removal without the override
  void bury();
  bool isAbove(const Node& other) const;  // or the same
  void measureNow();
  void enterTree();
  void finishTransition();
  void exitTree();
  void runExits();
  const std::vector<Node*>& drawingOrder();

  // Touched each frame by drawing: kept together.
  Vec2 position_, anchor_;
  float scaleX_ = 1, scaleY_ = 1, rotation_ = 0;
  mutable Affine toParent_;
  Color color_;
  uint8_t opacity_ = 255;
  Blend blend_ = Blend::Normal;
  bool visible_ = true, cascade_ = false, part_ = false, anchorCounts_ = true;
  mutable bool transformStale_ = true;
  bool layoutStale_ = false, orderStale_ = false, mixedOrder_ = false;
  std::vector<Node*> children_;  // in the order of adding
  std::unique_ptr<Effect> effect_;

  bool running_ = false, entering_ = false, finished_ = false, paused_ = false;
  bool gone_ = false;   // removed; its memory goes at the end of the frame
  bool later_ = false;  // the loop's lists may know it
  bool shaken_ = false;
  uint32_t wakes_ = UINT32_MAX;  // the frame from which on what it started goes on
  int z_ = 0, tag_ = -1;
  Node* parent_ = nullptr;
  std::unique_ptr<TouchHandler> touch_;
  std::unique_ptr<KeyHandler> keys_;
  std::unique_ptr<std::function<void()>> back_;
  std::vector<Node*> drawn_;  // by z, where that differs from the order of adding
  std::vector<std::function<void()>> exits_;
  std::string name_;
  std::any userData_;
};

// A full-screen node: the screen's size, scales and turns about its centre, its position names the lower left
// corner.
class Layer : public Node {
 public:
  Layer() {
    setSize(kScreen);
    setAnchor(0.5f, 0.5f);
    setAnchorCounts(false);
  }
};

}  // namespace engine
