#include "template/widgets/bounce.h"

#include <limits>

#include "engine/assets/resource_library.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/text/text.h"
#include "framework/ui/data/data_value_definition.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {
UI_DEFINE_DATA_VALUE(Template::BounceAnimation);
}

namespace Template {

UI_DEFINE_VALUE_NODE(UiDataStorageNodeBounceAnimationValue);

void UiDataStorageNodeBounce::Describe(engine::TypeBuilder<UiDataStorageNodeBounce>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeBounce, animation);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeBounce);

void UiDataStorageNodeBounce::RemapReferences(const ReferenceMap& referenceMap) {
  UiDataStorageNode::RemapReferences(referenceMap);
  animation.RemapReference(referenceMap);
}

void UiBouncePopulator::Describe(engine::TypeBuilder<UiBouncePopulator>& type) {
  type.Base<Brumbold::Ui::BoundPopulator<UiDataStorageNodeBounce>>();
  type.Member("bounceData", &UiBouncePopulator::node_);
}
ENGINE_REGISTER_TYPE(UiBouncePopulator);

bool UiBouncePopulator::Setup() {
  if (!node_) {
    return false;
  }
  animationBehaviour_ = GetSceneObject()->AddComponent<engine::ClipPlayer>();
  animationBehaviour_->playsAutomatically = false;
  for (const Animation animation : engine::GetEnumerationValues<Animation>()) {
    const std::string name =
        "animation_bounce_" + engine::ToLower(engine::GetEnumerationName(animation));
    const auto clip = engine::GetService<engine::ResourceLibrary>().Load<engine::AnimationClip>(
        "Animation/" + name);
    if (clip) {
      animationBehaviour_->AddClip(clip, clip->GetName());
    }
    // Null for an animation without a clip, which only resets the object.
    animationMap_[animation] = clip;
  }
  handledTriggerCount_ = node_->GetTriggerCount();
  return true;
}

void UiBouncePopulator::OnEnabled() {
  // Ignore triggers that came while this object was disabled.
  if (node_) {
    handledTriggerCount_ = node_->GetTriggerCount();
  }
  if (wasPlaying_) {
    wasPlaying_ = false;
    animationBehaviour_->Play();
  }
  BoundPopulator::OnEnabled();
}

void UiBouncePopulator::OnDisabled() {
  wasPlaying_ = IsPlaying();
  BoundPopulator::OnDisabled();
}

void UiBouncePopulator::Refresh() {
  const bool isTriggered = node_->GetTriggerCount() != handledTriggerCount_;
  handledTriggerCount_ = node_->GetTriggerCount();
  if (!node_->animation.IsAssigned()) {
    currentAnimation_.reset();
    StopAnimation();
  } else if (isTriggered || currentAnimation_ != node_->animation.GetValue()) {
    currentAnimation_ = node_->animation.GetValue();
    StartAnimation(*currentAnimation_);
  }
  const bool hasFinished = startedPlaying_ && !IsPlaying();
  if (hasFinished) {
    startedPlaying_ = false;
    node_->OnFinished();
  }
  UpdateSpeed();
}

void UiBouncePopulator::UpdateSpeed() {
  // The node may be gone, because a listener of FinishedAction can destroy it.
  if (!IsPlaying() || !node_ || !node_->GetManager()) {
    return;
  }
  // The clip runs in the game's time, but the animation must run in the time of the UI manager.
  const float frameTime = engine::GetService<engine::FrameTime>().deltaTime;
  // Don't divide by 0 while the game is paused.
  if (frameTime > std::numeric_limits<float>::min()) {
    animationBehaviour_->GetState(animationBehaviour_->GetClip()->GetName()).speed =
        node_->GetManager()->GetDeltaTime() / frameTime;
  }
}

void UiBouncePopulator::StartAnimation(Animation animation) {
  StopAnimation();
  if (const engine::Ref<engine::AnimationClip>& clip = animationMap_.at(animation)) {
    animationBehaviour_->SetClip(clip);
    animationBehaviour_->Play();
    startedPlaying_ = true;
  }
}

void UiBouncePopulator::StopAnimation() {
  if (IsPlaying()) {
    // Put the object back into the first pose of the clip.
    animationBehaviour_->Rewind();
    animationBehaviour_->Sample();
    animationBehaviour_->Stop();
  }
}

}  // namespace Template
