#include "framework/ui/widgets/brumbold_button.h"

#include <string_view>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

ENGINE_REGISTER_TYPE(BrumboldButton);

namespace {

// In seconds. While the button is held, the interval between two PressHasRepeated events shrinks
// from firstRepeatInterval to lastRepeatInterval within repeatRateDuration.
constexpr float repeatDelay = 0.5f;
constexpr float firstRepeatInterval = 0.25f;
constexpr float lastRepeatInterval = 0.05f;
constexpr float repeatRateDuration = 2;

void SetAllActive(const std::vector<engine::Ref<engine::SceneObject>>& objects, bool active) {
  for (const engine::Ref<engine::SceneObject>& object : objects) {
    if (object) {
      object->SetActive(active);
    }
  }
}

}  // namespace

void BrumboldButton::OnCreated() {
  Button::OnCreated();
  for (const engine::Ref<engine::Transform>& transform :
       GetSceneObject()->GetComponentsInChildren<engine::Transform>(engine::Inactive::Include)) {
    const engine::Ref<engine::SceneObject>& object = transform->GetSceneObject();
    const std::string_view name = object->GetName();
    if (name.ends_with("_on")) {
      onList_.push_back(object);
    } else if (name.ends_with("_off")) {
      offList_.push_back(object);
    } else if (name.ends_with("_down")) {
      downList_.push_back(object);
    }
  }
}

void BrumboldButton::OnStart() {
  Button::OnStart();
  ShowEnabled(IsInteractable());
}

void BrumboldButton::OnPointerDown(engine::PointerEventData& data) {
  Button::OnPointerDown(data);
  if (pressed_) {
    // Another finger is already on the button.
    return;
  }
  pressed_ = true;
  valid_ = IsInteractable();
  pressHasStarted_.Raise(valid_);
  // A handler may have closed the menu that contains the button.
  if (pressed_ && IsActiveAndEnabled()) {
    repeatRoutine_ = StartRoutine(Repeat());
  }
}

void BrumboldButton::OnPointerUp(engine::PointerEventData& data) {
  Button::OnPointerUp(data);
  // The press is no click if it has become a drag, or if the window has lost the focus.
  EndPress(data.eligibleForClick && valid_ && IsInteractable() && hasFocus_);
}

void BrumboldButton::OnDisabled() {
  Button::OnDisabled();
  // End the press here, because a disabled button doesn't receive OnPointerUp.
  EndPress(false);
}

void BrumboldButton::EndPress(bool valid) {
  if (!pressed_) {
    return;
  }
  pressed_ = false;
  StopRoutine(repeatRoutine_);
  repeatRoutine_ = nullptr;
  pressHasEnded_.Raise(valid);
}

void BrumboldButton::OnPointerEnter(engine::PointerEventData& data) {
  Button::OnPointerEnter(data);
  hasFocus_ = true;
}

void BrumboldButton::OnPointerExit(engine::PointerEventData& data) {
  Button::OnPointerExit(data);
  hasFocus_ = false;
}

void BrumboldButton::OnStateChanged(engine::SelectionState state, engine::StateChange change) {
  Button::OnStateChanged(state, change);
  if (state == engine::SelectionState::Pressed) {
    ShowPressed();
  } else {
    ShowEnabled(state != engine::SelectionState::Disabled);
  }
}

void BrumboldButton::ShowEnabled(bool on) {
  SetAllActive(onList_, on);
  SetAllActive(offList_, !on);
  SetAllActive(downList_, false);
}

void BrumboldButton::ShowPressed() {
  if (!downList_.empty()) {
    SetAllActive(onList_, false);
    SetAllActive(offList_, false);
    SetAllActive(downList_, true);
  }
}

engine::Routine BrumboldButton::Repeat() {
  float delay = repeatDelay;
  float timer = 0;
  // The sum of all delays before the current one.
  float waited = 0;
  while (true) {
    // Pause while the pointer is outside the button.
    if (hasFocus_) {
      timer += engine::GetService<engine::FrameTime>().unscaledDeltaTime;
      if (timer > delay) {
        timer -= delay;
        const float nextDelay =
            engine::Lerp(firstRepeatInterval, lastRepeatInterval, waited / repeatRateDuration);
        waited += delay;
        delay = nextDelay;
        pressHasRepeated_.Raise(valid_ && IsInteractable());
      }
    }
    co_await engine::NextFrame();
  }
}

}  // namespace Brumbold::Ui
