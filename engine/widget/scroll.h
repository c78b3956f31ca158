// Views that are larger inside than outside. A child gets the touch first; when the finger has moved more than 15 px
// along the scroll direction, the view takes it over and the child is cancelled.
#pragma once
#include <functional>
#include <vector>

#include "engine/widget/widget.h"

namespace engine {

class ScrollView : public Panel {
 public:
  enum class Way { Vertical, Horizontal, Both };
  explicit ScrollView(Way way = Way::Vertical);
  void init() override;

  Node& inner() { return *inner_; }  // add the content here
  void setInnerSize(Size s);         // never smaller than the view
  Size innerSize();
  void setWay(Way way) { way_ = way; }
  void setBounce(bool on) { bounce_ = on; }
  void jumpToTop();
  void jumpToLeft();
  void jumpTo(double percentX, double percentY);
  void scrollTo(double percentX, double percentY, double seconds, bool slowsDown = true);
  Vec2 innerPosition();              // lower left of the content in the view
  void setInnerPosition(Vec2 p);     // moves the content at once
  void setBar(std::string_view picture);  // a thin mark of where one is
  void setSize(Size s) override;
  void update(double seconds) override;
  bool isMoving() const;
  bool takesTouch(const Touch& touch) override;

 private:
  Node* inner_ = nullptr;
  Sprite* bar_ = nullptr;
  Way way_;
  bool bounce_ = true, dragging_ = false;
  Vec2 speed_, from_, to_;
  double glide_ = 0, glideLength_ = 0;
  bool glideSlows_ = true;
};

// Items one after the other, laid out before the next drawing or the next reading of a size.
class ListView : public ScrollView {
 public:
  explicit ListView(Way way = Way::Vertical) : ScrollView(way) {}
  template <class T>
  T& append(New<T> item) {
    T& kept = inner().addChild(std::move(item));
    appended(kept);
    return kept;
  }
  Node* item(size_t index) const;
  size_t count() const { return items_.size(); }
  void remove(size_t index);
  void removeAll();
  void setMargin(float pixels);
  void onSelect(std::function<void(size_t index, bool end)> f) { select_ = std::move(f); }  // no end after a scroll
  void layout() override;
  // For long lists of equal items: rows are made as they come into view and reused.
  void setRows(size_t count, Size row, std::function<New<Node>(size_t index)> make);

 private:
  void appended(Node& item);
  std::vector<Weak<Node>> items_;
  float margin_ = 0;
  std::function<void(size_t, bool)> select_;
};

}  // namespace engine
