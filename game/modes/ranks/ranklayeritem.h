// A row of a ranking: a player's place, name and value; whoever is chosen can be looked at, and one a day
// liked.
#pragma once
#include <functional>
#include <string>

#include "engine/base/value.h"
#include "engine/widget/widget.h"

namespace game {

struct RankEntry {
  int64_t id = 0;  // the place; 0 without one
  std::string uuid, name;
  double num = 0;

  static RankEntry read(const engine::Value& entry);  // as the service tells it
};

class RankLayerItem : public engine::Node {
 public:
  struct Settings {
    int type = 1;  // the ranking, from 1
    RankEntry data;
    bool isSelf = false;
    std::function<void(RankLayerItem&)> callback;  // to look at him
  };
  explicit RankLayerItem(Settings settings);

  void refreshState();  // who may be liked
  void setSelected(bool on);
  const Settings cfg;

 private:
  engine::Button &see_, &like_;
};

}  // namespace game
