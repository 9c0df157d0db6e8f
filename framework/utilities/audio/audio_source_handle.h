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

// The playing of one clip. It can be played again after it has ended.
class IAudioHandle : public IHandle {
 public:
  using Event = engine::Event<const engine::Ref<IAudioHandle>&>;

  // Cancelled, its audio source destroyed, or never heard.
  virtual Event& OnCancel() = 0;
  // The clip has played to its end.
  virtual Event& OnComplete() = 0;

  // After so many seconds. Nothing happens while the clip is still being loaded.
  virtual void Play(float delay) = 0;
  // True while the delay runs.
  virtual bool IsPlaying() const = 0;
};

enum class PlayOnLoad { No, Yes };

// Loads a clip and plays it on an audio source of its parent. A clip that cannot be loaded, or
// whose parent is gone by then, is never heard: that is a cancellation. The handle lives until
// somebody destroys it, which stops the clip.
class AudioSourceHandle final : public EngineDataAsset, public IAudioHandle {
 public:
  using Properties = std::shared_ptr<AudioClipProperties>;
  // Its audio source is used, or added when there is none.
  using Parent =
      std::variant<engine::Ref<engine::SceneObject>, engine::Ref<Hierarchy::IComponentLocator>>;

  ENGINE_BASES(AudioSourceHandle, EngineDataAsset);

  // With a clip that is there already: one that is not raises a key-not-found error.
  static engine::Ref<AudioSourceHandle> Create(
      const AssetManagement::IAssetCacheQuerying& assetCache, const Properties& properties,
      const Parent& parent, float delay, PlayOnLoad playOnLoad);
  // With a clip that arrives later.
  static engine::Ref<AudioSourceHandle> Create(AssetManagement::AssetManager& assetManager,
                                               const Properties& properties, const Parent& parent,
                                               float delay, PlayOnLoad playOnLoad);

  Event& OnCancel() override { return onCancel_; }
  Event& OnComplete() override { return onComplete_; }
  void Play(float delay) override;
  bool IsPlaying() const override { return audioSource_ && audioSource_->IsPlaying(); }
  // Always true; raises OnCancel also when the clip has ended already. A clip that is still being
  // loaded will not start by itself.
  bool Cancel() override;

  Execution::UpdateState OnUpdate() override;
  void Dispose() override;

 private:
  static engine::Ref<AudioSourceHandle> Create(const Properties& properties, float delay,
                                               PlayOnLoad playOnLoad);
  void OnClipArrived(const engine::Ref<engine::AudioClip>& clip, const Parent& parent);

  Properties properties_;
  engine::EventSource<const engine::Ref<IAudioHandle>&> onCancel_;
  engine::EventSource<const engine::Ref<IAudioHandle>&> onComplete_;
  // Empty until the clip has arrived.
  engine::Ref<engine::AudioSource> audioSource_;
  // Of the start that the clip's arrival brings; empty when it brings none.
  std::optional<float> delayOnLoad_;
};

}  // namespace Brumbold
