// Lives a player's first month in seconds and prints how his record grows, day by day, so that the balance
// can be judged. The same seed lives the same month.
//
//   month                                 30 days of an ordinary player who pays nothing
//   month --days 60 --seed 5 --pay 30     30 yuan a week
//   month --visits 2 --minutes 20         less time a day than three visits of 40 minutes
//   month story                           how each stage was won for the first time
//   month modes                           what each kind of fight took and brought
//   month bag                             what he owns in the end, and what the worn pieces lack to advance
//   month draws reward_tower 100005       10,000 draws of a row of a reward table, with their counts
//   month draws lottery_cfg_1 2 5000      5,000 draws of a lottery's pool
//   month draws reward_tower              the rows of the table
//   month speed                           how long a full record takes to load, and a save to ask for
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <string>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/base/utf8.h"
#include "engine/system/files.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/rewards.h"
#include "game/player/achieve.h"
#include "game/player/bag.h"
#include "game/player/clothes.h"
#include "game/player/currency.h"
#include "game/player/fighting.h"
#include "game/player/forgework.h"
#include "game/player/lottery.h"
#include "game/player/rewards.h"
#include "game/player/stages.h"
#include "game/player/tower.h"
#include "game/player/vip.h"
#include "game/player/weapons.h"
#include "game/ui/util/items.h"
#include "tools/month/life.h"

using namespace game;

namespace {

// words keeps everything that isn't an option: first the name of the report, then what the report
// needs.
struct Options {
  int days = 30;
  uint64_t seed = 1;
  Habits habits;
  std::vector<std::string> words;
};

// Options and words may stand in any order, so "story --days 10" and "--days 10 story" mean the
// same. A word that isn't a known option is kept as an ordinary one.
Options read(int count, char** words) {
  Options o;
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    const bool takesNumber =
        word == "--days" || word == "--seed" || word == "--pay" || word == "--visits" || word == "--minutes";
    // The number is the next word, and ++i steps over it so that it isn't read again as a word. An
    // option at the very end gets 0, and so does text that isn't a number.
    const double number = takesNumber && i + 1 < count ? std::atof(words[++i]) : 0;
    if (word == "--days") o.days = int(number);
    if (word == "--seed") o.seed = uint64_t(number);
    if (word == "--pay") o.habits.pays = number;
    if (word == "--visits") o.habits.sessions = int(number);
    if (word == "--minutes") o.habits.minutes = number;
    if (!takesNumber) o.words.push_back(word);
  }
  return o;
}

// A cell of so many columns; Chinese characters take two.
std::string cell(const std::string& text, int width) {
  // A text wider than its cell is printed whole and pushes the rest of the line to the right. The
  // max() is needed because a negative count turned into size_t would be enormous.
  const int missing = width - engine::utf8::width(text);
  return std::string(size_t(std::max(0, missing)), ' ') + text;
}

// Cuts the fraction off instead of rounding: 12.9 is shown as 12.
std::string number(double n) { return engine::numberText(double(int64_t(n))); }

// Afterwards the record is as he leaves it.
Life lived(const Options& o) {
  Life life(o.habits);
  life.begin();
  for (int day = 0; day < o.days; ++day) life.day();
  return life;
}

// One line for each stage in the order in which they were won; a stage that he never won has no
// line. The life lost is kept as a share and becomes per cent here.
void story(const Options& o) {
  const Life life = lived(o);
  std::printf("  stage  day level tries seconds life lost grade weapon attack   life   copper\n");
  for (const Life::FirstWin& w : life.story())
    std::printf("%4d-%-2d %4d %5d %5d %7.0f %8.0f%% %5d %6s %6.0f %6.0f %8lld\n", w.main, w.sub, w.day,
                w.level, w.tries, w.seconds, 100 * w.lifeLost, w.star, w.weapon.c_str(), w.attack, w.life,
                (long long)w.copper);
}

