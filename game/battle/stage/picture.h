// What happens to the view of a field: it shakes, slows down, looks closely at a fall, goes dark.
#pragma once
#include <string_view>

#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"
#include "engine/scene/node.h"

namespace game {

class FieldScene;

class Picture {
 public:
  explicit Picture(FieldScene& scene) : scene(scene) {}

  void shakeScene(double seconds = 0.1, float range = 10);
  void stopShakeScene();

  // The world and all fighters; 0 stands still. The whole game's time goes slower with scaleGameTimeEx, whose
  // seconds are slowed too.
  void slowAct(double rate, double seconds);
  void stopSlowAct() { mSlowActTime = mSlowActRate = 0; }
  double worldTime(double seconds);  // of this frame
  void scaleGameTimeEx(double scale, double seconds);
  void focusViewWidthScaleGap(engine::Node& fallen);

  // The field alone remains, dark, without its people: for the ultimate.
  void addBlackMask();
  void removeBlackMask();
  void showHidden(bool on);  // what hides from the ultimate, and stands still meanwhile

  void addBlindEffct();  // all that she sees is a window round her
  void removeBlindEffct();
  void playSkillAni(std::string_view animation, bool loop);
  void addSkillAni(std::string_view animation, bool loop);

  void update();  // each frame
  void reset();   // at the end of the scene

 private:
  engine::Node& layer() const;
  FieldScene& scene;
  engine::Running shake_, scaled_;
  double mSlowActTime = 0, mSlowActRate = 0;
  bool isFocusing_ = false;
  engine::Weak<engine::ColorLayer> blackMask;
  engine::Weak<engine::Node> blindMask, blindLit;
  engine::Weak<engine::Figure> mSkillAnis[2];  // behind and before the fighters
};

}  // namespace game
