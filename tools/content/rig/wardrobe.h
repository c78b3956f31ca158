// The drawn parts of fighters: many sheets read as one, in the colours of whoever wears them, loose parts cut
// to pieces.
#pragma once
#include <map>
#include <memory>

#include "tools/content/drawing.h"
#include "tools/content/rule.h"

namespace content::rig {

using engine::Value;

// Where a part that swings is cut, from its joint down; the pieces are called "hair", "hair-2", "hair-3".
using Cuts = std::map<std::string, std::vector<double>>;
Cuts cutsOf(const Value& plan);  // of the body plan: between the bones of its chains
// "hair-2" is cut from "hair".
std::string cutFrom(const Cuts& cuts, const std::string& picture);
// What somebody of the cast shows in a slot of the body plan; nothing for a part that he is without.
std::string slotPicture(const Cuts& cuts, const Value& entry, const Value& slot);

class Wardrobe {
 public:
  // The first sheet has the definitions (paint filters, gradients) that the others use.
  Wardrobe(const std::vector<std::pair<std::string, std::string>>& sheets);

  // "head" as a bandit wears it is "bandit-head" when that is drawn, else "head". Null when there is neither.
  std::unique_ptr<Sketch> find(const std::string& part, const std::vector<std::string>& styles,
                               const std::vector<std::pair<std::string, std::string>>& colors) const;

 private:
  std::unique_ptr<SvgSheet> all_;
};

// All sheets of "rigs/parts" with their text, for a wardrobe.
std::vector<std::pair<std::string, std::string>> partSheets(Plan& plan);
std::vector<std::string> texts(const Value& list);  // also of a single one

// One drawing, or its pieces.
std::vector<Drawing> cutUp(const Cuts& cuts, Drawing drawing);

}  // namespace content::rig
