#include "game/shop/days/dayscreens.h"

#include "game/shop/days/signindlg.h"
#include "game/ui/screens.h"

namespace game {

void addDayScreens() { Screens::add<SignInDlg>("app.layer.SignInDlg"); }

}  // namespace game
