// Settings and small state by key, kept in one file of the writable folder. Nobody can make anew what a game
// may know its player by, so it has a check sum, its last good copy beside it, and each game that runs on
// this folder writes only what it changed itself.
#pragma once
#include <cstdint>
#include <future>
#include <set>
#include <string>
#include <string_view>

#include "engine/base/value.h"

namespace engine {

class Store {
 public:
  using Keys = std::set<std::string, std::less<>>;
  explicit Store(std::string file = "settings.json") : file_(std::move(file)) {}

  std::string text(std::string_view key, std::string_view fallback = "") const;
  int64_t whole(std::string_view key, int64_t fallback = 0) const;
  bool truth(std::string_view key, bool fallback = false) const;
  bool has(std::string_view key) const;

  void set(std::string_view key, Value value);
  void erase(std::string_view key);
  bool flush();         // written at once when changed
  void flushWhenDue();  // each frame; doesn't wait for the disk. What failed is tried again after a second
  void reload();        // forgets what is in memory

 private:
  void open() const;
  void tryAgain(Keys unwritten);
  std::string file_;
  mutable Value values_;
  mutable bool opened_ = false;
  Keys changed_;               // that the file has yet to hear of
  std::future<Keys> writing_;  // gives what could not be written
  double failed_ = -1e9;       // when that was
};

Store& store();

}  // namespace engine
