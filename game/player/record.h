// Everything that a player has done and owns: one record, made of one part for each family of rules. It is
// stored as JSON under the names of its members. Reading lays what was stored over the defaults below, so
// that no member is ever missing, brings every value into its range, and keeps members that it does not know
// for writing back. Other players' records are read in the same way.
#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/value.h"
#include "game/core/reward.h"

namespace game {

using Counters = std::map<std::string, int64_t, std::less<>>;
using Texts = std::vector<std::string>;

inline constexpr const char* kNoItem = "-1";  // an empty decoration slot

struct AccountPart {
  std::string userId;  // given by the service at login; names the local file
  std::string uuid;    // the login key
  std::string deviceId;
  std::string nickName;
  std::string invite_code;  // the player's own, to give to friends
  bool isAccountbundle = false;
  bool isRename = false;  // has chosen a name
  int renameTimes = 0;
  int64_t saveTag = 0;                // raised by every write of the file
  std::vector<std::string> saveRuns;  // the last logins on this device; in a copy, on that which sent it
  std::string saveCopy;               // the service's copy that it goes on from; in a copy, its own name
  double registTime = 0;              // seconds; 0 until first asked for
  double lastLoginTime = 0;
  bool comment = false;  // the store review was asked for
};

struct SettingsPart {
  int tireCycle = 300;  // seconds between two stamina points in the hub
  bool sound = true, music = true, voice = true;
  bool flyword = true;  // other players' words fly over the screen
};

// Countable things outside the bag: money, stamina, level, experience, tickets.
struct StorePart {
  std::map<ItemId, int64_t> asset;  // empty until the starting items are put in
  Counters tongji;                  // running totals; "rmb" is the real money paid
  double vitTime = 0;               // last stamina recovery; 0 when there never was one
  double nextVitRemains = 0;        // seconds to the next point, for displays
  int64_t totalScore = 0, totalExp = 0;
};

struct BagItem {
  int64_t num = 1;
  int isNew = 0;   // 1 or 0, stored as "new"
  int islk = 0;    // 1: locked by the player
  double exp = 0;  // equipment and souls: gathered in all, gives the level
  // Equipment.
  int pj = 0, pjlimit = 1;     // grade and the highest that this piece can reach
  ItemId qhid = "0";           // the soul in it
  std::vector<int64_t> xqids;  // a socket each: -1 not drilled, 0 empty, else the gem
  // Souls.
  ItemId bindid = "0";  // the equipment that holds it
  double time = 0;      // since when
};

struct BagPart {
  int packageMax = 100;
  std::map<ItemId, BagItem> package;  // by full id
};

// What is worn and what is mastered.
struct WornPart {
  struct OwnedSkill {
    std::string id;
    int lv = 1;
  };
  struct Charm {
    ItemId id;
    int num = 0, lv = 0;
  };
  struct Refinement {
    int count = 0, gj = 0, qx = 0, bj = 0, fx = 0;
  };

