#include "game/stadium/camera/camera_touches.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/base/services.h"
#include "engine/maths/vectors.h"
#include "engine/platform/screen.h"
#include "engine/ui/pointer/event_system.h"

namespace Game {

namespace {

bool IsDown(const engine::Touch& touch) {
  return touch.phase != engine::TouchPhase::Ended && touch.phase != engine::TouchPhase::Cancelled;
}

// How much one step of the mouse wheel zooms: as much as spreading two fingers by this fraction of
// the screen's width.
constexpr float wheelStep = 0.06f;

bool IsOverElement(int fingerId) {
  const engine::Ref<engine::EventSystem> events = engine::EventSystem::GetCurrent();
  return events && events->IsPointerOver(fingerId);
}

// Whether the mouse is over a menu or button, where the wheel must not zoom the camera. Icons in
// the world, such as those above the team members, don't count.
bool IsWheelUsedByUi() {
  const engine::Ref<engine::EventSystem> events = engine::EventSystem::GetCurrent();
  const engine::PointerEventData* const mouse =
      events ? events->FindPointer(engine::mousePointerId) : nullptr;
  return mouse != nullptr && mouse->currentRaycast.isOverlay;
}

float GetWheelDistance() {
  const float steps = engine::GetService<engine::Input>().GetMouseScroll().y;
  if (steps == 0 || IsWheelUsedByUi()) {
    return 0;
  }
  return steps * wheelStep * static_cast<float>(engine::GetService<engine::Screen>().width);
}

}  // namespace

void CameraTouches::Reset() {
  ForgetFingers();
  wheelDistance_ = 0;
}

void CameraTouches::ForgetFingers() {
  for (engine::Touch& touch : touches_) {
    touch.phase = engine::TouchPhase::Ended;
  }
  count_ = 0;
}

void CameraTouches::Update() {
  wheelDistance_ += GetWheelDistance();
  const int countBefore = count_;
  UpdateFingers();
  if (engine::GetService<engine::Input>().GetTouches().empty()) {
    // The fingers may have been lifted while another camera was live.
    ForgetFingers();
    movesView_ = false;
    return;
  }
  const bool hasPinchBegun = count_ == 2 && countBefore != 2;
  if (hasPinchBegun) {
    SetPinchStart(touches_[1].position - touches_[0].position);
  }
  if (count_ == 0) {
    movesView_ = false;
  }
}

void CameraTouches::UpdateFingers() {
  count_ = 0;
  for (const engine::Touch& touch : engine::GetService<engine::Input>().GetTouches()) {
    const bool isFirstOrSecond = touch.fingerId == 0 || touch.fingerId == 1;
    if (isFirstOrSecond) {
      UpdateFinger(touch);
    }
  }
}

void CameraTouches::UpdateFinger(const engine::Touch& touch) {
  if (touch.phase == engine::TouchPhase::Began) {
    // A finger on a UI element only counts if another finger already moves the view.
    movesView_ = (movesView_ && IsAnyDown()) || !IsOverElement(touch.fingerId);
  }
  if (IsDown(touch) && movesView_) {
    ++count_;
  }
  touches_[static_cast<std::size_t>(touch.fingerId)] = touch;
}

bool CameraTouches::IsAnyDown() const {
  return std::any_of(touches_.begin(), touches_.end(), IsDown);
}

glm::vec2 CameraTouches::GetAveragePosition() const {
  glm::vec2 sum(0);
  for (const engine::Touch& touch : touches_) {
    if (IsDown(touch)) {
      sum += touch.position;
    }
  }
  return count_ > 0 ? sum / static_cast<float>(count_) : glm::vec2(0);
}

glm::vec2 CameraTouches::GetAverageDelta() const {
  glm::vec2 sum(0);
  for (const engine::Touch& touch : touches_) {
    if (IsDown(touch)) {
      sum += touch.deltaPosition;
    }
  }
  return count_ > 0 ? sum / static_cast<float>(count_) : glm::vec2(0);
}

std::optional<CameraTouches::Pinch> CameraTouches::TakePinch() {
  if (wheelDistance_ != 0) {
    const Pinch pinch{.closer = -wheelDistance_};
    wheelDistance_ = 0;
    return pinch;
  }
  if (count_ < 2) {
    return std::nullopt;
  }
  const glm::vec2 between = touches_[1].position - touches_[0].position;
  const Pinch pinch{.closer = lastFingerDistance_ - glm::length(between),
                    .turn = engine::SignedAngle(between, lastFingerOffset_)};
  SetPinchStart(between);
  return pinch;
}

void CameraTouches::SetPinchStart(const glm::vec2& between) {
  lastFingerOffset_ = between;
  lastFingerDistance_ = glm::length(between);
}

}  // namespace Game
