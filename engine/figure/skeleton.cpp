/*
 * Turns the text of a skeleton into checked bones and slots, and its animations into rows of
 * matrices. SkeletonData::read parses and checks the parts, then adds the skeleton's own
 * animations and, if a motion file is named, the shared ones, which are cached for all skeletons
 * under a lock. A lookup through find goes by entry, where own animations win over shared ones, to
 * build, which samples the tracks into rows and keeps the result. Bones, slots and pictures are
 * numbers into lists, and -1 stands for none.
 */
#include "engine/figure/skeleton.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <numbers>

#include "engine/base/log.h"
#include "engine/base/value.h"
#include "engine/system/files.h"

namespace engine {
namespace {

constexpr int kFiner =
    2;  // rows for each sample: between two rows matrices hardly shrink, however fast the swing
// Seconds of length and samples a second. Both at once would make 600 * 240 * 2 = 288000 rows,
// hence the limit on rows below.
constexpr double kLongest = 600, kFastest = 240;
constexpr size_t kMostRows = 20000, kMostBones = 500;

// The clamp comes before the cast, so that a huge number in the file still fits a float.
float bounded(const Value& v, float unit) { return float(std::clamp(v.number(), -1e7, 1e7)) * unit; }

std::vector<float> samples(const Value& list, float unit) {
  std::vector<float> out;
  out.reserve(list.size());
  for (const Value& v : list.items()) out.push_back(bounded(v, unit));
  return out;
}

// Sample n stands at n / rate, the last at the end; a single one holds all the time.
float sampleAt(const std::vector<float>& s, double time, const Motion::Entry& e, float fallback) {
  // A track without samples leaves the bone or slot at the caller's neutral value: 0 for shifts
  // and angles, 1 for scales and alpha.
  if (s.empty()) return fallback;
  const size_t last = s.size() - 1;
  const double at = time * e.rate;
  if (last == 0 || time >= e.length || at >= double(last)) return s[last];
  const auto i = size_t(at);
  // The last stretch may be shorter than a whole sample. With length 1.05, rate 10 and twelve
  // samples, the last stands at 10.5 instead of 11, so at time 1.02 the weight is (10.2 - 10) /
  // (10.5 - 10) = 0.4.
  const double end = i + 1 == last ? std::max(e.length * e.rate, at) : double(i + 1);
  return s[i] + (s[i + 1] - s[i]) * float((at - double(i)) / (end - double(i)));
}

// A scale that changes its sign turns the part round: it jumps, or the part would be seen edge on.
float stretchAt(const std::vector<float>& s, double time, const Motion::Entry& e) {
  const double at = std::max(0.0, time * e.rate);
  const auto i = size_t(at);
  // Between 1 and -1 the value stays 1 for the first half of the sample and is -1 from the middle
  // on. A product of 0 is no jump: such a pair is blended as usual.
  if (i + 1 < s.size() && s[i] * s[i + 1] < 0) return at - double(i) < 0.5 ? s[i] : s[i + 1];
  return sampleAt(s, time, e, 1);
}

// Needs a value truly below and one truly above zero, so 1, 0, -1 counts as well, though stretchAt
// glides through that zero. An empty list gives end for both iterators, which must not be read.
bool turnsRound(const std::vector<float>& s) {
  const auto [least, most] = std::minmax_element(s.begin(), s.end());
  return least != s.end() && *least < 0 && *most > 0;
}

// Writes one bone in the order a b c d x y. At scale 1 an angle of 90 gives about 0, -1, 1, 0; a
// negative scale on one axis makes the determinant negative, which mirrors the part.
void matrix(float* out, float x, float y, float degrees, float scaleX, float scaleY) {
  const float angle = degrees * float(std::numbers::pi / 180);
  const float c = std::cos(angle), s = std::sin(angle);
  const float row[Animation::kBone] = {c * scaleX, -s * scaleX, s * scaleY, c * scaleY, x, y};
  std::copy(std::begin(row), std::end(row), out);
}

// One for all skeletons that name the same file; gone with the last of them.
std::shared_ptr<const Motion> sharedMotion(const std::string& file) {
  static std::mutex mutex;
  static std::map<std::string, std::weak_ptr<const Motion>> motions;
  // Held while the file is read and parsed, so that two threads asking for the same file don't
  // load it twice.
  const std::scoped_lock lock(mutex);
  if (auto motion = motions[file].lock()) return motion;
  // A failure leaves only an empty weak pointer in the map, so the next skeleton that names the
  // file tries again.
  const auto value = Value::parse(files().read(file));
  if (!value) {
    logOnce("no motion " + file);
    return nullptr;
  }
  // The animations may stand under their own key or be the whole file.
  const Value& inner = (*value)["animations"];
  auto motion = std::make_shared<const Motion>(Motion::read(inner.isMap() ? inner : *value));
  motions[file] = motion;
  return motion;
}

}  // namespace

const Motion::Entry* Motion::find(std::string_view name) const {
  for (const auto& [key, entry] : entries) {
    if (key == name) return &entry;
  }
  return nullptr;
}

// Converts the whole numbers of the file to working units: tenths for angles and shifts,
// hundredths for scales, 255ths for alpha. So an r of 455 is 45.5 degrees, an sx of 150 is 1.5 and
// an alpha of 51 is 0.2.
Motion Motion::read(const Value& animations) {
  Motion motion;
  for (const auto& [name, v] : animations.entries()) {
    Entry e;
    e.length = std::clamp(v["length"].number(), 0.0, kLongest);
    e.rate = std::clamp(v["rate"].number(30), 1.0, kFastest);
    for (const auto& [bone, t] : v["tracks"].entries()) {
      e.tracks.emplace_back(bone, Track{samples(t["r"], 0.1f), samples(t["x"], 0.1f), samples(t["y"], 0.1f),
                                        samples(t["sx"], 0.01f), samples(t["sy"], 0.01f)});
    }
    for (const auto& [slot, keys] : v["pictures"].entries()) {
      auto& to = e.pictures.emplace_back(slot, 0).second;
      for (const Value& key : keys.items()) to.emplace_back(key.at(0).number(), key.at(1).text());
    }
    for (const auto& [slot, alpha] : v["alpha"].entries())
      e.alphas.emplace_back(slot, samples(alpha, 1 / 255.0f));
    // Times are forced into the length, since a track moves no further than that and a later beat
    // would not fire.
    for (const Value& key : v["events"].items()) {
      e.beats.push_back({std::clamp(key.at(0).number(), 0.0, e.length), key.at(1).text()});
    }
    // Track walks the beats with one index and relies on their order. Beats of the same time keep
    // the order of the file.
    std::stable_sort(e.beats.begin(), e.beats.end(),
                     [](const Beat& a, const Beat& b) { return a.time < b.time; });
    motion.entries.emplace_back(name, std::move(e));
  }
  return motion;
}

// Any broken part gives up the whole skeleton with one log line. A missing motion file doesn't:
// the skeleton then has only its own animations.
std::shared_ptr<SkeletonData> SkeletonData::read(std::string_view text, std::string_view file) {
  const auto bad = [&](const std::string& why) {
    logOnce("broken skeleton " + std::string(file) + ": " + why);
    return nullptr;
  };
  const auto value = Value::parse(text);
  if (!value || !(*value)["bones"].isList()) return bad("no bones");
  auto data = std::make_shared<SkeletonData>();
  if ((*value)["bones"].size() > kMostBones || (*value)["slots"].size() > kMostBones)
    return bad("too many parts");
  for (const Value& b : (*value)["bones"].items()) {
    // A parent must have been read already, so one pass from the front meets it before its
    // children. The third bone may name 0, 1 or, as a root, -1; itself or a later one is refused.
    const int64_t parent = b.at(1).integer(-1);
    if (parent < -1 || parent >= int64_t(data->bones.size()))
      return bad("bone " + b.at(0).text() + " before its parent");
    data->bones.push_back(
        {b.at(0).text(), int(parent), bounded(b.at(2), 1), bounded(b.at(3), 1), bounded(b.at(4), 1)});
  }
  for (const Value& s : (*value)["slots"].items()) {
    const int64_t bone = s.at(1).integer(-1);
    if (bone < 0 || bone >= int64_t(data->bones.size()))
      return bad("slot " + s.at(0).text() + " without a bone");
    const std::string picture = s.at(2).text();
    data->slots.push_back({s.at(0).text(), int(bone), picture.empty() ? -1 : data->picture(picture)});
  }
  // The pose without any animation, in the same layout as a row, so that build can copy it whole.
  data->rest.resize(data->bones.size() * Animation::kBone);
  for (size_t i = 0; i < data->bones.size(); ++i) {
    const Bone& b = data->bones[i];
    matrix(&data->rest[i * Animation::kBone], b.x, b.y, b.angle, 1, 1);
  }

  data->own_ = Motion::read((*value)["animations"]);
  for (const auto& entry : data->own_.entries) data->names_.push_back(entry.first);
  const std::string motion = (*value)["motion"].text();
  if (!motion.empty()) data->shared_ = sharedMotion(motion);
  if (data->shared_) {
    // Those that the skeleton names, or all when it names none.
    if ((*value)["names"].isMap()) {
      for (const auto& [name, of] : (*value)["names"].entries()) data->aliases_[name] = of.text();
    } else {
      for (const auto& entry : data->shared_->entries) data->aliases_[entry.first] = entry.first;
    }
    // An own animation of the same name is listed already, and an alias whose target is missing
    // from the shared motion is not offered.
    for (const auto& [name, of] : data->aliases_) {
      if (!data->own_.find(name) && data->shared_->find(of)) data->names_.push_back(name);
    }
  }
  return data;
}

const Motion::Entry* SkeletonData::entry(std::string_view animation) const {
  if (const Motion::Entry* e = own_.find(animation)) return e;
  const auto alias = aliases_.find(animation);
  return shared_ && alias != aliases_.end() ? shared_->find(alias->second) : nullptr;
}

bool SkeletonData::has(std::string_view animation) const { return entry(animation) != nullptr; }

double SkeletonData::length(std::string_view animation) const {
  const Motion::Entry* e = entry(animation);
  return e ? e->length : 0;
}

// Builds on the first request and returns the same pointer afterwards: the map holds the animation
// by unique_ptr and nothing here removes it. Building can append to pictures, so that list may
// have grown after a call, though numbers given out before stay valid.
const Animation* SkeletonData::find(std::string_view animation) {
  if (const auto it = built_.find(animation); it != built_.end()) return it->second.get();
  const Motion::Entry* e = entry(animation);
  if (!e) return nullptr;
  return (built_[std::string(animation)] = build(animation, *e)).get();
}

std::unique_ptr<Animation> SkeletonData::build(std::string_view name, const Motion::Entry& entry) {
  auto a = std::make_unique<Animation>();
  a->name = name;
  a->length = entry.length;
  a->beats = entry.beats;
  // One row more than there are steps, so both ends have one: 1.5 seconds at rate 30 give 90
  // steps, 91 rows and 60 rows a second. A length of 0 gives a single row and rate 0.
  a->rows = int(std::min<size_t>(size_t(std::ceil(entry.length * entry.rate * kFiner)), kMostRows)) + 1;
  a->rate = entry.length > 0 ? (a->rows - 1) / entry.length : 0;
  // The last row takes the length itself, free of rounding. This also keeps a single row from
  // dividing by a rate of 0.
  const auto time = [&](int row) { return row == a->rows - 1 ? entry.length : row / a->rate; };

  // Each row starts as the rest pose, so bones without a track hold still in it.
  a->bones.resize(size_t(a->rows) * rest.size());
  for (int row = 0; row < a->rows; ++row)
    std::copy(rest.begin(), rest.end(), &a->bones[size_t(row) * rest.size()]);
  for (const auto& [boneName, t] : entry.tracks) {
    const int i = bone(boneName);
    if (i < 0) continue;  // bodies of one plan may lack a part
    const Bone& b = bones[size_t(i)];
    for (int row = 0; row < a->rows; ++row) {
      const double at = time(row);
      // Shifts and angle are added to those of the rest pose, while scales stand for themselves.
      matrix(&a->bones[size_t(row) * rest.size() + size_t(i) * Animation::kBone],
             b.x + sampleAt(t.x, at, entry, 0), b.y + sampleAt(t.y, at, entry, 0),
             b.angle + sampleAt(t.angle, at, entry, 0), stretchAt(t.scaleX, at, entry),
             stretchAt(t.scaleY, at, entry));
    }
    if (turnsRound(t.scaleX) || turnsRound(t.scaleY)) a->turning.push_back(i);
  }
  for (const auto& [slotName, alpha] : entry.alphas) {
    const int i = slot(slotName);
    if (i < 0) continue;
    // Made only when a known slot has alpha, and full for all others. For further slots the size
    // is the same, so the resize leaves earlier values alone.
    a->alphas.resize(size_t(a->rows) * slots.size(), 1);
    for (int row = 0; row < a->rows; ++row) {
      a->alphas[size_t(row) * slots.size() + size_t(i)] =
          std::clamp(sampleAt(alpha, time(row), entry, 1), 0.0f, 1.0f);
    }
  }
  for (const auto& [slotName, keys] : entry.pictures) {
    const int i = slot(slotName);
    if (i < 0) continue;
    for (const auto& [at, file] : keys) a->pictures.push_back({at, i, file.empty() ? -1 : picture(file)});
  }
  // Keys were gathered slot by slot, but are needed in one order of time.
  std::stable_sort(a->pictures.begin(), a->pictures.end(),
                   [](const auto& p, const auto& q) { return p.time < q.time; });
  return a;
}

int SkeletonData::bone(std::string_view name) const {
  const auto it = std::find_if(bones.begin(), bones.end(), [&](const Bone& b) { return b.name == name; });
  return it == bones.end() ? -1 : int(it - bones.begin());
}

int SkeletonData::slot(std::string_view name) const {
  const auto it = std::find_if(slots.begin(), slots.end(), [&](const Slot& s) { return s.name == name; });
  return it == slots.end() ? -1 : int(it - slots.begin());
}

// Gives a name its number, adding it when new. Names are only appended, which keeps earlier
// numbers right.
int SkeletonData::picture(std::string_view name) {
  const auto it = std::find(pictures.begin(), pictures.end(), name);
  if (it != pictures.end()) return int(it - pictures.begin());
  pictures.emplace_back(name);
  return int(pictures.size()) - 1;
}

}  // namespace engine