// Prints after each day, so a long run shows its progress. Level, copper or power are what he has
// in the evening, while fights, tasks and the copper in and out belong to that day alone.
void live(const Options& o) {
  using namespace GameDataMgr;
  Life life(o.habits);
  life.begin();
  // Each head brings the width of its column, which the rows below use too.
  const std::vector<std::pair<const char*, int>> heads = {
      {"day", 4},    {"level", 6}, {"stage", 6},  {"fights", 7}, {"won", 4},   {"weapon", 7}, {"clothes", 8},
      {"attack", 7}, {"life", 6},  {"power", 7},  {"tower", 6},  {"rank", 5},  {"copper", 8}, {"in", 8},
      {"out", 8},    {"money", 6}, {"honour", 7}, {"bag", 4},    {"tasks", 6}, {"points", 7}, {"vip", 4}};
  for (const auto& [head, width] : heads) std::printf("%s", cell(head, width).c_str());
  std::printf("\n");
  for (int day = 1; day <= o.days; ++day) {
    life.day();
    const Life::Day& t = life.today();
    const Attributes a = getPlayerAttr();
    const std::string newest = StageMgr::getNewestStage();
    // The order must be that of heads, because the two are matched by index. A new column needs an
    // entry in both lists; a head without its cell would make the loop read past the end.
    const std::string cells[] = {
        number(day),
        number(getPlayerLvl()),
        std::to_string(StageMgr::getMainByKey(newest)) + "-" + std::to_string(StageMgr::getSubByKey(newest)),
        number(t.fights),
        number(t.won),
        grade(getCurWeapons()),
        grade(getCurClothes()),
        number(a.damage),
        number(a.life),
        number(getFightValue()),
        number(getTowerTopHistory()),
        number(getFightLevel()),
        number(double(getCoin())),
        number(double(t.copperIn)),
        number(double(t.copperOut)),
        number(double(getMoney())),
        number(double(getHonor())),
        number(PackageDataManager::getCount()),
        number(t.tasks),
        number(double(getAchieveValue())),
        number(VipManager::getVipLv())};
    for (size_t i = 0; i < heads.size(); ++i) std::printf("%s", cell(cells[i], heads[i].second).c_str());
    std::printf("\n");
  }
}

void modes(const Options& o) {
  const Life life = lived(o);
  // Indexed by Life::Mode, so a new mode needs its name at the same place here.
  constexpr const char* names[] = {"story", "trials", "bounties", "tower", "arena", "treasure"};
  std::printf("%s%s%s%s%s%s%s%s%s   a minute\n", cell("", 10).c_str(), cell("fights", 8).c_str(),
              cell("won", 6).c_str(), cell("minutes", 9).c_str(), cell("stamina", 9).c_str(),
              cell("copper", 9).c_str(), cell("exp", 9).c_str(), cell("honour", 8).c_str(),
              cell("things", 9).c_str());
  for (int mode = 0; mode < Life::kModes; ++mode) {
    const Life::Account& a = life.account(Life::Mode(mode));
    std::printf("%s%8d%6d", cell(names[mode], 10).c_str(), a.fights, a.won);
    for (const auto& [value, width] :
         {std::pair(a.minutes, 9), std::pair(a.stamina, 9), std::pair(a.copper, 9),
          std::pair(a.experience, 9), std::pair(a.honour, 8), std::pair(a.things, 9)})
      std::printf("%s", cell(number(value), width).c_str());
    // Copper and the selling price of the things together, for each minute: 3000 and 1500 in 90
    // minutes give 50. A mode that took less than a minute, or was never played, is divided by 1
    // and not by 0.
    std::printf("%s\n", cell(number((a.copper + a.things) / std::max(1.0, a.minutes)), 11).c_str());
  }
}

// rows is the function that fetches the table and not the table itself. So the list below can be a
// constant, and a table is touched only when its name is asked for.
struct DropTable {
  const char* name;
  int index;
  const Table<DropList>& (*rows)();
};

