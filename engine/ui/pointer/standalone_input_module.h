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
// meanwhile. The second press of a double click reaches only what the first one has hit.
class StandaloneInputModule : public Component {
 public:
  ENGINE_BASES(StandaloneInputModule, Component);

  // Called once a frame by the event system. An override runs this one too.
  virtual void Process();

  // The pointer as it was last seen; nullptr for a finger that is up, and for a mouse that has not
  // been used.
  const PointerEventData* FindPointer(int pointerId) const;

  void ClaimPress(const Ref<SceneObject>& object, const glm::vec2& position);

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
  void RecogniseDoubleClick(PointerEventData& data);
  // Whether something else has come to the place of the last press, and this is that place.
  bool HasReplacedLastPressed(const glm::vec2& position);
  void Drag(PointerEventData& data);
  void Release(PointerEventData& data);

  std::unordered_map<int, Pointer> pointers_;
  std::vector<RaycastResult> results_;
  // A mouse counts from its first own movement or press on: touches move it too.
  bool mouseInUse_ = false;
  glm::vec2 mousePosition_{0};
  // The last one that has hit something, of whichever pointer, for double clicks. The time is that
  // of its end, once it has ended.
  Ref<SceneObject> lastPressed_;
  glm::vec2 lastPressPosition_{0};
  double lastPressTime_ = -1;
};

}  // namespace engine
