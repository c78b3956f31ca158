// A notice on the town's board: the card of bounties, treasure maps and trials. The chosen one hangs straight
// and has a knife in it.
#pragma once
#include <string_view>

#include "engine/widget/scroll.h"

namespace game {

class Poster : public engine::Widget {
 public:
  explicit Poster(std::string_view content);  // a layout, around the sheet's middle
  void setTilt(float degrees);
  void setSelected(bool on);
  bool isSelected() const { return isSelected_; }

 protected:
  void setDone();  // pale, with a seal on it
  void grey(bool on);
  void writeName(std::string_view name);  // downwards, on the plate

  engine::Node &page_, &sheet_, &content_;

 private:
  bool isSelected_ = false;
  float tilt_ = 0;
};

// Puts it at the end of a row of posters that scrolls.
Poster& hang(engine::ListView& row, engine::New<Poster> poster, float pitch);

}  // namespace game
