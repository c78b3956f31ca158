// The maps of one trial, from easy to hard, and on which days they are open. Opened with
//
//   tag           "sl_jinyan", "sl_tongqian", "sl_cailiao" or "sl_qihun"
//   on callback   it is there
#pragma once
#include "engine/widget/scroll.h"
#include "game/modes/modelayer.h"
#include "game/modes/poster.h"
#include "game/ui/screens.h"

namespace game {
struct TimeLimitMap;

class TimeLimitMapItem : public Poster {
 public:
  explicit TimeLimitMapItem(const TimeLimitMap& row);
  void freshUI();

  const TimeLimitMap& data;
  bool isLock = false;
  std::string lockTips;
};

class TimeLimitMapLayer : public ModeLayer {
 public:
  explicit TimeLimitMapLayer(const ScreenArguments& arguments);

 private:
  void choose(TimeLimitMapItem& item);
  void setGo(bool isOpen);
  void btn_go_handler();

  const std::string tag_;
  engine::ListView& list_;
  std::vector<TimeLimitMapItem*> items_;
  TimeLimitMapItem* lastItem = nullptr;
  bool isLeaving_ = false;
};

}  // namespace game
