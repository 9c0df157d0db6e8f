#pragma once

#include <memory>

#include "engine/audio/audio_output.h"

namespace engine {

// Makes the audio output heard. Without a device there is silence, and nothing else is different.
// Ends before the output does.
class SoundDevice {
 public:
  explicit SoundDevice(AudioOutput& output);
  ~SoundDevice();
  SoundDevice(const SoundDevice&) = delete;
  SoundDevice& operator=(const SoundDevice&) = delete;

  // After each frame.
  void Update();

 private:
  class Connection;

  AudioOutput& output_;
  std::shared_ptr<Connection> connection_;
};

}  // namespace engine
