// Views that are larger inside than outside. A child gets the touch first; when the finger has moved more
// than 15 px along the scroll direction, the view takes it over and the child is cancelled.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "engine/widget/widget.h"

namespace engine {

class ScrollView : public Panel {
 public:
  enum class Way { Vertical, Horizontal, Both };
  explicit ScrollView(Way way = Way::Vertical);

  Node& inner() { return measure(), *inner_; }  // add the content here
  void setInnerSize(Size s);  // never smaller than the view; keeps what is seen at the top left
  Size innerSize() { return inner().size(); }
  void setWay(Way way) { way_ = way; }
  void setBounce(bool on) { bounce_ = on; }
  // Percent of the way from the top left, 0 to 100.
  void jumpToTop() { jumpTo(0, 0); }
  void jumpToLeft() { jumpTo(0, 0); }
  void jumpTo(double percentX, double percentY);
  void scrollTo(double percentX, double percentY, double seconds, bool slowsDown = true);
  Vec2 innerPosition() { return inner().position(); }  // lower left of the content in the view
  void setInnerPosition(Vec2 p);                       // moves the content at once
  void setBar(std::string_view picture);               // a thin mark of where one is
  void setSize(Size s) override;
  void update(double seconds) override;
  bool isMoving() const;  // by the finger, on its own afterwards, or by scrollTo
  bool isDragging() const { return dragging_; }
  bool takesTouch(const Touch& touch) override;
  void onExit() override;

 protected:
  void touched(Phase phase, const Touch& touch) override;
  virtual void moved() {}  // other content has come into view
  void resizeInner(Size s);
  Way way() const { return way_; }
  Node* inner_ = nullptr;

 private:
  struct Axis {  // of one direction, in pixels of the inner position
    float speed = 0;
    float finger = 0;  // where the finger would have the content; beyond the edge it follows less and less
    float last = 0;
  };
  struct Glide {
    Vec2 from, to;
    double length = 0, passed = 0;
    bool slowsDown = true;
  };
  Vec2 lowest() const;  // the content's position when its right top edge is in view
  Vec2 at(double percentX, double percentY);
  bool rolls(int axis) const;  // there is more to see that way
  void drag(Vec2 by);
  void settle(Axis& axis, float& place, float low, double seconds);
  void place(Vec2 p);
  void rest();

  Sprite* bar_ = nullptr;
  Size wanted_;  // of the content, before the view's own size counts
  Way way_;
  Axis axes_[2];
  std::optional<Glide> glide_;
  bool bounce_ = true, dragging_ = false, fresh_ = false;
};

// Items one after the other, laid out before the next drawing or the next reading of a size.
class ListView : public ScrollView {
 public:
  explicit ListView(Way way = Way::Vertical) : ScrollView(way) {}
  template <class T>
  T& append(New<T> item) {
    T& kept = inner_->addChild(std::move(item));
    items_.emplace_back(kept);
    touchLayout();
    return kept;
  }
  Node* item(size_t index);
  size_t count();
  std::optional<size_t> indexOf(const Node& inside);  // of the item that is or holds the node
  void remove(size_t index);
  void removeAll();
  void setMargin(float pixels);
  // A tap on an item, or on a widget in it: its beginning, and its end unless it became a scroll.
  void onSelect(std::function<void(size_t index, bool end)> f) { select_ = std::move(f); }
  // For long lists of equal items: only the rows in view exist. With "fill" those that left it are used
  // again.
  void setRows(size_t count, Size row, std::function<New<Node>(size_t index)> make,
               std::function<void(Node& row, size_t index)> fill = nullptr);
  void setSize(Size s) override;
  void layout() override;

 protected:
  void touched(Phase phase, const Touch& touch) override;
  void moved() override;

 private:
  friend class Widget;
  struct Rows {
    size_t count;
    Size size;
    std::function<New<Node>(size_t)> make;
    std::function<void(Node&, size_t)> fill;
    std::map<size_t, Weak<Node>> shown;
    std::vector<Weak<Node>> spare;
  };
  const Node* itemWith(const Node& inside) const;
  void itemTouched(const Node& item, Phase phase);
  void forgetRemoved();
  std::vector<Weak<Node>> items_;
  std::optional<Rows> rows_;
  Weak<const Node> pressed_;  // the item under the finger
  float margin_ = 0;
  std::function<void(size_t, bool)> select_;
};

}  // namespace engine
