// Names every member of the record once, with the range in which it makes sense. The record's reader and
// writer walk these lists; a member that is missing here is not stored.
#pragma once
#include <concepts>
#include <type_traits>

#include "game/player/record.h"

namespace game {

// Writer stores numbers as doubles, which hold whole numbers exactly up to 2^53, about 9.007e15;
// this stays well within that.
inline constexpr double kMost = 1e15;  // whole numbers stay exact below

// Lets one list serve both ways: Reader passes a part it may change, Writer a const one. The type
// must match exactly, so a whole SaveRecord fits none of the lists and has to be cast to its parts
// first.
template <class T, class Part>
concept Is = std::same_as<std::remove_const_t<T>, Part>;

// Both ends belong to the range. Reader moves a value outside to the nearer end instead of
// refusing it; Writer ignores the limits, so they hold only for what has been read. For lists,
// arrays and maps they apply to each number inside.
struct Limits {
  double low = -kMost, high = kMost;
};

// Below, `members` names each member once, with the range in which it makes sense. Reader and Writer walk
// them.

void members(auto& f, Is<AccountPart> auto& r) {
  // The text is the stored name. If it is changed, the old entry becomes an unknown member and the
  // field starts from its default; the order of the lines may change freely and only affects the
  // speed of the search.
  f("userId", r.userId);
  f("uuid", r.uuid);
  f("deviceId", r.deviceId);
  f("nickName", r.nickName);
  f("invite_code", r.invite_code);
  f("isAccountbundle", r.isAccountbundle);
  f("isRename", r.isRename);
  f("renameTimes", r.renameTimes, {0, 1000});
  f("saveTag", r.saveTag, {0, kMost});
  f("saveRuns", r.saveRuns);
  f("saveCopy", r.saveCopy);
  f("registTime", r.registTime, {0, kMost});
  f("lastLoginTime", r.lastLoginTime, {0, kMost});
  f("comment", r.comment);
}

void members(auto& f, Is<SettingsPart> auto& r) {
  // A stored 0 becomes 1, so after reading there is always some time between two points.
  f("tireCycle", r.tireCycle, {1, 86400});
  f("sound", r.sound);
  f("music", r.music);
  f("voice", r.voice);
  f("flyword", r.flyword);
}

void members(auto& f, Is<StorePart> auto& r) {
  // Without a range, the amounts may be negative and reach as far as kMost either way.
  f("asset", r.asset);
  f("tongji", r.tongji);
  f("vitTime", r.vitTime, {0, kMost});
  f("nextVitRemains", r.nextVitRemains, {0, kMost});
  f("totalScore", r.totalScore);
  f("totalExp", r.totalExp);
}

void members(auto& f, Is<BagItem> auto& r) {
  // 0 must stay allowed: SaveRecord::read removes items with a count below 1. With 1 as the low
  // end, a stored 0 would turn into one real piece.
  f("num", r.num, {0, kMost});
  // The names differ because `new` is a keyword in C++.
  f("new", r.isNew, {0, 1});
  f("islk", r.islk, {0, 1});
  f("exp", r.exp, {0, kMost});
  // Grade and limit are each brought into their own range; nothing here compares the two.
  f("pj", r.pj, {0, 99});
  f("pjlimit", r.pjlimit, {1, 99});
  f("qhid", r.qhid);
  // No range, since -1 has a meaning here: a low end of 0 would turn sockets that are not drilled
  // into empty ones.
  f("xqids", r.xqids);
  f("bindid", r.bindid);
  f("time", r.time, {0, kMost});
}

void members(auto& f, Is<BagPart> auto& r) {
  f("packageMax", r.packageMax, {1, 100000});
  f("package", r.package);
}

void members(auto& f, Is<WornPart::OwnedSkill> auto& r) {
  f("id", r.id);
  f("lv", r.lv, {1, 999});
}

void members(auto& f, Is<WornPart::Charm> auto& r) {
  f("id", r.id);
  f("num", r.num);
  f("lv", r.lv);
}

void members(auto& f, Is<WornPart::Refinement> auto& r) {
  f("count", r.count);
  f("gj", r.gj);
  f("qx", r.qx);
  f("bj", r.bj);
  f("fx", r.fx);
}

void members(auto& f, Is<WornPart> auto& r) {
  // The lists check values one by one. Whether this id is a weapon at all is settled afterwards in
  // SaveRecord::read, and likewise for the clothes and decorations.
  f("curWeapons", r.curWeapons);
  f("curClothes", r.curClothes);
  f("curDecors", r.curDecors);
  f("curDecorationSet", r.curDecorationSet);
  f("skills", r.skills);
  f("curSkills", r.curSkills);
  f("useSkills1", r.useSkills1);
  f("useSkills2", r.useSkills2);
  f("useSkills3", r.useSkills3);
  f("useSkills4", r.useSkills4);
  // Older records may hold levels as plain numbers between these entries. As they are not maps
  // they are dropped here, and SaveRecord::read fetches them into hiddenWeaponLvs.
  f("hiddenWeapons", r.hiddenWeapons);
  f("hiddenWeaponLvs", r.hiddenWeaponLvs);
  f("curHiddenWeapon", r.curHiddenWeapon);
  f("weaponClInfo", r.weaponClInfo);
  f("fight", r.fight);
  f("kfdata", r.kfdata);
}

void members(auto& f, Is<TitlePart::Title> auto& r) {
  f("lv", r.lv, {0, 99});
  f("name", r.name);
}

void members(auto& f, Is<TitlePart> auto& r) {
  f("flag", r.flag);
  f("curFlag", r.curFlag);
  f("flagInfo", r.flagInfo);
  f("curFlagName", r.curFlagName);
  f("curFlagLevel", r.curFlagLevel, {0, 99});
}

void members(auto& f, Is<GuidePart> auto& r) {
  f("guides", r.guides);
  f("mainGuide", r.mainGuide);
  f("subGuide", r.subGuide);
  f("JhUnlockShowData", r.JhUnlockShowData);
}

void members(auto& f, Is<StagePart> auto& r) {
  f("mainStage", r.mainStage, {1, 99});
  f("subStage", r.subStage, {0, 99});
  // Has no list of its own, because its keys are stage names and not fixed. Reader and Writer each
  // have an overload for it, which must be changed together.
  f("stage", r.stage);
  f("scoreRecord", r.scoreRecord);
  f("box", r.box);
}

void members(auto& f, Is<DayCount> auto& r) {
  f("date", r.date);
  f("count", r.count, {0, 1e6});
}

void members(auto& f, Is<Reward> auto& r) {
  f("id", r.id);
  f("num", r.num);
}

void members(auto& f, Is<TowerPart::Sweep> auto& r) {
  f("startTime", r.startTime, {0, kMost});
  f("needTime", r.needTime, {0, 1e7});
  f("totalTime", r.totalTime, {0, 1e7});
  f("forwardStep", r.forwardStep, {0, 100});
  f("prizeTotal", r.prizeTotal);
}

void members(auto& f, Is<TowerPart> auto& r) {
  f("curtowerlv", r.curtowerlv, {1, 100});
  // Starts at 0, unlike the floor above, for a player who has not cleared any.
  f("towerhistory", r.towerhistory, {0, 100});
  f("istowerclear", r.istowerclear);
  f("towerreset", r.towerreset);
  f("towersd", r.towersd);
  f("towerresettime", r.towerresettime);
  // Optional: while there is no sweep, nothing is stored under this name.
  f("towerSaodangData", r.towerSaodangData);
  f("towerSaodangData_isContinue", r.towerSaodangData_isContinue);
  f("towerMarkClick", r.towerMarkClick);
}

void members(auto& f, Is<ArenaPart::Competition> auto& r) {
  // Read by the overload for brackets, which clears the list if a round has the wrong size.
  f("info", r.info);
  f("result", r.result);
  f("mode", r.mode, {1, 4});
  f("ticket", r.ticket);
  f("lastWinner", r.lastWinner);
}

void members(auto& f, Is<ArenaPart> auto& r) {
  f("competitionInfo", r.competitionInfo);
  f("competitionLeftCount", r.competitionLeftCount);
  f("championWinIndex", r.championWinIndex, {0, 3});
  f("championCount", r.championCount, {0, 1e9});
  f("jjc_top_dmg", r.jjc_top_dmg, {0, kMost});
  f("VSMarkClick", r.VSMarkClick);
}

void members(auto& f, Is<DailyPart::Login> auto& r) {
  f("total", r.total, {0, 1e9});
  f("week", r.week, {0, 1e9});
  f("date", r.date);
  f("group", r.group, {1, 99});
}

void members(auto& f, Is<DailyPart::Share> auto& r) {
  f("date", r.date);
  f("total", r.total, {0, 1e9});
}

void members(auto& f, Is<DailyPart::Signed> auto& r) {
  f("month", r.month, {0, 1e6});
  // Each day is held to 1 to 31. `asked` below also allows 0, which means that no day is waiting
  // for an answer.
  f("days", r.days, {1, 31});
  f("asked", r.asked, {0, 31});
  f("otherMonth", r.otherMonth, {0, 1e6});
  f("otherDays", r.otherDays, {1, 31});
}

void members(auto& f, Is<DailyPart> auto& r) {
  f("logininfo", r.logininfo);
  f("shareinfo", r.shareinfo);
  f("lastDate", r.lastDate);
  // That it exists matters even when it is empty, so an empty map is stored and read back as one.
  f("eventPointData", r.eventPointData);
  f("GiftCardDays", r.GiftCardDays);
  f("remainsReSign", r.remainsReSign, {0, 1000});
  f("signInPrizeStateData", r.signInPrizeStateData);
  f("signInDays", r.signInDays);
}

// One range for all the tables made of TaskState, here and in other parts; a new state above 2
// would be cut back to 2 on reading unless this is raised.
void members(auto& f, Is<TaskState> auto& r) { f("state", r.state, {0, 2}); }

void members(auto& f, Is<TaskPart::Counted> auto& r) {
  f("id", r.id);
  f("num", r.num);
  f("status", r.status);
}

void members(auto& f, Is<TaskPart::Day> auto& r) {
  f("date", r.date);
  f("data", r.data);
}

void members(auto& f, Is<TaskPart> auto& r) {
  f("taskData", r.taskData);
  f("taskGiftState", r.taskGiftState);
  f("taskScore", r.taskScore, {0, 1e9});
  f("dailyTask", r.dailyTask);
}

void members(auto& f, Is<AchievePart::Progress> auto& r) {
  f("ap", r.ap);
  // Starts at 1, the running state, so a stored 0 counts as running.
  f("as", r.as, {1, 3});
  f("at", r.at, {0, kMost});
}

void members(auto& f, Is<AchievePart::Listed> auto& r) {
  f("id", r.id);
  f("status", r.status, {1, 3});
  f("curProg", r.curProg);
}

void members(auto& f, Is<AchievePart> auto& r) {
  f("achieve", r.achieve);
  f("achieveValue", r.achieveValue, {0, kMost});
  f("achieveFirstRelive", r.achieveFirstRelive);
  f("achievementTypeProg", r.achievementTypeProg);
  f("achievement", r.achievement);
  f("statusAchieveValue", r.statusAchieveValue, {0, 1});
  // Seven fixed places: further stored items are dropped and missing ones stay 0.
  f("statusFightLevel", r.statusFightLevel, {0, 1});
}

void members(auto& f, Is<ShopPart::Spending> auto& r) {
  // The largest number of eight digits, as the day is kept as one number.
  f("time", r.time, {0, 99999999});
  f("count", r.count, {0, kMost});
  // The places 0 to 9 go under "1" to "10", side by side with "time" and "count" in the same map.
  // The temporary name lives until the call returns, which is as long as the Trail needs it.
  for (size_t i = 0; i < r.claimed.size(); ++i) f(std::to_string(i + 1), r.claimed[i], {0, 1});
}

void members(auto& f, Is<ShopPart::Offered> auto& r) {
  f("id", r.id);
  f("num", r.num, {0, kMost});
  f("costType", r.costType);
  f("price", r.price, {0, kMost});
}

void members(auto& f, Is<ShopPart> auto& r) {
  f("shopItemBuyData", r.shopItemBuyData);
  f("deliveredOrders", r.deliveredOrders);
  f("recordOnsaledata", r.recordOnsaledata);
  f("GiftBuyData", r.GiftBuyData);
  f("pubShopCountStartTime", r.pubShopCountStartTime, {0, kMost});
  f("HonorCountStartTime", r.HonorCountStartTime, {0, kMost});
  f("pubShopData", r.pubShopData);
  f("honorShopData", r.honorShopData);
  f("pubshoplist", r.pubshoplist);
  f("honorshoplist", r.honorshoplist);
  f("acvityCharge", r.acvityCharge);
  f("DayCharge", r.DayCharge);
  f("DayYBCost", r.DayYBCost);
  f("costAmount", r.costAmount, {0, kMost});
  f("signleCostAmount", r.signleCostAmount, {0, kMost});
  f("isSingleGiftGot", r.isSingleGiftGot);
  f("viplevel", r.viplevel, {0, 9});
  f("vipReward", r.vipReward);
}

void members(auto& f, Is<OfferPart::Entry> auto& r) {
  f("id", r.id);
  f("status", r.status, {0, 2});
}

void members(auto& f, Is<OfferPart::Board> auto& r) {
  f("RemainsOfferTime", r.RemainsOfferTime, {0, 1000});
  f("time", r.time, {0, kMost});
  // Entries carry an id, so unknown members inside them find their entry again even after the
  // board was redrawn in another order; those of entries that are gone are dropped.
  f("info", r.info);
}

void members(auto& f, Is<OfferPart> auto& r) { f("offer", r.offer); }

void members(auto& f, Is<TavernPart::Novel> auto& r) {
  f("chapter", r.chapter, {0, 27});
  f("per", r.per, {0, 100});
}

void members(auto& f, Is<TavernPart> auto& r) {
  f("pubTask", r.pubTask);
  f("pubConditionState", r.pubConditionState);
  f("pubSpecialGiftState", r.pubSpecialGiftState);
  f("pubNPCState", r.pubNPCState);
  f("novelData", r.novelData);
}

void members(auto& f, Is<FriendsPart> auto& r) {
  f("NewBieLoginGiftData", r.NewBieLoginGiftData);
  // Ends at 7, as NewBieLoginGiftData has seven places.
  f("NewBieLoginGiftDays", r.NewBieLoginGiftDays, {1, 7});
  f("thumbsupdata", r.thumbsupdata);
  // Maps within a map: the 5000 entries that Reader allows count for each of them separately.
  f("inviteprizestatus", r.inviteprizestatus);
}

void members(auto& f, Is<BuffPart::Timed> auto& r) {
  f("id", r.id);
  f("startTime", r.startTime, {0, kMost});
}

void members(auto& f, Is<BuffPart> auto& r) { f("playerBuffData", r.playerBuffData); }

void members(auto& f, Is<StageRecord> auto& r) {
  f("status", r.status, {0, 2});
  f("star", r.star, {0, 3});
  f("score", r.score, {0, kMost});
  // The range holds for each element, whether stored as a list or as a text of digits. Gaps in a
  // list are filled with 1, the allowed value nearest to 0.
  f("attr", r.attr, {1, 3});
}

void members(auto& f, Is<ChapterRecord> auto& r) {
  f("status", r.status, {0, 2});
  f("mysteryShopStatus", r.mysteryShopStatus, {0, 2});
}

// Hands the parts to one Reader or Writer in turn. They all share one flat map, so a stored name
// must be unique across the parts: Writer appends without looking for an earlier entry of the same
// name.
template <class F, class Record>
void allMembers(F& f, Record& r) {
  // The pointer only carries the type of the part; it is null and is not followed.
  auto part = [&]<class Part>(const Part*) {
    using P = std::conditional_t<std::is_const_v<Record>, const Part, Part>;
    // The cast picks out the base, const if the record is, so that exactly one list matches.
    members(f, static_cast<P&>(r));
  };
  // A new base of SaveRecord needs a line here as well as its own list. Without it the part is
  // neither read nor written, and its stored entries are treated as unknown.
  part((AccountPart*)nullptr);
  part((SettingsPart*)nullptr);
  part((StorePart*)nullptr);
  part((BagPart*)nullptr);
  part((WornPart*)nullptr);
  part((TitlePart*)nullptr);
  part((GuidePart*)nullptr);
  part((StagePart*)nullptr);
  part((TowerPart*)nullptr);
  part((ArenaPart*)nullptr);
  part((DailyPart*)nullptr);
  part((TaskPart*)nullptr);
  part((AchievePart*)nullptr);
  part((ShopPart*)nullptr);
  part((OfferPart*)nullptr);
  part((TavernPart*)nullptr);
  part((FriendsPart*)nullptr);
  part((BuffPart*)nullptr);
}

}  // namespace game
