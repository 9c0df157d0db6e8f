/*
 * Plays interface sounds through a pool of audio sources that sit on the manager's own scene
 * object. Play makes sure that a listener exists, takes an idle source or adds one, and hands the
 * caller a Sound that controls the source until it is stopped or the source is reused. Each pool
 * entry keeps its latest Sound, through which volume changes and StopAll reach the source.
 */
#include "framework/ui/widgets/ui_sound_manager.h"

#include <algorithm>

#include "engine/base/object_heap.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/scene_notifications.h"
#include "framework/ui/widgets/ui_sound_manager_asset.h"

namespace Brumbold::Ui {

class UiSoundManager::Sound final : public ISound {
 public:
  Sound(const engine::Ref<UiSoundManager>& manager, const engine::Ref<engine::AudioSource>& source,
        float volume)
      : manager_(manager), source_(source), volume_(volume) {
    ApplyVolume();
  }

  void Stop() override {
    if (source_) {
      source_->Stop();
    }
    // Detaching makes the stop final: the source may soon play another sound, which this object
    // must not affect.
    DetachSource();
  }
  bool IsPlaying() const override { return source_ && source_->IsPlaying(); }
  float GetVolume() const override { return volume_; }
  void SetVolume(float volume) override {
    volume_ = volume;
    ApplyVolume();
  }

  void ApplyVolume() {
    if (source_) {
      // With 0.5 for the sound and 0.4 for the manager, the source plays at 0.2. volume_ keeps the
      // 0.5, so a later change of the manager's volume doesn't build on an already scaled value.
      source_->volume = volume_ * manager_->volume_;
    }
  }
  void DetachSource() { source_ = nullptr; }

 private:
  engine::Ref<UiSoundManager> manager_;
  engine::Ref<engine::AudioSource> source_;
  float volume_;
};

std::shared_ptr<UiSoundManager::ISound> UiSoundManager::Play(ButtonSound buttonSound,
                                                             float volume) {
  engine::Ref<engine::AudioClip> clip;
  if (const auto found = buttonClipMap_.find(buttonSound); found != buttonClipMap_.end()) {
    clip = found->second;
  }
  return Play(clip, volume);
}

std::shared_ptr<UiSoundManager::ISound> UiSoundManager::Play(
    const engine::Ref<engine::AudioClip>& clip, float volume) {
  if (!soundEnabled_ || !clip) {
    // Return a silent sound, so that callers needn't check for nullptr.
    constexpr float silentVolume = 1;
    return std::make_shared<Sound>(this, nullptr, silentVolume);
  }
  AcquireListener();
  // The reference points into audioSources_, so nothing may add a source while it is in use.
  PooledSource& pooled = AcquireSource();
  engine::AudioSource& source = *pooled.source;
  source.outputGroup = outputAudioMixerGroup_;
  source.spatialBlend = 0;
  source.clip = clip;
  // The new Sound sets the volume in its constructor, before the source starts. It also fills the
  // entry of a newly added source, whose sound is still null; StopAll and SetVolume rely on it
  // being set.
  pooled.sound = std::make_shared<Sound>(this, pooled.source, volume);
  source.Play();
  return pooled.sound;
}

void UiSoundManager::StopAll() {
  for (const PooledSource& pooled : audioSources_) {
    pooled.sound->Stop();
  }
}

void UiSoundManager::SetButtonSound(ButtonSound buttonSound,
                                    const engine::Ref<engine::AudioClip>& clip) {
  buttonClipMap_[buttonSound] = clip;
}

void UiSoundManager::SetOutputAudioMixerGroup(
    const engine::Ref<engine::AudioMixerGroup>& audioMixerGroup) {
  outputAudioMixerGroup_ = audioMixerGroup;
  for (const PooledSource& pooled : audioSources_) {
    pooled.source->outputGroup = audioMixerGroup;
  }
}

void UiSoundManager::SetVolume(float volume) {
  volume_ = volume;
  for (const PooledSource& pooled : audioSources_) {
    pooled.sound->ApplyVolume();
  }
}

void UiSoundManager::OnInitialise() {
  Manager::OnInitialise();
  if (const engine::Ref<UiSoundManagerAsset> asset = LoadAsset<UiSoundManagerAsset>()) {
    for (const UiSoundManagerAsset::ButtonSound& entry : asset->buttonSoundList) {
      // An entry without a clip is skipped, so it can't erase the clip of an earlier entry for the
      // same button sound. Among entries with clips, the last one wins.
      if (entry.clip) {
        SetButtonSound(entry.sound, entry.clip);
      }
    }
  }
  // Forget the audio listener whenever a scene is loaded, because the new scene may have its own.
  // The next sound then looks for a listener again.
  Listen<SceneManagement::SceneLoadedNotification>(
      *this, [this](const SceneManagement::SceneLoadedNotification&) { ReleaseListener(); });
}

void UiSoundManager::OnShutdown() {
  // Stopping also detaches the sources, so a Sound that a caller still holds won't touch a
  // destroyed one.
  StopAll();
  for (const PooledSource& pooled : audioSources_) {
    engine::Destroy(pooled.source);
  }
  audioSources_.clear();
  Manager::OnShutdown();
}

void UiSoundManager::AcquireListener() {
  // The listener is remembered between sounds, and the scenes are searched only when it is gone or
  // inactive.
  if (audioListener_ && audioListener_->IsActiveAndEnabled()) {
    return;
  }
  for (const engine::Ref<engine::AudioListener>& listener :
       engine::GetService<engine::Scenes>().FindComponents<engine::AudioListener>()) {
    // FindComponents has already left out the listeners of inactive objects.
    if (listener->IsEnabled()) {
      audioListener_ = listener;
      return;
    }
  }
  privateAudioListener_ = GetSceneObject()->AddComponent<engine::AudioListener>();
  audioListener_ = privateAudioListener_;
}

void UiSoundManager::ReleaseListener() {
  engine::Destroy(privateAudioListener_);
  privateAudioListener_ = nullptr;
  audioListener_ = nullptr;
}

UiSoundManager::PooledSource& UiSoundManager::AcquireSource() {
  const auto idleSource =
      std::find_if(audioSources_.begin(), audioSources_.end(),
                   [](const PooledSource& pooled) { return !pooled.source->IsPlaying(); });
  if (idleSource != audioSources_.end()) {
    // The sound that last used the source must no longer control it.
    idleSource->sound->DetachSource();
    return *idleSource;
  }
  const engine::Ref<engine::AudioSource> added =
      GetSceneObject()->AddComponent<engine::AudioSource>();
  added->playOnAwake = false;
  return audioSources_.emplace_back(PooledSource{added, nullptr});
}

}  // namespace Brumbold::Ui
