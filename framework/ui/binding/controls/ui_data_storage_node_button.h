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

// What can be pressed, and its look. A slot without a value leaves the authored look.
class UiDataStorageNodeInteractable : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeInteractable>& type);

  BooleanValue pressEnabled;
  ColourValue colour;
  MaterialValue material;
  MaterialValue textMaterial;
  // While it cannot be pressed.
  ColourValue disabledColour;
  MaterialValue disabledMaterial;
  MaterialValue disabledTextMaterial;
};

// Answers the presses of a button: it sounds, vibrates and calls whoever waits for them.
//
// Pointer data is missing when no pointer pressed, as with the back key.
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
  // What the back key does.
  enum class BackButtonMode { None = 0, Back = 1, BackOnly = 2 };

  using Action = engine::Event<>;
  using PointerAction = engine::Event<engine::PointerEventData*>;

  static void Describe(engine::TypeBuilder<UiDataStorageNodeButton>& type);

  bool UseClickAnimation() const {
    return animation.IsAssigned() && animation.GetValue() != Animation::None;
  }

  // For the populators.
  virtual void OnPressedDown(engine::PointerEventData* data);
  virtual void OnPressedUp(engine::PointerEventData* data);
  virtual void OnHeld() { heldAction_.Raise(); }
  // What a handler throws ends the press, and nothing else. A press that nobody waits for is
  // published on the notification bus.
  virtual void OnPressed(engine::PointerEventData* data);

  // In the order in which a press calls them.
  Action& PressedAction() { return pressedAction_; }
  engine::Event<const engine::Ref<UiDataStorageNodeButton>&>& PressedActionShared() {
    return pressedActionShared_;
  }
  PointerAction& PressedActionWithData() { return pressedActionWithData_; }

  Action& PressedDownAction() { return pressedDownAction_; }
  Action& PressedUpAction() { return pressedUpAction_; }
  Action& HeldAction() { return heldAction_; }
  // Only for pointers.
  PointerAction& PressedDownActionWithData() { return pressedDownActionWithData_; }
  PointerAction& PressedUpActionWithData() { return pressedUpActionWithData_; }

  void ClearPressedActionList();
  void ClearHeldActionList() { heldAction_.Clear(); }
  void ClearPressedDownActionList() { pressedDownAction_.Clear(); }
  void ClearPressedUpActionList() { pressedUpAction_.Clear(); }
  // The two that are only for pointers keep their handlers.
  void ClearAllActions();

  ButtonAnimationValue animation;
  // Of all such buttons, only the first one that is pressed in a frame answers.
  bool singleTouch = true;
  engine::Ref<UiDataStorageNodeAudioClip> yesAudio;
  // Stored with the panel; nothing plays it.
  engine::Ref<UiDataStorageNodeAudioClip> noAudio;
  HapticMode hapticMode = HapticMode::None;
  ButtonSound pressedSound = ButtonSound::Click;
  BackButtonMode backButtonMode = BackButtonMode::None;
  // Seconds.
  FloatValue holdDuration;

 private:
  void Answer(engine::PointerEventData* data);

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

// Tells of presses outside of an object.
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

// A press that nobody waited for.
class UiButtonNotification final : public NotificationManagement::BaseNotification {
 public:
  explicit UiButtonNotification(const engine::Ref<UiDataStorageNodeButton>& button)
      : data(button) {}

  const engine::Ref<UiDataStorageNodeButton> data;
};

}  // namespace Brumbold::Ui
