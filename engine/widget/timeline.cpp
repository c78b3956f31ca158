/*
 * Turns the timeline part of a layout file into sorted key frames, and writes the value of one
 * curve at a given frame to a node. Reading does all the checking once: unknown properties and
 * empty curves are dropped, and keys are put in order of frame. Showing relies on that order and
 * on at least one key, so curves built elsewhere must keep both rules.
 */
#include "engine/widget/timeline.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/base/log.h"
#include "engine/widget/read.h"
#include "engine/widget/widget.h"

namespace engine {
namespace {

constexpr struct {
  std::string_view name;
  Timeline::Property property;
} kProperties[] = {
    {"at", Timeline::Property::At},
    {"scale", Timeline::Property::Scale},
    {"rotation", Timeline::Property::Rotation},
    {"opacity", Timeline::Property::Opacity},
    {"color", Timeline::Property::Color},
    {"visible", Timeline::Property::Visible},
    {"picture", Timeline::Property::Picture},
};

// A key is a list of frame and value. Only the components its property uses are filled; the rest
// stay 0 and blend to 0.
Timeline::Key readKey(Timeline::Property property, const Value& source) {
  using Property = Timeline::Property;
  Timeline::Key key;
  key.frame = read::number(source.at(0));
  const Value& value = source.at(1);
  if (property == Property::At || property == Property::Scale) {
    const Vec2 pair = read::pair(value);
    key.value[0] = pair.x, key.value[1] = pair.y;
  } else if (property == Property::Color) {
    const Color c = read::color(value);
    key.value[0] = c.r, key.value[1] = c.g, key.value[2] = c.b;
  } else if (property == Property::Picture) {
    key.picture = value.text();
  } else {
    key.value[0] = property == Property::Visible ? value.truth(true) : read::number(value);
  }
  return key;
}

}  // namespace

Timeline Timeline::read(const Value& source, const std::string& file) {
  Timeline line;
  line.rate = std::clamp(double(read::number(source["rate"], 60)), 1.0, 1000.0);
  line.length = std::max(0.f, read::number(source["length"]));
  line.loop = source["loop"].truth();
  for (const auto& [path, properties] : source["tracks"].entries()) {
    Track track{path, {}};
    for (const auto& [name, keys] : properties.entries()) {
      const auto known = std::find_if(std::begin(kProperties), std::end(kProperties),
                                      [&name = name](const auto& p) { return p.name == name; });
      // An unknown name costs only its own curve; the track's other properties are still read.
      if (known == std::end(kProperties)) {
        logOnce(file + ": its timeline has an unknown property \"" + name + "\"");
        continue;
      }
      Curve curve{known->property, {}};
      for (const Value& key : keys.items()) curve.keys.push_back(readKey(curve.property, key));
      // Showing a curve reads a key without asking whether there is one, so an empty curve must
      // not get in.
      if (curve.keys.empty()) continue;
      // Stable, so keys on the same frame keep the order of the file. Two keys at frame 10 make a
      // jump: the blend before it runs to the first, and from 10 on the second counts.
      std::stable_sort(curve.keys.begin(), curve.keys.end(),
                       [](const Key& a, const Key& b) { return a.frame < b.frame; });
      // The last key is the latest after sorting: a length of 30 with a key at 45 becomes 45.
      line.length = std::max(line.length, curve.keys.back().frame);
      track.curves.push_back(std::move(curve));
    }
    line.tracks.push_back(std::move(track));
  }
  return line;
}

void Timeline::Curve::show(Node& node, double frame) const {
  const auto after = std::upper_bound(keys.begin(), keys.end(), frame,
                                      [](double at, const Key& key) { return at < key.frame; });
  // Before the first key both ends are that key, and after the last both are the last, so the
  // value holds outside the range.
  const Key& from = after == keys.begin() ? *after : *std::prev(after);
  const Key& to = after == keys.end() ? from : *after;
  const double gap = to.frame - from.frame;
  // Keys at 10 and 30 give frame 15 a share of 5 / 20 = 0.25, so 100 to 200 shows 125. Without a
  // gap the share is 0, which avoids dividing by zero.
  const float share = gap > 0 ? float((frame - from.frame) / gap) : 0;
  float v[3];
  for (int i = 0; i < 3; ++i)
    v[i] = from.value[i] + (to.value[i] - from.value[i]) * std::clamp(share, 0.f, 1.f);
  switch (property) {
    case Property::At:
      return node.setPosition(v[0], v[1]);
    case Property::Scale:
      return node.setScale(v[0], v[1]);
    case Property::Rotation:
      return node.setRotation(v[0]);
    case Property::Opacity:
      return node.setOpacity(v[0]);
    case Property::Color:
      return node.setColor({uint8_t(v[0]), uint8_t(v[1]), uint8_t(v[2]), 255});
    case Property::Visible:
      // Not blended: the earlier key holds until the next one is reached. Pictures do the same.
      return node.setVisible(from.value[0] != 0);
    case Property::Picture:
      if (auto* sprite = dynamic_cast<Sprite*>(&node)) sprite->setPicture(from.picture);
      if (auto* image = dynamic_cast<Image*>(&node)) image->setPicture(from.picture);
      return;
  }
}

}  // namespace engine
