#pragma once

#include <memory>
#include <optional>
#include <variant>

#include "engine/audio/audio_source.h"
#include "engine/base/event.h"
#include "framework/kernel/engine_data_asset.h"
#include "framework/kernel/handle.h"
#include "framework/persistence/assets/asset_cache.h"
#include "framework/utilities/audio/audio_clip_properties.h"
#include "framework/utilities/scene/locator.h"

namespace Brumbold {

// Controls a clip, which can be played several times.
class IAudioHandle : public IHandle {
 public:
  using Event = engine::Event<const engine::Ref<IAudioHandle>&>;

  // Raised if the clip is cancelled, cannot be loaded, or loses its audio source.
  virtual Event& OnCancel() = 0;
  // Raised when the clip has played to its end, or when its audio source is disabled.
  virtual Event& OnComplete() = 0;

  // The delay is in seconds. Does nothing while the clip is still being loaded.
  virtual void Play(float delay) = 0;
  // Returns true even during the delay before the clip starts.
  virtual bool IsPlaying() const = 0;
};

enum class PlayOnLoad { No, Yes };

// Plays a clip on an audio source of a scene object. The handle is not destroyed when the clip
// ends. Destroying it earlier stops the clip.
class AudioSourceHandle final : public EngineDataAsset, public IAudioHandle {
 public:
  using Properties = std::shared_ptr<AudioClipProperties>;
  // The object that plays the clip. If this object has no audio source, it gets one.
  using Parent =
      std::variant<engine::Ref<engine::SceneObject>, engine::Ref<Hierarchy::IComponentLocator>>;

  ENGINE_BASES(AudioSourceHandle, EngineDataAsset);

  // Uses a clip that is already in the cache. Throws KeyNotFoundError if it isn't.
  static engine::Ref<AudioSourceHandle> Create(
      const AssetManagement::IAssetCacheQuerying& assetCache, const Properties& properties,
      const Parent& parent, float delay, PlayOnLoad playOnLoad);
  // Loads the clip, so it doesn't have to be in the cache yet.
  static engine::Ref<AudioSourceHandle> Create(AssetManagement::AssetManager& assetManager,
                                               const Properties& properties, const Parent& parent,
                                               float delay, PlayOnLoad playOnLoad);

  Event& OnCancel() override { return onCancel_; }
  Event& OnComplete() override { return onComplete_; }
  void Play(float delay) override;
  bool IsPlaying() const override { return audioSource_ && audioSource_->IsPlaying(); }
  // Always returns true, and raises OnCancel even if the clip has already ended. A clip that is
  // still being loaded will not start.
  bool Cancel() override;

  Execution::UpdateState OnUpdate() override;
  void Dispose() override;

 private:
  static engine::Ref<AudioSourceHandle> Create(const Properties& properties, float delay,
                                               PlayOnLoad playOnLoad);
  void OnClipLoaded(const engine::Ref<engine::AudioClip>& clip, const Parent& parent);

  Properties properties_;
  engine::EventSource<const engine::Ref<IAudioHandle>&> onCancel_;
  engine::EventSource<const engine::Ref<IAudioHandle>&> onComplete_;
  // Empty until the clip has been loaded.
  engine::Ref<engine::AudioSource> audioSource_;
  // The delay between loading the clip and playing it, in seconds. Empty if the clip must wait for
  // a call of Play.
  std::optional<float> delayOnLoad_;
};

}  // namespace Brumbold
