#pragma once

#include <memory>

namespace Template {

// Silences the game for as long as anybody wants it. Its end gives the sound back, whoever still
// holds a handle.
class SoundMute {
 public:
  SoundMute();
  ~SoundMute();
  SoundMute(const SoundMute&) = delete;
  SoundMute& operator=(const SoundMute&) = delete;

  using Handle = std::shared_ptr<void>;
  [[nodiscard]] Handle Mute();
  bool IsMuted() const { return !handle_.expired(); }

  // 0 to 1. Heard as soon as nothing mutes the game.
  float GetVolume() const { return *volume_; }
  void SetVolume(float volume);

 private:
  // Shared by all who mute.
  std::weak_ptr<void> handle_;
  std::shared_ptr<float> volume_;
};

}  // namespace Template
