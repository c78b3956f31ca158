/*
 * Turns a folder of sources into the files below res/ and makes again only what has changed.
 * build() leaves at once if the stamps equal those of the last sound run. Otherwise the rules plan
 * steps into the Planner, and Run works through them on several threads, taking a product from the
 * Store when its key is known there. Files whose hash or stamp differs are then written, and
 * Memory is saved for the next run. Planning has to be over before Run starts, because the threads
 * read the planner's texts and hashes without a lock.
 */
#include "tools/content/build.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <cstdio>
#include <filesystem>
#include <map>
#include <mutex>
#include <random>
#include <thread>

#include "engine/system/cipher.h"
#include "tools/content/json.h"
#include "tools/content/names.h"
#include "tools/content/store.h"

namespace content {

namespace fs = std::filesystem;

namespace {

// Two builds of one folder take turns.
class Lock {
 public:
  // Waits here until another holder of the lock is done.
  explicit Lock(const std::string& path) : file_(open(path.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644)) {
    if (file_ >= 0) flock(file_, LOCK_EX);
  }
  // Closing the file gives the lock back.
  ~Lock() {
    if (file_ >= 0) close(file_);
  }
  // A copy would close the same file twice.
  Lock(const Lock&) = delete;
  Lock& operator=(const Lock&) = delete;

