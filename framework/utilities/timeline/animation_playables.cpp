/*
 * Provides timeline clips that switch an animator on or off, play a named animation, or put
 * animators into the end of a state. Each asset holds the authored settings. Its CreatePlayable
 * looks up the referenced objects through the director and copies everything into a playable,
 * which acts when the clip starts. The playables override only OnClipStart, so nothing here undoes
 * the change when the clip ends.
 */
#include "framework/utilities/timeline/animation_playables.h"

#include <utility>

#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/timeline/timeline_director.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

namespace {

class AnimatorEnablePlayable final : public engine::PlayableBehaviour {
 public:
  AnimatorEnablePlayable(engine::Ref<engine::Animator> animatorBehaviour, bool toEnable)
      : animatorBehaviour_(animatorBehaviour), toEnable_(toEnable) {}

  void OnClipStart(const Moment& /*moment*/) override {
    // Tested when the clip starts, not when the playable is created, so a clip without an animator
    // simply does nothing.
    if (animatorBehaviour_) {
      animatorBehaviour_->SetEnabled(toEnable_);
    }
  }

 private:
  engine::Ref<engine::Animator> animatorBehaviour_;
  bool toEnable_;
};

class LegacyAnimationPlayable final : public engine::PlayableBehaviour {
 public:
  LegacyAnimationPlayable(engine::Ref<engine::ClipPlayer> legacyAnimation,
                          std::string animationName)
      : legacyAnimation_(legacyAnimation), animationName_(std::move(animationName)) {}

  void OnClipStart(const Moment& /*moment*/) override {
    // An empty name is accepted and plays nothing. The state is looked up by name at each start,
    // not once in advance.
    if (legacyAnimation_ && !animationName_.empty()) {
      legacyAnimation_->Play(legacyAnimation_->GetState(animationName_));
    }
  }

 private:
  engine::Ref<engine::ClipPlayer> legacyAnimation_;
  std::string animationName_;
};

// Jumps a list of animators to the end of their states, without playing the way there. Entries are
// handled in list order, so if two name the same animator and layer, the later one decides the
// state.
class SetAnimatorStatePlayable final : public engine::PlayableBehaviour {
 public:
  // Pairs the animator that was found with a copy of the authored entry, so the playable doesn't
  // depend on the asset's list after creation.
  struct AnimatorState {
    engine::Ref<engine::Animator> animator;
    SetAnimatorStatePlayableAsset::AnimatorStateReference authored;
  };

  explicit SetAnimatorStatePlayable(std::vector<AnimatorState> states)
      : states_(std::move(states)) {}

  void OnClipStart(const Moment& /*moment*/) override {
    constexpr float endOfState = 1;
    for (const auto& [animator, authored] : states_) {
      if (!animator) {
        // One missing animator doesn't stop the entries after it.
        continue;
      }
      // Activated before Play, so that the state is set on an active object. The object stays
      // active even if its animator is disabled below.
      animator->GetSceneObject()->SetActive(true);
      animator->Play(authored.stateName, static_cast<std::size_t>(authored.layer), endOfState);
      // Apply the pose now, because the animator may be disabled below.
      animator->Advance(1);
      // This comes last, so that disabling can't get in the way of Play and Advance. Without the
      // flag, the animator's enabled setting is left as it was.
      if (authored.setAndDisable) {
        animator->SetEnabled(false);
      }
    }
  }

 private:
  std::vector<AnimatorState> states_;
};

}  // namespace

void AnimatorEnablePlayableAsset::Describe(engine::TypeBuilder<AnimatorEnablePlayableAsset>& type) {
  type.Base<engine::PlayableAsset>();
  ENGINE_MEMBERS(AnimatorEnablePlayableAsset, animatorBehaviour_, toEnable_);
}
ENGINE_REGISTER_TYPE(AnimatorEnablePlayableAsset);

// The asset stores only a reference, and the director that plays the timeline turns it into an
// animator. The same asset can therefore serve different directors.
std::unique_ptr<engine::PlayableBehaviour> AnimatorEnablePlayableAsset::CreatePlayable(
    const engine::TimelineDirector& director) {
  return std::make_unique<AnimatorEnablePlayable>(
      director.FindReference<engine::Animator>(animatorBehaviour_), toEnable_);
}

void LegacyAnimationPlayableAsset::Describe(
    engine::TypeBuilder<LegacyAnimationPlayableAsset>& type) {
  type.Base<engine::PlayableAsset>();
  ENGINE_MEMBERS(LegacyAnimationPlayableAsset, legacyAnimation_, animationName_);
}
ENGINE_REGISTER_TYPE(LegacyAnimationPlayableAsset);

std::unique_ptr<engine::PlayableBehaviour> LegacyAnimationPlayableAsset::CreatePlayable(
    const engine::TimelineDirector& director) {
  // The name is copied, not moved, because the asset keeps it for the next playable it creates.
  return std::make_unique<LegacyAnimationPlayable>(
      director.FindReference<engine::ClipPlayer>(legacyAnimation_), animationName_);
}

void SetAnimatorStatePlayableAsset::Describe(
    engine::TypeBuilder<SetAnimatorStatePlayableAsset>& type) {
  type.Base<engine::PlayableAsset>();
  ENGINE_MEMBERS(SetAnimatorStatePlayableAsset, animatorStates_, initialised_, arraySize_);
}
ENGINE_REGISTER_TYPE(SetAnimatorStatePlayableAsset);

void SetAnimatorStatePlayableAsset::AnimatorStateReference::Describe(
    engine::TypeBuilder<AnimatorStateReference>& type) {
  ENGINE_MEMBERS(AnimatorStateReference, error, animator, layer, stateName, setAndDisable);
}

std::unique_ptr<engine::PlayableBehaviour> SetAnimatorStatePlayableAsset::CreatePlayable(
    const engine::TimelineDirector& director) {
  std::vector<SetAnimatorStatePlayable::AnimatorState> states;
  for (const AnimatorStateReference& state : animatorStates_) {
    // An entry is added even if its animator isn't found. OnClipStart skips it later.
    states.push_back({director.FindReference<engine::Animator>(state.animator), state});
  }
  return std::make_unique<SetAnimatorStatePlayable>(std::move(states));
}

}  // namespace Brumbold
