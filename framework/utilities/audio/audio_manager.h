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

// Plays and mutes sounds and music. Volumes are in decibels, and fading speeds in decibels per
// second of scaled time. Throws KeyNotFoundError for unknown mixers, tracks and cached clips.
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

  // IsCategoryMuted and SetCategoryMuted also work while no audio manager exists. The next audio
  // manager applies the mutes.
  static bool IsCategoryMuted(AudioCategory category);
  static bool IsCategoryMuted(AudioCategory category, const std::string& reason);
  // Returns whether this has added or removed the reason.
  static bool SetCategoryMuted(AudioCategory category, const std::string& reason, bool muted);

  // The player's own mute settings, which are stored in the preferences.
  bool IsAllMuted() const { return IsMutedByPlayer(AudioCategory::All); }
  void SetAllMuted(bool muted) { SetPreferencesCategoryMuted(AudioCategory::All, muted); }
  bool IsSfxMuted() const { return IsMutedByPlayer(AudioCategory::Sfx); }
  void SetSfxMuted(bool muted) { SetPreferencesCategoryMuted(AudioCategory::Sfx, muted); }
  bool IsMusicMuted() const { return IsMutedByPlayer(AudioCategory::Music); }
  void SetMusicMuted(bool muted) { SetPreferencesCategoryMuted(AudioCategory::Music, muted); }

  // Raised once for each mixer. The mixers are loaded together with the first scene.
  engine::Event<const Mixer&>& OnMixerLoaded() { return onMixerLoaded_; }
  const Mixer& GetMixer(const std::string& mixerName) const;
  // Throws ArgumentOutOfRangeError if the mixer has no group with exactly this name.
  static MixerGroup GetMixerGroup(const Mixer& mixer, const std::string& mixerGroupName);
  MixerGroup GetMixerGroup(const std::string& mixerName, const std::string& mixerGroupName) const {
    return GetMixerGroup(GetMixer(mixerName), mixerGroupName);
  }

  // Sets the parameter immediately, and stops a running fade of this parameter.
  void SetMixerParameterFloat(const std::string& mixerKey, const std::string& parameter,
                              float floatValue);
  // Fades the parameter to `floatValue`. Throws InvalidOperationError if transitionDeltaPerSecond
  // is negative.
  void SetMixerParameterFloat(const std::string& mixerKey, const std::string& parameter,
                              float floatValue, float transitionDeltaPerSecond,
                              std::function<void()> onComplete = nullptr);
  // Calls `onComplete` once for each mixer.
  void SetAllMixersParameterFloat(const std::string& parameter, float floatValue,
                                  float transitionDeltaPerSecond,
                                  const std::function<void()>& onComplete = nullptr);

  // Play a clip that has already been loaded. The delay is in seconds. Without a parent, the clip
  // gets an object of its own, which is destroyed when the clip ends.
  Handle PlayAudioClip(const AssetManagement::IAssetCacheQuerying& assetCacheQuerying,
                       const Properties& properties, float delay = 0);
  Handle PlayAudioClip(const AssetManagement::IAssetCacheQuerying& assetCacheQuerying,
                       const Properties& properties, const Parent& parent, float delay = 0);
  // Load a clip, then play it. The delay begins when the clip has been loaded.
  Handle PlayAudioClip(const Properties& properties, float delay = 0);
  Handle PlayAudioClip(const Properties& properties, const Parent& parent, float delay = 0);

  // Loads a clip in advance, so that PlayCachedClip can play it without a delay. Up to
  // `numberOfInstances` instances can play at the same time.
  void CacheClip(const Properties& properties, int numberOfInstances);
  // Returns an empty reference, and plays nothing, if all instances are already playing.
  engine::Ref<AudioSourceHandle> PlayCachedClip(const std::string& clipName, float delay = 0);
  // Stops all cached clips, and removes them from the cache.
  void WipeCache();

  // Sets the music tracks. The functions below identify a track by the name of its clip. Throws
  // DuplicateKeyError if two tracks have the same name.
  void InitialiseMusic(
      const std::vector<std::shared_ptr<MusicAudioClipProperties>>& allMusicAudioClipProperties);
  const engine::Ref<engine::SceneObject>& GetMusicParentObject() const {
    return musicParentObject_;
  }

  bool IsMusicPlaying(const std::string& musicName) { return GetMusic(musicName).IsPlaying(); }
  void PlayMusic(const std::string& musicName, Looped loop);
  // Fade from the current volume, or from `fromVolume`, to the track's regular volume.
  void PlayMusic(const std::string& musicName, float fadeDeltaPerSecond, Looped loop);
  void PlayMusic(const std::string& musicName, float fromVolume, float fadeDeltaPerSecond,
                 Looped loop);
  void StopMusic(const std::string& musicName);

  // The names of the tracks that StopAllMusic doesn't stop.
  using ExcludeList = std::optional<std::vector<std::string>>;
  virtual void StopAllMusic(const ExcludeList& excludeList = std::nullopt);
  // Fades the tracks out, then stops them. Tracks that share a volume parameter always have the
  // same volume. So if one of them starts while another fades out, the fading track stops
  // immediately.
  void StopAllMusic(float fadeDeltaPerSecond, const ExcludeList& excludeList = std::nullopt);

  void OnInitialise() override;
  void OnLoadSceneAssets(
      const std::shared_ptr<AssetManagement::IAssetHandle>& parentHandle) override;
  void OnShutdown() override;
  Execution::UpdateState OnUpdate() override;

 protected:
  // Must include the master mixer.
  virtual std::vector<std::string> GetAudioMixerAssetNames() const { return {masterMixerName}; }
  virtual void OnNotificationPlayAudioClip(const NotificationPlayAudioClip& notification);

 private:
  struct PlayedClip {
    Handle handle;
    // The object that was created only for this clip. Empty if the caller supplied a parent.
    engine::Ref<engine::SceneObject> ownObject;
    // True if nobody else uses the handle. It is then destroyed when the clip ends.
    bool ownsHandle = false;
  };
  struct MusicSourceInfo {
    engine::Ref<engine::SceneObject> sourceSceneObject;
    std::shared_ptr<MusicAudioClipProperties> clipProperties;
    // The handle from the last start of the track. Empty if the track has never been started.
    Handle audioHandle;
    // Whether the track is fading out, and stops after that.
    bool isFadingOut = false;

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

  // If the properties have no mixer group, sets the group for sound effects.
  void SetDefaultMixerGroup(AudioClipProperties& properties) const;
  Handle Track(PlayedClip clip);
  void OnClipEnded(const Handle& handle);
  // Destroys the handle immediately, or as soon as its clip ends if the clip is still playing.
  void DestroyWhenEnded(const Handle& handle);

  // Whether the track is playing, or will play as soon as its clip has been loaded.
  bool IsPlayingOrLoading(const MusicSourceInfo& track) const;
  // Stops all tracks that are fading out and have the same volume parameter as `properties`.
  // Returns whether it has stopped any.
  bool StopFadingMusic(const MusicAudioClipProperties& properties);
  void SetRegularVolume(const MusicAudioClipProperties& properties);

  MusicSourceInfo& GetMusic(const std::string& musicName);
  // Throws NullReferenceError if InitialiseMusic has not been called.
  MusicTable& GetMusicTable(const std::string& operation);

  std::unordered_map<std::string, std::vector<engine::Ref<AudioSourceHandle>>> cachedAudioHandles_;
  engine::Ref<engine::SceneObject> cachedAudioParent_;
  // Whether the manager has begun to load its mixers.
  bool mixersRequested_ = false;
  InsertionOrderedMap<std::unique_ptr<MixerParameterControl>> mixerParameterControls_;
  engine::EventSource<const Mixer&> onMixerLoaded_;
  engine::Ref<engine::SceneObject> musicParentObject_;
  std::optional<MusicTable> musicSourceInfos_;
  std::vector<PlayedClip> playedClips_;
  engine::Ref<AssetManagement::AssetManager> assetManager_;
};

}  // namespace Brumbold
