// What a player does, told once: did(Deed::StaminaBought). A table in deeds.cpp says which achievement, which
// daily task and which of the older counters hear of it.
#pragma once
#include <cstdint>

namespace game {

enum class Deed {
  // In a fight. Who falls counts at once; what he leaves behind, and the rest, a moment later.
  EnemyFell,
  EliteFell,
  EnemyBeaten,
  BossBeaten,
  CriticalHit,
  Ultimate,
  Healed,
  Fell,
  Rose,
  RevivalBought,
  FirstRevival,

  StageWon,
  StageEnded,  // won or lost
  TopGrade,
  ArenaEntered,
  ArenaWon,
  FirstInRank,
  Championship,
  FinalWon,
  TowerEntered,
  FloorWon,
  TreasureFound,
  TrialWon,
  BountyWon,

  Strengthened,
  Advanced,
  Combined,
  SkillMastered,

  MoneySpent,
  StaminaBought,
  GoodsDelivered,  // for real money or a code
  RealMoney,       // the price of these, in yuan
  Paid,
  PackTaken,
  PackBought,
  AdvertSeen,

  Drawn,
  SignedIn,
  Shared,
  PubStory,
  NovelRead,
  ComicRead,
  MusicHeard,
  WordsSent,
};
void did(Deed deed, int64_t times = 1);

// Achievements that don't add up: they ask how far she has come, or how much she has.
enum class Feat {
  Level = 1,
  Chapter = 2,
  RevivalsInOneFight = 6,
  Money = 10,
  Copper = 11,
  TopSwords = 15,
  TopClothes = 16,
  Swords = 17,
  Clothes = 18,
  Decorations = 19,
  TopSkills = 22,
  TowerFloor = 25,
};
void reached(Feat feat, int64_t value);
void countBelongings();  // for those that ask how much she has, or how far it has been raised

}  // namespace game
