// How long a bag of 500 pieces takes to open, and a frame of it while it is scrolled.
#include "game/player/bag.h"

#include "engine/base/clock.h"
#include "engine/draw/canvas.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "game/growth/bag/packageitemlayer.h"
#include "game/ui/rootscene.h"
#include "tests/bench/works.h"

using namespace engine;
using namespace game;

namespace {

constexpr int kPieces = 500;

// The constructor orders the shared state: the search path is set before the sheets are loaded,
// the record is emptied before the pieces go in, and the root scene has had a frame before open()
// adds a layer to it.
struct Screen {
  Screen() : renderer(makeRenderer(RenderMode::Memory)) {
    files().setSearchPath({"build/res"});
    engine::clock().setByHand(1e9);
    GameDataMgr::setRecord({});
    for (const char* sheet : {"ui/kit.plist", "commonUI.plist"}) pictures().loadSheet(sheet);
    constexpr const char* kinds[] = {"211020533", "212040533", "213030313", "220100510", "230010111"};
    // The five kinds take turns, so the 500 pieces are 100 of each.
    for (int i = 0; i < kPieces; ++i) PackageDataManager::addItem(kinds[i % 5]);
    director().setInterval(1.0 / 60);
    director().replace(Node::make<RootScene>());
    director().frame();
  }
  std::unique_ptr<Renderer> renderer;
};

void draw(Renderer& renderer) {
  director().frame();
  director().draw(renderer.begin());
  renderer.end();
}

PackageItemLayer& open() { return director().running()->add<PackageItemLayer>(ScreenArguments()); }

}  // namespace

double bagOpens() {
  Screen screen;
  // Opening, first drawing and removal are all inside the measured time. Each round builds the
  // layer anew, hence just 2 warm-up rounds and 20 measured ones.
  return median(
      [&] {
        PackageItemLayer& bag = open();
        draw(*screen.renderer);
        bag.removeFromParent();
      },
      2, 20);
}

double bagScrolls() {
  Screen screen;
  Knapsack* list = nullptr;
  open().walk([&](Node& node) {
    if (auto* found = dynamic_cast<Knapsack*>(&node)) list = found;
  });
  double percent = 0;
  return median([&] {
    // Every round moves on by half a percent and goes back to 0 after 100, so a full pass takes
    // 201 rounds.
    list->jumpTo(0, percent = percent < 100 ? percent + 0.5 : 0);
    draw(*screen.renderer);
  });
}
