/*
 * Keeps a hole in the tutorial's mask over one UI element and reports whether the matching button
 * can be pressed. PointAt stores the references and draws the mask; after that, Follow has to be
 * called repeatedly, and redraws only when something has moved. The state is worked out afresh
 * from the button at each call, independently of the drawing.
 */
#include "game/tutorial/tutorial_focus.h"

#include "engine/base/services.h"
#include "engine/platform/screen.h"
#include "engine/ui/controls/selectable.h"
#include "framework/ui/layout/rect_transform_extensions.h"

namespace Game {

void TutorialFocus::PointAt(const engine::Ref<UIBlocker>& blocker,
                            const engine::Ref<engine::Component>& element,
                            const engine::Ref<engine::Component>& button,
                            const engine::Ref<engine::Canvas>& canvas, BlockerPointer pointer) {
  isSet_ = true;
  blocker_ = blocker;
  element_ = element;
  button_ = button;
  canvas_ = canvas;
  pointer_ = pointer;
  Show(GetElementRectangle());
}

// Also drops the references, so Follow does nothing until the next PointAt. The mask itself stays
// as it is.
void TutorialFocus::Clear() {
  *this = {};
}

engine::Rectangle TutorialFocus::GetElementRectangle() const {
  const engine::Rectangle pixels = Brumbold::Ui::RectTransformExtensions::GetScreenRectangle(
      element_->GetTransform().As<engine::RectTransform>(), canvas_);
  // The mask is placed in canvas units. At a scale factor of 2, an edge at pixel 400 becomes 200.
  const float scale = canvas_->GetScaleFactor();
  return engine::Rectangle::FromCorners(pixels.Min() / scale, pixels.Max() / scale);
}

glm::vec2 TutorialFocus::GetScreenSize() const {
  const engine::Screen& screen = engine::GetService<engine::Screen>();
  return glm::vec2(screen.width, screen.height) / canvas_->GetScaleFactor();
}

void TutorialFocus::Show(const engine::Rectangle& place) {
  shownRectangle_ = place;
  shownScreenSize_ = GetScreenSize();
  // Put the hand or arrow on the side of the element where the screen has more room.
  // The tip is close to a corner of the element, not exactly on it.
  constexpr float offset = 5;
  const glm::vec2 lowerLeft = place.Min() + offset;
  // On a screen of 1000 by 800, an element from (100, 100) to (300, 160) is low and left, so the
  // tip is at (300, 105) with angle 135. From (700, 100) to (900, 160), it is low and right: the
  // tip goes above the element, to (705, 165), with angle -135.
  const bool isLow = lowerLeft.y < shownScreenSize_.y / 4;
  const bool isLeft = lowerLeft.x < shownScreenSize_.x / 2;
  const glm::vec2 tip(isLeft ? place.MaxX() : lowerLeft.x,
                      isLow && !isLeft ? place.MaxY() + offset : lowerLeft.y);
  // At 0 degrees, the hand points up. Positive angles turn it to the left.
  const float angle = isLow ? 135.0f : 45.0f;
  blocker_->Show(canvas_, place, tip, isLeft ? angle : -angle, pointer_);
}

void TutorialFocus::Follow() {
  if (!isSet_ || !element_ || !canvas_ || !blocker_) {
    return;
  }
  const engine::Rectangle place = GetElementRectangle();
  // The screen size counts too, because the choice of side depends on it even if the element stays
  // put.
  if (place != shownRectangle_ || GetScreenSize() != shownScreenSize_) {
    Show(place);
  }
}

TutorialFocus::State TutorialFocus::GetState() const {
  if (!isSet_) {
    return State::None;
  }
  if (!button_ || !canvas_ || !button_->GetSceneObject()->IsActiveInHierarchy()) {
    return State::Lost;
  }
  // A button that isn't a Selectable has no disabled state, so it counts as enabled while it is
  // active.
  const auto control = button_.As<engine::Selectable>();
  const bool isDisabled = control && !control->IsInteractable();
  return isDisabled ? State::Disabled : State::Enabled;
}

}  // namespace Game
