#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/object/ref.h"
#include "engine/scene/scene_object.h"
#include "engine/type/enumeration.h"

namespace engine {

class BaseRaycaster;
class Camera;
class EventSystem;

enum class PointerButton { Left = 0, Right = 1, Middle = 2 };
ENGINE_ENUMERATION(PointerButton, Left, Right, Middle);

struct RaycastResult {
  Ref<SceneObject> object;
  Ref<BaseRaycaster> raycaster;
  float distance = 0;
  int sortingOrder = 0;
  // Within the raycaster, the topmost the highest.
  int depth = 0;
  glm::vec2 screenPosition{0};
};

// One finger or the mouse, from its first contact to the last. Handlers get it to read, and may set
// `eligibleForClick`.
struct PointerEventData {
  // A finger's number, or -1 to -3 for the mouse's buttons.
  int pointerId = -1;
  PointerButton button = PointerButton::Left;
  glm::vec2 position{0};
  glm::vec2 delta{0};
  glm::vec2 pressPosition{0};
  glm::vec2 scrollDelta{0};
  int clickCount = 0;
  double clickTime = 0;

  RaycastResult currentRaycast;
  RaycastResult pressRaycast;
  // The object whose handler took the press, and the one that was pressed itself.
  Ref<SceneObject> pressedObject;
  Ref<SceneObject> rawPressedObject;
  Ref<SceneObject> draggedObject;
  Ref<SceneObject> enteredObject;
  // Every object that has been told of the pointer's coming and not yet of its leaving.
  std::vector<Ref<SceneObject>> hovered;

  bool eligibleForClick = false;
  bool dragging = false;
  bool useDragThreshold = true;

  Ref<Camera> GetPressCamera() const;
  Ref<Camera> GetEnterCamera() const;
};

// A component that wants to hear of pointers derives from the handlers it needs. The event goes to the
// object that was hit, or to the nearest one above it with such a handler.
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

}  // namespace engine
