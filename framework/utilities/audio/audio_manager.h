#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/audio/audio_mixer.h"
#include "engine/base/event.h"
#include "framework/kernel/manager.h"
#include "framework/persistence/assets/asset_manager.h"
#include "framework/persistence/values/insertion_ordered_map.h"
#include "framework/utilities/audio/audio_mutes.h"
#include "framework/utilities/audio/audio_source_handle.h"
#include "framework/utilities/audio/mixer_parameter_control.h"
#include "framework/utilities/audio/notification_play_audio_clip.h"

namespace Brumbold {

enum class Looped { No, Yes };

// Plays sounds and music through mixers, which it loads with its first scene, and keeps silent what
// is muted. Volumes are decibels, fades are decibels per second of scaled time.
//
// Unknown mixers, tracks and cached clips raise key-not-found errors.
class AudioManager : public Manager {
 public:
  ENGINE_BASES(AudioManager, Manager);

  using Handle = engine::Ref<IAudioHandle>;
  using Properties = AudioSourceHandle::Properties;
  using Parent = AudioSourceHandle::Parent;
  using Mixer = engine::Ref<engine::AudioMixer>;
  using MixerGroup = engine::Ref<engine::AudioMixerGroup>;

  static constexpr const char* masterMixerName = "MasterMixer";
  static constexpr float mixerMutedVolume = -80;
  static constexpr float mixerRegularVolume = 0;

  // Work without a manager too; the next one then starts with what was set.
  static bool IsCategoryMuted(AudioCategory category);
  static bool IsCategoryMuted(AudioCategory category, const std::string& reason);
  // Returns whether something changed.
  static bool SetCategoryMuted(AudioCategory category, const std::string& reason, bool muted);

  // The player's own switches, which are kept among the preferences.
  bool IsAllMuted() const { return IsMutedByPlayer(AudioCategory::All); }
  void SetAllMuted(bool muted) { SetPreferencesCategoryMuted(AudioCategory::All, muted); }
  bool IsSfxMuted() const { return IsMutedByPlayer(AudioCategory::Sfx); }
  void SetSfxMuted(bool muted) { SetPreferencesCategoryMuted(AudioCategory::Sfx, muted); }
  bool IsMusicMuted() const { return IsMutedByPlayer(AudioCategory::Music); }
  void SetMusicMuted(bool muted) { SetPreferencesCategoryMuted(AudioCategory::Music, muted); }

  // Once for each mixer.
  engine::Event<const Mixer&>& OnMixerLoaded() { return onMixerLoaded_; }
  const Mixer& GetMixer(const std::string& mixerName) const;
  // An argument-out-of-range error when the mixer has no group of just this name.
  static MixerGroup GetMixerGroup(const Mixer& mixer, const std::string& mixerGroupName);
  MixerGroup GetMixerGroup(const std::string& mixerName, const std::string& mixerGroupName) const {
    return GetMixerGroup(GetMixer(mixerName), mixerGroupName);
  }

  // At once, in place of a running fade.
  void SetMixerParameterFloat(const std::string& mixerKey, const std::string& parameter,
                              float floatValue);
  // Over time. A negative speed raises an invalid-operation error.
  void SetMixerParameterFloat(const std::string& mixerKey, const std::string& parameter,
                              float floatValue, float transitionDeltaPerSecond,
                              std::function<void()> onComplete = nullptr);
  // The completion runs once for each mixer.
  void SetAllMixersParameterFloat(const std::string& parameter, float floatValue,
                                  float transitionDeltaPerSecond,
                                  const std::function<void()>& onComplete = nullptr);

  // Plays the clip from the cache, or once it has been loaded, after so many seconds. Properties
  // without a mixer group get the one for sound effects. Without a parent the clip has an object of
  // its own, which goes when the clip ends.
  Handle PlayAudioClip(const AssetManagement::IAssetCacheQuerying& assetCacheQuerying,
                       const Properties& properties, float delay = 0);
  Handle PlayAudioClip(const AssetManagement::IAssetCacheQuerying& assetCacheQuerying,
                       const Properties& properties, const Parent& parent, float delay = 0);
  Handle PlayAudioClip(const Properties& properties, float delay = 0);
  Handle PlayAudioClip(const Properties& properties, const Parent& parent, float delay = 0);

  // For clips that are heard often, as many at a time as there are instances.
  void CacheClip(const Properties& properties, int numberOfInstances);
  // Empty, and nothing plays, when all instances do already.
  engine::Ref<AudioSourceHandle> PlayCachedClip(const std::string& clipName, float delay = 0);
  // Silences all cached clips and forgets them.
  void WipeCache();

