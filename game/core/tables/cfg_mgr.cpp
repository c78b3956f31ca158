/*
 * Loads the game's data files on demand, keeps them as typed tables and answers lookups by row.
 * kFiles ties each file name to the row type that reads it. An accessor goes through table(),
 * which on a miss runs prepareFile(), prepare() and install(), then looks again. Loading ahead
 * takes the same road: key() first, prepare() on any thread, install() last. The tables and the
 * key sit in one State; a failed load leaves its tables as they were, so the accessor answers with
 * an empty table and tries again next time. Scene maps and loading pictures stay outside that
 * store.
 */
#include "game/core/tables/cfg_mgr.h"

#include <algorithm>
#include <array>
#include <unordered_map>

#include "engine/base/log.h"
#include "engine/system/cipher.h"
#include "engine/system/files.h"
#include "game/core/switches.h"
#include "game/core/tables/csv.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/growth.h"
#include "game/core/tables/items.h"
#include "game/core/tables/maps.h"
#include "game/core/tables/modes.h"
#include "game/core/tables/rewards.h"
#include "game/core/tables/shops.h"
#include "game/core/tables/skills.h"
#include "game/core/tables/stages.h"
#include "game/core/tables/story.h"
#include "game/core/tables/tasks.h"
#include "game/core/tables/tavern.h"

