// Small values that many screens share: most live while the program runs, a few in the record.
#pragma once
#include <set>

#include "game/player/store.h"

namespace game {

// The town's page that a fight was begun from.
enum class HubPage { None, Arena, Tower, Bounties, Treasures, Trials };

}  // namespace game

namespace game::GameDataMgr {

// Where the player is and what the hub owes him on his return. Starts anew with every run.
struct Session {
  int game_mode = 1;                            // 1 normal, 2 hard
  int game_place = 1;                           // the last battle was begun from: 1 story, 2 arena, 3 tower
  HubPage mission_layer_index = HubPage::None;  // that the hub opens
  std::string timeLimitMapLayerTag;
  std::string treasureMap;  // the last one that was followed
  std::string bounty;       // the same
  std::string letter;       // to the house, not sent yet
  bool is_open_hard_mode = false, get_guide_buy_weapon = false, unlock_stage_animate = false;
  bool remind_jjc = false;
  bool isSignPoped = false;   // the sign-in has shown itself
  bool canSignToday = false;  // as the service told last

  // The running battle.
  bool isTryWeapon = false;                           // a weapon is being tried
  int roleLevelRecord = 0, roleFightLevelRecord = 0;  // before it
  bool calcdmg = false;                               // damage to bosses counts
  int64_t jjcmaxdmg = 0, competitionScore = 0;
  bool isNeedAutoSub = false, isnewbieguide = false;
  bool tidiesUp = false;  // the town shows her bag
  bool hasNews = false;   // a place has opened: the town will tell of it

  // The tournament's end, still to be shown.
  Rewards competitionReward;
  int competitionRank = 0;
  bool showjinji = false, show_uploadlayer = false;

  std::string platomName;  // as a platform calls who has logged in there

  Rewards arrived;  // paid for earlier and delivered since, still to be shown

  // The tower's current floor, as it was drawn.
  struct {
    int lv = 0;
    Rewards reward;
  } towerreward;
  struct {
    int lv = 0;
    Texts enemy;
  } towerenemy;

  // Red dots.
  bool markbtn = false, markclothes = false;
  std::set<ItemId> equipmark;
  Texts newSkills;  // gained beyond the third, not yet looked at

  // How often to offer something.
  int videoTimes = 0, inLevelTimes = 0, inLevelTimes4pack = 0;
  bool packisshow = false, popocomment = false, commetdlg = false;
  std::optional<double> commenttime;  // he left for the store's review page

  bool canTouchKeyBack = true;
  std::optional<std::pair<int, int>> guide;  // step of the older guides, read once a run
};
Session& session();

int getGameMode();
void setGameMode(int mode);
int getGamePlace();
void setGamePlace(int place);
HubPage getMissionOpenLayerIndex();
void setMissionOpenLayerIndex(HubPage page = HubPage::None);
std::string getTimeLimitMapLayerTag();
void setTimeLimitMapLayerTag(std::string_view tag);
bool isOpenHardMode();
void setOpenHardMode(bool on);
bool isNeedRemindJJC();
void setJJCRemindStatus(bool on);
bool isCalcDamage();
void setCalcDamage(bool on);
int64_t getJJCMaxDmg();
void setJJCMaxDmg(int64_t damage);

int getPlayVideoTimes();
void addPlayVideoTimes();
void clearPlayVideoTimes();
int getInLevelTimesForAd();
int getInLevelTimesForPack();
void addInLevelTimes();
void clearnLevelTimesForAd();
void clearnLevelTimesForPack();

void setCanPopupComment(bool on);
bool isCanPopupComment();
void recordComment();
bool getRecordComment();
void recordCommentTime();
std::optional<double> getCommentTime();
void clearCommentTime();

// In the record.
bool isGetBox(std::string_view mission);
void recordGetBox(std::string_view mission);
int64_t getJJCTopDamage(const SaveRecord& userdata = record());
void setJJCTopDamage(int64_t damage);
std::string getNickName(const SaveRecord& userdata = record());
void setNickName(std::string_view name);
std::string getLocalUUID();
std::string getLocalInviteId();

// The package: which family of stores sold it, and what follows from that.
inline constexpr int LOGIN_MODE_DEVICE = 1, LOGIN_MODE_YSDK = 2, LOGIN_MODE_TAPTAP = 3,
                     LOGIN_MODE_OTHER_CHANNEL = 4;
std::string getSP();  // "taptap", "oppo", "qq_yyb" …; "ios"; on a computer "windows"
bool isAndroidChannelPack();
bool isChannelTestPack();
int getLoginType();
bool isIPPayPackage();
std::string getQD();

}  // namespace game::GameDataMgr
