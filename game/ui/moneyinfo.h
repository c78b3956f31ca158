// The two counters of copper and premium money; a tap leads to the shop's page where there is more of it.
// They follow "UPDATE_CURRENCY".
#pragma once
#include "engine/widget/widget.h"
#include "game/ui/controlbutton.h"

namespace game {

class MoneyInfo : public engine::Node {
 public:
  MoneyInfo() : MoneyInfo("ui2/moneyInfo_vk2.csb") {}
  void setCoinNum(bool dotroll = false);  // true: at once, instead of counting there
  void setMoneyNum(bool dotroll = false);
  void updateCoinAndMoney(bool dotroll = false);
  void updateUI() { updateCoinAndMoney(); }
  void onEnter() override;

 protected:
  // Sums of more digits are written smaller.
  explicit MoneyInfo(std::string_view file, float digits = 9);
  virtual bool countsForAchievements() const { return true; }
  engine::Node* layout_ = nullptr;

 private:
  const float digits_;
  engine::Text *coinNum_ = nullptr, *moneyNum_ = nullptr;
};

// In battle: slides in from the left when money is picked up, and away again.
class MoneyInfo2 : public MoneyInfo {
 public:
  MoneyInfo2();
  void show();
  void hide();
  bool isShow = true;

 protected:
  bool countsForAchievements() const override { return false; }

 private:
  void slide(float x, bool out);
  engine::Button* toggle_ = nullptr;
};

}  // namespace game
