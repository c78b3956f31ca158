/*
 * Writes a record enciphered, with a keyed check sum in front, and reads it back. save() sums the
 * enciphered bytes, so recordIn() can compare first and decipher only what matches. Both save()
 * and load() judge a file by recordIn(): a damaged one neither becomes the backup nor gets loaded.
 */
#include "engine/system/saver.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/system/cipher.h"
#include "engine/system/files.h"

namespace engine {
namespace {

// SHA-256 gives 32 bytes, which are 64 hexadecimal digits.
constexpr size_t kSumDigits = 64;

// The file: the check sum, then the enciphered record.
std::optional<std::string> recordIn(std::string_view file, std::string_view key) {
  if (file.size() < kSumDigits) return std::nullopt;
  const std::string_view hidden = file.substr(kSumDigits);
  if (hmacSha256(key, hidden) != file.substr(0, kSumDigits)) return std::nullopt;
  return decipher(hidden, key);
}

}  // namespace

std::string Saver::safeName(std::string_view text) {
  std::string out;
  std::copy_if(text.begin(), text.end(), std::back_inserter(out), [](char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' || c == '_';
  });
  return out;
}

bool Saver::save(std::string_view record) {
  // An empty record is refused before anything on the disk changes.
  if (record.empty()) return false;
  const std::string file = safeName(name_) + ".save";
  // What is there now becomes the backup only when it is whole, so that one bad file never displaces a good
  // one.
  if (recordIn(files().readWritable(file), key_)) files().keep(file, file + ".old");
  const std::string hidden = encipher(record, key_);
  return files().write(file, hmacSha256(key_, hidden) + hidden);
}

std::optional<std::string> Saver::load() const {
  const std::string name = safeName(name_);
  const std::string present = files().readWritable(name + ".save");
  if (auto record = recordIn(present, key_)) return record;
  auto older = recordIn(files().readWritable(name + ".save.old"), key_);
  if (!present.empty()) logWarning(name + ".save is damaged" + (older ? "; its last good copy is used" : ""));
  return older;
}

bool Saver::remove() {
  const std::string name = safeName(name_);
  // The backup goes first: if it stayed behind alone, load() would bring the old record back. The
  // result speaks of the main file only.
  files().remove(name + ".save.old");
  return files().remove(name + ".save");
}

}  // namespace engine
