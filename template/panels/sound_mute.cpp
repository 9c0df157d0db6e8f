#include "template/panels/sound_mute.h"

#include "engine/audio/audio_output.h"
#include "engine/base/services.h"

namespace Template {

namespace {

class MuteGuard {
 public:
  explicit MuteGuard(std::weak_ptr<float> volume) : volume_(std::move(volume)) {
    engine::GetService<engine::AudioOutput>().volume = 0;
  }
  MuteGuard(const MuteGuard&) = delete;
  MuteGuard& operator=(const MuteGuard&) = delete;
  ~MuteGuard() {
    // Do nothing if the SoundMute has been destroyed. Its destructor has already restored the
    // volume, and a new SoundMute may be muting the game now.
    if (const std::shared_ptr<float> volume = volume_.lock()) {
      engine::GetService<engine::AudioOutput>().volume = *volume;
    }
  }

 private:
  std::weak_ptr<float> volume_;
};

}  // namespace

SoundMute::SoundMute()
    : volume_(std::make_shared<float>(engine::GetService<engine::AudioOutput>().volume)) {
}

SoundMute::~SoundMute() {
  if (IsMuted()) {
    engine::GetService<engine::AudioOutput>().volume = *volume_;
  }
}

SoundMute::Handle SoundMute::Mute() {
  Handle handle = handle_.lock();
  if (handle == nullptr) {
    handle = std::make_shared<MuteGuard>(volume_);
    handle_ = handle;
  }
  return handle;
}

void SoundMute::SetVolume(float volume) {
  *volume_ = volume;
  if (!IsMuted()) {
    engine::GetService<engine::AudioOutput>().volume = volume;
  }
}

}  // namespace Template
