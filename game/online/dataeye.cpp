/*
 * Passes on what the features report to two receivers: the shell's analytics, which USE_DATAEYE
 * can switch off, and StatUtil, which is called whatever the switch says. tell serves the shell
 * alone, eventStat and level serve both, and the coin functions go no further than the log.
 * remainsStat alone keeps something between runs: the highest step reported so far, in the store.
 */
#include "game/online/dataeye.h"

#include "engine/base/log.h"
#include "engine/system/shell.h"
#include "engine/system/store.h"
#include "game/core/identity.h"
#include "game/core/purchases.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/story.h"
#include "game/online/statutil.h"
#include "game/player/currency.h"

namespace game::DataEye {
namespace {

using engine::Value;

constexpr int kUsualWay = 21;  // of paying

// What only the shell's statistics count.
void tell(const char* what, Value::Map data = {}) {
  if (switches().USE_DATAEYE) engine::shell().analytics(what, Value(std::move(data)).write());
}

void statisticLog(const char* what, std::initializer_list<Value> arguments) {
  std::string line = "STATICTIC:" + std::string(what) + "===>";
  // The first argument follows the arrow directly, the others get a comma. A gain of 5 with a
  // balance of 100 from "shop" reads "STATICTIC:coinGain===>5,铜钱,100,shop".
  for (const Value& argument : arguments) line += (line.back() == '>' ? "" : ",") + argument.text();
  debugLog(line);
}

// Only pieces count as equipment here, everything else as props.
std::string typeOf(const Reward& item) { return item.id.isPiece() ? "equipment" : "props"; }

// The reason goes to the shell only. StatUtil gets the level and the outcome in one name:
// beginning "1_2" gives "关卡统计_1_2_开始".
void level(const char* event, std::string_view id, const char* what, std::string_view reason = "") {
  tell(event, {{"level", id}, {"reason", reason}});
  StatUtil::statEvent("关卡统计_" + std::string(id) + "_" + what);
}

}  // namespace

void eventStat(std::string_view event, const engine::Value& parameters) {
  // A map is written out whole, anything else goes as its bare text.
  if (switches().USE_DATAEYE)
    engine::shell().analytics(std::string(event),
                              parameters.isMap() ? parameters.write() : parameters.text());
  StatUtil::statEvent(event, parameters);
}

void remainsStat(std::string_view tag) {
  const StatNode* node = CfgMgr::getStatNodeCfg().find(tag);
  if (!node) return engine::logError("statnode.txt lacks the step " + std::string(tag));
  // The store holds the highest step, not a list of steps. Once step 5 is reported, step 3 is
  // dropped on this device even if it was never sent.
  if (node->lvl <= engine::store().whole("remiansStat_step")) return;
  eventStat("流程统计_" + std::to_string(node->lvl) + "_" + node->info);
  // Devices hold their progress under this very spelling; with another key they would report the
  // early steps again.
  engine::store().set("remiansStat_step", node->lvl);
}

void remainsStat(std::string_view tag, std::string_view stage) {
  // The underscore keeps chapters such as "10_1" out. Tag and stage together form the tag in the
  // table: "win" and "1_2" look up "win_1_2".
  if (stage.starts_with("1_")) remainsStat(std::string(tag) + "_" + std::string(stage));
}

void login() {
  const std::string& user = GameDataMgr::record().userId;
  // Before there is a user id the account is reported as eight zeros, so the field is not left
  // empty.
  tell("login", {{"account", user.empty() ? "00000000" : user}});
  setAccountType(Util::getLoginMode());
  setLevel(GameDataMgr::getPlayerLvl());
}
void logout() { tell("logout"); }
void setLevel(int level) { tell("level", {{"level", level}}); }
void setAccountType(std::string_view type) { tell("accountType", {{"type", type}}); }

void itemBuy(const Reward& item, double price, std::string_view currency, std::string_view from) {
  tell("itemBuy", {{"item", item.id.text()},
                   {"type", typeOf(item)},
                   {"num", item.num},
                   {"price", price},
                   {"currency", currency},
                   {"from", from}});
}
void itemGet(const Reward& item, std::string_view from) {
  tell("itemGet", {{"item", item.id.text()}, {"type", typeOf(item)}, {"num", item.num}, {"from", from}});
}
// Unlike itemBuy and itemGet this doesn't ask typeOf: whatever is used up counts as props.
void itemUse(const Reward& item) {
  tell("itemUse",
       {{"item", item.id.text()}, {"type", "props"}, {"num", item.num}, {"from", "normal_consume"}});
}

void coinInit(int64_t balance, std::string_view currency) { statisticLog("coinInit", {balance, currency}); }
void coinGain(int64_t amount, std::string_view currency, int64_t balance, std::string_view from) {
  statisticLog("coinGain", {amount, currency, balance, from});
}
void coinLost(int64_t amount, std::string_view currency, int64_t balance, std::string_view from) {
  statisticLog("coinLost", {amount, currency, balance, from});
}

void levelBegin(std::string_view id) { level("levelBegin", id, "开始"); }
void levelComplete(std::string_view id) { level("levelComplete", id, "完成"); }
void levelFail(std::string_view id, std::string_view reason) { level("levelFail", id, "失败", reason); }
// For the shell, leaving is a failed level too. Only the event name for StatUtil, with "中途退出"
// instead of "失败", sets the two apart.
void levelExit(std::string_view id, std::string_view reason) { level("levelFail", id, "中途退出", reason); }

void paymentStart(std::string_view payCode) { StatUtil::statEvent("付费开始_" + std::string(payCode)); }

void paymentSuccess(std::string_view order, std::string_view goods, double price) {
  // A way of 0 is replaced by kUsualWay before it is sent.
  const int way = purchases().getPayType(order);
  tell("payment", {{"order", order},
                   {"goods", goods},
                   {"amount", price},
                   {"currency", "CNY"},
                   {"type", way ? way : kUsualWay}});
  // Outside tell, so the payment is counted here even with USE_DATAEYE off.
  StatUtil::payStat(goods, price, order);
  StatUtil::statEvent("付费成功_" + std::string(goods));
}

}  // namespace game::DataEye
