// Proves that everything that some source names exists.
#pragma once
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "tools/content/store.h"

namespace content {

class Names {
 public:
  void add(const Product& product);
  // One fault for each use of a name that nobody defines, with what is close to it.
  std::vector<Fault> check() const;

 private:
  std::unordered_map<std::string, std::unordered_set<std::string>> defined_;  // by kind
  std::vector<Named> uses_;
};

// The names most like this one, best first: at most three.
std::vector<std::string> closest(const std::string& name, const std::unordered_set<std::string>& among);

}  // namespace content
