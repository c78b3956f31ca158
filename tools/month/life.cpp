/*
 * Lives a player's days against the game's own record: day() spreads the visits over the clock,
 * visit() spends time and stamina on fights, and between fights the winnings go into equipment,
 * books and skills. Time is the engine's clock, which pass() pushes forward, and leaves_ is the
 * moment at which the current visit is over. Each kind of fight runs inside book(), which charges
 * it with whatever changed in the record meanwhile. begin() has to come before the first day(),
 * since it empties the record and takes the first reading of the copper. Because the record is
 * shared by the whole program, one life at a time can be lived, and its end state can still be
 * read afterwards.
 */
#include "tools/month/life.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "game/core/schools.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/growth.h"
#include "game/core/tables/items.h"
#include "game/core/tables/modes.h"
#include "game/core/tables/tasks.h"
#include "game/player/achieve.h"
#include "game/player/bag.h"
#include "game/player/bagdeeds.h"
#include "game/player/clothes.h"
#include "game/player/competition.h"
#include "game/player/currency.h"
#include "game/player/deeds.h"
#include "game/player/delivery.h"
#include "game/player/entry.h"
#include "game/player/exchange.h"
#include "game/player/fighting.h"
#include "game/player/forge.h"
#include "game/player/forgework.h"
#include "game/player/kongfu.h"
#include "game/player/lessonmarks.h"
#include "game/player/lottery.h"
#include "game/player/newday.h"
#include "game/player/offers.h"
#include "game/player/playerlevel.h"
#include "game/player/profile.h"
#include "game/player/realms.h"
#include "game/player/results.h"
#include "game/player/rewards.h"
#include "game/player/signin.h"
#include "game/player/skills.h"
#include "game/player/stages.h"
#include "game/player/tasks.h"
#include "game/player/tower.h"
#include "game/player/trade.h"
#include "game/player/trials.h"
#include "game/player/unlocks.h"
#include "game/player/weapons.h"
#include "game/ui/lessontable.h"
#include "game/ui/util/items.h"
#include "tools/month/fight.h"

