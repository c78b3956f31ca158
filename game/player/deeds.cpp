/*
 * Passes each deed of the player on to whoever counts it. did() uses the deed's number as an index
 * into kHeard and tells up to four listeners named there: an achievement type, a daily counter, an
 * older achievement and an older daily task. reached() needs no table, since a Feat has its
 * achievement type as its own value, and it reports a total instead of an increase. No count is
 * kept here.
 */
#include "game/player/deeds.h"

#include <iterator>

#include "game/player/achieve.h"
#include "game/player/bag.h"
#include "game/player/daily.h"
#include "game/player/skills.h"

namespace game {
namespace {

// One row of the table. Zero or null in a field means that nobody listens there, which works for
// `task` because the counters start at 10001.
struct Heard {
  Deed deed;
  int achievement = 0;                                // its type in achieve.json
  EventPointMgr::Counter task = {};                   // the day's tasks watch it
  const char *older = nullptr, *olderTask = nullptr;  // a second set of both
};

// Rose, for instance, adds to kRevived, to the older achievement "3" and to the older task
// "7006001", but to no achievement type; StageWon reaches all four.
constexpr Heard kHeard[] = {  // in the order of Deed
    {.deed = Deed::EnemyFell, .achievement = 3},
    {.deed = Deed::EliteFell, .achievement = 4},
    {.deed = Deed::EnemyBeaten, .task = EventPointMgr::kEnemyBeaten, .older = "2"},
    {.deed = Deed::BossBeaten, .task = EventPointMgr::kBossBeaten, .older = "21"},
    {.deed = Deed::CriticalHit, .older = "4"},
    {.deed = Deed::Ultimate, .achievement = 13},
    {.deed = Deed::Healed, .achievement = 12, .task = EventPointMgr::kHealed},
    {.deed = Deed::Fell, .achievement = 8, .older = "5"},
    {.deed = Deed::Rose, .task = EventPointMgr::kRevived, .older = "3", .olderTask = "7006001"},
    {.deed = Deed::RevivalBought, .achievement = 7},
    {.deed = Deed::FirstRevival, .achievement = 5},

    {.deed = Deed::StageWon,
     .achievement = 9,
     .task = EventPointMgr::kStoryWon,
     .older = "6",
     .olderTask = "7004001"},
    {.deed = Deed::StageEnded, .olderTask = "7004002"},
    {.deed = Deed::TopGrade, .task = EventPointMgr::kTopGrade},
    {.deed = Deed::ArenaEntered, .olderTask = "7010001"},
    {.deed = Deed::ArenaWon, .task = EventPointMgr::kArenaWon},
    {.deed = Deed::FirstInRank, .older = "22"},
    {.deed = Deed::Championship, .achievement = 24},
    {.deed = Deed::FinalWon, .older = "31"},
    {.deed = Deed::TowerEntered, .olderTask = "7011001"},
    {.deed = Deed::FloorWon, .task = EventPointMgr::kFloorWon},
    {.deed = Deed::TreasureFound, .task = EventPointMgr::kTreasureFound},
    {.deed = Deed::TrialWon, .task = EventPointMgr::kTrialWon},
    {.deed = Deed::BountyWon, .task = EventPointMgr::kOfferWon},

    {.deed = Deed::Strengthened, .task = EventPointMgr::kStrengthened},
    {.deed = Deed::Advanced, .task = EventPointMgr::kAdvanced},
    {.deed = Deed::Combined, .task = EventPointMgr::kCombined},
    {.deed = Deed::SkillMastered, .older = "19"},

    {.deed = Deed::MoneySpent, .task = EventPointMgr::kMoneySpent},
    {.deed = Deed::StaminaBought, .task = EventPointMgr::kStaminaBought, .olderTask = "7005001"},
    {.deed = Deed::GoodsDelivered, .olderTask = "7008001"},
    {.deed = Deed::RealMoney, .achievement = 21, .older = "18"},
    {.deed = Deed::Paid, .task = EventPointMgr::kPaid},
    {.deed = Deed::PackTaken, .older = "17", .olderTask = "7007001"},
    {.deed = Deed::PackBought, .achievement = 20},
    {.deed = Deed::AdvertSeen, .older = "33", .olderTask = "7009001"},

    {.deed = Deed::Drawn, .task = EventPointMgr::kDrawn},
    {.deed = Deed::SignedIn, .task = EventPointMgr::kSignedIn},
    {.deed = Deed::Shared, .task = EventPointMgr::kShared},
    {.deed = Deed::PubStory, .task = EventPointMgr::kPubStory},
    {.deed = Deed::NovelRead, .task = EventPointMgr::kNovelRead},
    {.deed = Deed::ComicRead, .task = EventPointMgr::kComicRead},
    {.deed = Deed::MusicHeard, .task = EventPointMgr::kMusicHeard},
    {.deed = Deed::WordsSent, .task = EventPointMgr::kWordsSent},
};
// did() indexes the table without a check, so the build stops here when a row is out of place.
static_assert([] {
  for (size_t i = 0; i < std::size(kHeard); ++i)
    if (kHeard[i].deed != Deed(i)) return false;
  // The loop alone would pass a table that lacks its last rows. WordsSent has to stay the last
  // Deed; if another is added behind it, that name belongs here.
  return std::size(kHeard) == size_t(Deed::WordsSent) + 1;
}());

}  // namespace

// `times` goes unchanged to each listener and may be an amount: for RealMoney deliverGoods()
// passes the price, so 6 yuan count as 6 for type 21 and for the older "18".
void did(Deed deed, int64_t times) {
  using namespace GameDataMgr;
  const Heard& heard = kHeard[size_t(deed)];
  if (heard.achievement) countAchieveProgressByType(heard.achievement, times);
  if (heard.task) EventPointMgr::addValue(heard.task, times);
  if (heard.older) countAchievementByType(heard.older, times);
  if (heard.olderTask) recordDailyTask(heard.olderTask, times);
}

void reached(Feat feat, int64_t value) { GameDataMgr::setAchieveProgressByType(int(feat), value); }

// Reports whole counts as they are at the moment of the call, so it has to run again after
// belongings change. Feats such as Level or Money are not covered and need their own call of
// reached().
void countBelongings() {
  using namespace PackageDataManager;
  reached(Feat::TopSwords, getSwordFullPJCount());
  reached(Feat::TopClothes, getClotheFullPJCount());
  reached(Feat::Swords, getSwordCount());
  reached(Feat::Clothes, getClotheCount());
  reached(Feat::Decorations, getDecorCount());
  reached(Feat::TopSkills, GameDataMgr::getSkillFullLevelCount());
}

}  // namespace game
