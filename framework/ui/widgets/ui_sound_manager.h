#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/audio/audio_output.h"
#include "engine/audio/audio_source.h"
#include "framework/kernel/manager.h"
#include "framework/ui/data/button_sound.h"

namespace Brumbold::Ui {

// Plays the short sounds of the user interface, the same from everywhere. It sees to it that there
// is a listener, and takes each source again as soon as that is silent.
class UiSoundManager final : public Manager {
 public:
  ENGINE_BASES(UiSoundManager, Manager);

  using ButtonSound = Ui::ButtonSound;

  // A sound that was played. It falls silent for good when it ends, is stopped, or never began.
  class ISound {
   public:
    virtual ~ISound() = default;

    virtual void Stop() = 0;
    virtual bool IsPlaying() const = 0;
    virtual float GetVolume() const = 0;
    virtual void SetVolume(float volume) = 0;
  };

  // Silent when the sound has no clip, or while the manager is disabled.
  std::shared_ptr<ISound> Play(ButtonSound buttonSound, float volume);
  std::shared_ptr<ISound> Play(const engine::Ref<engine::AudioClip>& clip, float volume);
  void StopAll();

  void SetButtonSound(ButtonSound buttonSound, const engine::Ref<engine::AudioClip>& clip);
  // Of all sounds; empty for none.
  void SetOutputAudioMixerGroup(const engine::Ref<engine::AudioMixerGroup>& audioMixerGroup);

  // 0 to 1, on top of each sound's own.
  float GetVolume() const { return volume_; }
  void SetVolume(float volume);

  // Disabled, it starts no sounds; those that play go on.
  bool IsSoundEnabled() const { return soundEnabled_; }
  void SetSoundEnabled(bool enabled) { soundEnabled_ = enabled; }

  void OnInitialise() override;
  void OnShutdown() override;

 private:
  class Sound;
  struct PooledSource {
    engine::Ref<engine::AudioSource> source;
    // The last that played on it.
    std::shared_ptr<Sound> sound;
  };

  void AcquireListener();
  void ForgetListener();
  PooledSource& AcquireSource();

  engine::Ref<engine::AudioListener> audioListener_;
  // On the manager's own object, where no scene has one.
  engine::Ref<engine::AudioListener> privateAudioListener_;
  engine::Ref<engine::AudioMixerGroup> outputAudioMixerGroup_;
  // In the order of their creation.
  std::vector<PooledSource> audioSources_;
  std::map<ButtonSound, engine::Ref<engine::AudioClip>> buttonClipMap_;
  float volume_ = 1;
  bool soundEnabled_ = true;
};

}  // namespace Brumbold::Ui