 private:
  int file_;
};

// Size and time of a file: enough to see that nobody touched it.
std::string stampOf(const std::string& path) {
  struct stat s;
  // A text that no real stamp equals, so a lost output is noticed like a changed one.
  if (stat(path.c_str(), &s) != 0) return "gone";
  return std::to_string(s.st_size) + " " + std::to_string(s.st_mtim.tv_sec) + "." +
         std::to_string(s.st_mtim.tv_nsec);
}

// Names are relative to the folder, with forward slashes. They must be sorted, since Planner::list
// and exists search by halves.
std::vector<std::string> filesBelow(const std::string& folder) {
  std::vector<std::string> files;
  std::error_code error;
  for (fs::recursive_directory_iterator i(folder, error), end; !error && i != end; i.increment(error))
    if (i->is_regular_file()) files.push_back(i->path().lexically_relative(folder).generic_string());
  std::sort(files.begin(), files.end());
  return files;
}

std::string randomText(size_t length) {
  // The closing zero byte is not a letter, hence the -1 below: 62 are left to draw from.
  static const char letters[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";
  std::random_device device;
  std::string text;
  while (text.size() < length) text += letters[device() % (sizeof letters - 1)];
  return text;
}

// What game, builder and local web service share. Its keys are made once for each build folder, but for the
// one that seals what players keep: they take their records from build to build.
Value readSettings(const std::string& path) {
  // A missing or unreadable file counts as an empty map, and all keys are then made.
  const Value stored = Value::parse(readFile(path).value_or("")).value_or(Value::map());
  Value settings = stored;
  for (const char* key : {"tableKey", "apiKey", "apiSecret"})
    if (!settings.has(key)) settings.set(key, randomText(20));
  if (!settings.has("recordKey")) settings.set("recordKey", "qinglan1");
  // Written only after a change, so that a build with nothing to do leaves the file alone.
  if (settings != stored) writeFile(path, settings.write(true) + "\n");
  return settings;
}

// Gathers the steps and the text of their sources. Each source is kept once read, so that plan,
// key and work see the same bytes even if somebody saves the file meanwhile.
class Planner : public Plan {
 public:
  struct Node {
    Step step;
    const Rule* rule;
    Product product;
    // The steps that need this one: `needs` turned round, so that a finished step finds whom to
    // release.
    std::vector<int> followers;
    // Needs that aren't finished yet; at 0 the step can run.
    int waiting = 0;
    // Also set when one of its needs failed.
    bool failed = false;
  };

  Planner(std::string folder, std::vector<std::string> files, Value settings)
      : folder_(std::move(folder)), files_(std::move(files)), settings_(std::move(settings)) {}

  std::vector<std::string> list(const std::string& folder, std::string_view ending) const override {
    std::vector<std::string> found;
    // The slash keeps "tables2/a.json" out when "tables" is asked for. Files in deeper folders are
    // found as well.
    std::string start = folder + "/";
    for (auto i = std::lower_bound(files_.begin(), files_.end(), start);
         i != files_.end() && i->starts_with(start); ++i)
      if (i->ends_with(ending)) found.push_back(*i);
    return found;
  }
  bool exists(const std::string& file) const override {
    return std::binary_search(files_.begin(), files_.end(), file);
  }
  const std::string& source(const std::string& file) override {
    auto [at, fresh] = texts_.try_emplace(file);
    if (fresh) {
      std::optional<std::string> text = readFile(folder_ + "/" + file);
      if (!text) throw Fault({file, ""}, "is missing");
      at->second = std::move(*text);
    }
    return at->second;
  }
  const Value& settings() const override { return settings_; }
  int add(Step step) override {
    // Loads the sources now, on the one planning thread, because text() later only looks them up.
    for (const std::string& file : step.sources) source(file);
    int number = int(nodes.size());
    // A step can only need steps added before it, so no circle can arise and every step gets its
    // turn.
    for (int need : step.needs) nodes[size_t(need)].followers.push_back(number);
    int waiting = int(step.needs.size());
    nodes.push_back({std::move(step), rule, {}, {}, waiting});
    return number;
  }

  const std::string& hash(const std::string& file) {
    std::string& h = hashes_[file];
    // An empty text means not yet computed; an md5 never is empty.
    if (h.empty()) h = engine::md5(source(file));
    return h;
  }
  const std::string& text(const std::string& file) const { return texts_.at(file); }

  // The rule that is planning now. build() sets it before each plan, and add() notes it in every
  // step.
  const Rule* rule = nullptr;
  std::vector<Node> nodes;

 private:
  std::string folder_;
  std::vector<std::string> files_;
  Value settings_;
  std::map<std::string, std::string> texts_, hashes_;
};

// What a step's make() gets to see. Its results gather here until Run::run stores them.
class Worker : public Work {
 public:
  Worker(const Planner& planner, const Store& store, const Step& step)
      : planner_(planner), store_(store), step_(step) {}

  const std::string& source(const std::string& file) const override {
    // An undeclared source isn't part of the step's key, so a change in it would go unnoticed.
    // Hence the fault.
    if (std::find(step_.sources.begin(), step_.sources.end(), file) == step_.sources.end())
      throw Fault({file, ""}, "is read by \"" + step_.name + "\", which doesn't declare it");
    return planner_.text(file);
  }
  std::string needed(int step, const std::string& name) const override {
    if (std::find(step_.needs.begin(), step_.needs.end(), step) == step_.needs.end()) return "";
    const Product& product = planner_.nodes[size_t(step)].product;
    for (const Product::File& file : product.files)
      if (file.name == name) return store_.read(product, file);
    return "";
  }
  // What is written ends up below res/; what is kept only serves the steps that need this one.
  void write(const std::string& file, std::string bytes) override { add(file, bytes, true); }
  void keep(const std::string& name, std::string bytes) override { add(name, bytes, false); }
  void define(const std::string& kind, const std::string& name) override {
    product.defines.push_back({kind, name, {}});
  }
  void use(const std::string& kind, const std::string& name, Place from) override {
    product.uses.push_back({kind, name, std::move(from)});
  }

  Product product;
  std::string bytes;

 private:
  void add(const std::string& name, const std::string& content, bool built) {
    // Notes where the content will begin in `bytes`, so this comes before the append: after a file
    // of 10 bytes the next begins at 10.
    product.files.push_back({name, engine::md5(content), built, content.size(), bytes.size()});
    bytes += content;
  }
  const Planner& planner_;
  const Store& store_;
  const Step& step_;
};

// Runs the steps in the order of their needs.
class Run {
 public:
  Run(Planner& planner, const Store& store, bool quiet) : planner_(planner), store_(store), quiet_(quiet) {
    for (size_t i = 0; i < planner.nodes.size(); i++) {
      // Computes all hashes on one thread. Later calls of hash() from the workers find them there
      // and change nothing.
      for (const std::string& file : planner.nodes[i].step.sources) planner.hash(file);
      if (!planner.nodes[i].waiting) ready_.push_back(i);
    }
  }

  void go() {
    // Must be set before the first thread starts, or that thread would find nothing left and
    // leave.
    left_ = planner_.nodes.size();
    std::vector<std::thread> threads;
    // The number of cores can be reported as 0, yet one thread is needed.
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++)
      threads.emplace_back([this] { work(); });
    for (std::thread& t : threads) t.join();
    if (shown_) std::fprintf(stderr, "\r\033[K");
  }

  std::vector<Fault> faults;
  int made = 0;

 private:
  // Holds the lock except while a step runs; `ready_`, `left_` and the counts in the nodes are
  // touched only under it.
  void work() {
    std::unique_lock lock(mutex_);
    while (left_ > 0) {
      if (ready_.empty()) {
        // Waking proves nothing, so both conditions are looked at again.
        wake_.wait(lock);
        continue;
      }
      size_t number = ready_.back();
      ready_.pop_back();
      Planner::Node& node = planner_.nodes[number];
      // A step whose need failed is passed over but still counted below; otherwise `left_` would
      // never reach 0 and the threads would wait forever.
      if (!node.failed) {
        lock.unlock();
        run(node);
        lock.lock();
      }
      left_--;
      for (int next : node.followers) {
        Planner::Node& follower = planner_.nodes[size_t(next)];
        follower.failed |= node.failed;
        if (--follower.waiting == 0) ready_.push_back(size_t(next));
      }
      // Wakes all, because several steps may have become ready, and because after the last one
      // everybody has to leave.
      wake_.notify_all();
    }
  }

  void run(Planner::Node& node) {
    // A rule with version 0 is tied to the stamp of this program, so each new builder makes its
    // steps again. With a number the products last until the number changes.
    const int version = node.rule->version;
    std::string decides =
        std::string(node.rule->name) + " " + (version ? std::to_string(version) : builder_) + "\n";
    decides += node.step.name + "\n" + node.step.settings + "\n";
    for (const std::string& file : node.step.sources) decides += file + " " + planner_.hash(file) + "\n";
    // The needs have finished by now, so their products stand still and can be read without the
    // lock.
    for (int need : node.step.needs) decides += planner_.nodes[size_t(need)].product.digest() + "\n";
    std::string key = engine::md5(decides);
    if (std::optional<Product> known = store_.find(key)) {
      node.product = std::move(*known);
      return;
    }
    show(node.step.name);
    Worker worker(planner_, store_, node.step);
    try {
      node.step.make(worker);
      worker.product.key = key;
      store_.put(worker.product, worker.bytes);
      // Read back because `worker` and its bytes end here, while followers and build() fetch the
      // content later through the store's own product.
      std::optional<Product> stored = store_.find(key);
      if (!stored) throw Fault({node.step.name, ""}, "the cache can't be read back");
      node.product = std::move(*stored);
    } catch (const Fault& fault) {
      fail(node, fault);
    } catch (const std::exception& error) {
      // Other errors know no place, so they are put down to the step's first source, or to its
      // name if it has none.
      fail(node,
           Fault({node.step.sources.empty() ? node.step.name : node.step.sources[0], ""}, error.what()));
    }
    std::lock_guard lock(mutex_);
    made++;
  }

  void fail(Planner::Node& node, const Fault& fault) {
    // Needs no lock: only this thread has the node until work() takes the lock again.
    node.failed = true;
    std::lock_guard lock(mutex_);
    faults.push_back(fault);
  }

  void show(const std::string& name) {
    std::lock_guard lock(mutex_);
    // The line overwrites itself, which makes sense only on a terminal.
    if (quiet_ || !isatty(2)) return;
    shown_ = true;
    std::fprintf(stderr, "\r\033[K%zu/%zu %s", planner_.nodes.size() - left_, planner_.nodes.size(),
                 name.c_str());
  }

  Planner& planner_;
  const Store& store_;
  const std::string builder_ = stampOf("/proc/self/exe");
  bool quiet_, shown_ = false;
  std::mutex mutex_;
  std::condition_variable wake_;
  std::vector<size_t> ready_;
  size_t left_ = 0;
};

std::string describe(const Fault& fault, const std::string& folder) {
  const Place& at = fault.place;
  int line = at.line;
  // Only a path is known, so the file is read again to find its line.
  if (!line && !at.path.empty())
    if (std::optional<std::string> text = readFile(folder + "/" + at.file)) line = lineOf(*text, at.path);
  std::string where = folder + "/" + at.file + (line ? ":" + std::to_string(line) : "");
  return where + ": " + fault.what() + (at.path.empty() ? "" : " (" + at.path + ")");
}

// The last build's inputs and outputs, to see at a glance that there is nothing to do.
struct Memory {
  std::string sources;                         // one text for all source files and this program
  std::map<std::string, std::string> outputs;  // built file -> hash and stamp

