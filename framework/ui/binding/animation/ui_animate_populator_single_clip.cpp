#include "framework/ui/binding/animation/ui_animate_populator_single_clip.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiAnimatePopulatorSingleClip::Describe(
    engine::TypeBuilder<UiAnimatePopulatorSingleClip>& type) {
  type.Base<UiAnimatePopulator>();
  ENGINE_MEMBERS(UiAnimatePopulatorSingleClip, cachedAnimation_);
}

ENGINE_REGISTER_TYPE(UiAnimatePopulatorSingleClip);

std::string UiAnimatePopulatorSingleClip::GetClipName() const {
  return cachedAnimation_ && cachedAnimation_->GetClip() ? cachedAnimation_->GetClip()->GetName()
                                                         : std::string();
}

void UiAnimatePopulatorSingleClip::AddClip(const engine::Ref<engine::AnimationClip>& clip,
                                           const std::string& name) {
  cachedAnimation_->AddClip(clip, name);
}

void UiAnimatePopulatorSingleClip::SetClip(const engine::Ref<engine::AnimationClip>& clip) {
  cachedAnimation_->SetClip(clip);
  if (node_) {
    DataUpdate();
    RefreshAnimate();
  }
}

void UiAnimatePopulatorSingleClip::OnEnabled() {
  UiAnimatePopulator::OnEnabled();
  if (WasSetup() && node_) {
    // Show the current pose again, even if the animation has stopped.
    isRestPoseShown_ = false;
    RefreshAnimate();
    UpdateSceneObjectActiveStateFromData();
  }
}

bool UiAnimatePopulatorSingleClip::Setup() {
  return cachedAnimation_ && UiAnimatePopulator::Setup();
}

void UiAnimatePopulatorSingleClip::StateHasChangedListener(bool inconsequential) {
  UiAnimatePopulator::StateHasChangedListener(inconsequential);
  isRestPoseShown_ = false;
}

void UiAnimatePopulatorSingleClip::RefreshAnimate() {
  if (!cachedAnimation_) {
    return;
  }
  // The clip player may have started to play automatically.
  if (cachedAnimation_->IsPlaying()) {
    cachedAnimation_->Stop();
  }
  const engine::Ref<engine::AnimationClip> clip = cachedAnimation_->GetClip();
  if (!isRestPoseShown_ && clip) {
    engine::ClipPlayer::State& clipState = cachedAnimation_->GetState(clip->GetName());
    clipState.enabled = true;
    clipState.weight = 1;
    clipState.SetNormalisedTime(GetNormalizedPlaybackTime());
    cachedAnimation_->Sample();
    // Stop the clip player. Otherwise it would continue to play the clip from this position.
    cachedAnimation_->Stop();
  }
  // At rest, the pose doesn't change, so don't apply the clip again until StateHasChangedListener
  // or OnEnabled resets this flag.
  const UiDataStorageNodeAnimate::State animateState = node_->GetAnimateState();
  isRestPoseShown_ = animateState == UiDataStorageNodeAnimate::State::Start ||
                     animateState == UiDataStorageNodeAnimate::State::End;
}

float UiAnimatePopulatorSingleClip::GetTotalAnimationTime() const {
  return cachedAnimation_ && cachedAnimation_->GetClip() ? cachedAnimation_->GetClip()->length : 0;
}

}  // namespace Brumbold::Ui
