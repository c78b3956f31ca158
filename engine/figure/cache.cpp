// Skeletons are read once for all figures of a kind.
#include <map>

#include "engine/base/log.h"
#include "engine/figure/figure.h"
#include "engine/figure/skeleton.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "engine/system/worker.h"

namespace engine {
namespace {

std::map<std::string, SkeletonRef, std::less<>>& cache() {
  static std::map<std::string, SkeletonRef, std::less<>> skeletons;
  return skeletons;
}

SkeletonRef readSkeleton(const std::string& file) {
  const auto text = files().tryRead(file);
  if (!text) {
    logOnce("no skeleton " + file);
    return nullptr;
  }
  return SkeletonData::read(*text, file);
}

}  // namespace

SkeletonRef skeleton(std::string_view file) {
  if (const auto it = cache().find(file); it != cache().end()) return it->second;
  if (file.empty()) return nullptr;
  const std::string name(file);
  SkeletonRef data = readSkeleton(name);
  if (data) cache()[name] = data;
  return data;
}

void loadSkeleton(std::string_view file, std::vector<std::string> atlases, Owner owner,
                  std::function<void(const std::string&, bool)> report) {
  const auto finish = [name = std::string(file), atlases = std::move(atlases), owner = std::move(owner),
                       report = std::move(report)](const SkeletonRef& data) {
    if (data) cache().emplace(name, data);
    for (const std::string& atlas : atlases) {
      if (!atlas.empty()) pictures().atlas(atlas);
    }
    if (report && owner.alive()) report(name, data != nullptr);
  };
  if (const auto it = cache().find(file); it != cache().end()) {
    director().post([finish, data = it->second] { finish(data); });
    return;
  }
  inBackground([finish, name = std::string(file)] {
    director().post([finish, data = readSkeleton(name)] { finish(data); });
  });
}

void dropSkeleton(std::string_view file) {
  if (const auto it = cache().find(file); it != cache().end()) cache().erase(it);
}

void dropSkeletons() { cache().clear(); }

}  // namespace engine
