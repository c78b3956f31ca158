// Measures every work in processes of its own and prints the medians: bench [NAME…]
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string>

#include "tests/bench/works.h"

namespace {

// Being odd, it leaves one run in the middle: index 2 of the sorted five.
constexpr int kRuns = 5;

struct Result {
  // A negative number means failure, so a run that never answers is already marked as failed.
  double number = -1, seconds = 0, megabytes = 0;
};

// Runs one work in a child; its number comes back through a pipe.
Result measure(const Work& work) {
  int ends[2];
  if (pipe(ends) != 0) return {};
  const auto start = std::chrono::steady_clock::now();
  const pid_t child = fork();
  if (child == 0) {
    // Descriptor 3 stays open across execl, and the --work branch of main writes its answer there.
    // Standard output stays free for whatever a work prints.
    dup2(ends[1], 3);
    // Set in the child alone, before the program is started again, so the variable is there when
    // the graphics library loads and the parent's other children don't inherit it.
    if (!work.draws) setenv("GALLIUM_NOOP", "1", 1);
    execl("/proc/self/exe", "bench", "--work", work.name, nullptr);
    _exit(1);
  }
  // With the parent's copy of the writing end open, read would wait forever for a child that died
  // without an answer.
  close(ends[1]);
  Result result;
  char text[64] = {};
  if (read(ends[0], text, sizeof text - 1) > 0) {
    result.number = std::atof(text);
    // Taken when the answer arrives, before the child has ended, so it covers starting the process
    // and the whole work but not its exit.
    result.seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
  }
  close(ends[0]);
  rusage used{};
  int status = 0;
  wait4(child, &status, 0, &used);
  // A bad exit code or a signal spoils the number even if it was already sent.
  if (status != 0) result.number = -1;
  // Linux tells the peak in kilobytes.
  result.megabytes = double(used.ru_maxrss) / 1024;
  return result;
}

}  // namespace

int main(int count, char** arguments) {
  if (count == 3 && std::strcmp(arguments[1], "--work") == 0) {
    for (const Work& work : works())
      if (std::strcmp(work.name, arguments[2]) == 0) {
        dprintf(3, "%.6f\n", work.run());
        return 0;
      }
    return 1;
  }
  const auto wanted = [&](const Work& work) {
    return count == 1 || std::any_of(arguments + 1, arguments + count,
                                     [&](const char* name) { return std::strcmp(name, work.name) == 0; });
  };
  std::printf("%-14s %9s %-3s %9s   %s\n", "name", "median", "", "goal", "best peer");
  bool good = true;
  for (const Work& work : works()) {
    if (!wanted(work)) continue;
    double all[kRuns];
    for (double& number : all) {
      const Result r = measure(work);
      // Start and peak are seen from outside.
      number = r.number < 0                            ? -1
               : std::strcmp(work.name, "start") == 0  ? r.seconds * 1000
               : std::strcmp(work.name, "memory") == 0 ? r.megabytes
                                                       : r.number;
    }
    // Failed runs are -1 and sort to the front. Two of them still leave a real median, though a
    // lower one: -1, -1, 4, 5, 6 gives 4. Three make the work FAILED.
    std::sort(all, all + kRuns);
    const double median = all[kRuns / 2];
    const bool reached = median >= 0 && median <= work.goal;
    // Only a failed work changes the exit code; a missed goal is just printed.
    good &= median >= 0;
    std::printf("%-14s %9.3f %-3s %9g   %-32s %s\n", work.name, median, work.unit, work.goal, work.peer,
                median < 0 ? "FAILED"
                : reached  ? ""
                           : "not yet");
    std::fflush(stdout);
  }
  double load = 0;
  const long cores = sysconf(_SC_NPROCESSORS_ONLN);
  if (getloadavg(&load, 1) == 1 && load > double(cores) / 2)
    std::printf("\nOthers keep this machine busy (load %.0f on %ld cores): alone it is faster.\n", load,
                cores);
  return good ? 0 : 1;
}
