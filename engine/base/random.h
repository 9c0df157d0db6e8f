#pragma once

#include <cstdint>
#include <random>

namespace engine {

// The game's random numbers. A service, seeded anew in every run; with a seed of one's own the
// numbers repeat exactly, on any machine. Separate instances serve as generators of their own. Not
// for secrets: see GetRandomBytes in engine/platform/cryptography.h.
class Random {
 public:
  Random();
  explicit Random(std::uint64_t seed) : generator_(seed) {}

  void SetSeed(std::uint64_t seed) { generator_.seed(seed); }

  // Uniform from the first limit, included, to the second, excluded. Equal limits give that value;
  // the second may be the lower one.
  int Range(int from, int to);

  // Uniform between the limits, both included.
  float Range(float from, float to);

  // Uniform in [0, 1], both ends included.
  float GetValue();

 private:
  std::mt19937_64 generator_;
};

}  // namespace engine
