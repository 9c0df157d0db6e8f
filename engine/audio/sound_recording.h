#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

#include "engine/audio/audio_output.h"

namespace engine {

// Records the game's sound to a WAV file. Uses the length of the frames instead of real time, so
// the recording is correct even if the frames run faster or slower.
class SoundRecording {
 public:
  SoundRecording(AudioOutput& output, std::filesystem::path file);

  // Call this after each frame, with the frame's length.
  void Continue(double seconds);
  void Save() const;

 private:
  AudioOutput& output_;
  std::filesystem::path file_;
  double totalSeconds_ = 0;
  std::vector<std::int16_t> samples_;
  std::vector<float> mixed_;
};

}  // namespace engine
