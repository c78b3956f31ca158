// content SOURCE_DIR OUT_DIR: turns the content's sources into what the game reads below OUT_DIR/res.
#include <chrono>
#include <cstdio>

#include "tools/content/build.h"

// Returns 2 for a wrong call, 1 when there are faults and 0 otherwise, so that a calling build can
// stop.
int main(int count, char** arguments) {
  if (count != 3) {
    std::fprintf(stderr, "content SOURCE_DIR OUT_DIR\n");
    return 2;
  }
  auto start = std::chrono::steady_clock::now();
  content::Result result = content::build(arguments[1], arguments[2]);
  // Of 45 faults, 40 are printed, followed by "... and 5 more".
  const size_t most = 40;
  for (size_t i = 0; i < result.faults.size() && i < most; i++)
    std::fprintf(stderr, "%s\n", result.faults[i].c_str());
  if (result.faults.size() > most) std::fprintf(stderr, "... and %zu more\n", result.faults.size() - most);
  if (!result.faults.empty()) return 1;
  double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  // A build without steps prints nothing.
  if (result.steps)
    std::printf("content: %d of %d steps made, %d files written, %.1f s\n", result.made, result.steps,
                result.written, seconds);
  return 0;
}
