/*
 * Tests HTTP requests against a small server in the same process, which listens on the loopback
 * address and picks its behaviour by path. Requests are asked for in the test's thread, and their
 * answers arrive while frames() runs the director. The tests check that each living owner hears
 * exactly one answer, that limits on size, time and silence hold, that headers and bodies go out
 * as expected, and that nobody is called after going away or cancelling.
 */
#include "engine/system/http.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstring>
#include <thread>

#include "engine/scene/director.h"

namespace engine {
namespace {

// A small server that answers by the path: well, never, half, or with a way out.
class Server {
 public:
  // The port is left at 0, so the system picks a free one; getsockname() then tells which, for
  // base_. Listening begins before the thread starts, so a request can connect as soon as the
  // constructor is done.
  Server() : socket_(::socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    ::bind(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address);
    socklen_t size = sizeof address;
    ::getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    base_ = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    ::listen(socket_, 16);
    thread_ = std::thread([this] {
      while (true) {
        const int client = ::accept(socket_, nullptr, nullptr);
        if (client < 0) return;
        // Kept open until the destructor, so that a client of "/silent" sees a connection on which
        // nothing happens, not one that was closed.
        clients_.push_back(client);
        serve(client);
      }
    });
  }
  // The order matters: shutting the listening socket makes accept() fail, which ends the thread.
  // Only after join() may clients_ be read here, as the thread adds to it.
  ~Server() {
    ::shutdown(socket_, SHUT_RDWR);
    thread_.join();
    for (const int client : clients_) ::close(client);
    ::close(socket_);
  }
  std::string at(const std::string& path) const { return base_ + path; }

 private:
  static void serve(int client) {
    std::string asked;
    char buffer[4096];
    // A request is complete at its blank line; one starting with P must also end in "}", so bodies
    // sent here have to be JSON objects.
    while (asked.find("\r\n\r\n") == std::string::npos || (asked[0] == 'P' && !asked.ends_with("}"))) {
      const ssize_t got = ::recv(client, buffer, sizeof buffer, 0);
      if (got <= 0) return;
      asked.append(buffer, size_t(got));
    }
    // Takes what lies between the first two blanks. In "GET /lost HTTP/1.1" they are at 3 and 9,
    // which gives the five characters from 4 on. Starting the second search at 5 skips the blank
    // after "POST" too.
    const std::string path = asked.substr(asked.find(' ') + 1, asked.find(' ', 5) - asked.find(' ') - 1);
    std::string answer;
    if (path == "/silent") return;
    if (path == "/slow") {
      const auto say = [client](const char* text) { ::send(client, text, strlen(text), MSG_NOSIGNAL); };
      say("HTTP/1.1 200 OK\r\nContent-Length: 8\r\n\r\n");
      // Eight bytes, 150 ms apart: 1.2 s in all, but never a long silence. The server handles one
      // client at a time, so others wait meanwhile.
      for (int i = 0; i < 8; ++i) say("."), std::this_thread::sleep_for(std::chrono::milliseconds(150));
    }
    if (path == "/cut") answer = "HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nten bytes.";
    if (path == "/file")
      answer = "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n";
    if (path == "/lost") answer = "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\nlost";
    if (path == "/echo") {
      answer = "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(asked.size()) + "\r\n\r\n" + asked;
    }
    ::send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
    ::shutdown(client, SHUT_RDWR);
  }

