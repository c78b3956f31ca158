/*
 * Turns one page of mall goods into a list of card rows. The look decides the way it scrolls:
 * cards wider than the standard size stand in one sideways line, others in rows of four that
 * scroll up and down. The constructor works out row count and cell size, then hands the list a
 * function that builds a row by its number.
 */
#include "game/shop/goods/goodsshelf.h"

#include "game/player/goods.h"

namespace game {
using namespace engine;
namespace {

constexpr size_t kColumns = 4;
constexpr float kGap = 12;

bool isInLine(GoodsLook look) { return GoodsItem::sizeOf(look).width > GoodsCard::kSize.width; }

}  // namespace

GoodsShelf::GoodsShelf(Settings settings)
    : ListView(isInLine(settings.look) ? Way::Horizontal : Way::Vertical) {
  const std::vector<const Goods*> goods = GameDataMgr::getMallPage(settings.page);
  const bool inLine = isInLine(settings.look);
  // Rounds up, so 9 goods in 4 columns give (9 + 3) / 4 = 3 rows, and an empty page gives 0.
  const size_t columns = inLine ? 1 : kColumns, rows = (goods.size() + columns - 1) / columns;
  Size card = GoodsItem::sizeOf(settings.look);
  if (!inLine && rows == 1) card.height *= 2;  // few goods take the whole shelf
  const Size cell = inLine ? Size{card.width + kGap, kPlace.height} : Size{kPlace.width, card.height};
  setName("list");
  setPosition(kPlace.x, kPlace.y);
  setSize({kPlace.width, kPlace.height});
  setClips(true);
  setBounce(!inLine);
  // Captured by value, since rows are built as they come into view, after the constructor's locals
  // are gone.
  setRows(rows, cell, [goods, settings, card, cell, columns](size_t row) {
    auto line = Node::make<Node>();
    line->setSize(cell);
    // The second condition ends the last row early: with 9 goods, row 2 holds one card.
    for (size_t i = 0; i < columns && row * columns + i < goods.size(); ++i) {
      const Goods& one = *goods[row * columns + i];
      auto& item = line->add<GoodsItem>(settings.look, settings.page, one, settings.changTab, card);
      item.setPosition(cell.width / float(columns) * (float(i) + 0.5f), cell.height / 2);
      if (settings.tapped) item.onClick([tapped = settings.tapped, &one, &item] { tapped(one, item); });
    }
    return line;
  });
}

}  // namespace game
