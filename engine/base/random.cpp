#include "engine/base/random.h"

#include <cmath>

namespace engine {
namespace {

std::uint64_t MakeSeed() {
  std::random_device device;
  return (std::uint64_t{device()} << 32) | device();
}

}  // namespace

Random::Random() : Random(MakeSeed()) {
}

int Random::Range(int from, int to) {
  const std::int64_t size = std::int64_t{to} - from;
  const auto count = static_cast<std::uint64_t>(size < 0 ? -size : size);
  if (count == 0) {
    return from;
  }
  // Scale a random 64-bit number to a number from 0 to count - 1. All results are practically
  // equally likely. Don't use std::uniform_int_distribution, because its results for the same seed
  // depend on the standard library.
  const unsigned __int128 scaled = static_cast<unsigned __int128>(generator_()) * count;
  const auto offset = static_cast<std::int64_t>(scaled >> 64);
  return static_cast<int>(size < 0 ? from - offset : from + offset);
}

float Random::Range(float from, float to) {
  return std::lerp(from, to, GetValue());
}

float Random::GetValue() {
  // Use 24 random bits, because a float can hold them without rounding. Both 0 and 1 are possible
  // results.
  constexpr std::uint64_t steps = (1u << 24) - 1;
  return static_cast<float>(generator_() >> 40) / static_cast<float>(steps);
}

}  // namespace engine
