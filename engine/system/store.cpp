#include "engine/system/store.h"

#include "engine/base/log.h"
#include "engine/system/files.h"

namespace engine {

void Store::open() const {
  if (opened_) return;
  opened_ = true;
  values_ = Value::map();
  const std::string text = files().readWritable(file_);
  if (text.empty()) return;
  if (auto stored = Value::parse(text); stored && stored->isMap())
    values_ = std::move(*stored);
  else
    logWarning(file_ + " is damaged; the settings begin anew");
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
  changed_ = true;
}

void Store::erase(std::string_view key) {
  open();
  if (!values_.has(key)) return;
  values_.erase(key);
  changed_ = true;
}

bool Store::flush() {
  if (!changed_) return true;
  changed_ = false;
  return files().write(file_, values_.write(true));
}

void Store::reload() {
  opened_ = false;
  changed_ = false;
}

Store& store() {
  static Store store;
  return store;
}

}  // namespace engine
