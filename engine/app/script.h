// Reads a play's text: one step a line, words apart by blanks, texts in quotes, "#" begins a remark.
#pragma once
#include <string>
#include <vector>

namespace engine {

struct Word {
  std::string text;
  bool quoted = false;
  operator const std::string&() const { return text; }
};

struct Line {
  std::string file;
  int number = 0;
  std::vector<Word> words;
  std::string rest(size_t from) const;  // the words from there on, one blank apart
  std::string place() const { return file + ":" + std::to_string(number) + ": "; }
};

struct Script {
  std::vector<Line> lines;  // included files in their places
  std::string fault;        // with file and line; empty when it can be played
};
Script readScript(const std::string& file);

// The nearest of the known words, for messages; empty when none comes close.
std::string nearest(const std::string& word, const std::vector<std::string>& known);
std::string didYouMean(const std::string& word,
                       const std::vector<std::string>& known);  // " (did you mean …?)"

}  // namespace engine
