/*
 * Runs a horizontal row of cards, one of them chosen, and turns taps into choosing or opening.
 * After init() has tied the board to its list, fill() wraps each item in a cell and restores the
 * choice from the store; choose() moves the glow and writes the choice back. Cards are numbered
 * from 1, while items_ counts from 0. The list's inner x is 0 with the first card leftmost and
 * falls below 0 as later ones come in.
 */
#include "game/hub/entryboard.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/system/store.h"
#include "game/core/audio.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

constexpr Size kCell{382, 400};
constexpr float kView = 3 * kCell.width;  // the list's own width

}  // namespace

void EntryBoard::init(Settings settings) {
  settings_ = std::move(settings);
  settings_.list->onSelect([this](size_t index, bool end) { onSelect(int(index) + 1, end); });
}

void EntryBoard::fill(std::vector<New<EntryItem>> items, int first) {
  settings_.list->removeAll();
  items_.clear();
  for (New<EntryItem>& item : items) {
    auto cell = Node::make<Panel>();
    cell->setSize(kCell);
    cell->setTouchable(true);
    cell->setTag(int(items_.size()) + 1);
    cell->setName("card_" + std::to_string(cell->tag()));
    item->setPosition(kCell.width / 2, kCell.height / 2);
    items_.push_back(&cell->addChild(std::move(item)));
    settings_.list->append(std::move(cell));
  }
  // Needs at least one card, since both clamps take the count as upper bound; a choice kept from a
  // longer list falls back to the last card.
  first = std::clamp(first, 1, int(items_.size()));
  chosen_ = std::clamp(int(Value(store().text(settings_.key)).integer(first)), 1, int(items_.size()));
  if (item(chosen_).isLock) chosen_ = first;  // whoever played here before had come further
  items_[size_t(chosen_ - 1)]->setSelected(true);
}

void EntryBoard::choose(int number) {
  items_[size_t(chosen_ - 1)]->setSelected(false);
  chosen_ = std::clamp(number, 1, int(items_.size()));
  items_[size_t(chosen_ - 1)]->setSelected(true);
  store().set(settings_.key, std::to_string(chosen_));
}

float EntryBoard::wayToScroll() const { return float(items_.size()) * kCell.width - kView; }

void EntryBoard::show(bool on) {
  settings_.list->setVisible(on);
  if (!on) return;
  // With 8 cards, card 4 gives 382 * (2 - 4) = -764, within -1910 to 0, so card 3 is leftmost.
  // Card 1 would give 382 and is held at 0.
  settings_.list->setInnerPosition(
      {std::clamp(kCell.width * float(2 - chosen_), std::min(-wayToScroll(), 0.f), 0.f), 0});
  settings_.list->setOpacity(0);
  settings_.list->run(fadeIn(0.15));
}

void EntryBoard::onSelect(int number, bool end) {
  if (number > int(items_.size())) return;
  EntryItem& item = *items_[size_t(number - 1)];
  if (!end) {
    if (number == chosen_) item.doRefresh();
    return;
  }
  if (item.isLock) {
    UIUtil::toastNoSound(item.lockString.empty() ? settings_.locked : item.lockString);
    audio::playSound("sound/s/5001");
    return;
  }
  audio::playSound("sound/s/1");
  if (number == chosen_) return settings_.open(number);
  choose(number);
  const float left = settings_.list->innerPosition().x + kCell.width * float(number - 1);
  if (left < -1 || left + kCell.width > kView + 1)
    scrollTo(number - 2, 0.2);  // else the next tap finds it here
}

void EntryBoard::scrollTo(int first, double seconds) {
  // The list scrolls by percent of this way: first = 2 of 8 cards gives 764 / 1910, so 40.
  const float way = wayToScroll();
  if (way > 0)
    settings_.list->scrollTo(std::clamp(kCell.width * float(first) / way * 100, 0.f, 100.f), 0, seconds);
}

void EntryBoard::turn(int pages) {
  constexpr int kPage = int(kView / kCell.width);
  scrollTo(int(std::round(-settings_.list->innerPosition().x / kCell.width)) + pages * kPage, 0.35);
}

void EntryBoard::update(double seconds) {
  constexpr float kSlow = 500, kRunsOn = 0.3f;  // pixels a second; seconds it would still go at that speed
  const float x = settings_.list->innerPosition().x;
  const float speed = (x - std::exchange(x_, x)) / std::max(float(seconds), 1e-3f);
  if (settings_.list->isDragging()) return void(isAtRest_ = false);
  if (isAtRest_ || std::abs(speed) > kSlow) return;
  // Only a drag clears this, so the scroll started here doesn't set off another. At x = -500 with
  // a speed of -400 it aims at 620 / 382, rounded to index 2.
  isAtRest_ = true;
  scrollTo(int(std::round(-(x + speed * kRunsOn) / kCell.width)), 0.35);
}

EntryBoard::More EntryBoard::fadeEdges() {
  const float moved = settings_.list->innerPosition().x;
  for (size_t i = 0; i < items_.size(); ++i) {
    const float middle = moved + kCell.width * (float(i) + 0.5f);
    // 1 while the card's middle is half a card or more inside the view, 0 at the edge; squared
    // below, so halfway in leaves a quarter of the opacity.
    const float inside = std::clamp(std::min(middle, kView - middle) / (kCell.width / 2), 0.f, 1.f);
    items_[i]->setOpacity(255 * inside * inside);
  }
  return {moved<-1, moved> 1 - wayToScroll()};
}

}  // namespace game
