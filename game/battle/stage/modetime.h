// The time that a battle has, where it has any. It runs while the fight runs, turns red towards its end, and
// ends the battle.
#pragma once

namespace game {

class BaseScene;

class ModeTime {
 public:
  ModeTime(BaseScene& scene, double warnAt) : scene(scene), warnAt_(warnAt) {}
  bool start(int type, double seconds);  // of the table's rows: only one type is against time
  void update(double seconds);           // in each frame of the fight
  bool isTooLate() const;                // for whoever would have to rise first
  double shareLeft() const { return total_ > 0 ? left_ / total_ : 0; }

 private:
  bool runs() const;
  BaseScene& scene;
  const double warnAt_;
  double total_ = 0, left_ = 0;
  bool runs_ = false, warned_ = false;
};

}  // namespace game
