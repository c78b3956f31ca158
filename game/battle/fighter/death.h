// The end of a fighter: how he falls, what he leaves, and that it happens once a life.
#pragma once
#include "game/battle/fighter/skillrecord.h"

namespace game {

class Death {
 public:
  explicit Death(CharacterBase& me) : me(me) {}
  void onDead();   // on entering the state
  void destroy();  // rewards, then "event_dead" and the end; or he rises as a friend
  void dropItem();
  void doDie();
  void doRelive();
  void fellOff();  // over the death line

  bool mDie = false;

 private:
  void tellOffers() const;
  void tellKill();
  void fall();
  void reward();
  void rise();
  void leave();
  CharacterBase& me;
  bool destroyed_ = false;  // once a life
  bool fellOff_ = false;    // he is out of sight: no last flight
};

}  // namespace game
