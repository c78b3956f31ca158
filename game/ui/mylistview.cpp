/*
 * Slides an item off to the right and looks its index up again afterwards, as the list may have
 * changed meanwhile.
 */
#include "game/ui/mylistview.h"

namespace game {
using namespace engine;

void MyListView::removeItem(size_t index) {
  Node* gone = item(index);
  if (!gone) return;
  gone->run(sequence(ease(Ease::In, moveBy(0.5, {3000, 0})), call([this](Node& node) {
                       if (const auto now = indexOf(node)) remove(*now);
                     })));
}

}  // namespace game
