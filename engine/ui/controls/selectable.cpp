/*
 * Turns pointer, selection and canvas group events into a single state and shows it on a graphic.
 * The handlers change a flag and then call UpdateState, which derives the state from the flags
 * with GetState and calls the virtual OnStateChanged only if the result differs from shownState_.
 * That method swaps a sprite or hands a tint to FadeTo, which sets it at once or starts the Fade
 * routine. OnEnabled bypasses the comparison and shows the state without a fade.
 */
#include "engine/ui/controls/selectable.h"

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "engine/ui/pointer/event_system.h"

namespace engine {

namespace {

template <typename Value>
Value ChooseByState(SelectionState state, const Value& normal, const Value& highlighted,
                    const Value& pressed, const Value& selected, const Value& disabled) {
  switch (state) {
    case SelectionState::Normal:
      return normal;
    case SelectionState::Highlighted:
      return highlighted;
    case SelectionState::Pressed:
      return pressed;
    case SelectionState::Selected:
      return selected;
    case SelectionState::Disabled:
      return disabled;
  }
  // Reached only if the value is none of the enumerators, such as a number that was cast.
  return normal;
}

}  // namespace

void SelectableColours::Describe(TypeBuilder<SelectableColours>& type) {
  ENGINE_MEMBERS(SelectableColours, normal, highlighted, pressed, selected, disabled, fadeDuration);
}

void SelectableSprites::Describe(TypeBuilder<SelectableSprites>& type) {
  ENGINE_MEMBERS(SelectableSprites, highlighted, pressed, selected, disabled);
}

void Selectable::Describe(TypeBuilder<Selectable>& type) {
  type.Base<Component>();
  // Writing the property goes through the setter, so the look follows. Writing the field alone
  // would leave the old state on screen.
  type.Property("interactable", &Selectable::IsInteractableSelf, &Selectable::SetInteractable);
  ENGINE_MEMBERS(Selectable, transition_, targetGraphic_, colours_, sprites_);
}
ENGINE_REGISTER_TYPE(Selectable);

void Selectable::SetInteractable(bool interactable) {
  if (interactable_ != interactable) {
    interactable_ = interactable;
    UpdateState(StateChange::Faded);
  }
}

// The order of the tests decides which state wins when several flags are set. A selected control
// that is held down is Pressed, turns Selected when the pointer slides off it, and is Pressed
// again when the pointer returns, because isPressed_ lasts until OnPointerUp.
SelectionState Selectable::GetState() const {
  if (!IsInteractable()) {
    return SelectionState::Disabled;
  }
  if (isPressed_ && isPointerInside_) {
    return SelectionState::Pressed;
  }
  if (isSelected_) {
    return SelectionState::Selected;
  }
  return isPointerInside_ ? SelectionState::Highlighted : SelectionState::Normal;
}

void Selectable::Select() {
  if (const Ref<EventSystem> system = EventSystem::GetCurrent()) {
    system->SetSelected(GetSceneObject());
  }
}

void Selectable::OnCreated() {
  if (!targetGraphic_) {
    targetGraphic_ = GetComponent<Graphic>();
  }
}

void Selectable::OnEnabled() {
  UpdateGroups();
  const Ref<EventSystem> system = EventSystem::GetCurrent();
  isSelected_ = system && system->GetSelected() == GetSceneObject();
  // Set shownState_ here instead of calling UpdateState, which would skip OnStateChanged if the
  // state is the same as before the control was disabled.
  shownState_ = GetState();
  OnStateChanged(shownState_, StateChange::Instant);
}

void Selectable::OnDisabled() {
  // Forget the pointer, so that the control doesn't look highlighted or pressed when it is enabled
  // again.
  isPointerInside_ = false;
  isPressed_ = false;
  const Ref<EventSystem> system = EventSystem::GetCurrent();
  if (system && system->GetSelected() == GetSceneObject()) {
    system->SetSelected(nullptr);
  }
  isSelected_ = false;
  if (targetGraphic_ && transition_ == SelectableTransition::ColourTint) {
    // The tint is multiplied with the graphic's colours, so white gives the graphic its own look
    // back.
    FadeTo(white, StateChange::Instant);
  }
}

void Selectable::OnParentChanged() {
  OnCanvasGroupChanged();
}

void Selectable::OnCanvasGroupChanged() {
  // Refresh the cached flag first, because GetState reads it through IsInteractable.
  UpdateGroups();
  UpdateState(StateChange::Faded);
}

void Selectable::OnPointerEnter(PointerEventData&) {
  isPointerInside_ = true;
  UpdateState(StateChange::Faded);
}

void Selectable::OnPointerExit(PointerEventData&) {
  isPointerInside_ = false;
  UpdateState(StateChange::Faded);
}

void Selectable::OnPointerDown(PointerEventData&) {
  isPressed_ = true;
  if (IsInteractable()) {
    // Don't call an override, because an InputField would already open its keyboard.
    Selectable::Select();
  }
  UpdateState(StateChange::Faded);
}

void Selectable::OnPointerUp(PointerEventData&) {
  isPressed_ = false;
  UpdateState(StateChange::Faded);
}

void Selectable::OnSelect() {
  isSelected_ = true;
  UpdateState(StateChange::Faded);
}

void Selectable::OnDeselect() {
  isSelected_ = false;
  UpdateState(StateChange::Faded);
}

void Selectable::OnStateChanged(SelectionState state, StateChange change) {
  if (!targetGraphic_) {
    return;
  }
  if (transition_ == SelectableTransition::ColourTint) {
    const Colour tint = ChooseByState(state, colours_.normal, colours_.highlighted,
                                      colours_.pressed, colours_.selected, colours_.disabled);
    FadeTo(tint, change);
  } else if (transition_ == SelectableTransition::SpriteSwap) {
    if (const Ref<Image> image = targetGraphic_.As<Image>()) {
      // Without an override, the image shows its own sprite.
      const Ref<Sprite> noOverride;
      image->SetOverrideSprite(ChooseByState(state, noOverride, sprites_.highlighted,
                                             sprites_.pressed, sprites_.selected,
                                             sprites_.disabled));
    }
  }
}

void Selectable::UpdateGroups() {
  groupsInteractable_ = CanvasGroup::IsInteractableAt(*GetSceneObject());
}

// While the control is inactive, the flags still change but nothing is shown. OnEnabled catches up
// later.
void Selectable::UpdateState(StateChange change) {
  const SelectionState state = GetState();
  if (HasBeenCreated() && IsActiveAndEnabled() && state != shownState_) {
    shownState_ = state;
    OnStateChanged(state, change);
  }
}

void Selectable::FadeTo(const Colour& tint, StateChange change) {
  // Stop the running fade, or two routines would set the tint in turn. The new fade starts from
  // the tint reached so far, so the colour doesn't jump.
  if (fade_ != nullptr) {
    StopRoutine(fade_);
    fade_ = nullptr;
  }
  if (change == StateChange::Instant || colours_.fadeDuration <= 0) {
    targetGraphic_->SetTint(tint);
  } else if (targetGraphic_->GetTint() != tint) {
    fade_ = StartRoutine(Fade(tint));
  }
}

// Takes the tint by value, because the coroutine outlives the caller's variable.
Routine Selectable::Fade(Colour tint) {
  const Colour start = targetGraphic_->GetTint();
  float time = 0;
  while (time < colours_.fadeDuration) {
    co_await NextFrame();
    // The graphic may have been destroyed in the meantime.
    if (!targetGraphic_) {
      co_return;
    }
    // Unscaled time keeps the fade in real time. With a duration of 0.1 and a frame of 0.02
    // seconds, the first step covers 0.2 of the way.
    time += GetService<FrameTime>().unscaledDeltaTime;
    targetGraphic_->SetTint(Lerp(start, tint, time / colours_.fadeDuration));
  }
}

}  // namespace engine
