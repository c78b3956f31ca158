/*
 * Plays small wave files through Audio without a device, so sound moves on only by the time handed
 * to update. The run helper pairs each step of a sixtieth of a second with a director frame, and
 * the ends are collected as letters in the order they are told.
 */
#include "engine/sound/audio.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/scene/director.h"
#include "tests/ownfolder.h"

namespace engine {
namespace {

// One channel at 8000 a second.
void writeWave(const std::string& path, double seconds) {
  const auto samples = uint32_t(seconds * 8000), bytes = samples * 2;
  std::string wave = "RIFF";
  // Appends the first bytes of n, which are the low ones on a little-endian machine, as the format
  // wants.
  const auto number = [&](uint32_t n, int size) {
    wave.append(reinterpret_cast<const char*>(&n), size_t(size));
  };
  // The size leaves out the first 8 bytes: 4 for WAVE, 24 for the format, 8 for the data head make
  // 36.
  number(36 + bytes, 4), wave += "WAVEfmt ";
  number(16, 4), number(1, 2), number(1, 2), number(8000, 4), number(16000, 4), number(2, 2), number(16, 2);
  wave += "data", number(bytes, 4);
  for (uint32_t i = 0; i < samples; ++i) number(uint32_t(int(std::sin(i * 0.3) * 3000)) & 0xFFFF, 2);
  std::ofstream(path, std::ios::binary) << wave;
}

// Without a device, as scripted runs are.
TEST(Audio, KeepsTimeWithoutADevice) {
  clock().setByHand(1000);
  const OwnFolder folder;
  const std::string sound = folder / "short.wav", music = folder / "long.wav", broken = folder / "broken.wav";
  writeWave(sound, 0.5);
  writeWave(music, 2);
  std::ofstream(broken) << "RIFF____WAVEfmt no";
  Audio audio;
  std::string ended;
  // Each of these plays the same short file; the name is just the letter for the record.
  const auto play = [&](const std::string& name, bool loop) {
    const Audio::Id id = audio.play(sound, loop);
    audio.onEnd(id, kForever, [&ended, name] { ended += name; });
    return id;
  };
  const auto run = [&](double seconds) {
    for (int i = 0; i < int(std::lround(seconds * 60)); ++i) audio.update(1.0 / 60), director().frame();
  };

  const int complaints = logComplaints();
  EXPECT_EQ(audio.play("missing.mp3"), 0);
  EXPECT_EQ(audio.play(broken), 0);
  EXPECT_EQ(audio.play(broken), 0);
  // Three attempts failed but there are two complaints: the broken file is reported once.
  EXPECT_EQ(logComplaints(), complaints + 2);
  // Ids that belong to no sound are ignored, and no end is told for them.
  audio.stop(0), audio.setVolume(77, 1), audio.onEnd(77, kForever, [&] { ended += "?"; });

  const Audio::Id a = play("a", false), b = play("b", false), c = play("c", true);
  const Audio::Id m = audio.playMusic(music, true);
  EXPECT_EQ(audio.length(a), 0.5);
  run(0.25);
  audio.stop(b);
  const Audio::Id d = play("d", false);
  audio.pause(d);
  audio.pauseAll();
  run(1);
  EXPECT_NEAR(audio.position(a), 0.25, 1e-6);
  audio.resumeAll();  // all but music, and not what was paused before
  EXPECT_FALSE(audio.isPlaying(m));
  EXPECT_FALSE(audio.isPlaying(d));
  EXPECT_TRUE(audio.isPlaying(c));
  run(0.25);
  EXPECT_EQ(ended, "a");
  EXPECT_FALSE(audio.isPlaying(a));
  audio.resume(d), audio.resume(m);
  // The paused d had not begun, so it needs its whole half second. The stopped b and the looping c
  // tell no end. The music played 0.25 before the pause and 0.5 now, which makes 0.75.
  run(0.5);
  EXPECT_EQ(ended, "ad");
  EXPECT_NEAR(audio.position(m), 0.75, 1e-6);
  // The clock is shared by the process and was set by hand above.
  clock() = Clock();
}

}  // namespace
}  // namespace engine
