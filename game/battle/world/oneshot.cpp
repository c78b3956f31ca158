/*
 * Builds an effect, hands it to the parent and returns a reference to what the parent now owns. A
 * frame show may have to wait for its sheet, so its animation sits in `start`, which runs at once
 * or when loading reports back. A skeleton show starts directly and leaves after a fixed time.
 */
#include "game/battle/world/oneshot.h"

#include "game/core/nodeeffects.h"

namespace game {
using namespace engine;

Sprite& play(Node& parent, Vec2 at, int z, const FrameShow& show, std::function<void()> end) {
  auto made = Node::make<Sprite>();
  made->setPosition(at);
  made->setAnchor(show.anchor.x, show.anchor.y);
  made->setScale(show.scale.x, show.scale.y);
  made->setRotation(show.rotation);
  made->setOpacity(show.opacity);
  if (show.hue != 0) Util::changeSpriteHue(made.get(), {.angle = show.hue});
  Sprite& sprite = parent.addChild(std::move(made), z);

  Frames frames = Frames::numbered(show.frames, show.first, show.count, show.each);
  if (show.backwards) frames = frames.reversed();
  // Taken after the reversal, so it is the frame seen first, and copied before `frames` moves into
  // the lambda.
  const std::string first = frames.names.empty() ? "" : frames.names.front();
  const auto start = [&sprite, first, frames = std::move(frames), loop = show.loop, rest = show.rest,
                      stays = show.stays, end = std::move(end)] {
    if (FrameRef frame = pictures().frame(first)) sprite.setFrame(std::move(frame));
    // A loop never reaches `end` and ignores `stays`. A single round calls `end` before the sprite
    // is removed.
    if (loop)
      sprite.run(forever(sequence(animate(frames), rest > 0 ? delay(rest) : Action())));
    else
      sprite.run(sequence(animate(frames), call(end), stays ? Action() : removeSelf()));
  };
  // What is loaded is seen in this very frame.
  if (show.sheet.empty() || pictures().frame(first))
    start();
  else
    pictures().load(show.sheet + ".plist", sprite, [start](const std::string&, bool) { start(); });
  return sprite;
}

Figure& play(Node& parent, Vec2 at, int z, const SpineShow& show) {
  auto made = Node::make<Figure>(show.skeleton);
  made->setPosition(at);
  made->setScale(show.scale.x, show.scale.y);
  made->setAnimation(show.animation, show.loop);
  // The lifetime is `stay`, not the animation's length: a longer animation is cut off, and a loop
  // ends here too.
  made->run(sequence(delay(show.stay), removeSelf()));
  return parent.addChild(std::move(made), z);
}

}  // namespace game
