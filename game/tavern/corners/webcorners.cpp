/*
 * Shows web pages in a frame within the tavern. WebCorner builds the frame, the ways back and the
 * web view, and the derived layers give it an address from the settings or the switches. The story
 * reader changes pages by calling initWebView() again, and the music page pauses the game's own
 * music while it is open.
 */
#include "game/tavern/corners/webcorners.h"

#include "engine/widget/layout.h"
#include "game/core/audio.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/online/dataeye.h"
#include "game/player/activities.h"
#include "game/player/deeds.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kStories[] = {"story_1", "story_2"};  // settings with the pages' addresses

}  // namespace

WebCorner::WebCorner(std::string address) : PubBaseLayer("ui2/ComicEnjoyLayer.csb") {
  // With no click handler, a tap beside the page doesn't close it; the button and the back key do.
  UIUtil::bindWidget<Panel>(*layout, "swallowlayer").onClick(nullptr);
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_back", [this] { btn_back_handler(); });
  listenBack([this] { btn_back_handler(); });
  initWebView(std::move(address));
}

void WebCorner::initWebView(std::string url) {
  // The old view goes first, or each turn of a page would put one more on top of the last.
  if (web) web->removeFromParent();
  auto& view = contentnode->add<DesktopWebView>(std::move(url));
  view.setBackground("#panel.png");
  view.setSize({1000, 610});
  view.setPosition(kScreen.width / 2 + 30, 395);
  web = view;
}

void WebCorner::btn_back_handler() {
  UIUtil::transitionFade(guarded(*this, [this] { removeFromParent(); }));
}

ComicEnjoyLayer::ComicEnjoyLayer() : WebCorner(CfgMgr::getConfig("comic")) {
  DataEye::eventStat("进入漫画界面");
  did(Deed::ComicRead);
}

PubGameForumLayer::PubGameForumLayer() : WebCorner(GameDataMgr::getSwitch("forumaddress")) {}

PubStoryReaderLayer::PubStoryReaderLayer() : WebCorner(CfgMgr::getConfig(kStories[0])) {
  const auto arrow = [this](const char* name, const char* text, float x, int step) {
    Button& button = contentnode->addChild(styled<Button>("dark"));
    button.setName(name);
    button.setText(text);
    button.setSize({130, 60});
    button.setPosition(x, 40);
    button.onClick([this, step] { turn(step); });
  };
  arrow("btn_left", "上一章", 560, -1);
  arrow("btn_right", "下一章", 780, 1);
}

void PubStoryReaderLayer::turn(int step) {
  // Both ends are checked before page_ changes, so it stays an index into kStories. With two
  // pages, a step on from 1 would give 2 and is refused. A setting added to kStories is reached
  // without a change here.
  if (page_ + step < 0) return UIUtil::toast("已经是最前一章了哦!");
  if (page_ + step >= int(std::size(kStories))) return UIUtil::toast("已经是最后一章了,等待更新吧...");
  page_ += step;
  initWebView(CfgMgr::getConfig(kStories[page_]));
}

MusicEnjoyLayer_webview::MusicEnjoyLayer_webview() : WebCorner(CfgMgr::getConfig("musicplayer")) {
  DataEye::eventStat("进入音乐界面");
  audio::pauseMusic();
  did(Deed::MusicHeard);
}

void MusicEnjoyLayer_webview::onExit() {
  // The counterpart of pauseMusic() in the constructor.
  audio::resumeMusic();
  WebCorner::onExit();
}

}  // namespace game
