/*
 * Goes through the equipment table, pairs each weapon, dress or trinket with the first matching
 * piece in the bag, and shows one kind at a time as a scrolling grid. The three lists are built
 * once, in the constructor, so what enters the bag later doesn't appear until the dialog is built
 * anew. A tab change runs showTab, which throws the old cells away and adds new ones. A tap on a
 * cell runs select, which moves the mark, fills the detail panel and dresses the figure.
 */
#include "game/growth/collectdlg.h"

#include <algorithm>
#include <map>

#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/core/texts.h"
#include "game/player/bag.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/rolefigure.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;
namespace Bag = PackageDataManager;
namespace {

struct Page {
  int kind;
  const char* pictures;
};
// The order matters: row 0 is tab 1, stands at wrapraido1 and fills entries_[0]. Another row would
// also need a larger entries_ and a longer tab loop.
constexpr Page kPages[] = {{Bag::TYPE_WEAPON, "ui2/collect/ui_tupu_bingpi_"},
                           {Bag::TYPE_CLOTHE, "ui2/collect/ui_tupu_shenzhuang_"},
                           {Bag::TYPE_DECOR, "ui2/collect/ui_tupu_shiping_"}};
constexpr int kColumns = 4;
constexpr float kWide = 500, kLowest = 460, kRow = 135, kColumn = 120, kEdge = 60;
constexpr float kCell = 0.72f;

// A piece as it would be found: the model alone has no grade.
ItemId findOf(const ItemId& model) {
  // The first row that shares the model wins; a model without a row comes back unchanged.
  for (const EquipStart& row : CfgMgr::getEquipSoulIdsInfo())
    if (ItemId(row.id).base() == model) return ItemId(row.id);
  return model;
}

SquareIcon& addIcon(Node& parent, const ItemId& id, int grade) {
  SquareIcon& icon = parent.add<SquareIcon>();
  icon.setPicture(UIUtil::getItemResPath(id));
  icon.setGrades({grade, grade});
  return icon;
}

}  // namespace

CollectDlg::CollectDlg(const ScreenArguments& arguments)
    : BaseDlg("ui2/CollectDlg.csb"),
      list_(UIUtil::bindWidget<ScrollView>(*contentnode, "list")),
      none_(UIUtil::bindWidget(*contentnode, "layout_none")),
      detail_(UIUtil::bindWidget(*contentnode, "layout_detail")) {
  setName("CollectDlg");
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
  she_ = &UIUtil::showRole(UIUtil::bindWidget(*contentnode, "role_node"), {}, true, false, 1.85f);
  she_->playAnimation("admire", true);

  tabs_ = &contentnode->add<RadioMenu>();
  for (int i = 0; i < 3; ++i)
    tabs_->addItem(Node::make<RadioMenu::Tab>(kPages[i].pictures))
        .setPosition(UIUtil::bindWidget(*contentnode, "wrapraido" + std::to_string(i + 1)).position());
  // Pages count from 1: a missing idx gives 1, 0 is raised to 1 and 7 is lowered to 3. The
  // callback is set after this choice, so the opening page is filled by the delayed call below.
  tabs_->select(int(std::clamp<int64_t>(arguments["idx"].integer(1), 1, 3)));
  tabs_->onSelectedCallback = [this](RadioMenu& menu, RadioMenu::Tab&, RadioMenu::Tab&) {
    showTab(menu.getCurIndex());
  };
  listEntries();
  none_.setVisible(true);
  detail_.setVisible(false);
  // Asks for the tab when the delay ends, so one tapped in the meantime is kept.
  after(0.1, [this] { showTab(tabs_->getCurIndex()); });
}

void CollectDlg::onEnter() {
  setZ(depth::kTopBar + 1);  // fills the whole screen
  BaseDlg::onEnter();
}

void CollectDlg::listEntries() {
  std::map<ItemId, ItemId> held;  // model to its first piece
  // try_emplace leaves an existing entry alone, so a second piece of the same model is passed
  // over, whatever its grade.
  for (const auto& [id, item] : Bag::getPackge()) held.try_emplace(id.base(), id);
  for (const Equip& row : CfgMgr::getEquipInfo()) {
    const auto page = std::ranges::find(kPages, ItemId(row.id).kind(), &Page::kind);
    if (page == std::end(kPages)) continue;
    const auto own = held.find(ItemId(row.id));
    // An owned entry carries the bag's id, so that the grade and name are those of her piece; the
    // others carry the table's id.
    entries_[size_t(page - kPages)].push_back(own == held.end() ? Entry{ItemId(row.id), false}
                                                                : Entry{own->second, true});
  }
  for (auto& page : entries_)  // so that weapons stand by their schools
    std::ranges::sort(page, {}, [](const Entry& entry) { return entry.id.base().number(); });
}

