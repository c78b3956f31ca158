/*
 * Queues the news of what a player has reached by kind and shows it as a chain of dialogs, where
 * closing one opens the next. Pushing fills the queues, and a later pop empties those of the kinds
 * asked for. What the last battle brought goes past the queues: it is worked out from the
 * session's earlier level and rank.
 */
#include "game/ui/util/lvlups.h"

#include <algorithm>
#include <map>

#include "engine/scene/director.h"
#include "game/core/queue.h"
#include "game/player/fighting.h"
#include "game/player/playerlevel.h"
#include "game/player/session.h"
#include "game/ui/depths.h"
#include "game/ui/screens.h"

namespace game::UIUtil {
using namespace engine;
namespace {

const std::map<int, const char*> kDialogs = {{kLevelRose, "app.layer.lvlupInfoDlg"},
                                             {kRankRose, "app.layer.lvlupJJDlg"},
                                             {kNewSkill, "app.layer.lvlupJNDlg"}};

// Of a level only the last news counts, skills are told one by one.
std::map<int, Queue<Value>>& waiting() {
  static std::map<int, Queue<Value>> all;
  return all;
}

Weak<Node>& shown() {
  static Weak<Node> dialog;
  return dialog;
}

void showDialog(Node& holder, int kind, const Value& record, std::function<void()> closed) {
  shown() = Screens::openOn(holder, depth::kLevelUp, kDialogs.at(kind),
                            ScreenArguments{{"data", record}}.on("callback", std::move(closed)));
}

// Goes by the number of the kind, not by the order in `kinds`. If the holder has gone when a
// dialog closes, the chain stops without calling `told`, and the remaining records stay queued.
void showNext(const Weak<Node>& holder, const std::vector<int>& kinds, const std::function<void()>& told) {
  if (!holder) return;
  for (auto& [kind, queue] : waiting()) {
    if (std::ranges::find(kinds, kind) == kinds.end()) continue;
    if (const auto record = queue.pop())
      return showDialog(*holder, kind, *record, [holder, kinds, told] { showNext(holder, kinds, told); });
  }
  if (told) told();
}

Value risen(const char* from, int start, const char* to, int end) {
  return Value::Map{{from, start}, {to, end}};
}

}  // namespace

void pushLvlUpDialog(int kind, const Value& record) {
  // Kinds without a dialog are dropped here, or kDialogs.at would throw when their turn came.
  if (!kDialogs.count(kind)) return;
  Queue<Value>& queue = waiting()[kind];
  if (kind != kNewSkill) queue.clear();
  queue.push(record);
}

void forgetLvlUps() { waiting().clear(); }

void popLvlupDlg(Node* holder, std::vector<int> kinds, std::function<void()> told) {
  if (!holder) holder = director().running();
  if (holder) showNext(Weak<Node>(*holder), kinds, told);
}

bool isLvlUpShown() { return bool(shown()); }

void showRoleLvlUpDlg(Node* holder) {
  if (!holder) holder = director().running();
  if (!holder) return;
  const auto& before = GameDataMgr::session();
  const int level = PlayerDataManager::getPlayerLvl(), rank = GameDataMgr::getFightLevel();
  const auto showRank = [holder = Weak<Node>(*holder), from = before.roleFightLevelRecord, rank] {
    if (holder && rank > from) showDialog(*holder, kRankRose, risen("flstart", from, "flend", rank), nullptr);
  };
  // With level 7 on record and 9 now, the dialog gets 7 and 9, and the rank has its turn when it
  // closes. An unchanged level goes straight to the rank.
  if (level <= before.roleLevelRecord) return showRank();
  showDialog(*holder, kLevelRose, risen("lvstart", before.roleLevelRecord, "lvend", level), showRank);
}

}  // namespace game::UIUtil
