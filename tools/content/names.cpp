/*
 * Collects which names products define and use, then reports uses without a definition and
 * suggests similar names. A use may be added before its definition, so check belongs after the
 * last add. Suggestions come from the edit distance to the known names of the same kind.
 */
#include "tools/content/names.h"

#include <algorithm>

namespace content {

namespace {

// How many letters must change; gives up beyond `most`.
int distance(const std::string& a, const std::string& b, int most) {
  // Each letter of difference in length costs at least one change, so the table can be spared
  // here.
  if (std::abs(int(a.size()) - int(b.size())) > most) return most + 1;
  std::vector<int> row(b.size() + 1);
  for (size_t j = 0; j <= b.size(); j++) row[j] = int(j);
  for (size_t i = 1; i <= a.size(); i++) {
    // One row serves for the whole table; corner keeps the value diagonally above, which the row
    // has already overwritten.
    int corner = row[0];
    row[0] = int(i);
    for (size_t j = 1; j <= b.size(); j++) {
      int change = corner + (a[i - 1] != b[j - 1]);
      corner = row[j];
      row[j] = std::min({row[j] + 1, row[j - 1] + 1, change});
    }
  }
  return row[b.size()];
}

}  // namespace

std::vector<std::string> closest(const std::string& name, const std::unordered_set<std::string>& among) {
  // Short names may differ by 2 letters, a name of 12 by 4.
  int most = std::max(2, int(name.size()) / 3);
  std::vector<std::pair<int, std::string>> near;
  for (const std::string& other : among) {
    int d = distance(name, other, most);
    if (d <= most) near.emplace_back(d, other);
  }
  // Sorts by distance, then by name, so the result does not depend on the set's order.
  std::sort(near.begin(), near.end());
  std::vector<std::string> best;
  for (size_t i = 0; i < near.size() && i < 3; i++) best.push_back(near[i].second);
  return best;
}

void Names::add(const Product& product) {
  for (const Named& n : product.defines) defined_[n.kind].insert(n.name);
  uses_.insert(uses_.end(), product.uses.begin(), product.uses.end());
}

std::vector<Fault> Names::check() const {
  // Stands in for a kind that nobody defines.
  static const std::unordered_set<std::string> none;
  std::vector<Fault> faults;
  for (const Named& use : uses_) {
    auto kind = defined_.find(use.kind);
    const auto& known = kind == defined_.end() ? none : kind->second;
    if (known.count(use.name)) continue;
    std::string what = "there is no " + use.kind + " \"" + use.name + "\"";
    std::string near;
    for (const std::string& n : closest(use.name, known)) near += (near.empty() ? "\"" : ", \"") + n + "\"";
    if (!near.empty()) what += "; close to it: " + near;
    faults.emplace_back(use.from, what);
  }
  return faults;
}

}  // namespace content
