/*
 * Draws a whole row in its constructor, from the table row and the player's progress. Nothing is
 * updated afterwards: to fold, unfold or refresh it, the owner makes a new one. The parts are
 * placed from the middle of the upper strip, so they look the same in both heights, and the
 * progress panel fills the space beneath.
 */
#include "game/growth/deeds/detailachieveitem.h"

#include <algorithm>

#include "game/player/achieve.h"
#include "game/player/profile.h"
#include "game/ui/colors.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr float kWide = 568, kFolded = 86, kUnfolded = 164;
constexpr int kReached = 2;
// On the branch that is drawn on the board, from its middle.
constexpr Vec2 kTwig[] = {{346, -8}, {378, 6}, {409, 1}, {441, 13}};

// In the thinner letters of sentences.
Label& writeLine(Node& board, const std::string& text, Vec2 at, float size, Color color, float anchor = 0) {
  Label& line = UIUtil::write(board, text, at, size, color, anchor);
  line.setFont(Label::kTextFont, size);
  return line;
}

}  // namespace

DetailAchieveItem::DetailAchieveItem(const AchievementInfo& row, bool isDetail) {
  const float high = isDetail ? kUnfolded : kFolded;
  setSize({kWide, high});
  setTouchable(true);
  setName("deed_" + std::to_string(row.type));
  // Added before the strip, so that the strip is drawn over it: the paper's top edge is at 111,
  // while the strip begins at 78.
  if (isDetail) showProgress(row);

  // The strip's middle at the left edge: 164 - 43 = 121 when unfolded, 43 when folded.
  const Vec2 left{0, high - kFolded / 2};
  const bool isDone = GameDataMgr::getAchieveStatus(row.id) == kReached;
  add<Sprite>(isDone ? "ui2/detailinfo/archieve2.png" : "ui2/detailinfo/archieve1.png")
      .setPosition(kWide / 2, left.y);
  showChain(row.type, left);
  add<Sprite>("ui2/detailinfo/archieve5.png").setPosition(512, left.y);

  UIUtil::write(*this, row.name, left + Vec2{32, 12}, 24, kInk, 0);
  writeLine(*this, std::to_string(int64_t(row.value)), {512, left.y + 2}, 22, kInk, 0.5f);
  if (row.fname.empty()) return;
  const float caption = writeLine(*this, "可获得称号:", left + Vec2{32, -19}, 18, kGrey).width();
  // The title begins 8 beyond the measured end of the caption, whatever the caption's width.
  writeLine(*this, row.fname, left + Vec2{40 + caption, -19}, 18,
            inked(GameDataMgr::getFlagColorByLevel(row.flevel)));
}

void DetailAchieveItem::showChain(int type, Vec2 middle) {
  const GameDataMgr::AchieveCount count = GameDataMgr::getAchieveOverCount(type);
  // There are four places on the branch. With 6 in the chain and 5 over, four full blossoms are
  // drawn and the rest is left out.
  for (int i = 0; i < std::min(count.all, int(std::size(kTwig))); ++i)
    add<Sprite>(i < count.over ? "ui2/detailinfo/archieve6.png" : "ui2/detailinfo/archieve7.png")
        .setPosition(middle + kTwig[i]);
}

void DetailAchieveItem::showProgress(const AchievementInfo& row) {
  Sprite& paper = add<Sprite>("ui2/detailinfo/archieve8.png");
  paper.setSize({kWide - 8, 118});
  paper.setPosition(kWide / 2, 52);
  writeLine(*this, row.desc, {40, 58}, 20, kInk);

  // Capped at the goal, so 12 of 10 is told as 10/10 and the bar stops at 100.
  const double reached = std::min(double(GameDataMgr::getArchieveProgress(row.id)), row.num);
  Sprite& trough = add<Sprite>("#bar-back.png");
  trough.setSize({504, 28});
  trough.setPosition(kWide / 2, 24);
  LoadingBar& bar = add<LoadingBar>("#bar-gold.png");
  bar.setSize({480, 18});
  bar.setAnchor(0.5f, 0.5f);
  bar.setPosition(kWide / 2, 24);
  // A goal of 0 gives a full bar instead of a division by zero; 7 of 10 gives 70.
  bar.setPercent(row.num > 0 ? reached / row.num * 100 : 100);
  const std::string progress = std::to_string(int64_t(reached)) + "/" + std::to_string(int64_t(row.num));
  UIUtil::outline(writeLine(*this, progress, {kWide / 2, 25}, 18, kCream, 0.5f));
}

}  // namespace game
