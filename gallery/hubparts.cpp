// Parts of the hub's screens that move by themselves.
#include "gallery/board.h"
#include "game/hub/controlcenter.h"
#include "game/modes/competitoritem.h"
#include "game/player/preload.h"
#include "game/ui/flyeffectnode.h"

namespace gallery {
using namespace engine;
using namespace game;
namespace {

New<Node> bracket() {
  auto show = playerStage();
  for (const std::string& sheet : Util::getNeedFrames()) pictures().loadSheet(sheet);
  for (const char* sheet : {"animateframes/victorylight.plist", "animateframes/commonlight.plist"})
    pictures().loadSheet(sheet);
  const char* fighters[] = {"-1", "8100101", "8100105", "8100110"};
  CompetitorItem* cards[7];
  for (int i = 0; i < 7; ++i) {
    cards[i] = &show->add<CompetitorItem>();
    // Each later card stands midway between the two that feed it: cards 0 and 1 at 470 and 345
    // lead to card 4 at 408, cards 2 and 3 to card 5 at 158, and those two to card 6 at 283.
    cards[i]->setPosition(i < 4   ? Vec2{120, 470 - 125 * float(i)}
                          : i < 6 ? Vec2{360, 408 - 250 * float(i - 4)}
                                  : Vec2{600, 283});
    // Only the left column gets its fighters here; fighters has four entries, so the index must
    // stay below 4.
    if (i < 4) cards[i]->setId(fighters[i]);
  }
  // Both arrays are copied into the click, as the locals are gone by then. Fighters 0 and 3 win,
  // which is why "lose" marks cards 1 and 2.
  button(*show, "win", {800, 400}, [cards, fighters] {
    cards[4]->winEffect(fighters[0], 1.2f);
    cards[5]->winEffect(fighters[3], 1.2f);
  });
  button(*show, "lose", {800, 340},
         [cards] { cards[1]->loseEffect(true, true), cards[2]->loseEffect(true, true); });
  button(*show, "reset", {800, 280}, [cards] {
    for (CompetitorItem* card : cards) card->reset();
  });
  return show;
}

New<Node> souls() {
  auto show = playerStage();
  Node& free = show->add<Node>();
  button(*show, "strike", {380, 40}, [&free] { free.add<FlyEffectNode>(Vec2{460, 280}, Vec2{460, 500}); });
  button(*show, "collect", {540, 40}, [&free] {
    // The souls are held weakly during the walk: one that has gone gives null, fails the cast and
    // is passed over.
    for (const Weak<Node>& soul : free.childrenNow())
      if (auto* flies = dynamic_cast<FlyEffectNode*>(soul.get())) flies->collect();
  });
  return show;
}

New<Node> panel() {
  auto show = playerStage();
  // Scaled by the ratio of the widths, so a panel as wide as the screen just fills the stage's
  // width.
  show->add<ControlCenter>(nullptr).setScale(kStage.width / kScreen.width);
  return show;
}

}  // namespace

Shows hubparts() {
  return {{"Bracket", "Who wins moves up; who loses is out.", bracket},
          {"Souls", "They circle until they are called.", souls},
          {"Town panel", "Dots hop where something waits.", panel}};
}

}  // namespace gallery
