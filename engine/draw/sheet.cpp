/*
 * Turns descriptions of pictures into frames, with sizes divided by a zoom and texture coordinates
 * as shares of the picture. Both readers take the texture from one table first, because each
 * rectangle is checked against the texture's size and divided by it. A sheet with an unreadable
 * description or picture gives null, while a frame that doesn't fit is only left out of its sheet.
 */
#include "engine/draw/sheet.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <mutex>

#include "engine/base/log.h"
#include "engine/base/value.h"
#include "engine/draw/surface.h"
#include "engine/system/files.h"

namespace engine {
namespace {

float zoomOf(const Value& v) {
  const double zoom = v["zoom"].number(1);
  // Written so that NaN fails too: whatever isn't within 0.1 to 16 counts as 1, and later
  // divisions by zoom stay finite.
  return zoom >= 0.1 && zoom <= 16 ? float(zoom) : 1.f;
}

void readMargins(const Value& v, float zoom, float (&nine)[4]) {
  for (size_t i = 0; i < 4; ++i) nine[i] = float(std::clamp(v["nine"].at(i).number(), 0.0, 4096.0)) / zoom;
}

// None when the rectangle doesn't lie in the picture.
FrameRef readFrame(const Value& v, const TextureRef& texture, float zoom) {
  const auto& at = v["at"];
  const double x = at.at(0).number(), y = at.at(1).number(), w = at.at(2).number(), h = at.at(3).number();
  // The whole test is negated so that a NaN in the rectangle is refused as well.
  if (!(x >= 0 && y >= 0 && w > 0 && h > 0 && x + w <= texture->width() && y + h <= texture->height()))
    return nullptr;
  Frame f;
  f.texture = texture;
  f.turned = v["turned"].truth();
  // w and h are as the rectangle lies in the texture. A turned one of 20 by 50 pixels is shown 50
  // wide and 20 high.
  const float width = float(f.turned ? h : w), height = float(f.turned ? w : h);
  const auto& whole = v["whole"];
  const auto size = [&](size_t i, float fallback) {
    return float(std::clamp(whole.at(i).number(double(fallback)), 0.0, double(kLargestPicture)));
  };
  // Width, height, left and top of the untrimmed picture, in pixels. Without them the frame is its
  // own whole, with no empty border.
  const float wholeWidth = size(0, width), wholeHeight = size(1, height), left = size(2, 0), top = size(3, 0);
  f.size = {wholeWidth / zoom, wholeHeight / zoom};
  // The description counts from the top, the frame from the bottom. Whole height 100, top 10 and
  // height 60 leave 30 below, which is 15 at zoom 2.
  f.part = {left / zoom, (wholeHeight - top - height) / zoom, width / zoom, height / zoom};
  f.pivot = {f.size.width / 2, f.size.height / 2};
  if (v.has("pivot"))
    f.pivot = {float(v["pivot"].at(0).number()) / zoom,
               (wholeHeight - float(v["pivot"].at(1).number())) / zoom};
  f.u0 = float(x / texture->width()), f.u1 = float((x + w) / texture->width());
  f.v0 = float(y / texture->height()), f.v1 = float((y + h) / texture->height());
  readMargins(v, zoom, f.nine);
  return std::make_shared<Frame>(f);
}

// Sheets may share a picture; some are read by the worker.
TextureRef openTexture(const std::string& file) {
  // The lock is held until the new texture is in the table, so two threads asking for one file get
  // the same object. The table holds weak references: a texture goes with its last user and is
  // made anew at the next request.
  static std::mutex mutex;
  static std::map<std::string, std::weak_ptr<Texture>> open;
  const std::lock_guard lock(mutex);
  TextureRef texture = open[file].lock();
  if (texture) return texture;
  if (const auto size = pngFileSize(files().fullPath(file)))
    open[file] = texture = std::make_shared<Texture>(file, size->width, size->height);
  return texture;
}

}  // namespace

FrameRef Sheet::find(std::string_view name) const {
  if (!name.empty() && name.front() == '#') name.remove_prefix(1);
  const auto found = frames.find(name);
  return found == frames.end() ? nullptr : found->second;
}

std::shared_ptr<Sheet> readSheet(std::string_view file) {
  const std::string name(file);
  const auto text = files().tryRead(file);
  const auto value = text ? Value::parse(*text) : std::nullopt;
  if (!value || !value->isMap()) {
    logOnce((text ? "sheet is damaged: " : "sheet is missing: ") + name);
    return nullptr;
  }
  // Keeps the slash, "ui/a.json" giving "ui/". Without a slash npos + 1 wraps to 0 and the folder
  // is empty.
  const std::string folder = name.substr(0, name.find_last_of('/') + 1);
  auto sheet = std::make_shared<Sheet>();
  sheet->texture = openTexture(folder + (*value)["picture"].text());
  if (!sheet->texture) {
    logOnce("picture of the sheet is missing or damaged: " + name);
    return nullptr;
  }
  const float zoom = zoomOf(*value);
  for (const auto& [frame, about] : (*value)["frames"].entries()) {
    if (auto made = readFrame(about, sheet->texture, zoom))
      sheet->frames[frame] = std::move(made);
    else
      logOnce("frame lies outside its picture: " + frame + " in " + name);
  }
  return sheet;
}

FrameRef readPicture(std::string_view file) {
  const std::string name(file);
  const TextureRef texture = openTexture(name);
  if (!texture) return nullptr;
  Value about = Value::parse(files().read(name + ".json")).value_or(Value());
  // The rectangle is set last, over any in the description: a single file is shown whole.
  about.set("at", Value::List{0, 0, texture->width(), texture->height()});
  return readFrame(about, texture, zoomOf(about));
}

}  // namespace engine
