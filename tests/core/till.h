// A store that takes every order; how it goes on is told by hand.
#pragma once
#include <memory>

#include "engine/system/shell.h"

struct Till : engine::Shell {
  Till() = default;
  bool pay(const std::string&, const std::string&, int, const std::string&) override { return true; }
};

// Open while this lives.
struct OpenTill {
  OpenTill() { engine::setShell(std::make_unique<Till>()); }
  ~OpenTill() { engine::setShell(std::make_unique<engine::Shell>()); }
};
