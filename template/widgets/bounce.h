#pragma once

#include <map>
#include <optional>

#include "engine/animation/clip_player.h"
#include "engine/base/event.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/data/ui_data_storage_node_value.h"

// Short animations that draw the player's eye to a UI element.
namespace Template {

enum class BounceAnimation {
  None = 0,
  Default = 1,
  Alert = 2,
  Highlight = 3,
  Attract = 4,
  Wiggle = 5,
  SassyWiggle = 6
};
ENGINE_ENUMERATION(BounceAnimation, None, Default, Alert, Highlight, Attract, Wiggle, SassyWiggle);

class UiDataStorageNodeBounceAnimationValue final
    : public Brumbold::Ui::UiDataStorageNodeValue<BounceAnimation> {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeBounceAnimationValue>& type);
};

class UiDataStorageNodeBounce final : public Brumbold::Ui::UiDataStorageNode {
 public:
  using Animation = BounceAnimation;
  using AnimationValue = EnumerationValue<Animation>;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeBounce>& type);

  void RemapReferences(const ReferenceMap& referenceMap) override;

  // Plays `animation` from the start, on all visible UI elements that use this node.
  void Trigger() { ++triggerCount_; }

  // UiBouncePopulator, which plays the animation, calls GetTriggerCount and OnFinished.
  int GetTriggerCount() const { return triggerCount_; }
  void OnFinished() { finishedAction_.Raise(); }
  engine::Event<>& FinishedAction() { return finishedAction_; }

  AnimationValue animation;

 private:
  int triggerCount_ = 0;
  engine::EventSource<> finishedAction_;
};

// Plays the clips "Animation/animation_bounce_..." on its own scene object. If an animation has no
// clip, nothing moves.
class UiBouncePopulator final : public Brumbold::Ui::BoundPopulator<UiDataStorageNodeBounce> {
 public:
  static void Describe(engine::TypeBuilder<UiBouncePopulator>& type);

  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  using Animation = BounceAnimation;

  bool IsPlaying() const { return animationBehaviour_ && animationBehaviour_->IsPlaying(); }
  void StartAnimation(Animation animation);
  void StopAnimation();
  // Plays the clip in the UI's time, which ignores the game's time scale.
  void UpdateSpeed();

  engine::Ref<engine::ClipPlayer> animationBehaviour_;
  std::map<Animation, engine::Ref<engine::AnimationClip>> animationMap_;
  std::optional<Animation> currentAnimation_;
  int handledTriggerCount_ = 0;
  bool startedPlaying_ = false;
  // Whether an animation was playing when this component was disabled. If so, the animation starts
  // again when the component is enabled.
  bool wasPlaying_ = false;
};

}  // namespace Template
