// Ready-made controls. A widget is a node; its handlers may remove or rebuild it, its list or its whole
// screen.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/draw/clip.h"
#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "engine/scene/node.h"

namespace engine {

class Widget : public Node {
 public:
  // began inside it; moved; ended when released inside; cancelled when released outside or taken over by a
  // scroll view.
  using TouchEvent = std::function<void(Widget&, Phase, const Touch&)>;

  // One handler each; setting it again replaces it. A widget that gets one becomes touchable.
  void onTouch(TouchEvent f);
  void onClick(std::function<void()> f);  // ended inside
  // Every click goes through this one, if there is one: it calls what it is given.
  static std::function<void(const std::function<void()>& click)> aroundClick;
  void setTouchable(bool on);
  bool isTouchable() const { return touchable_; }
  void setSwallows(bool on);  // on to begin with
  bool swallows() const { return swallows_; }
  virtual void setEnabled(bool on);  // off: lets touches through and looks disabled
  bool isEnabled() const { return enabled_; }

  // The same gates as a finger: for keys, guides and tests.
  void press();
  void release(bool inside = true);
  void click() { press(), release(); }
  bool isPressed() const { return pressed_; }
  void onExit() override;

 protected:
  virtual void touched(Phase, const Touch&) {}  // before the handler
  virtual void showPressed(bool) {}
  void adopt(const Touch& touch);  // goes on with a touch that began on another

 private:
  void bind();
  bool begin(const Touch& touch);
  void finish(Phase phase, const Touch& touch);
  void handle(Phase phase, const Touch& touch);
  TouchEvent event_;
  std::function<void()> click_;
  int finger_ = 0;
  bool touchable_ = false, swallows_ = true, enabled_ = true, pressed_ = false, inside_ = false;
};

class Button : public Widget {
 public:
  explicit Button(std::string_view normal = "", std::string_view pressed = "",
                  std::string_view disabled = "");
  void setPictures(std::string_view normal, std::string_view pressed = "", std::string_view disabled = "");
  void setText(std::string_view text, float fontSize = 0);
  void setBright(bool on);                                       // the look alone; touch stays
  void setPressedZoom(float difference) { zoom_ = difference; }  // -0.1 draws it at 0.9; the touch area stays
  Sprite& background() { return *background_; }
  Label& title();
  void setSize(Size s) override;
  void setEnabled(bool on) override;
  void layout() override;

 protected:
  void showPressed(bool pressed) override;

 private:
  std::string pictureOf(std::string_view state, const std::string& given) const;
  void show(bool pressed);
  Node* inner_ = nullptr;  // what the zoom moves: background and title
  Sprite* background_ = nullptr;
  Label* title_ = nullptr;
  std::string normal_, pressedPicture_, disabled_;
  std::optional<Color> faded_;  // the title's colour while it looks disabled
  float zoom_ = -0.05f, dropped_ = 0;
  bool bright_ = true, sized_ = false;
};

class Text : public Widget {
 public:
  explicit Text(std::string_view text = "", float fontSize = 24, std::string_view font = Label::kFont);
  void setText(std::string_view text) { label_->setText(text); }
  const std::string& text() const { return label_->text(); }
  Label& label() { return *label_; }
  void setSize(Size s) override;  // a box to wrap in
  void layout() override;

 private:
  Label* label_ = nullptr;
};

class Image : public Widget {
 public:
  explicit Image(std::string_view picture = "");
  bool setPicture(std::string_view name);
  Sprite& sprite() { return *sprite_; }
  void setSize(Size s) override;  // keeps it over changes of the picture

 private:
  Sprite* sprite_ = nullptr;
  bool sized_ = false;
};

// A rectangle that holds others: colour or picture behind them, clipping, touch.
class Panel : public Widget {
 public:
  void setBackground(Color color);
  Color background() const { return fill_; }
  void setBackground(std::string_view picture);  // gives its size to a panel that has none yet
  void setClips(bool on) { clips_ = on; }
  bool clips() const override { return clips_; }
  void draw(Canvas& canvas) override;
  void drawTree(Canvas& canvas) override;

 private:
  Color fill_{0, 0, 0, 0};
  FrameRef picture_;
  bool clips_ = false;
};

class LoadingBar : public Widget {
 public:
  explicit LoadingBar(std::string_view picture = "");
  bool setPicture(std::string_view name);
  void setPercent(double percent);  // clamped to 0 to 100; not a number counts as 0
  double percent() const { return percent_; }
  void setFromRight(bool on) { fromRight_ = on; }
  void setProgress(float p) override { setPercent(p); }
  void setSize(Size s) override;       // keeps it over changes of the picture
  void draw(Canvas& canvas) override;  // the picture is cut, not squeezed

 private:
  FrameRef picture_;
  double percent_ = 100;
  bool fromRight_ = false, sized_ = false;
};

class Slider : public Widget {
 public:
  explicit Slider(std::string_view bar = "", std::string_view fill = "", std::string_view knob = "");
  void setPercent(double percent);  // sends nothing
  double percent() const { return percent_; }
  void onChange(std::function<void(double)> f) { change_ = std::move(f); }  // from dragging only
  void setProgress(float p) override { setPercent(p); }
  void setSize(Size s) override;
  bool hits(Vec2 local) const override;  // the knob reaches beyond the bar
  bool takesTouch(const Touch& touch) override;

 protected:
  void touched(Phase phase, const Touch& touch) override;

 private:
  void place();
  Sprite* bar_ = nullptr;
  LoadingBar* fill_ = nullptr;
  Sprite* knob_ = nullptr;
  double percent_ = 0;
  bool drawn_ = false;
  std::function<void(double)> change_;
};

class CheckBox : public Widget {
 public:
  explicit CheckBox(std::string_view off = "", std::string_view on = "");
  void setSelected(bool on);  // sends nothing
  bool isSelected() const { return selected_; }
  void onChange(std::function<void(bool)> f) { change_ = std::move(f); }  // from touches only

 protected:
  void touched(Phase phase, const Touch& touch) override;

 private:
  void show();
  std::string pictures_[2];
  Sprite* picture_ = nullptr;
  bool selected_ = false;
  std::function<void(bool)> change_;
};

}  // namespace engine
