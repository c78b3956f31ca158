// The rack beside the furnace: the bag as the forge needs it. Two tabs part what is worked on from what is
// used on it, five more narrow either. What is chosen stands in the ForgeChoice.
#pragma once
#include "game/growth/forge/forgechoice.h"
#include "game/ui/knapsack.h"
#include "game/ui/radiomenu.h"

namespace game {

class ForgeRack : public engine::Node {
 public:
  // Comes after each tap and step, with the place of the cell on the screen.
  using Changed = std::function<void(engine::Vec2 from)>;
  ForgeRack(ForgeChoice& choice, Changed changed);
  void init() override;
  void onEnter() override;

  void turn();                                // another page
  void sync();                                // the choice has changed elsewhere
  void offer();                               // the same, and all that can be used now is to be seen
  void refresh();                             // the bag has
  void tap(const ItemId& id);                 // as the player would
  engine::Vec2 getItemPos(const ItemId& id);  // (1000, 550) for what isn't in view
  void setListviewBounce(bool on) { list_->setBounce(on); }

 private:
  void fill();
  void showRoom();  // cells of the bag in use, and all
  void mark(IconEquipItem& cell);
  void step(IconEquipItem& cell, int64_t delta);
  bool countsUnits() const;

  ForgeChoice& choice_;
  Changed changed_;
  RadioMenu *sides_ = nullptr, *categories_ = nullptr;
  Knapsack* list_ = nullptr;
  engine::Label *room_ = nullptr, *none_ = nullptr;
  int page_ = 0, side_ = 0;
  ItemId stepped_;  // only this cell has its plus and minus
};

}  // namespace game
