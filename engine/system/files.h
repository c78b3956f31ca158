// Packaged files are read-only and found by search path; what the game writes lies in one folder of the user.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Files {
 public:
  // Folders are asked in order; "res/x.png" and "x.png" name the same file.
  void setSearchPath(std::vector<std::string> folders);
  void searchFirst(std::string folder);  // before all others, once
  void setWritable(std::string folder);  // made when missing
  const std::string& writable() const { return writable_; }

  std::string read(std::string_view name) const;  // missing: empty
  std::optional<std::string> tryRead(std::string_view name) const;
  std::string readOriginal(std::string_view name) const;  // as it came with the game, whatever lies before it
  bool exists(std::string_view name) const;
  std::string fullPath(std::string_view name) const;  // empty when missing

  // Only below the writable folder; names with ".." or a leading "/" are refused. The whole file or nothing
  // of it: written beside the target, flushed to the disk, then renamed over it.
  bool write(std::string_view name, std::string_view bytes);
  bool remove(std::string_view name);  // a file or a whole folder
  // Keeps what is written there under a second name, whatever is written next. Copies nothing where the disk
  // can name one file twice.
  bool keep(std::string_view name, std::string_view as);
  std::string readWritable(std::string_view name) const;
  std::vector<std::string> list(
      std::string_view folder) const;  // names in a packaged or written folder, sorted

 private:
  std::vector<std::string> search_;
  std::string writable_;
};

Files& files();

// While it lives, other games that ask for the same name wait: a file is read, changed and written by one
// alone. A game that dies lets go. Asked for twice in one game, it waits for itself.
class FileLock {
 public:
  explicit FileLock(std::string_view name);
  ~FileLock();
  FileLock(const FileLock&) = delete;
  FileLock& operator=(const FileLock&) = delete;

 private:
  int file_ = -1;
};

}  // namespace engine
