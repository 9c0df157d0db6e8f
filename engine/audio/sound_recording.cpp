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
  totalSeconds_ += seconds;
  const auto wanted = static_cast<std::size_t>(std::llround(totalSeconds_ * frequency)) * channels;
  output_.Update();
  mixed_.resize(wanted - samples_.size());
  output_.Mix(mixed_, frequency);
  for (const float sample : mixed_) {
    samples_.push_back(static_cast<std::int16_t>(std::lround(sample * 32767)));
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
  addNumber(frequency * channels * sampleSize, 4);
  addNumber(channels * sampleSize, 2);
  addNumber(8 * sampleSize, 2);
  addText("data");
  addNumber(dataSize, 4);
  for (const std::int16_t sample : samples_) {
    addNumber(static_cast<std::uint16_t>(sample), sampleSize);
  }
  WriteFile(file_, bytes);
}

}  // namespace engine
