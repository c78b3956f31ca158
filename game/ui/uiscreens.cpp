#include "game/ui/uiscreens.h"

#include "engine/draw/texture.h"
#include "engine/widget/layout.h"
#include "game/ui/matresultdlg.h"
#include "game/ui/obtainlayer.h"
#include "game/ui/screens.h"
#include "game/ui/showuserinfodlg.h"

namespace game {

void loadKit() {
  engine::dropLayouts();
  engine::pictures().dropUnused();
  for (const char* sheet : {"ui/kit.plist", "ui/menu.plist", "ui/goods.plist"}) {
    engine::pictures().dropSheet(sheet);
    engine::pictures().loadSheet(sheet);
  }
}

void addUiScreens() {
  Screens::add<ObtainLayer>("app.layer.ObtainLayer");
  Screens::add<MatResultDlg>("app.layer.MatResultDlg");
  Screens::add<ShowUserInfoDlg>("app.layer.ShowUserInfoDlg");
}

}  // namespace game
