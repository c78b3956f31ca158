// The few filters that instruments are made of.
#pragma once
#include <algorithm>
#include <cmath>
#include <numbers>

#include "tools/content/sound/wave.h"

namespace content {

class LowPass {
 public:
  explicit LowPass(double pitch) { set(pitch); }
  void set(double pitch) { k_ = 1 - std::exp(-2 * std::numbers::pi * pitch / kRate); }
  double operator()(double x) { return y_ += k_ * (x - y_); }

 private:
  double k_ = 1, y_ = 0;
};

class HighPass {
 public:
  explicit HighPass(double pitch) : low_(pitch) {}
  double operator()(double x) { return x - low_(x); }

 private:
  LowPass low_;
};

// Lets a band pass, its middle at full strength; the sharper, the narrower. The middle may move.
class Band {
 public:
  Band(double pitch, double sharp) : sharp_(sharp) { set(pitch); }
  void set(double pitch) {
    g_ = std::tan(std::numbers::pi * std::min(pitch, kRate * 0.45) / kRate);
    a_ = 1 / (1 + g_ * (g_ + 1 / sharp_));
  }
  double operator()(double x) {
    const double v3 = x - two_, v1 = a_ * one_ + a_ * g_ * v3, v2 = two_ + g_ * v1;
    one_ = 2 * v1 - one_, two_ = 2 * v2 - two_;
    return v1 / sharp_;
  }

 private:
  double sharp_, g_ = 0, a_ = 0, one_ = 0, two_ = 0;
};

}  // namespace content
