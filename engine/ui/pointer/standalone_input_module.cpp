#include "engine/ui/pointer/standalone_input_module.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <optional>
#include <utility>

#include "engine/base/services.h"
#include "engine/platform/screen.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/ui/pointer/handler_calls.h"

namespace engine {

ENGINE_REGISTER_TYPE(StandaloneInputModule);

namespace {

// The maximum time between the presses of a double click, in seconds. Longer than usual, because
// the time of a third click is also measured from the first one.
constexpr double maxDoubleClickPause = 0.7;
// The maximum distance between the presses of a double click, as a fraction of the screen's shorter
// side.
constexpr float maxDoubleClickDistance = 0.05f;

// Returns the object that reacts to a press on `object`. A button without a press handler still
// reacts with its click handler.
Ref<SceneObject> FindPressHandler(const Ref<SceneObject>& object) {
  const Ref<SceneObject> handler = FindHandler<IPointerDownHandler>(object);
  return handler ? handler : FindHandler<IPointerClickHandler>(object);
}

bool HasEnded(const Touch& touch) {
  return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
}

}  // namespace

void StandaloneInputModule::Process() {
  const Input& input = GetService<Input>();
  if (input.GetTouches().empty()) {
    ProcessMouse();
    return;
  }
  if (mouseInUse_) {
    mouseInUse_ = false;
    EndWithoutClick(*GetPointer(mousePointerId));
    pointers_.erase(mousePointerId);
  }
  // Touches also move the mouse pointer. Remember its position, so that the next call of
  // ProcessMouse doesn't take this for a movement of the mouse.
  mousePosition_ = input.GetMousePosition();
  for (const Touch& touch : input.GetTouches()) {
    // Stop if a handler has disabled the module, because OnDisabled has already released all
    // pointers.
    if (!IsActiveAndEnabled()) {
      return;
    }
    ProcessTouch(touch);
  }
}

void StandaloneInputModule::ProcessTouch(const Touch& touch) {
  const Pointer pointer = UpdatePointer(touch);
  if (touch.phase == TouchPhase::Began) {
    Press(*pointer);
  }
  if (HasEnded(touch)) {
    // Report the finger's movement in its last frame, too. At a low frame rate, this can be a large
    // part of a swipe.
    if (touch.phase == TouchPhase::Ended) {
      Drag(*pointer);
    }
    Release(*pointer);
    // The lifted finger is no longer above any object.
    Hover(*pointer, nullptr);
    pointers_.erase(touch.fingerId);
    return;
  }
  // A handler may have disabled the module during Press.
  if (IsActiveAndEnabled()) {
    Hover(*pointer, pointer->currentRaycast.object);
    Drag(*pointer);
  }
}

void StandaloneInputModule::ProcessMouse() {
  const Input& input = GetService<Input>();
  const glm::vec2 position = input.GetMousePosition();
  if (position != mousePosition_ || input.WentDown(InputButton::MouseLeft) ||
      input.GetMouseScroll() != glm::vec2(0)) {
    mouseInUse_ = true;
  }
  // Until the mouse is used, it must not hover over anything, because the device may have none.
  if (!mouseInUse_) {
    return;
  }
  const Pointer pointer = GetPointer(mousePointerId);
  pointer->position = position;
  pointer->delta = position - mousePosition_;
  mousePosition_ = position;
  pointer->scrollDelta = input.GetMouseScroll();
  FindObjectBelow(*pointer);
  if (input.WentDown(InputButton::MouseLeft)) {
    Press(*pointer);
  }
  if (input.WentUp(InputButton::MouseLeft)) {
    Release(*pointer);
  }
  Hover(*pointer, pointer->currentRaycast.object);
  Drag(*pointer);
  if (pointer->scrollDelta != glm::vec2(0)) {
    CallHandlers(FindHandler<IScrollHandler>(pointer->currentRaycast.object),
                 &IScrollHandler::OnScroll, *pointer);
  }
}

const PointerEventData* StandaloneInputModule::FindPointer(int pointerId) const {
  const auto found = pointers_.find(pointerId);
  return found != pointers_.end() ? found->second.get() : nullptr;
}

void StandaloneInputModule::OnDisabled() {
  // Forget the pointers first, so that the handlers don't find them any more.
  const std::unordered_map<int, Pointer> pointers = std::exchange(pointers_, {});
  for (const auto& [id, pointer] : pointers) {
    EndWithoutClick(*pointer);
  }
  mouseInUse_ = false;
}

void StandaloneInputModule::EndWithoutClick(PointerEventData& data) {
  data.eligibleForClick = false;
  Release(data);
  Hover(data, nullptr);
}

const PointerEventData& StandaloneInputModule::UpdateTouch(const Touch& touch) {
  return *UpdatePointer(touch);
}

StandaloneInputModule::Pointer StandaloneInputModule::GetPointer(int pointerId) {
  Pointer& pointer = pointers_[pointerId];
  if (pointer == nullptr) {
    pointer = std::make_shared<PointerEventData>();
    pointer->pointerId = pointerId;
  }
  return pointer;
}

StandaloneInputModule::Pointer StandaloneInputModule::UpdatePointer(const Touch& touch) {
  const Pointer pointer = GetPointer(touch.fingerId);
  pointer->position = touch.position;
  pointer->delta = touch.deltaPosition;
  if (touch.phase == TouchPhase::Cancelled) {
    pointer->currentRaycast = {};
    pointer->eligibleForClick = false;
  } else {
    FindObjectBelow(*pointer);
  }
  return pointer;
}

void StandaloneInputModule::FindObjectBelow(PointerEventData& data) {
  GetComponent<EventSystem>()->RaycastAll(data, results_);
  data.currentRaycast = results_.empty() ? RaycastResult() : results_.front();
}

void StandaloneInputModule::Hover(PointerEventData& data, const Ref<SceneObject>& object) {
  if (data.enteredObject == object) {
    return;
  }
  std::vector<Ref<SceneObject>> hovered;
  for (Ref<SceneObject> ancestor = object; ancestor; ancestor = ancestor->GetParent()) {
    hovered.push_back(ancestor);
  }
  data.enteredObject = object;
  const std::vector<Ref<SceneObject>> previous = std::exchange(data.hovered, hovered);
  // Only tell the objects for which something changes. Common ancestors stay hovered.
  for (const Ref<SceneObject>& exited : previous) {
    if (std::ranges::find(hovered, exited) == hovered.end()) {
      CallHandlers(exited, &IPointerExitHandler::OnPointerExit, data);
    }
  }
  for (const Ref<SceneObject>& entered : hovered) {
    if (std::ranges::find(previous, entered) == previous.end()) {
      CallHandlers(entered, &IPointerEnterHandler::OnPointerEnter, data);
    }
  }
}

void StandaloneInputModule::Press(PointerEventData& data) {
  const Ref<SceneObject> object = data.currentRaycast.object;
  data.eligibleForClick = true;
  data.dragging = false;
  data.useDragThreshold = true;
  data.delta = {0, 0};
  data.pressPosition = data.position;
  data.pressRaycast = data.currentRaycast;
  data.pressedObject = FindPressHandler(object);
  data.clickedObject = FindHandler<IPointerClickHandler>(object);
  data.draggedObject = nullptr;
  data.isAccidental = IsAccidental(data);
  if (data.isAccidental) {
    data.pressedObject = nullptr;
    data.clickedObject = nullptr;
  }
  // Don't record an accidental press, so that a third quick click is also compared with the first
  // one and ignored. Don't record a press that hit nothing, either. Otherwise, the next press would
  // be ignored if an object has just moved under the pointer.
  if (data.pressedObject) {
    RecordPress(data.pressedObject, data.position);
  }

  // Pressing anything else ends the selection.
  const Ref<EventSystem> system = GetComponent<EventSystem>();
  if (FindHandler<ISelectHandler>(object) != system->GetSelected()) {
    system->SetSelected(nullptr);
  }
  Hover(data, object);
  CallHandlers(data.pressedObject, &IPointerDownHandler::OnPointerDown, data);
  // Look for the drag handler only after calling the press handlers, because a press handler may
  // disable it. For example, an element in a list may disable scrolling while the player holds the
  // element.
  data.draggedObject = FindHandler<IDragHandler>(object);
  CallHandlers(data.draggedObject, &IInitializePotentialDragHandler::OnInitializePotentialDrag,
               data);
}

bool StandaloneInputModule::IsAccidental(const PointerEventData& press) {
  const double pause = GetService<FrameTime>().preciseUnscaledTime - lastPressTime_;
  const float distance = glm::distance(press.position, lastPressPosition_);
  const bool isDoubleClick =
      pause < maxDoubleClickPause &&
      distance < maxDoubleClickDistance * GetService<Screen>().GetShorterSide();
  if (!isDoubleClick || press.pressedObject == lastPressed_) {
    return false;
  }
  // If the last pressed object is still in its place, the player has just pressed another object
  // close to it.
  PointerEventData lastPress;
  lastPress.position = lastPressPosition_;
  FindObjectBelow(lastPress);
  return FindPressHandler(lastPress.currentRaycast.object) != lastPressed_;
}

void StandaloneInputModule::RecordPress(const Ref<SceneObject>& object, const glm::vec2& position) {
  lastPressed_ = object;
  lastPressPosition_ = position;
  lastPressTime_ = GetService<FrameTime>().preciseUnscaledTime;
}

void StandaloneInputModule::Drag(PointerEventData& data) {
  if (!data.draggedObject || data.delta == glm::vec2(0)) {
    return;
  }
  if (!data.dragging) {
    const std::optional<glm::vec2> start =
        data.useDragThreshold
            ? GetComponent<EventSystem>()->FindDragStart(data.pressPosition, data.position)
            : data.pressPosition;
    if (!start) {
      return;
    }
    data.dragging = true;
    // OnBeginDrag gets the position at which the drag began. The pointer may already be further.
    const glm::vec2 position = data.position;
    data.position = *start;
    CallHandlers(data.draggedObject, &IBeginDragHandler::OnBeginDrag, data);
    data.position = position;
  }
  // The drag cancels the press of another object, such as a button in the list that is dragged.
  if (data.pressedObject && data.pressedObject != data.draggedObject) {
    data.eligibleForClick = false;
    const Ref<SceneObject> pressed = std::exchange(data.pressedObject, nullptr);
    CallHandlers(pressed, &IPointerUpHandler::OnPointerUp, data);
  }
  CallHandlers(data.draggedObject, &IDragHandler::OnDrag, data);
}

void StandaloneInputModule::Release(PointerEventData& data) {
  // After a long press, the player still has the whole time for the second press of a double click.
  if (data.pressedObject == lastPressed_) {
    lastPressTime_ = GetService<FrameTime>().preciseUnscaledTime;
  }
  CallHandlers(data.pressedObject, &IPointerUpHandler::OnPointerUp, data);
  if (data.eligibleForClick && data.clickedObject &&
      data.clickedObject == FindHandler<IPointerClickHandler>(data.currentRaycast.object)) {
    CallHandlers(data.clickedObject, &IPointerClickHandler::OnPointerClick, data);
  }
  if (data.dragging) {
    CallHandlers(data.draggedObject, &IEndDragHandler::OnEndDrag, data);
  }
  data.eligibleForClick = false;
  data.dragging = false;
  data.pressedObject = nullptr;
  data.clickedObject = nullptr;
  data.draggedObject = nullptr;
}

}  // namespace engine
