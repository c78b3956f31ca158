// Stops the fight, darkens it, and gives the player a moment for one swipe. Its owner hears how it went.
// It may not lie in a layer that a pause stops: its time runs on it.
#pragma once
#include "engine/draw/sprite.h"

namespace game {

struct QTEOwner {
  virtual ~QTEOwner() = default;
  virtual void qteSuccess() {}
  virtual void qteFail() {}
};

class QTE : public engine::Layer {
 public:
  explicit QTE(engine::Weak<QTEOwner> owner) : role(std::move(owner)) {}
  void init() override;
  void activeQTE(double seconds = 1.5);
  void unActiveQTE(bool result);
  static bool isSuccess(float distance) { return distance > 100; }

 private:
  engine::Weak<QTEOwner> role;
  engine::ColorLayer* bg = nullptr;
  engine::Running act;  // the time that runs out
  bool active = false;
};

}  // namespace game
