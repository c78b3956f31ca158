// The player chooses a name, once. There is no way around it but a missing network.
#pragma once
#include "engine/widget/field.h"
#include "game/ui/basedlg.h"

namespace game {

class RenameDlg : public BaseDlg {
 public:
  RenameDlg();

 private:
  void typed(engine::TextField::Event event);
  void random();
  void submit();
  void renamed(const std::string& name);
  engine::TextField* accountedit = nullptr;
};

}  // namespace game