  // The tracks that the operations below know by their clips' names. Two of one name raise a
  // duplicate-key error.
  void InitialiseMusic(
      const std::vector<std::shared_ptr<MusicAudioClipProperties>>& allMusicAudioClipProperties);
  const engine::Ref<engine::SceneObject>& GetMusicParentObject() const {
    return musicParentObject_;
  }

  bool IsMusicPlaying(const std::string& musicName) { return GetMusic(musicName).IsPlaying(); }
  void PlayMusic(const std::string& musicName, Looped loop);
  // Fades to the track's regular volume, from the present one or the given one.
  void PlayMusic(const std::string& musicName, float fadeDeltaPerSecond, Looped loop);
  void PlayMusic(const std::string& musicName, float fromVolume, float fadeDeltaPerSecond,
                 Looped loop);
  void StopMusic(const std::string& musicName);

  // The tracks that go on.
  using ExcludeList = std::optional<std::vector<std::string>>;
  virtual void StopAllMusic(const ExcludeList& excludeList = std::nullopt);
  // Each track ends when its volume has faded away, or when another one of this volume begins.
  void StopAllMusic(float fadeDeltaPerSecond, const ExcludeList& excludeList = std::nullopt);

  void OnInitialise() override;
  void OnLoadSceneAssets(
      const std::shared_ptr<AssetManagement::IAssetHandle>& parentHandle) override;
  void OnShutdown() override;
  Execution::UpdateState OnUpdate() override;

 protected:
  // The master mixer must be among them.
  virtual std::vector<std::string> GetAudioMixerAssetNames() const { return {masterMixerName}; }
  virtual void OnNotificationPlayAudioClip(const NotificationPlayAudioClip& notification);

 private:
  struct PlayedClip {
    Handle handle;
    // Made for this clip alone; empty for a clip with a parent.
    engine::Ref<engine::SceneObject> ownObject;
    // Nobody else knows of the handle, which goes when the clip ends.
    bool ownsHandle = false;
  };
  struct MusicSourceInfo {
    engine::Ref<engine::SceneObject> sourceSceneObject;
    std::shared_ptr<MusicAudioClipProperties> clipProperties;
    // Of the latest playing; empty before the first.
    Handle audioHandle;
    // It ends with its volume.
    bool fadesAway = false;

    bool IsPlaying() const { return audioHandle && audioHandle->IsPlaying(); }
  };
  using MusicTable = InsertionOrderedMap<MusicSourceInfo>;

  static bool IsMutedByPlayer(AudioCategory category) {
    return IsCategoryMuted(category, AudioMutes::muteReason);
  }
  static bool SetPreferencesCategoryMuted(AudioCategory category, bool muted);
  void ApplyMute(AudioCategory category);
  void AddMixer(const std::string& name, const Mixer& mixer);
  MixerParameterControl& GetControl(const std::string& mixerKey) const;

  // Fills in the properties' mixer group.
  void RouteToSfx(AudioClipProperties& properties) const;
  Handle Track(PlayedClip clip);
  void OnClipEnded(const Handle& handle);
  // For a handle that nobody will ask for any more.
  void Release(const Handle& handle);

  // Also while its clip is being loaded.
  bool IsUnderWay(const MusicSourceInfo& track) const;
  // Those that fade away with the volume of the given properties. Returns whether there were any.
  bool EndFadingMusic(const MusicAudioClipProperties& properties);
  void SetRegularVolume(const MusicAudioClipProperties& properties);

  MusicSourceInfo& GetMusic(const std::string& musicName);
  // A null-reference error before InitialiseMusic.
  MusicTable& GetMusicTable(const std::string& attempt);

  std::unordered_map<std::string, std::vector<engine::Ref<AudioSourceHandle>>> cachedAudioHandles_;
  engine::Ref<engine::SceneObject> cachedAudioParent_;
  // Whether the mixers have been asked for; they arrive one by one.
  bool mixersRequested_ = false;
  InsertionOrderedMap<std::unique_ptr<MixerParameterControl>> mixerParameterControls_;
  engine::EventSource<const Mixer&> onMixerLoaded_;
  engine::Ref<engine::SceneObject> musicParentObject_;
  std::optional<MusicTable> musicSourceInfos_;
  std::vector<PlayedClip> handles_;
  engine::Ref<AssetManagement::AssetManager> assetManager_;
};

}  // namespace Brumbold