namespace game::CfgMgr {
namespace {

using engine::Value;
using Shared = std::shared_ptr<const AnyTable>;
using Parser = Shared (*)(const Value&);

// An instance of this template is the link between a file and its row type. The result travels as
// AnyTable, so T is known again only when table<T>() casts it back.
template <class T>
Shared rowsOf(const Value& rows) {
  return std::make_shared<Table<T>>(rows);
}
// Ignores the rows, but parsed() calls it only once the text has been read, so a damaged file with
// this parser still counts as not loaded.
Shared unread(const Value&) { return std::make_shared<AnyTable>(); }

// The name has to live for the whole run, as the string literals in kFiles do, because
// State::tables keeps views of it as keys.
struct File {
  std::string_view name;
  Parser parse;
};

// Tables that nothing reads are part of the list, so that they are built and loaded like the others.
constexpr File kFiles[] = {
    {"achieve.txt", rowsOf<AchievementInfo>},
    {"acvity.txt", rowsOf<ActivityInfo>},
    {"authors.txt", unread},
    {"battle.txt", unread},
    {"config.txt", rowsOf<Setting>},
    {"cutscene.txt", rowsOf<CutStory>},
    {"decoration.txt", unread},
    {"decorationSet.txt", rowsOf<DecorationSet>},
    {"enemy_attr.txt", rowsOf<Enemy>},
    {"enemy_attr_hard.txt", rowsOf<Enemy>},
    {"enemy_node.txt", rowsOf<EnemyNode>},
    {"equip.txt", rowsOf<Equip>},
    {"equip_decoration.txt", unread},
    {"gift.txt", rowsOf<GiftBag>},
    {"grass.txt", rowsOf<GrassInfo>},
    {"hiddenWeapon.txt", rowsOf<HiddenWeaponInfo>},
    {"init.txt", rowsOf<StartItem>},
    {"map_res.txt", unread},
    {"material.txt", rowsOf<Material>},
    {"npc.txt", rowsOf<Dialogue>},
    {"offerreward.txt", rowsOf<Offer>},
    {"onlieParms.txt", rowsOf<OnlineParm>},
    {"reward.txt", rowsOf<DropList>},
    {"role_speak.txt", rowsOf<RoleSpeak>},
    {"scene_animate.txt", rowsOf<SceneAnimate>},
    {"shop.txt", rowsOf<Shop>},
    {"shopios.txt", rowsOf<Shop>},
    {"skill.txt", rowsOf<Skill>},
    {"stage.txt", rowsOf<Stage>},
    {"star.txt", rowsOf<Star>},
    {"task.txt", rowsOf<Task>},
    {"tips.txt", rowsOf<Tip>},
    {"character.csv", unread},
    {"talk.csv", rowsOf<Talk>},
    {"vip.txt", rowsOf<Vip>},
    {"trap.txt", unread},
    {"player_lvl_attr.txt", rowsOf<PlayerLevel>},
    {"buff.txt", rowsOf<Buff>},
    {"citiao.txt", rowsOf<Affix>},
    {"pub_event_cfg.txt", rowsOf<PubEvent>},
    {"pub_event_condition_cfg.txt", rowsOf<PubEventCondition>},
    {"pub_event_result_cfg.txt", rowsOf<PubEventResult>},
    {"pub_event_selection_cfg.txt", rowsOf<PubQuestion>},
    {"pub_occupation_cfg.txt", unread},
    {"pub_role_cfg.txt", rowsOf<PubNpc>},
    {"pub_task_cfg.txt", rowsOf<PubTask>},
    {"pub_event_select_cfg.txt", rowsOf<PubEventOptions>},
    {"treasuremap.txt", rowsOf<TreasureMap>},
    {"timelimitmap.txt", rowsOf<TimeLimitMap>},
    {"equip_levelup.txt", rowsOf<EquipLevel>},
    {"equip_soul_ids.txt", rowsOf<EquipStart>},
    {"reward_storymode_monster1.txt", rowsOf<DropList>},
    {"reward_storymode_monster2.txt", rowsOf<DropList>},
    {"reward_tower.txt", rowsOf<DropList>},
    {"reward_shenmi.txt", rowsOf<DropList>},
    {"reward_jjc.txt", rowsOf<DropList>},
    {"loadingtxt.txt", rowsOf<LoadingText>},
    {"reward_offer.txt", rowsOf<DropList>},
    {"reward_treasuremap.txt", rowsOf<DropList>},
    {"reward_timelimitmap.txt", rowsOf<DropList>},
    {"reward_tou.txt", rowsOf<DropList>},
    {"rankcfg.txt", rowsOf<FightRank>},
    {"grandcfg.txt", rowsOf<StageGrade>},
    {"taskcfg.txt", rowsOf<DailyTaskInfo>},
    {"taskhycfg.txt", rowsOf<ActivityChest>},
    {"calcfight1.txt", rowsOf<CalcFight1>},
    {"calcfight2.txt", rowsOf<CalcFight2>},
    {"calcfight3.txt", rowsOf<CalcFight3>},
    {"lottery_cfg_1.txt", rowsOf<LotteryPool>},
    {"lottery_cfg_2.txt", rowsOf<LotteryPool>},
    {"lottery_cfg_3.txt", rowsOf<LotteryPool>},
    {"lottery_cfg_4.txt", rowsOf<LotteryPool>},
    {"lottery_cfg_5.txt", rowsOf<LotteryPool>},
    {"divination_cfg.txt", rowsOf<Divination>},
    {"grandrewardcfg.txt", unread},
    {"achieve_reward.txt", rowsOf<AchievementReward>},
    {"constnumber.txt", unread},
    {"sigincontinuecfg.txt", rowsOf<SignIn>},
    {"sigindayscfg.txt", rowsOf<SignIn>},
    {"signintotalcfg.txt", rowsOf<SignIn>},
    {"chaos.txt", rowsOf<Constant>},
    {"vitcost.txt", rowsOf<VitCost>},
    {"obstacle.txt", rowsOf<Obstacle>},
    {"offerconditions.txt", rowsOf<OfferCondition>},
    {"character.txt", rowsOf<Character>},
    {"unlockcfg.txt", rowsOf<Unlock>},
    {"tower_sd_ratio.txt", rowsOf<TowerRatio>},
    {"tower_sd_time.txt", rowsOf<TowerTime>},
    {"musiclist.txt", rowsOf<Music>},
    {"equip_model_atrr.txt", rowsOf<EquipModel>},
    {"loginprizecfg.txt", rowsOf<LoginPrize>},
    {"statnode.txt", rowsOf<StatNode>},
};
// Adding or dropping an entry stops the build here until the number follows.
static_assert(std::size(kFiles) == 92);

// Matches letter by letter. Odd spellings such as "acvity.txt" and "onlieParms.txt" therefore have
// to stay the same in kFiles, in the accessor and on disk; a name not in the list gives nullptr.
const File* fileOf(std::string_view name) {
  const auto* found = std::ranges::find(kFiles, name, &File::name);
  return found == std::end(kFiles) ? nullptr : found;
}

// Nothing here takes a lock, so the accessors, install(), loadAll(), key() and clear() belong on
// one thread. A table enters the map only when it is not null, which lets table() dereference an
// entry without a check.
struct State {
  std::unordered_map<std::string_view, Shared> tables;  // by the names in kFiles
  // Grows with each install() over a loaded table and is emptied only by clear().
  std::vector<Shared> replaced;                         // somebody may still hold their rows
  std::string key;
};

State& state() {
  static State s;
  return s;
}

// Undoes base64 first and the cipher second. Text that is no base64 gives nullopt without the
// cipher being tried.
std::optional<std::string> decoded(std::string_view enciphered, std::string_view key) {
  const auto bytes = engine::unbase64(enciphered);
  return bytes ? engine::decipher(*bytes, key) : std::nullopt;
}

// The ending of the name picks the format. A .csv with too few lines still gives a table, since
// parseCsv() returns an empty map for it; other text has to parse to a map or a list, so a bare 5
// gives nullptr.
Shared parsed(const File& file, std::string_view text) {
  if (file.name.ends_with(".csv")) return file.parse(parseCsv(text));
  const auto rows = Value::parse(text);
  return rows && (rows->isMap() || rows->isList()) ? file.parse(*rows) : nullptr;
}

// For "shop.txt" this reads "data_s/shop.txt". It calls key(), which touches the shared state, so
// worker threads should call prepare() with a key handed to them instead.
Prepared prepareFile(std::string_view file) {
  return prepare(file, engine::files().read(std::string(folder) + std::string(file)), key());
}

// T has to be the row type that kFiles gives this file. The cast at the end is unchecked, so
// table<Skill>("shop.txt") would compile and then read the rows as the wrong type. A name that
// kFiles lacks compiles too, and gives an empty table.
template <class T>
const Table<T>& table(std::string_view file) {
  auto found = state().tables.find(file);
  if (found == state().tables.end()) {
    install(prepareFile(file));
    // Searched again because the insertion in install() can rehash the map, which invalidates
    // iterators.
    found = state().tables.find(file);
    if (found == state().tables.end()) {
      // One empty table per row type. It is never put into the map, so the next call goes to the
      // file again.
      static const Table<T> none;
      return none;
    }
  }
  // Refers to the table itself, not to the map's entry, so later loads don't disturb it. Replacing
  // the table doesn't either, as install() keeps the old one; clear() ends its life.
  return static_cast<const Table<T>&>(*found->second);
}

// Pads 0 to 9 only: 5 gives "05", 12 gives "12", 100 stays "100" and -1 stays "-1".
std::string twoDigits(int n) { return (n >= 0 && n < 10 ? "0" : "") + std::to_string(n); }

}  // namespace

// The names are copied once into a static array, because a span needs them side by side and in
// kFiles the parsers lie between them.
std::span<const std::string_view> allConfig() {
  static const auto names = [] {
    std::array<std::string_view, std::size(kFiles)> all;
    std::ranges::transform(kFiles, all.begin(), &File::name);
    return all;
  }();
  return names;
}

// The setting is fetched at first use and kept until clear(). The reference points into the shared
// state, so give worker threads a copy.
const std::string& key() {
  std::string& key = state().key;
  if (key.empty()) key = buildSetting("tableKey");
  return key;
}

// Works only on its arguments and the constant list. An unknown name, text that doesn't decipher
// and text that is no table all end in a null table; the file name travels along so that install()
// can report it.
Prepared prepare(std::string_view file, std::string_view enciphered, std::string_view key) {
  const File* known = fileOf(file);
  const auto text = known ? decoded(enciphered, key) : std::nullopt;
  return {std::string(file), text ? parsed(*known, *text) : nullptr};
}

void install(Prepared prepared) {
  const File* known = fileOf(prepared.file);
  // Both checks come before operator[] below, which would otherwise leave a null entry for table()
  // to dereference. After a failure, a table loaded earlier stays in use.
  if (!known || !prepared.table) {
    engine::logOnce("can't read the table " + prepared.file);
    return;
  }
  // Keyed by the name in kFiles, not by prepared.file: the map stores only a view, and that string
  // dies with this call.
  Shared& place = state().tables[known->name];
  // Moved aside rather than freed, since the accessors hand out bare references and row pointers
  // without a share in the ownership.
  if (place) state().replaced.push_back(std::move(place));
  place = std::move(prepared.table);
}

// Skips base64 and cipher but ends in the same install(), so a failure is logged and leaves an
// earlier table in place.
bool install(std::string_view file, std::string_view json) {
  const File* known = fileOf(file);
  Prepared prepared{std::string(file), known ? parsed(*known, json) : nullptr};
  // Taken before the move, which empties prepared.table.
  const bool good = prepared.table != nullptr;
  install(std::move(prepared));
  return good;
}

// Tables already present are skipped, so this completes what was loaded ahead and can be repeated
// after a failure. Failed files never enter the map: with one unreadable file out of 92 the result
// is 91.
size_t loadAll() {
  for (const File& file : kFiles)
    if (!state().tables.contains(file.name)) install(prepareFile(file.name));
  return state().tables.size();
}

// Drops the replaced tables and the key as well, so references from any accessor and from key()
// must not be used across this call.
void clear() { state() = {}; }

// Takes the path as given, without putting folder in front. A failure and a text that is really
// empty look the same to the caller.
std::string decodeString(std::string_view file) {
  return decoded(engine::files().read(file), key()).value_or("");
}

const Table<Tip>& getTips() { return table<Tip>("tips.txt"); }
const Table<Equip>& getEquipInfo() { return table<Equip>("equip.txt"); }
// This and the next three accessors return the whole of equip.txt unfiltered, so a caller who
// wants one sort of item has to pick out the rows.
const Table<Equip>& getWeapon() { return getEquipInfo(); }
const Table<Equip>& getClothes() { return getEquipInfo(); }
const Table<Equip>& getDecoration() { return getEquipInfo(); }
const Table<Equip>& getSoulInfo() { return getEquipInfo(); }
const Table<GrassInfo>& getGrass() { return table<GrassInfo>("grass.txt"); }
const Table<StartItem>& getInitData() { return table<StartItem>("init.txt"); }
const Table<HiddenWeaponInfo>& getHiddenWeapon() { return table<HiddenWeaponInfo>("hiddenWeapon.txt"); }
const Table<Skill>& getWeaponSkill() { return table<Skill>("skill.txt"); }
const Table<Material>& getMaterial() { return table<Material>("material.txt"); }
const Table<CutStory>& getCutStory() { return table<CutStory>("cutscene.txt"); }
const Table<DecorationSet>& getDecorationSet() { return table<DecorationSet>("decorationSet.txt"); }
const Table<GiftBag>& getGiftBag() { return table<GiftBag>("gift.txt"); }
const Table<Task>& getTask() { return table<Task>("task.txt"); }
const Table<AchievementInfo>& getAchievement() { return table<AchievementInfo>("achieve.txt"); }
const Table<AchievementReward>& getAchievementReward() {
  return table<AchievementReward>("achieve_reward.txt");
}
const Table<VitCost>& getVitCostCfg() { return table<VitCost>("vitcost.txt"); }
const Table<DropList>& getReward() { return table<DropList>("reward.txt"); }
const Table<DropList>& getRewardStoryModeMonster1() {
  return table<DropList>("reward_storymode_monster1.txt");
}
const Table<DropList>& getRewardStoryModeMonster2() {
  return table<DropList>("reward_storymode_monster2.txt");
}
const Table<DropList>& getRewardTower() { return table<DropList>("reward_tower.txt"); }
const Table<DropList>& getRewardJJC() { return table<DropList>("reward_jjc.txt"); }
const Table<DropList>& getRewardOffer() { return table<DropList>("reward_offer.txt"); }
const Table<DropList>& getRewardTreasureMap() { return table<DropList>("reward_treasuremap.txt"); }
const Table<DropList>& getRewardTimeLimitMap() { return table<DropList>("reward_timelimitmap.txt"); }
const Table<DropList>& getShentouDrop() { return table<DropList>("reward_tou.txt"); }
const Table<DropList>& getRewardShenmi() { return table<DropList>("reward_shenmi.txt"); }
const Table<Star>& getStar() { return table<Star>("star.txt"); }
const Table<RoleSpeak>& getRoleSpeakContent() { return table<RoleSpeak>("role_speak.txt"); }
const Table<Offer>& getOfferCfg() { return table<Offer>("offerreward.txt"); }
const Table<TreasureMap>& getTreasureMap() { return table<TreasureMap>("treasuremap.txt"); }
const Table<TimeLimitMap>& getTimeLimitMap() { return table<TimeLimitMap>("timelimitmap.txt"); }
const Table<Enemy>& getEnemyInfo() { return table<Enemy>("enemy_attr.txt"); }
const Table<Enemy>& getHardEnemyInfo() { return table<Enemy>("enemy_attr_hard.txt"); }
const Table<EnemyNode>& getEnemyNodeInfo() { return table<EnemyNode>("enemy_node.txt"); }
const Table<PlayerLevel>& getPlayerLvlInfo() { return table<PlayerLevel>("player_lvl_attr.txt"); }
const Table<EquipLevel>& getEquipLevelUpInfo() { return table<EquipLevel>("equip_levelup.txt"); }
const Table<EquipStart>& getEquipSoulIdsInfo() { return table<EquipStart>("equip_soul_ids.txt"); }
const Table<LoadingText>& getLoadingInfo() { return table<LoadingText>("loadingtxt.txt"); }
const Table<FightRank>& getRankCfgInfo() { return table<FightRank>("rankcfg.txt"); }
const Table<StageGrade>& getGrandCfgInfo() { return table<StageGrade>("grandcfg.txt"); }
const Table<DailyTaskInfo>& getTaskCfgInfo() { return table<DailyTaskInfo>("taskcfg.txt"); }
const Table<ActivityChest>& getTaskHyCfgInfo() { return table<ActivityChest>("taskhycfg.txt"); }
const Table<CalcFight1>& getCalcFight1Info() { return table<CalcFight1>("calcfight1.txt"); }
const Table<CalcFight2>& getCalcFight2Info() { return table<CalcFight2>("calcfight2.txt"); }
const Table<CalcFight3>& getCalcFight3Info() { return table<CalcFight3>("calcfight3.txt"); }
const Table<PubNpc>& getPubNpcInfo() { return table<PubNpc>("pub_role_cfg.txt"); }
const Table<PubEvent>& getPubEventInfo() { return table<PubEvent>("pub_event_cfg.txt"); }
const Table<PubEventCondition>& getPubEventConditionInfo() {
  return table<PubEventCondition>("pub_event_condition_cfg.txt");
}
// Easy to mix up with the accessor below: the questions come from the "selection" file, the
// options from the "select" file.
const Table<PubQuestion>& getPubEventSelectInfo() {
  return table<PubQuestion>("pub_event_selection_cfg.txt");
}
const Table<PubEventOptions>& getPubEventDescInfo() {
  return table<PubEventOptions>("pub_event_select_cfg.txt");
}
const Table<PubTask>& getPubTaskInfo() { return table<PubTask>("pub_task_cfg.txt"); }
const Table<PubEventResult>& getPubEventResultInfo() {
  return table<PubEventResult>("pub_event_result_cfg.txt");
}
const Table<Divination>& getDivinationConfig() { return table<Divination>("divination_cfg.txt"); }
const Table<Constant>& getRefreshCfg() { return table<Constant>("chaos.txt"); }
const Table<LoginPrize>& getLoginprizecfg() { return table<LoginPrize>("loginprizecfg.txt"); }
const Table<Unlock>& getUnlockCfg() { return table<Unlock>("unlockcfg.txt"); }
const Table<TowerRatio>& getTowerSDRatio() { return table<TowerRatio>("tower_sd_ratio.txt"); }
const Table<TowerTime>& getTowerSDTime() { return table<TowerTime>("tower_sd_time.txt"); }
const Table<Music>& getMusicList() { return table<Music>("musiclist.txt"); }
const Table<EquipModel>& getEquipModelAttr() { return table<EquipModel>("equip_model_atrr.txt"); }
const Table<StatNode>& getStatNodeCfg() { return table<StatNode>("statnode.txt"); }
const Table<Stage>& getStage() { return table<Stage>("stage.txt"); }
const Table<Buff>& getBuff() { return table<Buff>("buff.txt"); }
const Table<Affix>& getCitiao() { return table<Affix>("citiao.txt"); }
const Table<Character>& getCharacter() { return table<Character>("character.txt"); }
const Table<Dialogue>& getSession() { return table<Dialogue>("npc.txt"); }
const Table<OfferCondition>& getOfferCondition() { return table<OfferCondition>("offerconditions.txt"); }
const Table<Vip>& getVipConfig() { return table<Vip>("vip.txt"); }

// Chosen anew at each call. The two files are separate tables of the same row type, and loadAll()
// reads both whatever the platform.
const Table<Shop>& getShop() {
  return table<Shop>(switches().platform == "ios" ? "shopios.txt" : "shop.txt");
}

// Another kind, such as 0 or 4, gives an empty table without reading a file or logging anything.
const Table<SignIn>& getSigInCfg(int kind) {
  static const Table<SignIn> none;
  switch (kind) {
    case 1:
      return table<SignIn>("sigindayscfg.txt");
    case 2:
      return table<SignIn>("sigincontinuecfg.txt");
    case 3:
      return table<SignIn>("signintotalcfg.txt");
    default:
      return none;
  }
}

const Table<LotteryPool>& getLotteryConfig(int level) {
  static const Table<LotteryPool> none;
  // Level 3 becomes "lottery_cfg_3.txt". Level 6 has no entry in kFiles, so the empty table is
  // returned and no file is tried.
  const File* file = fileOf("lottery_cfg_" + std::to_string(level) + ".txt");
  return file ? table<LotteryPool>(file->name) : none;
}

// The key is both numbers padded to two digits: chapter 1, stage 12 is "0112" and chapter 11,
// stage 2 is "1102". Unpadded, both would be "112".
const Stage* getStageMainSub(int chapter, int stage) {
  return getStage().find(twoDigits(chapter) + twoDigits(stage));
}

std::string getMissionName(int chapter, int stage) {
  const Stage* row = getStageMainSub(chapter, stage);
  return row ? row->name : "";
}

const ShopPage* getShopPage(int shop, int page) {
  const Shop* row = getShop().find(shop);
  return row ? row->pages.find(page) : nullptr;
}

// Shop, page and goods are looked up one inside the other, and a miss at any level comes out as
// null.
const Goods* getGoods(int shop, int page, std::string_view goods) {
  const ShopPage* row = getShopPage(shop, page);
  return row ? row->goods.find(goods) : nullptr;
}

// Scans the table at each call and keeps its order. The vector is the caller's, but the rows stay
// in the table and must not be used after clear().
std::vector<const Skill*> getPlayerSkill() {
  std::vector<const Skill*> skills;
  for (const Skill& skill : getWeaponSkill())
    if (skill.kind == 1) skills.push_back(&skill);
  return skills;
}

const Constant* getConstNumber(int64_t key) { return getRefreshCfg().find(key); }
const OfferCondition* getOfferCondition(std::string_view id) { return getOfferCondition().find(id); }
const Skill* getSkillConfig(std::string_view id) { return getWeaponSkill().find(id); }
const Skill* getSkillConfig(int64_t id) { return getWeaponSkill().find(id); }
const Dialogue* getSession(std::string_view id) { return getSession().find(id); }
const SceneAnimate* getSceneAnimate(int64_t id) { return table<SceneAnimate>("scene_animate.txt").find(id); }
const Buff* getBuffConfig(int64_t id) { return getBuff().find(id); }
const Affix* getCitiaoConfig(int64_t id) { return getCitiao().find(id); }
const Obstacle* getObstacleConfig(std::string_view id) { return table<Obstacle>("obstacle.txt").find(id); }

// Returns a copy, which outlives clear(). A missing row can't be told from one with empty text.
std::string getConfig(std::string_view key) {
  const Setting* row = table<Setting>("config.txt").find(key);
  return row ? row->text : "";
}

const Vip* getVipConfig(int level) { return getVipConfig().find(level); }
const ActivityInfo* getAcvityConfig(std::string_view key) {
  return table<ActivityInfo>("acvity.txt").find(key);
}
const OnlineParm* getOnlineParms(std::string_view key) {
  return table<OnlineParm>("onlieParms.txt").find(key);
}
const Character* getCharacterConfig(std::string_view id) { return getCharacter().find(id); }
// Looks in character.txt, not in the pub_role_cfg.txt that getPubNpcInfo() reads.
const Character* getPubNpcConfig(std::string_view id) { return getCharacterConfig(id); }
const Talk* getTalkConfig(int64_t id) { return table<Talk>("talk.csv").find(id); }

// The players are left out by their ids, so a further player character would count as a monster
// until its id is added here.
std::vector<const Character*> getMonsterInfo() {
  std::vector<const Character*> monsters;
  for (const Character& c : getCharacter())
    if (c.id != "0" && c.id != "1" && c.id != "2") monsters.push_back(&c);
  return monsters;
}

std::string getSoundFile(std::string_view name) { return "sound/s/" + std::string(name); }

std::optional<SceneMap> getScene(int chapter, int stage) {
  return getMapInfoByName(sceneFile(chapter, stage));
}

std::string sceneFile(int chapter, int stage) {
  return "scene/scene" + std::to_string(chapter) + "_" + std::to_string(stage) + ".json";
}

// The path is used as it is, without folder, and the text is not deciphered. Only a map at the top
// level counts; a list, which parsed() accepts for tables, gives nullopt.
std::optional<SceneMap> getMapInfoByName(const std::string& path) {
  const auto map = Value::parse(engine::files().read(path));
  if (!map || !map->isMap()) return std::nullopt;
  return readSceneMap(*map);
}

const LoadingScene* getLoadingSceneInfo(std::string_view key, bool review) {
  static const std::string back = "ui2/loading/back2.png";
  static const auto picture = [](int n) { return "ui2/loading/" + std::to_string(n) + ".png"; };
  // Const and static, so the returned pointers stay good for the whole run. Id and picture number
  // need not agree: "14" shows 17.png and "QHT" shows 12.png. The trailing 0, 75 are x and y;
  // entries without them keep 0, 0.
  static const std::vector<LoadingScene> scenes = {
      {"1", false, back, picture(1)},
      {"2", false, back, picture(2)},
      {"3", true, back, picture(3)},
      {"4", false, back, picture(4)},
      {"5", true, back, picture(5)},
      {"6", true, back, picture(6)},
      {"7", false, back, picture(7)},
      {"8", true, back, picture(8)},
      {"9", true, back, picture(9)},
      {"10", true, back, picture(10)},
      {"11", true, back, picture(11)},
      {"12", true, "ui2/loading/ui_huanzhuang.png", picture(1)},
      {"13", true, "ui2/loading/ui_huanzhuang22.png", picture(1)},
      {"14", true, back, picture(17)},
      {"QHT", true, back, picture(12), 0, 75},
      {"XS", true, back, picture(13), 0, 75},
      {"WDH", true, back, picture(14), 0, 75},
      {"JG", true, back, picture(15), 0, 75},
      {"CBT", true, back, picture(16), 0, 75},
  };
  static const LoadingScene reviewed{"1", false, back, picture(2)};
  // Has to come before the search, which would find the list's own "1". Other keys give the same
  // scene with or without the flag.
  if (review && key == "1") return &reviewed;
  const auto found = std::ranges::find(scenes, key, &LoadingScene::id);
  return found == scenes.end() ? nullptr : &*found;
}

}  // namespace game::CfgMgr
