/*
 * Turns marked-up text into small nodes, a Label for each character and a Sprite for each picture,
 * and lays them out in rows. setString() parses the markup into runs, builds the glyphs under
 * container_ and then calls place(), which setDimensions() calls again without rebuilding
 * anything. glyphs_ holds bare pointers to the container's children in reading order, and both the
 * layout and the reveal walk through it. playFadeInAnim() hides the glyphs and switches updates
 * on, update() starts their fades in turn, and playEnded() cuts this short.
 */
#include "game/ui/richlabel.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>
#include <optional>

#include "engine/base/utf8.h"
#include "engine/draw/sprite.h"
#include "game/core/texts.h"

namespace game {
using namespace engine;
namespace {

struct Run {
  std::map<std::string, std::string, std::less<>> attributes;
  std::string text;
};

// The run at the front of the text, which is moved on behind it; nothing when none begins there.
std::optional<Run> takeRun(std::string_view& text) {
  if (!text.starts_with('[')) return std::nullopt;
  const size_t end = text.find(']');
  if (end == text.npos) return std::nullopt;
  Run run;
  std::string tag;
  for (const std::string& attribute : Util::split(text.substr(1, end - 1), " ")) {
    const size_t equals = attribute.find('=');
    // A word without "=" or with nothing before it makes the whole bracket no run. The text is
    // moved on only at the very end, so a failure leaves it to the caller untouched.
    if (equals == attribute.npos || equals == 0) return std::nullopt;
    if (tag.empty()) tag = attribute.substr(0, equals);
    run.attributes[attribute.substr(0, equals)] = attribute.substr(equals + 1);
  }
  if (tag.empty()) return std::nullopt;
  const std::string closing = "[/" + tag + "]";
  // The first closing tag counts, so runs of one name can't nest. In "[fontSize=28]ab[/fontSize]"
  // end is 12 and close is 15, which gives the text "ab" and moves on by 26.
  const size_t close = text.find(closing, end);
  if (close == text.npos) return std::nullopt;
  run.text = text.substr(end + 1, close - end - 1);
  text.remove_prefix(close + closing.size());
  return run;
}

std::vector<Run> parse(std::string_view markup) {
  std::vector<Run> runs;
  std::string_view rest = markup;
  while (auto run = takeRun(rest)) runs.push_back(std::move(*run));
  // Without a single run the markup is plain text. Once there is one, reading ends where no
  // further run begins, and what follows isn't shown.
  if (runs.empty()) runs.push_back({{}, std::string(markup)});
  return runs;
}

// A value that can't be read leaves the fallback, since from_chars doesn't touch its target then.
// The result is held between 0 and 1000, so a scale of -2 becomes 0.
float number(const Run& run, std::string_view name, float fallback) {
  const auto found = run.attributes.find(name);
  if (found == run.attributes.end()) return fallback;
  float value = fallback;
  std::from_chars(found->second.data(), found->second.data() + found->second.size(), value);
  return std::clamp(value, 0.f, 1000.f);
}

// RRGGBB; a pair that is no number keeps what the default has there.
Color colorOf(const Run& run, Color fallback) {
  const auto found = run.attributes.find("fontColor");
  if (found == run.attributes.end() || found->second.size() < 6) return fallback;
  // Counted from the end, so a "#" in front is passed over: "#c23a22" gives 194, 58 and 34.
  const char* digits = found->second.data() + found->second.size() - 6;
  for (uint8_t* part : {&fallback.r, &fallback.g, &fallback.b}) {
    uint8_t value = 0;
    if (std::from_chars(digits, digits + 2, value, 16).ptr == digits + 2) *part = value;
    digits += 2;
  }
  return fallback;
}

bool closesSentence(const Node& glyph) {
  const auto* label = dynamic_cast<const Label*>(&glyph);
  // A picture is no label and so never matches.
  return label && std::string_view("，。！？；：、”）》,.!?").find(label->text()) != std::string_view::npos;
}

}  // namespace

RichLabel::RichLabel(Settings settings) : settings_(std::move(settings)) {
  container_ = &add<Node>();
  const std::string text = std::move(settings_.text);
  // setString() returns at once for the text it already has, so the stored one must be empty for
  // the first build.
  settings_.text.clear();
  setString(text);
}

void RichLabel::setString(std::string_view markup) {
  if (markup == settings_.text) return;
  settings_.text = markup;
  container_->removeChildren();
  // These pointed to the nodes just removed. Updates stop as well, or a reveal under way would go
  // on counting through the new glyphs.
  glyphs_.clear();
  status_ = Status::Ready;
  setUpdates(false);
  for (const Run& run : parse(markup)) {
    const auto image = run.attributes.find("image");
    // A picture has no text, so the loop over the characters below does nothing for it. With text
    // between the tags the image is ignored.
    if (run.text.empty() && image != run.attributes.end()) {
      Sprite& picture = container_->add<Sprite>(image->second);
      picture.setScale(number(run, "scale", 1));
      glyphs_.push_back(&picture);
    }
    const auto face = run.attributes.find("fontName");
    const std::string& font = face == run.attributes.end() ? settings_.fontName : face->second;
    for (size_t i = 0, count = utf8::length(run.text); i < count; ++i) {
      Label& glyph = container_->add<Label>(utf8::part(run.text, i, 1),
                                            number(run, "fontSize", settings_.fontSize), font);
      glyph.setColor(colorOf(run, settings_.fontColor));
      if (settings_.outline) glyph.setOutline();
      glyphs_.push_back(&glyph);
    }
  }
  place();
}

void RichLabel::setDimensions(Size size) {
  settings_.dimensions = size;
  setSize(size);
  place();
}

// Row by row downwards from 0; every glyph is centred on its row's middle line.
void RichLabel::place() {
  const float most = settings_.dimensions.width;
  measured_ = {};
  for (size_t first = 0; first < glyphs_.size();) {
    float width = 0, height = 0;
    size_t end = first;
    for (; end < glyphs_.size(); ++end) {
      const Rect box = glyphs_[end]->box();
      // The first glyph is taken however wide it is, otherwise a narrow label would never get past
      // it. With a width of 100 and glyphs 30 wide, three fit and the fourth would reach 120.
      if (most > 0 && end > first && width + box.width > most) {
        // Keeps a closing mark from beginning a row, provided that at least one glyph stays behind
        // in this one.
        if (end > first + 1 && closesSentence(*glyphs_[end])) --end;  // it takes the one before along
        break;
      }
      glyphs_[end]->setX(width + box.width / 2);
      width += box.width;
      height = std::max(height, box.height);
    }
    // A first row 30 high is centred on -15, a second one 40 high on -30 - 20 = -50.
    for (; first < end; ++first) glyphs_[first]->setY(-measured_.height - height / 2);
    measured_ = {std::max(measured_.width, width), measured_.height + height};
  }
}

void RichLabel::playFadeInAnim(double glyphsPerSecond) {
  if (status_ != Status::Ready) playEnded();  // the last glyphs may still be fading
  status_ = glyphs_.empty() ? Status::Revealed : Status::Revealing;
  if (glyphs_.empty()) return;
  // The floor keeps a rate of 0 or less from holding up the reveal for good.
  rate_ = std::max(0.1, glyphsPerSecond);
  elapsed_ = 0;
  started_ = 0;
  for (Node* glyph : glyphs_) glyph->setOpacity(0);
  setUpdates(true);
}

void RichLabel::update(double seconds) {
  elapsed_ += seconds;
  const double share = elapsed_ * rate_ / double(glyphs_.size());
  // The first glyph is due at once, the last when share reaches 1. With 16 glyphs at 15 a second,
  // half a second gives 15 * 0.47 + 1, so 8 have begun.
  const auto due = std::min(glyphs_.size(), size_t(double(glyphs_.size() - 1) * share + 1));
  for (; started_ < due; ++started_) glyphs_[started_]->run(fadeIn(0.2));
  if (started_ < glyphs_.size()) return;
  // Reached when the last fade starts, not when it ends.
  status_ = Status::Revealed;
  setUpdates(false);
}

void RichLabel::playEnded() {
  setUpdates(false);
  status_ = Status::Revealed;
  for (Node* glyph : glyphs_) {
    // Stopped first, or a fade still running would change the opacity again.
    glyph->stopActions();
    glyph->setOpacity(255);
  }
}

}  // namespace game
