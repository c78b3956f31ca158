// Schools learnt from books, books made of fragments, and what the tavern remembers.
#pragma once
#include "game/player/store.h"

namespace game::GameDataMgr {

const Texts& getKongFuStudyData();
void studyKongFu(std::string_view book);
// Asks the current record unless another save is handed in.
bool isStudyKongFu(const ItemId& weapon, const SaveRecord& userdata = record());
ItemId getKongFuByWeaponId(const ItemId& weapon);
ItemId getKongFuFragmentId(const ItemId& book);
// A fragment without a row in the constants gives 0.
int getKongFuMapNeedCount(const ItemId& fragment);
ItemId getKongFuMapId(const ItemId& fragment);
int getTreasureMapNeedCountCfg(const ItemId& fragment);
ItemId getTreasureMapId(const ItemId& fragment);
ItemId getTreasureMapFragmentId(const ItemId& map);

void setPubTaskState(std::string_view task, int state);
int getPubTaskState(std::string_view task);  // 1 normal, 2 active, 3 complete, 4 finished
void setPubConditionState(std::string_view condition, int state);
// Empty until it is first set, so that a caller can tell this from any stored state.
std::optional<int> getPubConditionState(std::string_view condition);
// False when num would take the count below 0.
bool addPubSpecialGift(std::string_view gift, int64_t num = 1);
// Takes one; false when none was held.
bool consumePubSpecialGift(std::string_view gift);
int64_t getPubSpecialGift(std::string_view gift, int64_t fallback = 0);
void setPubNpcState(std::string_view npc, int state);
int getPubNpcState(std::string_view npc);

}  // namespace game::GameDataMgr
