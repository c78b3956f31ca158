// The player's figure outside battle: it stands and breathes in what is worn now, and may think aloud from
// time to time.
#pragma once
#include <string>

#include "engine/figure/figure.h"
#include "engine/scene/node.h"
#include "game/core/itemid.h"
#include "game/player/store.h"

namespace game {

class TalkFrame;
struct Outfit;

class RoleFigure : public engine::Node {
 public:
  explicit RoleFigure(bool facesRight, float size = 1) : size_(size), faceDirection_(facesRight) {}
  void init() override;

  // Dresses it anew in what the record says, which may be another player's.
  void changeShow(const SaveRecord& owner = GameDataMgr::record());
  void wear(const Outfit& outfit);  // to see how it would suit her
  void playAnimation(std::string_view name, bool loop);
  void addAnimation(std::string_view name, bool loop, double delay = 0);
  void talk();       // one line now, the next one some seconds after it
  void freeHands();  // for something other than her weapon
  engine::Figure& body() { return *mAni; }
  std::string anistay = "daiji";
  bool isCrowded = false;  // what lies behind her back would hide a spear's head: she holds it before her

 private:
  engine::Node* holder_ = nullptr;  // mirrored as a whole
  engine::Figure *mAni = nullptr, *mEftAni = nullptr;
  engine::Weak<TalkFrame> nodeTalk_;
  std::string skeleton_, effects_;
  float size_;  // of the figure, not of its words
  bool faceDirection_;
};

namespace UIUtil {
RoleFigure& showRole(engine::Node& target, engine::Vec2 at, bool facesRight, bool talks = false,
                     float size = 1);
}

}  // namespace game
