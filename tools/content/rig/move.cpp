/*
 * Reads movements out of the books into keys for each channel, and tells the value of every
 * channel at any time. The constructor reads all movements at once, following "like" into other
 * movements or earlier books. Move::at then looks up each channel by itself through valueAt.
 * Lingers never touch the keys: they stretch the time axis, so at first turns played time back
 * into written time, while events, strokes and pictures are moved to played time as soon as a
 * linger is added.
 */
#include "tools/content/rig/move.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <stdexcept>

namespace content::rig {

namespace {

// Each curve runs from 0 to 1 for u from 0 to 1. Halfway, "out" has done about 0.81 of the way,
// "in" 0.22 and "hit" 0.11.
double eased(Way way, double u) {
  switch (way) {
    case Way::Out:
      return 1 - std::pow(1 - u, 2.4);
    case Way::In:
      return std::pow(u, 2.2);
    case Way::Hit:
      return std::pow(u, 3.2);
    case Way::Hold:
      return u < 1 ? 0 : 1;
    default:
      return u;
  }
}

// The slope at a key: none where the value turns back, so nothing overshoots by itself.
double slope(const Key& a, const Key& b, const Key& c) {
  // The harmonic mean of both slopes, which leans to the flatter one: 10 and 30 give 15. It stays
  // below twice the smaller, so the curve between two keys doesn't leave their values. The floor
  // on the time keeps keys at the same moment from dividing by zero.
  const double left = (b.value - a.value) / std::max(b.time - a.time, 1e-6);
  const double right = (c.value - b.value) / std::max(c.time - b.time, 1e-6);
  return left * right <= 0 ? 0 : 2 * left * right / (left + right);
}

// A foot that goes somewhere else between two keys on the ground is lifted on the way.
void liftSteps(Move& move, Channel x, Channel up) {
  // Collected first and inserted afterwards, so that one lifted step can't change the heights that
  // the next step is judged by.
  std::vector<Key> lifted;
  const auto& steps = move.keys[x];
  for (size_t i = 1; i < steps.size(); i++) {
    const double far = std::abs(steps[i].value - steps[i - 1].value),
                 t = (steps[i].time + steps[i - 1].time) / 2;
    // Shifts under 8 units count as sliding. Longer ones rise by 22 percent of the way: 50 units
    // lift the foot by 11, and from about 91 on it stays at 20.
    if (far < 8) continue;
    const double a = valueAt(move.keys[up], steps[i - 1].time, move.length, false);
    const double b = valueAt(move.keys[up], steps[i].time, move.length, false);
    if (a < 1 && b < 1) lifted.push_back({t, std::min(far * 0.22, 20.0), Way::Flow});
  }
  for (const Key& key : lifted) {
    auto& keys = move.keys[up];
    keys.insert(
        std::upper_bound(keys.begin(), keys.end(), key, [](auto& a, auto& b) { return a.time < b.time; }),
        key);
  }
}

// The near channel comes first in each pair, as "twin" copies from the first to the second.
constexpr std::pair<Channel, Channel> kTwins[] = {{kNearArm, kFarArm},
                                                  {kNearElbow, kFarElbow},
                                                  {kNearFootX, kFarFootX},
                                                  {kNearFootUp, kFarFootUp},
                                                  {kNearFootTip, kFarFootTip}};

}  // namespace

// Moves::read asks here only after looking for a pose, so a pose that bears the name of a way
// hides that way.
Way readWay(const std::string& word) {
  static const std::map<std::string, Way> all = {{"flow", Way::Flow}, {"out", Way::Out},
                                                 {"in", Way::In},     {"hit", Way::Hit},
                                                 {"hold", Way::Hold}, {"even", Way::Even}};
  const auto found = all.find(word);
  if (found == all.end()) throw std::runtime_error("neither a pose nor a way to reach a key: " + word);
  return found->second;
}

// Keys must be sorted by time. Without keys a channel is 0, and with a single key it is constant;
// the code below can therefore count on two or more.
double valueAt(const std::vector<Key>& keys, double time, double length, bool loop) {
  if (keys.empty()) return 0;
  if (keys.size() == 1) return keys[0].value;
  const int n = int(keys.size());
  // Neighbours beyond the ends: a single movement repeats its end key, a loop takes the key from
  // the round before or after. With keys at 0 and 0.4 in a loop of 1, time 0.7 lies halfway
  // between 0.4 and the first key moved to 1.0.
  const auto key = [&](int i) {
    if (!loop) return keys[std::clamp(i, 0, n - 1)];
    const int round = i < 0 ? -1 : i / n;
    Key k = keys[(i + n) % n];
    k.time += round * length;
    return k;
  };
  // The first key later than time, so of several keys at the same moment the last one counts.
  int next = int(
      std::upper_bound(keys.begin(), keys.end(), time, [](double t, const Key& k) { return t < k.time; }) -
      keys.begin());
  if (!loop && next == 0) return keys[0].value;
  if (!loop && next == n) return keys[n - 1].value;
  const Key before = key(next - 2), a = key(next - 1), b = key(next), after = key(next + 1);
  const double span = std::max(b.time - a.time, 1e-6), u = std::clamp((time - a.time) / span, 0.0, 1.0);
  // The way belongs to the key being reached, so b decides how the stretch from a to b runs.
  if (b.way != Way::Flow) return a.value + (b.value - a.value) * eased(b.way, u);
  // The curve leaves and arrives flat at the ends of a single movement and next to a stretch that
  // isn't "flow". Elsewhere both sides of a key use the same slope, which avoids a kink.
  // Multiplying by span turns a slope per second into one per u.
  const double from = (!loop && next == 1) || a.way != Way::Flow ? 0 : slope(before, a, b) * span;
  const double to = (!loop && next == n - 1) || after.way != Way::Flow ? 0 : slope(a, b, after) * span;
  const double u2 = u * u, u3 = u2 * u;
  return a.value * (2 * u3 - 3 * u2 + 1) + from * (u3 - 2 * u2 + u) + b.value * (3 * u2 - 2 * u3) +
         to * (u3 - u2);
}

Pose Move::at(double time) const {
  Pose out{};
  if (loop) time -= std::floor(time / length) * length;
  // Undone in reverse, because each linger was given in the time that the ones before it had
  // already stretched.
  for (auto linger = lingers.rbegin(); linger != lingers.rend(); ++linger) time = linger->asWritten(time);
  for (int c = 0; c < kChannels; c++) out[c] = valueAt(keys[c], time, length, loop);
  return out;
}

// With from 0.2, to 0.6 and more 0.4, played 0.6 is written 0.4 and played 1.0 is written 0.6;
// beyond that the second term wins and time runs at its normal pace. When from equals to, the
// movement stands still there for "more".
double Linger::asWritten(double time) const {
  if (time <= from) return time;
  return std::max(from + (time - from) * (to - from) / (to - from + more), time - more);
}

// The reverse of asWritten, for marks on the time axis. A mark exactly at from stays, even when
// from equals to; only later ones move.
double Linger::asPlayed(double time) const {
  if (time <= from) return time;
  return time < to ? from + (time - from) * (to - from + more) / (to - from) : time + more;
}

// where is in the time as played so far, with earlier lingers included. Keys stay as written,
// since at converts the time for them.
void Move::linger(const Linger& where) {
  lingers.push_back(where);
  length += where.more;
  for (auto& event : events) event.first = where.asPlayed(event.first);
  for (Stroke& stroke : strokes) stroke.time = where.asPlayed(stroke.time);
  for (auto& [slot, changes] : pictures)
    for (auto& change : changes) change.first = where.asPlayed(change.first);
}

void Moves::announce(const std::string& name, double raised, double open) {
  Move& move = read_.at(name);
  const auto strikes = [](const auto& event) { return event.second == "gongji" || event.second == "chong"; };
  const auto first = std::find_if(move.events.begin(), move.events.end(), strikes);
  // Loops, movements without a strike and those already stretched are left alone, so a second call
  // changes nothing.
  if (move.loop || !move.lingers.empty() || first == move.events.end()) return;
  const double blow = first->first,
               done = std::find_if(move.events.rbegin(), move.events.rend(), strikes)->first;
  constexpr double kStrike = 0.015;  // a key this close is where the blow lands, not where it begins
  double up = 0, low = done;         // when the weapon is raised, when he begins to straighten up
  for (int c = 0; c < kChannels; c++)
    for (const Key& key : move.keys[c]) {
      const bool arm = c == kNearArm || c == kFarArm,
                 lifts = c == kNearFootUp || c == kFarFootUp;  // they have keys of their own in between
      if (arm && key.time < blow - kStrike) up = std::max(up, key.time);
      if (!lifts && key.time < move.length - 1e-6) low = std::max(low, key.time);
    }
  // The later linger goes first, so up still means the same time when its turn comes. With arm
  // keys at 0, 0.14 and 0.2, a blow at 0.2, length 0.5, raised 0.1 and open 0.3, the weapon waits
  // at 0.14, the blow lands at 0.3 and the whole takes 0.9.
  move.linger({low, move.length, open});
  if (up > 0) move.linger({up, up, move.raised = raised});
}

Moves::Moves(const std::vector<const Value*>& books) : books_(books) {
  for (const std::string& name : names()) {
    try {
      read_[name] = read(name, books_.size());
    } catch (const std::runtime_error& e) {
      throw std::runtime_error("moves/" + name + ": " + e.what());
    }
  }
}

// The set gives each name once, in sorted order, however many books have it.
std::vector<std::string> Moves::names() const {
  std::set<std::string> all;
  for (const Value* book : books_)
    for (const auto& entry : (*book)["moves"].entries()) all.insert(entry.first);
  return {all.begin(), all.end()};
}

double Moves::blade() const {
  double length = 0;
  for (const Value* book : books_) length = (*book)["blade"].number(length);
  return length;
}

const Move& Moves::operator[](const std::string& name) {
  const auto found = read_.find(name);
  if (found == read_.end()) throw std::runtime_error("no movement " + name);
  return found->second;
}

// Searches from the book just before below down to the first, so later books win. The result
// points into a book, which must stay alive.
const Value* Moves::find(const char* kind, const std::string& name, size_t below, size_t* where) const {
  for (size_t i = std::min(below, books_.size()); i-- > 0;) {
    const Value& found = (*books_[i])[kind][name];
    if (found.isNone()) continue;
    if (where) *where = i;
    return &found;
  }
  return nullptr;
}

// What "like" names is laid down first, later entries of a list over earlier ones, and the pose's
// own values go on top. Every name is looked up in all books, so a later book's pose also changes
// movements written in earlier ones.
std::map<Channel, double> Moves::pose(const std::string& name, int depth) const {
  if (depth > 20) throw std::runtime_error("poses go round in a circle: " + name);
  const Value* text = find("poses", name, books_.size(), nullptr);
  if (!text) throw std::runtime_error("no pose " + name);
  std::map<Channel, double> out;
  Value own = *text;
  if (const Value& like = (*text)["like"]; !like.isNone()) {
    if (like.isText()) out = pose(like.text(), depth + 1);
    for (const Value& one : like.items())
      for (const auto& [c, v] : pose(one.text(), depth + 1)) out[c] = v;
    // readPose throws for words that aren't channels, so "like" has to go; own is a copy and the
    // book stays as it is.
    own.erase("like");
  }
  for (const auto& [c, v] : readPose(own)) out[c] = v;
  return out;
}

Move Moves::read(const std::string& name, size_t below, int depth) const {
  if (depth > 20) throw std::runtime_error("movements go round in a circle");
  size_t book = 0;
  const Value* found = find("moves", name, below, &book);
  if (!found) throw std::runtime_error("like " + name + ", which is nowhere");
  const Value& text = *found;
  Move move;
  const double speed = text["speed"].number(1);
  if (const std::string like = text["like"].text(); !like.empty()) {
    // A movement like itself continues in the books before the one it was found in, otherwise it
    // would find itself again. Speed divides only what is inherited: at speed 2 a key at 0.4 comes
    // at 0.2, while times written here are taken as they are.
    move = read(like, like == name ? book : books_.size(), depth + 1);
    for (auto& keys : move.keys)
      for (Key& key : keys) key.time /= speed;
    for (auto& event : move.events) event.first /= speed;
    for (Stroke& stroke : move.strokes) stroke.time /= speed;
    for (auto& [slot, changes] : move.pictures)
      for (auto& change : changes) change.first /= speed;
    move.length /= speed;
  }
  move.name = name;
  move.length = text["length"].number(move.length);
  if (text.has("loop")) move.loop = text["loop"].truth();
  if (text.has("after")) move.after = text["after"].text();
  if (text.has("then")) move.then = text["then"].text();
  for (const char* part : {"keys", "more"}) {
    if (!text.has(part)) continue;
    std::array<std::vector<Key>, kChannels> merged;
    double last = -1;
    for (const Value& row : text[part].items()) {
      const double time = row.at(0).number();
      if (time < last || time > move.length + 1e-6)
        throw std::runtime_error("a key at " + row.at(0).text() + " out of order");
      // In a loop the last key is the first one of the next round.
      if (move.loop && time > move.length - 1e-6)
        throw std::runtime_error("a loop ends where it begins: leave out the last key");
      last = time;
      Way way = Way::Flow;
      std::map<Channel, double> values;
      // Words are applied from left to right, so values after a pose override it. The way holds
      // for the whole key, wherever it stands in the row.
      for (size_t i = 1; i < row.size(); i++) {
        const Value& word = row.at(i);
        if (word.isMap()) {
          for (const auto& [c, v] : readPose(word)) values[c] = v;
        } else if (find("poses", word.text(), books_.size(), nullptr)) {
          for (const auto& [c, v] : pose(word.text())) values[c] = v;
        } else {
          way = readWay(word.text());
        }
      }
      for (const auto& [c, v] : values) merged[c].push_back({time, v, way});
    }
    // Only far channels without keys of their own are filled. With length 0.8 and twin 0.5, a near
    // key at 0.6 lands at 1.0 and wraps to 0.2, hence the sorting.
    if (const double later = text["twin"].number(0); later > 0)  // the far side does what the near one did
      for (const auto& [near, far] : kTwins) {
        if (!merged[far].empty()) continue;
        for (Key key : merged[near]) {
          key.time = std::fmod(key.time + later * move.length, move.length);
          merged[far].push_back(key);
        }
        std::stable_sort(merged[far].begin(), merged[far].end(),
                         [](auto& a, auto& b) { return a.time < b.time; });
      }
    // "keys" replaces every channel, also emptying those it doesn't mention. "more" replaces all
    // keys of the channels it mentions and leaves the others as inherited.
    for (int c = 0; c < kChannels; c++)
      if (part[0] == 'k' || !merged[c].empty()) move.keys[c] = merged[c];
    if (!move.loop) liftSteps(move, kNearFootX, kNearFootUp), liftSteps(move, kFarFootX, kFarFootUp);
  }
  if (text.has("events")) {
    move.events.clear();
    for (const Value& row : text["events"].items())
      move.events.emplace_back(row.at(0).number(), row.at(1).text());
  }
  // Replaced slot by slot, unlike events and ink, which replace the whole inherited list. An empty
  // list clears its slot.
  for (const auto& [slot, rows] : text["pictures"].entries()) {
    move.pictures[slot].clear();
    for (const Value& row : rows.items())
      move.pictures[slot].emplace_back(row.at(0).number(), row.at(1).text());
  }
  if (text.has("ink")) {
    move.strokes.clear();
    for (const Value& row : text["ink"].items()) {
      const Value& how = row.at(2);
      Stroke stroke{row.at(0).number(),
                    row.at(1).text("cut"),
                    {how["place"].at(0).number(), how["place"].at(1).number()},
                    how["angle"].number(),
                    how["size"].number(1)};
      move.strokes.push_back(stroke);
    }
  }
  return move;
}

}  // namespace content::rig
