// What the current screen has loaded, and loading ahead for the next one. A load that evicts releases
// whatever the last screen asked for and this one does not. Every entry of a list reports exactly once,
// failures and unknown kinds included, always after the request has returned.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/owner.h"
#include "engine/scene/action.h"

namespace game {

struct SkeletonFiles {
  std::string json;
  std::string body, clothes, weapon;  // atlases; any may be absent
  std::vector<std::string> atlases() const;
  friend bool operator==(const SkeletonFiles&, const SkeletonFiles&) = default;
};

namespace ResourceMgr {

using Loaded = std::function<void(const std::string& name, bool good)>;

void loadFramesAsync(const std::vector<std::string>& plists, engine::Owner owner, Loaded each,
                     bool evict = false);
void loadSpineAsync(const std::vector<SkeletonFiles>& skeletons, engine::Owner owner, Loaded each,
                    bool evict = false);
void loadTextureAsync(const std::vector<std::string>& pictures, engine::Owner owner, Loaded each);
void loadTextFileAsync(std::string path, engine::Owner owner,
                       std::function<void(const std::string& path, const std::string& text)> done);

// By ending: pictures, sheets, sounds. `progress` counts every entry; `end` comes once, after the last.
void addCache(std::vector<std::string> files, engine::Owner owner, std::function<void()> end,
              std::function<void(int done, int all)> progress = nullptr);
void removeCache(const std::vector<std::string>& files);

bool isCacheSpine(std::string_view json);
void clearAllSpineCache();
void removeUnuseClothes(std::string_view json);

// Frames "name01.png" … or by a pattern such as "ice_%03d.png".
engine::Action getAnimate(std::string_view name, int first, int count, double delay);
engine::Action getAnimateFormat(std::string_view pattern, int first, int count, double delay);

}  // namespace ResourceMgr

}  // namespace game
