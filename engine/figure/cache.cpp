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

// Also runs on the worker, so it must keep away from cache(), which has no lock.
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
  // A failure isn't kept; the next call reads the file again.
  if (data) cache()[name] = data;
  return data;
}

void loadSkeleton(std::string_view file, std::vector<std::string> atlases, Owner owner,
                  std::function<void(const std::string&, bool)> report) {
  // Must happen before the count below is taken: an empty name stands for a place without an
  // atlas, and nothing is loaded for it.
  std::erase(atlases, std::string());
  // The skeleton first, then its atlases; whoever is the last one reports.
  struct Loading {
    std::string name;
    Owner owner;
    std::function<void(const std::string&, bool)> report;
    size_t left;
    bool good;
  };
  // One part for the skeleton and one for each atlas: with two atlases, left starts at 3.
  const auto loading = std::make_shared<Loading>(
      Loading{std::string(file), std::move(owner), std::move(report), atlases.size() + 1, true});
  const auto one = [loading](bool good) {
    loading->good = loading->good && good;
    // The countdown stands first in the condition, so that it happens for each part, good or not.
    // If one of 3 fails, the third to arrive still reports, with good false.
    if (--loading->left == 0 && loading->report && loading->owner.alive())
      loading->report(loading->name, loading->good);
  };
  const auto finish = [one, loading](const SkeletonRef& data) {
    // emplace() leaves an entry that skeleton() made in the meantime, so figures go on sharing
    // that one.
    if (data) cache().emplace(loading->name, data);
    one(data != nullptr);
  };
  if (const auto it = cache().find(file); it != cache().end()) {
    // The call holds the data itself, so a dropSkeleton() before it runs doesn't turn this into a
    // failure.
    director().post([finish, data = it->second] { finish(data); });
  } else {
    inBackground([finish, name = loading->name] {
      director().post([finish, data = readSkeleton(name)] { finish(data); });
    });
  }
  for (const std::string& atlas : atlases) {
    pictures().load(atlas, kForever, [one](const std::string&, bool good) { one(good); });
  }
}

void dropSkeleton(std::string_view file) {
  if (const auto it = cache().find(file); it != cache().end()) cache().erase(it);
}

void dropSkeletons() { cache().clear(); }

}  // namespace engine
