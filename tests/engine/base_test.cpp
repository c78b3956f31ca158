/*
 * Checks the engine's ground floor: clock, JSON values, UTF-8, ciphers and packing, and the two
 * keepers of files, Saver and Store. The file cases first point files() at a folder of their own.
 * Both keepers hold an older good copy beside the file and fall back on it when the file is
 * damaged; saving over a damaged file must leave that copy alone. Store also brings its own
 * changes together with what another Store has written meanwhile.
 */
#include <gtest/gtest.h>
#include <sched.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <fstream>

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/base/utf8.h"
#include "engine/base/value.h"
#include "engine/system/cipher.h"
#include "engine/system/files.h"
#include "engine/system/saver.h"
#include "engine/system/store.h"
#include "tests/ownfolder.h"

using namespace engine;

// A child is told by the system that the machine has slept for two hours, as far as that can be pretended.
TEST(Clock, CountsTheTimeThatTheMachineSlept) {
  // The exit codes tell a wrong result from a system that does not permit the attempt, which skips
  // the test.
  constexpr int kSlept = 7200, kWrong = 1, kCannot = 2;
  Clock told;
  told.correct(1000000);
  const auto awake = std::chrono::steady_clock::now();
  const pid_t sleeper = fork();
  if (sleeper == 0) {
    // A new time namespace holds for children made afterwards, not for the caller, hence the
    // second fork. The user namespace lets an ordinary user ask for it.
    if (unshare(CLONE_NEWUSER | CLONE_NEWTIME)) _exit(kCannot);
    std::ofstream offsets("/proc/self/timens_offsets");
    if (!(offsets << "boottime " << kSlept << " 0" << std::endl)) _exit(kCannot);
    const pid_t woken = fork();  // the first who lives by that time
    if (woken == 0) {
      const bool counted = told.corrected() >= 1000000 + kSlept && told.corrected() < 1000060 + kSlept;
      // Only the boot time was moved, so the steady clock that frames go by must show no leap.
      const bool jumped = std::chrono::steady_clock::now() - awake > std::chrono::minutes(1);  // frames
      _exit(counted && !jumped ? 0 : kWrong);
    }
    int state = 0;
    waitpid(woken, &state, 0);
    _exit(WEXITSTATUS(state));
  }
  int state = 0;
  waitpid(sleeper, &state, 0);
  if (WEXITSTATUS(state) == kCannot) GTEST_SKIP() << "this system lets nobody pretend";
  EXPECT_EQ(WEXITSTATUS(state), 0);
}

TEST(Value, ReadsWhatItWrites) {
  const char* text = R"({"b":[1,-2.5,1e3,"\u4f60\ud83d\ude00\n"],"a":{"1001":null,"x":true}})";
  const auto v = Value::parse(text);
  ASSERT_TRUE(v);
  EXPECT_EQ(Value::parse(v->write()), v);
  EXPECT_EQ(Value::parse(v->write(true)), v);
  // Entries keep the order of the text; sorted, "a" would come first.
  EXPECT_EQ(v->entries()[0].first, "b");
  EXPECT_EQ(v->path("b.3").text(), "你😀\n");
  // 0.1 + 0.2 is 0.30000000000000004 and needs 17 digits to come back as the same double.
  EXPECT_EQ(Value(0.1 + 0.2), *Value::parse(Value(0.1 + 0.2).write()));
}

TEST(Value, RefusesWhatIsNoJson) {
  for (const char* bad :
       {"", "{", "[1,]", "{\"a\"}", "nul", "\"", "\"\\u12\"", "1 2", "{\"a\":1,}", "+1", "\"\\ud800x\""})
    EXPECT_FALSE(Value::parse(bad)) << bad;
  // Depth has to be limited: a parser that calls itself for each bracket would run out of stack
  // here.
  EXPECT_FALSE(Value::parse(std::string(100000, '[')));
}

TEST(Utf8, CutTextsNeverFail) {
  const std::string text = "剑a客";
  EXPECT_EQ(utf8::length(text), 3u);
  EXPECT_EQ(utf8::part(text, 1, 2), "a客");
  EXPECT_EQ(utf8::width(text), 5);
  // Six bytes are 剑, a and two of the three bytes of 客; the cut character is dropped.
  EXPECT_EQ(utf8::decode(text.substr(0, 6)).size(), 2u);
  EXPECT_EQ(utf8::valid("\xff剑\xe5"), "剑");
}

