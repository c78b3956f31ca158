/*
 * Publishes zip packages at a service in this process, lets the game's updaters fetch them over
 * HTTP, and compares the reported results, the code version and the files on the disk with what is
 * expected. The fixture answers "askfor" with start() and then runs the director's frames while
 * the update goes on. The tests count on starting at code version 2.0.2, so a package must be
 * newer than that to be installed. The last two put a small query server of their own before the
 * service, to choose exactly what is offered.
 */
#include "game/online/hotupdate.h"

#include <zip.h>

#include "game/online/download.h"
#include "tests/online/fixture.h"

namespace game {
namespace {

using engine::Value;

class HotUpdateTest : public OnlineTest {
 protected:
  void SetUp() override {
    OnlineTest::SetUp();
    switches().CONFIG_HOTUPDATE = true;
    engine::files().setSearchPath({(folder_ / "res").string()});
    DownLoadUpdateRes::dropOld();
  }

  // The whole road, agreeing to everything; the results in order, each once.
  Texts update() {
    Texts heard;
    DownLoadUpdateRes update([&](std::string_view result, const Value&) {
      // Only neighbours are compared: a run of "progress" becomes one entry, but the "progress" of
      // a second package comes after other results and is kept.
      if (heard.empty() || heard.back() != result) heard.emplace_back(result);
      if (result == "askfor") loader_->start();
    });
    // Must be set before checkVersion(), because the callback starts the download through it. It
    // points at a local and is good only until update() returns.
    loader_ = &update;
    update.checkVersion();
    frames(20);
    return heard;
  }
  std::string installed(const char* name) {
    // Looks only in the writable folder, not along the search path. A file that isn't there reads
    // as "", which the tests use to show that nothing was installed.
    return engine::files().readWritable(std::string("orvo/") + name);
  }

