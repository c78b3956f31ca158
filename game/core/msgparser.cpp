/*
 * Finds listed words with a tree whose branches are plain characters. A Text holds the message
 * twice, as typed and as it reads, under the same indices. getString goes through it from left to
 * right: match looks for the longest word at a place, mask overwrites it in both forms. The tree
 * is built from the game's list on first use, unless setWords has filled it before.
 */
#include "game/core/msgparser.h"

#include <algorithm>
#include <map>
#include <memory>
#include <optional>

#include "engine/base/utf8.h"
#include "game/core/likeness.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/texts.h"

namespace game::MsgParser {
namespace {

enum class Tail { None, Word, Whole, Harmless };

struct Branch {
  Tail tail = Tail::None;  // which kind of word ends here
  // Set where the listed word has a space: at this point a gap is accepted without asking
  // isHidden.
  bool endsSyllable = false;
  std::map<char32_t, std::unique_ptr<Branch>> next;
};

std::optional<Branch>& tree() {
  // No value means that no list was set yet; an empty list still makes a tree, so it is not
  // replaced by "words.txt".
  static std::optional<Branch> tree;
  return tree;
}

const Branch& words() {
  if (!tree()) setWords(Util::split(CfgMgr::decodeString("words.txt"), "\r\n"));
  return *tree();
}

struct Found {
  size_t end = 0;  // 0: nothing
  bool isHarmless = false;
};

class Text {
 public:
  explicit Text(std::string_view text) : typed_(engine::utf8::decode(text)) {
    for (const char32_t c : typed_) plain_.push_back(Likeness::plain(c));
  }
  size_t size() const { return typed_.size(); }

  // The longest word that begins here.
  Found match(size_t at) const {
    Found found;
    if (!cutsWord(at)) follow(words(), at, at, {}, found);
    return found;
  }

  // The same characters are masked wherever they stand.
  void mask(size_t from, size_t to) {
    // A copy, because the fill below overwrites the place it was taken from.
    const std::vector<char32_t> word(typed_.begin() + long(from), typed_.begin() + long(to));
    for (size_t i = 0; i + word.size() <= size();) {
      const size_t end = i + word.size();
      if (!std::equal(word.begin(), word.end(), typed_.begin() + long(i)) || cutsWord(i) || cutsWord(end)) {
        ++i;
        continue;
      }
      std::fill(typed_.begin() + long(i), typed_.begin() + long(end), U'*');
      // plain never yields "*", so no branch has it and no later word can run across a masked
      // place.
      std::fill(plain_.begin() + long(i), plain_.begin() + long(end), U'*');
      i = end;
    }
  }

  std::string text() const {
    std::string all;
    for (const char32_t c : typed_) all += engine::utf8::encode(c);
    return all;
  }

 private:
  struct Read {
    int sure = 0, guessed = 0;  // characters
  };

  void follow(const Branch& branch, size_t begin, size_t at, Read read, Found& found) const {
    // "sh1t" has three sure characters and one guessed, so it counts; "S8" read as "sb" has one of
    // each and does not.
    const bool isTail = branch.tail != Tail::None && (branch.tail != Tail::Whole || isAll(begin, at));
    // One letter and a digit are more often a number than a word: S8.
    if (isTail && (read.guessed == 0 || read.sure > 1) && !cutsWord(at) && at > found.end)
      found = {at, branch.tail == Tail::Harmless};
    // In "fuuuck" the second and third u are passed over, as the branch after "fu" goes on with c.
    // A branch that does want the letter again takes it instead.
    if (at > begin && isDrawnOut(at) && !branch.next.contains(plain_[at]))
      return follow(branch, begin, at + 1, read, found);
    for (size_t i = at; i < size(); ++i) {
      const auto go = [&](char32_t c, int guessed) {
        const auto next = branch.next.find(c);
        if (next == branch.next.end() || (i > at && !branch.endsSyllable && !isHidden(at, i))) return;
        follow(*next->second, begin, i + 1, {read.sure + 1 - guessed, read.guessed + guessed}, found);
      };
      // Guesses come first and do not end the search: "!" is tried as i and l, then passed over as
      // a sign.
      for (const char32_t c : Likeness::guesses(typed_[i])) go(c, Likeness::isLetter(c));
      if (plain_[i]) go(plain_[i], 0);
      // A speaking character cannot be skipped, and a word must begin exactly at its first place,
      // not after signs.
      if (plain_[i] || at == begin) return;
    }
  }