  static Memory read(const std::string& path) {
    Memory memory;
    // A missing or broken memory leaves `sources` empty. That equals no hash, so everything is
    // looked at.
    Value v = Value::parse(readFile(path).value_or("")).value_or(Value());
    memory.sources = v["sources"].text();
    for (const auto& [file, state] : v["outputs"].entries()) memory.outputs[file] = state.text();
    return memory;
  }
  void write(const std::string& path) const {
    Value list = Value::map();
    for (const auto& [file, state] : outputs) list.mutableEntries().emplace_back(file, Value(state));
    Value v = Value::map();
    v.set("sources", sources);
    v.set("outputs", std::move(list));
    writeFile(path, v.write());
  }
  bool whole(const std::string& folder) const {
    return std::all_of(outputs.begin(), outputs.end(), [&](const auto& output) {
      // A state is a hash of 32 characters, a space and the stamp, so the stamp begins at 33.
      return output.second.substr(33) == stampOf(folder + "/" + output.first);
    });
  }
};

}  // namespace

Result build(const std::string& sourceFolder, const std::string& outFolder, const std::vector<Rule>& with,
             bool quiet) {
  Result result;
  std::error_code error;
  // Comes before the lock, whose file lies in this folder.
  fs::create_directories(outFolder + "/res", error);
  Lock lock(outFolder + "/content.lock");

  Value settings = readSettings(outFolder + "/settings.json");
  std::vector<std::string> files = filesBelow(sourceFolder);
  std::string sources = stampOf("/proc/self/exe") + settings.write();
  for (const std::string& file : files) sources += "\n" + file + " " + stampOf(sourceFolder + "/" + file);
  sources = engine::md5(sources);
  std::string memoryPath = outFolder + "/content.json", res = outFolder + "/res";
  Memory memory = Memory::read(memoryPath);
  // After a build with faults `sources` was stored empty, so this exit is taken only if the last
  // one went well.
  if (memory.sources == sources && memory.whole(res)) return result;

  auto report = [&](const Fault& fault) { result.faults.push_back(describe(fault, sourceFolder)); };
  try {
    Planner planner(sourceFolder, std::move(files), std::move(settings));
    for (const Rule& rule : with) {
      planner.rule = &rule;
      // Caught for each rule, so that the others still plan and report their faults in the same
      // run.
      try {
        rule.plan(planner);
      } catch (const Fault& fault) {
        report(fault);
      }
    }
    Store store(outFolder + "/cache");
    Run run(planner, store, quiet);
    run.go();
    result.steps = int(planner.nodes.size());
    result.made = run.made;
    for (const Fault& fault : run.faults) report(fault);
    // Names are compared only when all products exist; those of a failed step would seem
    // undefined.
    if (result.faults.empty()) {
      Names names;
      for (const Planner::Node& node : planner.nodes) names.add(node.product);
      for (const Fault& fault : names.check()) report(fault);
    }

    // Whatever is sound is written, so that one broken picture doesn't hide the rest while one works on it.
    Memory now;
    std::map<std::string, std::string> writers;
    for (const Planner::Node& node : planner.nodes)
      for (const Product::File& file : node.product.files) {
        if (!file.built) continue;
        // The first maker keeps the file; a second is reported and its version isn't written.
        auto [writer, first] = writers.emplace(file.name, node.step.name);
        if (!first) {
          result.faults.push_back("res/" + file.name + ": made by both " + writer->second + " and " +
                                  node.step.name);
          continue;
        }
        std::string path = res + "/" + file.name;
        auto old = memory.outputs.find(file.name);
        std::string stamp = stampOf(path);
        // The stamp is taken from the disk, so a file that was changed or deleted by hand is
        // written again even if its content was not rebuilt.
        if (old == memory.outputs.end() || old->second != file.hash + " " + stamp) {
          writeFile(path, store.read(node.product, file));
          // Writing has changed the stamp, and the memory needs the new one.
          stamp = stampOf(path);
          result.written++;
        }
        now.outputs[file.name] = file.hash + " " + stamp;
      }
    for (const auto& [file, state] : memory.outputs)
      if (!now.outputs.count(file)) {
        // After a fault it is unknown whether a file has lost its maker or the maker only failed.
        // It stays, and stays remembered, so that a later sound build can remove it.
        if (result.faults.empty())
          fs::remove(res + "/" + file, error);
        else
          now.outputs[file] = state;  // of a step that failed
      }
    if (result.faults.empty()) now.sources = sources;
    now.write(memoryPath);
    store.tidy();
  } catch (const Fault& fault) {
    report(fault);
  }
  return result;
}

}  // namespace content
