// The base of every dialog: what lies behind it is dimmed, it slides in softly and fades out quickly.
//
// Its layout has a full-screen "swallowlayer", which keeps touches from what lies below, and a "contentnode"
// with everything that is seen. The back key presses the content's "btn_close"; without one the dialog stays,
// unless it says in its constructor what the key does: listenBack().
#pragma once
#include <functional>
#include <string_view>

#include "engine/widget/layout.h"
#include "engine/widget/widget.h"

namespace game {

class BaseDlg : public engine::Node {
 public:
  explicit BaseDlg(std::string_view file = "");

  void exit();  // with the closing sound

  void onEnter() override;  // a subclass that leaves this out shows at once

 protected:
  engine::ColorLayer* greyLayer = nullptr;
  engine::LayoutNode* layout = nullptr;  // none without a file
  engine::Node* contentnode = nullptr;   // never none with a file
};

}  // namespace game
