#pragma once

#include <cstdint>
#include <random>

namespace engine {

// A random number generator. The game's own is GetService<Random>(), which has a new seed in every
// run. With a fixed seed, the numbers are the same on every machine. Don't use this class for
// secrets: see GetRandomBytes in engine/platform/cryptography.h.
class Random {
 public:
  Random();
  explicit Random(std::uint64_t seed) : generator_(seed) {}

  void SetSeed(std::uint64_t seed) { generator_.seed(seed); }

  // Returns a random integer from `from` (included) to `to` (excluded). All are equally likely.
  // `to` may be lower than `from`. Returns `from` if they are equal.
  int Range(int from, int to);

  // Returns a uniformly distributed number between the limits, both included.
  float Range(float from, float to);

  // Returns a uniformly distributed number from 0 to 1, both included.
  float GetValue();

 private:
  std::mt19937_64 generator_;
};

}  // namespace engine
