/*
 * Connects a clip to an audio source and reports how its playback ends. Both public Create
 * functions build a handle through the private one, then pass the clip to OnClipLoaded, either at
 * once or when the asset manager has loaded it. OnClipLoaded stores the audio source, without
 * which Play does nothing. Play registers the handle for updates, and OnUpdate raises the event
 * when the playback has ended.
 */
#include "framework/utilities/audio/audio_source_handle.h"

#include "engine/type/type_builder.h"
#include "framework/persistence/assets/asset_manager.h"

namespace Brumbold {

using Execution::UpdateState;
using Execution::UpdateType;

namespace {

// OnClipLoaded picks one of these two overloads through std::visit, by the type that the Parent
// holds. An empty parent gives an empty result, which OnClipLoaded turns into a cancellation.
engine::Ref<engine::AudioSource> AcquireAudioSource(
    const engine::Ref<engine::SceneObject>& parent) {
  if (!parent) {
    return {};
  }
  const engine::Ref<engine::AudioSource> existing = parent->GetComponent<engine::AudioSource>();
  return existing ? existing : parent->AddComponent<engine::AudioSource>();
}

engine::Ref<engine::AudioSource> AcquireAudioSource(
    const engine::Ref<Hierarchy::IComponentLocator>& parent) {
  return parent ? parent->AcquireComponent<engine::AudioSource>() : nullptr;
}

}  // namespace

engine::Ref<AudioSourceHandle> AudioSourceHandle::Create(
    const AssetManagement::IAssetCacheQuerying& assetCache, const Properties& properties,
    const Parent& parent, float delay, PlayOnLoad playOnLoad) {
  // Fetching the clip first means that no handle has been created yet if this throws.
  const engine::Ref<engine::AudioClip> clip =
      assetCache.GetAsset<engine::AudioClip>(properties->clipName);
  const engine::Ref<AudioSourceHandle> handle = Create(properties, delay, playOnLoad);
  handle->OnClipLoaded(clip, parent);
  return handle;
}

engine::Ref<AudioSourceHandle> AudioSourceHandle::Create(
    AssetManagement::AssetManager& assetManager, const Properties& properties, const Parent& parent,
    float delay, PlayOnLoad playOnLoad) {
  const engine::Ref<AudioSourceHandle> handle = Create(properties, delay, playOnLoad);
  DefaultAsynchronousOperation<engine::Ref<engine::AudioClip>> operation(
      [handle, parent](const engine::Ref<engine::AudioClip>& clip) {
        // The handle may have been destroyed while the clip was being loaded.
        if (handle) {
          handle->OnClipLoaded(clip, parent);
        }
      });
  // A cancelled load and a failed one end the same way: the pending delay is dropped and OnCancel
  // is raised.
  const auto cancel = [handle] {
    if (handle) {
      handle->Cancel();
    }
  };
  operation.cancelAction.Add(cancel);
  operation.failedAction.Add([cancel](const auto&) { cancel(); });
  assetManager.LoadAsset<engine::AudioClip>(properties->clipName, operation);
  return handle;
}

engine::Ref<AudioSourceHandle> AudioSourceHandle::Create(const Properties& properties, float delay,
                                                         PlayOnLoad playOnLoad) {
  const engine::Ref<AudioSourceHandle> handle = engine::CreateDataAsset<AudioSourceHandle>();
  handle->SetName(properties->clipName);
  handle->properties_ = properties;
  // OnClipLoaded only plays the clip if there is a delay, which may be 0.
  if (playOnLoad == PlayOnLoad::Yes) {
    handle->delayOnLoad_ = delay;
  }
  return handle;
}

void AudioSourceHandle::OnClipLoaded(const engine::Ref<engine::AudioClip>& clip,
                                     const Parent& parent) {
  audioSource_ = std::visit([](const auto& object) { return AcquireAudioSource(object); }, parent);
  // The parent may have been destroyed while the clip was being loaded.
  if (!audioSource_) {
    Cancel();
    return;
  }
  audioSource_->clip = clip;
  audioSource_->playOnAwake = properties_->playOnAwake;
  audioSource_->SetLooped(properties_->looped);
  audioSource_->spatialBlend = properties_->spatialBlend;
  audioSource_->volume = properties_->volume;
  audioSource_->outputGroup = properties_->audioMixerGroup;
  // This tests whether a delay is present, not its value: a delay of 0 still calls Play(0). It is
  // cleared first because Dispose takes a remaining delay as a sign that the handle still waits
  // for its clip.
  if (delayOnLoad_) {
    const float delay = *delayOnLoad_;
    delayOnLoad_.reset();
    Play(delay);
  }
}

void AudioSourceHandle::Play(float delay) {
  if (!audioSource_) {
    return;
  }
  audioSource_->Play(delay);
  // OnUpdate notices the end of the clip.
  if (!IsRegisteredForUpdate(UpdateType::Update)) {
    RegisterForUpdate(UpdateType::Update);
  }
}

bool AudioSourceHandle::Cancel() {
  delayOnLoad_.reset();
  if (audioSource_) {
    audioSource_->Stop();
    if (properties_->releaseClipOnCancel) {
      audioSource_->clip = nullptr;
    }
  }
  // This must happen before the event is raised. A handler that calls Play needs a new
  // registration, and unregistering afterwards would leave the restarted clip without updates.
  if (IsRegisteredForUpdate(UpdateType::Update)) {
    UnregisterForUpdate(UpdateType::Update);
  }
  onCancel_.Raise(engine::Ref<IAudioHandle>(this));
  return true;
}

UpdateState AudioSourceHandle::OnUpdate() {
  // IsPlaying is also false without an audio source, so this case comes first. Otherwise the loss
  // of the source would be reported as a completed clip.
  if (!audioSource_) {
    // The object with the audio source has been destroyed.
    onCancel_.Raise(engine::Ref<IAudioHandle>(this));
  } else if (!IsPlaying()) {
    onComplete_.Raise(engine::Ref<IAudioHandle>(this));
  }
  // An event handler may have started the clip again.
  return IsPlaying() ? UpdateState::Updating : UpdateState::Finished;
}

void AudioSourceHandle::Dispose() {
  const bool isWaitingForClip = delayOnLoad_.has_value();
  // Unlike IsPlaying, the registration remains if the audio source has been destroyed since the
  // last update, so OnCancel is still raised then. A handle with PlayOnLoad::No that was never
  // played is in neither state and is disposed without an event.
  const bool isPlaying = IsRegisteredForUpdate(UpdateType::Update);
  // If the clip has already ended, the handle must not raise OnCancel, too.
  if (isWaitingForClip || isPlaying) {
    Cancel();
  }
  EngineDataAsset::Dispose();
}

}  // namespace Brumbold
