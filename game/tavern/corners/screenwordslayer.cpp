/*
 * Sends short words across the screen from right to left. onEnter() queues the fetched ones, and a
 * timer lets one go every 1.5 seconds; pushWords() passes by both the queue and the player's
 * switch. A strip removes itself at the end of its way.
 */
#include "game/tavern/corners/screenwordslayer.h"

#include "engine/base/random.h"
#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "game/core/texts.h"
#include "game/player/profile.h"
#include "game/player/store.h"

namespace game {
using namespace engine;
namespace {

constexpr double kEvery = 1.5;

}  // namespace

void ScreenWordsLayer::onEnter() {
  for (const Value& words : GameDataMgr::getCurBulletData()["data"].items()) waiting_.push_back(words);
  every(kEvery, [this] {
    // While the switch is off nothing is taken from the queue, so the words wait and aren't lost.
    if (!GameDataMgr::record().flyword || waiting_.empty()) return;
    createItem(waiting_.front());
    waiting_.pop_front();
  });
}

void ScreenWordsLayer::pushWords(const Value& words) {
  if (!isVisible()) removeChildren();  // the others' were switched off on their way
  setVisible(true);
  createItem(words);
}

void ScreenWordsLayer::createItem(const Value& words) {
  const std::string text =
      Util::oneLine(words[words.has("msg") ? "msg" : "content"].text());  // from the service, or one's own
  if (text.empty()) return;
  constexpr float kBeyond = 250, kBeside = 12, kAbove = 5;
  Sprite& back = add<Sprite>("screenalpha.png");
  back.setPosition(kScreen.width + kBeyond,
                   float(dice().whole(int64_t(kScreen.height / 2), int64_t(kScreen.height) - 80)));
  Label& label = back.add<Label>(text, 28.f);
  back.setSize({label.width() + 2 * kBeside, label.height() + 2 * kAbove});
  label.setPosition(back.width() / 2, back.height() / 2);
  if (words["uuid"].text() == GameDataMgr::record().userId) {
    label.setColor(Color::hex(0xffa184));  // a red that is legible on the dark strip
    Sprite& line = back.add<Sprite>("line_red.png");
    line.setSize({label.width(), line.height()});
    line.setPosition(back.width() / 2, 3);
  }
  // From 20 * 50 / 100 = 10 to 20 * 160 / 100 = 32 seconds, so strips overtake one another.
  const double seconds = 20 * double(dice().whole(50, 160)) / 100;
  // From 250 beyond the right edge to 250 and its own width beyond the left one.
  back.run(sequence(moveBy(seconds, {-kScreen.width - 2 * kBeyond - back.width(), 0}), removeSelf()));
}

}  // namespace game
