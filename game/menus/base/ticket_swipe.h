#pragma once

#include <optional>
#include <vector>

#include "engine/scene/component.h"
#include "engine/ui/pointer/pointer_event.h"

namespace engine {
class Scrollbar;
}

namespace Game {

// The base of what lies in a carousel.
class SwipeCell : public engine::Component {
 public:
  ENGINE_BASES(SwipeCell, engine::Component);

  // In each frame: 1 for the cell in the middle, 0 for the others.
  virtual void SwipeBehaviour(float /*lerpValue*/) {}
};

// A carousel of the object's children, beside a scroll view: the one in the middle is shown larger,
// and without a finger on the screen the view comes to rest there. Children may come and go.
class TicketSwipe final : public engine::Component, public engine::IScrollHandler {
 public:
  static void Describe(engine::TypeBuilder<TicketSwipe>& type);

  // Brings the child to the middle with the next frame.
  void ForceFocus(int position) { forcePos_ = position; }
  // Lets the view roll on freely, and stop anywhere.
  void SetUseIntertia(bool active) { useInertia_ = active; }

  void OnFrame() override;
  // A notch of the wheel brings the next child.
  void OnScroll(engine::PointerEventData& data) override;

 private:
  // Where a finger that has just been lifted has flicked the pages: 1 for onwards, -1 for back, 0
  // if it was slow.
  int GetFlick() const;
  void Scale(std::size_t focused) const;

  // Authored.
  engine::Ref<engine::Scrollbar> scrollbar_;

  float scrollPosition_ = 0;
  std::optional<int> forcePos_;
  bool useInertia_ = false;
  bool wasTouched_ = false;
};

}  // namespace Game
