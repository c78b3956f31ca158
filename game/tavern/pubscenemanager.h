// The way through the tavern's three floors, each a scene of its own: in, up, down and out. One change at a
// time, and only to a floor that there is.
#pragma once
#include "game/player/pubconstant.h"

namespace game::PubSceneManager {

void enterPub();                  // on the first floor, through the loading screen
void exitPub();                   // to the hub
void changeFloor(int enterType);  // PUB_TRIGGER_ID_NEXTFLOOR, PUB_TRIGGER_ID_PREFLOOR
void changeFloorDirect(int floor);

bool isInPub();
int floor();
int lastFloor();   // before the last change; 0 when she has just come in
bool hasTurned();  // she goes to the other side than as she left the last floor
bool isLoadGM();   // the floor has the guest whom each visit meets on another one, or on none

}  // namespace game::PubSceneManager
