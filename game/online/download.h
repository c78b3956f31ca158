// The downloader of the first versions: one file from a service of its own, without a second try, unpacked
// into the writable folder itself. The game updates by hotupdate.h.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/owner.h"
#include "engine/base/value.h"
#include "engine/system/http.h"

namespace game {

class DownLoad : public engine::Watched {
 public:
  // "askfor" {size: megabytes, md5}: goes on with start(); "downloadbegin" and "progress" in bytes;
  // "unzipbegin"; then "success", or "failed" with the reason.
  using Callback = std::function<void(std::string_view result, const engine::Value& message)>;
  struct Config {
    std::string module;  // the folder that the package renews
    Callback callback;
  };
  explicit DownLoad(Config cfg) : cfg_(std::move(cfg)) {}

  void checkVersion();
  void start();

 private:
  void fail(const engine::HttpAnswer& got);
  void uncompress();

  Config cfg_;
  std::string name_, md5_;
  double size_ = 0;
};

}  // namespace game
