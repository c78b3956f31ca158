// Clothes, the three decorations, and sets of decorations.
#pragma once
#include "game/player/store.h"

namespace game {
struct DecorationSet;
}

namespace game::GameDataMgr {

ItemId getCurClothes(const SaveRecord& userdata = record());
void setCurClothes(const ItemId& id);
void addClothes(const ItemId& id);
int getClothesLv(const ItemId& id, const SaveRecord& userdata = record());
double getClothesGD(const ItemId& id, const SaveRecord& userdata = record());     // defence
double getClothesGDPro(const ItemId& id, const SaveRecord& userdata = record());  // defence in percent
double getClothesGDByLvl(const ItemId& id, int lvl);
double getClothesQX(const ItemId& id, const SaveRecord& userdata = record());  // life
double getClothesQXByLvl(const ItemId& id, int lvl);
std::string getCurSpineData();
std::string getSpineDataById(const ItemId& wid, const ItemId& cid);
std::string getCurClothePng();
std::string getClothePngById(const ItemId& cid, const SaveRecord& userdata = record());

const std::array<ItemId, 3>& getCurDecorIds(const SaveRecord& userdata = record());
ItemId getCurDecorIdByIndex(int index, const SaveRecord& userdata = record());  // 1 to 3
void setCurDecorIdByIndex(int index, const ItemId& id);
bool hasDecortaion(const ItemId& id);
std::string getDecorationName(const ItemId& id);
// Weapon, clothes, then the decorations that are worn.
std::vector<ItemId> getRoleEquips(const SaveRecord& userdata = record());

std::string getDecorationSetBelong(const ItemId& id);  // "" for none
// The set to which all worn decorations belong; "" for none.
std::string getCurDecorationSet(const SaveRecord& userdata = record());
const DecorationSet* fullDecorationSet();               // that one, when all its pieces are owned
double getDecortationSetProgress(std::string_view id);  // 0 to 1
bool hasGetOneSet(std::string_view id);
bool getIsDecorationSet(const ItemId& equip, std::string_view set);

}  // namespace game::GameDataMgr
