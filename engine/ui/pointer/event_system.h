#pragma once

#include <glm/vec2.hpp>
#include <optional>
#include <vector>

#include "engine/scene/component.h"
#include "engine/ui/pointer/pointer_event.h"

namespace engine {

class BaseRaycaster;
class EventSystem;

// Passes the player's input to the elements of the user interface, through the input module on the
// same object. If there are several event systems, only the one that was enabled first does
// anything.
class EventSystem final : public Component {
 public:
  static void Describe(TypeBuilder<EventSystem>& type);

  // Returns the event system that is in use. Empty if there is none.
  static Ref<EventSystem> GetCurrent();

  // Finds everything below the pointer, the topmost object first.
  void RaycastAll(const PointerEventData& data, std::vector<RaycastResult>& results) const;

  // Returns the pointer as the input module last saw it, or nullptr for a finger that is not on the
  // screen or a mouse that has not been used.
  const PointerEventData* FindPointer(int pointerId) const;
  // Whether the finger or the mouse is over an element that takes touches. False for a finger that
  // was lifted in this frame.
  bool IsPointerOver(int pointerId = mousePointerId) const;

  // Call this when the player presses an object in the world. If the object opens a window, a
  // double click then can't press a button in that window by mistake.
  void RecordPress(const Ref<SceneObject>& object, const glm::vec2& position) const;

  const Ref<SceneObject>& GetSelected() const { return selected_; }
  // An empty reference clears the selection. Calls from OnSelect and OnDeselect handlers are
  // ignored.
  void SetSelected(const Ref<SceneObject>& object);

  // Returns the point at which a movement from `pressPosition` to `position` becomes a drag, or
  // nullopt if the movement is too short.
  std::optional<glm::vec2> FindDragStart(const glm::vec2& pressPosition,
                                         const glm::vec2& position) const;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  // The minimum length of a drag in pixels. It is longer on high-resolution screens.
  int dragThreshold_ = 10;
  Ref<SceneObject> selected_;
  bool isChangingSelection_ = false;
};

// The enabled event systems and raycasters, in the order in which they were enabled. Also runs the
// current event system in each frame. Get them with GetService<EventSystems>().
struct EventSystems {
  EventSystems();

  std::vector<Ref<EventSystem>> systems;
  std::vector<Ref<BaseRaycaster>> raycasters;
};

}  // namespace engine
