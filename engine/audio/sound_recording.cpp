#include "engine/audio/sound_recording.h"

#include <cmath>
#include <utility>

#include "engine/platform/files.h"

namespace engine {

namespace {

constexpr std::uint32_t frequency = 48000;
constexpr std::uint32_t channels = 2;

}  // namespace

SoundRecording::SoundRecording(AudioOutput& output, std::filesystem::path file)
    : output_(output), file_(std::move(file)) {
}

void SoundRecording::Continue(double seconds) {
  // Round the total length, not the length of each frame. Otherwise, the errors would add up.
  totalSeconds_ += seconds;
  const auto totalFrames = static_cast<std::size_t>(std::llround(totalSeconds_ * frequency));
  output_.Update();
  mixed_.resize(totalFrames * channels - samples_.size());
  output_.Mix(mixed_, frequency);
  constexpr float maxSample = 32767;
  for (const float sample : mixed_) {
    samples_.push_back(static_cast<std::int16_t>(std::lround(sample * maxSample)));
  }
}

void SoundRecording::Save() const {
  std::vector<std::uint8_t> bytes;
  const auto addText = [&bytes](const char* text) { bytes.insert(bytes.end(), text, text + 4); };
  const auto addNumber = [&bytes](std::uint32_t number, int size) {
    for (int place = 0; place < size; ++place) {
      bytes.push_back(static_cast<std::uint8_t>(number >> (8 * place)));
    }
  };
  constexpr std::uint32_t sampleSize = sizeof(std::int16_t);
  // How many bytes follow the first length in the file, without the samples.
  constexpr std::uint32_t headSize = 36;
  constexpr std::uint32_t formatSize = 16;
  constexpr std::uint32_t integerSamples = 1;
  const auto dataSize = static_cast<std::uint32_t>(samples_.size() * sampleSize);
  addText("RIFF");
  addNumber(headSize + dataSize, 4);
  addText("WAVE");
  addText("fmt ");
  addNumber(formatSize, 4);
  addNumber(integerSamples, 2);
  addNumber(channels, 2);
  addNumber(frequency, 4);
  addNumber(frequency * channels * sampleSize, 4);  // Bytes per second.
  addNumber(channels * sampleSize, 2);              // Bytes per frame.
  addNumber(8 * sampleSize, 2);                     // Bits per sample.
  addText("data");
  addNumber(dataSize, 4);
  for (const std::int16_t sample : samples_) {
    addNumber(static_cast<std::uint16_t>(sample), sampleSize);
  }
  WriteFile(file_, bytes);
}

}  // namespace engine
