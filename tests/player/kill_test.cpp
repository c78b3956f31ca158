// A game that is killed while it saves loses nothing that was paid.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "game/player/bag.h"
#include "game/player/transaction.h"
#include "tests/player/fixture.h"

using namespace game;

class KillTest : public PlayerTest {
 protected:
  // Buys without end. After each purchase that came back it tells its number through the pipe.
  [[noreturn]] static void play(int pipe) {
    while (true) {
      Transaction("pay").give({{"92000", 1}, {"31101", 1}}).paid().commit();
      const int64_t bought = GameDataMgr::getItem("92000");
      if (write(pipe, &bought, sizeof bought) != sizeof bought) _exit(1);
    }
  }
};

TEST_F(KillTest, WhatWasPaidIsThereAfterAnyDeath) {
  constexpr int kDeaths = 300;
  engine::store().set("DATAFILENAME", "u1");
  if (std::filesystem::exists("/dev/shm")) {  // in memory, so that three hundred lives pass in seconds
    std::filesystem::remove_all(folder_);
    folder_ = "/dev/shm" / folder_.filename();
    engine::files().setWritable(folder_.string());
  }
  int64_t last = 0, gained = 0;
  for (int death = 0; death < kDeaths; ++death) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t player = fork();
    ASSERT_GE(player, 0);
    if (player == 0) {
      close(ends[0]);
      play(ends[1]);
    }
    close(ends[1]);
    // One purchase is done; death comes at some moment of the next few.
    ASSERT_EQ(read(ends[0], &last, sizeof last), ssize_t(sizeof last));
    usleep(useconds_t(engine::dice().whole(0, 2000)));
    kill(player, SIGKILL);
    int status = 0;
    waitpid(player, &status, 0);
    ASSERT_TRUE(WIFSIGNALED(status));
    for (int64_t told; read(ends[0], &told, sizeof told) == sizeof told;) last = told;
    close(ends[0]);

    ASSERT_TRUE(SaveManager::initData());
    const int64_t owned = GameDataMgr::getItem("92000");
    ASSERT_TRUE(owned == last || owned == last + 1) << owned << " of " << last;
    ASSERT_EQ(PackageDataManager::getItemNum("31101"), owned);  // never half of a purchase
    gained += owned > last;
    last = owned;
  }
  EXPECT_GT(gained, 0);  // some died between the disk and the word of it
}
