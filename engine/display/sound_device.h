#pragma once

#include <memory>

#include "engine/audio/audio_output.h"

namespace engine {

// Plays the sound of an AudioOutput on the system's sound device, if there is one. Must be
// destroyed before the AudioOutput.
class SoundDevice {
 public:
  explicit SoundDevice(AudioOutput& output);
  ~SoundDevice();
  SoundDevice(const SoundDevice&) = delete;
  SoundDevice& operator=(const SoundDevice&) = delete;

  // Call this after each frame.
  void Update();

 private:
  class Connection;

  AudioOutput& output_;
  std::shared_ptr<Connection> connection_;
};

}  // namespace engine
