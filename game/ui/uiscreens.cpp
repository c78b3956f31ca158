/*
 * Registers the dialogs and places of the interface under fixed names, by which Screens opens
 * them, and loads the common sheets of pictures. loadKit lets go of kept layouts and unused
 * pictures before it takes up the three sheets again.
 */
#include "game/ui/uiscreens.h"

#include "engine/draw/texture.h"
#include "engine/widget/layout.h"
#include "game/ui/explanation.h"
#include "game/ui/lesson.h"
#include "game/ui/matresultdlg.h"
#include "game/ui/obtaindlg.h"
#include "game/ui/obtainlayer.h"
#include "game/ui/screens.h"
#include "game/ui/showuserinfodlg.h"
#include "game/ui/util/share.h"
#include "game/ui/util/web.h"

namespace game {

void loadKit() {
  engine::dropLayouts();
  engine::pictures().dropUnused();
  for (const char* sheet : {"ui/kit.plist", "ui/menu.plist", "ui/goods.plist"}) {
    // Dropped first, so that the load does not meet the old sheet under the same name.
    engine::pictures().dropSheet(sheet);
    engine::pictures().loadSheet(sheet);
  }
}

void addUiScreens() {
  Screens::add<Guide>("app.layer.Guide");
  Screens::add<GuiderLayer>("app.layer.GuideLayer");
  Screens::add<ObtainLayer>("app.layer.ObtainLayer");
  Screens::add<MatResultDlg>("app.layer.MatResultDlg");
  Screens::add<ObtainDlg>("app.layer.ObtainDlg");
  Screens::add<ShowUserInfoDlg>("app.layer.ShowUserInfoDlg");
  const std::pair<const char*, void (*)()> places[] = {{"showReader", UIUtil::showReader},
                                                       {"showComic", UIUtil::showComic},
                                                       {"showMusic", UIUtil::showMusic},
                                                       {"shareToSocial", UIUtil::shareToSocial}};
  // The pointer go is copied into the function, because the array ends with this call while the
  // place stays registered. These places ignore their arguments.
  for (const auto& [name, go] : places) Screens::addPlace(name, [go = go](const ScreenArguments&) { go(); });
}

}  // namespace game
