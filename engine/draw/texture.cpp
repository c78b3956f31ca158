/*
 * Keeps the pictures, sheets and atlases that have been read, so that all who ask for one share
 * it. A background request waits under its file name while the worker reads; the result is posted
 * back, and finish() stores it, makes the texture and answers those who waited. The tables are
 * changed in that posted step, not in the worker's part. find(), loadSheet() and atlas() read at
 * once and fill the same tables.
 */
#include "engine/draw/texture.h"

#include <map>
#include <set>

#include "engine/base/log.h"
#include "engine/draw/sheet.h"
#include "engine/draw/surface.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "engine/system/worker.h"

namespace engine {
namespace {

bool endsWith(std::string_view text, std::string_view end) {
  return text.size() >= end.size() && text.substr(text.size() - end.size()) == end;
}

// "res/x.png" and "x.png" are one file.
std::string_view plain(std::string_view name) { return name.substr(0, 4) == "res/" ? name.substr(4) : name; }

// What a worker brings: the description, and the pixels where they will be drawn.
struct Loaded {
  std::shared_ptr<Sheet> sheet;
  FrameRef picture;
  Pixels pixels;
  bool whole = true;
};

FrameRef readAnyPicture(std::string_view name) {
  if (auto frame = readPicture(name)) return frame;
  const size_t dot = name.find_last_of('.');
  // "hero.jpg" is tried again as "hero.png"; a name without a dot, or one that ends in .png
  // already, has no second try.
  if (dot == name.npos || name.substr(dot) == ".png") return nullptr;
  return readPicture(std::string(name.substr(0, dot)) + ".png");
}

Loaded readAhead(const std::string& name, bool pixels) {
  Loaded loaded;
  if (endsWith(name, ".plist") || endsWith(name, ".atlas"))
    loaded.sheet = readSheet(name);
  else
    loaded.picture = readAnyPicture(name);
  const Texture* texture = loaded.sheet     ? loaded.sheet->texture.get()
                           : loaded.picture ? loaded.picture->texture.get()
                                            : nullptr;
  // Decoded here, so that the upload on the game's thread needn't read the file again.
  if (texture && pixels) loaded.pixels = readPng(files().read(texture->file()), &loaded.whole);
  return loaded;
}

}  // namespace

struct Pictures::State {
  // The keys are names as plain() gives them, without "res/"; std::less<> lets a string_view
  // search without making a string.
  std::map<std::string, FrameRef, std::less<>> files;
  std::set<std::string, std::less<>> noFiles;  // looked for in vain
  std::map<std::string, std::shared_ptr<Sheet>, std::less<>> sheets;
  std::map<std::string, FrameRef, std::less<>> frames;  // of all loaded sheets
  // Their frames stay out of the common pool, so two atlases may each have a frame of the same
  // name.
  std::map<std::string, std::shared_ptr<const Atlas>, std::less<>> atlases;

  struct Request {
    std::string name;
    Owner owner;
    Report report;
  };
  // An entry means that a load of this file is under way; finish() takes it out.
  std::map<std::string, std::vector<Request>> waiting;  // by file

  void keepSheet(const std::string& name, std::shared_ptr<Sheet> sheet) {
    if (endsWith(name, ".atlas")) {
      atlases[name] = std::move(sheet);
      return;
    }
    for (const auto& [frame, what] : sheet->frames) frames[frame] = what;
    sheets[name] = std::move(sheet);
  }

  bool has(const std::string& name) const {
    return sheets.contains(name) || files.contains(name) || atlases.contains(name);
  }