namespace game {
namespace {

using namespace GameDataMgr;
namespace Bag = PackageDataManager;

constexpr double kWay = 20, kSearch = 60, kNextFloor = 6;  // seconds beside the fight itself
// Values of an enemy row's type, which collect() uses to choose the deeds and the drops.
constexpr int kBoss = 3, kElite = 2;
constexpr double kStronger = 1.08;  // than when he was beaten twice: he tries again

// Moves the engine's clock instead of waiting, so whatever reads that clock sees the time go by.
void pass(double seconds) { engine::clock().advance(seconds); }
bool isOpen(std::string_view feature) { return !getJhUnlockInfo(feature).isLock; }

// Puts unlike pieces on one scale: a point of damage counts as four of life, a point of defence as
// 500. With 100 damage, 200 life and no defence a piece comes to 600, and its grade and a tenth of
// its highest grade are added, which matters mostly between near equals.
double worth(const ItemId& id) {
  const Attributes a = getEquipAttr(id);
  return a.damage * 4 + a.life + a.defence * 500 + Bag::getPJ(id) + Bag::getEquipLimitPJById(id) * 0.1;
}

// What the piece can become.
double promise(const ItemId& id) {
  // A piece without a row in the equipment table promises 0, so it can't displace anything in
  // bestOf().
  const Equip* row = CfgMgr::getEquipInfo().find(id.base());
  if (!row) return 0;
  // The place in the row's lists is that of the highest grade at level 5, not of the present
  // state, so a raw piece can beat a finished one.
  const int place = getEquipIndexByPjAndLv(Bag::getEquipLimitPJById(id), 5);
  return row->gj.at(place) * 4 + row->qx.at(place) + Bag::getEquipLimitPJById(id);
}

// A newcomer must beat the piece chosen so far by more than 5%: against 1000 it needs over 1050.
// That keeps him from changing for next to nothing, and it makes the order of the bag matter a
// little, because each step is measured against the latest choice. Weapons count only if he has
// studied their kongfu. If nothing qualifies, the present piece comes back.
ItemId bestOf(int kind, double (*value)(const ItemId&), const ItemId& now) {
  ItemId chosen = now;
  for (const ItemId& id : Bag::getFilterResultByType({kind}))
    if ((kind != Bag::TYPE_WEAPON || isStudyKongFu(id)) && value(id) > value(chosen) * 1.05) chosen = id;
  return chosen;
}

// What he works on: the pieces of which most can become, and those that he wears.
std::vector<ItemId> projects() {
  // The order is one of precedence: workAtForge() serves the pieces from the front, and the first
  // ones get the material and the copper.
  std::vector<ItemId> pieces = {bestOf(Bag::TYPE_WEAPON, promise, getCurWeapons()),
                                bestOf(Bag::TYPE_CLOTHE, promise, getCurClothes())};
  // The search keeps a worn piece that is also the most promising one from being listed, and
  // worked on, twice.
  for (const ItemId& id : getRoleEquips())
    if (std::ranges::find(pieces, id) == pieces.end()) pieces.push_back(id);
  return pieces;
}

// Things of the bag lie where they fell when it is full; heaps grow all the same.
Rewards withinBag(Rewards drops) {
  // A drop is lost only if all three hold: the bag could take such an id, the bag is full, and no
  // heap of it is there yet. The whole list is judged by the bag as it stands before anything is
  // added.
  std::erase_if(drops, [](const Reward& item) {
    return Bag::isValidId(item.id) && Bag::isFull() && !Bag::isItemInPackage(item.id);
  });
  return drops;
}

}  // namespace

std::string grade(const ItemId& id) {
  return std::to_string(Bag::getPJ(id)) + "-" + std::to_string(getEquipLv(id));
}

// The copper is read last, after the fresh record and the new day, so what he starts with doesn't
// show up as income.
void Life::begin() {
  setRecord({});
  skipAllGuide();
  NewDay::begin();
  copper_ = getCoin();
}

// Only the net change since the last call is seen. A visit that earns 500 and spends 300 adds 200
// to copperIn and nothing to copperOut, so the two are sums of good and bad visits rather than of
// all payments.
void Life::watchCopper() {
  const int64_t change = getCoin() - copper_;
  (change > 0 ? today_.copperIn : today_.copperOut) += std::abs(change);
  copper_ = getCoin();
}

void Life::arrive() {
  NewDay::begin();

  // The sign-in data is built here from the clock: the date, the day once more, and a list with a
  // 1 for each day of the month so far. On the 3rd the list holds three of them.
  const engine::Date date = engine::localDate(engine::clock().now());
  SignInMgr::takeDay({date.year, date.month, date.day, date.day, std::vector(size_t(date.day), 1)}, date.day);
  // All seven are asked for every day; no count is kept here of those he already has.
  for (int day = 1; day <= 7; ++day) PlayerDataManager::takeNewBieLoginGift(day);
}

// The clock's reading on entry is taken for the start of the day. today_ is emptied here and not
// at the end, so today() can be read until the next call.
void Life::day() {
  today_ = {};
  const double dawn = engine::clock().now();
  for (int i = 0; i < habits_.sessions; ++i) {
    // The visits are spread evenly from 8 to 22 hours after dawn: three fall on 8, 15 and 22. A
    // single one falls on 8, and the max() keeps its divisor from being 0.
    pass(dawn + 3600 * (8 + i * 14.0 / std::max(1, habits_.sessions - 1)) - engine::clock().now());
    if (i == 0) arrive();
    // days_ counts finished days, so the week's money is spent on days 1, 8, 15 and so on, before
    // the visit that can use it.
    if (i == 0 && habits_.pays > 0 && days_ % 7 == 0) buyForReal();
    visit();
  }
  // Brings the fighting power up to date with the evening's equipment, since the daily report
  // reads it after this call.
  calcFighting();
  ++days_;
  // Goes on to exactly 24 hours after dawn, however long the visits took, so that the next day
  // starts at the same hour.
  pass(dawn + 86400 - engine::clock().now());
}

bool Life::hasTime() const { return engine::clock().now() < leaves_; }

// The end of the visit is fixed first, because every mode asks hasTime(). Modes that have their
// own entry fee or ticket come before the loop that uses up the stamina, and the copper is
// compared last so that forge, lessons and purchases are all in it.
void Life::visit() {
  leaves_ = engine::clock().now() + habits_.minutes * 60;
  recoverVit();
  wearBest();
  if (isOpen("WDH")) book(kArena, [this] { fightArena(); });
  if (isOpen("QHT")) book(kTower, [this] { climbTower(); });
  if (isOpen("CBG")) book(kTreasure, [this] { digTreasure(); });
  if (isOpen("XUANSHANG")) book(kBounties, [this] { playBounties(); });
  // Sixty rounds are the upper bound; normally stamina or time runs out sooner. A trial is added
  // in every fourth round, and in each round while he is stuck after two defeats in a row.
  for (int i = 0; i < 60 && getVit() >= 5; ++i) {
    const int before = today_.fights;
    if (lostInARow_ >= 2 || i % 4 == 3) book(kTrials, [this] { playTrial(); });
    playStory();
    if (i % 5 == 4) workAtForge();
    // No fight was counted in this round, so nothing could be paid or the time is up. Without this
    // exit the loop would go on idly to its bound.
    if (today_.fights == before) break;
  }
  // Inside the loop the forge gets its regular turn only every fifth round, so the last winnings
  // are still unused here.
  workAtForge();
  learn();
  claim();
  if (habits_.spendsMoney) spend();
  watchCopper();
}

// Takes a snapshot before and after and adds the difference to the mode's account. Everything done
// inside the call counts, even the forge work that takeGifts() starts; what playStory() forges
// after its fight does not. Calls must not be nested, or the inner fight would be charged twice.
void Life::book(Mode mode, const std::function<void()>& fight) {
  const auto now = [this] {
    // Stamina is entered as a negative number, so that spending it gives a positive sum: from 60
    // down to 54 is -54 - -60 = 6.
    Account a{today_.fights,     today_.won,       engine::clock().now() / 60, -double(getVit()),
              double(getCoin()), double(getExp()), double(getHonor()),         0};
    // The experience of all finished levels is added to what he holds now. Otherwise a fight that
    // lifts him a level could look like a loss.
    for (const PlayerLevel& row : CfgMgr::getPlayerLvlInfo())
      if (ItemId(row.id).number() < getPlayerLvl()) a.experience += double(row.lvlexp);
    // Only things whose value is given in ID_TQ are counted, since values in another currency
    // couldn't be added up.
    for (const auto& [id, item] : Bag::getPackge())
      if (const Reward price = UIUtil::getItemValueById(id); price.id == ItemId(ID_TQ))
        a.things += double(price.num * item.num);
    return a;
  };
  const Account before = now();
  fight();
  const Account after = now();
  Account& sum = accounts_[mode];
  sum.fights += after.fights - before.fights;
  sum.won += after.won - before.won;
  // A figure added to Account has to be named here as well, or its sum stays at 0.
  for (double Account::*part : {&Account::minutes, &Account::stamina, &Account::copper, &Account::experience,
                                &Account::honour, &Account::things})
    sum.*part += after.*part - before.*part;
}

// Time is asked first, because consumeVit() takes the stamina as it checks it. The fight is
// counted here, and callers compare today_.fights to learn whether one took place at all.
bool Life::pay(int stamina) {
  if (!hasTime() || !consumeVit(stamina)) return false;
  ++today_.fights;
  return true;
}

// What a stage brings besides its drops, the first time: the lessons' gifts, put to use at once as the
// lessons have it, and those of the story's first steps.
void Life::takeGifts(int main, int sub) {
  struct Gift {
    int main, sub;
    GiftMark mark;
  };
  constexpr Gift gifts[] = {{1, 4, kPassedLessons}, {1, 5, kFreeStamina}, {2, 5, kTreasureMaps}};
  for (const Gift& gift : gifts)
    if (gift.main == main && gift.sub == sub) takeGift(gift.mark);
  if (main != 1 || GuideData::gifts(sub).empty()) return;
  handleRewards(GuideData::gifts(sub));
  workAtForge();
}

// Settles one fallen enemy: experience and deeds first, then drops. Allies and unknown ids bring
// nothing. An elite counts both as an elite and as an enemy beaten, and with main 0 there are no
// drops.
void Life::collect(const std::string& enemy, int main, int sub) {
  const Enemy* row = CfgMgr::getEnemyInfo().find(enemy);
  if (!row || row->ally) return;
  PlayerDataManager::onExpAdd(row->exp);
  did(row->type == kElite ? Deed::EliteFell : Deed::EnemyFell);
  did(Deed::EnemyBeaten);
  if (row->type == kBoss) did(Deed::BossBeaten);
  if (main == 0) return;
  const Rewards drops = getRewardsAll({.index = row->type == kBoss ? 2 : 1, .main = main, .sub = sub});
  // Counted before withinBag(), so the day's drops include those that a full bag leaves lying.
  today_.drops += int(drops.size());
  handleRewards(withinBag(drops));
}

// False means a defeat as well as a stage that wasn't fought at all. The enemies are looked up
// before paying, so a stage without any costs no stamina.
bool Life::playStage(int main, int sub) {
  const auto enemies = enemiesOfStage(main, sub);
  if (enemies.empty() || !pay(getVitCostByBattleId(StageMgr::battleId(main, sub)))) return false;
  // Has to be read before the fight, because winning it gives the stage its stars.
  const bool isNew = StageMgr::getStarAndScore(main, sub).star == 0;
  Fight f;
  // If playsNew takes the stage, the battle has already given experience, drops and result. Only
  // the way is added then; collecting here too would pay him twice.
  if (isNew && playsNew && playsNew(main, sub, f)) {
    pass(kWay);
  } else {
    f = fight(enemies);
    pass(f.seconds + kWay);
    if (f.win) {
      for (const std::string& enemy : enemies) collect(enemy, main, sub);
      addGrandCollectKeyData("c2", f.hurts);
      addGrandCollectKeyData("d3", int64_t(f.biggestHit));
      Results::winStage(main, sub, f.seconds, f.lifeLost, f.combo);
    }
    Results::endStage(0);
  }
  if (f.win) {
    if (isNew) {
      // tries_ holds the defeats so far and is set back to 0 here; two defeats and this win make
      // 3. The day is days_ + 1, as the current one isn't finished. The copper is noted before
      // takeGifts() adds to it.
      story_.push_back({main, sub, days_ + 1, getPlayerLvl(), std::exchange(tries_, 0) + 1,
                        StageMgr::getStarAndScore(main, sub).star, f.seconds, f.lifeLost / f.mostLife,
                        grade(getCurWeapons()), getPlayerAttr().damage, f.mostLife, getCoin()});
      takeGifts(main, sub);
    }
    // Nobody visits the tavern here, so the third chapter is opened by hand after 2-10. The lock
    // is asked first so that winning 2-10 again doesn't set it anew.
    if (main == 2 && sub == 10 && StageMgr::isMainLock(3, 1) && !enemiesOfStage(3, 1).empty()) {
      StageMgr::setMainUnlock(3, 1);  // as the tavern's story does
      StageMgr::setSubUnLock(3, 1, 1);
    }
    ++today_.won;
  }
  checkJnUnLockShow();
  return f.win;
}

// Goes for the newest stage until he has lost twice in a row, then falls back on earlier ones
// until his power has grown enough for another try.
void Life::playStory() {
  const StageMgr::Place newest = StageMgr::getNewestStageMainSub();
  const bool isNew = newest.main <= StageMgr::kLastChapter &&
                     StageMgr::getSubStatus(newest.main, newest.sub) == 1 &&
                     StageMgr::getStarAndScore(newest.main, newest.sub).star == 0 &&
                     !enemiesOfStage(newest.main, newest.sub).empty();
  if (isNew && lostInARow_ < 2) {
    const int fights = today_.fights;
    bool won = false;
    book(kStory, [&] { won = playStage(newest.main, newest.sub); });
    // playStage() also returns false when nothing could be paid, so only a counted fight may
    // change the row of defeats.
    if (today_.fights > fights) lostInARow_ = won ? 0 : lostInARow_ + 1;
    if (today_.fights > fights && !won) {
      ++tries_;
      calcFighting();
      // Noted before the forge and the lessons, so that what they add counts as growth since the
      // defeat.
      beatenAt_ = getFightValue();
      workAtForge();
      learn();
    }
    return;
  }
  // Stuck or done: an earlier stage for its drops, then another try.
  const int place = std::max(0, (newest.main - 1) * 10 + newest.sub - 1 - int(engine::dice().whole(1, 4)));
  // Places count from 0, ten to a chapter: the newest stage 2-5 is 14, a throw of 3 leads to 11,
  // and that is stage 2-2. Near the beginning it stops at 1-1.
  book(kStory, [&] { playStage(place / 10 + 1, place % 10 + 1); });
  workAtForge();
  learn();
  calcFighting();
  // Beaten at a power of 1000, he needs more than 1080. tries_ is left alone, so the stage's count
  // of attempts goes on.
  if (double(getFightValue()) > kStronger * beatenAt_) lostInARow_ = 0;
}

// The hardest that is open to him today.
void Life::playTrial() {
  // The ids are made of kind and grade: kind 2 at grade 3 is 623. The grades are tried upwards and
  // a later hit replaces an earlier one; if none is open, no fight is counted.
  const int kind = int(engine::dice().whole(1, 4));
  const TimeLimitMap* map = nullptr;
  for (int grade = 1; grade <= 3; ++grade)
    if (const std::string id = std::to_string(600 + 10 * kind + grade);
        isOpen(Trials::unlockTag(id)) && Trials::isOpenToday(id))
      map = CfgMgr::getTimeLimitMap().find(id);
  if (!map || !Entry::pay(map->id, "enter_timelimit")) return;
  ++today_.fights;
  const Fight f = fight(enemiesOfNode(map->enemy_node), map->time);
  pass(f.seconds + kWay);
  if (TrialKind(kind) == TrialKind::Experience) {
    PlayerDataManager::addExp(Results::trialExp(f.damage, map->per));
  } else {  // each who falls leaves something
    for (int i = 0; i < f.beaten; ++i) handleRewards(getRewardsAll({.index = 7, .id = map->reward}));
  }
  // Reached however the fight ended, as a trial pays by the damage done or by the number of
  // fallen.
  did(Deed::TrialWon);
  ++today_.won;
}

void Life::playBounties() {
  // Goes through a copy, so that changes to the list during an offer can't upset the loop.
  for (const OfferPart::Entry& entry : std::vector(getOfferRewardInfo())) {
    const Offer* offer = CfgMgr::getOfferCfg().find(entry.id);
    // Paying stands last in the chain, so an offer that is passed over for another reason costs
    // nothing.
    if (!offer || entry.status == 2 || !hasTime() || !Entry::payOffer(offer->id)) continue;
    ++today_.fights;
    const Fight f = fight(enemiesOfNode(offer->enemy_node), offer->time);
    pass(f.seconds + kWay);
    // OfferManager is shared by all offers, so the conditions are cleared and filled anew before
    // the check starts and the fight's results are reported.
    OfferManager::clear();
    for (const std::string& id : offer->condition) OfferManager::pushConditon(int(ItemId(id).number()));
    OfferManager::startCheck();
    OfferManager::checkCombo(f.combo);
    // Every second condition that the battle itself decides is met.
    for (const auto& [id, state] : std::map(OfferManager::getAllConditon()))
      if (state == 0 && engine::dice().whole(0, 1)) OfferManager::finishConditon(id);
    // Winning the fight isn't enough: winOffer() has the last word on whether the offer is won.
    if (f.win && Results::winOffer(offer->id).won) ++today_.won;
  }
  renewOffers(engine::clock().now());
}

void Life::climbTower() {
  // The first visit of the day begins at the bottom again; known floors are swept while tickets last.
  if (getTowerTopHistory() > 0 && getTowerLevel() > 1) resetTower();
  while (isOpen("QHT_SD") && startSweep()) {
    pass(sweepRemains() + 1);
    leaves_ += 600;  // he plays on meanwhile
    settleSweep();
  }
  // At most 30 floors a visit, and the first defeat ends the climb. No stamina is paid here.
  for (int floor = 0; floor < 30 && hasTime() && !isTowerClear(); ++floor) {
    char node[16];
    // The floor is read anew each round and padded to three digits: floor 7 is node 100007.
    std::snprintf(node, sizeof node, "100%03d", getTowerLevel());
    const Fight f = fight(enemiesOfNode(node));
    ++today_.fights;
    pass(f.seconds + kNextFloor);
    if (!f.win) return;
    ++today_.won;
    Results::winTower();
  }
}

// One ticket leads through the qualifier and, if he wins it, through the championship.
void Life::fightArena() {
  // A competition left unfinished for lack of time is taken up again before a new one is entered.
  if (!isInCompetition() && !enterCompetition()) return;
  while (getCompetitionTicket() && getCompetitionMode() < 3 && hasTime()) {
    // Round 0 or one beyond 3 means that no opponents are set for this part yet, and
    // getCompetitor() needs them.
    if (getCompetitionRound() == 0 || getCompetitionRound() > 3) initCompetitionInfo(getCompetitionAllBoss());
    const Fight f = fight({getCompetitor()});
    ++today_.fights;
    today_.won += f.win;
    pass(f.seconds + kWay);
    if (!f.win) setCompetitionTicket(false);
    Results::endArena(f.win);
  }
}

void Life::digTreasure() {
  for (int64_t fragment = 38001; fragment <= 38012; ++fragment) {
    const ItemId part(fragment), map = getTreasureMapId(part);
    // Fragments are put together first, so a map completed just now can be used in the same round.
    BagDeeds::combine(part);
    const TreasureMap* row = Bag::hasItem(map) ? CfgMgr::getTreasureMap().find(map) : nullptr;
    if (!row || !hasTime() || !Entry::payTreasure(map)) continue;
    ++today_.fights;
    // The guards of all three nodes are fought as one crowd under a single time limit.
    std::vector<std::string> guards;
    for (const std::string& node : {row->enemy_node1, row->enemy_node2, row->enemy_node3})
      for (const std::string& guard : enemiesOfNode(node)) guards.push_back(guard);
    const Fight f = fight(guards, row->time);
    pass(f.seconds + kWay + kSearch);
    if (!f.win) continue;
    GameDataMgr::handleRewards(Results::findTreasure(map.text()));
    ++today_.won;
  }
}

// Chooses by worth(), what a piece is now, whereas the forge also looks at what it can become.
// Places left without a decoration are emptied.
void Life::wearBest() {
  const ItemId before = getCurWeapons();
  setCurWeapons(bestOf(Bag::TYPE_WEAPON, worth, before));
  setCurClothes(bestOf(Bag::TYPE_CLOTHE, worth, getCurClothes()));
  std::vector<ItemId> decorations = Bag::getFilterResultByType({Bag::TYPE_DECOR});
  std::ranges::sort(decorations, std::greater(), worth);
  for (int i = 1; i <= 3; ++i)
    setCurDecorIdByIndex(i, size_t(i) <= decorations.size() ? decorations[size_t(i - 1)] : kNoItem);
  while (getEquipWeightAll() > getEquipWeightLimit()) {  // take off what can't be borne
    // The decorations were sorted by worth, so going from the third place down takes off the least
    // valuable first. Weapon and clothes stay on even if they alone are too heavy.
    int last = 3;
    while (last > 0 && getCurDecorIdByIndex(last) == ItemId(kNoItem)) --last;
    if (last == 0) break;
    setCurDecorIdByIndex(last, kNoItem);
  }
  // Skills go with the school of the weapon, so a change of school calls for the skills set for
  // the new one.
  if (getCurWeapons().school() != before.school())
    for (int i = 1; i <= 3; ++i) setCurSkill(i, getUseSkills(getCurWeaponIndex(), i));
}

// Dresses first, because projects() includes what is worn. The material is gathered anew for each
// piece, since the one before may have used it up.
void Life::workAtForge() {
  wearBest();
  const std::vector<ItemId> wanted = projects();
  for (const ItemId& id : wanted) {
    // Whetstones and pieces that nobody will wear.
    std::vector<ItemId> units;
    const auto addUnits = [&](const ItemId& unit) {
      for (int64_t n = Bag::getNum(unit); n > 0 && units.size() < 30; --n) units.push_back(unit);
    };
    // Whetstones are listed before spare pieces. When copper is short, units are dropped from the
    // end, so the pieces are held back first.
    for (const ItemId& unit : Bag::getFilterResultByType({Bag::TYPE_MAT_EXP})) addUnits(unit);
    for (const ItemId& unit :
         Bag::getFilterResultByType({Bag::TYPE_WEAPON, Bag::TYPE_CLOTHE, Bag::TYPE_DECOR}))
      if (std::ranges::find(wanted, unit) == wanted.end()) addUnits(unit);
    while (!units.empty() && Forge::strengthenCost(id, units).num > getCoin()) units.pop_back();
    if (!isEquipLvMax(id) && !units.empty() && Forge::strengthen(id, units).ok) ++today_.strengthened;
    if (Forge::advance(id)) ++today_.advanced;

    const auto sockets = Bag::getXQData(id);
    for (int socket = 1; socket <= int(sockets.size()); ++socket) {
      // A socket at -1 is still to be drilled. The gems are looked up again for every socket, as
      // the last inlay may have taken one.
      if (sockets[size_t(socket - 1)] == -1)
        Forge::drill(id, socket, Bag::hasItem("35002") ? "35002" : "35001");
      if (const auto gems = Bag::getFilterResultByType({Bag::TYPE_MAT_GEM}); !gems.empty())
        Forge::inlay(id, socket, gems.back());
    }
    if (const auto souls = Bag::getFilterResultByType({Bag::TYPE_MAT_SOUL});
        !souls.empty() && Bag::getQHData(id) == ItemId("0"))
      Forge::bindSoul(id, souls.front());
  }
  // Gems are combined only after the sockets have had their pick.
  for (const ItemId& gem : Bag::getFilterResultByType({Bag::TYPE_MAT_GEM})) Forge::combine(gem);

  std::vector<ItemId> spare;
  for (const ItemId& id :
       Bag::getFilterResultByType({Bag::TYPE_WEAPON, Bag::TYPE_CLOTHE, Bag::TYPE_DECOR, Bag::TYPE_MAT_SOUL}))
    if (std::ranges::find(wanted, id) == wanted.end()) spare.push_back(id);
  if (Bag::isNeedClearPkg()) Trade::sell(spare);
}

void Life::learn() {
  for (const School& school : schools()) {
    if (!*school.book) continue;
    BagDeeds::combine(school.fragment);
    BagDeeds::study(school.book);
  }
  refreshSkillUnlockStatus();
  // A skill is raised only while the price is under a third of his copper, which leaves most of it
  // for the forge: with 900 he pays 290 but not 300.
  for (const std::string& skill : getCurSkills())
    while (Forge::skillCost(skill).num * 3 < getCoin() && Forge::raiseSkill(skill)) {
    }
}

void Life::spend() {
  Exchange::drawWhenDue(Exchange::Who::Honour);
  for (size_t place = 0; place < Exchange::offers(Exchange::Who::Honour).size(); ++place)
    Exchange::buy(Exchange::Who::Honour, place);
  // A refused strike ends the loop as well; the count wouldn't change and it would never stop.
  while (getLotteryJC() > 0 && Lottery::strike(true)) {
  }
  while (getLotteryMC() > 0 && Lottery::strike(false)) {
  }
  // One refill of stamina a day, and a golden hammer when there is plenty.
  if (getMoney() > 300 && Trade::refillVit())
    for (int i = 0; i < 20 && getVit() >= 5; ++i) playStory();
  if (getMoney() > 600 && Trade::buy(1, 20, "2002")) Lottery::strike(true);
}

// Spends the week's money from the dearest goods down. Of 100 yuan in the first week 25 go to the
// card, then 68 and 6; the last yuan is lost, because nothing is carried over to the next week.
void Life::buyForReal() {
  static constexpr std::pair<const char*, double> goods[] = {{"1045", 648}, {"1005", 328}, {"1004", 128},
                                                             {"1003", 68},  {"1002", 30},  {"1001", 6}};
  double left = habits_.pays;
  if (days_ == 0 && left >= 25 && deliverGoods("1013")) left -= 25;  // the month's card first
  for (const auto& [id, price] : goods)
    for (; left >= price; left -= price) deliverGoods(id);
}

void Life::claim() {
  // Every task is asked for, and only those that really give something are counted.
  for (const DailyTaskInfo& task : CfgMgr::getTaskCfgInfo())
    today_.tasks += TaskMgr::takeTask(task.id).has_value();
  for (int chest = 1; chest <= 5; ++chest) TaskMgr::takeChest(chest);
  // The same row would be offered again after a failed take, so the loop has to stop there.
  while (const int row = getAchieveRewardToTake())
    if (!takeAchieveReward(row)) break;
  for (const int realm : getDueRealms()) claimRealm(realm);
}

}  // namespace game
