/*
 * Holds the table of rules for the builder, and small helpers for file names and line ends. A rule
 * takes part once its planning function is declared here and listed with a version.
 */
#include "tools/content/rule.h"

namespace content {

void planSettings(Plan&);
void planTables(Plan&);
void planMaps(Plan&);
void planTexts(Plan&);
void planPictures(Plan&);
void planLayouts(Plan&);
void planFonts(Plan&);
void planParticles(Plan&);
void planRigs(Plan&);
void planSounds(Plan&);
void planPortraits(Plan&);
void planEffects(Plan&);
void planProps(Plan&);

const std::vector<Rule>& rules() {
  static const std::vector<Rule> all = {
      {"settings", 1, planSettings},    //
      {"tables", 0, planTables},        //
      {"maps", 0, planMaps},            //
      {"texts", 0, planTexts},          //
      {"pictures", 1, planPictures},    //
      {"layouts", 0, planLayouts},      //
      {"fonts", 1, planFonts},          //
      {"particles", 1, planParticles},  //
      {"rigs", 12, planRigs},           //
      {"sounds", 6, planSounds},        //
      {"portraits", 6, planPortraits},  //
      {"effects", 5, planEffects},      //
      {"props", 6, planProps},
  };
  return all;
}

std::string withoutEnding(std::string_view file) {
  size_t dot = file.rfind('.'), slash = file.rfind('/');
  // A dot before the last slash belongs to a folder, so "a.b/c" stays whole.
  if (dot == std::string_view::npos || (slash != std::string_view::npos && dot < slash))
    return std::string(file);
  return std::string(file.substr(0, dot));
}

// Without a slash, rfind gives npos and adding 1 wraps it to 0, so the whole name is read.
std::string stem(std::string_view file) { return withoutEnding(file.substr(file.rfind('/') + 1)); }

std::string withLineEnds(std::string_view text) {
  // Carriage returns already there are dropped, so a line that ends in both signs does not get a
  // second one.
  std::string lines;
  for (const char c : text)
    if (c == '\n')
      lines += "\r\n";
    else if (c != '\r')
      lines += c;
  return lines;
}

}  // namespace content