TEST(Cipher, RoundTripsAndBadInput) {
  for (const size_t size : {1, 3, 4, 5, 1000, 1001}) {
    const std::string bytes = secureBytes(size);
    EXPECT_EQ(decipher(encipher(bytes, "key"), "key"), bytes);
    EXPECT_EQ(unbase64(base64(bytes)), bytes);
    EXPECT_EQ(inflate(deflate(bytes)), bytes);
  }
  EXPECT_EQ(base64("ab"), "YWI=");
  EXPECT_EQ(md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
  // Three characters are no full group of four, and the question mark below is not in the
  // alphabet.
  EXPECT_FALSE(unbase64("YW="));
  EXPECT_FALSE(unbase64("Y?I="));
  EXPECT_FALSE(inflate("rubbish"));
  // The unpacked size of 5000 exceeds the limit given.
  EXPECT_FALSE(inflate(deflate(std::string(5000, 'x')), 4000));
  EXPECT_FALSE(decipher("short", "key"));
}

TEST(Saver, ADamagedFileCostsNothing) {
  const OwnFolder folder;
  files().setWritable(folder);
  // Signs that do not belong in a file name are left out, so the files below are called
  // player.save.
  Saver saver("../play er", "key");
  EXPECT_FALSE(saver.load());
  EXPECT_TRUE(saver.save("first"));
  EXPECT_TRUE(saver.save("second"));
  EXPECT_EQ(saver.load(), "second");
  // Broken off in the middle of writing: the temporary file is there, the old one still stands.
  files().write("player.save.part", "sec");
  EXPECT_EQ(saver.load(), "second");
  files().write("player.save", "rubbish");
  EXPECT_EQ(saver.load(), "first");
  // "first" is the only good copy now. If the rubbish were moved into its place, the next load
  // would find nothing.
  EXPECT_TRUE(saver.save("third"));  // the damaged file must not displace the good copy
  files().write("player.save", "");
  EXPECT_EQ(saver.load(), "first");
  EXPECT_FALSE(files().write("../out", "x"));
  EXPECT_FALSE(files().write("/tmp/out", "x"));
}

TEST(Store, AFullDiskOnlyDelays) {
  const OwnFolder folder;
  files().setWritable(folder);
  std::filesystem::create_directory(folder / "settings.json");  // nothing can be written there
  Store store;
  store.set("ACCOUNTID", "guest1");
  engine::clock().setByHand(0);
  EXPECT_FALSE(store.flush());
  std::filesystem::remove(folder / "settings.json");
  // After a failure the next attempt is due a whole second later: at 0.5 nothing is written yet,
  // at 1.0 it is.
  engine::clock().advance(0.5);
  store.flushWhenDue();
  EXPECT_EQ(files().readWritable("settings.json"), "");
  engine::clock().advance(0.5);
  store.flushWhenDue();
  store.reload();
  EXPECT_EQ(store.text("ACCOUNTID"), "guest1");
}

// Two windows on one folder: in one she becomes somebody, in the other she only closes it.
TEST(Store, TwoGamesForgetNothingOfEachOther) {
  const OwnFolder folder;
  files().setWritable(folder.string());
  Store one, other;
  EXPECT_FALSE(one.has("DEVICE") || other.has("DEVICE"));  // both began before there was a file
  one.set("DEVICE", "mine");
  one.flush();
  one.set("ACCOUNT", "key");
  one.erase("DEVICE");
  one.flush();
  // This store has never seen ACCOUNT and knows nothing of the erased DEVICE. It must add its own
  // change to the file as it stands, neither dropping the one nor bringing back the other.
  other.set("STARTS", 2);
  other.flush();
  Store next;
  EXPECT_EQ(next.text("ACCOUNT"), "key");
  EXPECT_FALSE(next.has("DEVICE"));
  EXPECT_EQ(next.whole("STARTS"), 2);
}

TEST(Store, ADamagedFileLosesNobodysAccount) {
  const OwnFolder folder;
  files().setWritable(folder);
  files().write("settings.json", R"({"ACCOUNTID": "guest1"})");  // without a check sum, as it once was
  Store store;
  EXPECT_EQ(store.text("ACCOUNTID"), "guest1");
  store.set("volume", 0.30000000000000004);
  EXPECT_TRUE(store.flush());
  const std::string good = files().readWritable("settings.json");
  std::string changed = good;
  // guest1 becomes quest1, which is still good JSON, so only the check sum can tell.
  changed[changed.find("guest1")] = 'q';
  for (const std::string& bad : {changed, good.substr(0, 20), std::string()}) {
    files().write("settings.json", bad);
    store.reload();
    EXPECT_EQ(store.text("ACCOUNTID"), "guest1") << bad;
  }
  store.set("volume", 1);
  store.flush();  // the damaged file must not displace the good copy
  files().write("settings.json", "rubbish");
  store.reload();
  EXPECT_EQ(store.text("ACCOUNTID"), "guest1");
  files().write("settings.json", good);
  // Without the older copy the good file has to do by itself.
  files().remove("settings.json.old");
  store.reload();
  EXPECT_EQ(store.text("ACCOUNTID"), "guest1");
  EXPECT_FALSE(store.has("checksum"));
}
