// The one yes-or-no question of the game: a text, perhaps a price, a button to agree and one to close. While
// the close button is hidden only an answer closes it.
//
// Most callers give no type and only what to do on "yes". Some types pay and grant by themselves.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/scene/node.h"
#include "engine/widget/widget.h"
#include "game/core/itemid.h"
#include "game/player/transaction.h"
#include "game/ui/controlbutton.h"

namespace game {

class RootScene;

class DialogSureLayer : public engine::Layer {
 public:
  struct Price {
    ItemId type = {};  // currency
    int64_t num = 0;
    ItemId id = {};  // "UNLOCK_XQ": equipment and socket
    int index = 0;
  };
  struct Settings {
    std::string content = {};
    std::function<void()> surefunc = {};  // agreed
    std::function<void()> nofunc = {};    // closed, after closefunc
    std::function<void()> closefunc = {};
    std::string suretext = "确定";
    std::string type = {};  // "CHARGE", "EXIT", "BUY_VIT" …
    std::optional<Price> message = {};
    ItemId chargetype = {};  // "CHARGE": what there is too little of
  };

  explicit DialogSureLayer(Settings settings);
  void onclose();  // as by the close button
  void onOK();
  void option(bool yes);  // closes it; without yes calls nofunc first
  void setOkButtonVisible(bool visible);
  // A second choice beside the button, which moves aside; the close button goes.
  void addSecondButton(std::string_view text, std::function<void()> f);

  void onEnter() override;
  void onExit() override;

  ControlButton *closeBtn = nullptr, *sureBtn = nullptr;
  const Settings param;

 private:
  Transaction::Outcome payForType();
  engine::Node* root_ = nullptr;
  engine::Weak<RootScene> stopped_;  // whose enemies wait for the answer
  bool closing_ = false;
};

}  // namespace game
