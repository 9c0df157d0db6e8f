#pragma once

#include <optional>

#include "engine/scene/component.h"
#include "engine/ui/canvas.h"
#include "game/tutorial/ui_blocker.h"

namespace Game {

// The element that the player is to press next, with the mask around it.
class TutorialFocus {
 public:
  // Without an element or a canvas nothing is shown, and the focus counts as lost.
  void PointAt(const engine::Ref<UIBlocker>& blocker, const engine::Ref<engine::Component>& element,
               const engine::Ref<engine::Canvas>& canvas, BlockerPointer pointer);
  void Clear();

  // The hole stays around an element that moves, as when the screen changes its size. While a menu
  // slides, the mask would hang in the air, and is hidden.
  void Follow(bool menuSlides = false);

  // Lost: its menu has been closed, say. Refused: a button that cannot be pressed, such as one for
  // which the money is missing.
  enum class State { None, Open, Lost, Refused };
  State GetState() const;
  // On its canvas.
  std::optional<engine::Rectangle> GetPlace() const {
    return GetState() == State::Open ? std::optional(shown_) : std::nullopt;
  }

 private:
  void Show(const engine::Rectangle& place);
  engine::Rectangle FindPlace() const;
  // In the canvas' units, as all places here.
  glm::vec2 GetScreenSize() const;

  bool wanted_ = false;
  engine::Ref<UIBlocker> blocker_;
  engine::Ref<engine::Component> element_;
  engine::Ref<engine::Canvas> canvas_;
  BlockerPointer pointer_ = BlockerPointer::Hand;
  engine::Rectangle shown_;
  glm::vec2 shownWithin_{};
};

}  // namespace Game
