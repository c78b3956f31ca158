/*
 * Gives the forge's pages their common tools: rows and pots that are filled from an item id, the
 * detail window, and the answer to a failed deed. The drawing helpers read the bag at each call
 * and keep nothing, so a page repeats them after every change. Windows opened from here may
 * outlive the page or close before it, and for that reason their callbacks are wrapped in
 * guarded().
 */
#include "game/growth/forge/forgepage.h"

#include <algorithm>

#include "game/growth/bag/detailmatinfo.h"
#include "game/player/bag.h"
#include "game/player/clothes.h"
#include "game/player/weapons.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/depths.h"
#include "game/ui/rootscene.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace Bag = PackageDataManager;

// The node hangs on the root scene and not on the forge, so the forge's end would not take it
// along; the exit hook does that. The guard covers the case that it has closed by itself before.
// Without a running scene nothing is opened.
void openAbove(Node& forge, New<Node> shown) {
  RootScene* scene = RootScene::running();
  if (!scene) return;
  Node& kept = scene->addChild(std::move(shown), depth::kGuideGift);
  forge.atExit(guarded(kept, [&kept] { kept.removeFromParent(); }));
}

void ForgePage::showSlip(Node& info, Node& none) {
  const bool has = !piece().empty();
  none.setVisible(!has);
  // Has to be asked before the visibility is set below. The drop plays only when the slip was
  // hidden, so changing from one piece to another does not repeat it.
  if (has && !info.isVisible()) {
    info.setY(24);
    info.run(ease(Ease::BackOut, engine::moveTo(0.22, {})));
  }
  info.setVisible(has);
}

void ForgePage::showName(Node& row, const ItemId& id) {
  Text& name = UIUtil::bindWidget<Text>(row, "info_1");
  name.setText(id.isSoul() ? UIUtil::getSoulFullName(id) : UIUtil::getNameById(id));
  const bool hasGrade = id.isEquip();
  UIUtil::narrow(name, hasGrade ? 170 : 268);
  Sprite& frame = UIUtil::bindWidget<Sprite>(row, "info_2");
  Text& grade = UIUtil::bindWidget<Text>(row, "info_3");
  frame.setVisible(hasGrade);
  grade.setVisible(hasGrade);
  if (!hasGrade) return;
  const int now = Bag::getPJ(id), limit = Bag::getEquipLimitPJById(id);
  // There are frames for 1 to 7, so grade 0 borrows the first one while the text still says 0.
  frame.setPicture("#frame-" + std::to_string(std::clamp(now, 1, 7)) + ".png");
  grade.setText("(" + std::to_string(now) + "/" + std::to_string(limit) + ")");
}

void ForgePage::showAttribute(Node& row, const ItemId& id) {
  const bool isWeapon = id.kind() == Bag::TYPE_WEAPON;
  const double value = isWeapon ? GameDataMgr::getWeaponDamage(id) : GameDataMgr::getClothesQX(id);
  UIUtil::setText(row, "info_1", isWeapon ? "攻击" : "气血");
  UIUtil::setText(row, "info_2", UIUtil::attrText(value));
}

// With 3 held of 5 needed the text reads "3/5", or "5/3" with needFirst, and the icon is dimmed.
bool ForgePage::showNeed(Node& pot, const Reward& need, bool needFirst) {
  const int64_t held = Bag::getNum(need.id);
  const bool isEnough = held >= need.num;
  Sprite& icon = UIUtil::bindWidget<Sprite>(pot, "icon");
  icon.setPicture(UIUtil::getPackageItemIconById(need.id));
  icon.setOpacity(isEnough ? 255 : 100);
  Text& number = UIUtil::bindWidget<Text>(pot, "num");
  const auto of = [](int64_t a, int64_t b) { return std::to_string(a) + "/" + std::to_string(b); };
  number.setText(needFirst ? of(need.num, held) : of(held, need.num));
  number.setColor(isEnough ? Color::hex(0xa9dfc4) : Color::hex(0xff8a70));
  UIUtil::narrow(number, 78);
  return isEnough;
}

std::string ForgePage::soulText(const ItemId& id) {
  std::string text = UIUtil::getSoulAttrDesc(id);
  // Only the first "% " is split: the percent sign stays, and the space after it becomes the line
  // break. A text without one is left whole.
  if (const size_t gap = text.find("% "); gap != std::string::npos) text[gap + 1] = '\n';
  return text;
}

PriceRow& ForgePage::addPrice(Node& at, Color ink, float size) {
  PriceRow& row = at.add<PriceRow>(Reward{}, size);
  row.setAnchor(0, 0.5f);
  row.setInk(ink);
  return row;
}

void ForgePage::effect(std::string_view name, Vec2 at) {
  CsbLoader::playCsb(*this, std::string(name) + "/" + std::string(name) + ".csb", {.pos = at, .stayT = 2});
}

void ForgePage::openDetail(const ItemId& id, const char* mode, std::function<void()> confirmed) {
  auto info = Node::make<DetailMatInfo>(DetailMatInfo::Settings{
      .id = id, .from = mode, .callback = guarded(*this, [confirmed = std::move(confirmed)](DetailMatInfo&) {
                                confirmed();
                              })});
  info->atExit(guarded(*this, [this, id] {
    // If something else has been picked by the time the window closes, dropping would throw away
    // the new pick and not the one shown here.
    if (choice().picked() != id) return;  // another one was tapped
    choice().drop();
    forge.rack->sync();
  }));
  forge.addChild(std::move(info), kPopup);
}

bool ForgePage::isDone(const Transaction::Outcome& outcome) {
  if (outcome.ok) return true;
  // A given reason comes before the lacking id. Without a reason, an id that the bag knows is a
  // material, and anything else is taken as something to be charged.
  if (!outcome.why.empty())
    UIUtil::toast(outcome.why);
  else if (PackageDataManager::isValidId(outcome.lacking))
    UIUtil::toast("材料不足哦!");
  else
    UIUtil::askCharge(outcome.lacking);
  return false;
}

void showSticks(Node& at, int grade, int limit, float pitch) {
  // Cleared first, so that it can be called again on the same node without doubling the sticks.
  at.removeChildren();
  // At most seven are drawn. Grade 3 with limit 5 gives three coloured sticks at 0, 1 and 2 times
  // the pitch, then two empty ones. DlgStrengthEnd finds the newest by the name set here.
  for (int i = 1; i <= std::min(limit, 7); ++i) {
    Sprite& stick = at.add<Sprite>(i <= grade ? "ui/forge/stick.png" : "ui/forge/stick-empty.png");
    stick.setName("jieping_stick_" + std::to_string(i));
    stick.setPosition(pitch * float(i - 1), 0);
    if (i <= grade) stick.setColor(kGradeColors[i - 1]);
  }
}

}  // namespace game
