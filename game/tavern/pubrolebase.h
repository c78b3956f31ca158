// Somebody in the tavern besides the player's role: he stands or strolls, says a line now and then, holds
// events, and does his job when he is touched or spoken to, which mostly opens a panel.
#pragma once
#include <memory>
#include <string>

#include "engine/figure/figure.h"
#include "game/battle/world/collisionbase.h"
#include "game/core/tables/maps.h"
#include "game/tavern/pubeventmanager.h"
#include "game/tavern/pubnpcdecision.h"
#include "game/ui/talkframe.h"

namespace game {

class PubNpcBaseTrigger;
class PubScene;

class PubRoleBase : public CollisionBaseEx, public PubHost {
 public:
  PubRoleBase(const PubNpc& data, engine::Vec2 pos);
  void init() override;
  void onEnter() override;
  void update(double seconds) override;
  engine::BodyRef onCreateBody() override;
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;
  void onContactEnd(engine::Contact&, CollisionBaseEx* other) override;
  bool hits(engine::Vec2 local) const override;

  // --- what his will asks for
  bool isRight() const { return mIsRight; }
  void setRight(bool right);
  void doStay();
  void doRun(bool right);
  void doStayAnimation2();    // once; then his will is told
  void doYap();               // his line, and his voice when she is near
  bool hearsAnother() const;  // whose words hang where his would
  bool mayBegin() const;      // a talk, or his job: no page lies over the floor
  void setActive(bool on);

  // --- his job
  virtual void doJob();
  virtual bool hasJob() const;               // a sign over his head shows it
  std::string getJobLayerName() const;       // of his panel; empty for none, or when it can't be opened now
  bool isBusy() const { return !cantouch; }  // his panel is open

  // --- the button beside her
  bool isNear() const { return isNear_; }
  bool hasToSay() const;  // an event, or his job
  void speak();

  // --- his events
  int npcId() const override { return id; }
  void onEventBegin() override { mDecision->onChatBegin(); }
  void onEventFinish() override { mDecision->onChatEnd(); }
  engine::Node& createChatFrame(PubSaying saying, PubChoice chosen) override;

  const PubNpc& data;
  const int id;
  double mXSpeed = 0, mGSpeed = 0;  // pixels in a sixtieth of a second
  int moveLR = 0, moveUD = 0;       // -1, 0, 1

 private:
  // Where he is. None when she leaves: her old floor lives on while it fades, but nothing begins there.
  PubScene* floor() const;
  void addLook();
  void addFurniture();
  void comesNear();
  void goesAway();
  void openPanel(const std::string& layer);
  void sayOn(engine::Node& panel) const;
  void placeWords();
  void play(const std::string& animation, bool loop);

  const float mWidth, mHeight, scale;
  std::string stay_, stay2_, run_;
  bool mIsRight = false, mMoving = false, mActive = true, cantouch = true, isNear_ = false;
  std::unique_ptr<PubNpcDecision> mDecision;
  engine::Node* holder_ = nullptr;  // mirrored by where he looks
  engine::Figure* figure_ = nullptr;
  engine::Weak<engine::Node> icon_;  // of his job
  engine::Weak<PubNpcBaseTrigger> triggerArea;
  engine::Weak<TalkFrame> mTalkNode;
};

// The guest from upstairs: asks onto which floor she wants.
class PubRoleGM : public PubRoleBase {
 public:
  using PubRoleBase::PubRoleBase;
  bool hasJob() const override { return true; }
  void doJob() override;
};

namespace PubNpcBuilder {
// None for who isn't there: sent away, not come by chance, on another floor, unknown.
engine::New<PubRoleBase> createPubNpc(const MapPlace& place);
}  // namespace PubNpcBuilder

}  // namespace game
