/*
 * Keeps a row of tabs, numbered from 1, and which one is chosen. choose only notes the new and the
 * former number; onSelected redraws the tabs and calls the listener. A touch runs choose when it
 * comes down and onSelected when it ends, while select runs both at once.
 */
#include "game/ui/radiomenu.h"

#include "game/core/audio.h"
#include "game/ui/colors.h"

namespace game {
using namespace engine;
namespace {
constexpr Color kOn = kCream, kOff = Color::hex(0xd8c08a);
}

RadioMenu::Tab::Tab(std::string_view prefix) : spritePrefix(prefix) { setSelect(false); }

RadioMenu::Tab::Tab(std::string_view text, Size size, std::string_view plate) : size_(size), plate_(plate) {
  setSelect(false);
  setSize(size);
  caption_ = &add<Label>(text, 24);
  caption_->setPosition(size.width / 2, size.height / 2 - 2);
  caption_->setColor(kOff);
}

void RadioMenu::Tab::setSelect(bool on) {
  isSelect = on;
  if (spritePrefix.empty())
    setPicture(plate_ + (on ? "-on.png" : "-off.png"));
  else
    setPicture(spritePrefix + (on ? "2.png" : "1.png"));
  // Set again with each new picture, so that a tab with a text keeps the size it was given.
  if (size_.width > 0) setSize(size_);
  if (caption_) caption_->setColor(on ? kOn : kOff);
}

// The tab under the finger is chosen when it comes down, and shown as chosen when it is lifted, wherever that
// is.
RadioMenu::RadioMenu() {
  listenTouch({.began =
                   [this](const Touch& touch) {
                     if (!isVisible()) return false;
                     // From the last to the first: where two tabs overlap, the one added later
                     // gets the touch.
                     for (int i = count(); i > 0; --i)
                       if (tabs_[size_t(i - 1)]->box().contains(toLocal(touch.point))) {
                         // The tab already chosen refuses the touch, so the listener is not called
                         // for it again.
                         if (i == selectIndex_) return false;
                         choose(i);
                         return true;
                       }
                     return false;
                   },
               .ended = [this](const Touch&) { onSelected(true); },
               .cancelled = [this](const Touch&) { onSelected(true); },
               .anywhere = true});
}

RadioMenu::Tab& RadioMenu::addItem(New<Tab> tab) {
  Tab& kept = addChild(std::move(tab));
  tabs_.push_back(&kept);
  if (onAddItemCallback) onAddItemCallback(kept);
  return kept;
}

void RadioMenu::addTabs(const std::vector<std::string>& texts, Size size, float gap, std::string_view plate) {
  float x = size.width / 2;
  for (const std::string& text : texts) {
    Tab& tab = addItem(Node::make<Tab>(text, size, plate));
    tab.setName("tab_" + std::to_string(count()));
    tab.setPosition(x, size.height / 2);
    x += size.width + gap;
  }
}

RadioMenu::Tab* RadioMenu::getItem(int index) const {
  return index >= 1 && index <= count() ? tabs_[size_t(index - 1)] : nullptr;
}

void RadioMenu::select(int index) {
  if (index == selectIndex_ || !getItem(index)) return;
  choose(index);
  onSelected(false);
}

void RadioMenu::choose(int index) {
  // At the first choice there is no former tab, so the new one stands in for it and onSelected has
  // a tab to pass as previous. Going from 2 to 3 later notes 2 and 3.
  lastSelectIndex_ = selectIndex_ < 0 ? index : selectIndex_;
  selectIndex_ = index;
}

void RadioMenu::onSelected(bool sound) {
  // If the menu was hidden while the finger was down, the choice stays noted but nothing is
  // redrawn or called.
  if (!isVisible()) return;
  Tab *previous = getItem(lastSelectIndex_), *current = getItem(selectIndex_);
  for (Tab* tab : tabs_) tab->setSelect(tab == current);  // two fingers may have pressed two
  if (sound) audio::playSound(AudioUtil::sound.at(27));
  // Called through a copy, which outlives a handler that replaces the callback or removes the
  // menu.
  if (const auto f = onSelectedCallback) f(*this, *current, *previous);
}

// Surplus prefixes or tabs are left alone. Selecting each tab as it already is loads its new
// picture.
void RadioMenu::setTexture(const std::vector<std::string>& prefixes) {
  for (size_t i = 0; i < prefixes.size() && i < tabs_.size(); ++i) {
    tabs_[i]->spritePrefix = prefixes[i];
    tabs_[i]->setSelect(tabs_[i]->isSelect);
  }
}

}  // namespace game
