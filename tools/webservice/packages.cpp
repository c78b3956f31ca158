/*
 * Offers, hands out and makes zip files that bring the game's resources to a newer version. The
 * folder itself is the list: add() writes an archive there, query() looks through the names at
 * each request, and the link in its answer leads to download(). Nothing is kept in memory between
 * calls, so a package just added is found by the next query.
 */
#include "tools/webservice/packages.h"

#include <zip.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/system/cipher.h"
#include "game/core/identity.h"

namespace webservice {
namespace fs = std::filesystem;

Reply Packages::query(const std::string& body, const std::string& host) const {
  const auto asked = Value::parse(body);
  if (!asked ||
      !keys_.sign(*asked, {"platform", "version", "channel_id", "base_code_version", "package_version"}))
    return {.status = 403, .body = "{}"};
  std::string next;
  // With an error code a missing folder counts as an empty one and doesn't throw.
  std::error_code error;
  for (const auto& entry : fs::directory_iterator(folder_, error)) {
    const std::string version = entry.path().stem().string();
    // Looks for the lowest version above the installed one, so players go up step by step: with
    // 1.1, 1.2 and 1.3 in the folder, a player at 1.1 is given 1.2.
    if (entry.path().extension() == ".zip" && game::Util::isNewer(version, (*asked)["version"].text()) &&
        (next.empty() || game::Util::isNewer(next, version)))
      next = version;
  }
  // 2 says that there is nothing newer, 1 that a package follows.
  if (next.empty()) return {.body = code(2).write()};
  const std::string file = folder_ + "/" + next + ".zip";
  Value answer = code(1);
  answer.set("reinstall", 0);
  answer.set("version", next);
  answer.set("size", int64_t(fs::file_size(file, error)));
  answer.set("md5", engine::md5File(file));
  // Built from the host that the player asked, so that the download comes back by the same way.
  answer.set("durl", engine::base64("http://" + host + "/packages/" + next + ".zip"));
  return {.body = answer.write()};
}

Reply Packages::download(const std::string& name) const {
  std::ifstream file(folder_ + "/" + name, std::ios::binary);
  // Only a bare name ending in .zip is served; a slash, another ending and a file that doesn't
  // open all give the same 404.
  if (name.find('/') != name.npos || !name.ends_with(".zip") || !file) return {.status = 404, .body = "{}"};
  std::ostringstream bytes;
  bytes << file.rdbuf();
  return {.body = std::move(bytes).str(), .type = "application/zip"};
}

bool Packages::add(const std::string& version,
                   const std::vector<std::pair<std::string, std::string>>& files) {
  std::error_code error;
  fs::create_directories(folder_, error);
  // An archive of the same version is emptied and written anew.
  zip_t* zip = zip_open((folder_ + "/" + version + ".zip").c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  if (!zip) return false;
  for (const auto& [name, bytes] : files) {
    // The 0 leaves the bytes in the caller's hands. libzip reads them only in zip_close, so
    // `files` must live until then.
    zip_source_t* source = zip_source_buffer(zip, bytes.data(), bytes.size(), 0);
    // After a successful add the archive owns the source; after a failed one it must be freed
    // here.
    if (zip_file_add(zip, name.c_str(), source, ZIP_FL_ENC_UTF_8) < 0) zip_source_free(source);
  }
  // The file is written here. If that fails the archive is still open, and zip_discard lets it go.
  if (zip_close(zip) == 0) return true;
  zip_discard(zip);
  return false;
}

}  // namespace webservice
