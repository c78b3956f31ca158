#include "game/ui/uiscreens.h"

#include "game/ui/screens.h"
#include "game/ui/settingdlg.h"

namespace game {

void addUiScreens() { Screens::add<SettingDlg>("app.layer.SettingDlg"); }

}  // namespace game
