/*
 * Shows one chapter at a time as a scrolling list of paragraphs, and keeps the place as a chapter
 * and a percentage in the player's record. Once it is open, the buttons, the slips and the pull at
 * the end all change chapters through goToChapter(), which has setNovelContent() fill in the text.
 * follow() reads the scroll position each frame and derives from it the percentage, the ferry, the
 * buttons' showing and the pull. The constructor may take over a place from the local store, and
 * onExit() writes it back there.
 */
#include "game/tavern/corners/readerlayer.h"

#include <algorithm>
#include <tuple>

#include "engine/scene/director.h"
#include "engine/system/store.h"
#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/switches.h"
#include "game/core/tables/novelcfg.h"
#include "game/online/dataeye.h"
#include "game/player/deeds.h"
#include "game/player/store.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/keeper.h"
#include "game/ui/softly.h"
#include "game/ui/toast.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/covers.h"
#include "game/ui/util/placing.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

constexpr int kChapters = 27;
constexpr float kTongue = 22;  // hangs out of the slip of the chapter that is read
constexpr float kScrolled = 100, kPulled = 70;
constexpr const char *kChapter = "CHAPTER_PROG", *kPercent = "INNER_PROG", *kAhead = "READ_AHEAD";
constexpr const char* kButtons[] = {"btn_close", "btn_next", "btn_pre", "btn_dir"};

auto& place() { return GameDataMgr::record().novelData; }

// Chapters count from 1, the titles from 0, so the chapter must be at least 1. One beyond the
// table gets an empty title.
std::string titleOf(int chapter) {
  const auto titles = NovelCfg::t_chapterName();
  return size_t(chapter) <= titles.size() ? titles[size_t(chapter - 1)] : "";
}

}  // namespace

ReaderLayer::ReaderLayer() : PubBaseLayer("ui2/ReaderLayer.csb") {
  using namespace UIUtil;
  bindWidget<Panel>(*layout, "swallowlayer").onClick([this] { showDir(false); });
  text_ = &bindWidget<ListView>(*contentnode, "text");
  ferry_ = &bindWidget(*contentnode, "ferry");
  ferry_->run(Util::toAndFro(rotateTo(1.8, 2), rotateTo(1.8, -2)));
  bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { closeSoftly(*this); });
  bindTouchEvent_CCBUTTON(*contentnode, "btn_next", [this] { goNext(); });
  bindTouchEvent_CCBUTTON(*contentnode, "btn_pre", [this] { goPre(); });
  bindTouchEvent_CCBUTTON(*contentnode, "btn_dir", [this] { showDir(true); });
  listenBack([this] {
    if (bindWidget(*contentnode, "veil").isVisible()) return showDir(false);
    closeSoftly(*this);
  });
  standUp();

  // Before she comes in, nobody's record is open: what she read there counts from the next time on. What
  // somebody else has read here doesn't.
  const int chapter = int(store().whole(kChapter, 1)), per = int(store().whole(kPercent, 0));
  const bool isHers = store().truth(kAhead) || GameDataMgr::record().userId.empty();
  // The chapter is compared first, then the percentage: a stored 3 at 10% beats 2 at 95%, but not
  // 3 at 40%. So the store can move her on, never back.
  if (isHers && std::tie(chapter, per) > std::tie(place().chapter, place().per))
    place().chapter = chapter, place().per = per;
  // The titles, the slips and the ferry all count on 1 to 27, whatever the record or the store
  // held.
  place().chapter = std::clamp(place().chapter, 1, kChapters);
  DataEye::eventStat("进入小说界面", std::to_string(place().chapter));
  // Before setNovelContent(), which goes through the slips of dir_ to mark the open one.
  buildDir();
  setNovelContent(place().per);
  onFrame([this](double) { follow(); });
  did(Deed::NovelRead);
}

