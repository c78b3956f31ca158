// Round icons in an ink ring: skills, the pieces of a collection, the stages of a chapter. Each tells its
// owner when it is tapped; the owner clears the light of the others.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/draw/label.h"
#include "engine/widget/widget.h"
#include "game/player/store.h"

namespace game {

// What they have in common.
class RoundIcon : public engine::Widget {
 public:
  RoundIcon(std::string_view ring, std::string_view picture);
  virtual void setSelected(bool status);
  engine::Size getContentSize() const { return size(); }

 protected:
  void setLabel(std::string_view text);
  void setGrey(bool on);
  void showPressed(bool pressed) override;
  engine::Vec2 middle() const { return {size_.width / 2, size_.height / 2}; }
  engine::Sprite *bg = nullptr, *icon = nullptr, *hilight = nullptr;

 private:
  engine::Label* label_ = nullptr;
};

class IconSkillItem : public RoundIcon {
 public:
  struct Settings {
    std::string id = {};  // "-1": an empty slot
    bool isShowName = false, isTouch = true;
    std::function<void(IconSkillItem&)> callback = {};
    const SaveRecord* userdata = nullptr;  // whose skill it is
  };
  explicit IconSkillItem(const Settings& settings);
  void setId(std::string_view id, const SaveRecord& userdata = GameDataMgr::record());
  void setLocked(bool status);
  static std::string nameOf(std::string_view id);  // as the worn weapon's element calls it
  std::string id;

 private:
  engine::Sprite* lock_ = nullptr;
};

class IconArchiveItem : public RoundIcon {
 public:
  struct Settings {
    std::string id = {};
    bool isShowName = true, isTouch = true;
    std::function<void(IconArchiveItem&)> callback = {};
    std::optional<engine::Rect> toucharea = {};  // of the screen; nothing outside it can be tapped
    engine::Node* target = nullptr;              // its detail opens there, or on the running scene
  };
  explicit IconArchiveItem(const Settings& settings);
  void setArchived(bool status) { setGrey(!status); }
  std::string id;

 private:
  engine::Weak<engine::Node> target_;
};

class IconSublevelItem : public engine::Widget {
 public:
  struct Settings {
    int main = 1, sub = 1;
    bool isShowName = true, isTouch = true;
    std::function<void(IconSublevelItem&)> callback = {};
  };
  explicit IconSublevelItem(const Settings& settings);
  void setSelected(bool status);
  const int main, sub;

 private:
  void showPressed(bool pressed) override;
  engine::Image *icon = nullptr, *hilight = nullptr;
  float scale_ = 1;
  bool locked_ = false;
};

}  // namespace game
