/*
 * Keeps settings in memory and merges changes into a file that other games may write too. The
 * first access loads it through open(); set() and erase() change values_ and note the key in
 * changed_. flush() writes at once and flushWhenDue() on another thread, both by write(), which
 * returns the keys it couldn't save, and tryAgain() puts those back into changed_.
 */
#include "engine/system/store.h"

#include <chrono>
#include <optional>
#include <utility>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/system/cipher.h"
#include "engine/system/files.h"

namespace engine {
namespace {

constexpr const char *kSum = "checksum", *kOlder = ".old";

std::string sumOf(const Value& values) { return md5(values.write()); }

struct Stored {
  // Values without isWhole were readable but don't match their sum; open() takes them only when
  // the backup is no better.
  std::optional<Value> values;
  bool isWhole = false;
};

// Older files have no check sum: what can be read of them counts.
Stored read(const std::string& file) {
  Stored stored{Value::parse(files().readWritable(file))};
  if (!stored.values || !stored.values->isMap()) return {};
  const std::string sum = (*stored.values)[kSum].text();
  stored.values->erase(kSum);
  stored.isWhole = sum.empty() || sum == sumOf(*stored.values);
  return stored;
}

// Another game may have written meanwhile, perhaps who its player is. Gives what could not be written.
Store::Keys write(const std::string& file, Value values, Store::Keys changed) {
  const FileLock alone(file);
  // Read anew under the lock: if this game changed "a" and another wrote "b", both remain. A
  // changed key that values lacks was erased. A damaged file is neither merged nor kept as the
  // backup, and all of values replaces it.
  if (Stored now = read(file); now.isWhole) {
    for (const std::string& key : changed)
      if (values.has(key))
        now.values->set(key, values[key]);
      else
        now.values->erase(key);
    values = std::move(*now.values);
    files().keep(file, file + kOlder);
  }
  values.set(kSum, sumOf(values));
  return files().write(file, values.write(true)) ? Store::Keys() : changed;
}

}  // namespace

void Store::open() const {
  if (opened_) return;
  opened_ = true;
  Stored stored = read(file_);
  if (!stored.isWhole)
    if (Stored older = read(file_ + kOlder); older.isWhole) {
      logWarning(file_ + " is missing or damaged; its last good copy is used");
      stored = std::move(older);
    }
  values_ = stored.values ? std::move(*stored.values) : Value::map();
}

std::string Store::text(std::string_view key, std::string_view fallback) const {
  open();
  const Value& v = values_[key];
  return v.isText() ? v.text() : std::string(fallback);
}

int64_t Store::whole(std::string_view key, int64_t fallback) const {
  open();
  const Value& v = values_[key];
  return v.isNumber() ? v.integer(fallback) : fallback;
}

bool Store::truth(std::string_view key, bool fallback) const {
  open();
  const Value& v = values_[key];
  return v.isBool() ? v.truth() : fallback;
}

bool Store::has(std::string_view key) const {
  open();
  return values_.has(key);
}

void Store::set(std::string_view key, Value value) {
  open();
  // An equal value is no change and causes no write.
  if (values_.has(key) && values_[key] == value) return;
  values_.set(key, std::move(value));
  changed_.emplace(key);
}

void Store::erase(std::string_view key) {
  open();
  if (!values_.has(key)) return;
  values_.erase(key);
  changed_.emplace(key);
}

bool Store::flush() {
  // Waits for the write under way, so that its failed keys go out again with this one.
  if (writing_.valid()) tryAgain(writing_.get());
  if (!changed_.empty()) tryAgain(write(file_, values_, std::exchange(changed_, {})));
  return changed_.empty();
}

void Store::flushWhenDue() {
  if (writing_.valid() && writing_.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
  if (writing_.valid()) tryAgain(writing_.get());
  if (changed_.empty() || clock().monotonic() - failed_ < 1) return;
  // The thread gets its own copy of the values, and changed_ starts empty, so what changes
  // meanwhile goes into the next write.
  writing_ = std::async(std::launch::async, write, file_, values_, std::exchange(changed_, {}));
}

void Store::tryAgain(Keys unwritten) {
  if (!unwritten.empty()) failed_ = clock().monotonic();
  // Only keys are put back; their values are taken from values_ at the next write, so the newest
  // count.
  changed_.merge(unwritten);
}

void Store::reload() {
  writing_ = {};  // waits for its end
  opened_ = false;
  changed_.clear();
}

Store& store() {
  files();  // outlives what is still being written
  static Store store;
  return store;
}

}  // namespace engine
