// The whole service: the operations below /interface, the packages, and what a play does to it.
//
// A play can ask for bad weather: "delay 5", "silent", "refuse", "cut", "rubbish", "status 500", each with a
// part of the path that it is meant for if it isn't meant for all, and "good" to end it; "cut 1" happens
// once. It also brings its own time.
#pragma once
#include <memory>
#include <mutex>
#include <string>

#include "tools/webservice/httpserver.h"
#include "tools/webservice/operations.h"
#include "tools/webservice/packages.h"

namespace webservice {

class Service {
 public:
  struct Settings {
    std::string folder;
    Keys keys;
    int port = 0;
    bool forPlay = false;
  };
  explicit Service(const Settings& settings);
  std::string address() const;  // empty when no port could be had

  std::string command(const std::string& line, double now);  // gives what was wrong with it
  std::vector<Operations::Step> funnel() { return operations_.funnel(); }
  Packages packages;

 private:
  struct Weather {
    std::string kind, path;
    double amount = 0;
  };
  Reply answer(const Request& request);

  const bool forPlay_;
  Operations operations_;
  std::mutex mutex_;
  Weather weather_;
  std::unique_ptr<HttpServer> server_;  // last: ends before what it uses
};

}  // namespace webservice
