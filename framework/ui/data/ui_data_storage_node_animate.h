#pragma once

#include <vector>

#include "engine/type/enumeration.h"
#include "framework/ui/data/ui_data_storage_node.h"
#include "framework/ui/data/ui_data_storage_node_audio_clip.h"

namespace Brumbold::Ui {

// Controls an animation of the user interface. Moves the playback position from 0 to 1 or back, and
// UI components show their clips at that position. The animation doesn't start until
// SetAnimationTimeValues has been called.
//
// While playing, this node marks all nodes that have it in their animatorList, so that the
// components of these nodes follow the animation.
class UiDataStorageNodeAnimate final : public UiDataStorageNode {
 public:
  enum class State { Start = 0, Forward = 1, End = 2, Backward = 3 };

  static void Describe(engine::TypeBuilder<UiDataStorageNodeAnimate>& type);

  State GetAnimateState() const { return animateState_; }
  // State::Start and State::End jump to the start or the end of the animation. State::Forward and
  // State::Backward play it from the current position.
  void SetAnimateState(State value);

  float GetNormalizedPlaybackTime() const;
  void SetNormalizedPlaybackTime(float time) { normalizedPlaybackTime_ = time; }

  // In seconds. An animation of length 0 finishes at the next update.
  float GetAnimationLength() const { return animationLength_; }
  void SetAnimationTimeValues(float animationLength);
  float GetAnimationTimeScale() const { return animationSpeedScale_; }
  void SetAnimationTimeScale(float scale) { animationSpeedScale_ = scale; }

  // Called by nodes that have this one in their animatorList.
  void RegisterAffectedNode(const engine::Ref<UiDataStorageNode>& node);
  void UnregisterAffectedNode(const engine::Ref<UiDataStorageNode>& node);
  void StopAnimators();

  // Jump to the end or the start of the animation, and raise the matching event below.
  void ReachedEndOfPlayback();
  void ReachedStartOfPlayback();

  engine::Event<>& ReachedEndOfPlaybackEvent() { return reachedEndOfPlaybackEvent_; }
  engine::Event<>& ReachedStartOfPlaybackEvent() { return reachedStartOfPlaybackEvent_; }
  // Raised when the state changes. The bool is true if there is nothing to play, because the
  // animation is already at the end (Forward) or at the start (Backward).
  engine::Event<bool>& StateHasChangedEvent() { return stateHasChangedEvent_; }

  void OnInitialise(const engine::Ref<UiDataStorageNode>& original) override;
  void OnShutdown() override;
  Execution::UpdateState OnUpdate() override;

  // Whether a UiAnimatePopulator deactivates its object while this node's state equals the
  // populator's disableSceneObjectState_.
  BooleanValue allowDisableSceneObjectState;
  // forwardAudio is played when the animation starts to play forwards after it has finished playing
  // backwards, and backwardAudio in the opposite case. Both may be empty.
  engine::Ref<UiDataStorageNodeAudioClip> forwardAudio;
  engine::Ref<UiDataStorageNodeAudioClip> backwardAudio;
  bool looping = false;

 private:
  struct AffectedNode {
    engine::Ref<UiDataStorageNode> node;
    bool isAnimating = false;
  };

  void StartAnimators();
  // Returns how far the playback position moves in this frame.
  float GetStep() const;

  engine::EventSource<> reachedEndOfPlaybackEvent_;
  engine::EventSource<> reachedStartOfPlaybackEvent_;
  engine::EventSource<bool> stateHasChangedEvent_;
  std::vector<AffectedNode> affectedNodeList_;
  State animateState_ = State::Start;
  // The state before the last call of SetAnimateState. May equal animateState_.
  State previousState_ = State::Start;
  bool isLengthKnown_ = false;
  float normalizedPlaybackTime_ = 0;
  float animationLength_ = 0;
  float animationSpeedScale_ = 1;
};
ENGINE_ENUMERATION(UiDataStorageNodeAnimate::State, Start, Forward, End, Backward);

}  // namespace Brumbold::Ui
