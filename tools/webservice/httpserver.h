// A small HTTP server on the loop-back address. One thread a connection, one request a connection; whoever is
// slow, sends rubbish or too much loses his connection and nobody else's.
#pragma once
#include <atomic>
#include <functional>
#include <map>
#include <string>
#include <thread>

namespace webservice {

struct Request {
  std::string method, path;
  std::map<std::string, std::string> headers;  // names in lower case
  std::string body;
};

struct Reply {
  int status = 200;
  std::string body, type = "application/json;charset=utf-8";
  // What a bad line does to it.
  enum class Sent { Whole, Half, Never } sent = Sent::Whole;
};

struct HttpLimits {
  size_t head = 16 << 10, body = 4 << 20;
  double seconds = 10;  // for the whole request to arrive
  int connections = 128;
};

class HttpServer {
 public:
  using Handler = std::function<Reply(const Request&)>;
  HttpServer(int port, Handler handler, HttpLimits limits = {});  // port 0: any free one
  ~HttpServer();                                                  // waits for the answers under way
  int port() const { return port_; }                              // 0 when it could not be had

 private:
  void accept();
  void serve(int client);

  Handler handler_;
  HttpLimits limits_;
  int socket_ = -1, port_ = 0;
  std::atomic<int> open_ = 0;
  std::atomic<bool> ending_ = false;
  std::thread thread_;
};

}  // namespace webservice