  // Signs between its characters hide a word. "My pen is red" and "他真傻，逼我出手" hide nothing: where
  // words or sentences part, a character beside the gap must stand alone.
  bool isHidden(size_t from, size_t to) const {
    // A gap comes only after a matched character, so from - 1 exists. A space parts only two Latin
    // letters: "f u c k" is still hidden, since its letters stand alone.
    const bool isLatin = Likeness::isLetter(plain_[from - 1]) && Likeness::isLetter(plain_[to]);
    const bool isParted =
        std::any_of(typed_.begin() + long(from), typed_.begin() + long(to),
                    [&](char32_t c) { return Likeness::isStop(c) || (isLatin && Likeness::isSpace(c)); });
    return !isParted || isAlone(from - 1) || isAlone(to);
  }
  // Three of a letter are one: fuuuck. Two belong to many a word.
  bool isDrawnOut(size_t at) const {
    // With at = 1, at - 2 wraps round to a huge index, which i < size() rejects.
    const auto same = [&](size_t i) { return i < size() && plain_[i] == plain_[at]; };
    return at < size() && Likeness::isLetter(plain_[at]) && same(at - 1) && (same(at - 2) || same(at + 1));
  }
  bool isAlone(size_t i) const { return (i == 0 || !plain_[i - 1]) && (i + 1 == size() || !plain_[i + 1]); }
  bool cutsWord(size_t at) const {
    return at > 0 && at < size() && Likeness::isLetter(plain_[at - 1]) && Likeness::isLetter(plain_[at]);
  }
  // Besides signs and numbers, as in "GM01".
  bool isAll(size_t from, size_t to) const {
    for (size_t i = 0; i < size(); ++i)
      if ((i < from || i >= to) && plain_[i] && (plain_[i] < '0' || plain_[i] > '9')) return false;
    return true;
  }

  std::vector<char32_t> typed_, plain_;
};

}  // namespace

void setWords(const std::vector<std::string>& list) {
  // Destroys the former tree, and with it every reference that words() gave out.
  Branch& root = tree().emplace();
  for (const auto& word : list) {
    if (word.starts_with('#')) continue;
    Branch* branch = &root;
    for (const char32_t c : engine::utf8::decode(word)) {
      const char32_t plain = Likeness::plain(c);
      branch->endsSyllable |= Likeness::isSpace(c);
      // This also drops a leading "=" or "+", which is looked at again below.
      if (!plain) continue;
      auto& next = branch->next[plain];
      if (!next) next = std::make_unique<Branch>();
      branch = next.get();
    }
    // A line without speaking characters ends at the root. Marking the root would make an empty
    // word match everywhere.
    if (branch != &root)
      branch->tail = word[0] == '=' ? Tail::Whole : word[0] == '+' ? Tail::Harmless : Tail::Word;
  }
}

std::string getString(std::string_view given) {
  Text text(given);
  bool changed = false;
  for (size_t at = 0; at < text.size();) {
    const Found found = text.match(at);
    if (found.end && !found.isHarmless) text.mask(at, found.end), changed = true;
    // Harmless words are jumped over as well: after "古代" at 0 the search goes on at 2, so "代练" at
    // 1 is never tried.
    at = std::max(found.end, at + 1);
  }
  // An unchanged text goes back byte for byte, not encoded anew, as isClean compares the two.
  return changed ? text.text() : std::string(given);
}

bool isClean(std::string_view text) { return getString(text) == text; }

}  // namespace game::MsgParser
