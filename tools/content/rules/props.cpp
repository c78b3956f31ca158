// Things that move: chests, lanterns, traps, curtains of ink. rigs/props/*.json has one entry for each built
// skeleton:
//
//   "traps/lamp": {"parts": ["lamp"], "ink": {"fire-%d": SEQUENCE},
//     "bones": [["rod", "", 0, 80, 0], ["lamp", "rod", 0, -20, 0]], "slots": [["lamp", "lamp", "lamp"],
//     ["fire", "rod", ""]], "animations": {"idle": {"length": 2, "loop": true,
//       "keys": {"lamp": {"r": [[0, -4], [1, 4]]}}, "alpha": {"fire": [[0, 255], [1, 120]]},
//       "play": {"fire": [["fire-%d", 0, 5, 0, 0.08]]},
//       "drift": [{"picture": "petal", "count": 9, "area": [300, 400], "fall": 260}]}}}
//
// Parts are drawings of rigs/parts, ink is painted as for effects. Pixels of the screen, y up, degrees
// clockwise; keys as in movements. "play" shows numbered pictures from a time on, each so long; "drift" lets
// copies of a picture float by.
#include <algorithm>
#include <cmath>
#include <map>

#include "tools/content/ink/brush.h"
#include "tools/content/ink/sequence.h"
#include "tools/content/rig/bake.h"
#include "tools/content/rig/wardrobe.h"
#include "tools/content/rule.h"

