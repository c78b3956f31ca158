// What steps made, kept by the hash of all that decided it. Several builds may share the folder: a file
// appears whole or not at all.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "tools/content/fault.h"

namespace content {

struct Named {
  std::string kind, name;
  Place from;  // of a use
};

struct Product {
  struct File {
    std::string name, hash;
    bool built;  // goes to res/; otherwise only for other steps
    size_t size, offset;
  };
  std::string key;
  std::vector<File> files;
  std::vector<Named> defines, uses;

  std::string digest() const;  // the same for the same files
};

class Store {
 public:
  explicit Store(std::string folder);
  std::optional<Product> find(const std::string& key) const;
  // The files' contents lie one after the other in `bytes`.
  void put(const Product& product, const std::string& bytes) const;
  std::string read(const Product& product, const Product::File& file) const;
  // Once a day, drops what no build has wanted for two weeks.
  void tidy() const;

 private:
  std::string path(const std::string& key) const;
  std::string folder_;
};

// For small files of any kind.
std::optional<std::string> readFile(const std::string& path);
void writeFile(const std::string& path,
               std::string_view bytes);  // whole or not at all; a Fault when it can't

}  // namespace content
