// Where the last exception came from: a line for each function, from the one that threw outward. Only what
// the program exports has a name.
#pragma once
#include <string>

namespace engine {

std::string throwTrace();  // of this thread

}  // namespace engine
