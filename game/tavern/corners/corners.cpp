/*
 * Registers the tavern's side screens under names, so that other code can open them by string
 * without including their classes. addCorners fills the shared Screens registry and keeps nothing
 * itself; a name has to be registered before it's opened.
 */
#include "game/tavern/corners/corners.h"

#include "game/tavern/corners/musicenjoylayer.h"
#include "game/tavern/corners/pubbxslayer.h"
#include "game/tavern/corners/pubchoices.h"
#include "game/tavern/corners/pubeatloverlayer.h"
#include "game/tavern/corners/pubfeedbacklayer.h"
#include "game/tavern/corners/pubshoplayer.h"
#include "game/tavern/corners/readerlayer.h"
#include "game/tavern/corners/screenwordslayer.h"
#include "game/tavern/corners/webcorners.h"

namespace game {

void addCorners() {
  Screens::add<PubShopLayer>("app.layer.PubShopLayer");
  Screens::add<PubEatLoverLayer>("app.layer.PubEatLoverLayer");
  Screens::add<PubBXSLayer>("app.layer.PubBXSLayer");
  Screens::add<ReaderLayer>("app.layer.ReaderLayer");
  Screens::add<MusicEnjoyLayer>("app.layer.MusicEnjoyLayer");
  Screens::add<PubFeedBackLayer>("app.layer.PubFeedBackLayer");
  Screens::add<ScreenWordsLayer>("app.layer.ScreenWordsLayer");
  // Only the developers' scene opens these.
  Screens::add<PubElevator>("app.layer.PubElevator");
  Screens::add<PubRankLayer>("app.layer.PubRankLayer");
  Screens::add<PubBXSGuide>("app.layer.PubBXSGuide");
  Screens::add<PubQALayer>("app.layer.PubQALayer");
  // Registered with its own maker, since the frame needs a place: its constructor puts it in the
  // middle, at a third of the screen's height, for an owner to move, and here no owner does. The
  // position must follow the construction to win.
  Screens::add("app.layer.ChatFrame", [](const ScreenArguments& arguments) {
    auto frame = engine::Node::make<ChatFrame>(arguments);
    frame->setPosition(640, 300);  // where somebody would stand
    return frame;
  });
  Screens::add<ComicEnjoyLayer>("app.layer.ComicEnjoyLayer");
  Screens::add<PubGameForumLayer>("app.layer.PubGameForumLayer");
  Screens::add<PubStoryReaderLayer>("app.layer.PubStoryReaderLayer");
  Screens::add<MusicEnjoyLayer_webview>("app.layer.MusicEnjoyLayer_webview");
}

}  // namespace game
