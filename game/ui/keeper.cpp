/*
 * Places a mirrored figure with a looping animation and, if there are words, a balloon that fades
 * in and out and removes itself after about five seconds.
 */
#include "game/ui/keeper.h"

#include "game/ui/talkframe.h"

namespace game {
using namespace engine;

Figure& standKeeper(Node& place, Vec2 feet, const Keeper& keeper) {
  Figure& figure = place.add<Figure>(keeper.skeleton, keeper.size);
  figure.setPosition(feet);
  figure.setScaleX(-1);
  figure.setAnimation(keeper.animation, true);
  // Without words no balloon is made at all.
  if (keeper.words.empty()) return figure;
  TalkFrame& balloon = place.add<TalkFrame>(keeper.words);
  balloon.setPosition(feet + keeper.wordsAt);
  balloon.setScale(0.74f);
  balloon.setZ(6);
  balloon.setOpacity(0);
  balloon.run(sequence(delay(0.5), fadeIn(0.2), delay(4), fadeOut(0.4), removeSelf()));
  return figure;
}

}  // namespace game
