#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>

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
  using Clock = std::chrono::steady_clock;

  void Open();
  void Close();
  void Reopen();
  bool IsLost() const;
  static void Fill(void* self, std::uint8_t* target, int length);

  AudioOutput& output_;
  // 0 without one.
  std::uint32_t device_ = 0;
  int frequency_ = 0;
  // A system's default device can work without being in its list.
  bool isListed_ = false;
  bool hasSystem_ = false;
  // Since the start, even if it is lost by now.
  bool hasDevice_ = false;
  Clock::time_point nextLook_{};
  // Whether the device has asked for sound since this was last cleared.
  std::atomic<bool> isAnswering_ = false;
};

}  // namespace engine
