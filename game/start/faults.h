// Errors that nothing caught: the game goes on, the log keeps them, and who develops or tests it is told.
#pragma once
#include <string>
#include <string_view>

namespace game {

void bindFaults();  // once, at start

// What a report of an error would hold. Nobody is sent it: it is written to the log.
namespace CrashCollecter {
std::string getRunTimeEnvironment();
void push(std::string_view error);
}  // namespace CrashCollecter

}  // namespace game
