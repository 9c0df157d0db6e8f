/*
 * Keeps the buttons in order and glides the visible ones to their places. Take reorders the list
 * and sets moving_, and Arrange then moves the buttons a little per frame until the visible ones
 * have arrived. After that, Arrange returns at once until the next Take.
 */
#include "game/stadium/boosts/button_column.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"

namespace Game {

namespace {

engine::Ref<engine::RectTransform> GetElement(const engine::Ref<AdPowerUpButton>& button) {
  return button->GetTransform().As<engine::RectTransform>();
}

}  // namespace

void ButtonColumn::Add(const engine::Ref<AdPowerUpButton>& button) {
  buttons_.push_back(button);
  velocities_.emplace_back(0);
}

// The button must have been added before. `index` counts after the removal, so the last place is
// size - 1. Both lists change alike, because Arrange looks up a button's velocity by its index.
void ButtonColumn::Take(const engine::Ref<AdPowerUpButton>& button, std::ptrdiff_t index) {
  const auto found = std::find(buttons_.begin(), buttons_.end(), button);
  const std::ptrdiff_t from = found - buttons_.begin();
  const auto move = [from, index](auto& list) {
    const auto value = list[static_cast<std::size_t>(from)];
    list.erase(list.begin() + from);
    list.insert(list.begin() + index, value);
  };
  move(buttons_);
  move(velocities_);
  moving_ = true;
}

void ButtonColumn::MoveToFront(const engine::Ref<AdPowerUpButton>& button) {
  // A button that is still on the screen glides from where it is instead of jumping.
  if (!button->IsVisible() && !button->IsAnimating()) {
    GetElement(button)->SetAnchoredPosition({0, 0});
  }
  Take(button, 0);
}

void ButtonColumn::MoveToBack(const engine::Ref<AdPowerUpButton>& button) {
  Take(button, std::ssize(buttons_) - 1);
}

void ButtonColumn::Arrange(float spacing) {
  const float seconds = engine::GetService<engine::FrameTime>().unscaledDeltaTime;
  // If no time has passed, moving_ stays set, so that the glide continues in a later frame.
  if (!moving_ || seconds <= 0) {
    return;
  }
  constexpr float smoothingTime = 0.25f;
  // A tenth of a pixel cannot be seen.
  constexpr float near = 0.1f;
  moving_ = false;
  glm::vec2 place(0);
  for (std::size_t index = 0; index < buttons_.size(); ++index) {
    if (buttons_[index]->IsVisible()) {
      const engine::Ref<engine::RectTransform> element = GetElement(buttons_[index]);
      const glm::vec2 now = element->GetAnchoredPosition();
      if (glm::distance(now, place) > near) {
        moving_ = true;
        element->SetAnchoredPosition(
            engine::SmoothDamp(now, place, velocities_[index], smoothingTime, seconds));
      } else {
        element->SetAnchoredPosition(place);
      }
      // Places go downwards: with heights of 100 and a spacing of 10, they are 0, -110 and -220.
      place.y -= element->GetRectangle().height + spacing;
    }
  }
}

}  // namespace Game
