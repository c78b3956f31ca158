// Keeps one record in a file, so that no crash and no full disk costs the player the game: a check sum made
// with a key, a temporary file renamed over the old one, and the last good copy beside it.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace engine {

class Saver {
 public:
  Saver(std::string name, std::string key) : name_(std::move(name)), key_(std::move(key)) {}
  bool save(std::string_view record);
  // The newest copy that passes its check; nothing when there is none.
  std::optional<std::string> load() const;
  bool remove();
  // Letters, digits, "-" and "_"; everything else is left out.
  static std::string safeName(std::string_view text);

 private:
  std::string name_, key_;
};

}  // namespace engine
