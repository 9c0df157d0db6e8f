#include "game/tutorial/tutorial_focus.h"

#include "engine/base/services.h"
#include "engine/platform/screen.h"
#include "engine/ui/controls/selectable.h"
#include "framework/ui/layout/rect_transform_extensions.h"

namespace Game {

void TutorialFocus::PointAt(const engine::Ref<UIBlocker>& blocker,
                            const engine::Ref<engine::Component>& element,
                            const engine::Ref<engine::Canvas>& canvas, BlockerPointer pointer) {
  isSet_ = true;
  blocker_ = blocker;
  element_ = element;
  canvas_ = canvas;
  pointer_ = pointer;
  if (element_ && canvas_) {
    Show(GetElementRectangle());
  }
}

void TutorialFocus::Clear() {
  *this = {};
}

engine::Rectangle TutorialFocus::GetElementRectangle() const {
  const engine::Rectangle pixels = Brumbold::Ui::RectTransformExtensions::GetScreenRectangle(
      element_->GetTransform().As<engine::RectTransform>(), canvas_);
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
  // Point at a corner of the element where the screen has enough room for the hand or arrow.
  constexpr float inset = 5;
  const bool isLow = place.y + inset < shownScreenSize_.y / 4;
  const bool isLeft = place.x + inset < shownScreenSize_.x / 2;
  const glm::vec2 tip(isLeft ? place.MaxX() : place.x + inset,
                      (isLow ? place.MaxY() : place.y) + inset);
  const float angle = isLow ? 135.0f : 45.0f;
  blocker_->Show(canvas_, place, tip, isLeft ? angle : -angle, pointer_);
}

void TutorialFocus::Follow(bool isMenuSliding) {
  if (GetState() != State::None && element_ && canvas_ && blocker_) {
    if (const engine::Rectangle place = GetElementRectangle();
        place != shownRectangle_ || GetScreenSize() != shownScreenSize_) {
      Show(place);
    }
    blocker_->GetSceneObject()->SetActive(!isMenuSliding);
  }
}

TutorialFocus::State TutorialFocus::GetState() const {
  if (!isSet_) {
    return State::None;
  }
  if (!element_ || !canvas_ || !element_->GetSceneObject()->IsActiveInHierarchy()) {
    return State::Lost;
  }
  const auto control = element_.As<engine::Selectable>();
  return !control || control->IsInteractable() ? State::Enabled : State::Disabled;
}

}  // namespace Game
