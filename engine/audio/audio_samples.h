#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace engine {

// A recorded sound as numbers from -1 to 1.
struct AudioSamples {
  int channels = 1;
  // Frames per second. Each frame has one sample per channel.
  int frequency = 44100;
  std::vector<float> samples;

  std::size_t GetFrameCount() const { return samples.size() / static_cast<std::size_t>(channels); }
  float GetLength() const {
    return static_cast<float>(GetFrameCount()) / static_cast<float>(frequency);
  }
};

// DecodeOgg and DecodeWav throw FormatError if the file has another type, or if the sound has more
// than two channels. They can be called from any thread.
AudioSamples DecodeOgg(std::span<const std::uint8_t> bytes);
// Supports integer samples of 8 to 32 bits, and floating-point samples.
AudioSamples DecodeWav(std::span<const std::uint8_t> bytes);

}  // namespace engine
