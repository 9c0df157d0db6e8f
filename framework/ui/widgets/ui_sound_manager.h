#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/audio/audio_output.h"
#include "engine/audio/audio_source.h"
#include "framework/kernel/manager.h"
#include "framework/ui/data/button_sound.h"

namespace Brumbold::Ui {

// Plays the short sounds of the user interface, without a position in space. It adds an audio
// listener if no scene has one, and reuses audio sources that have finished playing.
class UiSoundManager final : public Manager {
 public:
  ENGINE_BASES(UiSoundManager, Manager);

  using ButtonSound = Ui::ButtonSound;

  // Controls a sound that was played. Has no effect once the sound has ended, or if it never
  // started.
  class ISound {
   public:
    virtual ~ISound() = default;

    virtual void Stop() = 0;
    virtual bool IsPlaying() const = 0;
    virtual float GetVolume() const = 0;
    virtual void SetVolume(float volume) = 0;
  };

  // Plays nothing if there is no clip or while sounds are disabled.
  std::shared_ptr<ISound> Play(ButtonSound buttonSound, float volume);
  std::shared_ptr<ISound> Play(const engine::Ref<engine::AudioClip>& clip, float volume);
  void StopAll();

  void SetButtonSound(ButtonSound buttonSound, const engine::Ref<engine::AudioClip>& clip);
  // The mixer group for all sounds. May be empty.
  void SetOutputAudioMixerGroup(const engine::Ref<engine::AudioMixerGroup>& audioMixerGroup);

  // From 0 to 1. Multiplied with the volume of each sound.
  float GetVolume() const { return volume_; }
  void SetVolume(float volume);

  // While disabled, no new sounds start, but sounds that are already playing continue.
  bool IsSoundEnabled() const { return soundEnabled_; }
  void SetSoundEnabled(bool enabled) { soundEnabled_ = enabled; }

  void OnInitialise() override;
  void OnShutdown() override;

 private:
  class Sound;
  struct PooledSource {
    engine::Ref<engine::AudioSource> source;
    // The last sound that was played on the source.
    std::shared_ptr<Sound> sound;
  };

  void AcquireListener();
  void ReleaseListener();
  PooledSource& AcquireSource();

  engine::Ref<engine::AudioListener> audioListener_;
  // The manager's own listener. Only exists if no scene has a listener.
  engine::Ref<engine::AudioListener> privateAudioListener_;
  engine::Ref<engine::AudioMixerGroup> outputAudioMixerGroup_;
  // In the order of their creation.
  std::vector<PooledSource> audioSources_;
  std::map<ButtonSound, engine::Ref<engine::AudioClip>> buttonClipMap_;
  float volume_ = 1;
  bool soundEnabled_ = true;
};

}  // namespace Brumbold::Ui
