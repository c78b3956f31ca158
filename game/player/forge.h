// The forge: what strengthening, advancing, drilling, inlaying and combining cost, and how far a piece can
// go.
#pragma once
#include "game/player/store.h"

namespace game {
struct Equip;
struct EquipLevel;
struct EquipStart;
struct Material;
}  // namespace game

namespace game::GameDataMgr {

int getQHSelectCountMax();
int getSoulMaxLevel();
int getGemNeedCountCfg();
Reward getPackageSlotPrice();
Reward getDigHoleCost(int socket);
struct DrillStone {
  ItemId id;
  Reward price;  // of one stone
};
std::vector<DrillStone> getDigHoleMaterialCost();
Reward getRandomExpCost();
struct UpDown {
  Reward up, down;  // putting it in, taking it out
  double time = 0;  // souls: seconds after which taking out is free
};
UpDown getGemXQCost(const ItemId& id);
Reward getGemCombineCost(const ItemId& id);
UpDown getSoulCost(const ItemId& id);
Rewards getJJMatById(const ItemId& id);

bool isGemHighest(const ItemId& id);
ItemId getGemNextId(const ItemId& id);  // empty for the highest

int getEquipLv(const ItemId& id, const SaveRecord& userdata = record());
int getEquipMaxLevel(const ItemId& id, const SaveRecord& userdata = record());
int getEquipMaxPJ(const ItemId& id = {});
bool isEquipLvMax(const ItemId& id, const SaveRecord& userdata = record());
bool isEquipPjMax(const ItemId& id);
const EquipLevel* getEquipLevelUpData(const ItemId& id, const SaveRecord& userdata = record());
// 0 means what the piece has now; both are capped at what it can reach.
const EquipLevel* getEquipLevelUpDataByLvlandJp(const ItemId& id, int lv = 0, int tier = 0);
const EquipStart* getEquipSoulIdsItem(const ItemId& id);
int getAttrIndexByQHID(const ItemId& id);  // 1 ice, 2 fire, 3 thunder
double getDKPercent(const ItemId& id);

int getCurWeaponType();   // 211 to 214
int getCurWeaponIndex();  // 1 to 4
int getWeaponIndexBySkillId(std::string_view id);

std::map<int, double> getEquipBuffById(const ItemId& id, int index, const SaveRecord& userdata = record());
double getEquipBuffValueById(const ItemId& id, int index, int buff, const SaveRecord& userdata = record());

double getEatSubExp(const ItemId& id);  // what it gives to the piece that eats it
double getEquipExpPercent(const ItemId& id, double plusExp = 0, const SaveRecord& userdata = record());
double getSoulExpPercent(const ItemId& id, double plusExp = 0);

double getEquipWeight(const ItemId& id, const SaveRecord& userdata = record());
double getEquipWeightByLvlandJP(const ItemId& id, int lv, int tier);
double getEquipWeightAll(const SaveRecord& userdata = record());
double getEquipWeightLimit();

}  // namespace game::GameDataMgr
