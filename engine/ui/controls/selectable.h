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
  // Seconds, whatever the time scale.
  float fadeDuration = 0.1f;
};

// The graphic's own sprite stands in for one that is not set.
struct SelectableSprites {
  static void Describe(TypeBuilder<SelectableSprites>& type);

  Ref<Sprite> highlighted;
  Ref<Sprite> pressed;
  Ref<Sprite> selected;
  Ref<Sprite> disabled;
};

// The base of all controls: it follows the pointer, and shows in which state the control is. A
// press selects it in the event system.
class Selectable : public Component,
                   public IPointerEnterHandler,
                   public IPointerExitHandler,
                   public IPointerDownHandler,
                   public IPointerUpHandler,
                   public ISelectHandler,
                   public IDeselectHandler {
 public:
  static void Describe(TypeBuilder<Selectable>& type);

  // The control's own flag and those of the canvas groups above.
  bool IsInteractable() const { return interactable_ && groupsAllow_; }
  void SetInteractable(bool interactable);
  // Without the groups.
  bool IsInteractableSelf() const { return interactable_; }

  SelectionState GetState() const;
  // The graphic on the object itself unless another one was named.
  const Ref<Graphic>& GetTargetGraphic() const { return targetGraphic_; }

  // Makes the control the selected one of the current event system.
  virtual void Select();

  // A derived class calls these from its own hooks and handlers of the same name.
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

  bool groupsAllow_ = true;
  bool isPointerInside_ = false;
  bool isPressed_ = false;
  bool isSelected_ = false;
  SelectionState shownState_ = SelectionState::Normal;
  RoutineHandle fade_;
};

}  // namespace engine