  ItemId curWeapons = "211050111-1";
  ItemId curClothes = "220010110-1";
  std::array<ItemId, 3> curDecors = {kNoItem, kNoItem, kNoItem};
  std::string curDecorationSet;
  std::vector<OwnedSkill> skills;  // empty until the first is given
  std::array<std::string, 3> curSkills = {"41001", "41002", "41003"};
  std::array<std::string, 3> useSkills1 = {"41001", "41002", "41003"};  // sword
  std::array<std::string, 3> useSkills2 = {"42001", "42002", "42003"};  // double blades
  std::array<std::string, 3> useSkills3 = {"43001", "43002", "43003"};  // spear
  std::array<std::string, 3> useSkills4 = {"44001", "44002", "44003"};  // bow
  std::vector<Charm> hiddenWeapons;
  Counters hiddenWeaponLvs;  // by id; once kept between the entries of hiddenWeapons
  ItemId curHiddenWeapon;
  std::map<ItemId, Refinement> weaponClInfo;
  double fight = 0;  // last computed fighting power
  Texts kfdata;      // books learnt
};

struct TitlePart {
  struct Title {
    int lv = 1;
    std::string name;
  };
  Texts flag = {"1"};
  std::string curFlag = "1";
  std::vector<Title> flagInfo;
  std::string curFlagName = "无";
  int curFlagLevel = 0;
};

struct GuidePart {
  Counters guides;  // mark to 1; 3003 means that the tutorial is over
  int mainGuide = 1, subGuide = 1;
  Counters JhUnlockShowData;  // features whose opening was announced
};

struct StageRecord {
  int status = 0;  // 0 locked, 1 open, 2 passed
  int star = 0;    // 0 none yet, 1 best to 3
  int64_t score = 0;
  std::vector<uint8_t> attr;  // elements of the enemies, drawn when the stage opens
};

struct ChapterRecord {
  int status = 0;
  int mysteryShopStatus = 0;
};

struct StagePart {
  int mainStage = 1, subStage = 1;
  // Stored together as "stage". Keys: "A0203" normal 2-3, "B0203" hard 2-3, "A2" normal chapter 2.
  struct Stages {
    std::map<std::string, StageRecord, std::less<>> stages;  // empty until the first is opened
    std::map<std::string, ChapterRecord, std::less<>> chapters;
    std::string newest = "A0101", hardnewest = "B0101", current = "A0101";
  } stage;
  Counters scoreRecord;             // best scores by chapter * 10 + stage
  std::map<std::string, bool> box;  // treasure boxes opened, by mission name
};

struct DayCount {
  std::string date;  // eight digits
  int count = 0;
};

struct TowerPart {
  struct Sweep {
    double startTime = 0, needTime = 0, totalTime = 0;
    int forwardStep = 0;
    Rewards prizeTotal;
  };
  int curtowerlv = 1;
  int towerhistory = 0;  // highest floor cleared
  bool istowerclear = false;
  DayCount towerreset, towersd;
  std::string towerresettime;
  std::optional<Sweep> towerSaodangData;
  bool towerSaodangData_isContinue = false;
  bool towerMarkClick = false;
};

struct ArenaPart {
  struct Competition {
    std::vector<Texts> info;  // the fighters of each round, neighbours are a pair; the fourth is the champion
    std::vector<int> result;  // the player's fights: 1 won, 0 lost
    int mode = 1;             // 1 qualifier, 2 champion bracket, 3 final challenge, 4 won
    bool ticket = false;
    std::string lastWinner;
  } competitionInfo;
  DayCount competitionLeftCount;
  int championWinIndex = 0;
  int championCount = 0;
  int64_t jjc_top_dmg = 0;
  bool VSMarkClick = false;
};

struct DailyPart {
  struct Login {
    int total = 0, week = 0;
    std::string date;
    int group = 2;
  } logininfo;
  struct Share {
    std::string date;
    int total = 0;
  } shareinfo;
  std::string lastDate;                    // of the last daily reset
  std::optional<Counters> eventPointData;  // nothing counts before it exists
  Counters GiftCardDays;                   // welfare card to remaining days
  int remainsReSign = 5;
  Counters signInPrizeStateData;  // 2: taken
  struct Signed {
    int month = 0;          // 202603
    std::vector<int> days;  // that have brought their prize
    int asked = 0;          // today, while the service has not answered
    int otherMonth = 0;     // and its days: the date may go back over the first
    std::vector<int> otherDays = {};
  } signInDays;
};

struct TaskState {
  int state = 0;
};

struct TaskPart {
  struct Counted {
    std::string id;
    int64_t num = 0;
    int status = 0;
  };
  std::map<std::string, TaskState, std::less<>> taskData;  // empty until the first start
  std::map<std::string, TaskState, std::less<>> taskGiftState;
  int64_t taskScore = 0;
  struct Day {
    std::string date;
    std::vector<Counted> data;
  } dailyTask;
};

struct AchievePart {
  struct Progress {
    int64_t ap = 0;
    int as = 1;     // 1 running, 2 reached, 3 received
    double at = 0;  // when it was reached
  };
  struct Listed {
    std::string id;
    int status = 1;
    int64_t curProg = 0;
  };
  std::map<std::string, Progress, std::less<>> achieve;
  int64_t achieveValue = 0;
  bool achieveFirstRelive = false;
  Counters achievementTypeProg;
  std::vector<Listed> achievement;
  std::vector<int> statusAchieveValue;
  std::array<int, 7> statusFightLevel = {};
};

struct ShopPart {
  struct Spending {
    int64_t time = 0;  // day of the last count, as a number of eight digits
    int64_t count = 0;
    std::array<int, 10> claimed = {};  // stored as "1" to "10"
  };
  struct Offered {
    ItemId id;
    int64_t num = 0;
    ItemId costType;
    int64_t price = 0;
  };
  Counters shopItemBuyData;  // purchases by goods
  Texts deliveredOrders;     // and redeemed codes, so that none is granted twice
  Counters recordOnsaledata;
  std::map<std::string, TaskState, std::less<>> GiftBuyData;
  double pubShopCountStartTime = 0, HonorCountStartTime = 0;  // 0 until first asked for
  std::vector<int> pubShopData, honorShopData;                // drawn rows
  std::vector<Offered> pubshoplist, honorshoplist;
  Spending acvityCharge, DayCharge, DayYBCost;
  double costAmount = 0;        // real money paid by listed price
  double signleCostAmount = 0;  // the same within the sale
  bool isSingleGiftGot = false;
  int viplevel = 0;
  Counters vipReward;
};

struct OfferPart {
  struct Entry {
    std::string id;
    int status = 0;  // 2 done
  };
  struct Board {
    int RemainsOfferTime = 10;
    double time = 0;  // last redraw by the clock; 0 when there was none
    std::vector<Entry> info;
  } offer;
};

struct TavernPart {
  Counters pubTask, pubConditionState, pubSpecialGiftState, pubNPCState;
  struct Novel {
    int chapter = 0, per = 0;  // 0 when nothing was read yet
  } novelData;
};

struct FriendsPart {
  std::array<TaskState, 7> NewBieLoginGiftData = {};  // 0 ahead, 1 to take, 2 taken
  int NewBieLoginGiftDays = 1;
  std::map<std::string, Texts, std::less<>> thumbsupdata;
  std::map<std::string, Counters, std::less<>> inviteprizestatus;
};

struct BuffPart {
  struct Timed {
    std::string id;
    double startTime = 0;
  };
  std::map<std::string, Timed, std::less<>> playerBuffData;
};

struct SaveRecord : AccountPart,
                    SettingsPart,
                    StorePart,
                    BagPart,
                    WornPart,
                    TitlePart,
                    GuidePart,
                    StagePart,
                    TowerPart,
                    ArenaPart,
                    DailyPart,
                    TaskPart,
                    AchievePart,
                    ShopPart,
                    OfferPart,
                    TavernPart,
                    FriendsPart,
                    BuffPart {
  // What this version does not know, at any depth, with the way to it: {"offer", "info", "12", "seen"}.
  struct Unknown {
    Texts way;
    engine::Value value;
  };
  std::vector<Unknown> unknown;

  // Never fails: what makes no sense is left at its default.
  static SaveRecord read(const engine::Value& stored);
  engine::Value write() const;
};

}  // namespace game
