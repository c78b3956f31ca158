// The panel of the town that one walks through: its buttons open what the town offers, and a red dot hops on
// each where something waits.
#pragma once
#include "game/ui/controlbutton.h"

namespace game {

// What the town opens for it.
struct Town {
  virtual ~Town() = default;
  virtual void addSettingLayer() {}
  virtual void addSkillLayer() {}
  virtual void addForgeLayer() {}
  virtual void addWeaponLayer() {}
  virtual void addShopLayer() {}
  virtual void addAchievementLayer() {}
  virtual void addAcvityLayer() {}
  virtual void addVSLayer() {}
  virtual void addTowerLayer() {}
  virtual void addRankLayer() {}
  virtual void addOfferLayer() {}
};

class ControlCenter : public engine::Node {
 public:
  explicit ControlCenter(engine::Weak<Town> target) : target_(std::move(target)) {}
  void init() override;
  void update(double seconds) override;

 private:
  struct Button;
  static const Button kButtons[];
  engine::Node& addMark(ControlButton& button);
  engine::Weak<Town> target_;
  struct Mark {
    engine::Node* dot;
    bool (*due)();
  };
  std::vector<Mark> marks_;
};

}  // namespace game
