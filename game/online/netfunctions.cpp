/*
 * Builds the game's questions to its web service as ordered lists of fields, signs them and sends
 * them. Most go through ask, which posts them by HttpClient::netCall and drops an answer that
 * comes after the player has changed; askTwice adds one repeat when the service wasn't heard.
 * Orders for payment go through askForOrder instead, as a GET with the signed fields in the query.
 * While isReview holds, several questions are not sent at all, and their callbacks are not called.
 */
#include "game/online/netfunctions.h"

#include "game/core/identity.h"
#include "game/core/switches.h"
#include "game/core/texts.h"
#include "game/online/signing.h"
#include "game/player/achieve.h"
#include "game/player/activities.h"
#include "game/player/fighting.h"
#include "game/player/playerlevel.h"
#include "game/player/ports.h"
#include "game/player/profile.h"
#include "game/player/session.h"
#include "game/player/tower.h"

namespace game::nf {
namespace {

using engine::Value;
using Fields = Value::Map;

// Read from the current record at each call, which is how ask notices that the player has changed
// between question and answer.
Value uuid() { return GameDataMgr::record().userId; }

// Signed in the order of the fields; `also` is sent but not signed. What one player asked for is never given
// to the next one on this device.
void ask(const char* path, Fields fields, Owner owner, Answer callback, const Fields& also = {}) {
  Value record = signedRecord(std::move(fields));
  // Asked as player A and answered when B plays: the callback is never called, so a caller must
  // not count on hearing back. Questions without a "uuid" field, such as registerLogin, are
  // answered whoever plays by then. A null callback stays null, which netCall allows.
  if (callback && record.has("uuid"))
    callback = [user = uuid(), callback = std::move(callback)](const HttpClient::Reply& answer) {
      if (user == uuid()) callback(answer);
    };
  // Added after the signing, so the signature doesn't cover these.
  for (const auto& [name, value] : also) record.set(name, value);
  HttpClient::netCall(path, record, std::move(owner), std::move(callback));
}

// For what may be done though the answer was lost: the service does it once, but tells it as often as it is
// asked.
void askTwice(const char* path, const Fields& fields, const Owner& owner, Answer callback) {
  // The fields are copied, because the repeat signs and sends them anew. Whatever the second try
  // brings is passed on, so with HTTP_TIMEOUT at 15 the caller may wait about 30 s. The callback
  // is called without a check and must not be null.
  ask(path, fields, owner, [=, callback = std::move(callback)](const HttpClient::Reply& answer) {
    answer.isFromService ? callback(answer) : ask(path, fields, owner, callback);
  });
}

bool isReview() { return switches().CONFIG_GOV_REVIEW; }
Value level() { return std::to_string(PlayerDataManager::getPlayerLvl()); }

Value ownValues() {
  using namespace GameDataMgr;
  return Fields{{"value1", calcFighting()}, {"value2", getAchieveValue()}, {"value3", getCostAmount()},
                {"value4", getItem(ID_YB)}, {"value5", getJJCTopDamage()}, {"value6", getTowerTopHistory()}};
}

// Of a ranking: names are what players wrote. A guest has none but his number.
Value entriesOf(const Value& list) {
  Value entries = Value::list();
  for (Value entry : list.items()) {
    const std::string name = Util::oneLine(entry["name"].text());
    // The counterpart of uploadRankData, which sends the uuid for an empty name. An entry with
    // name and uuid both "u7" is a guest: u7 himself reads the first label, everybody else the
    // second. For an entry with a real name the label chosen here isn't used.
    const char* guest = name == uuid().text() ? "青岚" : "无名侠客";
    entry.set("name", name == entry["uuid"].text() ? guest : name);
    entries.push(std::move(entry));
  }
  return entries;
}

void askForOrder(const char* page, Fields fields, Owner owner, std::function<void(const Value&)> good) {
  const Value record = signedRecord(std::move(fields));
  std::string query;
  // Fields a=1 and b=2 become "?a=1&b=2", with the signature's own fields among them. Values are
  // encoded only now, after the signing, so the signature is made over the plain text.
  for (const auto& [name, value] : record.entries())
    query += (query.empty() ? "?" : "&") + name + "=" + engine::urlEncode(value.text());
  HttpClient::requestHttp(
      HttpClient::getMainUrl() + page + query, std::move(owner),
      [good = std::move(good)](const engine::HttpAnswer& got) {
        // No connection, another status, a body that isn't JSON and any code but 1 all end in the
        // same toast, and `good` isn't called. This way bypasses ask, so an answer is also taken
        // after a change of player.
        const auto answer = got.completed && got.status == 200 ? Value::parse(got.body) : std::nullopt;
        if (answer && (*answer)["error_code"].integer() == 1)
          good(*answer);
        else
          ports().ui->toast("支付失败，请重试");
      },
      "GET", "", HttpClient::HTTP_TIMEOUT);
}

Fields orderFields(const char* payType, const Fields& ids, std::string_view order) {
  const std::string id = uuid().text();
  Fields fields = {
      {"platform", Util::getPlatformName()}, {"paytype", payType}, {"uid", id.empty() ? "00000000" : id}};
  // The ids go between "uid" and "paycode", and the signature follows this order. For wechat that
  // makes platform, paytype, uid, appid, mch_id, paycode.
  fields.insert(fields.end(), ids.begin(), ids.end());
  fields.emplace_back("paycode", order);
  return fields;
}

}  // namespace

// Sends no "uuid", so ask doesn't tie the answer to the player: at login the current record may
// still be that of somebody else, or of nobody. An empty password goes as "EMPTY"; storedAccount
// gives one for every mode but "SELFACCOUNT".
void registerLogin(Owner owner, Answer callback, const Account& account) {
  ask("/registerApi.class.php",
      {{"device_platform", Util::getPlatformName()},
       {"channel", account.mode},
       {"channel_id", Util::getChannelId()},
       {"device_id", Util::getDeviceId()},
       {"account_id", account.id},
       {"password", account.password.empty() ? "EMPTY" : account.password},
       {"package_version", Util::getVersion()},
       {"code_version", Util::getCodeVersion()},
       {"base_code_version", switches().CONFIG_CODEVERSION}},
      std::move(owner), std::move(callback));
}

// Asked once only, since a repeat after a lost answer would request another check code.
void bindAccount(Owner owner, Answer callback, std::string_view tel) {
  ask("/bindphoneApi.class.php", {{"uuid", uuid()}, {"tel", tel}}, std::move(owner), std::move(callback));
}

// Repeated when unheard, because the answer brings the account id and password, which the player
// would otherwise miss although the binding was done.
void bindAccount(Owner owner, Answer callback, std::string_view tel, std::string_view checkcode) {
  askTwice("/bindvalidateApi.class.php", {{"uuid", uuid()}, {"tel", tel}, {"checkcode", checkcode}}, owner,
           std::move(callback));
}

// The account comes before the channel here, but after it among the fields. Both are string views,
// so a caller who swaps them gets no complaint from the compiler.
void bindThirdAccount(Owner owner, Answer callback, std::string_view account, std::string_view channel) {
  askTwice("/bindThirdApi.class.php", {{"uuid", uuid()}, {"channel", channel}, {"account_id", account}},
           owner, std::move(callback));
}

void selfAccountRegisterGetCheckCode(Owner owner, Answer callback, std::string_view tel) {
  ask("/phoneCodeIdentifyRegApi.class.php", {{"tel", tel}}, std::move(owner), std::move(callback));
}

// Nearly the fields of registerLogin, with the channel fixed and a check code, but without
// "base_code_version". No "uuid" either, so a new account can be made before anybody plays.
void selfAccountRegister(Owner owner, Answer callback, std::string_view account, std::string_view password,
                         std::string_view checkcode) {
  ask("/phoneRegisterApi.class.php",
      {{"device_platform", Util::getPlatformName()},
       {"channel", "SELFACCOUNT"},
       {"channel_id", Util::getChannelId()},
       {"device_id", Util::getDeviceId()},
       {"account_id", account},
       {"password", password},
       {"package_version", Util::getVersion()},
       {"code_version", Util::getCodeVersion()},
       {"checkcode", checkcode}},
      std::move(owner), std::move(callback));
}

void selfAccountForgotPwdGetCheckCode(Owner owner, Answer callback, std::string_view tel) {
  ask("/phoneCodeIdentifyPassApi.class.php", {{"tel", tel}}, std::move(owner), std::move(callback));
}

// Works without a player: the phone number and the code say whose password it is.
void ForgotPwdVerifyCheckCode(Owner owner, Answer callback, std::string_view tel,
                              std::string_view checkcode) {
  askTwice("/resetPassApi.class.php", {{"tel", tel}, {"checkcode", checkcode}}, owner, std::move(callback));
}

void rename(Owner owner, Answer callback, std::string_view newname) {
  ask("/rename.class.php", {{"uuid", uuid()}, {"newname", newname}}, std::move(owner), std::move(callback));
}

void getRandomName(Owner owner, Answer callback) {
  ask("/renameRandomApi.class.php", {{"uuid", uuid()}}, std::move(owner), std::move(callback));
}

void deleteUser(Owner owner, Answer callback) {
  ask("/deleteUserApi.class.php", {{"uuid", uuid()}}, std::move(owner), std::move(callback));
}

void uploadUserInfo() {
  // Without a user id there is nobody to report. No callback is given, so a failure shows only in
  // the log.
  if (isReview() || uuid().text().empty()) return;
  const std::string name = GameDataMgr::getNickName();
  ask("/customApi.Class.php",
      {{"uuid", uuid()}, {"nickname", name.empty() ? "nickname" : name}, {"level", level()}},
      engine::kForever, nullptr);
}

void uploadRankData(Owner owner, Answer callback, Value values, int fightLevel) {
  const std::string name = GameDataMgr::getNickName();
  // Returns without calling back when nobody is logged in, so a caller must not wait for an answer
  // then.
  if (uuid().text().empty()) return;
  ask("/pushrankApi.class.php",
      {{"device_platform", Util::getPlatformName()},
       {"uuid", uuid()},
       {"battle_level", fightLevel ? fightLevel : GameDataMgr::getFightLevel()},
       {"name", name.empty() ? uuid() : Value(name)}},
      std::move(owner), std::move(callback),
      {{"rank_data", values.isMap() ? std::move(values) : ownValues()}});
}

void getRankResultData(Owner owner, Answer callback, int index, int fightLevel) {
  // Takes the reply by value because its lists are rewritten in place; a list that the service
  // left out stays out. The copy keeps isFromService and isOld for the caller.
  const auto onAnswer = [callback = std::move(callback)](HttpClient::Reply answer) {
    for (const char* list : {"result", "resultSelf", "resultAll"})
      if (answer.has(list)) answer.set(list, entriesOf(answer[list]));
    callback(answer);
  };
  // Sent as both ends of the range, so one level is asked for: 30 gives 30 to 30, and 0 with an
  // own level of 12 gives 12 to 12.
  const int band = fightLevel ? fightLevel : GameDataMgr::getFightLevel();
  ask("/sortrankApi.class.php",
      {{"device_platform", Util::getPlatformName()},
       {"uuid", uuid()},
       {"battle_level_start", band},
       {"battle_level_end", band},
       {"rank_type", std::to_string(index)},
       {"rank_page", "1"},
       {"rank_num", "20"}},
      std::move(owner), onAnswer);
}

void thumbsUp(std::string_view commentedid, int rankid) {
  if (commentedid.empty()) return;
  ask("/voteApi.Class.php", {{"uuid", uuid()}, {"commentedid", commentedid}, {"rankid", rankid}},
      engine::kForever, nullptr);
}

void getThumbsUpInfo(Owner owner, Answer callback, std::string_view player, int rankid) {
  if (player.empty()) return;
  ask("/pullvoteApi.Class.php", {{"uuid", uuid()}, {"requestuid", player}, {"rankid", rankid}},
      std::move(owner), [callback = std::move(callback)](const Value& answer) {
        // Here 0 is good, but HttpClient also answers 0 for a body that isn't JSON; only the check
        // for a "data" map tells them apart. The default of -1 keeps an unreadable code from
        // passing as 0. The callback gets a newly built Reply, whose isFromService is false even
        // though the service did answer.
        if (answer.has("error_code") && answer["error_code"].integer(-1) == 0 && answer["data"].isMap())
          callback(Fields{{"totalnum", answer["data"]["totalcount"]}});
      });
}

// Speaks only of the device and the build, so it can be asked before a login and its answer
// outlives a change of player.
void getGameSwitchData(Owner owner, Answer callback) {
  ask("/switchApi.class.php",
      {{"device_platform", Util::getPlatformName()},
       {"channel_id", Util::getChannelId()},
       {"device_id", Util::getDeviceId()},
       {"package_version", Util::getVersion()},
       {"code_version", Util::getCodeVersion()}},
      std::move(owner), std::move(callback));
}

void requestGameSwitch(Owner owner, std::function<void(bool)> done) {
  getGameSwitchData(std::move(owner), [done = std::move(done)](const Value& answer) {
    const bool good = answer["error_code"].integer() == 1;
    // After a failure the switches stay as they were. After a good answer all that it names are
    // set before `done` runs, so `done` can already read them; those it doesn't name are left
    // alone.
    if (good)
      for (const auto& [name, value] : answer["data"].entries()) GameDataMgr::setSwitch(name, value.text());
    if (done) done(good);
  });
}

void getNoticeData(Owner owner, Answer callback) {
  ask("/announceApi.class.php",
      {{"device_platform", Util::getPlatformName()},
       {"channel_id", Util::getChannelId()},
       {"package_version", Util::getVersion()},
       {"code_version", Util::getCodeVersion()}},
      std::move(owner), std::move(callback));
}

// In review mode the message isn't sent and the callback isn't called, not even with a failure. A
// caller that shows a waiting sign has to allow for that.
void sendFeedBackData(Owner owner, Answer callback, std::string_view message) {
  if (!isReview())
    ask("/complainApi.class.php", {{"uuid", uuid()}, {"msg", message}}, std::move(owner),
        std::move(callback));
}

void getMailData(Owner owner, Answer callback) {
  if (!isReview()) ask("/pullmailApi.class.php", {{"uuid", uuid()}}, std::move(owner), std::move(callback));
}

// The three states go together, so the caller passes the full state and not just what changed: a
// mail that was read and emptied but kept is 1, 1, 0.
void handleMailData(Owner owner, Answer callback, std::string_view mailId, bool read, bool got,
                    bool deleted) {
  ask("/changemailApi.class.php",
      {{"uuid", uuid()},
       {"mail_id", mailId},
       {"status_read", read ? "1" : "0"},
       {"status_get", got ? "1" : "0"},
       {"status_delete", deleted ? "1" : "0"}},
      std::move(owner), std::move(callback));
}

// Not repeated when unheard: a failure from HttpClient doesn't tell whether the service took the
// code.
void exchangeGiftCode(Owner owner, Answer callback, std::string_view code, std::string_view flag) {
  ask("/exchangeCodeApi.class.php",
      {{"device_platform", Util::getPlatformName()},
       {"channel_id", Util::getChannelId()},
       {"uuid", uuid()},
       {"exchange_code", code},
       {"flag", flag}},
      std::move(owner), std::move(callback));
}

void signIn(Owner owner, Answer callback, std::string_view signdata) {
  if (!isReview())
    ask("/signInApi.class.php", {{"uuid", uuid()}, {"signdata", signdata}}, std::move(owner),
        std::move(callback));
}

void getBulletScreenData(Owner owner, Answer callback) {
  if (!isReview())
    ask("/pullBulletApi.class.php",
        {{"uuid", uuid()},
         {"bullet_screen_id", GameDataMgr::getCurBulletScreenId()},
         {"bullet_request_count", "100"}},
        std::move(owner), std::move(callback));
}

// "other_account" carries the player's own account id, which is why masked lists that name for the
// log.
void sendBulletScreenData(Owner owner, Answer callback, std::string_view message, double time) {
  if (!isReview())
    ask("/putBulletApi.class.php",
        {{"uuid", uuid()},
         {"other_account", Util::getAccountId().value_or("EMPTY")},
         {"request_uuid_level", level()},
         {"bullet_screen_id", GameDataMgr::getCurBulletScreenId()},
         {"bullet_msg", message},
         {"relative_time", time}},
        std::move(owner), std::move(callback));
}

// HttpClient's failures carry no "errorcode", and 0 is good in that field, so a caller has to see
// that it is present before trusting its value.
void inviteFriend(Owner owner, Answer callback, std::string_view invitecode) {
  if (!isReview())
    ask("/inviteApi.Class.php", {{"uuid", uuid()}, {"invitecode", invitecode}}, std::move(owner),
        std::move(callback));
}

void getInviteInfo(Owner owner, Answer callback) {
  if (!isReview()) ask("/pullInviteApi.Class.php", {{"uuid", uuid()}}, std::move(owner), std::move(callback));
}

void requestAlipayInfo(Owner owner, std::string_view order,
                       std::function<void(const std::string&)> callback) {
  askForOrder("/alipayOrder_new.class.php",
              orderFields("alipay", {{"appid", buildSetting("alipayAppId")}}, order), std::move(owner),
              [callback = std::move(callback)](const Value& answer) {
                if (answer.has("data")) callback(answer["data"].text());
              });
}

void requestWechatInfo(Owner owner, std::string_view order,
                       std::function<void(const std::string&)> callback) {
  askForOrder(
      "/wxOrder_new.class.php",
      orderFields("wechat",
                  {{"appid", buildSetting("wechatAppId")}, {"mch_id", buildSetting("wechatMerchantId")}},
                  order),
      std::move(owner), [callback = std::move(callback)](const Value& answer) {
        // Picks seven fields from the top level of the answer and writes them as JSON, each as
        // text, the timestamp included. The appid is the one the service sent back, not the build
        // setting from the question.
        Value info = Value::map();
        for (const char* name :
             {"prepayid", "timestamp", "package", "sign", "partnerid", "noncestr", "appid"})
          info.set(name, answer[name].text());
        callback(info.write());
      });
}

}  // namespace game::nf
