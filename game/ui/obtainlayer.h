// Tells what was just given: prizes, a weapon, clothes, a skill, an achievement, or the rank in the
// tournament. It only shows; who opens it has granted everything. "app.layer.ObtainLayer" takes
//
//   type   one of the kinds below
//   data   a list of {id, num}; an id; for the tournament {rank, rewards}
//   bright true: what lies behind it is part of the picture
//   on     "callback" (of the tournament), "onFinished", "sureCallback": when it closes, in this order
#pragma once
#include "engine/draw/label.h"
#include "engine/widget/widget.h"
#include "game/core/reward.h"
#include "game/ui/screens.h"

namespace game {

class ObtainLayer : public engine::Layer {
 public:
  enum Kind {
    DLG_TYPE_WEAPON = 1,
    DLG_TYPE_ACHIEVE = 2,
    DLG_TYPE_SHOP = 3,
    DLG_TYPE_CLOTHES = 4,
    DLG_TYPE_SKILL = 5,
    DLG_TYPE_JJC = 6,
  };
  static constexpr size_t kMost = 8;  // of a list, equipment and souls first; the rest is not shown

  explicit ObtainLayer(const ScreenArguments& arguments);
  void onEnter() override;

  // Where n things stand round the middle: the first of an odd row is the one in the middle.
  static std::vector<engine::Vec2> places(size_t count, engine::Vec2 middle);

 private:
  void showRewards(Rewards rewards);
  void showWeapon(const ItemId& id);
  void showAchievement(const std::string& id);
  void showClothes(const ItemId& id);
  void showSkill(const std::string& id);
  void showRank(const engine::Value& result);
  void addGlow(float above);  // turns behind what was won
  engine::Label& addText(const std::string& text, engine::Vec2 at, float size);
  void btn_sure_handler();

  ScreenArguments arguments_;
  engine::Node *panel_ = nullptr, *content_ = nullptr;
  engine::Text* title_ = nullptr;
  std::vector<engine::Node*> flying_;  // come out of the middle one after the other
  bool closing_ = false;
};

}  // namespace game
