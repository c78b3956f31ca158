/*
 * Brings the unpacked folder up to date, one package per round. checkVersion asks, checkCallback
 * sorts the answers, and downloadBegin stores digest, version, size and address and then waits for
 * the owner to call start(). After the download and the digest check, uncompress records the new
 * version and goes back to checkVersion, so the rounds end only with one of the final results.
 * What ties one run of the game to the next is CODEVERSION in the store, which must never name a
 * package that isn't fully unpacked.
 */
#include "game/online/hotupdate.h"

#include "engine/base/log.h"
#include "engine/system/archive.h"
#include "engine/system/cipher.h"
#include "engine/system/files.h"
#include "engine/system/store.h"
#include "game/core/identity.h"
#include "game/core/switches.h"
#include "game/online/httpclient.h"
#include "game/online/signing.h"

namespace game {
namespace {

using engine::Value;

constexpr const char* kZip = "game.zip";
constexpr double kMegabyte = 1048576;
constexpr int kSilence = 60;          // seconds; a slow line may take hours for a package
constexpr size_t kMost = 512u << 20;  // of a package

// The same path on the other hosts that keep packages; where none is set the same address is tried again.
std::array<std::string, 3> mirrors(const std::string& address) {
  std::array<std::string, 3> all;
  // Starting three characters after the "://" skips its slashes, so the next slash begins the
  // path. The path keeps that slash, so a host setting needs its scheme but no slash at the end.
  // An address without scheme or path is used unchanged.
  const size_t host = address.find("://"), path = host == address.npos ? host : address.find('/', host + 3);
  for (size_t i = 0; i < all.size(); ++i) {
    const std::string other = buildSetting("downloadHost" + std::to_string(i + 1));
    all[i] = other.empty() || path == address.npos ? address : other + address.substr(path);
  }
  return all;
}

}  // namespace

void DownLoadUpdateRes::dropOld() {
  const std::string& own = switches().CONFIG_CODEVERSION;
  // Packages stay only if a version is stored and the game's own isn't newer. With packages at
  // 1.6.5, a game of 1.7.0 clears the folder and one of 1.6.4 keeps it.
  if (engine::store().has("CODEVERSION") && !Util::isNewer(own, Util::getCodeVersion())) return;
  // Folder first, version second: if the game is stopped in between, the next start clears again.
  // The other way round, old files could pass for the new version.
  engine::files().remove(folder);
  engine::store().set("CODEVERSION", own);
  engine::store().flush();
}

void DownLoadUpdateRes::useFiles() { engine::files().searchFirst(engine::files().writable() + "/" + folder); }

void DownLoadUpdateRes::request(engine::HttpRequest request,
                                std::array<std::string, CONFIG_FAIL_RETRY_TIMES> next, Done done,
                                int failRetryTimes) {
  // A copy is sent; the original moves into the handler, where a further try needs it.
  engine::HttpRequest now = request;
  engine::request(std::move(now), *this,
                  [=, this, request = std::move(request)](const engine::HttpAnswer& got) mutable {
                    // The limit is tested before `next` is read, so the index stays within 0 to 2.
                    // With three retries there are four requests at most, and the last answer
                    // reaches `done` whether it is good or not.
                    if ((got.completed && got.status == 200) || failRetryTimes == CONFIG_FAIL_RETRY_TIMES)
                      return done(got);
                    request.address = next[size_t(failRetryTimes)];
                    // The parameter `request` hides the method of that name, hence `this->`.
                    this->request(std::move(request), std::move(next), std::move(done), failRetryTimes + 1);
                  });
}

void DownLoadUpdateRes::fail(std::string_view result, const engine::HttpAnswer& got) {
  callback_(result, "code:" + std::to_string(got.status) + ",err:" + got.error);
}

void DownLoadUpdateRes::checkVersion() {
  // A game that was started by itself, without a service, is as new as it can be.
  if (!switches().CONFIG_HOTUPDATE || switches().CONFIG_SERVER_MAIN_ADDRESS.empty())
    return callback_("success", " DownLoadUpdateRes success!");
  const Value record = signedRecord({{"platform", Util::getPlatformName()},
                                     {"version", Util::getCodeVersion()},
                                     {"channel_id", Util::getChannelId()},
                                     {"base_code_version", switches().CONFIG_CODEVERSION},
                                     {"package_version", Util::getVersion()}});
  const std::string address = HttpClient::getMainUrl() + "/packageApi.class.php";
  // The service has a single address, so each further try goes to the same place.
  request(engine::HttpRequest::json(address, record.write(), HttpClient::HTTP_TIMEOUT),
          {address, address, address}, [this](const engine::HttpAnswer& got) { checkCallback(got); });
}

void DownLoadUpdateRes::checkVersionTEST() {
  const Value record = signedRecord({{"platform", "ios"},
                                     {"version", "1.6.5"},
                                     {"channel_id", "ORVO10000"},
                                     {"base_code_version", "1.6.4"},
                                     {"package_version", "1.0.3"}});
  const std::string address = HttpClient::getMainUrl() + "/packageApi.class.php";
  // Straight to the engine, past the retries and checkCallback, so callback_ hears nothing and no
  // download can follow.
  engine::request(engine::HttpRequest::json(address, record.write(), HttpClient::HTTP_TIMEOUT), *this,
                  [](const engine::HttpAnswer& got) { engine::logInfo("the package service: " + got.body); });
}

void DownLoadUpdateRes::checkCallback(const engine::HttpAnswer& got) {
  // No connection, another status than 200 and an unreadable body all become an empty value, which
  // matches no case below and ends as "failed_check".
  const Value answer =
      got.completed && got.status == 200 ? Value::parse(got.body).value_or(Value()) : Value();
  const int64_t code = answer["error_code"].integer();
  // This comes before the versions are compared: a package that has to be reinstalled is told so
  // whatever version is offered.
  if (code == 1 && answer["reinstall"].integer() == 1)
    return callback_("reinstall", "package_version disabled! please reinstall!");
  // What isn't newer than what is installed would be offered for ever.
  if (code == 2 || (code == 1 && !Util::isNewer(answer["version"].text(), Util::getCodeVersion())))
    return callback_("success", " DownLoadUpdateRes success!");
  if (code == 1) return downloadBegin(answer);
  fail("failed_check", got);
}

void DownLoadUpdateRes::downloadBegin(const Value& info) {
  md5_ = info["md5"].text();
  version_ = info["version"].text();
  size_ = info["size"].number();
  // The address arrives in base64; one that can't be decoded is kept as an empty string.
  durl_ = engine::unbase64(info["durl"].text()).value_or("");
  // Comes last, so that an owner who calls start() from within the callback finds all fields set.
  callback_("askfor", Value::Map{{"size", size_ / kMegabyte}, {"md5", md5_}});
}

void DownLoadUpdateRes::start() {
  callback_("downloadbegin", size_);
  engine::HttpRequest get;
  get.address = durl_;
  get.silence = kSilence;
  get.most = kMost;
  get.toFile = kZip;
  get.progress = [this](uint64_t got, uint64_t) {
    callback_("progress", Value::Map{{"size", int64_t(got)}, {"version", version_}});
  };
  // The first request goes to the address from the service; the mirrors serve only the three
  // further tries.
  request(std::move(get), mirrors(durl_), [this](const engine::HttpAnswer& got) {
    if (!got.completed || got.status != 200) return fail("failed_download", got);
    // Reports the full size once more, so that a progress bar reaches its end whatever the last
    // report was.
    callback_("progress", Value::Map{{"size", size_}, {"version", version_}});
    downloadFinish();
  });
}

void DownLoadUpdateRes::downloadFinish() {
  // The retries are over once a file came with status 200, so a wrong digest isn't tried on
  // another host but ends the update.
  if (engine::md5File(engine::files().writable() + "/" + kZip) == md5_) return uncompress();
  callback_("failed_verify",
            Util::getCodeVersion() + "-" + Util::getVersion() + "/" + kZip + " verification failed");
}

void DownLoadUpdateRes::uncompress() {
  callback_("unzipbegin", {});
  engine::UnpackEvents events;
  // Whole percents, rounded down: 3 of 8 files give 37. The lower bound of 1 avoids a division by
  // zero for an empty package.
  events.progress = [this](int done, int all) { callback_("unzipprogress", 100 * done / std::max(all, 1)); };
  events.end = [this] {
    engine::files().remove(kZip);
    // Written only after the last file is unpacked. If the game stops before that, the old version
    // still stands and the package is offered again.
    engine::store().set("CODEVERSION", version_);
    engine::store().flush();
    checkVersion();
  };
  // The stored version stays untouched. The result has the same name as for a wrong digest; only
  // the message tells them apart.
  events.failure = [this](const std::string& why) {
    engine::files().remove(kZip);
    callback_("failed_verify", why);
  };
  // The folder isn't cleared beforehand, so a package needs to bring only what has changed.
  engine::unpack(kZip, folder, *this, std::move(events));
}

}  // namespace game