void ReaderLayer::standUp() {
  if (switches().isPhone()) return contentnode->setRotation(-90);
  const float small = kScreen.height / contentnode->height();
  contentnode->setScale(small);
  // Small slips couldn't be read: the list keeps its size, and shows fewer of them.
  Node& dir = UIUtil::bindWidget(*contentnode, "dir");
  // With the shrinking undone the list is higher than the screen by this much; the title comes
  // down by it and the slips lose it.
  const float hidden = dir.height() - kScreen.height;
  dir.setScale(1 / small);
  Node &title = UIUtil::bindWidget(dir, "title"), &slips = UIUtil::bindWidget(dir, "slips");
  title.setY(title.y() - hidden);
  slips.setSize({slips.width(), slips.height() - hidden});
  standKeeper(UIUtil::bindWidget(*layout, "storyteller"), {}, {.skeleton = "spine/shuoshu", .size = 2.05f});
}

void ReaderLayer::onExit() {
  store().set(kPercent, place().per);
  store().set(kChapter, place().chapter);
  // True if nobody's record was open. When it is false, the next opening with a record leaves the
  // stored place alone, as it may be another player's.
  store().set(kAhead, GameDataMgr::record().userId.empty());
  store().flush();  // she may leave the game with it
  GameDataMgr::save();
  PubBaseLayer::onExit();
}

// --- the text

void ReaderLayer::setNovelContent(int per) {
  UIUtil::setText(*contentnode, "title_txt", titleOf(place().chapter));
  text_->removeAll();
  for (const std::string& paragraph : NovelCfg::chapter(place().chapter)) {
    auto label = Node::make<Label>("　　" + paragraph, 36.f, Label::kTextFont);
    label->setColor(kInk);
    label->setLineHeight(58);
    label->setBox(text_->width() - 20);
    text_->append(std::move(label));
  }
  // After the last paragraph is in, since a percentage refers to the whole length.
  text_->jumpTo(0, per);
  // percent() gives 0 to 100, so -1 differs from whatever it finds. Without it, going from 0% of
  // one chapter to 0% of the next would leave the ferry where it was.
  place().per = -1;  // told anew with the next frame
  for (int i = 0; i < int(dir_->count()); ++i) {
    const bool isOpen = i + 1 == place().chapter;
    auto& slip = dynamic_cast<Image&>(*dir_->item(size_t(i))->child("slip"));
    slip.setPicture(isOpen ? "ui/corners/slip-on.png" : "ui/corners/slip.png");
    // The slip is placed by its middle, so a tongue of 22 shifts it by half, 11.
    slip.setX(dir_->width() / 2 + (isOpen ? kTongue / 2 : 0));
  }
}

int ReaderLayer::percent() {
  // The inner position runs from -way at the top to 0 at the end, and above 0 when pulled further.
  // With a way of 2000, a position of -1500 is 100 * (1 - 0.75) = 25%. Text that fits the sheet
  // has no way to go and counts as read, which also avoids dividing by zero.
  const float way = text_->innerSize().height - text_->height();
  if (way < 1) return 100;
  constexpr float kRounding = 0.01f;  // the place that it was opened at is still the same one
  return int(std::clamp(100 * (1 + text_->innerPosition().y / way) + kRounding, 0.f, 100.f));
}

void ReaderLayer::goToChapter(int chapter, int per) {
  audio::playSound(AudioUtil::sound.at(34));
  UIUtil::transitionLoading(guarded(*this, [this, chapter, per] {
    // The chapter first: setNovelContent() takes it from the record.
    place().chapter = chapter;
    setNovelContent(per);
    showUI(true);  // at a chapter's beginning there is no way back to scroll for them
  }));
}

void ReaderLayer::goNext() {
  if (place().chapter >= kChapters) return toast("已到终章");
  goToChapter(place().chapter + 1, 0);
}

void ReaderLayer::goPre() {
  if (place().chapter <= 1) return toast("已到第一章");
  // Opened at its end, so that reading backwards goes on where it left off.
  goToChapter(place().chapter - 1, 100);
}

