/*
 * Decodes a text of the novel and cuts it into lines; the two public functions differ only in the
 * file that they name.
 */
#include "game/core/tables/novelcfg.h"

#include <algorithm>

#include "game/core/tables/cfg_mgr.h"

namespace game::NovelCfg {
namespace {

std::vector<std::string> lines(const std::string& file) {
  std::vector<std::string> all;
  const std::string text = CfgMgr::decodeString("novel/" + file + ".txt");
  for (size_t from = 0; from < text.size();) {
    // The last line needs no line end, and one at the very end adds no empty line. Empty lines
    // between others are kept.
    const size_t end = std::min(text.find("\r\n", from), text.size());
    all.push_back(text.substr(from, end - from));
    from = end + 2;
  }
  return all;
}

}  // namespace

std::vector<std::string> t_chapterName() { return lines("chapter_name"); }
std::vector<std::string> chapter(int number) { return lines("chapter_" + std::to_string(number)); }

}  // namespace game::NovelCfg
