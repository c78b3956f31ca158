/*
 * Writes the name's characters, with an exclamation mark added, in a row about the middle. Each
 * shrinks from eight times its size while it fades in, a little after the one before, and then the
 * whole layer fades and removes itself.
 */
#include "game/battle/control/skillnameanimation.h"

#include "engine/base/utf8.h"
#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "game/ui/colors.h"
#include "game/ui/roundicon.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr float kGap = 80, kSize = 84;
constexpr double kWord = 0.025;  // seconds for each

}  // namespace

void SkillNameAnimation::init() {
  const Vec2 middle{width() / 2, height() / 2};
  const std::vector<char32_t> words = utf8::decode(IconSkillItem::nameOf(std::to_string(skill_)) + "！");
  // The added mark alone makes one.
  if (words.size() < 2) return run(removeSelf()), void();  // it has no name
  Sprite& stroke = add<Sprite>("#skillnamebg0000.png");
  stroke.setPosition(middle);
  stroke.run(sequence(delay(0.025), animate(Frames::numbered("skillnamebg%04d.png", 0, 5, 0.01))));
  // Three characters stand at -80, 0 and 80 from the middle.
  const float first = middle.x - kGap * float(words.size() - 1) / 2;
  for (size_t i = 0; i < words.size(); ++i) {
    Label& word =
        UIUtil::write(*this, utf8::encode(words[i]), {first + kGap * float(i), middle.y}, kSize, kCream);
    word.setOutline(3, kInk);
    word.setScale(8);
    word.setOpacity(0);
    word.run(sequence(delay(0.025 + kWord * double(i)), together(scaleTo(0.02, 1), fadeIn(0.02))));
  }
  // With five characters the last begins at 0.125 seconds and this fade at 0.525.
  run(sequence(delay(0.4 + kWord * double(words.size())), fadeOut(0.25), removeSelf()));
}

}  // namespace game
