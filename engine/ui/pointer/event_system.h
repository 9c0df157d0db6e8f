#pragma once

#include <glm/vec2.hpp>
#include <optional>
#include <vector>

#include "engine/scene/component.h"
#include "engine/ui/pointer/pointer_event.h"

namespace engine {

class BaseRaycaster;
class EventSystem;

// Passes the player's input on to the elements of the user interface, by the input module on the
// same object. There may be several; the one that was switched on first is the current one and
// works alone.
class EventSystem final : public Component {
 public:
  static void Describe(TypeBuilder<EventSystem>& type);

  // Empty when there is none.
  static Ref<EventSystem> GetCurrent();

  // All that lies below the pointer's position, the topmost first.
  void RaycastAll(const PointerEventData& data, std::vector<RaycastResult>& results) const;

  // As its input module last saw it; nullptr for a finger that is up, and for a mouse that has not
  // been used.
  const PointerEventData* FindPointer(int pointerId) const;
  // Whether the finger or the mouse is over an element that takes touches. A finger that was lifted
  // in this frame is over nothing.
  bool IsPointerOver(int pointerId = mousePointerId) const;

  // For who answers a press that has hit no element, but something in the world: the second press
  // of a double click is not meant for what comes to that place.
  void ClaimPress(const Ref<SceneObject>& object, const glm::vec2& position) const;

  const Ref<SceneObject>& GetSelected() const { return selected_; }
  // Empty selects nothing. Ignored within the handlers of another selection.
  void SetSelected(const Ref<SceneObject>& object);

  // A hand slips while it clicks. Only a longer way makes the press a drag, and this tells where on
  // it the drag begins; empty for a shorter one. A drag that comes back stays one: the caller
  // remembers.
  std::optional<glm::vec2> FindDragStart(const glm::vec2& pressPosition,
                                         const glm::vec2& position) const;

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  // In pixels, the least way of a drag. On a dense screen it is longer.
  int dragThreshold_ = 10;
  Ref<SceneObject> selected_;
  bool selecting_ = false;
};

// What is switched on, the earliest first. A service, which has the current event system work in
// each frame.
struct EventSystems {
  EventSystems();

  std::vector<Ref<EventSystem>> systems;
  std::vector<Ref<BaseRaycaster>> raycasters;
};

}  // namespace engine
