#include "game/menus/base/ticket_swipe.h"

#include <algorithm>
#include <cmath>

#include "engine/base/services.h"
#include "engine/maths/damping.h"
#include "engine/maths/interpolation.h"
#include "engine/platform/input.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "engine/ui/controls/scrollbar.h"
#include "engine/ui/pointer/wheel_steps.h"

namespace Game {

namespace {

constexpr float damping = 0.73f;
constexpr float unfocusedScale = 0.8f;
// A value that is closer to its target than this jumps there, so that a carousel at rest is not
// redrawn.
constexpr float snapDistance = 0.0005f;

// Returns the value for this frame of a smooth movement towards `to`.
float Approach(float from, float to) {
  if (std::abs(to - from) < snapDistance) {
    return to;
  }
  const float seconds = engine::GetService<engine::FrameTime>().unscaledDeltaTime;
  return engine::Lerp(to, from, engine::GetRemainingFraction(damping, seconds));
}

bool IsTouched() {
  const auto& input = engine::GetService<engine::Input>();
  return input.IsHeld(engine::InputButton::MouseLeft) || !input.GetTouches().empty();
}

}  // namespace

void TicketSwipe::Describe(engine::TypeBuilder<TicketSwipe>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TicketSwipe, scrollbar_);
}
ENGINE_REGISTER_TYPE(TicketSwipe);

void TicketSwipe::OnFrame() {
  const int count = static_cast<int>(GetSceneObject()->GetChildCount());
  if (count == 0) {
    return;
  }
  // The children are evenly spaced along the scrollbar, from 0 to 1. A single child is always in
  // the middle.
  const float spacing = count > 1 ? 1 / static_cast<float>(count - 1) : 1;

  UpdatePosition(count, spacing);
  UpdateChildren(static_cast<std::size_t>(GetNearestChild(count, spacing)));
}

void TicketSwipe::UpdatePosition(int count, float spacing) {
  const bool isTouched = IsTouched();
  if (forcedIndex_) {
    const int index = std::clamp(*forcedIndex_, 0, count - 1);
    ForcePosition(static_cast<float>(index) * spacing, isTouched);
  }

  if (useInertia_ || isTouched) {
    // The player moves the view.
    scrollPosition_ = scrollbar_->GetValue();
  } else if (count > 1) {
    GlideTo(static_cast<float>(GetNearestChild(count, spacing)) * spacing);
  }
}

int TicketSwipe::GetNearestChild(int count, float spacing) const {
  return std::clamp(static_cast<int>(std::lround(scrollPosition_ / spacing)), 0, count - 1);
}

void TicketSwipe::ForcePosition(float position, bool isTouched) {
  constexpr float tolerance = 0.001f;
  scrollPosition_ = position;
  // Set the position again in each frame until the scroll view accepts it. This takes a frame or
  // two, because the layout must be ready first. Without inertia, GlideTo moves the view instead.
  if (useInertia_ && !isTouched && std::abs(scrollbar_->GetValue() - position) > tolerance) {
    scrollbar_->SetValue(position);
  } else {
    forcedIndex_.reset();
  }
}

void TicketSwipe::GlideTo(float position) const {
  const float current = scrollbar_->GetValue();
  const float next = Approach(current, position);
  if (next != current) {
    scrollbar_->SetValue(next);
  }
}

void TicketSwipe::OnScroll(engine::PointerEventData& data) {
  // The scrollbar's value goes from 0 at the first child to 1 at the last one.
  const float lastIndex = std::max(static_cast<float>(GetSceneObject()->GetChildCount()) - 1, 1.0f);
  scrollPosition_ =
      std::clamp(scrollPosition_ + engine::GetForwardSteps(data) / lastIndex, 0.0f, 1.0f);
  if (useInertia_) {
    // Move the view here, because OnFrame only moves it if inertia is off.
    scrollbar_->SetValue(scrollPosition_);
  }
}

void TicketSwipe::UpdateChildren(std::size_t focused) const {
  for (std::size_t index = 0; index < GetSceneObject()->GetChildCount(); ++index) {
    const engine::Ref<engine::SceneObject> child = GetSceneObject()->GetChild(index);
    const bool isFocused = index == focused;
    const glm::vec3 scale = child->GetTransform()->GetLocalScale();
    const float wanted = isFocused ? 1 : unfocusedScale;
    if (scale.x != wanted || scale.y != wanted) {
      child->GetTransform()->SetLocalScale(
          {Approach(scale.x, wanted), Approach(scale.y, wanted), scale.z});
    }
    if (const auto cell = child->GetComponent<SwipeCell>()) {
      cell->SwipeBehaviour(isFocused ? 1 : 0);
    }
  }
}

}  // namespace Game
