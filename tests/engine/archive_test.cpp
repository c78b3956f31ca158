/*
 * Packs small zip files with libzip, hands them to unpack and notes its callbacks in one line of
 * text, which the cases compare. The answers arrive while the director runs frames, so unpackAll
 * keeps turning them until an end or a reason comes. The writable folder lies one level inside the
 * test's own folder, so that a file written outside it would be seen.
 */
#include "engine/system/archive.h"

#include <gtest/gtest.h>
#include <sys/stat.h>
#include <zip.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "tests/ownfolder.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

class Archive : public testing::Test {
 protected:
  void SetUp() override {
    before_ = files().writable();
    files().setWritable(folder_ / "home");
  }
  void TearDown() override { files().setWritable(before_); }

  // libzip does not copy the texts here and reads them in zip_close, so the entries must live
  // until then. An entry whose name equals link is marked as a symbolic link: the Unix mode sits
  // in the upper 16 bits of its attributes.
  void pack(const std::vector<std::pair<std::string, std::string>>& entries, const std::string& link = "") {
    const std::string path = files().writable() + "/a.zip";
    fs::remove(path);
    zip_t* zip = zip_open(path.c_str(), ZIP_CREATE, nullptr);
    for (const auto& [name, text] : entries) {
      const zip_int64_t i = zip_file_add(
          zip, name.c_str(), zip_source_buffer(zip, text.data(), text.size(), 0), ZIP_FL_ENC_UTF_8);
      if (name == link) {
        zip_file_set_external_attributes(zip, zip_uint64_t(i), 0, ZIP_OPSYS_UNIX,
                                         zip_uint32_t(S_IFLNK | 0777) << 16);
      }
    }
    ASSERT_EQ(zip_close(zip), 0);
  }
  // "begin", numbers of progress, then "end" or why not.
  std::string unpackAll(uint64_t most = 1 << 20) {
    std::string told;
    bool over = false;
    unpack("a.zip", "out", kForever,
           {[&] { told += "begin "; }, [&] { told += "end", over = true; },
            [&](int done, int all) { told += std::to_string(done) + "/" + std::to_string(all) + " "; },
            [&](const std::string& why) { told += why, over = true; }},
           most);
    // No callback may come before unpack has returned.
    EXPECT_EQ(told, "");
    // Gives up after 2000 frames, at least two seconds, so a missing answer fails instead of
    // hanging.
    for (int i = 0; i < 2000 && !over; ++i) {
      director().frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return told;
  }
  bool wroteNothing() const {
    // The outer folder may hold just one entry, home; a second one would be a file that got out.
    return !fs::exists(folder_ / "home/out") && std::distance(fs::directory_iterator(folder_), {}) == 1;
  }

  std::string before_;
  OwnFolder folder_;
};

TEST_F(Archive, Unpacks) {
  const std::string long_text(5000, 'x');
  pack({{"a.txt", "one"}, {"deep/b.txt", long_text}});
  EXPECT_EQ(unpackAll(), "begin 1/2 2/2 end");
  EXPECT_EQ(files().readWritable("out/a.txt"), "one");
  EXPECT_EQ(files().readWritable("out/deep/b.txt"), long_text);
}

TEST_F(Archive, RefusesBeforeItWrites) {
  // In the last case neither file is too big alone, but 4 + 3 bytes exceed the 6 allowed together.
  const struct {
    std::string name, link;
    uint64_t most;
  } cases[] = {{"../up.txt", "", 1000},  {"/abs.txt", "", 1000}, {"deep/../../up.txt", "", 1000},
               {"..\\up.txt", "", 1000}, {"link", "link", 1000}, {"big.txt", "", 6}};
  for (const auto& c : cases) {
    // The good file comes first, so it would be on the disk already if entries were checked one by
    // one while writing.
    pack({{"good.txt", "good"}, {c.name, "bad"}}, c.link);
    const std::string told = unpackAll(c.most);
    // "begin " has six characters, so more than eight means that a reason follows.
    EXPECT_TRUE(told.starts_with("begin ") && told.size() > 8 && told.find("end") == told.npos)
        << c.name << told;
    EXPECT_TRUE(wroteNothing()) << c.name;
  }
}

TEST_F(Archive, DamagedOnesFailAlone) {
  pack({{"a.txt", std::string(3000, 'a') + "b"}, {"b.txt", "two"}});
  const std::string whole = files().readWritable("a.zip");
  // The directory of a zip stands at its end, so each of these cuts damages it.
  for (size_t cut : {size_t(0), size_t(10), whole.size() / 2, whole.size() - 5}) {
    files().write("a.zip", whole.substr(0, cut));
    EXPECT_EQ(unpackAll().find("end"), std::string::npos) << cut;
  }
  for (size_t i = 0; i < whole.size(); i += 3) {
    std::string bad = whole;
    // The pattern is not zero, so the byte really changes. It may lie where it does no harm, so
    // success is allowed.
    bad[i] = char(bad[i] ^ 0x55);
    files().write("a.zip", bad);
    unpackAll();  // any answer is good, but there is one
  }
}

}  // namespace
}  // namespace engine
