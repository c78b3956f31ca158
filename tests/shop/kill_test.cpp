// The game dies at any moment of a draw: the ticket is gone and its prize is there, or neither.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "game/player/lottery.h"
#include "tests/player/fixture.h"

namespace game {
namespace {

using DrawTest = PlayerTest;

TEST_F(DrawTest, DeathLeavesNoHalfDraw) {
  constexpr int kDeaths = 60;
  constexpr int64_t kTickets = 1000000;
  CfgMgr::install("lottery_cfg_1.txt", R"({"1":[{"zone":1,"type":2,"per":1,"itemid":"96000","itemnum":1}]})");
  engine::store().set("DATAFILENAME", "u1");
  GameDataMgr::setItem("98001", kTickets);
  GameDataMgr::save();
  GameDataMgr::writeNow();
  int64_t drawn = 0;
  for (int death = 0; death < kDeaths; ++death) {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    const pid_t player = fork();
    ASSERT_GE(player, 0);
    if (player == 0) {
      // The child draws and writes until it is killed. It reports once, after the first draw is on
      // disk, so each round is sure to use at least one ticket.
      for (bool told = false;; told = true) {
        Lottery::strike(false);
        GameDataMgr::writeNow();
        if (!told && write(ends[1], "!", 1) != 1) _exit(1);
      }
    }
    char began = 0;
    ASSERT_EQ(read(ends[0], &began, 1), 1);
    // A random wait of up to two milliseconds lets death strike at a different point of drawing or
    // writing each time.
    usleep(useconds_t(engine::dice().whole(0, 2000)));
    kill(player, SIGKILL);
    waitpid(player, nullptr, 0);
    close(ends[0]);
    close(ends[1]);

    // Reads back what the dead child left on disk. One ticket buys one prize, so both counts must
    // agree, and the next child goes on from this record.
    ASSERT_TRUE(SaveManager::initData());
    const int64_t used = kTickets - GameDataMgr::getItem("98001");
    ASSERT_GT(used, drawn);
    ASSERT_EQ(GameDataMgr::getItem("96000"), used);
    drawn = used;
  }
}

}  // namespace
}  // namespace game
