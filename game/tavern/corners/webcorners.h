// Pages of the web as corners of the tavern: the comic, the players' forum, stories, and a player for music.
#pragma once
#include <string>
#include <vector>

#include "engine/widget/webview.h"
#include "game/ui/pubbaselayer.h"

namespace game {

class WebCorner : public PubBaseLayer {
 protected:
  explicit WebCorner(std::string address);
  void initWebView(std::string url);  // takes the place of the last one
  virtual void btn_back_handler();    // in the middle of a fade

 private:
  engine::Weak<engine::DesktopWebView> web;
};

class ComicEnjoyLayer : public WebCorner {
 public:
  ComicEnjoyLayer();
};

class PubGameForumLayer : public WebCorner {
 public:
  PubGameForumLayer();

 private:
  void btn_back_handler() override { removeFromParent(); }
};

class PubStoryReaderLayer : public WebCorner {  // two pages, one after the other
 public:
  PubStoryReaderLayer();

 private:
  void turn(int step);
  int page_ = 0;
};

class MusicEnjoyLayer_webview : public WebCorner {
 public:
  MusicEnjoyLayer_webview();
  void onExit() override;
};

}  // namespace game
