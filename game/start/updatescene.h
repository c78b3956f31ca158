// The title page. A tap anywhere logs in: with the account of last time, else after a choice.
#pragma once
#include <string>
#include <vector>

#include "engine/figure/figure.h"
#include "game/online/login.h"
#include "game/ui/rootscene.h"

namespace game {

class UpdateScene : public RootScene {
 public:
  UpdateScene();
  void init() override;
  void onEnter() override;
  void startMusic() override;
  void update(double seconds) override;
  void updateTire() override {}  // nobody has logged in
  void close() override;

 private:
  void addLife();
  void addCorner();
  void showStart(bool on);

  void touched();
  void choose();
  void loginBy(const std::string& mode);  // "QQ", "WX" and channels: their platform says who it is
  std::function<void(const std::string& account)> answered(const std::string& mode);
  void enter(const nf::Account& account);
  void onLogin(LoginEnd end);
  void enterGame();

  engine::Node *root_ = nullptr, *start_ = nullptr;
  engine::Figure* boat_ = nullptr;
  std::vector<engine::Figure*> birds_;
  bool isBusy_ = false;  // a login is under way
};

}  // namespace game
