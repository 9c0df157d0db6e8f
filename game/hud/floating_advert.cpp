/*
 * Lets a button fly around the screen along random points until it is told to leave. StartFlight
 * places it beyond a corner and plans a route, and each Refresh adapts the route to the screen
 * size and moves the button on. Hide replaces the route with one point outside of the screen, and
 * Move deactivates the object when it gets there. Positions are in screen coordinates, while
 * speeds and distances are fractions of the screen's shorter side, so the flight looks alike on
 * different screens.
 */
#include "game/hud/floating_advert.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/platform/input.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "framework/ui/data/ui_manager_services.h"
#include "framework/ui/layout/rect_transform_extensions.h"

namespace Game {

namespace {

namespace Screen = Brumbold::Ui::RectTransformExtensions;

constexpr int pointCount = 5;
// Limits the search for a distant point, which could otherwise go on forever in a small or narrow
// area.
constexpr int maxTriesPerPoint = 100;
// The flying button has reached a point on its way when it is this close, as a fraction of the
// screen's shorter side.
constexpr float arrivalDistance = 0.01f;

glm::vec2 Normalise(const glm::vec2& direction) {
  // A zero vector has no direction and stays zero, because dividing by its length would give
  // invalid numbers.
  const float length = glm::length(direction);
  return length > 0 ? direction / length : glm::vec2(0);
}

}  // namespace

ENGINE_REGISTER_TYPE(UiDataStorageNodeIdleRandomRewardAdvert);

void UiIdleRandomRewardAdvertPopulator::Describe(
    engine::TypeBuilder<UiIdleRandomRewardAdvertPopulator>& type) {
  using Class = UiIdleRandomRewardAdvertPopulator;
  type.Base<BoundPopulator>();
  type.Member("randomRewardAdvertData", &Class::node_);
  ENGINE_MEMBERS(Class, waitTimeMinimum_, waitTimeMaximum_, minimumSpeed_, maximumSpeed_,
                 acceleration_, deceleration_, inset_, headingSmoothing_);
}
ENGINE_REGISTER_TYPE(UiIdleRandomRewardAdvertPopulator);

void UiIdleRandomRewardAdvertPopulator::OnCreated() {
  BoundPopulator::OnCreated();
  canvas_ = GetSceneObject()->GetComponentInParent<engine::Canvas>();
}

void UiIdleRandomRewardAdvertPopulator::OnEnabled() {
  BoundPopulator::OnEnabled();
  StartFlight();
}

void UiIdleRandomRewardAdvertPopulator::Show() {
  // A leaving button is still active, so activating it wouldn't call OnEnabled. The flight is
  // restarted directly instead.
  if (leaving_) {
    StartFlight();
  } else {
    // If the button is hidden, this calls OnEnabled, which starts the flight.
    GetSceneObject()->SetActive(true);
  }
}

void UiIdleRandomRewardAdvertPopulator::Hide() {
  if (!GetSceneObject()->IsActiveInHierarchy()) {
    // The button can't be seen, so it needn't fly away first.
    leaving_ = false;
    // The object can be active itself below an inactive parent. Without this, it would reappear
    // together with the parent.
    GetSceneObject()->SetActive(false);
    return;
  }
  // The index must go back to 0, because it may be as high as 4 from the old route and there is
  // now only one point. Clearing the timer ends a pause, so the button leaves at once.
  points_ = {FindCornerFarthestFromFinger()};
  targetPoint_ = 0;
  waitTimer_ = 0;
  leaving_ = true;
}

// Uses shorterSide_, so callers that have measured a new screen must update it first. On a screen
// from (0, 0) to (1000, 2000) with the finger at (100, 100), the corner is (1000, 2000). An inset
// of 0.1 then moves the point 100 units further out along the diagonal.
glm::vec2 UiIdleRandomRewardAdvertPopulator::FindCornerFarthestFromFinger() const {
  const engine::Ref<engine::RectTransform> parent =
      GetTransform()->GetParent().As<engine::RectTransform>();
  const std::array<glm::vec2, 4> corners = Screen::GetScreenCorners(parent, canvas_);
  const glm::vec2 centre = (corners[0] + corners[1] + corners[2] + corners[3]) / 4.0f;
  const glm::vec2 finger = engine::GetService<engine::Input>().GetMousePosition();
  const glm::vec2 farthest =
      *std::max_element(corners.begin(), corners.end(), [&](const auto& one, const auto& other) {
        return glm::distance(one, finger) < glm::distance(other, finger);
      });
  // Move the point outwards, so that the button is outside of the screen there.
  return farthest + Normalise(farthest - centre) * shorterSide_ * inset_;
}

void UiIdleRandomRewardAdvertPopulator::StartFlight() {
  const engine::Ref<engine::RectTransform> parent =
      GetTransform()->GetParent().As<engine::RectTransform>();
  // Without a parent rectangle or a canvas the screen can't be measured, so the flight state is
  // left as it was.
  if (!parent || !canvas_) {
    return;
  }
  screen_ = Screen::GetScreenRectangle(parent, canvas_);
  shorterSide_ = std::min(screen_.width, screen_.height);
  const glm::vec2 start = FindCornerFarthestFromFinger();
  Screen::SetScreenPosition(GetTransform().As<engine::RectTransform>(), canvas_, start,
                            Screen::Alignment::Centre);
  // Passing the start keeps the first point away from the corner where the button comes in.
  CreatePoints(pointCount, start);
  targetPoint_ = 0;
  // The button first heads for the centre, so that it enters the screen, and then turns towards
  // its first point.
  heading_ = Normalise(screen_.Centre() - start);
  waitTimer_ = 0;
  leaving_ = false;
}

void UiIdleRandomRewardAdvertPopulator::HandleScreenResize() {
  const engine::Rectangle screen =
      Screen::GetScreenRectangle(GetTransform()->GetParent().As<engine::RectTransform>(), canvas_);
  if (screen == screen_) {
    return;
  }
  screen_ = screen;
  shorterSide_ = std::min(screen_.width, screen_.height);
  // A leaving button needs a new exit, because the old one may now lie inside the screen.
  if (leaving_) {
    points_ = {FindCornerFarthestFromFinger()};
  } else {
    // The second argument needn't be exact. It only keeps the first point away from the centre.
    CreatePoints(pointCount, screen_.Centre());
  }
  targetPoint_ = 0;
  waitTimer_ = 0;
}

void UiIdleRandomRewardAdvertPopulator::CreatePoints(int count, glm::vec2 previous) {
  // Keeps the route away from the edges: with an inset of 0.1 and a shorter side of 1000, points
  // stay 100 units inside.
  const glm::vec2 margin(inset_ * shorterSide_);
  const glm::vec2 min = screen_.Min() + margin;
  const glm::vec2 max = screen_.Max() - margin;
  engine::Random& random = engine::GetService<engine::Random>();
  points_.clear();
  while (static_cast<int>(points_.size()) < count) {
    // Look for a point that isn't close to the previous one, so that the button moves a visible
    // distance.
    glm::vec2 point(0);
    for (int attempt = 0; attempt < maxTriesPerPoint; ++attempt) {
      point = {random.Range(min.x, max.x), random.Range(min.y, max.y)};
      // On a shorter side of 1000, the next point must be more than 500 away. If no try succeeds,
      // the last one is used although it is closer.
      if (glm::distance(point, previous) > shorterSide_ / 2) {
        break;
      }
    }
    points_.push_back(point);
    previous = point;
  }
}

void UiIdleRandomRewardAdvertPopulator::Refresh() {
  // Move divides by the shorter side and reads the current point, so it must not run before a
  // flight has been planned.
  if (shorterSide_ > 0 && !points_.empty()) {
    HandleScreenResize();
    Move(GetNode()->GetManager()->GetDeltaTime());
  }
}

void UiIdleRandomRewardAdvertPopulator::Move(float deltaTime) {
  const glm::vec2 position =
      Screen::GetScreenPosition(GetTransform().As<engine::RectTransform>(), canvas_);
  const glm::vec2 toTarget = points_[targetPoint_] - position;
  // With a shorter side of 1000, less than 10 units away counts as arrived.
  const bool hasArrived = glm::length(toTarget) / shorterSide_ < arrivalDistance;
  if (hasArrived) {
    if (leaving_) {
      // Cleared before the object is deactivated, so that the next Show activates it again instead
      // of only starting a flight.
      leaving_ = false;
      GetSceneObject()->SetActive(false);
      return;
    }
    waitTimer_ = engine::GetService<engine::Random>().Range(waitTimeMinimum_, waitTimeMaximum_);
    // After the last point, the route begins again with the first. `toTarget` still refers to the
    // point just reached, so the new target takes effect in the next call.
    targetPoint_ = (targetPoint_ + 1) % points_.size();
  }
  if (waitTimer_ > 0) {
    waitTimer_ -= deltaTime;
    return;
  }
  FlyOn(position, toTarget, deltaTime);
}

void UiIdleRandomRewardAdvertPopulator::FlyOn(const glm::vec2& position, const glm::vec2& toTarget,
                                              float deltaTime) {
  const float distance = glm::length(toTarget) / shorterSide_;
  // The button needs a distance of speed² / (2 * deceleration) to stop. Brake at twice this
  // distance.
  const bool mustBrake = speed_ * speed_ > distance * deceleration_;
  // Braking starts early, so the speed may reach its lower limit before the point. A limit above 0
  // then keeps the button moving until it arrives. For example, at speed 0.5 and deceleration 1,
  // braking starts below a distance of 0.25, although 0.125 would do.
  speed_ = std::clamp(speed_ + (mustBrake ? -deceleration_ : acceleration_) * deltaTime,
                      minimumSpeed_, maximumSpeed_);
  // The button moves along its heading, not straight to the target. At speed 0.5 and a shorter
  // side of 1000, a frame of 0.02 seconds moves it by 10 units.
  Screen::SetScreenPosition(GetTransform().As<engine::RectTransform>(), canvas_,
                            position + heading_ * shorterSide_ * speed_ * deltaTime,
                            Screen::Alignment::Centre);
  // Turn gradually, so that the button flies in a curve.
  const float turnedFraction = 1 - std::pow(headingSmoothing_, deltaTime);
  // The power makes the turn independent of the frame rate. With a smoothing of 0.25, one second
  // leaves a quarter of the old heading, and so do two steps of half a second that leave half
  // each. Blending shortens the vector, so it is normalised again to keep the speed right.
  heading_ = Normalise(engine::Lerp(heading_, Normalise(toTarget), turnedFraction));
}

}  // namespace Game
