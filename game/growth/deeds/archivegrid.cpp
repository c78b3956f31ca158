/*
 * Lays out sixteen icons in rows of five, marks the first two as archived and keeps at most one
 * selected through a shared callback; the popup beside it shows a single icon that takes no touch.
 */
#include "game/growth/deeds/archivegrid.h"

#include "game/ui/util/bind.h"

namespace game {
using namespace engine;
namespace {

constexpr int kEntries = 16, kWon = 2, kColumns = 5;
constexpr Vec2 kFirst{60, 458}, kStep{120, -124};

}  // namespace

ArchiveGrid::ArchiveGrid() : BaseDlg("ui2/ArchiveGrid.csb") {
  setName("ArchiveGrid");
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
  Node& page = UIUtil::bindWidget(*contentnode, "achivepv");
  // Clears the other icons and leaves the tapped one as it is. It reads icons_ at the time of the
  // tap, when the loop below has filled it.
  const auto choose = [this](IconArchiveItem& tapped) {
    for (IconArchiveItem* other : icons_)
      if (other != &tapped) other->setSelected(false);
  };
  for (int i = 0; i < kEntries; ++i) {
    auto& icon = page.add<IconArchiveItem>(
        IconArchiveItem::Settings{.id = std::to_string(i + 1), .callback = choose, .target = this});
    icon.setName("archive_" + icon.id);
    // The negative step leads downwards: i = 7 is column 2 of row 1, at 300, 334.
    icon.setPosition(kFirst.x + kStep.x * float(i % kColumns), kFirst.y + kStep.y * float(i / kColumns));
    icon.setArchived(i < kWon);
    icons_.push_back(&icon);
  }
}

DetailArchiveInfo::DetailArchiveInfo(const ScreenArguments& arguments)
    : DetailPopup("ui2/DetailArchiveInfo_vk2.csb", ItemId(arguments["id"].text()), posOf(arguments)) {
  UIUtil::bindWidget(contentnode, "wrap_icon")
      .add<IconArchiveItem>(IconArchiveItem::Settings{.id = "1", .isShowName = false, .isTouch = false});
  // Without an id the layout's own text stays.
  if (!id.empty()) UIUtil::setText(contentnode, "name", "成就名称" + id.text());
}

}  // namespace game
