#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <vector>

#include "engine/base/ref.h"
#include "engine/scene/scene_object.h"

namespace engine {

class BaseRaycaster;
class Camera;

// The pointer of the mouse and its left button.
inline constexpr int mousePointerId = -1;

struct RaycastResult {
  Ref<SceneObject> object;
  Ref<BaseRaycaster> raycaster;
  // What lies on top of what, the first difference counting: drawn over the picture of the cameras,
  // the order of the canvas, the canvas that was created later, the place within the canvas.
  bool isOverlay = false;
  int sortingOrder = 0;
  std::int32_t canvasId = 0;
  int depth = 0;
};

// One finger or the mouse, from its first contact to the last. Handlers get it to read, and may set
// `eligibleForClick`. A copy may be kept.
struct PointerEventData {
  // A finger's number, or the mouse.
  int pointerId = mousePointerId;
  glm::vec2 position{0};
  glm::vec2 delta{0};
  glm::vec2 pressPosition{0};
  glm::vec2 scrollDelta{0};
  // The second press of a double click whose first one has hit something else: it is not meant for
  // what lies here now.
  bool isStray = false;

  RaycastResult currentRaycast;
  RaycastResult pressRaycast;
  // The object whose handler took the press, and the one that a click would go to.
  Ref<SceneObject> pressedObject;
  Ref<SceneObject> clickedObject;
  Ref<SceneObject> draggedObject;
  Ref<SceneObject> enteredObject;
  // Every object that has been told of the pointer's coming and not yet of its leaving.
  std::vector<Ref<SceneObject>> hovered;

  bool eligibleForClick = false;
  bool dragging = false;
  // Cleared while a potential drag is announced, the drag begins with the first movement.
  bool useDragThreshold = true;

  // Through which the object was seen; empty for an overlay.
  Ref<Camera> GetPressCamera() const;
};

// A component that wants to hear of pointers derives from the handlers it needs. The event goes to
// the object that was hit, or to the nearest one above it with such a handler.
struct IPointerEnterHandler {
  virtual ~IPointerEnterHandler() = default;
  virtual void OnPointerEnter(PointerEventData& data) = 0;
};
struct IPointerExitHandler {
  virtual ~IPointerExitHandler() = default;
  virtual void OnPointerExit(PointerEventData& data) = 0;
};
struct IPointerDownHandler {
  virtual ~IPointerDownHandler() = default;
  virtual void OnPointerDown(PointerEventData& data) = 0;
};
struct IPointerUpHandler {
  virtual ~IPointerUpHandler() = default;
  virtual void OnPointerUp(PointerEventData& data) = 0;
};
struct IPointerClickHandler {
  virtual ~IPointerClickHandler() = default;
  virtual void OnPointerClick(PointerEventData& data) = 0;
};
struct IInitializePotentialDragHandler {
  virtual ~IInitializePotentialDragHandler() = default;
  virtual void OnInitializePotentialDrag(PointerEventData& data) = 0;
};
struct IBeginDragHandler {
  virtual ~IBeginDragHandler() = default;
  virtual void OnBeginDrag(PointerEventData& data) = 0;
};
struct IDragHandler {
  virtual ~IDragHandler() = default;
  virtual void OnDrag(PointerEventData& data) = 0;
};
struct IEndDragHandler {
  virtual ~IEndDragHandler() = default;
  virtual void OnEndDrag(PointerEventData& data) = 0;
};
struct IScrollHandler {
  virtual ~IScrollHandler() = default;
  virtual void OnScroll(PointerEventData& data) = 0;
};

// Selected is what the player works with, until something else is pressed.
struct ISelectHandler {
  virtual ~ISelectHandler() = default;
  virtual void OnSelect() = 0;
};
struct IDeselectHandler {
  virtual ~IDeselectHandler() = default;
  virtual void OnDeselect() = 0;
};

}  // namespace engine
