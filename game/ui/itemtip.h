// A bubble that explains something: texts and pictures in one centred column. It sizes itself to them and
// stays on the screen. The next touch anywhere takes it away, and so does the back key.
#pragma once
#include <vector>

#include "engine/draw/sprite.h"
#include "engine/scene/node.h"

namespace game {

class ItemTip : public engine::Node {
 public:
  enum class Side { Above, Below };
  explicit ItemTip(engine::Vec2 point, Side side = Side::Above);  // the middle of the edge that lies there

  void addItem(engine::New<engine::Node> node, float vPadding = 0);  // with more room above
  void doLayout();                                                   // once, after the last of them
  engine::Size getContentSize() const { return bg_->size(); }

  void onEnter() override;

 private:
  struct Element {
    engine::Node* node;
    float vPadding;
  };
  engine::Vec2 pp_;
  Side side_;
  std::vector<Element> elems_;
  engine::Sprite* bg_ = nullptr;
  engine::Node* column_ = nullptr;
};

}  // namespace game
