/*
 * Reads and writes PNG files through libpng. pngSize checks the header by itself, and readPng
 * allocates the picture from its answer before libpng sees a byte. Errors inside libpng leave by a
 * long jump to decode or encode, so the buffers and row pointers belong to their callers, which
 * also free libpng's structures.
 */
#include "engine/draw/pixels.h"

#include <png.h>

#include <algorithm>
#include <csetjmp>
#include <cstdio>
#include <cstring>
#include <filesystem>

namespace engine {
namespace {

// 8 bytes of signature, then 4 of length, 4 of type, 13 of data and 4 of checksum.
constexpr size_t kHeader = 33;  // signature and first chunk

struct Source {
  const char* at;
  size_t left;
};

void readBytes(png_structp png, png_bytep out, size_t count) {
  auto& source = *static_cast<Source*>(png_get_io_ptr(png));
  // Doesn't return: png_error ends in fail, which jumps back into decode.
  if (source.left < count) png_error(png, "cut off");
  std::memcpy(out, source.at, count);
  source.at += count;
  source.left -= count;
}

[[noreturn]] void fail(png_structp png, png_const_charp) { std::longjmp(png_jmpbuf(png), 1); }
// Replaces libpng's own handler, which would print warnings to the error output.
void ignore(png_structp, png_const_charp) {}

// No object with a destructor lives here: the library leaves by a long jump.
bool decode(png_structp png, png_infop info, Pixels& image, png_bytepp rows) {
  if (setjmp(png_jmpbuf(png))) return false;
  png_read_info(png, info);
  // The steps up to the filler bring palette, gray, 16-bit and alpha-less pictures to one form of
  // four bytes a pixel, with 255 where alpha is lacking.
  png_set_expand(png);
  png_set_strip_16(png);
  png_set_gray_to_rgb(png);
  png_set_bgr(png);
  png_set_add_alpha(png, 0xff, PNG_FILLER_AFTER);
  png_set_interlace_handling(png);
  png_read_update_info(png, info);
  // The rows were allocated for exactly this many bytes; a longer one would be written past its
  // end.
  if (png_get_rowbytes(png, info) != size_t(image.width) * 4) return false;
  png_read_image(png, rows);
  return true;
}

bool encode(png_structp png, png_infop info, const Pixels& image, png_bytepp rows, FILE* file) {
  if (setjmp(png_jmpbuf(png))) return false;
  png_init_io(png, file);
  png_set_compression_level(png, 3);
  png_set_IHDR(png, info, png_uint_32(image.width), png_uint_32(image.height), 8, PNG_COLOR_TYPE_RGB,
               PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
  png_write_info(png, info);
  png_set_bgr(png);
  // Skips the fourth byte of each pixel, so alpha is not saved.
  png_set_filler(png, 0, PNG_FILLER_AFTER);
  png_write_image(png, rows);
  png_write_end(png, nullptr);
  return true;
}

// The pointers lead into the image's own memory and hold only while that stays in place. The const
// is cast away for libpng's sake; encode only reads through them.
std::vector<png_bytep> rowsOf(const Pixels& image) {
  std::vector<png_bytep> rows(size_t(image.height));
  for (int y = 0; y < image.height; ++y) rows[size_t(y)] = const_cast<png_bytep>(image.row(y));
  return rows;
}

}  // namespace

std::optional<ImageSize> pngSize(std::string_view bytes) {
  if (bytes.size() < kHeader || bytes.substr(0, 8) != "\x89PNG\r\n\x1a\n" || bytes.substr(12, 4) != "IHDR")
    return std::nullopt;
  const auto number = [&](size_t at) {
    uint32_t n = 0;
    // Highest byte first: 0, 0, 2, 128 gives 640. The cast keeps bytes above 127 from turning
    // negative.
    for (size_t i = 0; i < 4; ++i) n = n << 8 | uint8_t(bytes[at + i]);
    return n;
  };
  const uint32_t width = number(16), height = number(20);
  // Compared while still unsigned, so that huge values can't become negative ints and pass.
  if (width < 1 || height < 1 || width > kLargestPicture || height > kLargestPicture) return std::nullopt;
  return ImageSize{int(width), int(height)};
}

std::optional<ImageSize> pngFileSize(const std::string& path) {
  FILE* file = std::fopen(path.c_str(), "rb");
  if (!file) return std::nullopt;
  char bytes[kHeader];
  const size_t got = std::fread(bytes, 1, kHeader, file);
  std::fclose(file);
  // A short file hands over fewer bytes, which pngSize refuses.
  return pngSize({bytes, got});
}

Pixels readPng(std::string_view bytes, bool* whole) {
  if (whole) *whole = false;
  const auto size = pngSize(bytes);
  // A bad header gives an empty picture; damage further on gives one of full size whose unread
  // pixels stay 0. Only whole tells the latter from a good one.
  if (!size) return {};
  Pixels image(size->width, size->height);
  auto rows = rowsOf(image);
  Source source{bytes.data(), bytes.size()};
  png_structp png = png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, fail, ignore);
  png_infop info = png ? png_create_info_struct(png) : nullptr;
  if (info) {
    png_set_read_fn(png, &source, readBytes);
    png_set_user_limits(png, kLargestPicture, kLargestPicture);
    const bool good = decode(png, info, image, rows.data());
    if (whole) *whole = good;
  }
  png_destroy_read_struct(&png, &info, nullptr);
  return image;
}

bool writePng(const std::string& path, const Pixels& image) {
  std::error_code error;
  const auto folder = std::filesystem::path(path).parent_path();
  if (!folder.empty()) std::filesystem::create_directories(folder, error);
  FILE* file = std::fopen(path.c_str(), "wb");
  if (!file) return false;
  auto rows = rowsOf(image);
  png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, fail, ignore);
  png_infop info = png ? png_create_info_struct(png) : nullptr;
  const bool good = info && encode(png, info, image, rows.data(), file);
  png_destroy_write_struct(&png, &info);
  // fclose comes first so that the file is closed even after a failed encode; its own failure
  // counts, since the last bytes may be written only then.
  return std::fclose(file) == 0 && good;
}

}  // namespace engine
