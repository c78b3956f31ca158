/*
 * Takes each request from the HTTP server and leads it to the packages or the operations, or
 * spoils it with the weather that a play has asked for. Only a service made for play listens to
 * /play and to the time in a header. command() sets the weather or makes a package itself and
 * passes other names on to the operations. The mutex here guards the weather alone; the operations
 * have their own.
 */
#include "tools/webservice/service.h"

#include <chrono>
#include <cstdlib>
#include <fstream>
#include <sstream>

#include "engine/base/clock.h"

namespace webservice {
using namespace std::string_literals;
namespace {

// No slash at the end of the first: a request to /interface itself then leaves an empty path,
// which the operations take as the first generation. The second has one, so that what is left is
// the bare file name.
constexpr std::string_view kInterface = "/interface", kPackages = "/packages/";

// Words apart by blanks; quotes hold one together.
std::vector<std::string> split(const std::string& line) {
  std::istringstream in(line);
  std::vector<std::string> words;
  // Skipping the blanks before the test for the end keeps blanks at the end of the line from
  // adding an empty word.
  for (std::string word; in >> std::ws && !in.eof();) {
    // mail "hello all" gives two words, the second without its quotes. An open quote runs to the
    // end of the line.
    if (in.peek() == '"') {
      in.get();
      std::getline(in, word, '"');
    } else {
      in >> word;
    }
    words.push_back(word);
  }
  return words;
}

}  // namespace

// The server comes last because its handler uses the other members.
Service::Service(const Settings& settings)
    : packages(settings.folder + "/packages", settings.keys),
      forPlay_(settings.forPlay),
      operations_(settings.folder, settings.keys),
      server_(std::make_unique<HttpServer>(settings.port, [this](const Request& r) { return answer(r); })) {}

std::string Service::address() const {
  return server_->port() ? "http://127.0.0.1:" + std::to_string(server_->port()) : "";
}

Reply Service::answer(const Request& request) {
  const auto header = [&](const char* name) {
    const auto it = request.headers.find(name);
    return it == request.headers.end() ? std::string() : it->second;
  };
  const std::string playTime = forPlay_ ? header("play-time") : "";
  const double now = playTime.empty() ? engine::clock().now() : std::atof(playTime.c_str());
  // Stands before the weather, so that a play can still end it with "good" while other requests
  // are refused or left without an answer.
  if (forPlay_ && request.path == "/play") {
    const std::string fault = command(request.body, now);
    return {.status = fault.empty() ? 200 : 400, .body = fault};
  }
  Weather weather;
  {
    const std::scoped_lock lock(mutex_);
    // Weather without a path fits every request, as the empty string is found in any other.
    if (request.path.find(weather_.path) != std::string::npos) weather = weather_;
    // For "delay" the amount is seconds and for "status" the code, so neither is used up. For the
    // others it is a number of requests: "cut 2" spoils two and is then cleared. Without an amount
    // it lasts until the next command. The request that uses up the last one still has its own
    // copy.
    const bool isCounted = weather.kind != "delay" && weather.kind != "status" && weather.amount > 0;
    if (isCounted && --weather_.amount <= 0) weather_ = {};
  }
  // These three return before any work, so the database stays as it was. "rubbish" and "cut" below
  // spoil the answer only after the work is done.
  if (weather.kind == "silent") return {.body = "", .sent = Reply::Sent::Never};
  if (weather.kind == "status") return {.status = int(weather.amount), .body = "{}"};
  if (weather.kind == "refuse") return {.status = 503, .body = "{}"};
  // The lock is already released, so a waiting request doesn't hold up the weather check of
  // others.
  if (weather.kind == "delay") std::this_thread::sleep_for(std::chrono::duration<double>(weather.amount));

  Reply reply{.status = 404, .body = "{}"};
  if (request.path.starts_with(kPackages)) {
    reply = packages.download(request.path.substr(kPackages.size()));
  } else if (request.method != "POST") {
    // Downloads came before this test; everything else must be posted.
    reply.status = 405;
  } else if (request.path == "/interface/packageApi.class.php") {
    // Must be tested before the general prefix, which fits this path too.
    reply = packages.query(request.body, header("host"));
  } else if (request.path.starts_with(kInterface)) {
    reply = operations_.answer(request.path.substr(kInterface.size()), request.body, now);
  }
  // The suffix s keeps the zero byte and what follows it; a plain C string would end there.
  if (weather.kind == "rubbish") reply.body = "<html>\xff\x00 {\"error_code\": 1"s;
  if (weather.kind == "cut") reply.sent = Reply::Sent::Half;
  return reply;
}

std::string Service::command(const std::string& line, double now) {
  std::vector<std::string> words = split(line);
  if (words.empty()) return "no command";
  const std::string name = words.front();
  words.erase(words.begin());
  if (name == "package") {  // package VERSION FILE NAME: a file under a name that the game knows
    std::vector<std::pair<std::string, std::string>> files;
    // Files and names come in pairs after the version; a last word without a partner is passed
    // over. A file that can't be read ends the command before any archive is begun.
    for (size_t i = 1; i + 1 < words.size(); i += 2) {
      std::ifstream file(words[i], std::ios::binary);
      if (!file) return "no file " + words[i];
      files.emplace_back(words[i + 1], std::string(std::istreambuf_iterator<char>(file), {}));
    }
    return !files.empty() && packages.add(words[0], files) ? "" : "the package could not be made";
  }
  for (const char* kind : {"good", "delay", "silent", "refuse", "cut", "rubbish", "status"}) {
    if (name != kind) continue;
    Weather weather{.kind = name, .path = "", .amount = 0};
    // A positive number is the amount and any other word the path, in either order.
    for (const std::string& word : words)
      if (const double amount = std::atof(word.c_str()); amount > 0)
        weather.amount = amount;
      else
        weather.path = word;
    const std::scoped_lock lock(mutex_);
    // Replaces the earlier weather whole. "good" is stored like the rest, but answer() does
    // nothing special for it.
    weather_ = weather;
    return {};
  }
  return operations_.command(name, words, now);
}

}  // namespace webservice
