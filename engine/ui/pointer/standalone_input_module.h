#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/platform/input.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer/pointer_event.h"

namespace engine {

// Turns touches into calls of the pointer handlers. Uses the mouse while nothing touches the
// screen.
//
// The handlers for one pointer are called in this order. Press: enter, down, initialize potential
// drag. Drag: begin drag, up (if the pressed object is not the dragged one), drag. Release: up,
// click, end drag, exit.
//
// A press becomes a click if it ends on the object where it began and no other object was dragged
// in between. The second press of a double click only reaches the object that the first press hit.
class StandaloneInputModule : public Component {
 public:
  ENGINE_BASES(StandaloneInputModule, Component);

  // Called by the event system in each frame. An override must call the base class's method.
  virtual void Process();

  // Returns the last known state of a finger or the mouse. Returns nullptr if the finger is not on
  // the screen, or if the mouse has not been used.
  const PointerEventData* FindPointer(int pointerId) const;

  void RecordPress(const Ref<SceneObject>& object, const glm::vec2& position);

  // Ends all presses, without causing clicks. An override must call the base class's method.
  void OnDisabled() override;

 protected:
  // Returns the touch's event data, with its present position and the object below it. A cancelled
  // touch hits nothing.
  const PointerEventData& UpdateTouch(const Touch& touch);

 private:
  // Shared, so that the data stay valid if a handler disables the module, which clears `pointers_`.
  using Pointer = std::shared_ptr<PointerEventData>;

  Pointer GetPointer(int pointerId);
  Pointer UpdatePointer(const Touch& touch);
  void FindObjectBelow(PointerEventData& data);

  void ProcessTouch(const Touch& touch);
  void ProcessMouse();
  // Calls the enter and exit handlers. `object` is now below the pointer, or empty.
  void Hover(PointerEventData& data, const Ref<SceneObject>& object);
  void Press(PointerEventData& data);
  // Whether this is the second press of a double click, but the object that the first press hit has
  // been replaced by another one.
  bool IsAccidental(const PointerEventData& press);
  void Drag(PointerEventData& data);
  void Release(PointerEventData& data);
  void EndWithoutClick(PointerEventData& data);

  std::unordered_map<int, Pointer> pointers_;
  std::vector<RaycastResult> results_;
  // Whether the player uses the mouse. Set when they move it, press its button or turn its wheel,
  // but not when a touch moves the mouse pointer.
  bool mouseInUse_ = false;
  glm::vec2 mousePosition_{0};
  // The last press that hit something, by any pointer. Used to recognise double clicks.
  Ref<SceneObject> lastPressed_;
  glm::vec2 lastPressPosition_{0};
  // Set when the press begins, and again when it ends.
  double lastPressTime_ = -1;
};

}  // namespace engine
