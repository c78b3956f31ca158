/*
 * Shows the list of pieces and plays one at a time while the tavern's music is paused. A tap on a
 * row goes through handlerPlay, which stops the old piece and starts the new one. From then on the
 * frame handler reads the sound's time, moves the row's slider and ends the piece. playing_ is the
 * shared state: the index of the row that plays, or -1, and refresh must follow its changes for
 * buttons, colours and sliders to match.
 */
#include "game/tavern/corners/musicenjoylayer.h"

#include <algorithm>
#include <cmath>

#include "engine/base/clock.h"
#include "engine/scene/director.h"
#include "engine/scene/events.h"
#include "engine/widget/scroll.h"
#include "game/core/gametime.h"
#include "game/core/nodeeffects.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/story.h"
#include "game/online/dataeye.h"
#include "game/player/deeds.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/keeper.h"
#include "game/ui/softly.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;
namespace {

// A drag to the very end seeks to 98 percent at most: in a piece of 200 seconds to 196, so that
// there is still something to hear and follow doesn't end it at once.
constexpr double kFurthest = 98;
constexpr float kPitch = 90;
constexpr int kStrings = 6;  // and as many rows in view

}  // namespace

MusicEnjoyLayer::MusicEnjoyLayer() : PubBaseLayer("ui2/MusicEnjoy.csb") {
  UIUtil::bindWidget<Panel>(*layout, "swallowlayer").onClick(nullptr);
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_back", [this] { btn_back_handler(); });
  addLife();
  refreshMusicList();
  // follow goes first: when it ends the piece, alignRows puts out the string in the same frame.
  onFrame([this](double) {
    if (playing_ >= 0) follow();
    alignRows();
  });
  DataEye::eventStat("进入音乐界面");
  did(Deed::MusicHeard);
}

void MusicEnjoyLayer::onEnter() {
  audio::pauseMusic();
  // Sounds that are switched off stay still when the player comes back; hers isn't one of them.
  events().listen("APP_ENTER_FOREGROUND_EVENT", *this, [this](const Event&) { audio::resumeSound(sound_); });
}

void MusicEnjoyLayer::onExit() {
  stopMusic();
  audio::resumeMusic();
  PubBaseLayer::onExit();
}

void MusicEnjoyLayer::btn_back_handler() { closeSoftly(*this); }

// She plays, the fishes listen, the cat has other plans for them.
void MusicEnjoyLayer::addLife() {
  standKeeper(UIUtil::bindWidget(*contentnode, "singer"), {},
              {.skeleton = "spine/lvqi", .animation = "pluck", .size = 1.88f});
  const auto sway = [this](const char* name, double seconds, Vec2 way) {
    UIUtil::bindWidget(*contentnode, name)
        .run(Util::toAndFro(moveBy(seconds, way), moveBy(seconds, {-way.x, -way.y})));
  };
  sway("listeners", 1.7, {4, 9});
  sway("lotus", 2.6, {6, 3});
  sway("willow", 3.4, {10, 0});
}

// --- the rows

void MusicEnjoyLayer::refreshMusicList() {
  auto& list = UIUtil::bindWidget<ListView>(*contentnode, "list_1");
  list.removeAll();
  rows_.clear();
  for (const Music& track : CfgMgr::getMusicList()) {
    auto row = CsbLoader::createNode("ui2/MucicEnjoyItem.csb");
    row->setSize({list.width(), kPitch});
    const size_t index = rows_.size();
    // The list owns the row and rows_ keeps a bare pointer to it, so both are emptied together
    // above. The handlers keep the index, which is the row's place in rows_.
    rows_.push_back({&track, row.get()});
    UIUtil::setText(*row, "name", track.name.empty() ? "no name" : track.name);
    UIUtil::bindTouchEvent_CCBUTTON(*row, "btn", [this, index] { handlerPlay(index); });
    UIUtil::bindWidget<Slider>(*row, "slider").onChange([this](double percent) {
      audio::setCurrentTime(sound_, length_ * std::min(percent, kFurthest) / 100);
    });
    list.append(std::move(row));
  }
  refresh();
}

