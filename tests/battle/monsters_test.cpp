/*
 * Sets monsters on the heroine and checks whom their skills hurt, when, and what stays behind. A
 * skill is either begun whole through doAttack, with its animation and states, or only its effect
 * is called by name through strike. For the tests over the whole table, eachSkill picks the
 * skills, begin places both fighters, and framesUntilHurt waits for the first wound. It looks for
 * any change from the life that begin gave her, so the two belong together in this order.
 */
#include <algorithm>

#include "game/battle/fighter/enemy.h"
#include "tests/battle/heroine.h"

namespace game {
namespace {

using namespace engine;

class MonstersTest : public RoleTest {
 protected:
  static bool holds(const CharacterBase& c, std::string_view buff) { return held(c, buff) > 0; }

  // Whatever the tables let monsters do, once.
  static void eachSkill(const std::function<void(const Enemy&, const SkillRef&)>& f) {
    // Monsters share skills, and each id is tried only with the first one who has it.
    std::set<int> tried;
    for (const Enemy& enemy : CfgMgr::getEnemyInfo()) {
      // One rank of each kind is enough: only ids that end in 010 are taken, and allies are left
      // out.
      if (enemy.ally || !enemy.id.ends_with("010")) continue;
      std::vector<int> skills = enemy.attack;
      skills.insert(skills.end(), enemy.skill.begin(), enemy.skill.end());
      for (const int id : skills) {
        const SkillRef skill = SkillBook::loadSkill(id);
        // A blow out of a jump is begun by his will alone.
        if (skill->functions.empty() || skill->jump > 0 || !tried.insert(id).second) continue;
        SCOPED_TRACE(enemy.name + " " + std::to_string(id) + " " + skill->name);
        f(enemy, skill);
      }
    }
  }
  // Against her, so far away; she can take it.
  CharacterBase& begin(const Enemy& enemy, const SkillRef& skill, float apart) {
    // She may still be lying or protected from the skill before, so both are undone before the new
    // one begins. Her life is set last and to a round number that framesUntilHurt knows.
    role->status.closeInvincible();
    role->states.forceStay();
    role->putAt({400, 100});
    role->stats.mLife = role->stats.mMaxLife = 1e6;
    CharacterBase& c = monster(enemy.id, 400 + apart);
    EXPECT_TRUE(c.states.doAttack(skill, role));
    return c;
  }
  int framesUntilHurt() {  // 480: never
    int frames = 0;
    while (frames < 480 && role->stats.mLife == 1e6) step(), ++frames;
    return frames;
  }
  // These needn't hurt anybody.
  const std::set<int> helps = {1200902, 1200903, 1201003, 1201602, 1202503,
                               1400404, 1400904, 1400504, 1400605, 1400707};
};

// From the nearest place and the farthest one where he would begin it.
TEST_F(MonstersTest, ABlowReachesWhomItIsBegunFor) {
  eachSkill([this](const Enemy& enemy, const SkillRef& skill) {
    // The skill 1400708 is left out here and is tried from one distance only, in the next test.
    if (helps.contains(skill->id) || skill->id == 1400708) return;
    // Five inside either end of the range, and never farther than 700. A range from 60 to 300 is
    // tried at 65 and 295, one up to 900 at 700.
    for (const double apart : {skill->xmin + 5, std::min(skill->xmax - 5, 700.0)}) {
      SCOPED_TRACE(int(apart));
      CharacterBase& c = begin(enemy, skill, float(apart));
      EXPECT_LT(framesUntilHurt(), 480);
      // The field's list of enemies and the tree of nodes are separate, so he has to leave both.
      place->enemys.clear();
      c.removeFromParent();
      run(4);  // until she neither lies nor fears
    }
  });
}

// What the table lets a monster do can be seen coming, hurts whom it is for, and leaves him as he was.
TEST_F(MonstersTest, EachSkillOfEachMonsterWarnsAndHurts) {
  size_t tried = 0;
  eachSkill([&](const Enemy& enemy, const SkillRef& skill) {
    ++tried;
    // The middle of the range, kept between 60 and 400: a range from 0 to 1000 has its middle at
    // 500 and is tried at 400.
    CharacterBase& c = begin(enemy, skill, float(std::clamp((skill->xmin + skill->xmax) / 2, 60.0, 400.0)));
    const int frames = framesUntilHurt();
    if (!helps.contains(skill->id)) {
      EXPECT_LT(frames, 480);
      // At least 21 frames pass before the first wound, so that she can see it coming.
      EXPECT_GE(frames, 21);
    }
    run(4);
    EXPECT_FALSE(c.status.mSkillInvincible);
    EXPECT_FALSE(c.states.is(State::attacking));
    place->enemys.clear();
    c.removeFromParent();
    // Missiles still in the air would hurt her during the next skill and be taken for its blow.
    for (HurtArea* area : areas()) area->removeFromParent();
    run(0.05);
  });
  EXPECT_GE(tried, 25u);
}

TEST_F(MonstersTest, DartsFlyDownAheadOfWhoeverThrowsThem) {
  for (const bool right : {true, false}) {
    CharacterBase& c = monster("12004010", 700);
    c.setRight(right);
    strike(c, "onDart3DownAttack", nullptr);
    const std::vector<HurtArea*> darts = areas();
    ASSERT_EQ(darts.size(), 3u);
    for (const HurtArea* dart : darts) {
      EXPECT_LT(dart->velocity().y, 0);
      EXPECT_EQ(dart->velocity().x > 0, right);
    }
    run(0.5);  // in the ground by now
    EXPECT_TRUE(areas().empty());
    c.removeFromParent();
  }
}

TEST_F(MonstersTest, AnArrowPointsWhereItFliesWhereverItsArcherLooks) {
  CharacterBase& c = monster("12003010", 700);
  for (const bool right : {true, false})
    for (const float x : {500.f, 700.f, 900.f}) {
      c.setRight(right);
      const Vec2 way = Vec2{x, 100} - Vec2{700, 500};
      // He stands still and only turns, so the arrow's way depends on x alone: from 700 to 700 it
      // falls straight down, to 500 and 900 it leans to either side.
      HurtArea& arrow = SkillBook::applyPosArrow(c, {700, 500}, {x, 100}, 0.5);
      run(0.1);
      const Node& picture = *arrow.children().back();
      // One step along the picture's own axis, measured in the world. This takes in each turn and
      // mirroring of the nodes above it, so a picture flipped with its archer would show here.
      const Vec2 tip = picture.toWorld(Vec2{1, 0}) - picture.toWorld(Vec2{});
      EXPECT_NEAR(std::atan2(tip.y, tip.x), std::atan2(way.y, way.x), 0.01) << right << " " << x;
    }
}

TEST_F(MonstersTest, ABoltGoesThroughARowAndAPlainOneEndsInTheFirst) {
  CharacterBase& c = monster("12010010", 900);
  for (const char* function : {"junuOnceAttack", "onJunubingAttack"}) {
    // A wooden friend at 250, behind her as the shooter at 900 sees it. A bolt must go through her
    // to reach him.
    CharacterBase& behind =
        place->add<CharacterBase>(Placement{.pos = {250, 100}, .camp = CAMP_FRIEND, .isWood = true}, row());
    behind.setRight(true);
    role->status.closeInvincible();
    const double hers = role->stats.mLife = role->stats.mMaxLife = 1e6;
    strike(c, function, role);
    run(1);
    EXPECT_LT(role->stats.mLife, hers);
    // The names are compared as text, since two pointers to equal literals needn't be equal.
    EXPECT_EQ(behind.stats.mLife < 10000, function == std::string("junuOnceAttack"));
    behind.removeFromParent();
  }
}

TEST_F(MonstersTest, ArrowsThatFallKeepToTheirOwnMarks) {
  role->stats.mLife = role->stats.mMaxLife = 1e6;
  CharacterBase &one = monster("12003010", 800), &other = monster("12003010", 900);
  strike(one, "onArrowFallAttack", role);
  run(0.35);  // the first has aimed
  // She moves between the two shots, so the first mark must stay at 400 and the second be set at
  // 200.
  role->putAt({200, 100});
  strike(other, "onArrowFallAttack", role);
  std::set<float> marks;
  for (int i = 0; i < 120; ++i) {
    step();
    // Each place where a mark is seen goes into the set. A mark that followed her would leave more
    // than two.
    for (const HurtArea* area : areas())
      if (area->area && area->endpos.y == 100) marks.insert(area->area->x());
  }
  EXPECT_EQ(marks, (std::set<float>{200, 400}));
  EXPECT_TRUE(areas().empty());
}

TEST_F(MonstersTest, AFireRockThatMissesBurnsTheGround) {
  CharacterBase& c = monster("12010010", 900);
  const auto burns = [&] {
    // Weak handles tell a new patch from one that has burnt out, and each patch is counted once
    // however many steps it lasts.
    std::vector<Weak<HurtArea>> seen;
    for (int i = 0; i < 180; ++i) {
      step();
      for (HurtArea* area : areas())
        if (area->rect && std::ranges::find(seen, Weak<HurtArea>(area)) == seen.end()) seen.push_back(area);
    }
    return seen.size();
  };
  role->stats.mLife = role->stats.mMaxLife = 1e6;
  strike(c, "onToushicheAttack", role);
  EXPECT_EQ(burns(), 0u);
  EXPECT_LT(role->stats.mLife, 1e6);
  strike(c, "onToushicheAttack", role);
  // She leaves after the throw, so the rock comes down where she was. It misses and leaves three
  // patches of fire.
  role->putAt({50, 100});
  EXPECT_EQ(burns(), 3u);
}

TEST_F(MonstersTest, ARockFromTheSkyFallsOnItsMarkOrNotAtAll) {
  CharacterBase& c = monster("12010010", 900);
  role->stats.mLife = role->stats.mMaxLife = 1e6;
  strike(c, "onToushicheSkill", role);
  run(1.3);
  ASSERT_EQ(areas().size(), 1u);
  const Weak<HurtArea> rock = areas().front();
  const Weak<Node> mark = rock->area;
  ASSERT_TRUE(mark);
  const Vec2 at = mark->position();
  Vec2 last;
  for (int i = 0; i < 90 && rock; ++i) {
    // The place is noted before each step, because the rock can't be asked any more once it has
    // fallen.
    last = rock->position();
    step();
  }
  EXPECT_LT(std::abs(last.x - at.x), 60);
  EXPECT_FALSE(mark);

  CharacterBase& gone = foe(300);
  run(1);
  strike(c, "onToushicheSkill", &gone);
  // The target goes before the rock appears, and then none may fall.
  gone.removeFromParent();
  run(1.3);
  EXPECT_TRUE(areas().empty());
}

TEST_F(MonstersTest, TheSongHealsAllAsSoonAsOneNeedsIt) {
  CharacterBase &singer = monster("12009010", 700), &hurt = monster("12001010", 800),
                &far = monster("12001010", 1200);
  for (CharacterBase* c : {&hurt, &far}) c->stats.mLife = c->getMaxLife() * 0.4;
  const double before = hurt.stats.mLife, away = far.stats.mLife;
  strike(singer, "onPipaBuffAttack", nullptr);
  EXPECT_NEAR(hurt.stats.mLife, before + 0.1 * hurt.getMaxLife(), 1);
  EXPECT_EQ(far.stats.mLife, away);
  // Now nobody within reach needs healing; the far one still does but is too distant to count. So
  // the song gives a buff instead, one of the two and not both.
  hurt.stats.mLife = hurt.getMaxLife();
  strike(singer, "onPipaBuffAttack", nullptr);
  for (const CharacterBase* c : {&singer, &hurt}) EXPECT_NE(holds(*c, "1003"), holds(*c, "1004"));
  EXPECT_FALSE(holds(far, "1003") || holds(far, "1004"));
}

TEST_F(MonstersTest, WhoHasRisenOnHerSideSingsForHerAndNotForHerFoes) {
  CharacterBase& ward = monster("12001010", 750);
  place->convoy = ward;
  // Newcomers go into the list of enemies. It is emptied of the ward first, so that the swap
  // carries the singer alone over to the friends; whoever comes after the swap is a foe again.
  place->enemys.clear();
  CharacterBase& singer = monster("12009010", 700);
  std::swap(place->enemys, place->friends);
  singer.setCamp(CAMP_FRIEND);
  CharacterBase& foe = monster("12001010", 800);
  role->stats.mLife = ward.stats.mLife = 100, foe.stats.mLife = 1;
  strike(singer, "onPipaBuffAttack", nullptr);
  EXPECT_GT(role->stats.mLife, 100);
  EXPECT_GT(ward.stats.mLife, 100);
  EXPECT_EQ(foe.stats.mLife, 1);
}

TEST_F(MonstersTest, AWardIsSeenOnceAndGoesWithItsTime) {
  CharacterBase &priest = monster("12025010", 700), &friendly = monster("12001010", 800);
  ASSERT_TRUE(priest.states.doAttack(SkillBook::loadSkill(1202503), role));
  strike(priest, "onYaoLingBuff", role);
  Weak<Node> ward = friendly.look.wdEffect;
  ASSERT_TRUE(ward);
  run(3);
  strike(priest, "onYaoLingBuff", role);
  // The second casting keeps the ward that is there and prolongs it, with no second picture over
  // the first.
  EXPECT_EQ(friendly.look.wdEffect, ward);
  EXPECT_FALSE(priest.isInvincible());
  run(4.5);
  // This is 7.5 seconds after the first casting but only 4.5 after the second, which counts. One
  // second later both the protection and its picture are gone.
  EXPECT_TRUE(friendly.isInvincible());
  run(1);
  EXPECT_FALSE(friendly.isInvincible());
  EXPECT_FALSE(ward);
}

TEST_F(MonstersTest, EveryThirdHitFreesTheStrokeBack) {
  for (const char* id : {"12023010", "12040010"}) {
    CharacterBase& c = monster(id, 500);
    c.stats.mLife = 1e6;
    for (int hit = 1; hit <= 6; ++hit) {
      // Hits one and two leave the stroke locked, the third frees it, and using it locks it again
      // for hits four and five. A monster without such a lock counts as ready and would fail here.
      EXPECT_FALSE(c.powerReady.value_or(true)) << id << ", " << hit;
      c.doHurtEx(*role, blow(), false, true);
      EXPECT_EQ(c.powerReady.value_or(true), hit % 3 == 0) << id << ", " << hit;
      if (hit % 3 == 0) strike(c, "dsBubingSkill", role);
    }
  }
}

TEST_F(MonstersTest, TheAssassinStrikesFromBehindWhomSheLeft) {
  CharacterBase& c = monster("12008010", 800);
  const SkillRef skill = SkillBook::loadSkill(1200802);
  const auto untilGone = [&] {
    ASSERT_TRUE(c.states.doAttack(skill, role));
    // She counts as gone from the moment she can't be hurt; 120 steps are the most it may take.
    for (int i = 0; i < 120 && !c.isInvincible(); ++i) step();
    EXPECT_FALSE(c.look.mAniHolder->isVisible());
    EXPECT_TRUE(c.isInvincible());
  };
  role->setRight(true);
  untilGone();
  for (int i = 0; i < 120 && c.isInvincible(); ++i) step();
  // The heroine looks right, so 150 to her left is behind her back, and the assassin faces right
  // to strike.
  EXPECT_EQ(c.getPositionX(), role->getPositionX() - 150);
  EXPECT_TRUE(c.isRight());
  EXPECT_TRUE(c.look.mAniHolder->isVisible());
  run(2);

  untilGone();  // broken off
  // Whatever breaks the skill off while she is hidden must bring her back, or she would stay
  // unseen and unhurt for good.
  c.states.forceStay();
  EXPECT_TRUE(c.look.mAniHolder->isVisible());
  EXPECT_FALSE(c.isInvincible());

  c.putAt({600, 100});
  c.setRight(false);
  untilGone();  // and nobody is there any more
  role->removeFromParent();
  for (int i = 0; i < 120 && c.isInvincible(); ++i) step();
  // With nobody to appear behind, she takes her own place and look instead: 600, facing left, so
  // 150 behind is 750.
  EXPECT_EQ(c.getPositionX(), 750);
  EXPECT_FALSE(c.isRight());
}

TEST_F(MonstersTest, AChargeEndsBeforeTheFieldDoes) {
  place->sceneWidth = 1000;
  CharacterBase& c = monster("12005010", 500);
  SkillRecord charge;
  charge.ani = "jineng_1";
  // A loop doesn't end with its animation, so only the charge itself can end the attack.
  charge.loop = true;
  for (const float x : {500.f, 970.f}) {
    c.states.forceStay();
    ASSERT_TRUE(c.states.doAttack(SkillBook::copyOf(charge), role));
    c.putAt({x, 100});
    strike(c, "onQimaSkill2", role);
    EXPECT_TRUE(holds(c, "2099"));
    run(0.7);
    // From 500 he has room left after 0.7 seconds and still charges. From 970 only 30 are left to
    // the edge at 1000, and he must have stopped.
    EXPECT_EQ(c.states.is(State::attacking), x == 500);
  }
}

}  // namespace
}  // namespace game
