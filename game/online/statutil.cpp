/*
 * Gathers numbers about the player, the device and the currencies and sends them without waiting
 * for an outcome. Most functions fill a list of fields and leave it to postRequest, which signs it
 * and posts it as a form to the address of the statistics. statEvent goes its own way, through
 * HttpClient to the web service or to an address set for events. Balances and the user's id are
 * read from the player's record at the time of the call.
 */
#include "game/online/statutil.h"

#include "engine/system/http.h"
#include "engine/system/shell.h"
#include "game/core/identity.h"
#include "game/core/switches.h"
#include "game/online/httpclient.h"
#include "game/online/signing.h"
#include "game/player/session.h"
#include "game/player/store.h"

namespace game::StatUtil {
namespace {

using engine::Value;
using namespace GameDataMgr;
using Fields = Value::Map;

// The caller chooses what stands for a player without an id, since the receivers are told
// different things: "0" on the pages for base, pay, online and currency data, "00000000" in events
// and in doMyStatistic.
std::string user(const char* nobody) {
  const std::string& id = record().userId;
  return id.empty() ? nobody : id;
}

// Does nothing without an address or in a channel's test pack. The page is joined to the address
// as it is, so the setting has to bring its own slash at the end.
void postRequest(Fields fields, const char* page) {
  const std::string address = buildSetting("statAddress");
  if (address.empty() || isChannelTestPack()) return;
  // Signing comes before the form is built, so that "random_id" and "signature" are among the
  // entries copied into it.
  const Value record = reorderRequestData(std::move(fields));
  std::vector<std::pair<std::string, std::string>> form;
  for (const auto& [name, value] : record.entries()) form.emplace_back(name, value.text());
  // The request belongs to no screen. An answer other than 200 is dropped without a retry or a log
  // line.
  engine::request(engine::HttpRequest::form(address + page, form), engine::kForever,
                  [url = address + page](const engine::HttpAnswer& answer) {
                    if (answer.status == 200) debugLog(url + " " + answer.body);
                  });
}

}  // namespace

void userBaseStat() {
  postRequest({{"uuid", user("0")},
               {"deviceid", Util::getDeviceId()},
               {"status", 0},
               {"logintimes", Util::getEnterGameTime()},
               {"source", "unkown"},
               {"version", Util::getCodeVersion()},
               {"channel", Util::getChannelId()}},
              "user_data.php");
}

void deviceStat() {
  const engine::Size frame = engine::shell().frameSize();
  postRequest({{"deviceid", Util::getDeviceId()},
               {"devicename", Util::getDeviceName()},
               {"deviceresolution", engine::numberText(frame.width) + "*" + engine::numberText(frame.height)},
               {"deviceram", Util::getDeviceRam()},
               {"deviceos", Util::getOSVersion()}},
              "device_data.php");
}

void payStat(std::string_view goods, double price, std::string_view order) {
  postRequest({{"uuid", user("0")},
               {"eid", goods.empty() ? "noname" : goods},
               {"price", price},
               {"orderid", order.empty() ? "unkown" : order},
               {"source", "normal"},
               {"storyid", 0},
               {"chapid", 0},
               {"chatid", 0}},
              "pay_data.php");
}

void onlineStat() { postRequest({{"uuid", user("0")}}, "online_data.php"); }

// Of stamina only the source is told.
void currencyStat(const ItemId& kind, int64_t before, int64_t change, std::string_view source) {
  // The currency that changed is told with its balance before the change, the other with what the
  // player has now. Copper going from 500 to 470 gives "tickets" 500, "ctickets" -30 and
  // "cdiamonds" 0.
  const bool copper = kind == ItemId(ID_TQ), premium = kind == ItemId(ID_YB);
  postRequest({{"uuid", user("0")},
               {"tickets", copper ? before : getItem(ID_TQ)},
               {"ctickets", copper ? change : 0},
               {"diamonds", premium ? before : getItem(ID_YB)},
               {"cdiamonds", premium ? change : 0},
               {"eid", source.empty() ? "unkown" : source},
               {"version", Util::getCodeVersion()},
               {"chooseid", 0},
               {"storyid", 0},
               {"chapid", 0},
               {"chatid", 0}},
              "currency_data.php");
}

void summaryStat(bool bought, const ItemId& kind, int64_t amount) {
  // A purchase is 'b' whatever its sign; otherwise zero or more is 'o' and less than zero is 'u'.
  const char way = bought ? 'b' : amount >= 0 ? 'o' : 'u';
  Fields fields;
  // Sends nine fields, each letter with each currency, and at most one isn't zero. For -5 of
  // ID_TL, not bought, "utls" is 5 and the other eight are 0. A kind outside these three leaves
  // all nine at 0.
  for (const auto& [name, id] : {std::pair("tickets", ID_TQ), {"diamonds", ID_YB}, {"tls", ID_TL}})
    for (const char w : {'b', 'o', 'u'})
      fields.emplace_back(w + std::string(name), w == way && kind == ItemId(id) ? std::abs(amount) : 0);
  fields.emplace_back("version", Util::getCodeVersion());
  postRequest(std::move(fields), "summary_data.php");
}

void doMyStatistic(std::string_view eventpoint) {
  postRequest({{"uid", user("00000000")},
               {"platform", Util::getPlatformName()},
               {"coin", getItem(ID_TQ)},
               {"gold", getItem(ID_YB)},
               {"eventpoint", eventpoint.empty() ? "unkownEvent" : eventpoint}},
              "statfigure.php");
}

void statEvent(std::string_view event, const Value& data) {
  // An empty main address stops events even when "statEventAddress" is set.
  if (isChannelTestPack() || switches().CONFIG_SERVER_MAIN_ADDRESS.empty()) return;
  const std::string set = buildSetting("statEventAddress"),
                    address = set.empty() ? HttpClient::getMainUrl() + "/statEvent.class.php" : set;
  // A map or a list is written out as one text, so "data" is a text in either case; a plain value
  // goes as its own text.
  const bool isTable = data.isMap() || data.isList();
  HttpClient::netCall(address,
                      Fields{{"uuid", user("00000000")},
                             {"eid", event},
                             {"yb", getItem(ID_YB)},
                             {"tq", getItem(ID_TQ)},
                             {"tl", getItem(ID_TL)},
                             {"data", isTable ? data.write() : data.text()},
                             {"platform", Util::getPlatformName()},
                             {"channel_id", Util::getChannelId()},
                             {"device_id", Util::getDeviceId()},
                             {"package_version", Util::getVersion()},
                             {"code_version", Util::getCodeVersion()},
                             {"channel_name", getSP()},
                             {"enter_game_time", std::to_string(Util::getEnterGameTime())}},
                      engine::kForever, nullptr, true);
}

}  // namespace game::StatUtil
