/*
 * Shows a list of item ids as rows of cells that the list view makes and fills through two
 * callbacks. Both end in fillRow, which reads the ids by row index, so the list must be stored
 * before the rows are set. passed and comeBack turn the inner node's position into a distance from
 * the top and back, to keep the place when the contents change.
 */
#include "game/ui/knapsack.h"

#include <algorithm>
#include <cmath>

#include "game/player/bag.h"

namespace game {
using namespace engine;

Knapsack::Knapsack(Settings settings) : settings_(std::move(settings)) {
  setSize({settings_.cell * float(settings_.columns), settings_.cell * 4});
  setBar("#scroll-bar.png");
}

void Knapsack::setItems(std::vector<ItemId> ids) {
  items_ = std::move(ids);
  const auto columns = size_t(settings_.columns);
  const size_t cells = std::max(items_.size(), size_t(settings_.cells));
  // Rounded up to whole rows: 23 cells in 5 columns make (23 + 4) / 5 = 5 rows.
  setRows((cells + columns - 1) / columns, {settings_.cell * float(columns), settings_.cell},
          [this](size_t index) {
            New<Node> row = makeRow();
            fillRow(*row, index);
            return row;
          },
          [this](Node& row, size_t index) { fillRow(row, index); });
}

New<Node> Knapsack::makeRow() {
  auto row = Node::make<Node>();
  row->setSize({settings_.cell * float(settings_.columns), settings_.cell});
  for (int i = 0; i < settings_.columns; ++i) {
    IconEquipItem& icon = row->add<IconEquipItem>(settings_.icon);
    icon.setScale(settings_.scale);
    icon.setPosition(settings_.cell * (float(i) + 0.5f), settings_.cell / 2);
  }
  return row;
}

// A row may come back with another index, so every cell is set, also those past the end of the
// list. The cast needs rows that hold nothing but IconEquipItem.
void Knapsack::fillRow(Node& row, size_t index) {
  size_t at = index * size_t(settings_.columns);
  for (Node* node : row.children()) {
    auto& icon = static_cast<IconEquipItem&>(*node);
    icon.setId(at < items_.size() ? items_[at] : ItemId(PackageDataManager::ID_EMPTYSLOT));
    ++at;
    // After setId, since the owner decides by the cell's new id.
    if (settings_.shown) settings_.shown(icon);
  }
}

// With 1000 of contents in a view of 448, the inner node lies at -552 at the top, which gives 0,
// and at 0 at the bottom, which gives 552.
float Knapsack::passed() { return innerPosition().y + innerSize().height - height(); }

void Knapsack::comeBack(float passed) {
  const auto isThing = [](const ItemId& id) {
    return id != ItemId(PackageDataManager::ID_EMPTYSLOT) && id != ItemId(PackageDataManager::ID_LOCK);
  };
  // Empty and locked places at the end don't count; gaps between things do.
  size_t things = items_.size();
  while (things > 0 && !isThing(items_[things - 1])) --things;
  const float end = std::ceil(float(things) / float(settings_.columns)) * settings_.cell;
  // 30 things in 5 columns of 112 end at 672, so 700 becomes 672 - 448 = 224.
  if (passed >= end) passed = std::max(0.f, end - height());  // only empty places would be seen
  setInnerPosition({innerPosition().x, std::min(0.f, passed + height() - innerSize().height)});
}

void Knapsack::refresh() {
  inner().walk([this](Node& node) {
    if (auto* icon = dynamic_cast<IconEquipItem*>(&node)) {
      icon->refresh();
      if (settings_.shown) settings_.shown(*icon);
    }
  });
}

// Should several visible cells hold the same id, the last one walked is returned.
IconEquipItem* Knapsack::cell(const ItemId& id) {
  IconEquipItem* found = nullptr;
  inner().walk([&](Node& node) {
    auto* icon = dynamic_cast<IconEquipItem*>(&node);
    if (icon && icon->id == id && icon->isSeen()) found = icon;
  });
  return found;
}

}  // namespace game
