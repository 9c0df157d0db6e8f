#pragma once

#include <cstdint>
#include <glm/vec2.hpp>
#include <vector>

#include "engine/base/ref.h"
#include "engine/scene/scene_object.h"

namespace engine {

class BaseRaycaster;
class Camera;

// The pointer ID of the mouse. Only its left button counts as a press.
inline constexpr int mousePointerId = -1;

struct RaycastResult {
  Ref<SceneObject> object;
  Ref<BaseRaycaster> raycaster;
  // These members decide which of two results is on top. They are compared in this order, and the
  // higher value wins: overlays are above other canvases, and newer canvases above older ones.
  bool isOverlay = false;
  int sortingOrder = 0;
  std::int32_t canvasId = 0;
  int depth = 0;
};

// The state of the mouse, or of one touch until the finger is lifted. Handlers may only change
// `eligibleForClick` and `useDragThreshold`. They may keep a copy.
struct PointerEventData {
  // The ID of the finger, or mousePointerId.
  int pointerId = mousePointerId;
  glm::vec2 position{0};
  glm::vec2 delta{0};
  glm::vec2 pressPosition{0};
  glm::vec2 scrollDelta{0};
  // Whether this press is probably a mistake, because another object has appeared under the pointer
  // during a double click. The new object then receives neither the press nor the click.
  bool isAccidental = false;

  RaycastResult currentRaycast;
  RaycastResult pressRaycast;
  // `pressedObject` is the object whose handler received the press. If no object handles presses,
  // it is the one that handles clicks. `clickedObject` is the object that will receive the click if
  // the press becomes a click.
  Ref<SceneObject> pressedObject;
  Ref<SceneObject> clickedObject;
  Ref<SceneObject> draggedObject;
  Ref<SceneObject> enteredObject;
  // The objects that have received OnPointerEnter, but not yet OnPointerExit.
  std::vector<Ref<SceneObject>> hovered;

  bool eligibleForClick = false;
  bool dragging = false;
  // If a handler clears this in OnInitializePotentialDrag, the drag begins with the first movement.
  bool useDragThreshold = true;

  // The camera through which the player saw the pressed object. Empty for an overlay.
  Ref<Camera> GetPressCamera() const;
};

// To receive pointer events, a component derives from the handlers that it needs. If the object
// that was hit has no such handler, the event goes to the nearest ancestor that has one. Enter and
// exit events go to all ancestors.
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

// An object is selected while the player works with it, for example while they type into a text
// field. Pressing something else ends the selection.
struct ISelectHandler {
  virtual ~ISelectHandler() = default;
  virtual void OnSelect() = 0;
};
struct IDeselectHandler {
  virtual ~IDeselectHandler() = default;
  virtual void OnDeselect() = 0;
};

}  // namespace engine