  // On the game's thread.
  void finish(const std::string& name, Loaded loaded) {
    // The file may have been read by another call while the worker was busy. Then the kept one
    // stays and the new one is dropped, so that frames already given out and later ones share a
    // texture.
    if (!has(name)) {
      const Texture* texture = nullptr;
      if (loaded.sheet) {
        texture = loaded.sheet->texture.get();
        keepSheet(name, std::move(loaded.sheet));
      } else if (loaded.picture) {
        texture = loaded.picture->texture.get();
        files[name] = std::move(loaded.picture);
      }
      if (texture && canDraw()) {
        if (!loaded.whole) logOnce("picture is damaged: " + texture->file());
        // Has to come before id(), which uploads and would read the file itself if it had no
        // pixels.
        texture->give(std::move(loaded.pixels));
        texture->id();
      }
    }
    const bool good = has(name);
    if (!good) logOnce("can't load " + name);
    // Taken out before anyone is told: a report may load the same name again, and that must begin
    // a new entry, not grow the list being walked.
    auto requests = std::move(waiting[name]);
    waiting.erase(name);
    // The owner is asked right before its own report, since an earlier report may have removed it.
    for (const auto& request : requests)
      if (request.owner.alive()) director().guarded([&] { request.report(request.name, good); });
  }
};

Pictures::Pictures() : state_(std::make_unique<State>()) {}
Pictures::~Pictures() = default;

FrameRef Pictures::frame(std::string_view name) const {
  if (!name.empty() && name.front() == '#') name.remove_prefix(1);
  const auto found = state_->frames.find(name);
  return found == state_->frames.end() ? nullptr : found->second;
}

FrameRef Pictures::find(std::string_view name) {
  if (name.empty()) return nullptr;
  if (name.front() != '#') {
    const auto file = plain(name);
    const auto kept = state_->files.find(file);
    if (kept != state_->files.end()) return kept->second;
    if (!state_->noFiles.contains(file)) {
      if (auto found = readAnyPicture(file)) return state_->files[std::string(file)] = found;
      // Remembered, so that drawing a missing picture again and again doesn't search the files
      // each time; dropUnused() allows a new try.
      state_->noFiles.emplace(file);
    }
  }
  auto found = frame(name);
  if (!found) logOnce("picture is missing: " + std::string(name));
  return found;
}

bool Pictures::loadSheet(std::string_view plist) {
  const std::string name(plain(plist));
  if (state_->sheets.contains(name)) return true;
  auto sheet = readSheet(name);
  if (!sheet) return false;
  state_->keepSheet(name, std::move(sheet));
  return true;
}

void Pictures::dropSheet(std::string_view plist) {
  const auto found = state_->sheets.find(plain(plist));
  if (found == state_->sheets.end()) return;
  state_->sheets.erase(found);
  state_->frames.clear();  // another sheet may have a frame of the same name
  for (const auto& [name, sheet] : state_->sheets)
    state_->frames.insert(sheet->frames.begin(), sheet->frames.end());
}

void Pictures::dropPicture(std::string_view file) {
  const auto found = state_->files.find(plain(file));
  if (found != state_->files.end()) state_->files.erase(found);
}

void Pictures::dropUnused() {
  // A count of 1 means that nobody but this table holds the frame, and nobody but the frame its
  // texture. Both are asked, as someone may have kept the texture alone.
  std::erase_if(state_->files, [](const auto& entry) {
    return entry.second.use_count() == 1 && entry.second->texture.use_count() == 1;
  });
  std::erase_if(state_->atlases, [](const auto& entry) { return entry.second.use_count() == 1; });
  state_->noFiles.clear();
}

std::shared_ptr<const Atlas> Pictures::atlas(std::string_view file) {
  const std::string name(plain(file));
  const auto found = state_->atlases.find(name);
  if (found != state_->atlases.end()) return found->second;
  auto sheet = readSheet(name);
  // A failed read isn't kept, so the next call tries the file again.
  if (sheet) state_->atlases[name] = sheet;
  return sheet;
}

void Pictures::load(std::string_view name, Owner owner, Report report) {
  const std::string file(plain(name));
  auto& requests = state_->waiting[file];
  requests.push_back({std::string(name), std::move(owner), std::move(report)});
  // The first request starts the work; later ones join its list and are answered by the same
  // finish().
  if (requests.size() > 1) return;  // under way already
  State* state = state_.get();
  // Posted although the file is there, so that the report comes after load() has returned. The
  // empty Loaded goes unused as long as the file is still kept by then.
  if (state->has(file)) return director().post([state, file] { state->finish(file, {}); });
  inBackground([state, file, pixels = canDraw()] {
    // Shared, so that copying the posted call doesn't copy the pixels.
    auto loaded = std::make_shared<Loaded>(readAhead(file, pixels));
    director().post([state, file, loaded] { state->finish(file, std::move(*loaded)); });
  });
}

Pictures& pictures() {
  static Pictures pictures;
  return pictures;
}

}  // namespace engine
