/*
 * A tap on "swallowlayer" or the back key calls "onFinished", then removes the dialog unless the
 * handler has already done so.
 */
#include "game/ui/obtaindlg.h"

#include "game/ui/util/bind.h"

namespace game {

ObtainDlg::ObtainDlg(const ScreenArguments& arguments) : BaseDlg("ui2/ObtainLayer_01.csb") {
  const auto finish = [this, arguments] {
    const engine::Weak<ObtainDlg> self(this);
    arguments.call("onFinished");
    if (self) removeFromParent();
  };
  UIUtil::bindTouchEvent<engine::Panel>(*layout, "swallowlayer", finish);
  listenBack(finish);
}

}  // namespace game
