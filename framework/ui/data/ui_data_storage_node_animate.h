#pragma once

#include <vector>

#include "engine/type/enumeration.h"
#include "framework/ui/data/ui_data_storage_node.h"
#include "framework/ui/data/ui_data_storage_node_audio_clip.h"

namespace Brumbold::Ui {

// Drives an animation of the user interface: a position that runs from 0 to 1 or back, at which
// populators sample their clips. It rests until it knows how long the animation is.
//
// While it runs, it marks all nodes that name it in their animator list, so that their populators
// follow the animation.
class UiDataStorageNodeAnimate final : public UiDataStorageNode {
 public:
  enum class State { Start = 0, Forward = 1, End = 2, Backward = 3 };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeAnimate>& type);

  State GetAnimateState() const { return animateState_; }
  // Start and End jump there; the others play on from the present position.
  void SetAnimateState(State value);

  float GetNormalizedPlaybackTime() const;
  void SetNormalizedPlaybackTime(float time) { normalizedPlaybackTime_ = time; }

  // Seconds. An animation without length ends at the next update.
  float GetAnimationLength() const { return animationLength_; }
  void SetAnimationTimeValues(float animationLength);
  float GetAnimationTimeScale() const { return animationSpeedScale_; }
  void SetAnimationTimeScale(float scale) { animationSpeedScale_ = scale; }

  // For nodes that name this one.
  void RegisterAffectedNode(const engine::Ref<UiDataStorageNode>& node);
  void UnregisterAffectedNode(const engine::Ref<UiDataStorageNode>& node);
  void StopAnimators();

  // Jump to the end or the start and tell of it, as if the animation had got there.
  void ReachedEndOfPlayback();
  void ReachedStartOfPlayback();

  engine::Event<>& ReachedEndOfPlaybackEvent() { return reachedEndOfPlaybackEvent_; }
  engine::Event<>& ReachedStartOfPlaybackEvent() { return reachedStartOfPlaybackEvent_; }
  // With true when the animation is already where it is to play to.
  engine::Event<bool>& StateHasChangedEvent() { return stateHasChangedEvent_; }

  void OnInitialise(const engine::Ref<UiDataStorageNode>& original) override;
  void OnShutdown() override;
  Execution::UpdateState OnUpdate() override;

  // Whether populators may deactivate their object in a state of their choice.
  BooleanValue allowDisableSceneObjectState;
  // When the direction turns. May be empty.
  engine::Ref<UiDataStorageNodeAudioClip> forwardAudio;
  engine::Ref<UiDataStorageNodeAudioClip> backwardAudio;
  bool looping = false;

 private:
  struct AffectedNode {
    engine::Ref<UiDataStorageNode> node;
    bool marked = false;
  };

  void StartAnimators();
  float GetStep() const;

  engine::EventSource<> reachedEndOfPlaybackEvent_;
  engine::EventSource<> reachedStartOfPlaybackEvent_;
  engine::EventSource<bool> stateHasChangedEvent_;
  std::vector<AffectedNode> affectedNodeList_;
  State animateState_ = State::Start;
  // Before the last write, which may have changed nothing.
  State previousState_ = State::Start;
  bool hasHadEssentialValuesSet_ = false;
  float normalizedPlaybackTime_ = 0;
  float animationLength_ = 0;
  float animationSpeedScale_ = 1;
};
ENGINE_ENUMERATION(UiDataStorageNodeAnimate::State, Start, Forward, End, Backward);

}  // namespace Brumbold::Ui
