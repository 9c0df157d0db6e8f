#include "game/stadium/camera/drag_camera_controller.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/maths/rotation.h"
#include "engine/maths/vectors.h"
#include "engine/platform/screen.h"
#include "engine/scene/frame_time.h"
#include "engine/tweens/tween.h"
#include "engine/type/type_builder.h"
#include "engine/world/camera.h"
#include "engine/world/physics.h"

namespace Game {

namespace {

constexpr float closeWidth = 15;
// Half the height of the view in the overview, in world units.
constexpr float overviewWidth = 35;
// The view's rotation in the overview, in degrees. The camera offset in the data files is made for
// this rotation.
constexpr glm::vec3 overviewAngles{0, 45, 0};
constexpr float zoomLevelDamping = 5;
// When the view follows an object, its speed is the distance to the object times this factor.
constexpr float followSpeed = 10;
// After a drag, the view glides on and slows down: its speed is multiplied by inertia_ this many
// times per second.
constexpr float inertiaStepsPerSecond = 60;

float GetScreenWidth() {
  return static_cast<float>(std::max(engine::GetService<engine::Screen>().width, 1));
}

}  // namespace

void DragCameraController::Describe(engine::TypeBuilder<DragCameraController>& type) {
  using Class = DragCameraController;
  type.Base<engine::Component>();
  ENGINE_MEMBERS(Class, useRaycasting_, touchLayer_, minZoomtouchScale_, maxZoomtouchScale_,
                 pinchSensitivity_, maxDistance_, inertia_, limitCollider_, currentlyAllowedInput_);
  type.Member("projectMinFOV", &Class::projectMinFov_);
  type.Member("projectMaxFOV", &Class::projectMaxFov_);
  type.Member("orthoMinFOV", &Class::orthoMinFov_);
  type.Member("orthoMaxFOV", &Class::orthoMaxFov_);
}
ENGINE_REGISTER_TYPE(DragCameraController);

void DragCameraController::OnCreated() {
  virtualCamera_ = GetComponent<engine::VirtualCamera>();
  zoom_ = GetComponent<engine::FollowZoom>();
  transposer_ = GetComponent<engine::Transposer>();
  initialZoomDamping_ = zoom_->damping;
}

void DragCameraController::OnStart() {
  mainCamera_ = engine::Camera::GetMain();
  if (mainCamera_) {
    brain_ = mainCamera_->GetComponent<engine::CameraBrain>();
  }
  zoom_->width = virtualCamera_->orthographicSize;
}

void DragCameraController::SetInputEnabled(bool enabled) {
  if (inputAfterPan_.has_value()) {
    // During a pan, input stays disabled. Apply the change afterwards.
    inputAfterPan_ = enabled;
  } else {
    inputEnabled_ = enabled;
  }
  touches_.Reset();
}

void DragCameraController::OnLateFrame() {
  if (!brain_ || brain_->GetLiveCamera() != virtualCamera_) {
    return;
  }
  if (inputEnabled_) {
    touches_.Update();
  }
  if (!panning_) {
    MoveFollowedObject();
  }
  ZoomAndRotate();
  if (mainCamera_->orthographic && Allows(TypeOfInputAllowed::Zoom)) {
    EaseOrthographicSize();
  }
}

void DragCameraController::MoveFollowedObject() {
  const engine::FrameTime& time = engine::GetService<engine::FrameTime>();
  engine::Transform& followed = *virtualCamera_->follow;
  if (followOverride_) {
    followed.SetPosition(engine::Lerp(followed.GetPosition(), followOverride_->GetPosition(),
                                      time.deltaTime * followSpeed));
    return;
  }
  if (touches_.GetCount() > 0) {
    Drag();
  } else {
    secondsSinceDrag_.reset();
    if (time.timeScale > 0) {
      Glide();
    }
  }
  followed.SetPosition(FindNearestWithinLimits(followed.GetPosition()));
}

void DragCameraController::Drag() {
  if (secondsSinceDrag_) {
    *secondsSinceDrag_ += engine::GetService<engine::FrameTime>().deltaTime;
  } else {
    secondsSinceDrag_ = 0;
  }
  const glm::vec2 delta = touches_.GetAverageDelta();
  if (delta == glm::vec2(0)) {
    return;
  }
  if (useRaycasting_) {
    DragGround(delta);
  } else if (Allows(TypeOfInputAllowed::Drag)) {
    DragScreen(delta);
  }
  secondsSinceDrag_ = 0;
}

void DragCameraController::DragGround(const glm::vec2& delta) {
  // Move the view so that the same point of the ground stays under the finger.
  const auto findGround = [this](const glm::vec2& screen) {
    return engine::GetService<engine::Physics>().Raycast(mainCamera_->ScreenPointToRay(screen),
                                                         touchLayer_);
  };
  const glm::vec2 finger = touches_.GetAveragePosition();
  const std::optional<engine::RaycastHit> now = findGround(finger);
  const std::optional<engine::RaycastHit> before = findGround(finger - delta);
  if (now && before) {
    MoveView(before->point - now->point);
  }
}

void DragCameraController::DragScreen(const glm::vec2& delta) {
  // Despite their names, these are all half the height of the view, in world units.
  const float zoom = zoom_->width;
  const float closestZoom = zoom_->minimumFieldOfView;
  const float range = zoom_->maximumFieldOfView - closestZoom;
  // The further the camera has zoomed out, the more ground a pixel covers.
  const float zoomedOut = range > 0 ? (zoom - closestZoom) / range : 0;
  const float unitsPerScreenWidth = engine::Lerp(maxZoomtouchScale_, minZoomtouchScale_, zoomedOut);
  const glm::vec2 displacement = delta * unitsPerScreenWidth / GetScreenWidth();
  const glm::vec3 right = mainCamera_->GetTransform()->GetRight();
  const glm::vec3 forward = glm::cross(right, engine::upAxis);
  MoveView(-right * displacement.x - forward * (displacement.y / mainCamera_->GetAspect()));
}

void DragCameraController::MoveView(const glm::vec3& displacement) {
  if (glm::length(displacement) >= maxDistance_) {
    // No finger moves the view this far in one frame.
    return;
  }
  virtualCamera_->follow->Translate(displacement, engine::Transform::Axes::World);
  UpdateReleaseVelocity(displacement);
}

void DragCameraController::UpdateReleaseVelocity(const glm::vec3& displacement) {
  const float seconds = secondsSinceDrag_.value_or(0);
  // While the game is paused, no time passes, so the velocity can't be calculated.
  if (seconds > 0) {
    releaseVelocity_ = displacement / seconds;
  }
}

void DragCameraController::Glide() {
  const float seconds = engine::GetService<engine::FrameTime>().deltaTime;
  const glm::vec3 before = releaseVelocity_;
  releaseVelocity_ *= std::pow(inertia_, seconds * inertiaStepsPerSecond);
  // Use the average velocity, so that the view glides equally far at any frame rate.
  virtualCamera_->follow->Translate((before + releaseVelocity_) * (seconds / 2),
                                    engine::Transform::Axes::World);
}

glm::vec3 DragCameraController::FindNearestWithinLimits(const glm::vec3& position) const {
  if (!limitCollider_) {
    return position;
  }
  const engine::Transform& box = *limitCollider_->GetTransform();
  const glm::vec3 centre = limitCollider_->GetBounds().centre;
  const glm::vec3 half = glm::abs(limitCollider_->size) * 0.5f;
  const auto clampAlong = [&](const glm::vec3& axis, float limit) {
    return axis * std::clamp(glm::dot(position - centre, axis), -limit, limit);
  };
  // Ignore the position's height. The box is on the ground, so that the view also returns to the
  // ground after it has followed something in the air.
  return centre + clampAlong(box.GetRight(), half.x) + clampAlong(box.GetForward(), half.z);
}

void DragCameraController::ZoomAndRotate() {
  const std::optional<CameraTouches::Pinch> pinch = touches_.TakePinch();
  if (!pinch) {
    return;
  }
  if (pinch->turn != 0 && rotateEnabled_) {
    virtualCamera_->follow->Rotate(engine::upAxis, -pinch->turn);
    refreshProgressTimers_.Raise();
  }
  const float step = pinch->closer * pinchSensitivity_ / GetScreenWidth();
  if (step != 0 && Allows(TypeOfInputAllowed::Zoom)) {
    // Don't use std::clamp, because an experiment can set the maximum below the minimum.
    zoom_->width = std::max(zoom_->minimumFieldOfView,
                            std::min(zoom_->width + step, zoom_->maximumFieldOfView));
    // The tutorial checks whether the player has zoomed while nothing else was allowed.
    if (currentlyAllowedInput_ == TypeOfInputAllowed::Zoom) {
      amountZoomed_ += std::abs(step);
    }
  }
}

void DragCameraController::EaseOrthographicSize() {
  constexpr float minDamping = 0.001f;
  const float seconds = engine::GetService<engine::FrameTime>().unscaledDeltaTime;
  virtualCamera_->orthographicSize = engine::Lerp(virtualCamera_->orthographicSize, zoom_->width,
                                                  seconds / std::max(zoom_->damping, minDamping));
}

void DragCameraController::PanToTarget(const engine::Ref<engine::Transform>& target, float duration,
                                       std::function<void()> onComplete) {
  PanToTarget(target->GetPosition(), duration, std::move(onComplete));
}

void DragCameraController::PanToTarget(const glm::vec3& position, float duration,
                                       std::function<void()> onComplete) {
  // Beyond the limits, the view would jump back as soon as the pan is complete.
  StartPan(FindNearestWithinLimits(position), duration, nullptr, std::move(onComplete));
}

void DragCameraController::FollowTransform(const engine::Ref<engine::Transform>& target,
                                           bool overwrite) {
  if (!followOverride_ || overwrite) {
    followOverride_ = target;
  }
}

void DragCameraController::FollowTransform(const engine::Ref<engine::Transform>& target,
                                           float duration, bool overwrite) {
  if (!followOverride_ || overwrite) {
    StartPan(target->GetPosition(), duration, target, nullptr);
  }
}

void DragCameraController::StopFollowing() {
  if (followAfterPan_) {
    // The camera is still panning to the object. Stop the pan.
    followAfterPan_ = nullptr;
    StopRoutine(pan_);
    RestoreInput();
    panning_ = false;
  }
  followOverride_ = nullptr;
  releaseVelocity_ = glm::vec3(0);
}

void DragCameraController::StartPan(const glm::vec3& position, float duration,
                                    const engine::Ref<engine::Transform>& thenFollow,
                                    std::function<void()> onComplete) {
  if (panning_) {
    // Only one pan runs at a time. This one is dropped, together with its onComplete.
    return;
  }
  followAfterPan_ = thenFollow;
  pan_ = StartRoutine(Pan({position.x, 0, position.z}, duration, std::move(onComplete)));
}

engine::Routine DragCameraController::Pan(glm::vec3 target, float duration,
                                          std::function<void()> onComplete) {
  panning_ = true;
  const bool inputBefore = inputEnabled_;
  SetInputEnabled(false);
  // From now on, SetInputEnabled only changes this value.
  inputAfterPan_ = inputBefore;

  const glm::vec3 start = GetFollowPosition();
  float time = 0;
  while (duration > 0 && time <= duration) {
    virtualCamera_->follow->SetPosition(
        engine::Lerp(start, target, engine::SmoothStep(0, 1, time / duration)));
    time += engine::GetService<engine::FrameTime>().unscaledDeltaTime;
    co_await engine::EndOfFrame();
  }
  virtualCamera_->follow->SetPosition(target);

  RestoreInput();
  if (followAfterPan_) {
    followOverride_ = followAfterPan_;
    followAfterPan_ = nullptr;
  }
  // The pan still counts as running, so onComplete can't start another one.
  if (onComplete) {
    onComplete();
  }
  // Don't continue a drag from before the pan.
  releaseVelocity_ = glm::vec3(0);
  touches_.Reset();
  panning_ = false;
}

void DragCameraController::RestoreInput() {
  const bool inputAfter = *inputAfterPan_;
  inputAfterPan_.reset();
  SetInputEnabled(inputAfter);
}

void DragCameraController::SetZoomLevel(float width) {
  zoom_->damping = zoomLevelDamping;
  zoom_->width = width;
}

void DragCameraController::SetOrthoSize(float width, float seconds) {
  engine::StartTween(virtualCamera_, &engine::VirtualCamera::orthographicSize, width, seconds);
  zoom_->width = width;
}

void DragCameraController::ResetZoomLevel() {
  zoom_->width = overviewWidth;
  virtualCamera_->follow->SetRotation(engine::RotationFromEuler(overviewAngles));
}

bool DragCameraController::IsZoomedClose() const {
  return zoom_->width < closeWidth;
}

void DragCameraController::SetProjectionMode(bool projection) {
  zoom_->minimumFieldOfView = projection ? projectMinFov_ : orthoMinFov_;
  zoom_->maximumFieldOfView = projection ? projectMaxFov_ : orthoMaxFov_;
}

void DragCameraController::SetExperimentValues(float maximumFieldOfView, float nearClip,
                                               float farClip, const glm::vec3& followOffset,
                                               const glm::vec3& followDamping) {
  zoom_->maximumFieldOfView = maximumFieldOfView;
  virtualCamera_->nearClipPlane = nearClip;
  virtualCamera_->farClipPlane = farClip;
  transposer_->followOffset = followOffset;
  transposer_->damping = followDamping;
}

void DragCameraController::SetLimitCollider(const glm::vec3& size) {
  if (limitCollider_) {
    limitCollider_->size = size;
  }
}

bool DragCameraController::PointOnScreen(const glm::vec3& point) const {
  if (!mainCamera_) {
    mainCamera_ = engine::Camera::GetMain();
  }
  return mainCamera_ &&
         mainCamera_->GetPixelRectangle().Contains(glm::vec2(mainCamera_->WorldToScreen(point)));
}

}  // namespace Game
