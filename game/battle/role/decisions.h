// The wills of fighters by the names that their models' rows give.
#pragma once

namespace game {

void addDecisions();  // into the registry, once at start

}  // namespace game
