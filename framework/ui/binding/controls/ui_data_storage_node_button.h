#pragma once

#include "engine/type/enumeration.h"
#include "framework/kernel/notification.h"
#include "framework/ui/data/button_sound.h"
#include "framework/ui/data/ui_data_storage_node.h"
#include "framework/ui/data/ui_data_storage_node_audio_clip.h"

namespace engine {
struct PointerEventData;
}

namespace Brumbold::Ui {

// The data of a control: whether it can be pressed, and how it looks. Where no value is set, the
// control keeps its original look.
class UiDataStorageNodeInteractable : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeInteractable>& type);

  BooleanValue pressEnabled;
  ColourValue colour;
  MaterialValue material;
  MaterialValue textMaterial;
  // The look while the control can't be pressed.
  ColourValue disabledColour;
  MaterialValue disabledMaterial;
  MaterialValue disabledTextMaterial;
};

// Responds to presses of a button: plays a sound, vibrates and raises events.
//
// PointerEventData arguments are null if the press didn't come from a pointer, for example if the
// player pressed the back key.
class UiDataStorageNodeButton : public UiDataStorageNodeInteractable {
 public:
  using Animation = ButtonAnimation;
  enum class HapticMode {
    None = 0,
    Selection = 1,
    LightImpact = 2,
    MediumImpact = 3,
    HeavyImpact = 4,
    SuccessNotification = 5,
    WarningNotification = 6,
    ErrorNotification = 7
  };
  // Whether the back key presses the button. With BackOnly, taps and clicks are ignored.
  enum class BackButtonMode { None = 0, Back = 1, BackOnly = 2 };

  using Action = engine::Event<>;
  using PointerAction = engine::Event<engine::PointerEventData*>;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeButton>& type);

  bool UseClickAnimation() const {
    return animation.IsAssigned() && animation.GetValue() != Animation::None;
  }

  // Called by the component that detects the presses, usually UiButtonPopulator.
  virtual void OnPressedDown(engine::PointerEventData* data);
  virtual void OnPressedUp(engine::PointerEventData* data);
  virtual void OnHeld() { heldAction_.Raise(); }
  // Handles a click: raises PressedAction and the two events below it. If none of them has
  // handlers, sends a UiButtonNotification instead. Exceptions of handlers are logged, not passed
  // to the caller.
  virtual void OnPressed(engine::PointerEventData* data);

  // A press raises these three events in this order. They only differ in their arguments.
  Action& PressedAction() { return pressedAction_; }
  engine::Event<const engine::Ref<UiDataStorageNodeButton>&>& PressedActionShared() {
    return pressedActionShared_;
  }
  PointerAction& PressedActionWithData() { return pressedActionWithData_; }

  Action& PressedDownAction() { return pressedDownAction_; }
  Action& PressedUpAction() { return pressedUpAction_; }
  Action& HeldAction() { return heldAction_; }
  // The back key doesn't raise these two events.
  PointerAction& PressedDownActionWithData() { return pressedDownActionWithData_; }
  PointerAction& PressedUpActionWithData() { return pressedUpActionWithData_; }

  void ClearPressedActionList();
  void ClearHeldActionList() { heldAction_.Clear(); }
  void ClearPressedDownActionList() { pressedDownAction_.Clear(); }
  void ClearPressedUpActionList() { pressedUpAction_.Clear(); }
  // Removes all event handlers except those of PressedDownActionWithData and
  // PressedUpActionWithData.
  void ClearAllActions();

  ButtonAnimationValue animation;
  // If several buttons with this flag are pressed in the same frame, only the first one reacts.
  bool singleTouch = true;
  engine::Ref<UiDataStorageNodeAudioClip> yesAudio;
  // Can be set in data files, but is never played.
  engine::Ref<UiDataStorageNodeAudioClip> noAudio;
  HapticMode hapticMode = HapticMode::None;
  ButtonSound pressedSound = ButtonSound::Click;
  BackButtonMode backButtonMode = BackButtonMode::None;
  // How long the player must press the button for a hold, in seconds.
  FloatValue holdDuration;

 private:
  void HandlePress(engine::PointerEventData* data);

  engine::EventSource<> pressedAction_;
  engine::EventSource<const engine::Ref<UiDataStorageNodeButton>&> pressedActionShared_;
  engine::EventSource<> pressedDownAction_;
  engine::EventSource<> pressedUpAction_;
  engine::EventSource<> heldAction_;
  engine::EventSource<engine::PointerEventData*> pressedActionWithData_;
  engine::EventSource<engine::PointerEventData*> pressedUpActionWithData_;
  engine::EventSource<engine::PointerEventData*> pressedDownActionWithData_;
};
ENGINE_ENUMERATION(UiDataStorageNodeButton::HapticMode, None, Selection, LightImpact, MediumImpact,
                   HeavyImpact, SuccessNotification, WarningNotification, ErrorNotification);
ENGINE_ENUMERATION(UiDataStorageNodeButton::BackButtonMode, None, Back, BackOnly);

class UiDataStorageNodeDraggableButton final : public UiDataStorageNodeButton {
 public:
  ENGINE_BASES(UiDataStorageNodeDraggableButton, UiDataStorageNodeButton);

  void OnDrag(engine::PointerEventData* data) { dragAction_.Raise(data); }
  PointerAction& DragAction() { return dragAction_; }

 private:
  engine::EventSource<engine::PointerEventData*> dragAction_;
};

// Reports presses outside of an object, for example to close a menu.
class UiDataStorageNodeAntiButton final : public UiDataStorageNode {
 public:
  ENGINE_BASES(UiDataStorageNodeAntiButton, UiDataStorageNode);

  void OnPressedDown() { pressedDownAction_.Raise(); }
  void OnPressedUp() { pressedUpAction_.Raise(); }
  engine::Event<>& PressedDownAction() { return pressedDownAction_; }
  engine::Event<>& PressedUpAction() { return pressedUpAction_; }

  void ClearPressedDownActionList() { pressedDownAction_.Clear(); }
  void ClearPressedUpActionList() { pressedUpAction_.Clear(); }
  void ClearAllActions();

 private:
  engine::EventSource<> pressedDownAction_;
  engine::EventSource<> pressedUpAction_;
};

// Sent when the player presses a button that has no event handlers.
class UiButtonNotification final : public NotificationManagement::BaseNotification {
 public:
  explicit UiButtonNotification(const engine::Ref<UiDataStorageNodeButton>& button)
      : data(button) {}

  const engine::Ref<UiDataStorageNodeButton> data;
};

}  // namespace Brumbold::Ui
