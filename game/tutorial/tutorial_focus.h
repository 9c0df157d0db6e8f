#pragma once

#include <optional>

#include "engine/scene/component.h"
#include "engine/ui/canvas.h"
#include "game/tutorial/ui_blocker.h"

namespace Game {

// The element that the player should press next, with a mask around it.
class TutorialFocus {
 public:
  // `button` is what the player should press. `element` is the place of the hole: the button itself
  // or, if the button is in the world, something in the same place on the screen.
  void PointAt(const engine::Ref<UIBlocker>& blocker, const engine::Ref<engine::Component>& element,
               const engine::Ref<engine::Component>& button,
               const engine::Ref<engine::Canvas>& canvas, BlockerPointer pointer);
  void Clear();

  // Moves the hole in the mask along with the element, for example when the window is resized.
  void Follow();

  // Lost: the button is gone, for example because its menu was closed. Disabled: the button can't
  // be pressed, for example because the player doesn't have enough money.
  enum class State { None, Enabled, Lost, Disabled };
  State GetState() const;
  // Returns the element's place on its canvas, if the player can press it.
  std::optional<engine::Rectangle> GetRectangle() const {
    return GetState() == State::Enabled ? std::optional(shownRectangle_) : std::nullopt;
  }

 private:
  void Show(const engine::Rectangle& place);
  engine::Rectangle GetElementRectangle() const;
  // In canvas units, like all sizes and positions in this class.
  glm::vec2 GetScreenSize() const;

  bool isSet_ = false;
  engine::Ref<UIBlocker> blocker_;
  engine::Ref<engine::Component> element_;
  engine::Ref<engine::Component> button_;
  engine::Ref<engine::Canvas> canvas_;
  BlockerPointer pointer_ = BlockerPointer::Hand;
  engine::Rectangle shownRectangle_;
  glm::vec2 shownScreenSize_{};
};

}  // namespace Game
