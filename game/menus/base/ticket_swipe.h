#pragma once

#include <optional>
#include <vector>

#include "engine/scene/component.h"
#include "engine/ui/pointer/pointer_event.h"

namespace engine {
class Scrollbar;
}

namespace Game {

// The base class of cells in a carousel.
class SwipeCell : public engine::Component {
 public:
  ENGINE_BASES(SwipeCell, engine::Component);

  // Called in each frame, with 1 for the cell in the middle and 0 for the others.
  virtual void SwipeBehaviour(float /*lerpValue*/) {}
};

// Turns a scroll view into a carousel of this object's children. The child in the middle is larger.
// When the player lets go, the view snaps to a child.
class TicketSwipe final : public engine::Component, public engine::IScrollHandler {
 public:
  static void Describe(engine::TypeBuilder<TicketSwipe>& type);

  // Moves the child at this index to the middle.
  void ForceFocus(int position) { forcedIndex_ = position; }
  // With inertia, the view keeps rolling when the player lets go, and doesn't snap to a child.
  void SetUseIntertia(bool active) { useInertia_ = active; }

  void OnFrame() override;
  // Moves by one child for each notch of the mouse wheel.
  void OnScroll(engine::PointerEventData& data) override;

 private:
  // Returns the direction in which the player has just flicked the view: 1 for forwards, -1 for
  // back, 0 if the flick was too slow.
  int GetFlick() const;
  void Scale(std::size_t focused) const;

  // Set by the prefab.
  engine::Ref<engine::Scrollbar> scrollbar_;

  float scrollPosition_ = 0;
  std::optional<int> forcedIndex_;
  bool useInertia_ = false;
  bool wasTouched_ = false;
};

}  // namespace Game
