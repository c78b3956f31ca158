#include "engine/base/random.h"

#include <openssl/rand.h>

#include <cstdlib>
#include <utility>

namespace engine {

void Random::reseed(uint64_t seed) { state_ = seed; }

// splitmix64: one word of state, good spread, the same on every machine.
uint64_t Random::bits() {
  uint64_t z = (state_ += 0x9E3779B97F4A7C15ull);
  z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9ull;
  z = (z ^ (z >> 27)) * 0x94D049BB133111EBull;
  return z ^ (z >> 31);
}

double Random::real() { return double(bits() >> 11) * 0x1.0p-53; }

int64_t Random::whole(int64_t low, int64_t high) {
  if (low > high) std::swap(low, high);
  const uint64_t span = uint64_t(high) - uint64_t(low) + 1;
  return span == 0 ? int64_t(bits()) : int64_t(uint64_t(low) + bits() % span);
}

Random& dice() {
  static Random random;
  return random;
}

std::string secureBytes(size_t count) {
  std::string bytes(count, '\0');
  // Without its random source a system can't be trusted with keys at all.
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), int(count)) != 1) std::abort();
  return bytes;
}

std::string secureHex(size_t digits) {
  std::string out;
  for (const char c : secureBytes((digits + 1) / 2)) {
    out += "0123456789abcdef"[uint8_t(c) >> 4];
    out += "0123456789abcdef"[uint8_t(c) & 15];
  }
  out.resize(digits);
  return out;
}

}  // namespace engine
