/*
 * Paints one entry as numbered pictures. Each frame gets a fresh canvas, on which the layers whose
 * share of time covers the frame's age draw in list order, and the result is appended to `out`.
 * The seed starts anew in each frame, so frames differ by age alone. A runtime error from a recipe
 * goes to work.fail with the entry's place.
 */
#include "tools/content/ink/sequence.h"

#include "tools/content/ink/brush.h"

namespace content::ink {

namespace {

std::string numbered(const std::string& pattern, int number) {
  const size_t at = pattern.find('%');
  if (at == std::string::npos) return pattern;
  const size_t end = pattern.find('d', at);
  const int digits = std::atoi(pattern.substr(at + 1, end - at - 1).c_str());
  std::string text = std::to_string(number);
  while (int(text.size()) < digits) text.insert(0, "0");
  return pattern.substr(0, at) + text + pattern.substr(end + 1);
}

uint32_t seedOf(const std::string& name) {
  // FNV-1a over the name, cut to below 100000, so an entry without a seed gets the same one on
  // each run.
  uint32_t seed = 2166136261u;
  for (const char c : name) seed = (seed ^ uint8_t(c)) * 16777619u;
  return seed % 100000;
}

}  // namespace

void paint(Work& work, const Place& place, const std::string& pattern, const Value& entry, double zoom,
           std::vector<Drawing>& out) {
  const int first = int(entry["count"].at(0).number()), last = int(entry["count"].at(1).number());
  const double width = entry["size"].at(0).number(), height = entry["size"].at(1).number();
  const double x = entry["anchor"].at(0).number(0.5), y = entry["anchor"].at(1).number(0.5);
  if (width <= 0 || height <= 0) work.fail(place, "the frames have no size");
  if (last < first) work.fail(place, "there are no frames");
  const bool loop = entry["loop"].truth();
  const int frames = last - first + 1;
  for (int i = 0; i < frames; i++) {
    Canvas canvas(width, height, x, y, zoom);
    // The last frame of a passing effect still shows something.
    const double age = loop ? double(i) / frames : (i + 0.35) / frames * 0.94;
    uint32_t seed = entry.has("seed") ? uint32_t(entry["seed"].number()) : seedOf(pattern);
    for (const Value& layer : entry["draw"].items()) {
      const double from = layer.at(2).at(0).number(0), to = layer.at(2).at(1).number(1);
      // Counted before the skip, so a layer's seed doesn't depend on which others show in this
      // frame.
      seed += 17;
      if (age < from || age > to) continue;
      Value how = layer.at(1);
      if (loop && !how.has("loop")) how.set("loop", true);
      try {
        // With a share of [0, 0.8], an age of 0.4 reaches the recipe as 0.5.
        draw(canvas, layer.at(0).text(), how, (age - from) / (to - from), seed);
      } catch (const std::runtime_error& e) {
        work.fail(place, e.what());
      }
    }
    const std::string name = numbered(pattern, first + i);
    out.push_back({name, std::move(canvas.picture), {x * width * zoom, (1 - y) * height * zoom}, {}, zoom});
  }
}

}  // namespace content::ink