void ReaderLayer::follow() {
  const float at = text_->innerPosition().y;
  if (const int now = percent(); now != place().per) {
    place().per = now;
    UIUtil::setText(*contentnode, "progress", std::to_string(now) + "%");
    // The ferry crosses the river in as many strokes as there are chapters.
    const float crossed = (float(place().chapter - 1) + float(now) / 100) / kChapters;
    // Halfway through chapter 14 is (13 + 0.5) / 27 = 0.5 of the river, so the ferry is at 165 +
    // 195 = 360.
    ferry_->setX(165 + 390 * crossed);
  }
  if (text_->isDragging() && !isDragging_) {
    began_ = at;
    // Noted as the drag begins: one that merely arrives at the end doesn't turn the page, it takes
    // a new one from there.
    fromEnd_ = percent() >= 100;
    isPulled_ = false;
  }
  // Keeps the new state and yields the old one, so letting go is seen in a single frame.
  const bool wasDragging = std::exchange(isDragging_, text_->isDragging());
  if (isDragging_) {
    if (at - began_ > kScrolled) showUI(false);
    if (at - began_ < -kScrolled) showUI(true);
    // Worked out anew while the finger is down, so easing back to 70 or less before letting go
    // calls the pull off.
    isPulled_ = fromEnd_ && at > kPulled;
  } else if (wasDragging && std::exchange(isPulled_, false)) {
    goNext();
  }
}

void ReaderLayer::showUI(bool state) {
  // follow() asks for this frame after frame during a drag; without the check the fade would start
  // over each time.
  if (std::exchange(isUiShown_, state) == state) return;
  for (const char* name : kButtons) {
    auto& button = UIUtil::bindWidget<Button>(*contentnode, name);
    button.stopActions();
    // At once, not after the fade, so that a vanishing button takes no tap.
    button.setEnabled(state);
    button.run(fadeTo(0.5, state ? 255 : 0));
  }
}

void ReaderLayer::toast(const char* text) {
  if (!switches().isPhone()) return UIUtil::toast(text);
  Node& scene = *director().running();
  if (scene.child("readertoast")) return;
  auto made = Node::make<Toast>(text);
  made->setName("readertoast");
  made->setPosition(kScreen.width / 4, kScreen.height / 2);
  made->setRotation(-90);
  scene.addChild(std::move(made), depth::kToast);
}

// --- the list of chapters: bamboo slips

void ReaderLayer::buildDir() {
  dirPanel_ = &UIUtil::bindWidget(*contentnode, "dir");
  dir_ = &UIUtil::bindWidget<ListView>(*dirPanel_, "slips");
  for (int chapter = 1; chapter <= kChapters; ++chapter) {
    auto row = Node::make<Node>();
    row->setName("chapter_" + std::to_string(chapter));
    row->setSize({dir_->width(), 68});
    auto& slip = row->add<Image>("ui/corners/slip.png");
    slip.setName("slip");
    slip.setPosition(row->width() / 2, row->height() / 2);
    slip.setTouchable(true);
    slip.onClick([this, chapter] {
      // A tap on the open chapter keeps the place instead of going back to its beginning.
      if (chapter != place().chapter) goToChapter(chapter, 0);
      if (!switches().isPhone()) showDir(false);  // it covers all of the text there
    });
    constexpr float kWidest = 214;  // beside the strings
    const Vec2 middle{row->width() / 2 - 28, row->height() / 2};
    UIUtil::narrow(UIUtil::write(*row, titleOf(chapter), middle, 24, kInk), kWidest);
    dir_->append(std::move(row));
  }
  dirPanel_->setX(-dirPanel_->width() * dirPanel_->scaleX());
  UIUtil::bindTouchEvent<Panel>(*contentnode, "veil", [this] { showDir(false); }).setVisible(false);
}

void ReaderLayer::showDir(bool on) {
  constexpr double kTime = 0.3;
  Node& veil = UIUtil::bindWidget(*contentnode, "veil");
  // A hide() still pending from the last closing would otherwise take the veil away from a list
  // just opened again.
  veil.stopActions();
  dirPanel_->stopActions();
  if (on) veil.setVisible(true);
  // The first chapter gives 0, the last 100, and chapter 14 gives 100 * 13 / 26 = 50.
  if (on) dir_->jumpTo(0, 100.0 * (place().chapter - 1) / (kChapters - 1));  // where she reads
  const float away = -dirPanel_->width() * dirPanel_->scaleX();
  dirPanel_->run(ease(Ease::SineInOut, engine::moveTo(kTime, {on ? 0 : away, 0})));
  on ? veil.run(fadeTo(kTime, 255)) : veil.run(sequence(fadeTo(kTime, 0), hide()));
}

}  // namespace game