  DownLoadUpdateRes* loader_ = nullptr;
};

TEST_F(HotUpdateTest, PackagesChainUntilNothingNewerIsOffered) {
  // Added out of order on purpose. From 2.0.2 the road is 2.0.3, then 2.0.10: compared as text,
  // "2.0.10" would come before "2.0.3". 2.0.1 is older than the game and must not touch b.png.
  service->packages.add("2.0.10", {{"ui2/a.png", "second"}, {"settings.json", R"({"apiKey": "THEIRS"})"}});
  service->packages.add("2.0.3", {{"ui2/a.png", "first"}, {"ui2/b.png", "stays"}});
  service->packages.add("2.0.1", {{"ui2/b.png", "too old"}});
  // The results of one package. Two are installed, so the list is expected twice, with a single
  // "success" after the last.
  const Texts once = {"askfor", "downloadbegin", "progress", "unzipbegin", "unzipprogress"};
  Texts twice = once;
  twice.insert(twice.end(), once.begin(), once.end());
  twice.emplace_back("success");
  EXPECT_EQ(update(), twice);
  EXPECT_EQ(Util::getCodeVersion(), "2.0.10");
  EXPECT_EQ(installed("ui2/a.png"), "second");
  EXPECT_EQ(installed("ui2/b.png"), "stays");
  DownLoadUpdateRes::useFiles();
  EXPECT_EQ(engine::files().read("ui2/a.png"), "second");
  EXPECT_EQ(buildSetting("apiKey"), "KEY");  // no package changes whom the game trusts
  EXPECT_EQ(update(), Texts{"success"});

  // The game itself was replaced by a newer one: its packages are older now.
  switches().CONFIG_CODEVERSION = "2.1.0";
  // The installed 2.0.10 is older than 2.1.0, so its files go and the game's own version counts
  // again.
  DownLoadUpdateRes::dropOld();
  EXPECT_EQ(Util::getCodeVersion(), "2.1.0");
  EXPECT_EQ(installed("ui2/b.png"), "");
  // The switch outlives this test's own changes, and the other tests expect 2.0.2.
  switches().CONFIG_CODEVERSION = "2.0.2";
}

TEST_F(HotUpdateTest, ABadPackageIsRefusedWhole) {
  // Four ways out of the folder: upwards, an absolute path, upwards after one step down, and a
  // drive with a backslash. The good file comes first in the list, so a package unpacked up to the
  // bad name would leave it behind.
  for (const char* name : {"../out.png", "/tmp/out.png", "a/../../out.png", "c:\\out.png"}) {
    service->packages.add("2.0.3", {{"good.png", "x"}, {name, "y"}});
    EXPECT_EQ(update().back(), "failed_verify") << name;
    EXPECT_EQ(installed("good.png"), "") << name;
  }
  // A link.
  zip_t* zip = zip_open((folder_ / "service/packages/2.0.3.zip").c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  zip_file_add(zip, "good.png", zip_source_buffer(zip, "x", 1, 0), 0);
  // A link is stored as an ordinary entry whose content is its target. The 0 leaves the buffer
  // with the caller, and libzip reads it only in zip_close(), so it has to live until then;
  // literals do.
  const auto link = zip_file_add(zip, "link", zip_source_buffer(zip, "/etc", 4, 0), 0);
  // The upper 16 bits hold the Unix mode: 0120000 marks a symbolic link, 0777 are its permissions.
  zip_file_set_external_attributes(zip, zip_uint64_t(link), 0, ZIP_OPSYS_UNIX, 0120777u << 16);
  zip_close(zip);
  EXPECT_EQ(update().back(), "failed_verify");
  EXPECT_EQ(installed("good.png"), "");
  EXPECT_EQ(Util::getCodeVersion(), "2.0.2");
}

TEST_F(HotUpdateTest, EveryFailureEndsOnce) {
  HttpClient::HTTP_TIMEOUT = 0.1;
  service->packages.add("2.0.3", {{"a.png", "x"}});
  // The end tells how far it came: a bad answer to the query is "failed_check", a transfer that
  // breaks is "failed_download", and one that arrives with the wrong content is "failed_verify".
  const struct {
    const char* weather;
    const char* end;
  } cases[] = {{"status 500", "failed_check"},           {"rubbish packageApi", "failed_check"},
               {"silent packageApi", "failed_check"},    {"cut packageApi", "failed_check"},
               {"refuse /packages/", "failed_download"}, {"cut /packages/", "failed_download"},
               {"rubbish /packages/", "failed_verify"}};
  for (const auto& c : cases) {
    weather(c.weather);
    const Texts heard = update();
    EXPECT_EQ(heard.back(), c.end) << c.weather;
    EXPECT_EQ(std::count(heard.begin(), heard.end(), c.end), 1) << c.weather;
    EXPECT_EQ(Util::getCodeVersion(), "2.0.2") << c.weather;
  }
  weather("good");
  // 2.0.3 is still on offer, but with the switch off it ends in "success" without asking.
  switches().CONFIG_HOTUPDATE = false;
  EXPECT_EQ(update(), Texts{"success"});
}

// A service of few words: one answer to every query, the package at the second of the other hosts alone.
TEST_F(HotUpdateTest, TriesTheOtherHostsAndTakesNothingOld) {
  service->packages.add("2.0.3", {{"a.png", "x"}});
  const std::string zip = (folder_ / "service/packages/2.0.3.zip").string();
  // Captured by reference, so the assignment further down changes what the running server offers.
  std::string offered = "2.0.3";
  const webservice::HttpServer query(0, [&](const webservice::Request&) {
    Value answer = Value::Map{{"error_code", 1}, {"version", offered}, {"md5", engine::md5File(zip)}};
    // Nothing is expected to listen at port 1. The address in the offer and downloadHost1 both
    // lead there, so the file can come only from downloadHost2.
    answer.set("durl", engine::base64("http://127.0.0.1:1/packages/2.0.3.zip"));
    return webservice::Reply{.status = 200, .body = answer.write()};
  });
  switches().CONFIG_SERVER_MAIN_ADDRESS = "http://127.0.0.1:" + std::to_string(query.port());
  std::ofstream(folder_ / "res/settings.json")
      << R"({"downloadHost1": "http://127.0.0.1:1", "downloadHost2": ")" << service->address() << "\"}";
  EXPECT_EQ(update().back(), "success");  // offered again and again, but taken once
  EXPECT_EQ(installed("a.png"), "x");
  offered = "2.0.1";
  EXPECT_EQ(update(), Texts{"success"});
}

// The first downloader: one question, one file, into the writable folder itself.
TEST_F(HotUpdateTest, TheFirstServiceIsUnderstood) {
  service->packages.add("2.0.3", {{"extra/a.png", "x"}});
  const std::string zip = (folder_ / "service/packages/2.0.3.zip").string();
  std::string sum = engine::md5File(zip);
  const webservice::HttpServer query(0, [&](const webservice::Request&) {
    // The fileSize is not the real one, as even an empty zip has 22 bytes; the first round
    // succeeds all the same.
    const Value offer = Value::Map{{"fileSize", 9}, {"dlcFile", "2.0.3.zip"}, {"md5", sum}};
    return webservice::Reply{.body = Value(Value::Map{{"code", 1}, {"queryDlcResponse", offer}}).write()};
  });
  std::ofstream(folder_ / "res/settings.json")
      << R"({"contentQuery": "http://127.0.0.1:)" << query.port() << R"(", "contentFiles": ")"
      << service->address() << "/packages\"}";
  // A leftover in the folder that is about to be updated. It must be gone afterwards: the new
  // content replaces the folder and isn't merged into it.
  engine::files().write("extra/old.png", "x");
  for (const char* end : {"success", "failed"}) {
    std::string last;
    DownLoad* loader = nullptr;
    DownLoad load({"extra", [&](std::string_view result, const Value&) {
                     last = result;
                     if (result == "askfor") loader->start();
                   }});
    // The callback was made before the object existed and reaches it through this pointer, so it
    // has to be set before checkVersion().
    loader = &load;
    load.checkVersion();
    frames(20);
    EXPECT_EQ(last, end);
    EXPECT_EQ(engine::files().readWritable("extra/a.png"), "x");
    EXPECT_EQ(engine::files().readWritable("extra/old.png"), "");
    // The second round is offered the same zip with a sum that doesn't match. It ends in "failed",
    // and a.png from the first round must still be there.
    sum = "another";
  }
}

}  // namespace
}  // namespace game
