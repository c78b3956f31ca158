/*
 * Checks the content build from outside: tests write small source files, run the whole build over
 * them and look at its counts, its faults and the files it leaves. The fixture's sources fit
 * together, and each test then changes, removes or breaks one of them. Both folders stay the same
 * through a test, so a later run meets the results of the earlier ones, which is what the tests of
 * repeated builds rely on.
 */
#include "tools/content/build.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/system/cipher.h"
#include "tests/ownfolder.h"
#include "tools/content/store.h"

namespace content {
namespace {

// A source folder and an out folder of its own for each test.
class BuildTest : public testing::Test {
 protected:
  // The sources depend on each other: the style names a frame dot.png, which comes from the group
  // "dot" in the drawing, which in turn is built only because pictures.json lists it in a sheet.
  void SetUp() override {
    source("layouts/styles.json", R"({"plain": {"type": "button", "picture": "#dot.png"}})");
    source("art/dots.svg",
           "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 9 9'>\n"
           "<g id=\"dot\" data-box=\"-4 -4 8 8\"><path class=\"a\" d=\"M-2-2H2V2H-2Z\"/></g></svg>");
    source("art/pictures.json", R"({"sheets": {"ui/dots": {"zoom": 2, "from": ["dots.svg"]}}})");
    source("tables/item.json", "{\n\"1\": {\"name\": \"剑\"},\n\"2\": {\"name\": \"刀\"}\n}");
  }
  void source(const std::string& file, const std::string& text) {
    writeFile((root_ / "in" / file).string(), text);
  }
  std::string built(const std::string& file) {
    // A missing file reads as empty text, so comparing with "" tells whether a file exists with
    // something in it.
    return readFile((root_ / "out/res" / file).string()).value_or("");
  }
  Result run() { return build((root_ / "in").string(), (root_ / "out").string(), rules(), true); }
  std::string fault() {
    Result result = run();
    // Only the first fault is looked at, and the folder is cut off, so the expected text starts
    // with a path like tables/a.json.
    return result.faults.empty() ? "none" : result.faults[0].substr((root_ / "in/").string().size());
  }
  OwnFolder root_;
};

TEST_F(BuildTest, MakesOnlyWhatChanged) {
  Result all = run();
  ASSERT_TRUE(all.faults.empty()) << all.faults[0];
  Value settings = *Value::parse(*readFile((root_ / "out/settings.json").string()));
  std::string hidden = built("data_s/item.txt");
  // The built table is base64 over a ciphered text, with the key taken from the settings that the
  // same build wrote. The expected text is on one line although the source has several: the build
  // packs it.
  EXPECT_EQ(engine::decipher(*engine::unbase64(hidden), settings["tableKey"].text()),
            R"({"1":{"name":"剑"},"2":{"name":"刀"}})");

  // Nothing changed since the first run, so not a single step may be taken.
  EXPECT_EQ(run().steps, 0);

  source("tables/item.json", R"({"1": {"name": "弓"}})");
  Result one = run();
  // Only the table changed, so just that is made and written, and the pictures are left alone.
  EXPECT_EQ(one.made, 1);
  EXPECT_EQ(one.written, 1);
  EXPECT_NE(built("data_s/item.txt"), hidden);

  // A lost file comes back without any work; a lost source takes its file along.
  std::filesystem::remove(root_ / "out/res/ui/dots.png");
  std::filesystem::remove(root_ / "in/tables/item.json");
  Result back = run();
  // The picture was deleted only from the output, so it has to return without being made again.
  EXPECT_EQ(back.made, 0);
  EXPECT_NE(built("ui/dots.png"), "");
  EXPECT_EQ(built("data_s/item.txt"), "");
}

TEST_F(BuildTest, TellsTheGameItsSettings) {
  run();
  const Value fresh = *Value::parse(built("settings.json"));
  EXPECT_EQ(fresh["apiKey"].text().size(), 20u);
  EXPECT_EQ(fresh["recordKey"].text(), "qinglan1");  // seals the records of all players so far
  // Replaces the settings with two values of one's own; the next run must take them over and not
  // write its defaults over them.
  writeFile((root_ / "out/settings.json").string(), R"({"recordKey": "own", "statAddress": "ours"})");
  run();
  const Value own = *Value::parse(built("settings.json"));
  EXPECT_EQ(own["recordKey"].text(), "own");
  EXPECT_EQ(own["statAddress"].text(), "ours");
}

TEST_F(BuildTest, BrokenSourceNamesItsPlace) {
  struct {
    const char *file, *text, *fault;
  } cases[] = {
      {"tables/a.json", "{\n\"1\": {\"x\": 1},\n\"2\": 5}",
       "tables/a.json:3: the row is no map of fields (2)"},
      {"tables/a.json", "{\n\"1\": {},\n\"1\": {}}", "tables/a.json:2: \"1\" stands twice (1)"},
      {"layouts/a.json", "{\"nodes\": [\n{\"name\": \"a\", \"style\": \"plian\"}]}",
       "layouts/a.json:2: there is no style \"plian\"; close to it: \"plain\" (nodes/0/style)"},
      {"layouts/a.json",
       "{\"nodes\": [\n{\"name\": \"a\", \"style\": \"plain\"},\n{\"in\": \"b\", \"name\": \"c\", \"type\": "
       "\"text\"}]}",
       "layouts/a.json:3: there is no node \"b\" before this; close to it: \"a\" (nodes/1/in)"},
      {"layouts/a.json",
       "{\"nodes\": [\n{\"name\": \"a\", \"style\": \"plain\", \"picture\": \"#dto.png\"}]}",
       "layouts/a.json:2: there is no frame \"dto.png\"; close to it: \"dot.png\" (nodes/0/picture)"},
      {"art/b.svg", "<svg>\n<g>\n</svg>", "none"},  // nobody asks for it
      {"art/b.json", "{\"files\": {\n\"a.png\": \"b.svg\"}}", "art/b.svg:3: </svg> closes <g>"},
  };
  for (const auto& c : cases) {
    source(c.file, c.text);
    EXPECT_EQ(fault(), c.fault);
    // A broken file is removed so that the next case doesn't meet its fault first. b.svg stays on
    // purpose: alone it gives no fault, but the last case asks for it through b.json and then it
    // does.
    if (std::string(c.file) != "art/b.svg") std::filesystem::remove(root_ / "in" / c.file);
  }
}

}  // namespace
}  // namespace content
