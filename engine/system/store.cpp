#include "engine/system/store.h"

#include <optional>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/system/cipher.h"
#include "engine/system/files.h"

namespace engine {
namespace {

constexpr const char *kSum = "checksum", *kOlder = ".old";

std::string sumOf(const Value& values) { return md5(values.write()); }

struct Stored {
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

}  // namespace

void Store::open() const {
  if (opened_) return;
  opened_ = true;
  Stored stored = read(file_);
  whole_ = stored.isWhole;
  if (!whole_)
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
  if (changed_.empty()) return true;
  const FileLock alone(file_);
  takeOthers();
  if (whole_) files().keep(file_, file_ + kOlder);
  Value written = values_;
  written.set(kSum, sumOf(values_));
  whole_ = files().write(file_, written.write(true));
  if (whole_)
    changed_.clear();
  else
    failed_ = clock().monotonic();
  return whole_;
}

// Another game may have written meanwhile, perhaps who its player is.
void Store::takeOthers() {
  Stored now = read(file_);
  whole_ = now.isWhole;
  if (!whole_) return;
  for (const std::string& key : changed_)
    if (values_.has(key))
      now.values->set(key, values_[key]);
    else
      now.values->erase(key);
  values_ = std::move(*now.values);
}

void Store::flushWhenDue() {
  if (!changed_.empty() && clock().monotonic() - failed_ >= 1) flush();
}

void Store::reload() {
  opened_ = false;
  changed_.clear();
}

Store& store() {
  static Store store;
  return store;
}

}  // namespace engine
