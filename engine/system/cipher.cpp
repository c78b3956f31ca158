/*
 * Turns whole buffers into digests, base64 text, packed or enciphered bytes, and back where there
 * is a way back. Digests and HMAC come from OpenSSL and are given as hexadecimal text, packing
 * comes from zlib; base64 and the cipher are worked out here. The ways back, unbase64(), inflate()
 * and decipher(), test their input and give nothing when it doesn't fit. No state outlives a call.
 */
#include "engine/system/cipher.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <zlib.h>

#include <cstdint>
#include <cstring>
#include <fstream>
#include <vector>

namespace engine {
namespace {

std::string hexText(const unsigned char* bytes, size_t count) {
  std::string out;
  for (size_t i = 0; i < count; ++i) {
    out += "0123456789abcdef"[bytes[i] >> 4];
    out += "0123456789abcdef"[bytes[i] & 15];
  }
  return out;
}

struct Digest {
  EVP_MD_CTX* context = EVP_MD_CTX_new();
  Digest() { EVP_DigestInit_ex(context, EVP_md5(), nullptr); }
  ~Digest() { EVP_MD_CTX_free(context); }
  void add(const char* bytes, size_t count) { EVP_DigestUpdate(context, bytes, count); }
  // Finishes the digest, so it comes once, after the last add().
  std::string text() {
    unsigned char out[EVP_MAX_MD_SIZE];
    unsigned count = 0;
    EVP_DigestFinal_ex(context, out, &count);
    return hexText(out, count);
  }
};

constexpr char kDigits[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

int digitOf(char c) {
  if (c >= 'A' && c <= 'Z') return c - 'A';
  if (c >= 'a' && c <= 'z') return c - 'a' + 26;
  if (c >= '0' && c <= '9') return c - '0' + 52;
  return c == '+' ? 62 : c == '/' ? 63 : -1;
}

struct Key {
  uint32_t word[4] = {};
  // A shorter text leaves the rest of the 16 bytes zero, a longer one counts by its first 16.
  explicit Key(std::string_view text) { std::memcpy(word, text.data(), std::min<size_t>(16, text.size())); }
};

constexpr uint32_t kDelta = 0x9E3779B9;

// z is the word to the left of the one being changed, y the one to its right, going round at both
// ends.
uint32_t mix(uint32_t z, uint32_t y, uint32_t sum, uint32_t p, uint32_t e, const Key& key) {
  return (((z >> 5) ^ (y << 2)) + ((y >> 3) ^ (z << 4))) ^ ((sum ^ y) + (key.word[(p & 3) ^ e] ^ z));
}

}  // namespace

std::string md5(std::string_view bytes) {
  Digest digest;
  digest.add(bytes.data(), bytes.size());
  return digest.text();
}

std::string md5File(const std::string& path) {
  std::ifstream in(path, std::ios::binary);
  if (!in) return {};
  Digest digest;
  std::vector<char> part(1 << 16);
  // The last read falls short and fails, yet its bytes count: 100000 bytes come as 65536 and
  // 34464.
  while (in.read(part.data(), std::streamsize(part.size())) || in.gcount() > 0)
    digest.add(part.data(), size_t(in.gcount()));
  return digest.text();
}

std::string hmacSha256(std::string_view key, std::string_view bytes) {
  unsigned char out[EVP_MAX_MD_SIZE];
  unsigned count = 0;
  HMAC(EVP_sha256(), key.data(), int(key.size()), reinterpret_cast<const unsigned char*>(bytes.data()),
       bytes.size(), out, &count);
  return hexText(out, count);
}

std::string base64(std::string_view bytes) {
  std::string out;
  out.reserve((bytes.size() + 2) / 3 * 4);
  for (size_t i = 0; i < bytes.size(); i += 3) {
    uint32_t group = 0;
    for (size_t k = 0; k < 3; ++k) group = group << 8 | (i + k < bytes.size() ? uint8_t(bytes[i + k]) : 0);
    // "M" alone makes the group 0x4D0000: digits 19 and 16, then two places past the end, so
    // "TQ==".
    for (size_t k = 0; k < 4; ++k) out += i + k > bytes.size() ? '=' : kDigits[(group >> (18 - 6 * k)) & 63];
  }
  return out;
}

std::optional<std::string> unbase64(std::string_view text) {
  std::string out;
  out.reserve(text.size() / 4 * 3);
  uint32_t group = 0;
  int digits = 0, fill = 0;
  for (const char c : text) {
    if (c == '\n' || c == '\r') continue;
    const int digit = c == '=' ? 0 : digitOf(c);
    // fill is never set back, so a padded group must be the last: a digit after it is refused
    // here, more '=' by the checks below.
    if (digit < 0 || (fill > 0 && c != '=')) return std::nullopt;
    fill += c == '=';
    group = group << 6 | uint32_t(digit);
    if (++digits == 4) {
      if (fill > 2) return std::nullopt;
      for (int k = 0; k < 3 - fill; ++k) out += char(group >> (16 - 8 * k));
      group = 0;
      digits = 0;
    }
  }
  if (digits != 0) return std::nullopt;
  return out;
}

std::string deflate(std::string_view bytes) {
  uLongf size = compressBound(uLong(bytes.size()));
  std::string out(size, '\0');
  compress2(reinterpret_cast<Bytef*>(out.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()),
            uLong(bytes.size()), 6);
  out.resize(size);
  return out;
}

std::optional<std::string> inflate(std::string_view bytes, size_t most) {
  z_stream stream{};
  if (inflateInit(&stream) != Z_OK) return std::nullopt;
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = uInt(bytes.size());
  std::string out;
  char part[1 << 15];
  int state = Z_OK;
  // Stops one part of 32768 bytes past most at the latest, so that a small input can't fill the
  // memory.
  while (state == Z_OK && out.size() <= most) {
    stream.next_out = reinterpret_cast<Bytef*>(part);
    stream.avail_out = sizeof part;
    // The leading :: calls zlib's function, not this one. Input cut short ends in Z_BUF_ERROR and
    // so gives nothing.
    state = ::inflate(&stream, Z_NO_FLUSH);
    out.append(part, sizeof part - stream.avail_out);
  }
  inflateEnd(&stream);
  if (state != Z_STREAM_END || out.size() > most) return std::nullopt;
  return out;
}

// XXTEA over little-endian words; the last word holds the length of the text.
std::string encipher(std::string_view bytes, std::string_view keyText) {
  if (bytes.empty()) return {};
  const Key key(keyText);
  // Five bytes take two words, zero-filled, and one more for the length: 12 bytes in the end.
  std::vector<uint32_t> v((bytes.size() + 3) / 4 + 1);
  std::memcpy(v.data(), bytes.data(), bytes.size());
  const uint32_t n = uint32_t(v.size());
  v[n - 1] = uint32_t(bytes.size());
  uint32_t z = v[n - 1], sum = 0;
  for (uint32_t round = 6 + 52 / n; round > 0; --round) {
    sum += kDelta;
    const uint32_t e = (sum >> 2) & 3;
    // Each word is mixed with its left neighbour as just changed and with its right one; for the
    // last word that is v[0], already changed in this round. Hence decipher() must go from the
    // last word down.
    for (uint32_t p = 0; p < n; ++p) z = v[p] += mix(z, v[p + 1 < n ? p + 1 : 0], sum, p, e, key);
  }
  return std::string(reinterpret_cast<const char*>(v.data()), n * 4);
}

std::optional<std::string> decipher(std::string_view bytes, std::string_view keyText) {
  if (bytes.size() < 8 || bytes.size() % 4 != 0) return std::nullopt;
  const Key key(keyText);
  std::vector<uint32_t> v(bytes.size() / 4);
  std::memcpy(v.data(), bytes.data(), bytes.size());
  const uint32_t n = uint32_t(v.size());
  uint32_t y = v[0];
  // Begins with the sum of the last round, modulo 2^32, and takes the rounds back; for three words
  // there are 6 + 52 / 3 = 23.
  for (uint32_t sum = (6 + 52 / n) * kDelta; sum != 0; sum -= kDelta) {
    const uint32_t e = (sum >> 2) & 3;
    for (uint32_t p = n; p-- > 0;) y = v[p] -= mix(v[p > 0 ? p - 1 : n - 1], y, sum, p, e, key);
  }
  const size_t length = v[n - 1];
  // Three words leave 8 bytes for the text, so the length must be 5 to 8. A wrong key is noticed
  // here alone, by a length that doesn't fit.
  if (length > (n - 1) * 4 || length + 3 < (n - 1) * 4) return std::nullopt;
  return std::string(reinterpret_cast<const char*>(v.data()), length);
}

}  // namespace engine
