// The touch button that is built in code: in battle with a cool-down, elsewhere a plain picture. It acts when
// the finger goes down, when it is lifted, or both. Size and touch area are those of its picture.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "engine/scene/node.h"

namespace game {

class ControlButton : public engine::Node {
 public:
  struct Settings {
    std::string background = {};            // gives the size when there is one
    std::string normal = {}, pressed = {};  // drawn above it
    std::string text = {};                  // on the normal picture
    float textsize = 26;
    std::optional<engine::Color> textcolor = {};
    std::optional<float> scale = {}, scaleX = {}, scaleY = {};        // while pressed
    float originalscale = 1, originalscaleX = 1, originalscaleY = 1;  // after the first release
    bool flipBackground = false;
    bool bloom = false;        // brighter while pressed
    bool captureMove = false;  // a finger that comes back presses again
    bool outCallback = false;  // leaving the button counts as a release
    bool releaseSound = false;
    double cd = 0;             // seconds
    std::string cdimage = {};  // without it there is no cool-down
  };
  // An answer of true begins the cool-down.
  using Callback = std::function<bool(ControlButton&)>;

  explicit ControlButton(Settings settings);

  template <class F>
  void onButtonPressed(F f) {
    m_touchCallBack = wrap(std::move(f));
  }
  template <class F>
  void onButtonClicked(F f) {  // acts when the finger goes down, too
    m_touchCallBack = wrap(std::move(f));
  }
  template <class F>
  void onButtonRelease(F f) {
    m_touchCallEnd = wrap(std::move(f));
  }

  void setEnabled(bool on) { enabled = on; }  // touches alone, not the look
  // With the look of a skill that can't be used. Being forbidden for a moment, as by every blow, ends no
  // cool-down: its time runs on unseen.
  void setSkillEnable(bool on);
  void setGray(bool on);
  void changeBg(std::string_view picture);
  void setText(std::string_view text);
  engine::Size getContentSize() const { return size(); }
  virtual bool hit(engine::Vec2 world) const;

  void beginCD();
  void stopCD();  // what was cooling is disabled until it is enabled or reset
  void reset();
  bool isCDing() const;
  void showCDAni();  // the flash of a skill that is ready
  engine::ProgressSprite* getCDSprite() const { return cdpro; }
  engine::Sprite* getCDBgSprite() const { return cdbg; }

  bool press();    // by a key: passes the same gates as a finger
  void release();  // ends a press with its look
  void click() {
    if (press()) release();
  }
  void cancel();  // lets go without changing the look

  const Settings& settings() const { return settings_; }
  bool enabled = true;                    // as the game wants it, also while it cools
  bool iscding = false;                   // takes no touches meanwhile
  bool* gate = nullptr;                   // while it points to false no touch is taken; owned by the parent
  std::optional<engine::Vec2> home = {};  // takes touches there while it slides
  double cd = 0;
  engine::Sprite *backSprite = nullptr, *buttonSprite = nullptr, *selectedImg = nullptr;
  engine::Label* titleText = nullptr;
  engine::Sprite* cdbg = nullptr;
  engine::ProgressSprite* cdpro = nullptr;

 private:
  void showPlate(bool pressed);
  template <class F>
  static Callback wrap(F f) {
    return [f = std::move(f)](ControlButton& button) mutable -> bool {
      const auto run = [&]() -> decltype(auto) {
        if constexpr (std::is_invocable_v<F&, ControlButton&>)
          return f(button);
        else
          return f();
      };
      if constexpr (std::is_void_v<decltype(run())>)
        return run(), false;
      else
        return bool(run());
    };
  }
  bool answers() const { return enabled && !iscding; }
  bool began(const engine::Touch* touch);
  void moved(const engine::Touch& touch);
  void ended(const engine::Touch& touch);
  void selected();
  void unselected();
  void pressedActive();
  void releaseActive();
  void createCD(const std::string& picture);
  void showReady();
  void showUsable(bool on);

  Settings settings_;
  Callback m_touchCallBack, m_touchCallEnd;
  bool looksUsable_ = true;
};

}  // namespace game
