// A bar of tabs of which one is selected. A tab is a picture in two states, with or without a caption.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "engine/scene/node.h"

namespace game {

class RadioMenu : public engine::Node {
 public:
  class Tab : public engine::Sprite {
   public:
    // The pictures are prefix + "1.png" and, selected, prefix + "2.png".
    explicit Tab(std::string_view prefix);
    // With a text, on the tabs that every screen shares, or on others: plate + "-on.png", plate + "-off.png".
    Tab(std::string_view text, engine::Size size, std::string_view plate = "#tab");
    void setSelect(bool on);
    bool isSelect = false;
    std::string spritePrefix;

   private:
    engine::Label* caption_ = nullptr;
    engine::Size size_;
    std::string plate_;
  };

  RadioMenu();
  Tab& addItem(engine::New<Tab> tab);
  // Tabs with texts side by side, the first at the menu's place.
  void addTabs(const std::vector<std::string>& texts, engine::Size size = {132, 56}, float gap = 14,
               std::string_view plate = "#tab");
  Tab* getItem(int index) const;                    // from 1
  void select(int index);                           // without a sound
  int getCurIndex() const { return selectIndex_; }  // -1 before the first
  int count() const { return int(tabs_.size()); }
  void setTexture(const std::vector<std::string>& prefixes);

  std::function<void(RadioMenu&, Tab& selected, Tab& previous)> onSelectedCallback;
  std::function<void(Tab&)> onAddItemCallback;

 private:
  void choose(int index);
  void onSelected(bool sound);
  std::vector<Tab*> tabs_;
  int selectIndex_ = -1, lastSelectIndex_ = -1;
};

}  // namespace game
