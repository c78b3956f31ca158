// The controls of a fight and of the tavern: stick, buttons, keys; and the head-up display over them. Every
// touch and key becomes one call of the listener that the scene installs.
//
// controllayer.cpp has the controls, controlhud.cpp the display.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "game/battle/control/aoyibutton.h"
#include "game/battle/control/rocker.h"
#include "game/battle/fighter/character.h"
#include "game/battle/fighter/hud.h"
#include "game/battle/world/reasons.h"
#include "game/ui/moneyinfo.h"

namespace game {

class BossInfo;
class HpItem;
class RoleInfo;
class WinConditions;

class ControlLayer : public engine::Layer, public Hud {
 public:
  ControlLayer(int main, int sub);
  void init() override;

  // Pressed or released, the code (a TouchEvent), a skill's id. What it answers goes back to the button: a
  // skill cools down only when it was cast.
  using Listener = std::function<bool(bool pressed, int code, int skill)>;
  void setClickListener(Listener listener) { listener_ = std::move(listener); }

  // --- off and on. Each reason holds by itself; what nobody holds is on. Whatever is held down is let go
  // first; keys that are still down then count anew, and so does a finger on the stick.
  void hide(std::string_view reason);  // slides away
  void show(std::string_view reason);
  void disable(std::string_view reason);
  void enable(std::string_view reason);
  void setEnabled(bool on) override { on ? enable("fight") : disable("fight"); }
  void disableMove();  // stick and keys alone
  void enableMove();
  void releaseAll() override;
  void resetCooling();  // skills and food are ready

  // --- single controls, whatever else hides them
  enum Control { kStick, kAttack, kJump, kSkill1, kSkill2, kSkill3, kAoyi, kFood, kPause, kFlyword, kRole };
  void setShown(Control which, bool on);  // comes with a flash
  void invisibleAll();                    // cut scenes, the first stage
  void needHideAoyi() { setShown(kAoyi, false); }
  void checkSkillUnlock();

  void addLifeGas(double quantity);
  double lifegas = 0;               // the ultimate's gauge, to 100
  std::function<void()> onAoyi;     // the ultimate was released
  std::function<void()> onPause;    // the pause button
  std::function<void()> onFlyword;  // to write what flies over other players' screens
  std::function<void()> onSkip;     // the countdown of a victory

  // --- the head-up display; see hud.h for what fighters tell
  engine::Node* layer() override { return this; }
  engine::Node& course() { return *course_; }  // what is there slides away with the controls
  void initBossUIView(CharacterBase& boss, const Enemy& data) override;
  void updateBossHpView(CharacterBase& boss, double change) override;
  void setBossHpBarNormal(bool on) override;
  void removeBossHpView(CharacterBase& boss) override;
  void initFriendHpView(CharacterBase& partner, std::string_view enemy) override;
  void updateFriendHpView(CharacterBase& partner, double change) override;
  void changeHp(double change) override;
  void changeMp() override;
  void setCurHP(double life) override;
  void reset() override;  // life and magic are full
  void setSkillEnable(int slot, bool on) override;
  void hpButtonTips(bool on) override;
  engine::Node* showMoneyFrame() override { return moneyFrame->show(), moneyFrame->parent(); }
  void showSkillName(int skill) override;
  void showVictoryTime(double seconds) override;
  bool hasClickOver() const override { return hasClickOver_; }

  // Of a story's stage: goal and two conditions; then calls back.
  void addWinCondition(std::function<void()> settled);
  void refreshWinCondition(int which, bool holds);  // 1, 2
  void setGoal(std::string_view text);              // another one, while play goes on
  void addTimeCount();
  void refreshCount(double seconds);
  void warnCount();                         // little is left
  void addTally(std::string_view picture);  // counts what was won; the time makes room for it
  void refreshTally(int count);

  // --- the tavern's own: one button, which lights up beside someone who can speak
  void onPubScene();
  void showPubRoleIcon(std::function<void()> talk);
  void hidePubRoleIcon();

  MoneyInfo2* moneyFrame = nullptr;

 private:
  struct Skill {
    ControlButton* button = nullptr;
    std::string id;
  };
  // Where something stands, and where to it slides.
  struct Slider {
    engine::Weak<engine::Node> node;
    engine::Vec2 home, away;
    bool fades;
    bool through = false;
  };
  template <class T>
  struct View {
    engine::Weak<CharacterBase> of;
    T* view;
  };
  template <class T>
  static T* viewOf(const std::vector<View<T>>& views, const CharacterBase& fighter);

  bool send(bool pressed, int code, int skill = 0);
  void place(engine::Node& node, engine::Vec2 home, engine::Vec2 away, bool fades = true);
  void slide(bool out);
  void giveSight();  // of her and of what is said, through the buttons that lie over it
  void close();
  void openIfFree();
  void addSkill(int slot);
  void addFood();
  void addAoyi();
  void addHud();
  void addKeys();
  void keyPressed(const std::string& key);
  void keyReleased(const std::string& key);
  void pressHeld(bool attack);
  void point(engine::Vec2 stick);
  bool eat();
  void pressAoyi();
  void releaseAoyi();
  engine::Node& node(Control which) const;
  bool isBossShown() const;
  void showBoss(BossInfo* view);
  void showFriend(HpItem* view);
  engine::Vec2 conditionsAt() const;
  void placeConditions();

  Listener listener_;
  const int main_, sub_;
  Reasons hidden_, off_;
  bool open_ = true;  // the gate of all buttons
  bool move_ = true;
  std::vector<Slider> sliders_;

  CRocker* rocker = nullptr;
  ControlButton *attackBtn = nullptr, *jumpBtn = nullptr, *xuebao = nullptr, *stopBtn = nullptr,
                *flywordBtn = nullptr;
  Skill skills_[3];
  AoyiButton* aoyiBtn = nullptr;
  engine::Weak<ControlButton> pubNpcBtn;

  RoleInfo* roleHpView = nullptr;
  engine::Node *bosses_ = nullptr, *friends_ = nullptr;
  engine::Node* course_ = nullptr;  // conditions, time, countdown: they stand still while they are hidden
  std::vector<View<BossInfo>> bossHpViews;
  std::vector<View<HpItem>> friendHpViews;
  BossInfo* bossUIView = nullptr;
  double bossStruck_ = 0;  // when whom it shows was struck last
  HpItem* mFriendHpView = nullptr;
  WinConditions* win_cond = nullptr;
  engine::Weak<engine::Label> timeCount, tally_;
  bool won_ = false, hasClickOver_ = false;
};

}  // namespace game