// The index is what drawRow() expects. 0 marks the table that is drawn through getRewards()
// instead. The help for an unknown name lists these entries too.
constexpr DropTable kTables[] = {{"reward_storymode_monster1", 1, CfgMgr::getRewardStoryModeMonster1},
                                 {"reward_storymode_monster2", 2, CfgMgr::getRewardStoryModeMonster2},
                                 {"reward_tower", 3, CfgMgr::getRewardTower},
                                 {"reward_jjc", 4, CfgMgr::getRewardJJC},
                                 {"reward_offer", 5, CfgMgr::getRewardOffer},
                                 {"reward_treasuremap", 6, CfgMgr::getRewardTreasureMap},
                                 {"reward_timelimitmap", 7, CfgMgr::getRewardTimeLimitMap},
                                 {"reward_tou", 8, CfgMgr::getShentouDrop},
                                 {"reward_shenmi", 9, CfgMgr::getRewardShenmi},
                                 {"reward", 0, CfgMgr::getReward}};

// Returns the exit code of the program: 0 after drawing, 1 if the table or the row isn't found.
// words[0] is "draws" itself, so the table comes second, then the row and the number of draws.
int draws(const std::vector<std::string>& words) {
  const std::string name = words.size() > 1 ? words[1] : "", key = words.size() > 2 ? words[2] : "";
  const int times = words.size() > 3 ? std::atoi(words[3].c_str()) : 10000;
  std::function<Rewards()> draw;
  if (name.starts_with("lottery_cfg_")) {
    // The last digit of the name chooses the lottery: lottery_cfg_3 gives 3. Without a row the
    // pool "1" is drawn.
    draw = [&] { return Lottery::drawPrize(name.back() - '0', key.empty() ? "1" : key); };
  } else {
    for (const DropTable& table : kTables) {
      if (name != table.name) continue;
      // A row left out is an empty key and is found no more than a mistyped one, so both lead to
      // the list of rows.
      if (!table.rows().find(key)) {
        std::printf("rows of %s:", table.name);
        for (const DropList& row : table.rows()) std::printf(" %s", row.id.c_str());
        std::printf("\n");
        return 1;
      }
      // key outlives the function object and can be held by reference. The index is copied, since
      // table is gone when the loop ends.
      draw = [&key, index = table.index] {
        return index ? GameDataMgr::drawRow(index, key) : GameDataMgr::getRewards(7, key);
      };
    }
  }
  // draw stays empty only if no name matched, as a missing row has already returned above.
  if (!draw) {
    std::printf("There is no reward table \"%s\". There are lottery_cfg_1 to 5 and", name.c_str());
    for (const DropTable& table : kTables) std::printf(" %s", table.name);
    std::printf(".\n");
    return 1;
  }
  // times counts how often the item turned up, sum how many pieces came in all: two draws of 50
  // make 2 and 100.
  struct Count {
    int64_t times = 0, sum = 0;
  };
  std::map<ItemId, Count> counts;
  int empty = 0;
  for (int i = 0; i < times; ++i) {
    const Rewards drawn = draw();
    // Draws that bring nothing are counted apart, since they leave no trace in counts.
    empty += drawn.empty();
    for (const Reward& item : drawn) {
      ++counts[item.id].times;
      counts[item.id].sum += item.num;
    }
  }
  std::printf("%s%s%s%s  name\n", cell("id", 11).c_str(), cell("draws", 8).c_str(), cell("share", 9).c_str(),
              cell("in all", 10).c_str());
  // The share is taken of the draws, not of the items: 250 in 10,000 are 2.50%. As one draw can
  // bring several things, the shares may add up to more than 100%.
  for (const auto& [id, count] : counts)
    std::printf("%s%8lld%8.2f%%%10lld  %s\n", cell(id.text(), 11).c_str(), (long long)count.times,
                100.0 * double(count.times) / times, (long long)count.sum, UIUtil::getNameById(id).c_str());
  std::printf("%s%8d%8.2f%%\n", cell("nothing", 11).c_str(), empty, 100.0 * empty / times);
  return 0;
}

