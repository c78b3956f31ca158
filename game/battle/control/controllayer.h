// The controls of a fight and of the tavern: stick, buttons, keys; and the head-up display over them. Every
// touch and key becomes one call of the listener that the scene installs.
#pragma once
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>

#include "game/battle/control/rocker.h"
#include "game/battle/fighter/hud.h"
#include "game/ui/controlbutton.h"
#include "game/ui/moneyinfo.h"

namespace game {

class RoleInfo;
class BossInfo;
class HpItem;

class ControlLayer : public engine::Layer, public Hud {
 public:
  ControlLayer(int main, int sub);
  void init() override;

  // Pressed or released, the code (a TouchEvent), a skill's id. What it answers goes back to the button.
  using Listener = std::function<bool(bool pressed, int code, int skill)>;
  void setClickListener(Listener listener) { listener_ = std::move(listener); }

  // --- off and on. Each reason holds by itself; what nobody holds is on.
  void hide(std::string_view reason);  // slides away
  void show(std::string_view reason);
  void disable(std::string_view reason);
  void enable(std::string_view reason);
  void setEnabled(bool on) override;  // the reason "fight"
  void disableMove();
  void enableMove();
  void invisibleAll();  // for good: cut scenes, the first stage
  void releaseAll() override;
  void reset();  // cool-downs
  void needHideAoyi();
  void checkSkillUnlock();

  // --- the head-up display; see hud.h for what fighters tell
  engine::Node* layer() override { return this; }
  void initBossUIView(CharacterBase& boss, const Enemy& data) override;
  void updateBossHpView(CharacterBase& boss, double change) override;
  void setBossHpBarNormal(bool on) override;
  void removeBossHpView(CharacterBase& boss) override;
  void initFriendHpView(CharacterBase& partner, std::string_view enemy) override;
  void updateFriendHpView(CharacterBase& partner, double change) override;
  void changeHp(double change) override;
  void changeMp() override;
  void setCurHP(double life) override;
  void setSkillEnable(int slot, bool on) override;
  void hpButtonTips(bool on) override;
  void showMoneyFrame() override;
  void showSkillName(int skill) override;
  void showVictoryTime(double seconds) override;
  bool hasClickOver() const override { return hasClickOver_; }

  // Of a story's stage: goal and two conditions; then calls back.
  void addWinCondition(std::function<void()> settled);
  void refreshWinCondition(int which, bool holds);  // 1, 2
  void addTimeCount();
  void refreshCount(double seconds);

  // --- the tavern's own
  void onPubScene();
  void showPubRoleIcon(std::function<void()> talk);
  void hidePubRoleIcon();

  void addLifeGas(double quantity);
  double lifegas = 0;            // the ultimate's gauge, to 100
  std::function<void()> onAoyi;  // the ultimate was released
  std::function<void()> onPause;
  std::function<void()> onFlyword;
  std::function<void()> onSkip;  // the countdown of a victory

 private:
  Listener listener_;
  bool hasClickOver_ = false;
  int main_, sub_;
};

}  // namespace game
