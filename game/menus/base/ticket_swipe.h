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
  // Follows the player's finger, or moves the view to the nearest child when they have let go.
  // `spacing` is the distance between two children on the scrollbar.
  void UpdatePosition(int count, float spacing);
  int GetNearestChild(int count, float spacing) const;
  // Moves the view to a position that ForceFocus has requested.
  void ForcePosition(float position, bool isTouched);
  // Moves the view a little closer to the position in each frame.
  void GlideTo(float position) const;
  // Enlarges the focused child, shrinks the others, and calls SwipeBehaviour.
  void UpdateChildren(std::size_t focused) const;

  // Set by the prefab.
  engine::Ref<engine::Scrollbar> scrollbar_;

  // The position that the view should snap to, from 0 for the first child to 1 for the last one. It
  // may lie between two children. Then the nearest one gets the focus.
  float scrollPosition_ = 0;
  // The child that ForceFocus has requested. With inertia, kept until the view has moved there.
  std::optional<int> forcedIndex_;
  bool useInertia_ = false;
};

}  // namespace Game
