// Paints the frames of one sequence.
#pragma once
#include "tools/content/rule.h"
#include "tools/content/sheet.h"

namespace content::ink {

// {"count": [0, 10], "size": [388, 163], "anchor": [0.5, 0.37], "draw": [["puffs", {"width": 300}, [0,
// 0.8]]]}: frames pattern % 0 to pattern % 10, one recipe over the other, each over its share of the time.
void paint(Work& work, const Place& place, const std::string& pattern, const Value& entry, double zoom,
           std::vector<Drawing>& out);

}  // namespace content::ink
