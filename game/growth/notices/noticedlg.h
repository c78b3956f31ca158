// The dialogs that tell what a battle or a book has brought, one after the other: see game/ui/util/lvlups.h.
// Each takes "data" and calls "callback", with which the next one comes. Only the button closes them.
#pragma once
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class NoticeDlg : public BaseDlg {
 public:
  NoticeDlg(std::string_view file, const ScreenArguments& arguments);

 protected:
  void btn_sure_handler();
  const engine::Value& data() const { return userdata_["data"]; }
  void setText(std::string_view widget, std::string_view text);
  void setPicture(std::string_view widget, std::string_view picture);
  std::string stat_;  // the first hours' step that the button counts as, without the stage

 private:
  const ScreenArguments userdata_;
};

// The grand ones: all the screen grows dark, and they grow out of its middle.
class LvlupBaseDlg : public NoticeDlg {
 public:
  LvlupBaseDlg(std::string_view file, const ScreenArguments& arguments);
  void onEnter() override;

 protected:
  void hide(std::initializer_list<std::string_view> widgets);
  void fadeInAfter(double seconds, std::string_view widget);
  // Decorations that come back to their places from the left edge.
  void slideStrips(double wait, double seconds);
};

}  // namespace game
