// All of the game's tables, each by its accessor. Include the family's header too (items.h, skills.h, ...) to
// read the rows. A table is read at its first use, or ahead of it by prepare() and install(), and stays for
// the whole run. Where a file is missing or damaged the accessor gives an empty table, or no row, and the
// next call tries again.
#pragma once
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/itemid.h"

namespace engine {
class Value;
}

namespace game {

class AnyTable;
template <class T>
class Table;
struct AchievementInfo;
struct AchievementReward;
struct ActivityInfo;
struct ActivityChest;
struct Affix;
struct Buff;
struct CalcFight1;
struct CalcFight2;
struct CalcFight3;
struct Character;
struct Constant;
struct DailyTaskInfo;
struct CutStory;
struct DecorationSet;
struct Dialogue;
struct Divination;
struct DropList;
struct Enemy;
struct EnemyNode;
struct Equip;
struct EquipLevel;
struct EquipModel;
struct EquipStart;
struct FightRank;
struct GiftBag;
struct Goods;
struct GrassInfo;
struct HiddenWeaponInfo;
struct LoadingText;
struct LoginPrize;
struct LotteryPool;
struct Material;
struct Music;
struct Obstacle;
struct Offer;
struct OfferCondition;
struct OnlineParm;
struct PlayerLevel;
struct PubEvent;
struct PubEventCondition;
struct PubEventOptions;
struct PubEventResult;
struct PubNpc;
struct PubQuestion;
struct PubTask;
struct RoleSpeak;
struct SceneAnimate;
struct SceneMap;
struct Shop;
struct ShopPage;
struct SignIn;
struct Skill;
struct Stage;
struct StageGrade;
struct Star;
struct StartItem;
struct StatNode;
struct Talk;
struct Task;
struct TimeLimitMap;
struct Tip;
struct TowerRatio;
struct TowerTime;
struct TreasureMap;
struct Unlock;
struct Vip;
struct VitCost;

struct LoadingScene {
  std::string id;
  bool isPicLeft = false;
  std::string bg, pic;
  float x = 0, y = 0;
};

namespace CfgMgr {

// The names of all files, in the order in which they are loaded ahead. They lie in `folder`.
std::span<const std::string_view> allConfig();
inline constexpr std::string_view folder = "data_s/";
// Loading ahead: prepare() works on any thread and touches nothing shared; install() puts its result in
// place.
struct Prepared {
  std::string file;
  std::shared_ptr<const AnyTable> table;  // none: the text was no table
};
Prepared prepare(std::string_view file, std::string_view enciphered, std::string_view key);
void install(Prepared prepared);
const std::string& key();  // of the enciphered files
// A deciphered table, as tests and tools have it. False when the text is no table.
bool install(std::string_view file, std::string_view json);
// Reads whatever is not there yet; gives how many tables are.
size_t loadAll();
// Forgets every table. Rows that were handed out are gone: for tests, between two fixtures.
void clear();

std::string decodeString(std::string_view file);  // an enciphered text; empty when it can't be read

// Whole tables.
const Table<Tip>& getTips();
const Table<Equip>& getEquipInfo();  // weapons, clothes, decorations and souls
const Table<Equip>& getWeapon();
const Table<Equip>& getClothes();
const Table<Equip>& getDecoration();
const Table<Equip>& getSoulInfo();
const Table<GrassInfo>& getGrass();
const Table<StartItem>& getInitData();
const Table<HiddenWeaponInfo>& getHiddenWeapon();
const Table<Skill>& getWeaponSkill();
const Table<Material>& getMaterial();
const Table<DecorationSet>& getDecorationSet();
const Table<GiftBag>& getGiftBag();
const Table<Task>& getTask();
const Table<AchievementInfo>& getAchievement();
const Table<AchievementReward>& getAchievementReward();
const Table<VitCost>& getVitCostCfg();
const Table<DropList>& getReward();
const Table<DropList>& getRewardStoryModeMonster1();
const Table<DropList>& getRewardStoryModeMonster2();
const Table<DropList>& getRewardTower();
const Table<DropList>& getRewardJJC();
const Table<DropList>& getRewardOffer();
const Table<DropList>& getRewardTreasureMap();
const Table<DropList>& getRewardTimeLimitMap();
const Table<DropList>& getShentouDrop();
const Table<DropList>& getRewardShenmi();
const Table<Star>& getStar();
const Table<RoleSpeak>& getRoleSpeakContent();
const Table<Offer>& getOfferCfg();
const Table<TreasureMap>& getTreasureMap();
const Table<TimeLimitMap>& getTimeLimitMap();
const Table<Enemy>& getEnemyInfo();
const Table<Enemy>& getHardEnemyInfo();
const Table<EnemyNode>& getEnemyNodeInfo();
const Table<PlayerLevel>& getPlayerLvlInfo();
const Table<EquipLevel>& getEquipLevelUpInfo();
const Table<EquipStart>& getEquipSoulIdsInfo();
const Table<LoadingText>& getLoadingInfo();
const Table<FightRank>& getRankCfgInfo();
const Table<StageGrade>& getGrandCfgInfo();
const Table<DailyTaskInfo>& getTaskCfgInfo();
const Table<ActivityChest>& getTaskHyCfgInfo();
const Table<CalcFight1>& getCalcFight1Info();
const Table<CalcFight2>& getCalcFight2Info();
const Table<CalcFight3>& getCalcFight3Info();
const Table<PubNpc>& getPubNpcInfo();
const Table<PubEvent>& getPubEventInfo();
const Table<PubEventCondition>& getPubEventConditionInfo();
const Table<PubQuestion>& getPubEventSelectInfo();
const Table<PubEventOptions>& getPubEventDescInfo();
const Table<PubTask>& getPubTaskInfo();
const Table<PubEventResult>& getPubEventResultInfo();
const Table<Divination>& getDivinationConfig();
const Table<Constant>& getRefreshCfg();
const Table<LoginPrize>& getLoginprizecfg();
const Table<Unlock>& getUnlockCfg();
const Table<TowerRatio>& getTowerSDRatio();
const Table<TowerTime>& getTowerSDTime();
const Table<Music>& getMusicList();
const Table<EquipModel>& getEquipModelAttr();
const Table<StatNode>& getStatNodeCfg();
const Table<Stage>& getStage();
const Table<Buff>& getBuff();
const Table<Affix>& getCitiao();
const Table<Character>& getCharacter();
const Table<Dialogue>& getSession();
const Table<CutStory>& getCutStory();
const Table<OfferCondition>& getOfferCondition();
const Table<Vip>& getVipConfig();
const Table<Shop>& getShop();
const Table<SignIn>& getSigInCfg(int kind);             // 1 days of the month, 2 streaks, 3 totals
const Table<LotteryPool>& getLotteryConfig(int level);  // 1 to 5

// Single rows; null when there is none.
const Stage* getStageMainSub(int chapter, int stage);
std::string getMissionName(int chapter, int stage);
const ShopPage* getShopPage(int shop, int page);
const Goods* getGoods(int shop, int page, std::string_view goods);
std::vector<const Skill*> getPlayerSkill();
const Constant* getConstNumber(int64_t key);
const OfferCondition* getOfferCondition(std::string_view id);
const Skill* getSkillConfig(std::string_view id);
const Skill* getSkillConfig(int64_t id);
const Dialogue* getSession(std::string_view id);
const SceneAnimate* getSceneAnimate(int64_t id);
const Buff* getBuffConfig(int64_t id);
const Affix* getCitiaoConfig(int64_t id);
const Obstacle* getObstacleConfig(std::string_view id);
std::string getConfig(std::string_view key);  // empty when there is none
const Vip* getVipConfig(int level);
const ActivityInfo* getAcvityConfig(std::string_view key);
const OnlineParm* getOnlineParms(std::string_view key);  // of the file that came with the game
const Character* getCharacterConfig(std::string_view id);
const Character* getPubNpcConfig(std::string_view id);
const Talk* getTalkConfig(int64_t id);

// Everybody but the three players "0", "1" and "2", with `id` and `name`.
std::vector<const Character*> getMonsterInfo();
std::string getSoundFile(std::string_view name);

// Maps are plain files, read at every call; nothing when the file is missing or broken.
std::optional<SceneMap> getScene(int chapter, int stage);
std::string sceneFile(int chapter, int stage);  // its map: "scene/scene1_1.json"
std::optional<SceneMap> getMapInfoByName(const std::string& path);

// Pictures of the loading screen by chapter and mode. In a review build chapter 1 shows another one.
const LoadingScene* getLoadingSceneInfo(std::string_view key, bool review = false);

}  // namespace CfgMgr
}  // namespace game
