/*
 * Unpacks a zip archive with libzip on a worker thread and reports back through the director. The
 * whole archive is first looked through for names, links and sizes, and the first thing amiss
 * refuses it. After that each file is read into memory, checked and written through files(), which
 * makes the folders on the way. A failure during this second pass leaves the files already written
 * where they are.
 */
#include "engine/system/archive.h"

#include <sys/stat.h>
#include <zip.h>

#include <memory>
#include <string_view>

#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "engine/system/worker.h"

namespace engine {
namespace {

constexpr zip_int64_t kMostEntries = 100000;

struct Close {
  void operator()(zip_t* z) const { zip_discard(z); }
  void operator()(zip_file_t* f) const { zip_fclose(f); }
};
using Zip = std::unique_ptr<zip_t, Close>;
using Entry = std::unique_ptr<zip_file_t, Close>;

// Only names that stay below the folder, on any system that may have packed them.
bool isSafe(std::string_view name) {
  if (name.empty() || name.front() == '/' || name.find_first_of("\\:") != name.npos) return false;
  for (size_t from = 0; from <= name.size();) {
    // "a/../b" is cut into steps and refused at the second, ".."; "a..b" is one step and passes.
    const size_t to = std::min(name.find('/', from), name.size());
    if (name.substr(from, to - from) == "..") return false;
    from = to + 1;
  }
  return true;
}

bool isPlain(zip_t* zip, zip_uint64_t i) {
  zip_uint8_t system = 0;
  zip_uint32_t attributes = 0;
  if (zip_file_get_external_attributes(zip, i, 0, &system, &attributes) != 0) return false;
  // Packed on Unix, the upper 16 bits are the file mode: 0xA1FF0000 gives 0xA1FF, of kind 0xA000,
  // a symbolic link. A kind of 0 means that none was noted.
  const mode_t kind = (attributes >> 16) & S_IFMT;
  return system != ZIP_OPSYS_UNIX || kind == 0 || kind == S_IFREG || kind == S_IFDIR;
}

// Everything is looked at before anything is written. Gives what is wrong, or nothing.
std::string refuse(zip_t* zip, zip_int64_t count, uint64_t most) {
  if (count > kMostEntries) return "too many files";
  uint64_t all = 0;
  for (zip_uint64_t i = 0; i < zip_uint64_t(count); ++i) {
    zip_stat_t stat{};
    if (zip_stat_index(zip, i, 0, &stat) != 0 || !(stat.valid & ZIP_STAT_NAME) ||
        !(stat.valid & ZIP_STAT_SIZE)) {
      return "a broken entry";
    }
    if (!isSafe(stat.name)) return "a name that leaves the folder";
    if (!isPlain(zip, i)) return "a link";
    // With a cap of 100, sizes of 60 and 50 stop at 110. Each size is tested by itself first, so
    // that one huge size can't wrap the sum round.
    if (stat.size > most || (all += stat.size) > most) return "too big";
  }
  return {};
}

std::string unpackNow(const std::string& archive, const std::string& folder, uint64_t most,
                      const std::function<void(int, int)>& progress) {
  int code = 0;
  const Zip zip(zip_open((files().writable() + "/" + archive).c_str(), ZIP_RDONLY | ZIP_CHECKCONS, &code));
  if (!zip) return "no archive, or a broken one";
  const zip_int64_t count = zip_get_num_entries(zip.get(), 0);
  if (std::string why = refuse(zip.get(), count, most); !why.empty()) return why;
  for (zip_uint64_t i = 0; i < zip_uint64_t(count); ++i) {
    zip_stat_t stat{};
    zip_stat_index(zip.get(), i, 0, &stat);
    const std::string name = stat.name;
    // A folder's entry writes nothing. back() needs a name that isn't empty, which isSafe() has
    // seen to.
    if (name.back() != '/') {
      const Entry entry(zip_fopen_index(zip.get(), i, 0));
      std::string bytes(stat.size, '\0');
      char rest;
      // The read past the end must give 0: 1 would mean more bytes than stated, -1 a wrong check
      // sum.
      if (!entry || zip_fread(entry.get(), bytes.data(), bytes.size()) != zip_int64_t(bytes.size()) ||
          zip_fread(entry.get(), &rest, 1) != 0) {  // the check sum is compared at the end
        return "a broken entry";
      }
      if (!files().write(folder + "/" + name, bytes)) return "can't write " + name;
    }
    progress(int(i) + 1, int(count));
  }
  return {};
}

}  // namespace

void unpack(std::string archive, std::string folder, Owner owner, UnpackEvents events, uint64_t most) {
  const auto to = std::make_shared<const UnpackEvents>(std::move(events));
  const auto tell = [owner, to](auto f) {
    // The owner is asked when the event runs, not when it is posted, since it may have gone in
    // between.
    director().post([owner, to, f] {
      if (owner.alive()) f(*to);
    });
  };
  inBackground([=, archive = std::move(archive), folder = std::move(folder)] {
    tell([](const UnpackEvents& e) {
      if (e.begin) e.begin();
    });
    const std::string why = unpackNow(archive, folder, most, [&](int done, int all) {
      tell([done, all](const UnpackEvents& e) {
        if (e.progress) e.progress(done, all);
      });
    });
    tell([why](const UnpackEvents& e) {
      if (why.empty()) {
        if (e.end) e.end();
      } else if (e.failure) {
        e.failure(why);
      }
    });
  });
}

}  // namespace engine
