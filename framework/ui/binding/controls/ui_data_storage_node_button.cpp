/*
 * Turns the presses that a populator reports into sounds, vibration and events, and describes the
 * button node types to the type system. A click enters through OnPressed, which may drop it
 * because of singleTouch, and continues in HandlePress, where the feedback comes before the
 * events. Presses down and up only raise their own events. The Clear functions empty the handler
 * lists that these steps use.
 */
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"

#include "engine/base/logger.h"
#include "engine/pictures/material.h"
#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_manager_services.h"
#include "framework/utilities/audio/notification_play_audio_clip.h"
#include "framework/utilities/device/haptic_feedback.h"

namespace Brumbold::Ui {

namespace {

// Each mode maps to one HapticFeedback call. There is no default case, so a value outside the
// enumeration does nothing.
void Vibrate(UiDataStorageNodeButton::HapticMode mode) {
  using HapticFeedback::ImpactStyle;
  using HapticFeedback::NotificationType;
  switch (mode) {
    case UiDataStorageNodeButton::HapticMode::None:
      return;
    case UiDataStorageNodeButton::HapticMode::Selection:
      return HapticFeedback::SelectionVibrate();
    case UiDataStorageNodeButton::HapticMode::LightImpact:
      return HapticFeedback::ImpactVibrate(ImpactStyle::Light);
    case UiDataStorageNodeButton::HapticMode::MediumImpact:
      return HapticFeedback::ImpactVibrate(ImpactStyle::Medium);
    case UiDataStorageNodeButton::HapticMode::HeavyImpact:
      return HapticFeedback::ImpactVibrate(ImpactStyle::Heavy);
    case UiDataStorageNodeButton::HapticMode::SuccessNotification:
      return HapticFeedback::NotificationVibrate(NotificationType::Success);
    case UiDataStorageNodeButton::HapticMode::WarningNotification:
      return HapticFeedback::NotificationVibrate(NotificationType::Warning);
    case UiDataStorageNodeButton::HapticMode::ErrorNotification:
      return HapticFeedback::NotificationVibrate(NotificationType::Error);
  }
}

}  // namespace

void UiDataStorageNodeInteractable::Describe(
    engine::TypeBuilder<UiDataStorageNodeInteractable>& type) {
  using Node = UiDataStorageNodeInteractable;
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(Node, pressEnabled, colour, material, textMaterial, disabledColour,
                 disabledMaterial, disabledTextMaterial);
}

void UiDataStorageNodeButton::Describe(engine::TypeBuilder<UiDataStorageNodeButton>& type) {
  using Node = UiDataStorageNodeButton;
  type.Base<UiDataStorageNodeInteractable>();
  ENGINE_MEMBERS(Node, animation, singleTouch, yesAudio, noAudio, hapticMode, pressedSound,
                 backButtonMode, holdDuration);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeInteractable);
ENGINE_REGISTER_TYPE(UiDataStorageNodeButton);
// This type and the anti-button have no Describe function here, because ENGINE_BASES in the header
// names their bases.
ENGINE_REGISTER_TYPE(UiDataStorageNodeDraggableButton);
ENGINE_REGISTER_TYPE(UiDataStorageNodeAntiButton);

void UiDataStorageNodeButton::OnPressedDown(engine::PointerEventData* data) {
  pressedDownAction_.Raise();
  // The event without arguments has already been raised, so a back key press, which has no pointer
  // data, still reaches those handlers.
  if (data != nullptr) {
    pressedDownActionWithData_.Raise(data);
  }
}

void UiDataStorageNodeButton::OnPressedUp(engine::PointerEventData* data) {
  pressedUpAction_.Raise();
  if (data != nullptr) {
    pressedUpActionWithData_.Raise(data);
  }
}

void UiDataStorageNodeButton::OnPressed(engine::PointerEventData* data) {
  // singleTouch is tested first, so a button without the flag never calls AcquireSingleTouch and
  // can't use up the turn of another button in that frame.
  if (singleTouch && !GetManager()->AcquireSingleTouch()) {
    return;
  }
  // An exception that leaves HandlePress skips its remaining steps, but the caller carries on.
  engine::CatchAndLog(engine::Ref<engine::Object>(this), [&] { HandlePress(data); });
}

void UiDataStorageNodeButton::HandlePress(engine::PointerEventData* data) {
  const engine::Ref<UiManagerServices> manager = GetManager();
  // yesAudio is an additional sound that only some buttons have. pressedSound is the usual click.
  if (yesAudio) {
    constexpr float delay = 0;
    manager->Trigger(NotificationPlayAudioClip(yesAudio->audioClipProperties, nullptr, delay));
  }
  Vibrate(hapticMode);
  manager->TriggerSound(pressedSound, identifier);

  // Look for handlers before raising the events, because the handlers may unsubscribe themselves
  // and each other.
  const bool hasHandlers = pressedAction_.HasHandlers() || pressedActionShared_.HasHandlers() ||
                           pressedActionWithData_.HasHandlers();
  pressedAction_.Raise();
  pressedActionShared_.Raise(this);
  // Unlike the events for down and up, this one is also raised when data is null, so its handlers
  // must check the pointer.
  pressedActionWithData_.Raise(data);
  // For example, if the only handler removes itself while it runs, hasHandlers is still true and
  // no notification follows.
  if (!hasHandlers) {
    manager->Trigger(UiButtonNotification(this));
  }
}

// These are the three lists that HandlePress checks, so until a handler is added again, a press
// sends a UiButtonNotification.
void UiDataStorageNodeButton::ClearPressedActionList() {
  pressedAction_.Clear();
  pressedActionShared_.Clear();
  pressedActionWithData_.Clear();
}

void UiDataStorageNodeButton::ClearAllActions() {
  ClearPressedActionList();
  ClearPressedDownActionList();
  ClearPressedUpActionList();
  ClearHeldActionList();
}

void UiDataStorageNodeAntiButton::ClearAllActions() {
  ClearPressedDownActionList();
  ClearPressedUpActionList();
}

}  // namespace Brumbold::Ui
