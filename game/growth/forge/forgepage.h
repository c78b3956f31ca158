// One of the forge's five pages: what stands beside the furnace. It shows what the choice means and does what
// its buttons say. Each deed is done and saved before it is shown.
#pragma once
#include "engine/widget/widget.h"
#include "game/growth/forge/strengthalllayer.h"

namespace game {

class ForgePage : public engine::Node {
 public:
  ForgePage(StrengthAllLayer& forge, engine::Node& area) : forge(forge), area(area) {}
  virtual void show() = 0;  // after every change of the choice or the bag
  virtual void turned() {}  // the page has been opened
  virtual void picked() {}  // something was tapped in the rack's second list
  // A deed is being shown, and the forge is refreshed at its end.
  virtual bool isAtWork() const { return false; }

 protected:
  ForgeChoice& choice() const { return forge.choice; }
  const ItemId& piece() const { return forge.choice.piece(); }
  // The slip about the piece, or what to do without one. A new slip drops onto its nails.
  void showSlip(engine::Node& info, engine::Node& none);
  // Name, grade and "(grade/limit)"; a soul has its name alone.
  static void showName(engine::Node& row, const ItemId& id);
  static void showAttribute(engine::Node& row, const ItemId& id);  // attack of weapons, life of clothes
  // A material in its crucible, and how much there is of how much it takes. Answers whether that is enough.
  static bool showNeed(engine::Node& pot, const Reward& need, bool needFirst = false);
  static std::string soulText(const ItemId& id);                             // what it restrains, a line each
  PriceRow& addPrice(engine::Node& at, engine::Color ink, float size = 28);  // begins at its place
  void effect(std::string_view name, engine::Vec2 at);
  // All about a gem or a soul, with the button of that mode (DetailMatInfo). When it closes, what was picked
  // in the rack is dropped.
  void openDetail(const ItemId& id, const char* mode, std::function<void()> confirmed);
  // True when it was done. Otherwise the player is told why not, or led to where money can be had.
  static bool isDone(const Transaction::Outcome& outcome);

  static constexpr int kPopup = 30;  // lies above the page

  StrengthAllLayer& forge;
  engine::Node& area;  // in the layout
};

// The lighter words on the forge's walls and irons.
inline constexpr engine::Color kOnIron = engine::Color::hex(0xf3e3bd);

// Above the top bar, too, and gone with the forge.
void openAbove(engine::Node& forge, engine::New<engine::Node> shown);

// The seven grades as slanting sticks, as many as the piece can reach; the ones that it has are coloured.
void showSticks(engine::Node& at, int grade, int limit, float pitch);

engine::New<ForgePage> makeStrengthenPage(StrengthAllLayer& forge, engine::Node& area);
engine::New<ForgePage> makeAdvancePage(StrengthAllLayer& forge, engine::Node& area);
engine::New<ForgePage> makeGemsPage(StrengthAllLayer& forge, engine::Node& area);
engine::New<ForgePage> makeSoulsPage(StrengthAllLayer& forge, engine::Node& area);
engine::New<ForgePage> makeCombinePage(StrengthAllLayer& forge, engine::Node& area);

}  // namespace game
