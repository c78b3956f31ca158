// A game that is killed while it saves loses nothing that was paid.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "game/core/identity.h"
#include "game/player/bag.h"
#include "game/player/lottery.h"
#include "game/player/transaction.h"
#include "tests/player/fixture.h"

using namespace game;

class KillTest : public PlayerTest {
 protected:
  void SetUp() override {
    PlayerTest::SetUp();
    Util::setDataFileName("u1");
    if (access("/dev/shm", W_OK) != 0) return;
    std::filesystem::remove_all(folder_);  // in memory, so that hundreds of lives pass in seconds
    folder_ = "/dev/shm" / folder_.filename();
    engine::files().setWritable(folder_.string());
  }
  // A life that does the same without end, and after each time that came back tells a number. Death comes at
  // some moment after the first. `last` is the last number that was told.
  static void liveAndDie(const std::function<int64_t()>& act, int64_t& last) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t player = fork();
    ASSERT_GE(player, 0);
    if (player == 0) {
      close(ends[0]);
      for (int64_t number; (number = act(), write(ends[1], &number, sizeof number)) == sizeof number;)
        continue;
      _exit(1);
    }
    close(ends[1]);
    ASSERT_EQ(read(ends[0], &last, sizeof last), ssize_t(sizeof last));
    usleep(useconds_t(engine::dice().whole(0, 2000)));
    kill(player, SIGKILL);
    int status = 0;
    waitpid(player, &status, 0);
    ASSERT_TRUE(WIFSIGNALED(status));
    for (int64_t told; read(ends[0], &told, sizeof told) == sizeof told;) last = told;
    close(ends[0]);
    ASSERT_TRUE(SaveManager::initData());
  }
};

TEST_F(KillTest, WhatWasPaidIsThereAfterAnyDeath) {
  int64_t last = 0, gained = 0;
  for (int death = 0; death < 300; ++death) {
    const auto buy = [] {
      Transaction("pay").give({{"92000", 1}, {"31101", 1}}).paid().commit();
      return GameDataMgr::getItem("92000");
    };
    ASSERT_NO_FATAL_FAILURE(liveAndDie(buy, last));
    const int64_t owned = GameDataMgr::getItem("92000");
    ASSERT_TRUE(owned == last || owned == last + 1) << owned << " of " << last;
    ASSERT_EQ(PackageDataManager::getItemNum("31101"), owned);  // never half of a purchase
    gained += owned > last;
    last = owned;
  }
  EXPECT_GT(gained, 0);  // some died between the disk and the word of it
}

// The ticket is gone and its prize is there, or neither.
TEST_F(KillTest, DeathLeavesNoHalfDraw) {
  constexpr int64_t kTickets = 1000000;
  CfgMgr::install("lottery_cfg_1.txt", R"({"1":[{"zone":1,"type":2,"per":1,"itemid":"96000","itemnum":1}]})");
  GameDataMgr::setItem("98001", kTickets);
  GameDataMgr::save();
  GameDataMgr::writeNow();
  int64_t last = 0, drawn = 0;
  for (int death = 0; death < 60; ++death) {
    const auto draw = [] {
      Lottery::strike(false);
      GameDataMgr::writeNow();
      return GameDataMgr::getItem("96000");
    };
    ASSERT_NO_FATAL_FAILURE(liveAndDie(draw, last));
    const int64_t used = kTickets - GameDataMgr::getItem("98001");
    ASSERT_GT(used, drawn);
    ASSERT_EQ(GameDataMgr::getItem("96000"), used);
    drawn = used;
  }
}
