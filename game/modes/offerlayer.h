// The town's notice board with three bounties: whom they are for, under which conditions, and what they pay.
#pragma once
#include <functional>
#include <vector>

#include "game/modes/modelayer.h"
#include "game/modes/poster.h"
#include "game/player/record_members.h"
#include "game/ui/countdown.h"

namespace game {

class OfferLayerItem : public Poster {
 public:
  explicit OfferLayerItem(const OfferPart::Entry& entry);
  void setSelectBack(std::function<void(OfferLayerItem&)> callback) { back_ = std::move(callback); }
  void onSelect();  // chosen, or no longer; one that is done can't be
  void cancelSelect() { setSelected(false); }

  const OfferPart::Entry cfg;
  const int tilinum;  // stamina

 private:
  std::function<void(OfferLayerItem&)> back_;
};

class OfferLayer : public ModeLayer {
 public:
  OfferLayer();

 private:
  void showCounts() override;
  void refreshItem();
  void selected(OfferLayerItem& item);
  void checkTime();
  void onRefreshClicked();
  void onForward();

  std::vector<OfferLayerItem*> cards_;
  OfferLayerItem* selectItem = nullptr;
  Countdown* countdown_ = nullptr;
};

}  // namespace game
