/*
 * Connects the interfaces of PlayerPorts to the code that speaks to the web service and to the
 * statistics. Net and Stats hold no state: each call goes straight on, with the arguments it came
 * with or with fixed ones. bindOnline hands one object of each to ports(), so it has to run before
 * a rule relies on these two.
 */
#include "game/online/onlineports.h"

#include "game/online/dataeye.h"
#include "game/online/netfunctions.h"
#include "game/online/savesync.h"
#include "game/online/sdkumeng.h"
#include "game/online/statutil.h"
#include "game/player/ports.h"

namespace game {
namespace {

struct Net : PlayerPorts::Net {
  // Sends nothing by itself. It raises the count that savesync looks at every minute, when a count
  // above zero can send the record.
  void addCountUploadUserData() override { nf::addCountUploadUserData(); }
  // No callback is given, so a refusal, such as for a record without a userId, passes unheard.
  void uploadUserData() override { nf::uploadUserData(engine::kForever, nullptr); }
  void uploadUserInfo() override { nf::uploadUserInfo(); }
  std::string onlineParam(std::string_view name, std::string_view fallback) override {
    // An empty text counts as not set: a parameter left blank gives the fallback too.
    const std::string value = SDKUmeng::text(name);
    return value.empty() ? std::string(fallback) : value;
  }
  engine::Value onlineCtrl() override { return SDKUmeng::getOnlineCtrl(); }
};

struct Stats : PlayerPorts::Stats {
  void eventStat(std::string_view event) override { DataEye::eventStat(event); }
  void currencyStat(const ItemId& kind, int64_t before, int64_t change, std::string_view source) override {
    StatUtil::currencyStat(kind, before, change, source);
  }
  void summaryStat(bool bought, const ItemId& kind, int64_t amount) override {
    StatUtil::summaryStat(bought, kind, amount);
  }
  void itemBuy(const Reward& item, double price, std::string_view currency, std::string_view from) override {
    DataEye::itemBuy(item, price, currency, from);
  }
  void itemGet(const Reward& item, std::string_view from) override { DataEye::itemGet(item, from); }
  void itemUse(const Reward& item) override { DataEye::itemUse(item); }
  void coinInit(int64_t balance, std::string_view currency) override { DataEye::coinInit(balance, currency); }
  void coinGain(int64_t amount, std::string_view currency, int64_t balance, std::string_view from) override {
    DataEye::coinGain(amount, currency, balance, from);
  }
  void coinLost(int64_t amount, std::string_view currency, int64_t balance, std::string_view from) override {
    DataEye::coinLost(amount, currency, balance, from);
  }
  void setLevel(int level) override { DataEye::setLevel(level); }
  void paymentSuccess(std::string_view order, std::string_view goods, double price) override {
    DataEye::paymentSuccess(order, goods, price);
  }
};

}  // namespace

void bindOnline() {
  // bind gets addresses, so both objects are static and outlive this call. A second call would
  // bind the same two again.
  static Net net;
  static Stats stats;
  ports().bind(&net);
  ports().bind(&stats);
}

}  // namespace game
