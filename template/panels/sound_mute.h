#pragma once

#include <memory>

namespace Template {

// Mutes the game until all handles that Mute has returned are destroyed. Destroying this object
// restores the volume, even if there are still handles.
class SoundMute {
 public:
  SoundMute();
  ~SoundMute();
  SoundMute(const SoundMute&) = delete;
  SoundMute& operator=(const SoundMute&) = delete;

  using Handle = std::shared_ptr<void>;
  [[nodiscard]] Handle Mute();
  bool IsMuted() const { return !handle_.expired(); }

  // The volume is from 0 to 1. If it is set while the game is muted, it takes effect when the game
  // is no longer muted.
  float GetVolume() const { return *volume_; }
  void SetVolume(float volume);

 private:
  // Refers to the handle that Mute returns. The game stays muted until all copies of that handle
  // are destroyed.
  std::weak_ptr<void> handle_;
  std::shared_ptr<float> volume_;
};

}  // namespace Template
