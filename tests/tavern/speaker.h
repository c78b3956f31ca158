// Somebody who holds the tavern's events without a picture of himself.
#pragma once
#include "game/core/tables/cfg_mgr.h"
#include "game/tavern/pubeventmanager.h"

namespace game {

class Speaker : public engine::Node, public PubHost {
 public:
  explicit Speaker(int id) : id(id) {}
  int npcId() const override { return id; }
  void onEventBegin() override { ++begun; }
  void onEventFinish() override { ++finished; }
  engine::Node& createChatFrame(PubSaying what, PubChoice then) override {
    said.push_back(what.content);
    event = what.id;
    chosen = std::move(then);
    return add<engine::Node>();
  }
  // Takes the n-th answer; 0 taps on.
  void answer(size_t n) {
    const PubEventOptions* row = CfgMgr::getPubEventDescInfo().find(event);
    choose(n ? &row->options.at(n - 1) : nullptr);
  }
  void choose(const PubEventResult* result) {
    const PubChoice then = chosen;  // it brings the next one
    then(result);
  }
  const int id;
  int begun = 0, finished = 0;
  std::string event;
  Texts said;
  PubChoice chosen;
};

}  // namespace game
