// Drilling a socket: one of two stones, with the chance that it has. The stone is spent either way, and the
// dialog closes.
#pragma once
#include "game/core/itemid.h"
#include "game/ui/basedlg.h"

namespace game {

class SquareIcon;

class DlgDighole : public BaseDlg {
 public:
  struct Settings {
    ItemId id;  // the piece
    int index = 1;
    std::function<void(DlgDighole&)> callback = {};  // the socket is open
    std::optional<engine::Vec2> pos = {};
  };
  explicit DlgDighole(Settings settings);
  void onEnter() override;

  const int index;

 private:
  void choose(int stone);
  void freshUI();
  void drill();

  const Settings settings_;
  std::array<SquareIcon*, 2> stones_{};
  int chosen_ = 1;  // from 0: the better one
};

}  // namespace game
