// The game's dice. One source, seeded at the start or by a test; ids that others must not guess come from the
// system's secure source instead.
#pragma once
#include <cstdint>
#include <string>

namespace engine {

class Random {
 public:
  explicit Random(uint64_t seed = 1) { reseed(seed); }
  void reseed(uint64_t seed);
  uint64_t bits();
  double real();                             // [0, 1)
  int64_t whole(int64_t low, int64_t high);  // both ends possible; swapped ends are put right
  uint64_t state() const { return state_; }  // part of a run's hash

 private:
  uint64_t state_ = 1;
};

Random& dice();  // the game's one source

std::string secureBytes(size_t count);
std::string secureHex(size_t digits);  // lower-case hexadecimal digits

}  // namespace engine
