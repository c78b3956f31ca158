// An empty folder for one test, gone with it.
#pragma once
#include <filesystem>

#include "engine/base/random.h"
#include "engine/system/store.h"

struct OwnFolder : std::filesystem::path {
  OwnFolder() : path(std::filesystem::temp_directory_path() / ("test" + engine::secureHex(12))) {
    std::filesystem::create_directories(*this);
  }
  ~OwnFolder() {
    engine::store().reload();  // it may still be writing there
    std::filesystem::remove_all(*this);
  }
  OwnFolder(const OwnFolder&) = delete;
  using path::operator=;
};
