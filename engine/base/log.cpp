/*
 * Writes messages to standard error through line(), which also counts warnings and errors and
 * keeps the last. logOnce remembers its texts and lets each through once.
 */
#include "engine/base/log.h"

#include <cstdio>
#include <mutex>
#include <set>
#include <string>

namespace engine {
namespace {

struct Log {
  std::mutex mutex;  // workers complain too
  std::set<std::string, std::less<>> once;
  std::string last;
  int complaints = 0;
};

Log& state() {
  static Log log;
  return log;
}

void line(const char* kind, std::string_view text, bool complaint) {
  Log& log = state();
  const std::scoped_lock lock(log.mutex);
  if (complaint) {
    ++log.complaints;
    log.last = text;
  }
  std::fprintf(stderr, "%s%.*s\n", kind, int(text.size()), text.data());
}

}  // namespace

void logInfo(std::string_view text) { line("", text, false); }
void logWarning(std::string_view text) { line("warning: ", text, true); }
void logError(std::string_view text) { line("error: ", text, true); }

void logOnce(std::string_view text) {
  {
    // The lock must end with this block: logWarning takes the same mutex and would wait forever.
    Log& log = state();
    const std::scoped_lock lock(log.mutex);
    // Once 5001 texts are held, new ones are dropped too, which bounds the memory.
    if (log.once.size() > 5000 || !log.once.emplace(text).second) return;
  }
  logWarning(text);
}

int logComplaints() { return state().complaints; }
std::string_view lastComplaint() { return state().last; }

}  // namespace engine
