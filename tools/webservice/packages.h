// Updates of the game's resources: zip files named by the version that they bring, in a folder of the
// service.
#pragma once
#include <string>
#include <utility>
#include <vector>

#include "tools/webservice/operations.h"

namespace webservice {

class Packages {
 public:
  Packages(std::string folder, Keys keys) : folder_(std::move(folder)), keys_(std::move(keys)) {}

  // The next version above the one that is installed. `host` is where this service was reached.
  Reply query(const std::string& body, const std::string& host) const;
  Reply download(const std::string& name) const;

  bool add(const std::string& version,
           const std::vector<std::pair<std::string, std::string>>& files);  // name, bytes

 private:
  std::string folder_;
  Keys keys_;
};

}  // namespace webservice