namespace content {

namespace {

using rig::kRate;

// A skeleton while it is being built. Slots and child bones point to a bone by its place in bones,
// and boneNumbers finds that place by name, so the two have to grow together.
struct Prop {
  Value bones = Value::list(), slots = Value::list(), animations = Value::map();
  std::map<std::string, int> boneNumbers;
};

void addBone(Prop& prop, const std::string& name, const std::string& parent, double x, double y,
             double angle) {
  // A parent has to be added before its children; an empty parent makes a root, written as -1.
  const auto found = prop.boneNumbers.find(parent);
  if (!parent.empty() && found == prop.boneNumbers.end())
    throw std::runtime_error("no earlier bone " + parent);
  prop.bones.push(Value::List{name, parent.empty() ? -1 : found->second, x, y, angle});
  // The right side is worked out first, so the first bone gets 0 and the next 1. Names have to
  // differ, because the number is the count of names so far.
  prop.boneNumbers[name] = int(prop.boneNumbers.size());
}

void addSlot(Prop& prop, const std::string& name, const std::string& bone, const std::string& picture) {
  const auto found = prop.boneNumbers.find(bone);
  if (found == prop.boneNumbers.end()) throw std::runtime_error("the slot " + name + " has no bone " + bone);
  prop.slots.push(Value::List{name, found->second, picture});
}

std::vector<rig::Key> readKeys(const Value& list) {
  std::vector<rig::Key> keys;
  for (const Value& key : list.items())
    keys.push_back({key.at(0).number(), key.at(1).number(), rig::readWay(key.at(2).text("flow"))});
  return keys;
}

// Turns keys into one rounded number for each frame, both ends included. The unit is multiplied in
// before the rounding, so -4 degrees with unit 10 becomes -40 and tenths survive.
Value sampled(const Value& list, double length, bool loop, double unit) {
  const std::vector<rig::Key> keys = readKeys(list);
  Value out = Value::list();
  const int frames = int(std::lround(length * kRate));
  // A loop's last frame is read at time 0, so it equals the first and the round closes without a
  // jump.
  for (int i = 0; i <= frames; i++)
    out.push(
        std::round(rig::valueAt(keys, loop && i == frames ? 0 : double(i) / kRate, length, loop) * unit));
  return out;
}

// Puts the number where the first %d stands: "fire-%d" and 3 give "fire-3". A pattern without %d
// comes back unchanged, so one fixed picture can be played too.
std::string numbered(const std::string& pattern, int number) {
  const size_t at = pattern.find("%d");
  return at == std::string::npos ? pattern
                                 : pattern.substr(0, at) + std::to_string(number) + pattern.substr(at + 2);
}

// What each channel is multiplied by before rounding: a scale of 1.25 is written as 125, a turn of
// 1.5 degrees as 15. drift() writes the same units with its own 10 and 100; change both together.
constexpr std::pair<const char*, double> kTracks[] = {
    {"r", 10}, {"x", 10}, {"y", 10}, {"sx", 100}, {"sy", 100}};

// Copies of one picture float down (or up) through an area, each on its own way, and come round.
void drift(Prop& prop, Value& tracks, Value& alphas, Value& pictures, const std::string& animation,
           const Value& how, size_t number, double length) {
  const int count = int(how["count"].number(8)), frames = int(std::lround(length * kRate));
  // Without "fall" a copy crosses the height of the area once. With 260 it goes from 130 above its
  // middle to 130 below; a negative fall rises.
  const double width = how["area"].at(0).number(300), height = how["area"].at(1).number(300),
               fall = how["fall"].number(height);
  const double side = how["side"].number(0), x0 = how["at"].at(0).number(), y0 = how["at"].at(1).number();
  const bool once = how["once"].truth();
  for (int i = 0; i < count; i++) {
    const std::string name = animation + "-" + std::to_string(number) + "-" + std::to_string(i);
    // Copy 3 of the second drift gets 1 * 100 + 3 = 103. With more than 100 copies, the seeds
    // would run into those of the next drift.
    const uint32_t seed = uint32_t(number * 100 + size_t(i));
    addBone(prop, name, "", 0, 0, 0);
    addSlot(prop, name, name, "");
    const double x = x0 + (ink::chance(seed, 1) - 0.5) * width,
                 y = y0 + (ink::chance(seed, 2) - 0.5) * height;
    const double size = how["size"].number(1) * (0.6 + 0.7 * ink::chance(seed, 3)),
                 spin = (ink::chance(seed, 4) - 0.5) * 2;
    Value r = Value::list(), px = Value::list(), py = Value::list(), sx = Value::list(),
          alpha = Value::list();
    for (int f = 0; f <= frames; f++) {
      // With 60 frames, frame 60 of a round wraps to t = 0 and matches the first, while with
      // "once" it reaches t = 1. frames must not be 0, as it divides here.
      double t = double(f % (once ? frames + 1 : frames)) / frames;
      const double time = t;
      // Each copy starts at its own point of the way, and fmod brings it back to the beginning
      // after the end.
      if (!once) t = std::fmod(t + ink::chance(seed, 5), 1.0);
      // Two whole swings in one pass, so the swing is the same at t = 0 and t = 1 and doesn't jerk
      // when a copy comes round.
      const double swing = std::sin(2 * M_PI * (t * 2 + ink::chance(seed, 6)));
      px.push(std::round((x + side * (t - 0.5) + swing * 16) * 10));
      py.push(std::round((y - fall * (t - 0.5) + std::cos(4 * M_PI * t) * 5) * 10));
      // With "once" a copy may turn by any part of a circle: spin 0.7 gives 252 degrees. In a
      // round the turns are made whole, 0.7 to 360 degrees and 0.3 to none, so the angle fits when
      // t wraps; 1e-9 keeps a spin of 0 from dividing by zero. remainder brings the sum into -180
      // to 180.
      r.push(std::round(
          std::remainder(360 * spin * (once ? time : std::round(spin) * t / (spin + 1e-9)) + swing * 40,
                         360) *
          10));
      // The width goes between 35 and 100 percent of the size, as if the copy turned over; the
      // height stays, so sy below needs one number only.
      sx.push(
          std::round((0.35 + 0.65 * std::abs(std::cos(2 * M_PI * (t + ink::chance(seed, 7))))) * size * 100));
      // Fades in over about the first 8 percent of the way and out over the last 8. At both ends
      // it is 0, which hides the leap from the end back to the beginning.
      alpha.push(std::round(255 * std::clamp(std::sin(M_PI * t) * 4, 0.0, 1.0)));
    }
    Value track = Value::map();
    track.set("r", r), track.set("x", px), track.set("y", py), track.set("sx", sx);
    track.set("sy", Value::List{std::round(size * 100)});
    tracks.set(name, track);
    alphas.set(name, alpha);
    pictures.set(name, Value::List{Value(Value::List{0, how["picture"].text()})});
  }
}

Value animate(Prop& prop, const std::string& name, const Value& how) {
  const double length = how["length"].number(1);
  const bool loop = how["loop"].truth();
  Value tracks = Value::map(), pictures = Value::map(), alphas = Value::map(), out = Value::map();
  for (const auto& [bone, channels] : how["keys"].entries()) {
    if (!prop.boneNumbers.count(bone)) throw std::runtime_error(name + " moves no bone " + bone);
    Value track = Value::map();
    for (const auto& [channel, unit] : kTracks)
      if (channels.has(channel)) track.set(channel, sampled(channels[channel], length, loop, unit));
    tracks.set(bone, track);
  }
  for (const auto& [slot, keys] : how["alpha"].entries()) alphas.set(slot, sampled(keys, length, loop, 1));
  for (const auto& [slot, changes] : how["pictures"].entries()) pictures.set(slot, changes);
  for (const auto& [slot, plays] : how["play"].entries()) {
    Value changes = Value::list();
    for (const Value& play : plays.items()) {
      const int from = int(play.at(1).number()), to = int(play.at(2).number());
      const double start = play.at(3).number(), each = play.at(4).number(0.08);
      // Without this check time would stand still and a loop would never end.
      if (each <= 0) throw std::runtime_error(name + " plays pictures without time for them");
      double time = start;
      // A loop repeats the row until the length is full: pictures 0 to 5 at 0.08 s take 0.48 s, so
      // 2 s hold four whole rows and one picture at 1.92. The margin of 1e-6 keeps a sum that
      // falls just short of 2 from adding a change at the very end.
      do {
        for (int i = from; i <= to && time < length - 1e-6; i++, time += each)
          changes.push(Value::List{std::round(time * 1000) / 1000, numbered(play.at(0).text(), i)});
      } while (loop && time < length - 1e-6);
      // Without a loop the slot is emptied once the last picture has had its time.
      if (!loop) changes.push(Value::List{std::round(time * 1000) / 1000, ""});
    }
    pictures.set(slot, changes);
  }
  for (size_t i = 0; i < how["drift"].size(); i++)
    drift(prop, tracks, alphas, pictures, name, how["drift"].at(i), i, length);
  out.set("length", length);
  out.set("rate", kRate);
  out.set("tracks", tracks);
  out.set("pictures", pictures);
  out.set("alpha", alphas);
  if (how.has("events")) out.set("events", how["events"]);
  return out;
}

// All that a fighter with these books may be told to play.
std::vector<std::string> movements(Plan& plan, const Value& books) {
  std::vector<std::string> names;
  if (books.size() == 0) return names;
  for (const Value& book : books.items()) {
    const Value moves = plan.json("rigs/moves/" + book.text() + ".json");
    for (const auto& move : moves["moves"].entries()) names.push_back(move.first);
  }
  const Value body = plan.json("rigs/body.json");
  for (const auto& name : body["names"].entries()) names.push_back(name.first);
  return names;
}

}  // namespace

void planProps(Plan& plan) {
  const std::vector<std::string> files = plan.list("rigs/props", ".json");
  if (files.empty()) return;
  const std::string base = "rigs/parts/base.svg", sheet = "rigs/parts/props.svg";
  const rig::Wardrobe wardrobe({{base, plan.source(base)}, {sheet, plan.source(sheet)}});
  for (const std::string& file : files) {
    const Value list = plan.json(file);
    for (const auto& [path, entry] : list.entries()) {
      const double zoom = entry["zoom"].number(1.5), scale = entry["scale"].number(1);
      std::vector<std::pair<std::string, Sketch>> sketches;
      // Takes in the entry, each drawing's svg and the silent names, so that a change in any of
      // them changes the settings.
      std::string settings = path + entry.write();
      std::vector<std::pair<std::string, std::string>> colors;
      for (const auto& [what, color] : entry["colors"].entries()) colors.emplace_back(what, color.text());
      for (const Value& part : entry["parts"].items()) {
        const auto sketch = wardrobe.find(part.text(), {""}, colors);
        if (!sketch) throw Fault({file, path + "/parts"}, "there is no drawing " + part.text());
        sketches.emplace_back(part.text(), *sketch);
        settings += sketch->svg;
      }
      const std::vector<std::string> silent = movements(plan, entry["beside"]);
      for (const std::string& name : silent) settings += " " + name;
      plan.add({.name = path, .settings = settings, .make = [=, path = path, entry = entry](Work& work) {
                  const Place place{file, path};
                  std::vector<Drawing> drawings;
                  for (const auto& [name, sketch] : sketches)
                    drawings.push_back(draw(sketch, name, scale * zoom));
                  for (const auto& [pattern, frames] : entry["ink"].entries())
                    ink::paint(work, {file, path + "/ink/" + pattern}, pattern, frames, zoom, drawings);
                  const auto atlas = pack(drawings);
                  if (!atlas) work.fail(place, "the atlas is too large");
                  Prop prop;
                  Value built = Value::map();
                  // The functions above throw without a place; the catch adds file and entry.
                  // Bones come first, because slots and keys look them up by name.
                  try {
                    for (const Value& b : entry["bones"].items())
                      addBone(prop, b.at(0).text(), b.at(1).text(), b.at(2).number(), b.at(3).number(),
                              b.at(4).number());
                    for (const Value& s : entry["slots"].items())
                      addSlot(prop, s.at(0).text(), s.at(1).text(), s.at(2).text());
                    for (const auto& [name, how] : entry["animations"].entries())
                      prop.animations.set(name, animate(prop, name, how));
                    // A name from "beside" that the prop doesn't have gets an empty animation of
                    // the default 1 second, so the prop can be told to play it and stays still.
                    // Repeated names are skipped by the same test.
                    for (const std::string& name : silent)
                      if (!prop.animations.has(name))
                        prop.animations.set(name, animate(prop, name, Value::map()));
                  } catch (const std::runtime_error& e) {
                    work.fail(place, e.what());
                  }
                  // Only now, after the animations, because drift() has added bones and slots on
                  // the way.
                  built.set("bones", prop.bones), built.set("slots", prop.slots),
                      built.set("animations", prop.animations);
                  work.define("skeleton", path);
                  work.define("atlas", path);
                  for (const auto& animation : prop.animations.entries())
                    work.define("animation", path + ":" + animation.first);
                  work.write(path + ".json", built.write());
                  work.write(path + ".png", writePng(atlas->picture));
                  work.write(path + ".atlas", describe(*atlas, stem(path) + ".png", zoom));
                }});
    }
  }
}

}  // namespace content
