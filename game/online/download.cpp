/*
 * Fetches one package in steps and tells the callback about each. checkVersion stores name, digest
 * and size from the answer and stops at "askfor"; start() must not come before that, as it builds
 * the address and checks the file from those fields. From there download, digest check and
 * unpacking follow by themselves.
 */
#include "game/online/download.h"

#include "engine/system/archive.h"
#include "engine/system/cipher.h"
#include "engine/system/files.h"
#include "game/core/switches.h"

namespace game {

using engine::Value;

void DownLoad::checkVersion() {
  constexpr const char* kAsked = R"({"gameId":"jh","version":"1.1"})";
  constexpr double kPatience = 15;
  engine::request(engine::HttpRequest::json(buildSetting("contentQuery"), kAsked, kPatience), *this,
                  [this](const engine::HttpAnswer& got) {
                    const Value answer = Value::parse(got.body).value_or(Value());
                    const Value& offer = answer["queryDlcResponse"];
                    // An answer counts only with code 1 and a described file; otherwise the reason
                    // carries the HTTP status, which can well be 200.
                    if (!got.completed || answer["code"].integer() != 1 || !offer.isMap()) return fail(got);
                    name_ = offer["dlcFile"].text();
                    md5_ = offer["md5"].text();
                    size_ = offer["fileSize"].number();
                    // The service speaks of bytes, the question to the player of megabytes:
                    // 5242880 becomes 5.
                    cfg_.callback("askfor", Value::Map{{"size", size_ / 1048576}, {"md5", md5_}});
                  });
}

void DownLoad::start() {
  cfg_.callback("downloadbegin", size_);
  engine::HttpRequest get;
  get.address = buildSetting("contentFiles") + "/" + name_;
  get.seconds = 24 * 3600;  // as long as it takes
  get.toFile = name_;
  get.progress = [this](uint64_t got, uint64_t) { cfg_.callback("progress", int64_t(got)); };
  engine::request(std::move(get), *this, [this](const engine::HttpAnswer& got) {
    if (!got.completed || got.status != 200) return fail(got);
    // The digest decides before anything is removed or unpacked, so a damaged file leaves the old
    // module as it was.
    if (engine::md5File(engine::files().writable() + "/" + name_) == md5_) return uncompress();
    cfg_.callback("failed", name_ + " verification failed");
  });
}

void DownLoad::fail(const engine::HttpAnswer& got) {
  cfg_.callback("failed", "code:" + std::to_string(got.status) + ",err:" + got.error);
}

void DownLoad::uncompress() {
  cfg_.callback("unzipbegin", {});
  // The old folder goes first, or files that the new package no longer has would stay. Without a
  // module nothing is cleared.
  if (!cfg_.module.empty()) engine::files().remove(cfg_.module);
  engine::UnpackEvents events;
  events.end = [this] {
    engine::files().remove(name_);
    cfg_.callback("success", {});
  };
  events.failure = [this](const std::string& why) { cfg_.callback("failed", why); };
  engine::unpack(name_, ".", *this, std::move(events));
}

}  // namespace game
