// What the player has chosen in the forge: the page she works at, the piece on the fire, and what she wants
// to use on it. The rack and the pages both read it and keep no choice of their own.
//
// Whatever may be refused answers with the reason, and with nothing when it was done.
#pragma once
#include <string>
#include <vector>

#include "game/player/baglist.h"
#include "game/player/forgework.h"

namespace game {

class ForgeChoice {
 public:
  enum Page { kStrengthen = 1, kAdvance, kGems, kSouls, kCombine };
  enum Side { kPieces = 1, kUsed };  // of the rack: what is worked on, and what is used on it

  void turnTo(int page);  // forgets all that was chosen
  int page() const { return page_; }

  std::string show(int side);
  int side() const { return side_; }
  std::vector<ItemId> listed(int category = BagList::kAll) const;

  std::string tap(const ItemId& id);
  const ItemId& piece() const { return piece_; }    // none: empty
  const ItemId& picked() const { return picked_; }  // the gem or soul to be set
  void drop() { picked_ = {}; }

  // Material is counted by units: the same id several times for several of a stack.
  const std::vector<ItemId>& units() const { return units_; }
  int64_t unitsOf(const ItemId& id) const;
  std::string step(const ItemId& id, int64_t delta);
  std::string addNext();  // one more of the best strengthening stone
  std::string fillUp();   // the older forge: five at once, the cheapest first
  void setMostUnits(int most) { most_ = most; }

  std::string chooseSocket(int socket);
  std::string chooseSlot();
  int socket() const { return socket_; }  // from 1; 0 none
  bool isSlotChosen() const { return slot_; }

  Forge::Growth growth() const { return Forge::growth(piece_, units_); }
  // A deed is done: what was used for it is forgotten. After combining the gem, too.
  void refresh(bool forgetPiece = false);
  void forgetGone();  // the bag has changed: only what is no longer there is forgotten

 private:
  bool fits(const ItemId& id) const;  // the kind of thing that is listed now
  std::string whyNotPiece(const ItemId& id) const;
  std::string whyNotUnit(const ItemId& id) const;
  std::vector<ItemId> stones() const;
  void setPiece(const ItemId& id);

  int page_ = kStrengthen, side_ = kPieces;
  ItemId piece_, picked_;
  std::vector<ItemId> units_;
  int socket_ = 0;
  int most_ = 0;  // 0: no limit
  bool slot_ = false;
};

}  // namespace game
