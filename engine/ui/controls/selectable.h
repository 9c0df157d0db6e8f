#pragma once

#include "engine/maths/colour.h"
#include "engine/scene/component.h"
#include "engine/type/enumeration.h"
#include "engine/ui/pointer/pointer_event.h"

namespace engine {

class Graphic;
class Sprite;

enum class SelectionState { Normal = 0, Highlighted = 1, Pressed = 2, Selected = 3, Disabled = 4 };
ENGINE_ENUMERATION(SelectionState, Normal, Highlighted, Pressed, Selected, Disabled);

// How a control shows its state on its target graphic.
enum class SelectableTransition { None = 0, ColourTint = 1, SpriteSwap = 2 };
ENGINE_ENUMERATION(SelectableTransition, None, ColourTint, SpriteSwap);

enum class StateChange { Faded, Instant };

struct SelectableColours {
  static void Describe(TypeBuilder<SelectableColours>& type);

  Colour normal = white;
  Colour highlighted{0.96f, 0.96f, 0.96f, 1};
  Colour pressed{0.78f, 0.78f, 0.78f, 1};
  Colour selected{0.96f, 0.96f, 0.96f, 1};
  Colour disabled{0.78f, 0.78f, 0.78f, 0.5f};
  // In seconds of real time.
  float fadeDuration = 0.1f;
};

// The sprites that show a control's state. If a state has none, the graphic's own sprite is shown.
struct SelectableSprites {
  static void Describe(TypeBuilder<SelectableSprites>& type);

  Ref<Sprite> highlighted;
  Ref<Sprite> pressed;
  Ref<Sprite> selected;
  Ref<Sprite> disabled;
};

// The base of all controls. Changes the look of a graphic when the control is highlighted, pressed,
// selected or disabled. Pressing a control selects it in the event system.
class Selectable : public Component,
                   public IPointerEnterHandler,
                   public IPointerExitHandler,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public ISelectHandler,
                   public IDeselectHandler {
 public:
  static void Describe(TypeBuilder<Selectable>& type);

  // False if the control's own flag or a canvas group above it forbids interaction.
  bool IsInteractable() const { return interactable_ && groupsInteractable_; }
  void SetInteractable(bool interactable);
  // The control's own flag, without the canvas groups.
  bool IsInteractableSelf() const { return interactable_; }

  SelectionState GetState() const;
  // The graphic that shows the control's state. If none is set in the scene or prefab, it is the
  // one on the same object.
  const Ref<Graphic>& GetTargetGraphic() const { return targetGraphic_; }

  // Selects the control in the current event system.
  virtual void Select();

  // An override must call the base class's method.
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged() override;
  void OnCanvasGroupChanged() override;
  void OnPointerEnter(PointerEventData& data) override;
  void OnPointerExit(PointerEventData& data) override;
  void OnPointerDown(PointerEventData& data) override;
  void OnPointerUp(PointerEventData& data) override;
  void OnSelect() override;
  void OnDeselect() override;

 protected:
  // Shows the state. Called when the control is enabled and whenever its state changes.
  virtual void OnStateChanged(SelectionState state, StateChange change);

 private:
  void UpdateGroups();
  void UpdateState(StateChange change);
  void FadeTo(const Colour& tint, StateChange change);
  Routine Fade(Colour tint);

  bool interactable_ = true;
  SelectableTransition transition_ = SelectableTransition::ColourTint;
  Ref<Graphic> targetGraphic_;
  SelectableColours colours_;
  SelectableSprites sprites_;

  bool groupsInteractable_ = true;
  bool isPointerInside_ = false;
  bool isPressed_ = false;
  bool isSelected_ = false;
  SelectionState shownState_ = SelectionState::Normal;
  RoutineHandle fade_;
};

}  // namespace engine
