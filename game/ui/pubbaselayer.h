// The base of every panel that someone in the tavern opens, and of what is said there in events. Whoever
// opens it learns when it is gone, however it goes: the walking controls come back then. The back key closes
// it.
#pragma once
#include <functional>
#include <string_view>

#include "engine/scene/node.h"
#include "engine/widget/layout.h"

namespace game {

class PubBaseLayer : public engine::Node {
 public:
  // The layout's "swallowlayer" keeps touches from what lies below; a tap that reaches it closes the panel.
  explicit PubBaseLayer(std::string_view file = "");
  void onEnter() override;  // the paper unrolls, where the layout has one
  void setExitCallBack(std::function<void()> callback) { _exitCallback = std::move(callback); }
  void onExit() override;  // a subclass cleans up first and calls this last

 protected:
  engine::LayoutNode* layout = nullptr;  // none without a file
  engine::Node* contentnode = nullptr;   // never none with a file

 private:
  // The paper "pubbg" unrolls from the rod "pubstickL" to "pubstickR", then what is written on it,
  // "wrapnode", fades in. All of them lie in the layout's "contentnode".
  void unroll();

  std::function<void()> _exitCallback;
};

}  // namespace game
