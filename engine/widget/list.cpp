/*
 * Lays items out along a scrolling view, in one of two modes. Appended items are placed by their
 * own sizes in layout(); with setRows() that only reserves the full length, and moved() makes,
 * reuses or drops equal rows as the content scrolls. Items are held weakly and may vanish from
 * outside, so the list is purged before its indexes are used. A touch is tied to an item when it
 * begins and let go once it turns into a scroll.
 */
#include <algorithm>
#include <cmath>

#include "engine/widget/scroll.h"

namespace engine {
namespace {

// Puts the node's box there, whatever its anchor, scale and turn.
void put(Node& node, Vec2 lowerLeft) {
  const Rect box = node.box();
  node.setPosition(node.position() + (lowerLeft - Vec2{box.x, box.y}));
}

bool holdsPressed(Node& item) {
  bool found = false;
  item.walk([&](Node& node) {
    const auto* widget = dynamic_cast<Widget*>(&node);
    found = found || (widget && widget->isPressed());
  });
  return found;
}

}  // namespace

void ListView::forgetRemoved() {
  // An item moved to another parent is still alive, so the parent is checked too.
  std::erase_if(items_, [this](const Weak<Node>& item) { return !item || item->parent() != inner_; });
}

size_t ListView::count() {
  if (rows_) return rows_->count;
  forgetRemoved();
  return items_.size();
}

// With rows, an index out of view gives null even when it is below count().
Node* ListView::item(size_t index) {
  measure();
  if (rows_) {
    const auto found = rows_->shown.find(index);
    return found == rows_->shown.end() ? nullptr : found->second.get();
  }
  forgetRemoved();
  return index < items_.size() ? items_[index].get() : nullptr;
}

const Node* ListView::itemWith(const Node& inside) const {
  // Climbs to the direct child of inner_; a node outside the content runs past the root and gives
  // null.
  const Node* node = &inside;
  while (node && node->parent() != inner_) node = node->parent();
  return node;
}

std::optional<size_t> ListView::indexOf(const Node& inside) {
  const Node* node = itemWith(inside);
  if (!node) return std::nullopt;
  if (rows_) {
    for (const auto& [index, row] : rows_->shown)
      if (row.get() == node) return index;
    return std::nullopt;
  }
  forgetRemoved();
  for (size_t i = 0; i < items_.size(); ++i)
    if (items_[i].get() == node) return i;
  return std::nullopt;
}

void ListView::remove(size_t index) {
  forgetRemoved();
  if (index >= items_.size()) return;
  items_[index]->removeFromParent();
  touchLayout();
}

void ListView::removeAll() {
  rows_.reset();
  items_.clear();
  inner_->removeChildren();
  touchLayout();
}

void ListView::setMargin(float pixels) {
  margin_ = pixels;
  touchLayout();
}

void ListView::setSize(Size s) {
  ScrollView::setSize(s);
  touchLayout();
}

void ListView::layout() {
  const bool upright = way() != Way::Horizontal;
  const auto length = [&](Size s) { return upright ? s.height : s.width; };
  if (rows_) {
    // The margin stands only between rows: 10 rows of 40 with a margin of 5 make 10 * 45 - 5 =
    // 445.
    const float all = rows_->count ? float(rows_->count) * (length(rows_->size) + margin_) - margin_ : 0;
    resizeInner(upright ? Size{size_.width, all} : Size{all, size_.height});
    return;
  }
  forgetRemoved();
  // Starting one margin short cancels the one added after the last item.
  float all = items_.empty() ? 0 : -margin_;
  for (const auto& item : items_) {
    const Rect box = item->box();
    all += length({box.width, box.height}) + margin_;
  }
  resizeInner(upright ? Size{size_.width, all} : Size{all, size_.height});
  // y grows upwards, so a vertical list is filled from the top edge down.
  float at = upright ? inner_->height() : 0;
  for (const auto& item : items_) {
    const Rect box = item->box();
    if (upright) {
      put(*item, {0, at - box.height});
      at -= box.height + margin_;
    } else {
      put(*item, {at, (inner_->height() - box.height) / 2});
      at += box.width + margin_;
    }
  }
}

void ListView::setRows(size_t count, Size row, std::function<New<Node>(size_t)> make,
                       std::function<void(Node&, size_t)> fill) {
  removeAll();
  rows_ = Rows{count, row, std::move(make), std::move(fill), {}, {}};
  measure();
}

void ListView::moved() {
  if (!rows_ || !rows_->count) return;
  Rows& rows = *rows_;
  const bool upright = way() != Way::Horizontal;
  // At least 1, because row() divides by it.
  const float step = std::max(1.f, (upright ? rows.size.height : rows.size.width) + margin_);
  // Pixels of content already scrolled past. Content 1000 high at y -500 in a view of 400 gives
  // 100; with a step of 50, rows 2 to 10 are then kept.
  const float passed = upright ? inner_->y() + inner_->height() - size_.height : -inner_->x();
  const float view = upright ? size_.height : size_.width;
  const auto row = [&](float at) {
    // Clamped before the cast, since beyond the edge the quotient can be negative or past the last
    // row.
    return size_t(std::clamp(std::floor(at / step), 0.f, float(rows.count - 1)));
  };
  const size_t first = row(passed), last = row(passed + view);

  for (auto i = rows.shown.begin(); i != rows.shown.end();) {
    // A row destroyed elsewhere leaves an empty reference; it is dropped here and made anew below
    // if it is in view.
    if (i->second && i->first >= first && i->first <= last) {
      ++i;
      continue;
    }
    if (Node* gone = i->second.get()) {
      // Without fill a row cannot be given another index, so it is removed instead of kept hidden.
      if (rows.fill)
        gone->setVisible(false), rows.spare.emplace_back(gone);
      else
        gone->removeFromParent();
    }
    i = rows.shown.erase(i);
  }
  for (size_t i = first; i <= last; ++i) {
    if (rows.shown.count(i)) continue;
    Node* node = nullptr;
    while (!node && !rows.spare.empty()) node = rows.spare.back().get(), rows.spare.pop_back();
    if (node) {
      node->setVisible(true);
      rows.fill(*node, i);
    } else {
      // fill is not called for a new row: make has to deliver it complete for this index. If it
      // gives nothing, the index stays unrecorded and is asked for again at the next move.
      auto made = rows.make(i);
      if (!made) continue;
      node = &inner_->addChild(std::move(made));
    }
    const Rect box = node->box();
    put(*node, upright ? Vec2{0, inner_->height() - float(i) * step - box.height}
                       : Vec2{float(i) * step, (inner_->height() - box.height) / 2});
    rows.shown.emplace(i, *node);
  }
}

// --- selecting ---

// A touch that no widget of an item has: those tell of themselves, also when they let it through.
void ListView::touched(Phase phase, const Touch& touch) {
  if (phase == Phase::Began) {
    pressed_.reset();
    const bool stops = takesTouch(touch);  // the rolling content: that is no tap
    for (Node* node : inner_->children())
      if (!stops && node->isVisible() && node->hits(node->toLocal(touch.point)) && !holdsPressed(*node))
        pressed_ = node;
  }
  // Must come before ScrollView::touched, which ends the drag on release: afterwards a finished
  // scroll would pass for a tap.
  if (isDragging() || (pressed_ && !pressed_->hits(pressed_->toLocal(touch.point)))) pressed_.reset();
  ScrollView::touched(phase, touch);
  if (pressed_) itemTouched(*pressed_, phase);
}

// The list may have changed since the touch began: the item's number is looked up anew.
void ListView::itemTouched(const Node& item, Phase phase) {
  if (phase != Phase::Began && phase != Phase::Ended) return;
  const auto index = indexOf(item);
  // A copy, so that the handler can replace select_ while it runs.
  const auto select = select_;
  if (index && select) select(*index, phase == Phase::Ended);
}

}  // namespace engine
