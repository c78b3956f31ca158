// Ten players live through the story, each with ordinary habits (tools/month) and fights that are really
// fought (trial.h), all cores at work. Prints what each stage asks of them, so that the balance can be
// judged. Who falls twice forges, learns and earns first, as everybody does.
//
//   stages                  all of them
//   stages 2 3-4            chapter 2 and stage 3-4; the fights before and between are reckoned
//   stages --players 3      fewer players
//   stages --seed 20        other ones
//   stages twice            all of them twice in one run, by one who wins them all: is the memory level?
//
// A stage is marked when it never ended, nobody won it, nobody needed to do anything for it, or it took
// longer than four minutes. Exit code 1 then, and when a player crashed or the log has a warning.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <map>
#include <set>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/system/files.h"
#include "game/player/fighting.h"
#include "game/player/lessonmarks.h"
#include "game/player/playerlevel.h"
#include "game/player/stages.h"
#include "tools/month/life.h"
#include "tools/stages/trial.h"

using namespace game;

namespace {

constexpr int kMostDays = 60, kMostTries = 15;
constexpr double kLongest = 240;

struct Options {
  int players = 10, seed = 1;
  std::set<int> stages;  // 304; a chapter has them all
};

// What a player tells of a fight, through one pipe for all of them.
struct Report {
  int player = 0, stage = 0, day = 0;
  Help help = Help::None;
  int level = 0, grade = 0, complaints = 0;
  bool ended = false, won = false;
  double seconds = 0, lifeLeft = 0, attack = 0, life = 0, megabytes = 0;
};

std::set<int> allStages() {
  std::set<int> all;
  for (int chapter = 1; chapter <= StageMgr::kLastChapter; ++chapter)
    for (int sub = 1; sub <= 10; ++sub) all.insert(chapter * 100 + sub);
  return all;
}

Options read(int count, char** words) {
  Options o;
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    const int number = i + 1 < count ? std::atoi(words[i + 1]) : 0;
    if (word == "--players" || word == "--seed") {
      (word == "--seed" ? o.seed : o.players) = number;
      ++i;
      continue;
    }
    const size_t dash = word.find('-');
    const int chapter = std::atoi(word.c_str());
    if (dash == std::string::npos)
      for (int sub = 1; sub <= 10; ++sub) o.stages.insert(chapter * 100 + sub);
    else
      o.stages.insert(chapter * 100 + std::atoi(word.c_str() + dash + 1));
  }
  o.players = std::max(1, o.players);
  if (o.stages.empty()) o.stages = allStages();
  return o;
}

