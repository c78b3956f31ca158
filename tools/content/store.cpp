/*
 * Keeps what build steps made in one cache file per key: a line of JSON that describes the files,
 * then their bytes. put writes it, find reads the JSON line back into a Product, and read fetches
 * one file's bytes. put stores offsets counted from the start of the bytes and find turns them
 * into offsets in the cache file, so read needs a Product that came from find. The time of last
 * change stands for the last use: find renews it and tidy deletes by it.
 */
#include "tools/content/store.h"

#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <filesystem>
#include <fstream>

#include "engine/base/value.h"
#include "engine/system/cipher.h"

namespace content {

using engine::Value;

std::optional<std::string> readFile(const std::string& path) {
  std::ifstream in(path, std::ios::binary | std::ios::ate);
  if (!in) return std::nullopt;
  // The stream was opened at its end, so tellg is the size; a failure gives -1, which max turns
  // into 0.
  std::string bytes(size_t(std::max<std::streamoff>(in.tellg(), 0)), '\0');
  in.seekg(0);
  in.read(bytes.data(), std::streamsize(bytes.size()));
  if (!in) return std::nullopt;
  return bytes;
}

void writeFile(const std::string& path, std::string_view bytes) {
  static std::atomic<int> number{0};
  // The process id keeps builds on one machine apart and the counter keeps threads apart, so they
  // don't write into the same half-made file.
  std::string fresh = path + "." + std::to_string(getpid()) + "." + std::to_string(number++) + ".new";
  std::error_code error;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
  {
    std::ofstream out(fresh, std::ios::binary);
    out.write(bytes.data(), std::streamsize(bytes.size()));
    out.flush();
    if (!out) throw Fault({path, ""}, std::string("can't be written: ") + std::strerror(errno));
  }
  // The stream is closed by now and the new file lies in the same folder, so on POSIX the rename
  // swaps it in as one step.
  std::filesystem::rename(fresh, path, error);
  if (error) throw Fault({path, ""}, "can't be written: " + error.message());
}

std::string Product::digest() const {
  std::string all;
  for (const File& f : files) all += f.name + "\n" + f.hash + "\n";
  return engine::md5(all);
}

Store::Store(std::string folder) : folder_(std::move(folder)) {}

std::string Store::path(const std::string& key) const {
  // Key "abcdef" becomes folder/ab/cdef. A key shorter than two characters makes substr throw.
  return folder_ + "/" + key.substr(0, 2) + "/" + key.substr(2);
}

// A line of JSON tells what is inside; the files follow.
void Store::put(const Product& product, const std::string& bytes) const {
  Value files = Value::list(), defines = Value::list(), uses = Value::list();
  for (const Product::File& f : product.files)
    files.push(Value::List{f.name, f.hash, f.built, double(f.size), double(f.offset)});
  for (const Named& n : product.defines) defines.push(Value::List{n.kind, n.name});
  for (const Named& n : product.uses)
    uses.push(Value::List{n.kind, n.name, n.from.file, n.from.path, n.from.line});
  Value head = Value::map();
  head.set("files", files);
  head.set("defines", defines);
  head.set("uses", uses);
  writeFile(path(product.key), head.write() + "\n" + bytes);
}

namespace {

// Of a file: how long ago it was last wanted.
std::chrono::hours age(const std::filesystem::path& file) {
  std::error_code error;
  const auto time = std::filesystem::last_write_time(file, error);
  // A missing file counts as endlessly old, which makes tidy run when there is no mark yet.
  if (error) return std::chrono::hours::max();
  return std::chrono::duration_cast<std::chrono::hours>(std::filesystem::file_time_type::clock::now() - time);
}

void renew(const std::filesystem::path& file) {
  std::error_code error;
  std::filesystem::last_write_time(file, std::filesystem::file_time_type::clock::now(), error);
}

}  // namespace

void Store::tidy() const {
  const std::string mark = folder_ + "/tidied";
  if (age(mark) < std::chrono::hours(24)) return;
  // Marked before the sweep, so that other builds starting meanwhile don't sweep too.
  writeFile(mark, "");
  std::error_code error;
  for (std::filesystem::recursive_directory_iterator i(folder_, error), end; !error && i != end;
       i.increment(error))
    if (i->is_regular_file() && age(i->path()) > std::chrono::hours(24 * 14)) {
      std::error_code busy;
      std::filesystem::remove(i->path(), busy);
    }
}

std::optional<Product> Store::find(const std::string& key) const {
  std::ifstream in(path(key), std::ios::binary);
  std::string line;
  if (!in || !std::getline(in, line)) return std::nullopt;
  // Renewed about once a day at most, to spare writes; the two weeks in tidy leave ample room for
  // that.
  if (age(path(key)) > std::chrono::hours(24)) renew(path(key));
  std::optional<Value> head = Value::parse(line);
  if (!head) return std::nullopt;
  Product p;
  p.key = key;
  // Behind a JSON line of 200 bytes, a stored offset of 0 becomes 201, the newline included.
  for (const Value& f : (*head)["files"].items())
    p.files.push_back({f.at(0).text(), f.at(1).text(), f.at(2).truth(), size_t(f.at(3).integer()),
                       size_t(f.at(4).integer()) + line.size() + 1});
  for (const Value& n : (*head)["defines"].items()) p.defines.push_back({n.at(0).text(), n.at(1).text(), {}});
  for (const Value& n : (*head)["uses"].items())
    p.uses.push_back(
        {n.at(0).text(), n.at(1).text(), {n.at(2).text(), n.at(3).text(), int(n.at(4).integer())}});
  return p;
}

std::string Store::read(const Product& product, const Product::File& file) const {
  std::ifstream in(path(product.key), std::ios::binary);
  in.seekg(std::streamoff(file.offset));
  std::string bytes(file.size, '\0');
  in.read(bytes.data(), std::streamsize(bytes.size()));
  if (!in) throw Fault({path(product.key), ""}, "the cache is damaged: delete this file");
  return bytes;
}

}  // namespace content
