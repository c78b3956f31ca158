// Wires the rooms together: the only file that knows them all.
#include <cstdio>

#include "engine/app/app.h"
#include "engine/app/play.h"
#include "engine/system/shell.h"
#include "gallery/gallery.h"

int main(int argc, char** argv) {
  std::vector<std::string> words;
  engine::AppOptions options = engine::AppOptions::parse(argc, argv, words);
  options.title = "江湖";
  engine::App app(std::move(options));
  engine::setShell(engine::desktopShell());
  if (!words.empty() && words[0] != "gallery") {
    std::fprintf(stderr, "There is no \"%s\" to start. Try: gallery, --script FILE\n", words[0].c_str());
    return 1;
  }
  engine::Play::addCommand("gallery",
                           [](const std::string& show) { engine::director().replace(gallery::open(show)); });
  engine::director().replace(gallery::open(words.size() > 1 ? words[1] : ""));
  return app.run();
}