  int socket_;
  std::string base_;
  std::vector<int> clients_;
  std::thread thread_;
};

// Answers are delivered within frames, so waiting means running them. Ends when enough() holds or
// the time is up, without saying which; the caller checks.
void frames(double seconds, const std::function<bool()>& enough) {
  const auto until = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  while (!enough() && std::chrono::steady_clock::now() < until) {
    director().frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }
}

TEST(Http, AnswersEachRequestOnce) {
  const Server server;
  const struct {
    std::string address;
    size_t most;
    bool completed;
    int status;
    // A 404 counts as completed, since the whole answer came. Four bytes against a limit of three,
    // ten bytes of a promised 100, and a way out to a file all fail: the status that came is kept,
    // but the body is empty.
    std::string body;
  } cases[] = {{server.at("/lost"), 100, true, 404, "lost"}, {server.at("/lost"), 3, false, 404, ""},
               {server.at("/cut"), 1000, false, 200, ""},    {server.at("/file"), 1000, false, 302, ""},
               {server.at("/silent"), 1000, false, 0, ""},   {"http://127.0.0.1:1/", 1000, false, 0, ""},
               {"file:///etc/hostname", 1000, false, 0, ""}, {"", 1000, false, 0, ""}};
  const size_t count = std::size(cases);
  std::vector<std::vector<HttpAnswer>> answers(count);
  size_t all = 0;
  for (size_t i = 0; i < count; ++i) {
    HttpRequest r;
    r.address = cases[i].address;
    r.most = cases[i].most;
    r.seconds = 0.4;
    request(std::move(r), kForever, [&, i](const HttpAnswer& a) { answers[i].push_back(a), ++all; });
  }
  EXPECT_EQ(all, 0u);  // never inside the asking call
  frames(5, [&] { return all >= count; });
  // Time for a second answer to arrive, which the size check below would find.
  frames(0.1, [] { return false; });
  for (size_t i = 0; i < count; ++i) {
    ASSERT_EQ(answers[i].size(), 1u) << cases[i].address;
    EXPECT_EQ(answers[i][0].completed, cases[i].completed) << cases[i].address;
    EXPECT_EQ(answers[i][0].status, cases[i].status) << cases[i].address;
    EXPECT_EQ(answers[i][0].body, cases[i].body) << cases[i].address;
    EXPECT_EQ(answers[i][0].error.empty(), cases[i].completed) << cases[i].address;
  }
}

// A download takes as long as it takes, while something comes.
TEST(Http, BearsASlowServerButNoSilentOne) {
  const Server server;
  std::vector<std::string> ends;
  for (const char* path : {"/silent", "/slow"}) {
    HttpRequest r;
    r.address = server.at(path);
    // The slow answer takes longer than this second as a whole but has no gap that long, so it
    // must come through; the silent one must fail.
    r.silence = 1;
    request(std::move(r), kForever,
            [&, path](const HttpAnswer& a) { ends.push_back(a.completed ? a.body : path); });
  }
  frames(10, [&] { return ends.size() == 2; });
  // The two may end in either order. Sorting puts the dots first, as "." comes before "/".
  std::sort(ends.begin(), ends.end());
  EXPECT_EQ(ends, (std::vector<std::string>{"........", "/silent"}));
}

TEST(Http, SendsWhatItIsGiven) {
  const Server server;
  std::string heard;
  HttpRequest r = HttpRequest::json(server.at("/echo"), R"({"a":1})");
  r.headers.emplace_back("Token", "good");
  // A value with a line break would start a header of its own, so nothing of the second line may
  // reach the server. "/echo" returns the request as its body, which makes this visible.
  r.headers.emplace_back("Bad", "one\r\nInjected: yes");
  request(std::move(r), kForever, [&](const HttpAnswer& a) { heard = a.body; });
  frames(5, [&] { return !heard.empty(); });
  for (const char* part :
       {"POST /echo", "Content-Type: application/json;charset=utf-8", "Token: good", "{\"a\":1}"}) {
    EXPECT_NE(heard.find(part), std::string::npos) << part;
  }
  EXPECT_EQ(heard.find("Injected"), std::string::npos);
  EXPECT_EQ(HttpRequest::form("", {{"name", "青 舟"}, {"k", "a&b=c"}}).body,
            "name=%E9%9D%92%20%E8%88%9F&k=a%26b%3Dc");
}

TEST(Http, SaysNothingToWhoHasGone) {
  const Server server;
  int answers = 0;
  auto owner = std::make_unique<Token>();
  const auto ask = [&](const std::string& path, Owner who) {
    HttpRequest r;
    r.address = server.at(path);
    r.seconds = 0.2;
    return request(std::move(r), std::move(who), [&](const HttpAnswer&) { ++answers; });
  };
  ask("/silent", *owner);
  ask("/lost", *owner);
  const uint64_t cancelled = ask("/lost", kForever);
  // Both ways out are taken before a frame has run: the first two requests lose their owner, the
  // third is cancelled by its number.
  owner.reset();
  cancelRequest(cancelled);
  // Three times the limit of 0.2 s, so even the silent request has run out by then and would have
  // reported.
  frames(0.6, [] { return false; });
  EXPECT_EQ(answers, 0);
}

}  // namespace
}  // namespace engine
