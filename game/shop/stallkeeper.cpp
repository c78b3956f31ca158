/*
 * Puts a talking figure into a stall, turned round by a negative scale, and gives it a balloon if
 * there are words.
 */
#include "game/shop/stallkeeper.h"

#include "game/ui/talkframe.h"

namespace game {
using namespace engine;

Figure& standInBay(Node& content, std::string_view skeleton, Vec2 feet, std::string_view words, float size) {
  const std::string files(skeleton);
  Figure& keeper = content.add<Figure>(files + ".json", std::vector{files + ".atlas"}, size);
  keeper.setPosition(feet);
  keeper.setScaleX(-1);
  keeper.setAnimation("talk", true);
  if (words.empty()) return keeper;
  TalkFrame& balloon = content.add<TalkFrame>(words);
  balloon.setPosition(feet.x + 12, 462);
  balloon.setScale(0.74f);
  balloon.setZ(6);
  balloon.setCascadeBelow(true);
  balloon.setOpacity(0);
  // The balloon starts out transparent, is gone after 0.5 + 0.2 + 4 + 0.4 = 5.1 seconds and then
  // removes itself.
  balloon.run(sequence(delay(0.5), fadeIn(0.2), delay(4), fadeOut(0.4), removeSelf()));
  return keeper;
}

}  // namespace game
