#include "framework/ui/data/adjust/animation_adjuster.h"

namespace Brumbold::Ui::UiAdjust {

ENGINE_REGISTER_TYPE(UiAdjustAnimation);

void UiAdjustAnimation::CacheUiComponent() {
  animationComponent_ = GetComponent<engine::ClipPlayer>();
  uiAnimatePopulator_ = GetComponent<UiAnimatePopulator>();
}

engine::Ref<engine::AnimationClip> UiAdjustAnimation::GetCurrentUiValue() const {
  return animationComponent_->GetClip();
}

void UiAdjustAnimation::SetUiValue(const engine::Ref<engine::AnimationClip>& clip) {
  // Show the pose of the new clip at the position where the animation is now.
  animationComponent_->SetClip(clip);
  engine::ClipPlayer::State& state = animationComponent_->GetState(clip->GetName());
  state.SetNormalisedTime(
      uiAnimatePopulator_->GetNode().As<UiDataStorageNodeAnimate>()->GetNormalizedPlaybackTime());
  animationComponent_->Play(state);
  animationComponent_->Sample();
  // Stop the clip player. Otherwise it would continue to play the clip.
  animationComponent_->Stop();
}

}  // namespace Brumbold::Ui::UiAdjust
