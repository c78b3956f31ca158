// Newer pictures, sounds and tables than those that the game came with. Asks the package service, fetches a
// zip file, checks it, unpacks it into the writable folder, where the game looks first, and asks again until
// nothing newer is offered. Never code: what is unpacked is only ever read.
#pragma once
#include <array>
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/owner.h"
#include "engine/base/value.h"
#include "engine/system/http.h"

namespace game {

class DownLoadUpdateRes : public engine::Watched {
 public:
  // "askfor"         {size: megabytes, md5}: goes on with start()
  // "downloadbegin"  bytes
  // "progress"       {size: bytes so far, version}
  // "unzipbegin", "unzipprogress" (percent)
  // "success", "reinstall", "failed_check", "failed_download", "failed_verify" with a message: the end
  using Callback = std::function<void(std::string_view result, const engine::Value& message)>;
  explicit DownLoadUpdateRes(Callback callback) : callback_(std::move(callback)) {}

  void checkVersion();
  void checkVersionTEST();  // for developers: asks as an old package would, and only logs the answer
  void start();

  static constexpr const char* folder = "orvo";
  // Forgets packages that are older than the game itself.
  static void dropOld();
  // From here on files of packages come before those of the game.
  static void useFiles();

 private:
  static constexpr int CONFIG_FAIL_RETRY_TIMES = 3;
  using Done = std::function<void(const engine::HttpAnswer&)>;

  // The address, then one for each further try.
  void request(engine::HttpRequest request, std::array<std::string, CONFIG_FAIL_RETRY_TIMES> next, Done done,
               int failRetryTimes = 0);
  void checkCallback(const engine::HttpAnswer& got);
  void downloadBegin(const engine::Value& info);
  void downloadFinish();
  void uncompress();
  void fail(std::string_view result, const engine::HttpAnswer& got);

  Callback callback_;
  std::string md5_, durl_, version_;
  double size_ = 0;
};

}  // namespace game
