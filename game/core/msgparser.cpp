#include "game/core/msgparser.h"

#include <map>
#include <memory>
#include <optional>

#include "engine/base/utf8.h"
#include "engine/system/files.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/texts.h"

namespace game::MsgParser {
namespace {

struct Branch {
  bool isTail = false;  // a word ends here
  std::map<char32_t, std::unique_ptr<Branch>> next;
};

std::optional<Branch>& tree() {
  static std::optional<Branch> tree;
  return tree;
}

const Branch& words() {
  if (!tree()) setWords(Util::split(CfgMgr::decodeString("words.txt"), "\r\n"));
  return *tree();
}

// Characters of the longest listed word at this place.
size_t match(const std::vector<char32_t>& text, size_t at) {
  const Branch* branch = &words();
  size_t longest = 0;
  for (size_t i = at; i < text.size(); ++i) {
    const auto next = branch->next.find(text[i]);
    if (next == branch->next.end()) break;
    branch = next->second.get();
    if (branch->isTail) longest = i - at + 1;
  }
  return longest;
}

}  // namespace

void setWords(const std::vector<std::string>& list) {
  Branch& root = tree().emplace();
  for (const auto& word : list) {
    Branch* branch = &root;
    for (const char32_t c : engine::utf8::decode(word)) {
      auto& next = branch->next[c];
      if (!next) next = std::make_unique<Branch>();
      branch = next.get();
    }
    if (branch != &root) branch->isTail = true;
  }
}

std::string getString(std::string_view text) {
  std::vector<char32_t> characters = engine::utf8::decode(text);
  std::vector<char32_t> word;
  bool changed = false;
  for (size_t at = 0; at < characters.size();) {
    const size_t length = match(characters, at);
    if (length == 0) {
      ++at;
      continue;
    }
    changed = true;
    // The same characters are masked wherever they stand.
    word.assign(characters.begin() + long(at), characters.begin() + long(at + length));
    for (size_t i = 0; i + length <= characters.size();) {
      if (std::equal(word.begin(), word.end(), characters.begin() + long(i))) {
        std::fill_n(characters.begin() + long(i), length, U'*');
        i += length;
      } else {
        ++i;
      }
    }
    at += length;
  }
  if (!changed) return std::string(text);
  std::string masked;
  for (const char32_t c : characters) masked += engine::utf8::encode(c);
  return masked;
}

bool isClean(std::string_view text) { return getString(text) == text; }

}  // namespace game::MsgParser
