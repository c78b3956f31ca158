/*
 * Listens on the loop-back address and takes each connection through one request, one reply and a
 * close. The accepting thread hands every client to a detached thread, which reads the request
 * against the limits, calls the handler and sends what it returned. Those threads use the server
 * object itself, so open_ counts them and the destructor waits until it is 0. Waits in the
 * connection threads are cut into short polls, so that ending_ is noticed soon.
 */
#include "tools/webservice/httpserver.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <exception>
#include <optional>

namespace webservice {
namespace {

using Watch = std::chrono::steady_clock;

const char* reason(int status) {
  switch (status) {
    case 200:
      return "OK";
    case 400:
      return "Bad Request";
    case 403:
      return "Forbidden";
    case 404:
      return "Not Found";
    case 405:
      return "Method Not Allowed";
    case 413:
      return "Content Too Large";
    case 503:
      return "Service Unavailable";
    default:
      return "Internal Server Error";
  }
}

// One ::send may take only part of the bytes, so the rest is offered again. An error, or the send
// timeout set in accept(), drops what is left. MSG_NOSIGNAL turns a vanished reader into an error
// instead of a SIGPIPE.
void send(int client, std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t done = ::send(client, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    if (done <= 0) return;
    bytes.remove_prefix(size_t(done));
  }
}

void send(int client, const Reply& reply) {
  std::string text = "HTTP/1.1 " + std::to_string(reply.status) + " " + reason(reply.status) +
                     "\r\nContent-Type: " + reply.type +
                     "\r\nContent-Length: " + std::to_string(reply.body.size()) +
                     "\r\nConnection: close\r\n\r\n" + reply.body;
  // Content-Length still tells the full size, so the reader can notice the loss. Of a body of 5
  // bytes 3 are cut and 2 arrive; an empty body loses nothing, and the head stays whole.
  if (reply.sent == Reply::Sent::Half) text.resize(text.size() - (reply.body.size() + 1) / 2);
  send(client, text);
}

std::string lower(std::string_view text) {
  std::string out(text);
  std::transform(out.begin(), out.end(), out.begin(), [](unsigned char c) { return std::tolower(c); });
  return out;
}

std::string_view trim(std::string_view text) {
  while (!text.empty() && (text.front() == ' ' || text.front() == '\t')) text.remove_prefix(1);
  while (!text.empty() && (text.back() == ' ' || text.back() == '\t')) text.remove_suffix(1);
  return text;
}

// Whole numbers only; anything else would be read in two ways by two servers.
std::optional<size_t> size(const std::string& text) {
  // Fifteen digits fit in 64 bits, so stoull can't overflow and throw.
  if (text.empty() || text.size() > 15 || text.find_first_not_of("0123456789") != text.npos) return {};
  return std::stoull(text);
}

bool parseHead(std::string_view head, Request& request) {
  const size_t end = std::min(head.find("\r\n"), head.size());
  const std::string_view first = head.substr(0, end);
  const size_t one = first.find(' '), two = first.rfind(' ');
  // "GET /a HTTP/1.1" has its first space at 3 and its last at 6, which leaves "/a" as the path. A
  // line with fewer than two spaces is refused.
  if (one == first.npos || one == two || first.substr(two + 1, 7) != "HTTP/1.") return false;
  request.method = first.substr(0, one);
  request.path = first.substr(one + 1, two - one - 1);
  head.remove_prefix(std::min(end + 2, head.size()));
  while (!head.empty()) {
    const size_t stop = std::min(head.find("\r\n"), head.size());
    const std::string_view line = head.substr(0, stop);
    const size_t colon = line.find(':');
    if (colon == line.npos) return false;
    // A header that comes twice keeps its last value.
    request.headers[lower(line.substr(0, colon))] = trim(line.substr(colon + 1));
    head.remove_prefix(std::min(stop + 2, head.size()));
  }
  return true;
}

// Reads one request. What is wrong with it comes back as the status to refuse it with; 0 when the other side
// has gone or takes too long.
int read(int client, const HttpLimits& limits, const std::atomic<bool>& ending, Request& request) {
  const auto until = Watch::now() + std::chrono::duration_cast<Watch::duration>(
                                        std::chrono::duration<double>(limits.seconds));
  std::string bytes;
  size_t bodyAt = 0, wanted = 0;
  char buffer[16 << 10];
  while (!bodyAt || bytes.size() < wanted) {
    pollfd wait{client, POLLIN, 0};
    const int ready = ::poll(&wait, 1, 100);
    // The deadline was set before the first byte and isn't moved by later ones, so a client that
    // trickles can't hold the thread longer.
    if (ready < 0 || ending || Watch::now() > until) return 0;
    if (!ready) continue;
    const ssize_t got = ::recv(client, buffer, sizeof buffer, 0);
    if (got <= 0) return 0;
    bytes.append(buffer, size_t(got));
    if (bodyAt) continue;
    const size_t head = bytes.find("\r\n\r\n");
    // While the blank line is missing, find gives npos and the bytes so far are measured instead;
    // a head without an end is thus refused too.
    if (std::min(head, bytes.size()) > limits.head) return 413;
    if (head == bytes.npos) continue;
    if (!parseHead(std::string_view(bytes).substr(0, head), request)) return 400;
    bodyAt = head + 4;
    size_t length = 0;
    if (const auto it = request.headers.find("content-length"); it != request.headers.end()) {
      const auto told = size(it->second);
      if (!told) return 400;
      length = *told;
    } else if (request.headers.count("transfer-encoding")) {
      return 400;
    }
    if (length > limits.body) return 413;
    // With the blank line at 40 and a length of 10, the body starts at 44 and reading stops once
    // 54 bytes are there. Without a length the body is empty.
    wanted = bodyAt + length;
  }
  request.body = bytes.substr(bodyAt, wanted - bodyAt);
  return 200;
}

}  // namespace

// On failure port_ stays 0 and no thread starts, which is how a caller can tell. The port is read
// back from the socket, because port 0 lets the system choose.
HttpServer::HttpServer(int port, Handler handler, HttpLimits limits)
    : handler_(std::move(handler)),
      limits_(limits),
      socket_(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  const int yes = 1;
  ::setsockopt(socket_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  address.sin_port = htons(uint16_t(port));
  socklen_t length = sizeof address;
  if (::bind(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0 ||
      ::listen(socket_, 64) != 0 ||
      ::getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &length) != 0)
    return;
  port_ = ntohs(address.sin_port);
  thread_ = std::thread([this] { accept(); });
}

// The order matters. ending_ is set before the shutdown wakes the accepting thread, so that its
// loop ends. After the join nobody can raise open_ any more, so waiting for 0 is final. The socket
// is closed last, when no thread uses its number.
HttpServer::~HttpServer() {
  ending_ = true;
  ::shutdown(socket_, SHUT_RDWR);
  if (thread_.joinable()) thread_.join();
  while (open_ > 0) std::this_thread::sleep_for(std::chrono::milliseconds(2));
  ::close(socket_);
}

void HttpServer::accept() {
  while (!ending_) {
    const int client = ::accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC);
    if (client < 0) {
      // Out of files for a moment, or a client that left at once.
      if (!ending_) std::this_thread::sleep_for(std::chrono::milliseconds(10));
      continue;
    }
    const timeval patience{5, 0};
    ::setsockopt(client, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
    if (open_ >= limits_.connections) {
      // Sent from the accepting thread itself, without being counted in open_.
      send(client, Reply{.status = 503, .body = "{}"});
      ::close(client);
      continue;
    }
    // Counted before the thread starts; otherwise the destructor could see 0 while a thread is
    // about to use this object.
    ++open_;
    std::thread([this, client] {
      serve(client);
      // Must stay the last use of this object: at 0 the destructor may go on.
      --open_;
    }).detach();
  }
}

void HttpServer::serve(int client) {
  Request request;
  const int status = read(client, limits_, ending_, request);
  if (status == 200) {
    // Stands as the answer if the handler throws before the assignment.
    Reply reply{.status = 500, .body = "{}"};
    try {
      reply = handler_(request);
    } catch (const std::exception&) {  // costs this one his answer, and nobody else anything
    }
    if (reply.sent != Reply::Sent::Never) {
      send(client, reply);
    } else {
      // Silent until the other side gives up.
      pollfd wait{client, POLLIN | POLLRDHUP, 0};
      // A poll of 0 means that nothing happened in 100 ms; bytes, a hang-up or an error end the
      // silence.
      while (!ending_ && ::poll(&wait, 1, 100) == 0) {
      }
    }
  } else if (status) {
    send(client, Reply{.status = status, .body = "{}"});
  }
  // What is still on its way is read for a moment, or the refusal would be lost with a reset connection.
  ::shutdown(client, SHUT_WR);
  char rest[4096];
  pollfd wait{client, POLLIN, 0};
  // Ends after 50 ms of quiet or 1024 reads, at most 4 MiB, so a client that keeps sending can't
  // hold the thread for good.
  for (int i = 0;
       i < 1024 && !ending_ && ::poll(&wait, 1, 50) > 0 && ::recv(client, rest, sizeof rest, 0) > 0; ++i) {
  }
  ::close(client);
}

}  // namespace webservice
