/*
 * Gathers from the tables which enemies a stage can bring, and carries out the commands that move
 * people during a dialogue. getEnemys() joins the enemies placed on the map, those of enemy nodes
 * and those of dialogues; getEnemysIdInMission() reduces them to one enemy for each model. In
 * NPCUtil, getCmds() splits a text into commands and dealCmd() applies one to the field that
 * setField() named. The field is held weakly, so once its scene is gone commands do nothing.
 */
#include "game/player/enemies.h"

#include <algorithm>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/maps.h"
#include "game/core/tables/stages.h"
#include "game/core/tables/story.h"
#include "game/core/texts.h"

namespace game {
namespace {

void addOnce(Texts& list, const std::string& id) {
  if (!id.empty() && std::ranges::find(list, id) == list.end()) list.push_back(id);
}

}  // namespace

namespace DataManager {

const Enemy* getEnemyAttr(std::string_view id) { return CfgMgr::getEnemyInfo().find(id); }

std::string getEnemyModelId(std::string_view id) {
  const Enemy* enemy = getEnemyAttr(id);
  return enemy ? enemy->model.text() : "";
}

const EnemyNode* getEnemyNode(std::string_view node) { return CfgMgr::getEnemyNodeInfo().find(node); }

// Counts heads: two groups of 3 and 2 with the same id give 5, where getEnemysByNodeId() lists
// that id once. An unknown node gives 0.
int getEnemyNodeCount(std::string_view node) {
  int count = 0;
  if (const EnemyNode* row = getEnemyNode(node))
    for (const auto& wave : row->data)
      for (const EnemyNode::Group& group : wave) count += group.count;
  return count;
}

void getEnemysByNodeId(Texts& list, std::string_view node) {
  if (const EnemyNode* row = getEnemyNode(node))
    for (const auto& wave : row->data)
      for (const EnemyNode::Group& group : wave) addOnce(list, group.id);
}

Texts getEnemys(int main, int sub) {
  Texts enemies;
  const Stage* stage = CfgMgr::getStageMainSub(main, sub);
  const auto map = stage ? CfgMgr::getScene(main, sub) : std::nullopt;
  if (!map) return enemies;

  Texts dialogues;
  addOnce(dialogues, stage->bdlg);
  addOnce(dialogues, stage->edlg);
  // The id of a placed person is tried as a dialogue id; those without a dialogue are skipped
  // below.
  for (const MapPlace& npc : map->npc) addOnce(dialogues, npc.id);

  for (const MapArea& area : map->enemy) {
    for (const MapPlace& placed : area.item) addOnce(enemies, placed.id);
    if (!area.hasItem)
      for (const auto& group : area.children)
        for (const MapPlace& placed : group) addOnce(enemies, placed.id);
    getEnemysByNodeId(enemies, area.id);
  }
  for (const std::string& id : dialogues)
    if (const Dialogue* dialogue = CfgMgr::getSession(id)) {
      getEnemysByNodeId(enemies, dialogue->enemy);
      // People named in the dialogue's commands are listed too, enemies or not;
      // getEnemysIdInMission() drops those without a model.
      for (const std::string& npc : NPCUtil::getAllNpc(id)) addOnce(enemies, npc);
    }
  return enemies;
}

std::map<std::string, std::string> getEnemysIdInMission(int main, int sub) {
  std::map<std::string, std::string> models;
  if (main == 0 && sub == 0) return models;
  // Stage 1-0 borrows the enemies of 1-1. When several enemies share a model, the last one in the
  // list stays.
  for (const std::string& id : getEnemys(main, main == 1 && sub == 0 ? 1 : sub))
    if (const std::string model = getEnemyModelId(id); !model.empty()) models[model] = id;
  return models;
}

}  // namespace DataManager

namespace NPCUtil {
namespace {

constexpr double kOffScreen = -200;

engine::Weak<Field>& field() {
  static engine::Weak<Field> field;
  return field;
}

double number(const Cmd& cmd, size_t index) {
  return index < cmd.size() ? engine::Value(cmd[index]).number() : 0;
}

}  // namespace

void setField(engine::Weak<Field> running) { field() = std::move(running); }

Texts getAllNpc(std::string_view dialogue) {
  Texts npcs;
  if (const Dialogue* row = CfgMgr::getSession(dialogue))
    for (const DialogueLine& line : row->items)
      for (const Cmd& cmd : getCmds(line.cmds))
        if (!cmd.empty()) addOnce(npcs, cmd[0]);
  return npcs;
}

// "12*move*0*300*50" becomes id 12, word move, phase 0, x 300 and y 50; "#" parts one command from
// the next.
std::vector<Cmd> getCmds(std::string_view text) {
  std::vector<Cmd> cmds;
  for (const std::string& piece : Util::split(text, "#")) cmds.push_back(Util::split(piece, "*"));
  return cmds;
}

bool isStartDeal(const Cmd& cmd) { return cmd.size() > 2 && cmd[2] == "0"; }

void dealCmd(const Cmd& cmd) {
  Npc* npc = field() && cmd.size() > 1 ? field()->npc(cmd[0]) : nullptr;
  if (!npc) return;
  const std::string& word = cmd[1];
  // x counts from the screen's left edge: with left() at 1000, an argument of 300 means 1300.
  // Missing arguments count as 0.
  const double x = field()->left() + number(cmd, 3), y = number(cmd, 4);
  if (word == "move") npc->wantMoveTo(x, y);
  // A walk that still runs is ended before the person is placed, or it could carry him off again.
  if (word == "stop" || word == "setpos") npc->stopMoveTo();
  if (word == "setpos") npc->setPlace(x, y);
  if (word == "play" && cmd.size() > 3) npc->playAnimation(cmd[3], cmd.size() > 4 && cmd[4] == "true");
}

void hideAllNpcs() {
  if (!field()) return;
  for (Npc* npc : field()->npcs()) {
    npc->stopMoveTo();
    npc->setPlace(kOffScreen, 0);
  }
}

}  // namespace NPCUtil
}  // namespace game
