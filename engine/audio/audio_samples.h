#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace engine {

// A recorded sound as numbers from -1 to 1.
struct AudioSamples {
  int channels = 1;
  // Frames in a second; each frame has one sample for each channel.
  int frequency = 44100;
  std::vector<float> samples;

  std::size_t GetFrameCount() const { return samples.size() / static_cast<std::size_t>(channels); }
  float GetLength() const {
    return static_cast<float>(GetFrameCount()) / static_cast<float>(frequency);
  }
};

// Both raise a format error for anything else, and for more than two channels. May be called from
// any thread.
AudioSamples DecodeOgg(std::span<const std::uint8_t> bytes);
// Whole numbers of 8 to 32 bits, or floating-point ones.
AudioSamples DecodeWav(std::span<const std::uint8_t> bytes);

}  // namespace engine
