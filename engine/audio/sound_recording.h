#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

#include "engine/audio/audio_output.h"

namespace engine {

// Writes what would be heard into a WAV file, frame by frame, at whatever speed these run.
class SoundRecording {
 public:
  SoundRecording(AudioOutput& output, std::filesystem::path file);

  // After each frame, with its length.
  void Continue(double seconds);
  void Save() const;

 private:
  AudioOutput& output_;
  std::filesystem::path file_;
  double wantedSeconds_ = 0;
  std::vector<std::int16_t> samples_;
  std::vector<float> mixed_;
};

}  // namespace engine
