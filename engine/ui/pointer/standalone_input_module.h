#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/platform/input.h"
#include "engine/scene/component.h"
#include "engine/ui/pointer/pointer_event.h"

namespace engine {

// Turns touches, or the mouse while nothing touches the screen, into the events of the handlers.
//
// For one pointer they come in this order: enter, down and the announcement of a possible drag;
// begin drag, up for another object that was pressed, drag; up, click, end drag, exit. A press
// becomes a click when it ends on the object where it began and no other object was dragged
// meanwhile.
class StandaloneInputModule : public Component {
 public:
  ENGINE_BASES(StandaloneInputModule, Component);

  // Called once a frame by the event system. An override runs this one too.
  virtual void Process();

  // The pointer as it was last seen; nullptr for a finger that is up, and for a mouse that has not
  // been used.
  const PointerEventData* FindPointer(int pointerId) const;

  // Pointers that are down are let go without a click. A derived class calls this from its own
  // hook.
  void OnDisabled() override;

 protected:
  // With the place of the touch in this frame and what lies there; a cancelled one hits nothing.
  const PointerEventData& UpdateTouch(const Touch& touch);

 private:
  using Pointer = std::shared_ptr<PointerEventData>;

  Pointer GetPointer(int pointerId);
  Pointer UpdatePointer(const Touch& touch);
  void FindObjectBelow(PointerEventData& data);

  void ProcessMouse();
  void Hover(PointerEventData& data, const Ref<SceneObject>& object);
  void Press(PointerEventData& data);
  void Drag(PointerEventData& data);
  void Release(PointerEventData& data);

  std::unordered_map<int, Pointer> pointers_;
  std::vector<RaycastResult> results_;
  // A mouse counts from its first own movement or press on: touches move it too.
  bool mouseInUse_ = false;
  glm::vec2 mousePosition_{0};
  // Of whichever pointer, for double clicks.
  Ref<SceneObject> lastPressed_;
  int clickCount_ = 0;
  double lastPressTime_ = 0;
};

}  // namespace engine
