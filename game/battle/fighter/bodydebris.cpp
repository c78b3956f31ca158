/*
 * Moves one piece by hand in update(), pulled down until it is below its ground line, while the
 * fade and the spin run as actions on its picture. setGroundPos() sets both where it stops and its
 * depth, so it belongs before the first update.
 */
#include "game/battle/fighter/bodydebris.h"

#include <cctype>

#include "engine/base/random.h"

namespace game {

using namespace engine;

namespace {

constexpr std::string_view kCoin = "die_blast_jinbi_";

// Of the coins' pictures three show the same kind: 1 to 3 the first, 4 to 6 the second. 0: no coin.
int coinOf(const std::string& picture) {
  const size_t at = picture.find(kCoin);
  if (at == std::string::npos) return 0;
  // "die_blast_jinbi_05.png" gives 05, and (5 - 1) / 3 + 1 = 2. A number of one digit is no coin.
  const std::string digits = picture.substr(at + kCoin.size(), 2);
  if (digits.size() != 2 || !std::isdigit(uint8_t(digits[0])) || !std::isdigit(uint8_t(digits[1]))) return 0;
  const int number = std::stoi(digits);
  return number < 1 ? 0 : (number - 1) / 3 + 1;
}

}  // namespace

BodyDebris::BodyDebris(Vec2 pos, Vec2 speed, std::string picture)
    : picture_(std::move(picture)), speed_(speed * (1 / 60.f)) {
  setPosition(pos);
}

void BodyDebris::init() {
  mImage = &add<Sprite>("#" + picture_);
  mImage->setRotation(float(360 * dice().real()));
  mImage->setScale(0.8f);
  mImage->run(sequence(delay(1.5), fadeOut(0.8)));
  if (const int coin = coinOf(picture_)) {
    const std::string frames = "Gold" + std::to_string(coin) + "Export_%03d.png";
    mImage->setScale(1);
    mImage->run(forever(animate(Frames::numbered(frames, 0, 15, 0.06))));
  }
  setUpdates(true);
}

void BodyDebris::setGroundPos(float v) {
  groundPos = v;
  setZ(999 - v);
}

void BodyDebris::update(double seconds) {
  if (!isstop) {
    const float frames = float(seconds * 60);  // less than one in slow motion
    // A sixtieth of a second takes 0.98 from the speed, half of that takes 0.49, so the fall
    // follows the time passed and not the calls.
    speed_.y -= 0.98f * frames;
    setPosition(position() + speed_ * frames);
    isstop = y() < groundPos - 5;
  }
  dtime += seconds;
  // The fade is over at 2.3 seconds, so the piece is gone from sight before it is removed.
  if (dtime <= 2.5) return;
  // Off first, so that the removal is asked for once.
  setUpdates(false);
  after(0.1, [this] { removeFromParent(); });
}

}  // namespace game
