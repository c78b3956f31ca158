// The first scene: asks whether newer pictures, sounds and tables are there, fetches them, and leaves for the
// logo. Whenever it waits for the service a ring turns.
#pragma once
#include "engine/draw/label.h"
#include "engine/scene/director.h"
#include "engine/widget/widget.h"
#include "game/online/hotupdate.h"

namespace game {

class HotUpdateScene : public engine::Scene {
 public:
  HotUpdateScene();
  void init() override;

 private:
  void onResult(std::string_view result, const engine::Value& message);
  void askToDownload(double megabytes);
  void showVersion();
  void showProgress(const std::string& text, double percent);
  void showTips(std::string text, const std::string& below);  // and no way but out
  void finish();

  DownLoadUpdateRes loader_;
  engine::Label *version_ = nullptr, *text_ = nullptr;
  engine::LoadingBar* bar_ = nullptr;
  engine::Node* back_ = nullptr;
  double total_ = 0;
  bool isNew_ = false;  // something was unpacked
};

}  // namespace game
