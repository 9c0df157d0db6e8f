#include "framework/ui/binding/controls/ui_button_populator.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <utility>

#include "engine/assets/resource_library.h"
#include "engine/base/services.h"
#include "engine/platform/input.h"
#include "engine/scene/frame_time.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/ui/pointer/handler_calls.h"
#include "framework/ui/layout/rect_transform_extensions.h"

namespace Brumbold::Ui {

namespace {

double GetGameTime() {
  return engine::GetService<engine::FrameTime>().preciseTime;
}

}  // namespace

void UiButtonPopulator::Describe(engine::TypeBuilder<UiButtonPopulator>& type) {
  using Populator = UiButtonPopulator;
  type.Base<BoundPopulator<UiDataStorageNodeButton, UiInteractablePopulator>>();
  type.Member("buttonData", &Populator::node_);
  ENGINE_MEMBERS(Populator, multiTouchCancelsButtonInteraction_, preventAccidentalSwipeTouch_,
                 accidentalSwipeMaxTime_, accidentalSwipeMinDistance_, holdDownDuration_,
                 animationBehaviour_);
}
ENGINE_REGISTER_TYPE(UiButtonPopulator);

void UiButtonPopulator::OnEnabled() {
  // Forget clicks from the frame in which the button was hidden, and cancel unfinished presses,
  // because the finger or the back key may have been lifted since. Do this first, because the base
  // class calls Feedback.
  clickStates_.clear();
  StopHoldTimer();
  isBackKeyDown_ = false;
  BoundPopulator::OnEnabled();
}

void UiButtonPopulator::OnPointerDown(engine::PointerEventData& data) {
  pointerData_ = data;
  clickStates_.push_back(ClickState::PressedDown);
  hasBeenTouchedDown_ = true;
  isPressCancelled_ = false;
  timeOnTouchDown_ = GetGameTime();
}

void UiButtonPopulator::OnPointerUp(engine::PointerEventData& data) {
  if (isPressCancelled_) {
    // A second finger has cancelled the press.
    StopHoldTimer();
    return;
  }
  pointerData_ = data;
  clickStates_.push_back(ClickState::PressedUp);
}

void UiButtonPopulator::OnPointerClick(engine::PointerEventData& data) {
  if (isPressCancelled_ || IsAccidentalSwipe(data)) {
    StopHoldTimer();
    return;
  }
  UiInteractablePopulator::OnPointerClick(data);
  clickStates_.push_back(ClickState::Clicked);
}

bool UiButtonPopulator::IsAccidentalSwipe(const engine::PointerEventData& data) const {
  return preventAccidentalSwipeTouch_ &&
         GetGameTime() - timeOnTouchDown_ < accidentalSwipeMaxTime_ &&
         glm::distance(data.position, data.pressPosition) > accidentalSwipeMinDistance_;
}

bool UiButtonPopulator::Setup() {
  const bool isReady = BoundPopulator::Setup();
  if (node_ && node_->UseClickAnimation()) {
    LoadAnimations();
  }
  return isReady;
}

void UiButtonPopulator::Initialise() {
  BoundPopulator::Initialise();
  holdDuration_ = FloatValue(node_, node_->holdDuration, holdDownDuration_);
}

void UiButtonPopulator::Feedback() {
  // Clear clickStates_ and pointerData_ before calling the handlers, because a handler may throw or
  // cause another Feedback call.
  const std::vector<ClickState> states = std::exchange(clickStates_, {});
  std::optional<engine::PointerEventData> data = std::exchange(pointerData_, {});
  // If the back key and a finger press the button in the same frame, only the key counts.
  const bool isInteractable = IsInteractable();
  const bool hasHandledBackKey = isInteractable && HandleBackKey();
  const bool acceptsPointer =
      isInteractable && !hasHandledBackKey &&
      node_->backButtonMode != UiDataStorageNodeButton::BackButtonMode::BackOnly;
  if (acceptsPointer) {
    for (const ClickState state : states) {
      HandleClickState(state, data ? &*data : nullptr);
      // Stop if a handler has closed the panel, because this also destroys node_.
      if (!node_) {
        return;
      }
    }
    CheckHold();
  } else {
    // The button ignores the press, but must notice its end. Otherwise, the press could count as a
    // hold later.
    const bool hasPressEnded = std::any_of(states.begin(), states.end(), [](ClickState state) {
      return state != ClickState::PressedDown;
    });
    if (hasPressEnded) {
      StopHoldTimer();
    }
  }
  CheckMultiTouch();
}

void UiButtonPopulator::HandleClickState(ClickState state, engine::PointerEventData* data) {
  switch (state) {
    case ClickState::PressedDown:
      holdStartTime_ = GetGameTime();
      isHoldReported_ = false;
      node_->OnPressedDown(data);
      // The handlers may have closed the panel, which destroys node_.
      if (node_ && node_->UseClickAnimation()) {
        StartAnimation();
      }
      break;
    case ClickState::PressedUp:
      StopHoldTimer();
      node_->OnPressedUp(data);
      break;
    case ClickState::Clicked:
      StopHoldTimer();
      // A press that has been reported as a hold isn't a click as well.
      if (!isHoldReported_) {
        node_->OnPressed(data);
      }
      break;
  }
}

bool UiButtonPopulator::HandleBackKey() {
  if (node_->backButtonMode == UiDataStorageNodeButton::BackButtonMode::None) {
    return false;
  }
  const engine::Input& input = engine::GetService<engine::Input>();
  const bool wentDown = input.WentDown(engine::InputButton::Back);
  const bool wentUp = input.WentUp(engine::InputButton::Back);
  if (!wentDown && !wentUp) {
    return false;
  }
  // The input reports the press and the release of a key in different frames. Ignore the release if
  // the key went down on something else, such as a menu above that it has closed.
  const bool wentDownHere = std::exchange(isBackKeyDown_, false);
  if ((wentUp && !wentDownHere) || !IsCentreUncovered()) {
    return false;
  }
  if (wentDown) {
    isBackKeyDown_ = true;
    node_->OnPressedDown(nullptr);
  } else {
    node_->OnPressedUp(nullptr);
    // The handlers may have closed the panel, which destroys node_.
    if (node_) {
      node_->OnPressed(nullptr);
    }
  }
  return true;
}

bool UiButtonPopulator::IsCentreUncovered() const {
  const engine::Ref<engine::SceneObject> topmost = FindTopmost(*button_->GetSceneObject());
  return topmost && engine::FindHandler<engine::IPointerDownHandler>(topmost) == GetSceneObject();
}

engine::Ref<engine::SceneObject> UiButtonPopulator::FindTopmost(const engine::SceneObject& object) {
  const engine::Ref<engine::EventSystem> system = engine::EventSystem::GetCurrent();
  const auto element = object.GetComponent<engine::RectTransform>();
  if (!system || !element) {
    return {};
  }
  const engine::Rectangle rectangle = RectTransformExtensions::GetScreenRectangle(
      element, object.GetComponentInParent<engine::Canvas>());
  engine::PointerEventData probe;
  probe.position = rectangle.Centre();
  std::vector<engine::RaycastResult> results;
  system->RaycastAll(probe, results);
  // RaycastAll sorts the results, so that the topmost object comes first.
  return results.empty() ? engine::Ref<engine::SceneObject>() : results.front().object;
}

void UiButtonPopulator::CheckHold() {
  const float duration = holdDuration_.GetValue();
  if (holdStartTime_ && duration > 0 && GetGameTime() - *holdStartTime_ >= duration) {
    // Report each hold only once.
    StopHoldTimer();
    isHoldReported_ = true;
    node_->OnHeld();
  }
}

void UiButtonPopulator::CheckMultiTouch() {
  if (!hasBeenTouchedDown_) {
    return;
  }
  const std::vector<engine::Touch>& touches = engine::GetService<engine::Input>().GetTouches();
  // Ignore lifted fingers: when the player taps fast, one finger may lift in the same frame in
  // which the next one lands.
  const auto fingersDown =
      std::count_if(touches.begin(), touches.end(), [](const engine::Touch& touch) {
        return touch.phase != engine::TouchPhase::Ended &&
               touch.phase != engine::TouchPhase::Cancelled;
      });
  // A cancelled press stays cancelled until all fingers are lifted.
  if (fingersDown == 0) {
    hasBeenTouchedDown_ = false;
    isPressCancelled_ = false;
  } else if (fingersDown >= 2 && multiTouchCancelsButtonInteraction_) {
    isPressCancelled_ = true;
  }
}

void UiButtonPopulator::LoadAnimations() {
  if (!animationBehaviour_) {
    animationBehaviour_ = GetSceneObject()->AddComponent<engine::ClipPlayer>();
    animationBehaviour_->playsAutomatically = false;
  }
  for (const Animation animation : engine::GetEnumerationValues<Animation>()) {
    const auto clip = engine::GetService<engine::ResourceLibrary>().Load<engine::AnimationClip>(
        "Animation/animation_button_" + engine::ToLower(engine::GetEnumerationName(animation)));
    if (clip) {
      animationBehaviour_->SetClip(clip);
    }
    animationMap_[animation] = clip;
  }
}

void UiButtonPopulator::StartAnimation() {
  StopAnimation();
  const auto found = animationMap_.find(node_->animation.GetValue());
  if (animationBehaviour_ && found != animationMap_.end() && found->second) {
    const engine::Ref<engine::AnimationClip>& clip = found->second;
    // This also resets the state of the clip if an earlier press has already added it.
    animationBehaviour_->AddClip(clip, clip->GetName());
    animationBehaviour_->SetClip(clip);
    animationBehaviour_->Play();
  }
}

void UiButtonPopulator::StopAnimation() {
  if (animationBehaviour_ && animationBehaviour_->IsPlaying()) {
    // Return the button to the first frame of the animation.
    animationBehaviour_->Rewind();
    animationBehaviour_->Sample();
    animationBehaviour_->Stop();
  }
}

}  // namespace Brumbold::Ui
