/*
 * Builds the feast for a new level: guests around a table, the player's own figure among them, and
 * the values that rose from the old level to the new. The constructor sets up the figures and the
 * gains first, then hides the rest and starts the timed entrance. Values that did not rise stay
 * hidden, and the others are moved together so that the row remains centred.
 */
#include "game/growth/notices/lvlupinfodlg.h"

#include "engine/figure/figure.h"
#include "engine/widget/widget.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"
#include "game/ui/outfit.h"
#include "game/ui/rolefigure.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kBowl = "ui/feast/bowl.png";
// Distance between two neighbouring columns of the layout; showGains moves them by whole and half
// steps of it.
constexpr float kColumn = 276;  // of what has risen

struct Guest {
  const char* figure;
  Vec2 at;
  float size;  // below 0 she looks to the right
};
constexpr Guest kGuests[] = {
    {"spine/pipanv", {160, 206}, -1.3f},  {"spine/tiejiang", {282, 176}, -1.3f},
    {"spine/aluo", {432, 202}, -1.3f},    {"spine/old_farmer", {1142, 206}, 1.3f},
    {"spine/zhanggui", {992, 192}, 1.3f}, {"spine/shifu", {836, 194}, 1.3f},
};

}  // namespace

lvlupInfoDlg::lvlupInfoDlg(const ScreenArguments& arguments)
    : LvlupBaseDlg("ui2/lvlupInfoDlg.csb", arguments) {
  stat_ = "lvlup_dlg";
  showGuests();
  showGains();
  setText("lvl_txt", std::to_string(data()["lvend"].integer(1)));
  setText("info_bottom", "江湖地位就是实力的反映。");

  hide({"btn_sure", "info_bottom", "lvl_txt"});
  slideStrips(0.3, 1.3);
  Node& level = UIUtil::bindWidget(*contentnode, "lvl_txt");
  // The number is both transparent and of no size, so it needs the fade and the growth together;
  // with one alone it would stay unseen.
  level.setScale(0);
  level.run(sequence(delay(0.6), together(fadeIn(0.1), ease(Ease::BounceOut, scaleTo(0.2, 1)))));
  fadeInAfter(1.7, "info_bottom");
  fadeInAfter(1.8, "btn_sure");
}

void lvlupInfoDlg::showGuests() {
  Node& table = UIUtil::bindWidget(*contentnode, "guests");
  double late = 0;
  for (const Guest& guest : kGuests) {
    auto& figure = table.add<Figure>(guest.figure);
    figure.setPosition(guest.at);
    // The sign of size mirrors the figure sideways only. The height takes the absolute value, or
    // she would stand on her head.
    figure.setScale(guest.size, std::abs(guest.size));
    figure.setAnimation("daiji", true);
    if (!figure.hasAnimation("toast")) continue;  // who has her hands full of a lute
    figure.setSlotPicture("weapon_1", kBowl);
    figure.setFade("daiji", "toast", 0.25);
    // late grows only for guests that can toast, so they start at 0.13, 0.26, 0.39 seconds and so
    // on, with no gap for one who was skipped.
    figure.after(late += 0.13, [&figure] { figure.setAnimation("toast", true); });  // not all at once
  }
  RoleFigure& she = UIUtil::showRole(table, {612, 180}, true, false, 1.5f);
  moveJianqi(she.body());
  she.body().setSlotPicture("weapon_1", kBowl);
  she.playAnimation("toast", true);
}

void lvlupInfoDlg::showGains() {
  // Stands in for a level without a row. It is static because row returns a reference to it.
  static const PlayerLevel kNone;
  const auto row = [this](const char* key) -> const PlayerLevel& {
    const PlayerLevel* found = CfgMgr::getPlayerLvlInfo().find(data()[key].integer());
    return found ? *found : kNone;
  };
  const PlayerLevel &before = row("lvstart"), &after = row("lvend");
  const std::pair<double, double> values[] = {
      {before.magic, after.magic}, {before.equip, after.equip}, {double(before.power), double(after.power)}};
  const auto rises = [](const auto& value) { return value.first < value.second; };
  const auto text = [](double value) { return std::to_string(int64_t(value)); };
  // Half a column to the right for each value that did not rise. If only the first and third rise,
  // shift starts at 276 / 2 = 138; the second takes it to -138. Columns at 0 and 552 thus land at
  // 138 and 414, evenly around the middle at 276.
  float shift = kColumn * float(std::size(values) - std::ranges::count_if(values, rises)) / 2;
  for (int i = 1; i <= 3; ++i) {
    const std::string n = std::to_string(i);
    const auto& value = values[i - 1];
    setText("txt" + n + "_1", text(value.first));
    setText("txt" + n + "_2", text(value.second));
    if (!rises(value)) shift -= kColumn;  // the next ones take its place
    for (const std::string& part :
         {"icon_" + n, "key" + n, "arrow_" + n, "txt" + n + "_1", "txt" + n + "_2"}) {
      Node& node = UIUtil::bindWidget(*contentnode, part);
      node.setX(node.x() + shift);
      // Each part is hidden, but only those of a risen value get a fade, at 1.0, 1.2 and 1.4
      // seconds for the three columns.
      hide({part});
      if (rises(value)) fadeInAfter(0.8 + 0.2 * i, part);
    }
  }
}

}  // namespace game
