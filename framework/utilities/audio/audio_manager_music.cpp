#include <algorithm>
#include <utility>

#include "engine/base/errors.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/utilities/audio/audio_manager.h"

namespace Brumbold {

namespace {

bool IsExcluded(const AudioManager::ExcludeList& excludeList, const std::string& musicName) {
  return excludeList && std::ranges::find(*excludeList, musicName) != excludeList->end();
}

bool HasSameVolumeParameter(const MusicAudioClipProperties& first,
                            const MusicAudioClipProperties& second) {
  return first.audioMixer == second.audioMixer &&
         first.exposedVolumeParameter == second.exposedVolumeParameter;
}

}  // namespace

void AudioManager::InitialiseMusic(
    const std::vector<std::shared_ptr<MusicAudioClipProperties>>& allMusicAudioClipProperties) {
  // Fill the new table first. If two tracks have the same name, Add throws, and the manager keeps
  // its previous tracks.
  MusicTable tracks;
  for (const std::shared_ptr<MusicAudioClipProperties>& properties : allMusicAudioClipProperties) {
    tracks.Add(properties->clipName,
               {.sourceSceneObject = {}, .clipProperties = properties, .audioHandle = {}});
  }
  if (musicSourceInfos_) {
    for (const auto& [name, track] : *musicSourceInfos_) {
      DestroyWhenEnded(track.audioHandle);
    }
  }
  engine::Destroy(musicParentObject_);
  musicParentObject_ = Hierarchy::HierarchyHelper::CreateSceneObject("Music", GetTransform());
  for (auto& [name, track] : tracks) {
    track.sourceSceneObject =
        Hierarchy::HierarchyHelper::CreateSceneObject(name, musicParentObject_->GetTransform());
  }
  musicSourceInfos_ = std::move(tracks);
}

AudioManager::MusicTable& AudioManager::GetMusicTable(const std::string& operation) {
  if (!musicSourceInfos_) {
    throw engine::NullReferenceError("Trying to " + operation +
                                     " but AudioManager.InitialiseMusic() has not been called yet");
  }
  return *musicSourceInfos_;
}

AudioManager::MusicSourceInfo& AudioManager::GetMusic(const std::string& musicName) {
  MusicSourceInfo* const track = musicSourceInfos_ ? musicSourceInfos_->Find(musicName) : nullptr;
  if (track == nullptr) {
    throw engine::KeyNotFoundError("There is no music track " + musicName + ".");
  }
  return *track;
}

void AudioManager::SetRegularVolume(const MusicAudioClipProperties& properties) {
  SetMixerParameterFloat(properties.GetAudioMixerKey(), properties.exposedVolumeParameter,
                         properties.regularVolumeValue);
}

bool AudioManager::IsPlayingOrLoading(const MusicSourceInfo& track) const {
  if (track.IsPlaying()) {
    return true;
  }
  // While a clip is being loaded, it isn't playing yet, but is already in `playedClips_`.
  return track.audioHandle && std::ranges::find(playedClips_, track.audioHandle,
                                                &PlayedClip::handle) != playedClips_.end();
}

bool AudioManager::StopFadingMusic(const MusicAudioClipProperties& properties) {
  bool hasStoppedTrack = false;
  for (auto& [name, track] : *musicSourceInfos_) {
    if (track.isFadingOut && HasSameVolumeParameter(*track.clipProperties, properties)) {
      track.isFadingOut = false;
      track.audioHandle->Cancel();
      hasStoppedTrack = true;
    }
  }
  return hasStoppedTrack;
}

void AudioManager::PlayMusic(const std::string& musicName, Looped loop) {
  MusicSourceInfo& track = GetMusic(musicName);
  if (StopFadingMusic(*track.clipProperties)) {
    // The new track shares the volume that was being faded out.
    SetRegularVolume(*track.clipProperties);
  }
  if (IsPlayingOrLoading(track)) {
    // Stop the track now, because its handle is about to be replaced.
    track.audioHandle->Cancel();
  }
  track.clipProperties->looped = loop == Looped::Yes;
  const Handle previousHandle = track.audioHandle;
  track.audioHandle = PlayAudioClip(track.clipProperties, track.sourceSceneObject);
  DestroyWhenEnded(previousHandle);
}

void AudioManager::PlayMusic(const std::string& musicName, float fadeDeltaPerSecond, Looped loop) {
  const MusicAudioClipProperties& properties = *GetMusic(musicName).clipProperties;
  SetMixerParameterFloat(properties.GetAudioMixerKey(), properties.exposedVolumeParameter,
                         properties.regularVolumeValue, fadeDeltaPerSecond);
  // If a track were still fading out, the other PlayMusic would stop it and set the regular volume
  // immediately, which would end the fade that has just begun.
  StopFadingMusic(properties);
  PlayMusic(musicName, loop);
}

void AudioManager::PlayMusic(const std::string& musicName, float fromVolume,
                             float fadeDeltaPerSecond, Looped loop) {
  const MusicAudioClipProperties& properties = *GetMusic(musicName).clipProperties;
  SetMixerParameterFloat(properties.GetAudioMixerKey(), properties.exposedVolumeParameter,
                         fromVolume);
  PlayMusic(musicName, fadeDeltaPerSecond, loop);
}

void AudioManager::StopMusic(const std::string& musicName) {
  // Throws if InitialiseMusic has not been called.
  GetMusicTable("stop music: " + musicName);
  if (const Handle& handle = GetMusic(musicName).audioHandle) {
    handle->Cancel();
  }
}

void AudioManager::StopAllMusic(const ExcludeList& excludeList) {
  for (auto& [name, track] : GetMusicTable("stop all music")) {
    if (!track.audioHandle || IsExcluded(excludeList, name)) {
      continue;
    }
    // With an exclude list, tracks that have already ended are cancelled too, so their handles
    // raise OnCancel.
    if (excludeList || IsPlayingOrLoading(track)) {
      track.audioHandle->Cancel();
    }
  }
}

void AudioManager::StopAllMusic(float fadeDeltaPerSecond, const ExcludeList& excludeList) {
  for (auto& [name, track] : GetMusicTable("fade and stop all music")) {
    if (IsExcluded(excludeList, name) || !IsPlayingOrLoading(track)) {
      continue;
    }
    // Tracks with the same volume parameter fade and stop together.
    const std::shared_ptr<MusicAudioClipProperties>& properties = track.clipProperties;
    SetMixerParameterFloat(properties->GetAudioMixerKey(), properties->exposedVolumeParameter,
                           mixerMutedVolume, fadeDeltaPerSecond, [this, properties] {
                             StopFadingMusic(*properties);
                             // Undo the fade, otherwise the next track would be silent.
                             SetRegularVolume(*properties);
                           });
    // The callback above only runs in a later update, so it finds this flag set.
    track.isFadingOut = true;
  }
}

}  // namespace Brumbold
