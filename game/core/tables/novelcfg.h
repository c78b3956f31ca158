// The serial novel that the storyteller reads from.
#pragma once
#include <string>
#include <vector>

namespace game::NovelCfg {

// Titles of all chapters, in order, as the contents list shows them. Empty when the file is missing.
std::vector<std::string> t_chapterName();
// The text of a chapter, counted from 1: its paragraphs. Empty when there is none.
std::vector<std::string> chapter(int number);

}  // namespace game::NovelCfg
