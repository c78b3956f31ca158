// Fingers and keys: who gets a touch, and what is held.
#include <map>

#include "engine/draw/sprite.h"
#include "gallery/gallery.h"

namespace gallery {
using namespace engine;
namespace {

// Each finger has a mark that follows it; plates on top of one another take a touch or let it through.
class Touches : public Node {
 public:
  void init() override {
    setSize(kStage);
    // Serves both the end and the cancelling of a touch. The entry leaves the map before the mark
    // starts to fade, so the same finger can come down again and get a new mark while the old one
    // is still vanishing.
    const auto lift = [this](const Touch& t) {
      const Weak<Sprite> mark = marks_[t.finger];
      marks_.erase(t.finger);
      if (mark) mark->run(sequence(together(scaleTo(0.25, 1.6f), fadeOut(0.25)), removeSelf()));
    };
    listenTouch({.began =
                     [this](const Touch& t) {
                       Sprite& mark = add<Sprite>("#joy-base.png");
                       mark.setSize({90, 90});
                       mark.setPosition(toLocal(t.point));
                       // Keeps the marks above the plates, which are added without a z of their
                       // own.
                       mark.setZ(10);
                       marks_[t.finger] = mark;
                       return true;
                     },
                 .moved =
                     [this](const Touch& t) {
                       // The map holds marks weakly, so each is tested before it is moved.
                       if (marks_[t.finger]) marks_[t.finger]->setPosition(toLocal(t.point));
                     },
                 .ended = lift,
                 .cancelled = lift,
                 .swallows = false});
    // Plates added later lie on top. The left pair shares x 290 to 350, with "lets through" above,
    // so a tap there counts on both. The right pair shares 660 to 720, with "swallows" above, so
    // only that one counts.
    plate("swallows", {250, 330}, true);
    plate("lets through", {390, 250}, false);
    plate("lets through", {620, 330}, false);
    plate("swallows", {760, 250}, true);
  }

 private:
  void plate(const char* name, Vec2 at, bool swallows) {
    Sprite& p = add<Sprite>("#card.png");
    p.setSize({200, 170});
    p.setPosition(at);
    Label& count = caption(p, std::string(name) + "\n0", {100, 85}, 20);
    count.setAlign(Align::Center);
    // The count n lives in the listener itself, so each plate has its own. The label is a child of
    // the plate, which keeps both references good as long as the plate is there.
    p.listenTouch({.began =
                       [&p, &count, name, n = 0](const Touch&) mutable {
                         count.setText(std::string(name) + "\n" + std::to_string(++n));
                         p.run(sequence(scaleTo(0.06, 0.94f), scaleTo(0.12, 1)));
                         return true;
                       },
                   .swallows = swallows});
  }
  std::map<int, Weak<Sprite>> marks_;
};

// Each key a plate that goes down with it.
class Keys : public Node {
 public:
  void init() override {
    float x = 165;
    for (const char* name : {"a", "s", "d", "j", "k", "l"}) {
      key(name, {x, 290}, 84);
      // The wider step after "d" splits the hands: a, s, d stand at 165, 261, 357 and j, k, l at
      // 577, 673, 769.
      x += name[0] == 'd' ? 220 : 96;
    }
    key("w", {261, 400}, 84);
    key("u", {597, 400}, 84);
    key("i", {693, 400}, 84);
    key("space", {465, 180}, 330);
    key("escape", {150, 510}, 150);
    listenKeys({.pressed = [this](const std::string& k) { show(k, true); },
                .released = [this](const std::string& k) { show(k, false); }});
  }

 private:
  void key(const std::string& name, Vec2 at, float width) {
    Sprite& s = add<Sprite>("#btn-paper.png");
    s.setSize({width, 72});
    s.setPosition(at);
    // show() finds the plate by this name, so it must be spelt just as the key is told.
    s.setName(name);
    caption(s, name, {width / 2, 38}, 24);
  }
  void show(const std::string& name, bool down) {
    auto* s = find<Sprite>(name);
    // Keys that have no plate are told here as well and are ignored.
    if (!s) return;
    s->setPicture(down ? "#btn-paper-pressed.png" : "#btn-paper.png");
    // The shift is relative, so a press and its release must come in pairs for the plate to return
    // to its place: 290 goes to 286 and back.
    s->setY(s->y() + (down ? -4 : 4));
  }
};

// One on the other.
void openWindow(Node& on, Vec2 at) {
  Sprite& window = on.add<Sprite>("#card.png");
  window.setSize({320, 220});
  window.setPosition(at);
  window.listenBack([&window] { window.fadeAway(0.3); });
  // The new window is a child of this one and is placed in its coordinates. From a first centre at
  // 180, 440 the next comes to 300, 360, so each lies 120 further right and 80 lower.
  button(window, "another", {160, 176}, [&window] { openWindow(window, {280, 30}); });
}

}  // namespace

Shows input() {
  return {
      {"Touches", "Tap where plates overlap: the upper one decides whether the lower one hears of it.",
       [] { return New<Node>(Node::make<Touches>()); }},
      {"Keys", "The keys of a fight. Each is told once, however long it is held.",
       [] { return New<Node>(Node::make<Keys>()); }},
      {"Windows", "Escape is the back key: it closes the topmost window, and that one alone.",
       [] {
         auto made = stage();
         openWindow(*made, {180, 440});
         return made;
       }},
  };
}

}  // namespace gallery