// Takes the tab's number, from 1, and must come after listEntries. The detail panel closes, since
// what it told belonged to a cell that goes away here.
void CollectDlg::showTab(int index) {
  none_.setVisible(true);
  detail_.setVisible(false);
  const std::vector<Entry>& entries = entries_[size_t(index - 1)];
  list_.inner().removeChildren();
  // Rounds up: 9 entries give (9 + 3) / 4 = 3 rows, and none give 0.
  const int rows = (int(entries.size()) + kColumns - 1) / kColumns;
  // Three rows need 405 and are raised to 460, so that a short page still hangs from the top; four
  // rows take 540.
  const float high = std::max(float(rows) * kRow, kLowest);
  list_.setInnerSize({kWide, high});
  // Runs to the end of the last row, so that the rail is whole even where no piece stands on it.
  for (int i = 0; i < rows * kColumns; ++i) {
    // Heights are taken from the top edge: with high at 460, cell 5 is in column 1 of row 1, at
    // 180, 265.
    const Vec2 at{kEdge + float(i % kColumns) * kColumn, high - kEdge - float(i / kColumns) * kRow};
    Sprite& rail = list_.inner().add<Sprite>("ui/loft/rail.png");
    rail.setPosition(at.x, at.y - 60);
    if (size_t(i) < entries.size()) addCell(entries[size_t(i)], at);
  }
  list_.jumpToTop();
  const auto write = [this](const char* name, int64_t count) {
    UIUtil::setText(*contentnode, name, std::to_string(count));
  };
  write("num_1", std::ssize(entries));
  write("num_2", std::ranges::count(entries, true, &Entry::isHave));
}

void CollectDlg::addCell(const Entry& entry, Vec2 at) {
  // A piece that she lacks is drawn with grade 1, and greyed below.
  SquareIcon& cell = addIcon(list_.inner(), entry.id, entry.isHave ? Bag::getEquipMaxPJ(entry.id) : 1);
  cell.setName("entry_" + entry.id.base().text());
  cell.setPosition(at);
  cell.setScale(kCell);
  if (!entry.isHave) Util::grayCascade(&cell);
  // Lets the touch go on to the list, so that a drag can begin on a cell.
  cell.setSwallows(false);
  cell.onClick([this, &cell, entry] { select(cell, entry); });

  Label& name = list_.inner().add<Label>(UIUtil::getNameById(entry.id), 18.f, Label::kTextFont);
  // Shrinks the letters in proportion: a name 152 wide gets 18 * 114 / 152 = 13.5.
  if (name.width() > kColumn - 6) name.setFontSize(18 * (kColumn - 6) / name.width());
  name.setColor(entry.isHave ? kInk : kGrey);
  name.setPosition(at.x, at.y - 60);
  name.setZ(1);
}

void CollectDlg::select(SquareIcon& cell, const Entry& entry) {
  audio::playSound(AudioUtil::UIEffect.at("btn_click"));
  // The old mark goes before the new one is set, so a second tap on the same cell leaves it
  // chosen. The reference is weak, because showTab may have removed that cell.
  if (selected_) selected_->setChosen(false);
  selected_ = cell;
  cell.setChosen(true);
  showDetail(entry);
  tryOn(entry.id);
}

void CollectDlg::showDetail(const Entry& entry) {
  none_.setVisible(false);
  detail_.setVisible(true);
  const int grade = Bag::getEquipMaxPJ(entry.id);
  // The holder keeps its children between taps, so the last icon has to go first.
  if (shown_) shown_->removeFromParent();
  SquareIcon& cell = addIcon(UIUtil::bindWidget(detail_, "item_node"), entry.id, grade);
  cell.setScale(0.6f);
  cell.run(ease(Ease::BackOut, scaleTo(0.2, 1.05f)));
  shown_ = cell;

  UIUtil::bindWidget<Image>(detail_, "yy_icon")
      .setPicture(entry.isHave ? "ui2/collect/ui_tupu_yongyou.png" : "ui2/collect/ui_tupu_weiyongyou.png");
  UIUtil::bindWidget<Image>(detail_, "jp_icon")
      .setPicture("ui2/detailinfo/jiping_" + std::to_string(grade) + ".png");
  // May find no row; the description then falls back to a stock sentence and the source to number
  // 1.
  const Equip* row = CfgMgr::getEquipInfo().find(entry.id.base());
  const auto write = [this](const char* name, const std::string& text) {
    UIUtil::setText(detail_, name, text);
  };
  write("name", UIUtil::getNameById(entry.id));
  write("jp_lvl", Util::getCNNumber(grade) + "阶");
  write("detail_info", row && !row->desc.empty() ? row->desc : "寻常装备,没有描述");
  write("info_from", UIUtil::getDropFromInfoById(row ? row->dropfromid : 1));
}

// Only before the mirror: nothing is worn by it.
void CollectDlg::tryOn(const ItemId& id) {
  // A copy of the record is changed and handed to the figure, so the real one keeps what she
  // wears.
  SaveRecord mirror = GameDataMgr::record();
  const ItemId piece = id.isFull() ? id : findOf(id);
  // A trinket matches neither line: she then stands in her own clothes again, without what was
  // tried on before.
  if (id.kind() == Bag::TYPE_WEAPON) mirror.curWeapons = piece;
  if (id.kind() == Bag::TYPE_CLOTHE) mirror.curClothes = piece;
  she_->changeShow(mirror);
  she_->playAnimation("admire", true);
}

}  // namespace game
