/*
 * Turns a play's file into a flat list of steps. readScript starts readInto, which checks a file
 * as a whole before it splits the lines into words, and calls itself for an include, adding to the
 * same Script so that steps keep their order. The first fault ends the reading; steps found before
 * it stay in the list, so look at the fault first. Apart from that, nearest counts edits to find a
 * known name close to a misspelt one.
 */
#include "engine/app/script.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <numeric>
#include <sstream>

#include "engine/base/utf8.h"

namespace engine {
namespace {

constexpr size_t kLargest = 1 << 20;
constexpr int kDeepest = 16;

// False with a fault when the line makes no sense.
bool split(const std::string& text, Line& line, std::string& fault) {
  size_t i = 0;
  const auto blank = [&] { return text[i] == ' ' || text[i] == '\t' || text[i] == '\r'; };
  while (i < text.size()) {
    if (blank()) {
      ++i;
      continue;
    }
    // A remark begins only where a word could: a#b is one word, and a # in quotes is text.
    if (text[i] == '#') break;
    Word word;
    if (text[i] == '"') {
      word.quoted = true;
      for (++i; i < text.size() && text[i] != '"'; ++i) {
        // An escaped quote doesn't close the text, and \n becomes a new line; before other letters
        // the backslash just drops out.
        if (text[i] == '\\' && i + 1 < text.size())
          word.text += text[++i] == 'n' ? '\n' : text[i];
        else
          word.text += text[i];
      }
      if (i++ == text.size()) {
        fault = "the text \"" + word.text + " has no closing quote";
        return false;
      }
    } else {
      while (i < text.size() && !blank()) word.text += text[i++];
    }
    line.words.push_back(std::move(word));
  }
  return true;
}

void readInto(Script& script, const std::string& file, const std::string& from, int depth) {
  const auto fail = [&](std::string text) { script.fault = std::move(text); };
  std::error_code error;
  std::ifstream in(file, std::ios::binary);
  if (!in || std::filesystem::is_directory(file, error)) return fail(from + "can't read " + file);
  // The first file has depth 0 and depth 16 is still read. Without a limit a circle of includes
  // would never end.
  if (depth > kDeepest) return fail(from + file + " includes itself");
  // Room for one byte too many shows an overlong file without asking for its size: exactly 1048576
  // bytes still pass.
  std::string text(kLargest + 1, '\0');
  in.read(text.data(), std::streamsize(text.size()));
  text.resize(size_t(in.gcount()));
  if (text.size() > kLargest) return fail(file + " is too long for a play");
  // valid() leaves out broken bytes, so any difference means that there were some.
  if (text.find('\0') != text.npos || utf8::valid(text) != text) return fail(file + " is no text");

  std::istringstream lines(text);
  std::string one;
  for (int number = 1; std::getline(lines, one) && script.fault.empty(); ++number) {
    Line line{file, number, {}};
    std::string fault;
    if (!split(one, line, fault)) return fail(line.place() + fault);
    if (line.words.empty()) continue;
    if (line.words[0].text != "include") {
      script.lines.push_back(std::move(line));
      continue;
    }
    if (line.words.size() != 2) return fail(line.place() + "include FILE");
    const auto other = std::filesystem::path(file).parent_path() / line.words[1].text;
    readInto(script, other.string(), line.place(), depth + 1);
  }
}

// Edits between two words, counted in bytes, with one row of the table kept. corner holds the
// upper left value that row[j - 1] has already overwritten. From "ab" to "b" the row goes 0 1,
// then 1 1, then 2 1: one edit.
size_t distance(const std::string& a, const std::string& b) {
  std::vector<size_t> row(b.size() + 1);
  std::iota(row.begin(), row.end(), size_t(0));
  for (size_t i = 1; i <= a.size(); ++i) {
    size_t corner = row[0];
    row[0] = i;
    for (size_t j = 1; j <= b.size(); ++j) {
      const size_t above = row[j];
      row[j] = std::min({above + 1, row[j - 1] + 1, corner + (a[i - 1] != b[j - 1])});
      corner = above;
    }
  }
  return row.back();
}

}  // namespace

std::string Line::rest(size_t from) const {
  std::string text;
  for (size_t i = from; i < words.size(); ++i) text += (i > from ? " " : "") + words[i].text;
  return text;
}

Script readScript(const std::string& file) {
  Script script;
  readInto(script, file, "", 0);
  if (script.fault.empty() && script.lines.empty()) script.fault = file + " has no steps";
  return script;
}

std::string nearest(const std::string& word, const std::vector<std::string>& known) {
  std::string best;
  // One more than the edits allowed, as d must be less: 5 letters allow 2 edits, 12 letters allow
  // 4.
  size_t least = std::max<size_t>(2, word.size() / 3) + 1;
  for (const std::string& k : known) {
    if (k.empty()) continue;
    const bool within = word.size() > 2 && k.find(word) != k.npos;
    const size_t d = within ? 1 : distance(word, k);
    if (d < least) least = d, best = k;
  }
  return best;
}

std::string didYouMean(const std::string& word, const std::vector<std::string>& known) {
  const std::string near = nearest(word, known);
  return near.empty() ? "" : " (did you mean " + near + "?)";
}

}  // namespace engine
