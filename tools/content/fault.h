// A fault in the content, with the place where a person can mend it.
#pragma once
#include <stdexcept>
#include <string>

namespace content {

struct Place {
  std::string file;  // below the source folder
  std::string path;  // keys and numbers down to the value in a JSON file, "nodes/3/picture"; may be empty
  int line = 0;      // where the path is of no use
};

class Fault : public std::runtime_error {
 public:
  Fault(Place at, const std::string& what) : std::runtime_error(what), place(std::move(at)) {}
  Place place;
};

}  // namespace content