void bag(const Options& o) {
  // The Life itself isn't needed; what he owns is in the game's record.
  lived(o);
  for (const auto& [id, item] : PackageDataManager::getPackge()) {
    std::printf("%s  %s x%lld", cell(id.text(), 15).c_str(), UIUtil::getNameById(id).c_str(),
                (long long)item.num);
    if (id.isEquip()) std::printf("  %s of grade %d", grade(id).c_str(), item.pjlimit);
    if (GameDataMgr::isEquiped(id)) {
      // A refusal either names the item that is lacking or, if lacking is empty, says why in
      // words. Only worn pieces are asked.
      const auto next = Forge::advance(id);
      std::printf("  worn; %s", next ? "advances" : next.lacking.empty() ? next.why.c_str() : "lacks ");
      std::printf("%s", (next.lacking.empty() ? "" : UIUtil::getNameById(next.lacking)).c_str());
    }
    std::printf("\n");
  }
}

// Fills the record before measuring, as an ordinary month would give too good a figure. The loop
// turns one number into mode, chapter and stage: 137 is stage 4-8 of mode 2.
void speed(const Options& o) {
  lived(o);
  // As full as a record gets: every stage of both modes, a large bag.
  for (int stage = 0; stage < 200; ++stage)
    StageMgr::setSubUnLock(stage % 100 / 10 + 1, stage % 10 + 1, stage / 100 + 1);
  PackageDataManager::addItem("211050111", 500);
  // The first write() turns the record into a value, the second turns that into text; the size and
  // the loading time are taken from this text.
  const std::string text = GameDataMgr::record().write().write();
  // Gives the average of one call in milliseconds. It uses the machine's steady clock, because the
  // game's own is set by hand and stands still here.
  const auto timed = [](int times, auto f) {
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < times; ++i) f();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count() /
           times;
  };
  // Asking for a save is so short that it is repeated 100,000 times, and the factor 1000 turns its
  // milliseconds into microseconds.
  std::printf(
      "a record of %zu KB loads in %.2f ms, is written as text in %.2f ms; asking for a save takes %.2f us\n",
      text.size() / 1024, timed(100, [&] { SaveRecord::read(*engine::Value::parse(text)); }),
      timed(100, [&] { GameDataMgr::record().write().write(); }),
      1000 * timed(100000, [] { GameDataMgr::save(); }));
}

}  // namespace

int main(int count, char** words) {
  const Options o = read(count, words);
  // Has to come before the first table is asked for, since the tables are looked for along this
  // path.
  engine::files().setSearchPath({"build/res", "build"});
  // A fixed date, and a clock that moves only when told to, make whatever depends on the day fall
  // the same way in every run.
  engine::clock().setByHand(engine::localTime({.year = 2027, .month = 3, .day = 1}));
  // Seeded before anything is drawn; a draw made earlier would not follow the seed.
  engine::dice().reseed(o.seed);
  // The table of levels stands for all of them: if it is empty, a life would run on nothing, so it
  // ends here with a hint.
  if (CfgMgr::getPlayerLvlInfo().empty()) {
    std::fprintf(stderr, "The tables are missing. Run ./play or ./check once; they make them.\n");
    return 1;
  }
  const std::string report = o.words.empty() ? "" : o.words[0];
  // Handled before the other reports because it needs further words, lives no life and has an exit
  // code of its own.
  if (report == "draws") return draws(o.words);
  constexpr std::pair<const char*, void (*)(const Options&)> kReports[] = {
      {"story", story}, {"modes", modes}, {"bag", bag}, {"speed", speed}};
  // The reports return nothing, so the comma gives main() its 0 after printing.
  for (const auto& [name, print] : kReports)
    if (report == name) return print(o), 0;
  // Reached without a word and also with an unknown one: both print the day-by-day table.
  live(o);
}
