/*
 * Plays clips, keeps a cache of clips that are ready to play, and controls volumes through the
 * loaded mixers. A clip started by PlayAudioClip is put into `playedClips_` by Track, and leaves
 * it in OnClipEnded when its handle completes or is cancelled. Cached clips skip that list and
 * stay in `cachedAudioHandles_` until WipeCache. Mutes and fades both write to a
 * MixerParameterControl, one for each mixer, which OnUpdate advances. OnInitialise must run before
 * clips are loaded or cached, because it sets the asset manager and the parent object of the
 * cache.
 */
#include "framework/utilities/audio/audio_manager.h"

#include <algorithm>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/preference_store.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/kernel/initialiser.h"

namespace Brumbold {

using AssetManagement::AssetManager;
using AssetManagement::IAssetCacheQuerying;
using Hierarchy::HierarchyHelper;

namespace {
// Set from OnInitialise until OnShutdown, so that the static mute functions can reach the running
// manager. While it is empty, they only change the stored reasons.
engine::Ref<AudioManager> currentAudioManager;
}

bool AudioManager::IsCategoryMuted(AudioCategory category) {
  return engine::GetService<AudioMutes>().Get(category).IsMuted();
}

bool AudioManager::IsCategoryMuted(AudioCategory category, const std::string& reason) {
  return engine::GetService<AudioMutes>().Get(category).IsMutedForReason(reason);
}

bool AudioManager::SetCategoryMuted(AudioCategory category, const std::string& reason, bool muted) {
  if (!engine::GetService<AudioMutes>().Get(category).SetReason(reason, muted)) {
    return false;
  }
  if (currentAudioManager) {
    currentAudioManager->ApplyMute(category);
    // Sends the resulting state instead of `muted`, because the category can still be muted for
    // another reason after this one is removed.
    currentAudioManager->Trigger(
        NotificationUpdateAudioMuteStatus(category, IsCategoryMuted(category)));
  }
  return true;
}

bool AudioManager::SetPreferencesCategoryMuted(AudioCategory category, bool muted) {
  // The preference is written even if SetCategoryMuted then returns false because the reason was
  // already in the requested state.
  engine::GetService<engine::PreferenceStore>().SetInt(
      AudioCategoryNames::Get(category).preferenceKey, muted ? 1 : 0);
  return SetCategoryMuted(category, AudioMutes::muteReason, muted);
}

// Writes -80 dB for a muted category and 0 dB otherwise. Unmuting therefore sets 0 dB, not the
// volume from the mixer's data.
void AudioManager::ApplyMute(AudioCategory category) {
  // If the mixer has not been loaded yet, AddMixer will apply the mute.
  if (mixerParameterControls_.Find(masterMixerName) != nullptr) {
    SetMixerParameterFloat(masterMixerName, AudioCategoryNames::Get(category).volumeParameter,
                           IsCategoryMuted(category) ? mixerMutedVolume : mixerRegularVolume);
  }
}

void AudioManager::OnInitialise() {
  Manager::OnInitialise();
  currentAudioManager = engine::Ref<AudioManager>(this);
  assetManager_ = GetInitialiser()->AcquireManager<AssetManager>();
  // Creates the empty cache.
  WipeCache();
  Listen<NotificationPlayAudioClip>(*this, [this](const NotificationPlayAudioClip& notification) {
    OnNotificationPlayAudioClip(notification);
  });
  RegisterForUpdate(Execution::UpdateType::Update);
}

void AudioManager::OnShutdown() {
  // Cleared first, so that later mute changes no longer reach this manager.
  currentAudioManager = nullptr;
  WipeCache();
  for (const PlayedClip& clip : playedClips_) {
    // Only handles that were passed to DestroyWhenEnded belong to the manager. The others were
    // returned to callers, who may still use them.
    if (clip.ownsHandle) {
      engine::Destroy(clip.handle.As<engine::Object>());
    }
  }
  playedClips_.clear();
  Manager::OnShutdown();
}

Execution::UpdateState AudioManager::OnUpdate() {
  for (const auto& [name, control] : mixerParameterControls_) {
    control->Update();
  }
  return Execution::UpdateState::Updating;
}

void AudioManager::OnLoadSceneAssets(
    const std::shared_ptr<AssetManagement::IAssetHandle>& parentHandle) {
  Manager::OnLoadSceneAssets(parentHandle);
  // The mixers are only loaded with the first scene, and stay in use for all later ones.
  if (mixersRequested_) {
    return;
  }
  mixersRequested_ = true;
  for (const std::string& name : GetAudioMixerAssetNames()) {
    // The callback copies `name`, because it can run after this loop has ended.
    assetManager_->LoadAsset<engine::AudioMixer>(
        name, {[this, name](const Mixer& mixer) { AddMixer(name, mixer); }}, parentHandle);
  }
}

// The control must be in the map before the mutes are applied, because ApplyMute does nothing
// until it finds the master mixer there. Listeners are told last, so they can already call
// GetMixer and find the mutes in place.
void AudioManager::AddMixer(const std::string& name, const Mixer& mixer) {
  mixerParameterControls_.Add(name, std::make_unique<MixerParameterControl>(mixer));
  if (name == masterMixerName) {
    // Categories that are not muted keep the volume from the mixer's data.
    for (const AudioCategory category :
         {AudioCategory::Sfx, AudioCategory::Music, AudioCategory::All}) {
      if (IsCategoryMuted(category)) {
        ApplyMute(category);
      }
    }
  }
  onMixerLoaded_.Raise(mixer);
}

MixerParameterControl& AudioManager::GetControl(const std::string& mixerKey) const {
  const auto* const control = mixerParameterControls_.Find(mixerKey);
  if (control == nullptr) {
    throw engine::KeyNotFoundError("There is no audio mixer " + mixerKey + ".");
  }
  // The map holds unique pointers, hence the double dereference. The returned reference stays
  // valid when more mixers are added.
  return **control;
}

const AudioManager::Mixer& AudioManager::GetMixer(const std::string& mixerName) const {
  return GetControl(mixerName).GetAudioMixer();
}

AudioManager::MixerGroup AudioManager::GetMixerGroup(const Mixer& mixer,
                                                     const std::string& mixerGroupName) {
  const MixerGroup group = mixer->FindGroup(mixerGroupName);
  if (!group) {
    throw engine::ArgumentOutOfRangeError("Cannot find mixer-group " + mixerGroupName);
  }
  return group;
}

void AudioManager::SetMixerParameterFloat(const std::string& mixerKey, const std::string& parameter,
                                          float floatValue) {
  GetControl(mixerKey).SetParameterValue(parameter, floatValue);
}

void AudioManager::SetMixerParameterFloat(const std::string& mixerKey, const std::string& parameter,
                                          float floatValue, float transitionDeltaPerSecond,
                                          std::function<void()> onComplete) {
  // Checked before the control is touched, so a fade that is already running continues after the
  // error. A speed of 0 passes this check.
  if (transitionDeltaPerSecond < 0) {
    throw engine::InvalidOperationError(
        "Cannot transition audio mixer parameter with a delta speed of less than '0'. The value "
        "will not change. Mixer: " +
        mixerKey + ". Parameter: " + parameter);
  }
  GetControl(mixerKey).TransitionParameterFloat(parameter, floatValue, transitionDeltaPerSecond,
                                                std::move(onComplete));
}

// Each control gets its own copy of `onComplete`. Before any mixer has been loaded, the loop does
// nothing, and `onComplete` is never called.
void AudioManager::SetAllMixersParameterFloat(const std::string& parameter, float floatValue,
                                              float transitionDeltaPerSecond,
                                              const std::function<void()>& onComplete) {
  for (const auto& [name, control] : mixerParameterControls_) {
    SetMixerParameterFloat(name, parameter, floatValue, transitionDeltaPerSecond, onComplete);
  }
}

// Changes the shared properties, so the chosen group also applies whenever they are played again.
// A group that is already set wins. Otherwise the group is looked up in the clip's own mixer, or
// in the master mixer if it has none; the latter throws KeyNotFoundError until the master mixer
// has been loaded. `audioMixer` itself stays empty.
void AudioManager::SetDefaultMixerGroup(AudioClipProperties& properties) const {
  if (properties.audioMixerGroup) {
    return;
  }
  const Mixer mixer = properties.audioMixer ? properties.audioMixer : GetMixer(masterMixerName);
  properties.audioMixerGroup =
      GetMixerGroup(mixer, AudioCategoryNames::Get(AudioCategory::Sfx).mixerGroup);
}

AudioManager::Handle AudioManager::Track(PlayedClip clip) {
  // Copied before `clip` is moved into the list, because it is still needed for the listeners and
  // the return value.
  const Handle handle = clip.handle;
  handle->OnComplete().Add(this, &AudioManager::OnClipEnded);
  handle->OnCancel().Add(this, &AudioManager::OnClipEnded);
  playedClips_.push_back(std::move(clip));
  return handle;
}

void AudioManager::OnClipEnded(const Handle& handle) {
  const auto ended = std::ranges::find(playedClips_, handle, &PlayedClip::handle);
  // A clip leaves the list when it ends for the first time, but its handle can play it again.
  if (ended == playedClips_.end()) {
    return;
  }
  // Empty for clips with a parent from the caller, so that parent outlives the clip.
  engine::Destroy(ended->ownObject);
  if (ended->ownsHandle) {
    engine::Destroy(ended->handle.As<engine::Object>());
  }
  playedClips_.erase(ended);
}

// The caller gives up the handle and must not use it afterwards. If the clip is still in the list,
// the flag leaves the destruction to OnClipEnded or OnShutdown.
void AudioManager::DestroyWhenEnded(const Handle& handle) {
  const auto playing = std::ranges::find(playedClips_, handle, &PlayedClip::handle);
  if (playing != playedClips_.end()) {
    playing->ownsHandle = true;
  } else {
    // The clip has already ended, or there is no handle.
    engine::Destroy(handle.As<engine::Object>());
  }
}

AudioManager::Handle AudioManager::PlayAudioClip(const IAssetCacheQuerying& assetCacheQuerying,
                                                 const Properties& properties, float delay) {
  // Comes before the object is created, so an unknown mixer or group throws without leaving an
  // unused object in the scene. The other overloads keep this order too.
  SetDefaultMixerGroup(*properties);
  const auto ownObject = HierarchyHelper::CreateSceneObject(properties->clipName);
  const Handle handle =
      AudioSourceHandle::Create(assetCacheQuerying, properties, ownObject, delay, PlayOnLoad::Yes);
  return Track({.handle = handle, .ownObject = ownObject});
}

AudioManager::Handle AudioManager::PlayAudioClip(const IAssetCacheQuerying& assetCacheQuerying,
                                                 const Properties& properties, const Parent& parent,
                                                 float delay) {
  SetDefaultMixerGroup(*properties);
  const Handle handle =
      AudioSourceHandle::Create(assetCacheQuerying, properties, parent, delay, PlayOnLoad::Yes);
  return Track({.handle = handle, .ownObject = {}});
}

AudioManager::Handle AudioManager::PlayAudioClip(const Properties& properties, float delay) {
  SetDefaultMixerGroup(*properties);
  const auto ownObject = HierarchyHelper::CreateSceneObject(properties->clipName);
  // Passing the asset manager instead of the caller's cache lets the handle load the clip first.
  // Track lists it at once, so a clip that is still loading is already in `playedClips_`.
  const Handle handle =
      AudioSourceHandle::Create(*assetManager_, properties, ownObject, delay, PlayOnLoad::Yes);
  return Track({.handle = handle, .ownObject = ownObject});
}

AudioManager::Handle AudioManager::PlayAudioClip(const Properties& properties, const Parent& parent,
                                                 float delay) {
  SetDefaultMixerGroup(*properties);
  const Handle handle =
      AudioSourceHandle::Create(*assetManager_, properties, parent, delay, PlayOnLoad::Yes);
  return Track({.handle = handle, .ownObject = {}});
}

void AudioManager::OnNotificationPlayAudioClip(const NotificationPlayAudioClip& notification) {
  const Handle handle =
      notification.parent
          ? PlayAudioClip(notification.properties, notification.parent, notification.delay)
          : PlayAudioClip(notification.properties, notification.delay);
  // The sender of the notification doesn't get the handle, so the manager must destroy it.
  DestroyWhenEnded(handle);
}

void AudioManager::CacheClip(const Properties& properties, int numberOfInstances) {
  constexpr float noDelay = 0;
  // Calls for the same clip name add up: caching 2 and then 3 instances leaves 5. With 0 instances
  // the name still gets an entry, so PlayCachedClip returns an empty reference for it instead of
  // throwing.
  std::vector<engine::Ref<AudioSourceHandle>>& handles = cachedAudioHandles_[properties->clipName];
  for (int index = 0; index < numberOfInstances; ++index) {
    const auto parent = HierarchyHelper::CreateSceneObject(
        "CachedAudio_" + properties->clipName + "_" + std::to_string(index),
        cachedAudioParent_->GetTransform());
    handles.push_back(
        AudioSourceHandle::Create(*assetManager_, properties, parent, noDelay, PlayOnLoad::No));
  }
}

engine::Ref<AudioSourceHandle> AudioManager::PlayCachedClip(const std::string& clipName,
                                                            float delay) {
  const auto cached = cachedAudioHandles_.find(clipName);
  if (cached == cachedAudioHandles_.end()) {
    throw engine::KeyNotFoundError("The audio clip " + clipName + " is not cached.");
  }
  // Takes the first instance that isn't playing. If the first of three is busy and the second is
  // idle, the second one plays. The handle stays in the cache, so the caller must not destroy it.
  const auto idleHandle =
      std::ranges::find_if(cached->second, [](const auto& handle) { return !handle->IsPlaying(); });
  if (idleHandle == cached->second.end()) {
    return {};
  }
  (*idleHandle)->Play(delay);
  return *idleHandle;
}

// References returned by PlayCachedClip must not be used after this. The handles are destroyed
// before their common parent, and a new parent is created at once, because CacheClip needs one to
// attach its objects to. In the first call, from OnInitialise, there is nothing to destroy yet.
void AudioManager::WipeCache() {
  for (const auto& [name, handles] : cachedAudioHandles_) {
    for (const engine::Ref<AudioSourceHandle>& handle : handles) {
      engine::Destroy(handle);
    }
  }
  cachedAudioHandles_.clear();
  engine::Destroy(cachedAudioParent_);
  cachedAudioParent_ = HierarchyHelper::CreateSceneObject("CachedAudio", GetTransform());
}

}  // namespace Brumbold
