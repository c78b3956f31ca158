// What the player's role wears, power by power. Each is a small struct that exists while its item is worn.
#pragma once
#include <optional>
#include <vector>

#include "engine/base/owner.h"
#include "game/battle/fighter/worn.h"

namespace game {

class CharacterBase;

struct WornPowers : Worn {
  // Around her, at each period of the buff that the item brings.
  struct Lf {
    double lfArea = 0, lfValue = 0;  // life that everybody so near loses
  };
  struct Qguo {
    double qguoArea = 0, qguoValue = 0;  // speed of those who look her in the face
  };
  struct Qcheng {
    int qchengFaceTime = 0;  // periods of it, after which they turn to stone
    double qchengStoneTime = 0;
    struct Face {
      engine::Weak<CharacterBase> enemy;
      int fTime = 0;
    };
    std::vector<Face> faces = {};
  };
  struct Yuque {
    double yuqueHurt = 0;
  };
  struct Shouhu {
    int shouhuNums = 0, shouhuMax = 0;
  };
  std::optional<Lf> lf;
  std::optional<Qguo> qguo;
  std::optional<Qcheng> qcheng;
  std::optional<Yuque> yuque;
  std::optional<Shouhu> shouhu;
};

}  // namespace game
