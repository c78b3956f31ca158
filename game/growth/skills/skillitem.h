// A skill in a ring of ink, as the element of the worn weapon's soul colours it.
#pragma once
#include <string>

#include "engine/widget/widget.h"

namespace game {

class SkillItem : public engine::Widget {
 public:
  SkillItem(std::string id, int weaponType);  // 0 plain, 1 ice, 2 fire, 3 thunder
  void setId(const std::string& id);
  void updateUI();  // chosen, owned or new
  void setSelected(bool on) { _selected = on; }
  void selectAnim(bool on);  // its ring turns
  void setMarkVisible(bool on);
  const std::string& id() const { return _id; }

 private:
  std::string _id;
  const int weaponType;
  engine::Sprite *bg, *fg, *icon, *mask, *mark;
  bool _selected = false;
};

}  // namespace game
