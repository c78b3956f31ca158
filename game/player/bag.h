// The bag: equipment and souls as single pieces, materials in stacks, and what each piece carries.
#pragma once
#include "game/player/store.h"

namespace game::PackageDataManager {

inline constexpr int TYPE_WEAPON = 21, TYPE_WEAPON_DJ = 211, TYPE_WEAPON_SD = 212, TYPE_WEAPON_CQ = 213,
                     TYPE_WEAPON_GJ = 214, TYPE_CLOTHE = 22, TYPE_DECOR = 23;
inline constexpr int TYPE_MAT_GEM = 31, TYPE_MAT_JJ = 32, TYPE_MAT_EXP = 33, TYPE_MAT_SOUL = 34,
                     TYPE_MAT_SOUL_ICE = 341, TYPE_MAT_SOUL_FIRE = 342, TYPE_MAT_SOUL_THUNDER = 343,
                     TYPE_MAT_DIGHOLE = 35, TYPE_MAT_EAT = 36, TYPE_MAT_MEDICINE = 37, TYPE_MAT_FRAG = 38,
                     TYPE_MAT_TREASUREMAP = 39, TYPE_MAT_KONGFUMAP_PART = 40, TYPE_MAT_KONGFUMAP = 41,
                     TYPE_MAT_TICKET = 51;
inline constexpr int PACKAGE_STATE_HALF = 10001, PACKAGE_STATE_FULL = 10002;
inline constexpr const char* ID_EMPTYSLOT = "-1";
inline constexpr const char* ID_LOCK = "-2";

// What an id says.
int getType(const ItemId& id);
int getWeaponTypeById(const ItemId& id);
ItemId getBaseId(const ItemId& id);
ItemId getDropId(const ItemId& id);
ItemId genFullId(const ItemId& id);
bool isValidId(const ItemId& id);  // belongs into the bag
bool isInBaseType(const ItemId& id);
bool isEquip(const ItemId& id);
bool isMat(const ItemId& id);
bool isSoul(const ItemId& id);
bool isBuff(const ItemId& id);

// What is held. Nothing here saves, except addMax.
const BagItem* getPackageItem(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());
bool hasItem(const ItemId& id);
bool isItemInPackage(const ItemId& id);
int64_t getItemNum(const ItemId& id);
int64_t getNum(const ItemId& id);  // 0 for what is locked

struct ReportInfo {
  bool isbuy = false;
  double price = 1;
  std::string currencyType = "铜钱";
  std::string from = "unkown";
};
// A negative count removes. Answers the full ids of new pieces, or the stack's id.
std::vector<ItemId> addItem(const ItemId& id, int64_t number = 1, const ReportInfo& report = {});
bool consumeItem(ItemId id, int64_t number = 1);  // `id` may be the bag's own key, which goes with the last
bool discardItem(ItemId id, int64_t number = 1);

bool getItemIsNew(const ItemId& id);
void reomveNewItem(const ItemId& id);
bool isLock(const ItemId& id);
void setLock(const ItemId& id, bool lock);

int getCount();  // cells in use; souls in equipment need none
int getDataCount();
int getMax();
void addMax(int count);
bool isFull();
int getState();
bool isNeedClearPkg();  // fewer than 5 free cells
const std::map<ItemId, BagItem>& getPackge();
std::vector<ItemId> getFilterResultByType(const std::vector<int>& kinds = {});
int getFilterCountByType(const std::vector<int>& kinds = {});
bool needRebuild();
void resetRebuild();
void requestRebuild();
bool isCurrentEquip(const ItemId& id);
int getSwordCount();
int getClotheCount();
int getDecorCount();
int getSwordFullPJCount();
int getClotheFullPJCount();
void initBaseData();
void test();

// Another player's record as the service gave it: pieces keep to what a piece can be, unknown ones go.
void keepToRules(SaveRecord& userdata);

// What a piece carries. For a piece that is not in the bag, a preview by drop id, its starting values.
int getPJ(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());
void addPJ(const ItemId& id);
int getEquipLimitPJById(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());
int getEquipMaxPJ(const ItemId& id = {});
double getExp(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());
void addExp(const ItemId& id, double amount);
int getEquipLevel(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());
int getEquipLevelByAddExp(const ItemId& id, double more = 0,
                          const SaveRecord& userdata = GameDataMgr::record());
int getEquipMaxLevel(const ItemId& id);
int getSoulLevel(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());
int getSoulLevelByAddExp(const ItemId& id, double more = 0,
                         const SaveRecord& userdata = GameDataMgr::record());
double getSoulSelfExp(const ItemId& id);

// Sockets: -1 not drilled, 0 empty, else the gem. Counted from 1.
std::vector<int64_t> getXQData(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());
void setXQData(const ItemId& id, int socket, int64_t value);
int getXQCount(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());  // gems
int getDKCount(const ItemId& id);
int getDKPlaceCount(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());  // sockets

// Souls: one record that equipment holds or the bag shows, never two.
ItemId getQHData(const ItemId& id, const SaveRecord& userdata = GameDataMgr::record());
// Puts `soul` into the equipment, or with "0" takes it out again; the bag shows it from then on.
void setQHData(const ItemId& equip, const ItemId& value, const ItemId& soul);
int getQHType(const ItemId& id);
void setQHBindEquipId(const ItemId& soul, const ItemId& equip);
bool isQHBinded(const ItemId& soul, const SaveRecord& userdata = GameDataMgr::record());
ItemId getQHBindEquipId(const ItemId& soul, const SaveRecord& userdata = GameDataMgr::record());
double getQHTime(const ItemId& soul);

}  // namespace game::PackageDataManager
