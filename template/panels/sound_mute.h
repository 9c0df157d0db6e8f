#pragma once

#include <memory>

namespace Template {

// Mutes the game while any handle exists. Destroying this object restores the volume, even if there
// are still handles.
class SoundMute {
 public:
  SoundMute();
  ~SoundMute();
  SoundMute(const SoundMute&) = delete;
  SoundMute& operator=(const SoundMute&) = delete;

  using Handle = std::shared_ptr<void>;
  [[nodiscard]] Handle Mute();
  bool IsMuted() const { return !handle_.expired(); }

  // From 0 to 1. While the game is muted, a new volume takes effect only afterwards.
  float GetVolume() const { return *volume_; }
  void SetVolume(float volume);

 private:
  // Empty unless the game is muted. Mute returns copies of this handle.
  std::weak_ptr<void> handle_;
  std::shared_ptr<float> volume_;
};

}  // namespace Template
