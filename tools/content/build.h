// Builds all content: plans the rules' steps, runs on all cores those whose sources changed, checks names,
// and writes what differs below res/.
#pragma once
#include <string>
#include <vector>

#include "tools/content/rule.h"

namespace content {

struct Result {
  std::vector<std::string> faults;  // "file:line: what"; empty when all went well
  int steps = 0, made = 0, written = 0;
};

// With no rules given: all of them. `quiet` leaves out the progress line.
Result build(const std::string& sourceFolder, const std::string& outFolder,
             const std::vector<Rule>& with = rules(), bool quiet = false);

}  // namespace content