void MusicEnjoyLayer::refresh() {
  for (size_t i = 0; i < rows_.size(); ++i) {
    const bool plays = int(i) == playing_;
    Node& row = *rows_[i].node;
    UIUtil::bindWidget<Button>(row, "btn").setPictures(plays ? "ui/corners/stop.png" : "ui/corners/play.png");
    UIUtil::bindWidget(row, "slider").setVisible(plays);
    UIUtil::bindWidget(row, "prog_1").setVisible(plays);
    UIUtil::bindWidget<Text>(row, "name").setColor(plays ? Color::hex(0x8c2618) : kInk);
    setProg(i, 0, rows_[i].track->duration);
  }
}

// The list comes to rest at a whole row; then the string from the lute to the row that plays lights up.
void MusicEnjoyLayer::alignRows() {
  auto& list = UIUtil::bindWidget<ListView>(*contentnode, "list_1");
  // The height scrolled past at the top. At 200 the nearest row is 2, since 200 / 90 is 2.2, and
  // the list glides back to 180; within 1 unit it's left alone, so that it can settle. If row 4
  // plays, its place is then 2 and the picture is fan-on-3.
  const float above = list.innerPosition().y + list.innerSize().height - list.height();
  const int first = int(std::round(above / kPitch));
  const bool rests = !list.isMoving();
  if (rests && std::abs(above - kPitch * float(first)) > 1)
    list.scrollTo(0, 100. * first / double(rows_.size() - kStrings), 0.15);

  const int place = playing_ - first;
  auto& string = UIUtil::bindWidget<Image>(*contentnode, "fan_on");
  string.setVisible(rests && playing_ >= 0 && place >= 0 && place < kStrings);
  if (string.isVisible()) string.setPicture("ui/corners/fan-on-" + std::to_string(place + 1) + ".png");
}

void MusicEnjoyLayer::setProg(size_t index, double cur, double all) {
  Node& row = *rows_[index].node;
  UIUtil::setText(row, "prog_1", Util::getTimeFormat(cur));
  UIUtil::setText(row, "prog_2", Util::getTimeFormat(all));
  UIUtil::bindWidget<Slider>(row, "slider").setPercent(all > 0 ? 100 * cur / all : 0);
}

// --- the piece

void MusicEnjoyLayer::handlerPlay(size_t index) {
  director().skipSecondClick();  // it would stop the piece again
  // Taken before stopMusic, which sets playing_ to -1; a tap on the running piece thus just stops
  // it.
  const bool isSame = int(index) == playing_;
  stopMusic();
  if (!isSame) playMusic(index);
  refresh();
}

void MusicEnjoyLayer::playMusic(size_t index) {
  playing_ = int(index);
  // She plays also for who has switched the game's music off.
  sound_ = audio::playSound("sound/bg/" + rows_[index].track->res, false, *this, nullptr, true);
  began_ = engine::clock().monotonic();
}

void MusicEnjoyLayer::stopMusic() {
  if (playing_ >= 0) audio::stopSound(sound_);
  playing_ = -1;
  sound_ = 0;
}

void MusicEnjoyLayer::follow() {
  const auto index = size_t(playing_);
  const double length = audio::getDuration(sound_), at = audio::getCurrentTime(sound_);
  const bool isKnown = length > 0 && at >= 0;
  // While the engine knows the sound, its own times count: 183.7 and 60.2 seconds become 183 and
  // 60. Otherwise the table's duration and the clock since playMusic stand in. The minimum of 1
  // keeps a very short piece from having length 0, which would end it at once.
  length_ = isKnown ? std::max(1.0, std::floor(length)) : rows_[index].track->duration;
  const double passed = std::min(std::floor(isKnown ? at : engine::clock().monotonic() - began_), length_);
  UIUtil::bindWidget<Slider>(*rows_[index].node, "slider").setTouchable(isKnown);
  setProg(index, passed, length_);
  const bool isOver = sound_ && !isKnown;  // forgotten with its last note
  if (passed < length_ && !isOver) return;
  stopMusic();
  refresh();
}

}  // namespace game
