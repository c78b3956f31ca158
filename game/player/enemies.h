// Who comes in a stage, and how people on the field move while a dialogue runs.
#pragma once
#include <map>

#include "engine/base/owner.h"
#include "game/player/store.h"

namespace game {
struct Enemy;
struct EnemyNode;
}  // namespace game

namespace game::DataManager {

const Enemy* getEnemyAttr(std::string_view id);
std::string getEnemyModelId(std::string_view id);  // empty when there is no such enemy
const EnemyNode* getEnemyNode(std::string_view node);
int getEnemyNodeCount(std::string_view node);
void getEnemysByNodeId(Texts& list, std::string_view node);  // adds those that are not in it
Texts getEnemys(int main, int sub);
std::map<std::string, std::string> getEnemysIdInMission(int main, int sub);  // model to enemy

}  // namespace game::DataManager

namespace game::NPCUtil {

// A person on the field, as the running scene has it. Asked for anew each time, never kept.
struct Npc {
  virtual ~Npc() = default;
  virtual void wantMoveTo(double x, double y) = 0;
  virtual void stopMoveTo() = 0;
  virtual void playAnimation(std::string_view name, bool loop) = 0;
  virtual void setPlace(double x, double y) = 0;
};
struct Field {
  virtual ~Field() = default;
  virtual Npc* npc(std::string_view id) = 0;
  virtual std::vector<Npc*> npcs() = 0;
  virtual double left() = 0;  // x of the screen's left edge
};
void setField(engine::Weak<Field> field);  // when it is gone, nobody stands on it

using Cmd = Texts;  // id, word, phase, arguments
Texts getAllNpc(std::string_view dialogue);
std::vector<Cmd> getCmds(std::string_view text);
bool isStartDeal(const Cmd& cmd);
void dealCmd(const Cmd& cmd);
void hideAllNpcs();

}  // namespace game::NPCUtil
