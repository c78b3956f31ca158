// Typed text, in one line if not said otherwise, with the system's input methods. A tap on it takes the
// keyboard, a tap elsewhere or Escape gives it back; while it has the keyboard, letters and numbers go to it
// alone.
#pragma once
#include <functional>
#include <string>

#include "engine/widget/widget.h"

namespace engine {

class TextField : public Widget {
 public:
  enum class Event { Attached, Detached, Inserted, Deleted };
  explicit TextField(std::string_view placeholder = "", float fontSize = 24);
  void setText(std::string_view text);  // sends nothing
  const std::string& text() const { return text_; }
  void setPlaceholder(std::string_view text, Color color);
  void setTextColor(Color color);
  void setPassword(bool dots);
  void setWraps(bool on);  // from the top down
  void setMost(size_t characters) { most_ = characters; }
  size_t most() const { return most_; }  // 0: as many as she likes
  void setFont(std::string_view font, float size);
  void setBackground(std::string_view picture);
  void onEvent(std::function<void(Event)> f) { event_ = std::move(f); }
  void setEnabled(bool on) override;  // off: gives the keyboard back, too
  void attach();
  void detach();
  bool isAttached() const;
  bool clips() const override { return true; }
  void draw(Canvas& canvas) override;
  void drawTree(Canvas& canvas) override;
  void layout() override;
  void onExit() override;

  // As the keyboard gives it: control characters, line breaks, broken ones and those that no typeface has are
  // left out.
  void insert(std::string_view text);
  void deleteBack();  // a whole character

 protected:
  void touched(Phase phase, const Touch& touch) override;

 private:
  void show();
  void showCursor(bool on);
  Vec2 roomOfText() const;
  bool isCut() const;  // the text is longer than the field
  void tell(Event event);
  std::string text_, placeholder_;
  Color textColor_, placeholderColor_{140, 130, 120, 255};
  bool password_ = false, wraps_ = false;
  size_t most_ = 0;
  FrameRef background_;
  Label* label_ = nullptr;
  Node* cursor_ = nullptr;
  std::function<void(Event)> event_;
};

}  // namespace engine