double megabytes() {
  long pages = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> pages >> resident;
  return double(resident) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

// One player's way, in a process of its own.
void live(const Options& o, int player, int pipe) {
  engine::clock().setByHand(engine::localTime({.year = 2027, .month = 3, .day = 1}));
  engine::dice().reseed(uint64_t(o.seed + player));
  beginTrials("build/stages/" + std::to_string(player));

  Life life({});
  int tries = 0;
  const auto tell = [&](int main, int sub, Help help) {
    const auto she = GameDataMgr::getPlayerAttr();
    Report r{.player = player, .stage = main * 100 + sub, .day = life.daysLived() + 1, .help = help};
    r.level = PlayerDataManager::getPlayerLvl(), r.attack = she.damage;
    const int complaints = engine::logComplaints();
    const Trial t = playStage(main, sub, help);
    r.ended = t.ended, r.won = t.won, r.seconds = t.seconds, r.lifeLeft = t.lifeLeft, r.life = t.mostLife;
    r.grade = t.grade, r.complaints = engine::logComplaints() - complaints, r.megabytes = megabytes();
    const char* end = !t.ended ? "never ended" : t.won ? "won" : "lost";
    std::fprintf(stderr,
                 "player %d day %d: %d-%d%s, level %d, attack %.0f, life %.0f: %s after %.0f s, %.0f%% left, "
                 "%.0f MB%s%s\n",
                 player, r.day, main, sub,
                 help == Help::Sleep      ? " asleep"
                 : help == Help::Strength ? " with help"
                                          : "",
                 r.level, r.attack, r.life, end, r.seconds, 100 * r.lifeLeft, r.megabytes, t.won ? "" : "; ",
                 t.where.c_str());
    if (write(pipe, &r, sizeof r) != sizeof r) std::exit(1);
    return t;
  };
  life.playsNew = [&](int main, int sub, Fight& f) {
    const int stage = main * 100 + sub;
    if (!o.stages.contains(stage)) return false;
    if (tries == 0 && stage % o.players == player) {  // each stage is slept through once
      const SaveRecord kept = GameDataMgr::record();
      const double now = engine::clock().now();
      tell(main, sub, Help::Sleep);
      GameDataMgr::setRecord(kept);
      engine::clock().advance(now - engine::clock().now());
    }
    const Trial t = tell(main, sub, tries < kMostTries ? Help::None : Help::Strength);
    f.win = t.won, f.seconds = t.seconds, f.lifeLost = t.lifeLost, f.mostLife = t.mostLife;
    if (tries > kMostTries) return tries = 0, false;  // nobody can: he goes on all the same
    tries = t.won ? 0 : tries + 1;
    return true;
  };
  life.begin();
  const int last = *o.stages.rbegin();
  while (life.daysLived() < kMostDays && StageMgr::getStarAndScore(last / 100, last % 100).star == 0)
    life.day();
}

// Every stage ends, nothing is complained about, and the second round needs no more room than the first.
int playTwice() {
  constexpr double kMore = 1.05;
  engine::clock().setByHand(1e9);
  engine::dice().reseed(1);
  beginTrials("build/stages/twice");
  GameDataMgr::setRecord({});
  GameDataMgr::skipAllGuide();
  double before = 0;
  bool good = true;
  for (int round = 0; round < 2; ++round) {
    before = megabytes();
    for (const int stage : allStages()) {
      const Trial t = playStage(stage / 100, stage % 100, Help::Strength);
      if (!t.won) std::printf("%d-%d wasn't won: %s\n", stage / 100, stage % 100, t.where.c_str());
      good &= t.won;
    }
  }
  const double after = megabytes();
  const int complaints = engine::logComplaints();
  std::printf("120 stages: %.0f MB after the first 60, %.0f MB in the end, %d warnings\n", before, after,
              complaints);
  return good && after < kMore * before && complaints == 0 ? 0 : 1;
}

// --- what came of it

double middle(std::vector<double> all) {
  if (all.empty()) return 0;
  std::nth_element(all.begin(), all.begin() + long(all.size() / 2), all.end());
  return all[all.size() / 2];
}

bool print(int stage, const std::vector<Report>& reports) {
  std::map<int, int> tries;
  std::vector<double> seconds, left, day, level, attack, life, grade, needed;
  int first = 0, complaints = 0;
  double longest = 0;
  std::map<std::string, int> faults;
  for (const Report& r : reports) {
    complaints += r.complaints;
    if (r.help == Help::Sleep) {
      if (r.won) ++faults["won asleep"];
      continue;
    }
    longest = std::max(longest, r.seconds);
    if (!r.ended) ++faults["never ended"];
    if (r.help == Help::Strength) {
      ++faults[r.won ? "too hard" : "can't be won"];
      continue;
    }
    const int count = ++tries[r.player];
    if (count == 1)
      day.push_back(r.day), level.push_back(r.level), attack.push_back(r.attack), life.push_back(r.life);
    if (!r.won) continue;
    first += count == 1;
    needed.push_back(count);
    seconds.push_back(r.seconds), left.push_back(r.lifeLeft), grade.push_back(r.grade);
  }
  if (longest > kLongest) faults["took up to " + std::to_string(int(longest)) + " s"] = 1;
  if (complaints) faults["warnings"] = complaints;
  const double most = needed.empty() ? 0 : *std::max_element(needed.begin(), needed.end());
  std::printf("%4d-%-2d %5d/%-2zu %5.0f %4.0f %7.0f %8.0f%% %5.0f %5.0f %5.0f %6.0f %6.0f", stage / 100,
              stage % 100, first, tries.size(), middle(needed), most, middle(seconds), 100 * middle(left),
              middle(grade), middle(day), middle(level), middle(attack), middle(life));
  for (const auto& [fault, times] : faults)
    times > 1 ? std::printf("  %s x%d", fault.c_str(), times) : std::printf("  %s", fault.c_str());
  std::printf("\n");
  return faults.empty();
}

}  // namespace

int main(int count, char** words) {
  engine::files().setSearchPath({"build/res", "build"});
  if (!engine::files().exists("settings.json")) {
    std::fprintf(stderr, "The content is missing. Run ./play or ./check once; they make it.\n");
    return 1;
  }
  if (count == 2 && std::string(words[1]) == "twice") return playTwice();
  const Options o = read(count, words);
  int ends[2];
  if (pipe(ends) != 0) return 1;
  std::map<pid_t, int> players;
  for (int player = 0; player < o.players; ++player) {
    const pid_t child = fork();
    if (child == 0) {
      close(ends[0]);
      live(o, player, ends[1]);
      std::fflush(stderr);
      _exit(0);
    }
    players[child] = player;
  }
  close(ends[1]);
  std::map<int, std::vector<Report>> all;
  std::map<int, Report> last;
  std::map<int, std::pair<double, int>> memory;  // after a player's tenth fight, and how many he fought
  Report r;
  while (::read(ends[0], &r, sizeof r) == sizeof r) {
    all[r.stage].push_back(r);
    last[r.player] = r;
    if (++memory[r.player].second == 10) memory[r.player].first = r.megabytes;
  }
  std::printf("  stage  first tries most seconds life left grade   day level attack   life\n");
  bool good = true;
  for (const int stage : o.stages)
    if (all.contains(stage))
      good &= print(stage, all[stage]);
    else
      std::printf("%4d-%-2d  nobody came here\n", stage / 100, stage % 100), good = false;
  for (const auto& [child, player] : players) {
    int status = 0;
    waitpid(child, &status, 0);
    if (status == 0) continue;
    std::printf("Player %d broke off in or after %d-%d.\n", player, last[player].stage / 100,
                last[player].stage % 100);
    good = false;
  }
  double before = 0, after = 0;
  int fights = 0;
  for (const auto& [player, m] : memory)
    if (m.second > 10) before += m.first, after += last[player].megabytes, fights += m.second - 10;
  if (fights)
    std::printf("Memory: %.0f MB a player at first, %.0f MB after %d fights more\n",
                before / double(memory.size()), after / double(memory.size()), fights / int(memory.size()));
  return good ? 0 : 1;
}
