/*
 * Checks the pieces that a burst body leaves behind, first a single one and then a whole burst.
 * The single piece is thrown up, followed to its highest point, to the ground and to its removal,
 * by running the ring for fixed times. The burst is counted per model, with the numbers taken from
 * a small table installed for the test.
 */
#include "game/battle/fighter/effects.h"

#include "game/battle/fighter/bodydebris.h"
#include "tests/battle/ring.h"

namespace game {
namespace {

using namespace engine;

class EffectsTest : public RingTest {};

TEST_F(EffectsTest, APieceComesDownOnItsLineAndGoes) {
  auto made = Node::make<BodyDebris>(Vec2{500, 200}, Vec2{60, 1500}, "die_blast_01.png");
  made->setGroundPos(120);
  BodyDebris& piece = ring->addChild(std::move(made));
  run(26.0 / 60);  // 25 pixels a frame, one less each
  // It rises by 25 + 24 + ... + 1 = 325 from 200, so its peak is near 525.
  const float top = piece.y();
  EXPECT_GT(top, 500);
  run(1);
  const Vec2 lies = piece.position();
  EXPECT_LT(lies.y, 115);
  EXPECT_GT(lies.y, 60);
  run(0.5);
  EXPECT_EQ(piece.position(), lies);
  EXPECT_EQ(ring->children().size(), 1u);
  run(0.8);
  EXPECT_TRUE(ring->children().empty());
}

TEST_F(EffectsTest, ABodyBurstsIntoAsManyPiecesAsItsModelHas) {
  ASSERT_TRUE(CfgMgr::install(
      "character.txt",
      R"({"0":{"diedebris":"die_blast_","diedebrisnum":0},"1":{"diedebris":"die_blast_","diedebrisnum":12}})"));
  for (const auto& [model, pieces] : {std::pair{"0", 0u}, std::pair{"1", 12u}}) {
    Dummy& c = fighter(CAMP_ENEMY, 400, 100, model);
    Effect::onDieBlast(c);
    run(0.05);
    EXPECT_EQ(ring->children().size(), 1 + pieces);
    for (Node* child : ring->children()) {
      const auto* piece = dynamic_cast<BodyDebris*>(child);
      // A child that is no piece passes by standing in for 100; real pieces may land up to 80 off
      // the body's line.
      EXPECT_NEAR(piece ? piece->getGroundPos() : 100, 100, 80);
    }
    ring->removeChildren();
  }
}

}  // namespace
}  // namespace game
