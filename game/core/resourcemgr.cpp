/*
 * Loads pictures, sheets, skeletons, texts and sounds for a screen and releases those of the last
 * one. The load functions for sheets, textures and skeletons note the wanted names in one registry
 * shared by the whole run; when a load evicts, mark() compares the new list with it and drops the
 * difference before anything new is requested. addCache() works by file ending and leaves the
 * registry alone, so what it brings in is not dropped by name on a later eviction; removeCache()
 * is its counterpart.
 */
#include "game/core/resourcemgr.h"

#include <map>
#include <memory>
#include <set>

#include "engine/draw/texture.h"
#include "engine/figure/figure.h"
#include "engine/scene/director.h"
#include "engine/sound/audio.h"
#include "engine/system/files.h"

namespace game {
namespace {

struct Registry {
  std::set<std::string, std::less<>> sheets, textures, skeletons;
};

Registry& registry() {
  static Registry registry;
  return registry;
}

// Notes what the new list asks for; what it does not is released when the load evicts.
template <class Release>
void mark(std::set<std::string, std::less<>>& known, const std::set<std::string, std::less<>>& wanted,
          bool evict, Release release) {
  // With {a, b} known and {b, c} wanted, a is released and {b, c} becomes the new list; b is not
  // dropped and loaded again.
  if (evict) {
    for (const auto& name : known)
      if (!wanted.contains(name)) release(name);
    known = wanted;
  } else {
    // Names pile up over several loads, so that the next evicting one can release them all.
    known.insert(wanted.begin(), wanted.end());
  }
}

std::string endingOf(std::string_view path) {
  const size_t dot = path.rfind('.');
  return dot == std::string_view::npos ? std::string() : std::string(path.substr(dot + 1));
}

}  // namespace

std::vector<std::string> SkeletonFiles::atlases() const {
  // Empty places stay, so that clothes and weapon can be exchanged by their number later on.
  if (weapon.empty() && clothes.empty()) return {body};
  // With a weapon but no clothes this gives {body, "", weapon}: the weapon keeps place 2.
  return weapon.empty() ? std::vector{body, clothes} : std::vector{body, clothes, weapon};
}

void ResourceMgr::loadFramesAsync(const std::vector<std::string>& plists, engine::Owner owner, Loaded each,
                                  bool evict) {
  mark(registry().sheets, {plists.begin(), plists.end()}, evict,
       [](const std::string& name) { engine::pictures().dropSheet(name); });
  if (evict) engine::pictures().dropUnused();
  for (const auto& name : plists) engine::pictures().load(name, owner, each);
}

void ResourceMgr::loadSpineAsync(const std::vector<SkeletonFiles>& skeletons, engine::Owner owner,
                                 Loaded each, bool evict) {
  std::set<std::string, std::less<>> names;
  for (const auto& s : skeletons) names.insert(s.json);
  mark(registry().skeletons, names, evict, [](const std::string& name) { engine::dropSkeleton(name); });
  // Comes after the drops, because a picture can become unused only when the skeleton that held it
  // is gone.
  if (evict) engine::pictures().dropUnused();
  for (const auto& s : skeletons) engine::loadSkeleton(s.json, s.atlases(), owner, each);
}

void ResourceMgr::loadTextureAsync(const std::vector<std::string>& pictures, engine::Owner owner,
                                   Loaded each) {
  mark(registry().textures, {pictures.begin(), pictures.end()}, true, [](const std::string&) {});
  for (const auto& name : pictures) engine::pictures().load(name, owner, each);
}

void ResourceMgr::loadTextFileAsync(std::string path, engine::Owner owner,
                                    std::function<void(const std::string&, const std::string&)> done) {
  engine::director().post(engine::guarded(
      owner, [path = std::move(path), done = std::move(done)] { done(path, engine::files().read(path)); }));
}

void ResourceMgr::addCache(std::vector<std::string> files, engine::Owner owner, std::function<void()> end,
                           std::function<void(int, int)> progress) {
  const int all = int(files.size());
  // The loop below never runs for an empty list, so the end is posted here, and still comes after
  // the return.
  if (all == 0 && end) engine::director().post(engine::guarded(owner, end));
  // Shared, because the callback is copied for every file and the copies must count together.
  // Three files report 1, 2 and 3 of 3, and the third brings the end; failures count too.
  const auto done = std::make_shared<int>(0);
  const Loaded one = [=](const std::string&, bool) {
    ++*done;
    if (progress) progress(*done, all);
    if (*done == all && end) end();
  };
  for (const auto& file : files) {
    const std::string ending = endingOf(file);
    if (ending == "png" || ending == "jpg" || ending == "plist") {
      engine::pictures().load(file, owner, one);
      continue;
    }
    // Posted rather than called, so that no report comes before addCache() has returned. An ending
    // that isn't known loads nothing but is counted, or the end would never come.
    engine::director().post(engine::guarded(owner, [=] {
      if (ending == "mp3" || ending == "ogg") engine::audio().preload(file);
      one(file, true);
    }));
  }
}

void ResourceMgr::removeCache(const std::vector<std::string>& files) {
  for (const auto& file : files) {
    const std::string ending = endingOf(file);
    if (ending == "plist") engine::pictures().dropSheet(file);
    if (ending == "png" || ending == "jpg") engine::pictures().dropPicture(file);
    if (ending == "mp3") engine::audio().release(file);
  }
}

// True from the moment a load has asked for the skeleton, not only once it has arrived.
bool ResourceMgr::isCacheSpine(std::string_view json) { return registry().skeletons.contains(json); }

void ResourceMgr::clearAllSpineCache() {
  registry().skeletons.clear();
  engine::dropSkeletons();
  engine::pictures().dropUnused();
}

// Drops the whole skeleton of that name, whatever clothes it wears, and forgets it, so that
// isCacheSpine() no longer reports it.
void ResourceMgr::removeUnuseClothes(std::string_view json) {
  if (const auto it = registry().skeletons.find(json); it != registry().skeletons.end())
    registry().skeletons.erase(it);
  engine::dropSkeleton(json);
  engine::pictures().dropUnused();
}

// The name becomes the front of a pattern: "run" gives "run%02d.png", with numbers padded to two
// digits.
engine::Action ResourceMgr::getAnimate(std::string_view name, int first, int count, double delay) {
  return engine::animate(engine::Frames::numbered(std::string(name) + "%02d.png", first, count, delay));
}

engine::Action ResourceMgr::getAnimateFormat(std::string_view pattern, int first, int count, double delay) {
  return engine::animate(engine::Frames::numbered(std::string(pattern), first, count, delay));
}

}  // namespace game
