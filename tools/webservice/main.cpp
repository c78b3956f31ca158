// webservice [--play] [--data FOLDER] [--settings FILE]: the game's web service on this machine.
// webservice --funnel: how many players came how far in their first hours.
//
// Prints its address and ends with the program that started it. With --play it begins without players, and
// takes commands from the play (service.h). It then has a folder of its own, told after the address: that
// goes when the service ends, with all that the play left there, however the play ended.
#include <sys/prctl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "tools/webservice/service.h"

namespace {

std::string usersFolder() {
  const char* data = std::getenv("XDG_DATA_HOME");
  const char* home = std::getenv("HOME");
  return (data && *data ? std::string(data) : std::string(home ? home : ".") + "/.local/share") +
         "/jianghu/service";
}

}  // namespace

int main(int count, char** arguments) {
  std::string folder, settings = "build/settings.json";
  bool forPlay = false, isFunnel = false;
  for (int i = 1; i < count; ++i) {
    const std::string word = arguments[i];
    if (word == "--play") {
      forPlay = true;
    } else if (word == "--funnel") {
      isFunnel = true;
    } else if (word == "--data" && i + 1 < count) {
      folder = arguments[++i];
    } else if (word == "--settings" && i + 1 < count) {
      settings = arguments[++i];
    } else {
      std::fprintf(stderr, "webservice [--play | --funnel] [--data FOLDER] [--settings FILE]\n");
      return 2;
    }
  }

  // The key that interrupts the game reaches this too, but the game still has something to save.
  std::signal(SIGINT, SIG_IGN);
  std::signal(SIGPIPE, SIG_IGN);
  constexpr int kGameEnded = SIGUSR1;
  sigset_t end;
  sigemptyset(&end);
  sigaddset(&end, SIGTERM);
  sigaddset(&end, kGameEnded);
  sigprocmask(SIG_BLOCK, &end, nullptr);
  prctl(PR_SET_PDEATHSIG, kGameEnded);

  umask(077);  // the players' file is nobody else's
  const bool isFresh = forPlay && folder.empty();
  std::error_code error;
  if (isFresh) {
    folder = (std::filesystem::temp_directory_path() / "service-XXXXXX").string();
    if (!mkdtemp(folder.data())) return std::perror(folder.c_str()), 1;
  } else {
    if (folder.empty()) folder = usersFolder();
    std::filesystem::create_directories(folder, error);
  }

  if (isFunnel) {
    webservice::Operations operations(folder, {});
    for (const auto& step : operations.funnel())
      std::printf("%6lld  %s\n", static_cast<long long>(step.players), step.name.c_str());
    return 0;
  }
  std::ifstream file(settings);
  const std::string text(std::istreambuf_iterator<char>(file), {});
  const engine::Value keys = engine::Value::parse(text).value_or(engine::Value());
  int result = 0;
  try {
    const webservice::Service service(
        {.folder = folder, .keys = {keys["apiKey"].text(), keys["apiSecret"].text()}, .forPlay = forPlay});
    std::printf("%s %s\n", service.address().c_str(), isFresh ? folder.c_str() : "");
    std::fflush(stdout);
    int signal = 0;
    sigwait(&end, &signal);
    // A system that ends everything at once doesn't wait for the game, which takes three seconds at most.
    constexpr timespec kPatience{.tv_sec = 4, .tv_nsec = 0};
    if (signal != kGameEnded) sigtimedwait(&end, nullptr, &kPatience);
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "web service: %s\n", fault.what());
    result = 1;
  }
  if (isFresh) std::filesystem::remove_all(folder, error);
  return result;
}
