/*
 * Reads packaged files through an ordered list of folders and writes below one other folder.
 * fullPath() turns a name into a path, where the first folder that has the file wins. The writable
 * folder isn't asked there unless it is on the search path too; readWritable() goes to it
 * directly. Names to be written, removed or kept pass staysInside() first. FileLock puts its file
 * in the writable folder, so setWritable() must come before a lock is taken.
 */
#include "engine/system/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/base/log.h"

namespace engine {
namespace fs = std::filesystem;
namespace {

std::optional<std::string> readWhole(const fs::path& path) {
  std::error_code error;
  // A stream may open a folder too, so the kind is asked first.
  if (!fs::is_regular_file(path, error)) return std::nullopt;
  std::ifstream in(path, std::ios::binary | std::ios::ate);
  if (!in) return std::nullopt;
  std::string bytes(size_t(in.tellg()), '\0');  // its own size: another file may take its name meanwhile
  in.seekg(0).read(bytes.data(), std::streamsize(bytes.size()));
  bytes.resize(size_t(in.gcount()));
  return bytes;
}

bool staysInside(std::string_view name) {
  if (name.empty() || name.front() == '/' || name.find('\0') != name.npos) return false;
  // Compared step by step, so that "a..b" passes and "a/../b" doesn't.
  for (const auto& step : fs::path(name))
    if (step == "..") return false;
  return true;
}

std::string_view withoutRes(std::string_view name) {
  return name.substr(0, 4) == "res/" ? name.substr(4) : name;
}

bool writeAndFlush(const fs::path& path, std::string_view bytes) {
  const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
  if (file < 0) return false;
  bool good = true;
  while (good && !bytes.empty()) {
    const ssize_t done = ::write(file, bytes.data(), bytes.size());
    good = done > 0;
    if (good) bytes.remove_prefix(size_t(done));
  }
  // Flushed before the rename in Files::write(): otherwise a power cut could leave the new name on
  // a file without its bytes.
  good = good && ::fsync(file) == 0;
  return ::close(file) == 0 && good;
}

}  // namespace

void Files::setSearchPath(std::vector<std::string> folders) { search_ = std::move(folders); }

void Files::searchFirst(std::string folder) {
  // Taken out first, so that a folder asked for again moves to the front instead of standing
  // twice.
  std::erase(search_, folder);
  search_.insert(search_.begin(), std::move(folder));
}

void Files::setWritable(std::string folder) {
  std::error_code error;
  fs::create_directories(folder, error);
  writable_ = std::move(folder);
}

std::string Files::fullPath(std::string_view name) const {
  if (name.empty()) return {};
  std::error_code error;
  if (name.front() == '/') return fs::is_regular_file(name, error) ? std::string(name) : std::string();
  for (const auto& folder : search_) {
    fs::path path = fs::path(folder) / withoutRes(name);
    if (fs::is_regular_file(path, error)) return path.string();
  }
  return {};
}

std::optional<std::string> Files::tryRead(std::string_view name) const {
  const std::string path = fullPath(name);
  return path.empty() ? std::nullopt : readWhole(path);
}

std::string Files::read(std::string_view name) const { return tryRead(name).value_or(std::string()); }

std::string Files::readOriginal(std::string_view name) const {
  // Folders added by searchFirst() go in front, so the last one is taken.
  return search_.empty() ? std::string() : readWhole(fs::path(search_.back()) / name).value_or(std::string());
}

bool Files::exists(std::string_view name) const { return !fullPath(name).empty(); }

bool Files::write(std::string_view name, std::string_view bytes) {
  if (writable_.empty() || !staysInside(name)) {
    logError("refused to write " + std::string(name));
    return false;
  }
  const fs::path path = fs::path(writable_) / name;
  fs::path part = path;
  // "save" becomes "save.part1234" in process 1234. It lies in the same folder, since a rename
  // can't cross file systems.
  part += ".part" + std::to_string(::getpid());  // another game may write the same file
  std::error_code error;
  fs::create_directories(path.parent_path(), error);
  if (!writeAndFlush(part, bytes)) {
    logError("could not write " + std::string(name));
    fs::remove(part, error);
    return false;
  }
  fs::rename(part, path, error);
  if (error) logError("could not replace " + std::string(name) + ": " + error.message());
  return !error;
}

bool Files::remove(std::string_view name) {
  if (writable_.empty() || !staysInside(name)) return false;
  std::error_code error;
  return fs::remove_all(fs::path(writable_) / name, error) > 0 && !error;
}

bool Files::keep(std::string_view name, std::string_view as) {
  if (writable_.empty() || !staysInside(name) || !staysInside(as)) return false;
  const fs::path from = fs::path(writable_) / name, to = fs::path(writable_) / as;
  std::error_code error;
  // A hard link isn't made over a name that is there.
  fs::remove(to, error);
  // write() puts a new file in the place of the old one and never changes its bytes, so the linked
  // name keeps the old content.
  fs::create_hard_link(from, to, error);
  if (error) fs::copy_file(from, to, error);
  return !error;
}

std::string Files::readWritable(std::string_view name) const {
  if (writable_.empty() || !staysInside(name)) return {};
  return readWhole(fs::path(writable_) / name).value_or(std::string());
}

std::vector<std::string> Files::list(std::string_view folder) const {
  std::vector<std::string> names;
  std::vector<std::string> roots = search_;
  roots.push_back(writable_);
  for (const auto& root : roots) {
    if (root.empty()) continue;
    std::error_code error;
    for (const auto& entry : fs::directory_iterator(fs::path(root) / withoutRes(folder), error))
      names.push_back(entry.path().filename().string());
  }
  std::sort(names.begin(), names.end());
  // unique() drops equal neighbours alone, hence the sort before it: a name found under two roots
  // is listed once.
  names.erase(std::unique(names.begin(), names.end()), names.end());
  return names;
}

Files& files() {
  static Files files;
  return files;
}

FileLock::FileLock(std::string_view name) {
  if (files().writable().empty()) return;
  const std::string path = files().writable() + "/" + std::string(name) + ".lock";
  // O_CLOEXEC keeps the lock from passing to a program started meanwhile, which could hold it on
  // after this object is gone.
  file_ = ::open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
  if (file_ >= 0) ::flock(file_, LOCK_EX);
}

// Closing gives up the lock. The file stays: were it removed, one game could lock the old file
// while another locks a new one of the same name.
FileLock::~FileLock() {
  if (file_ >= 0) ::close(file_);
}

}  // namespace engine
