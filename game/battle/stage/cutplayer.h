// Plays the steps of a cut scene (tables/cutscene.json), one after another. It never waits in vain: who isn't
// there does nothing, and who makes no way for some seconds keeps nobody waiting.
#pragma once
#include <functional>
#include <vector>

#include "engine/scene/node.h"
#include "game/core/tables/story.h"

namespace game {

class CharacterBase;
class CutScene;

class CutPlayer : public engine::Node {
 public:
  // Without an end it begins anew each time.
  CutPlayer(CutScene& scene, const std::vector<CutStep>& steps, std::function<void()> end = nullptr);
  void init() override { setUpdates(true); }
  void update(double seconds) override;

 private:
  enum class Wait { none, time, person, talk };
  void begin(const CutStep& step);
  void order(CharacterBase& who, const CutStep& step);
  void watch(double seconds);
  void goOn() { wait_ = Wait::none; }

  CutScene& scene_;
  const std::vector<CutStep>& steps_;  // of the table
  std::function<void()> end_;
  size_t next_ = 0;
  Wait wait_ = Wait::none;
  double left_ = 0;                  // of a time, or of the patience with a person
  engine::Weak<CharacterBase> who_;  // whom it waits for
  engine::Vec2 at_;                  // where he was
};

}  // namespace game
