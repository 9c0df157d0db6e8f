/*
 * Converts points between world, viewport and screen, and keeps the list of enabled cameras that
 * gives the main camera and the drawing order. A world point is turned into the camera's own
 * space, divided by half the view's size at its distance, and then scaled to pixels; the way back
 * reverses these steps. The conversions share one pixel rectangle, so they follow the current size
 * of the target texture or screen.
 */
#include "engine/world/camera.h"

#include <algorithm>
#include <cmath>

#include "engine/base/services.h"
#include "engine/maths/vectors.h"
#include "engine/platform/screen.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// Used instead of a distance of 0 from the camera, to avoid a division by 0.
constexpr float minDistance = 1e-6f;

// The active cameras, in the order in which they were enabled.
struct ActiveCameras {
  std::vector<Ref<Camera>> cameras;
};

}  // namespace

void Camera::Describe(TypeBuilder<Camera>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(Camera, fieldOfView, orthographic, orthographicSize, narrowestAspect,
                 nearClipPlane, farClipPlane, viewport, depth, targetTexture_, cullingMask, clear,
                 clearColour, depthTextureMode, allowsHighDynamicRange, allowsMultisampling,
                 usesOcclusionCulling);
}
ENGINE_REGISTER_TYPE(Camera);

Ref<Camera> Camera::GetMain() {
  // If several cameras have the tag, the one enabled first wins.
  for (const Ref<Camera>& camera : GetService<ActiveCameras>().cameras) {
    if (camera->GetSceneObject()->GetTag() == "MainCamera") {
      return camera;
    }
  }
  return {};
}

std::vector<Ref<Camera>> Camera::GetAllInOrder() {
  // Sorts a copy, because GetMain relies on the order of enabling. The sort is stable, so cameras
  // of equal depth keep that order too.
  std::vector<Ref<Camera>> cameras = GetService<ActiveCameras>().cameras;
  std::stable_sort(cameras.begin(), cameras.end(),
                   [](const Ref<Camera>& first, const Ref<Camera>& second) {
                     return first->depth < second->depth;
                   });
  return cameras;
}

void Camera::Render() const {
  if (targetTexture_) {
    GetService<TextureRenderer>().Render(*this, *targetTexture_);
  }
}

void Camera::OnEnabled() {
  // A camera that is enabled again goes to the end of the list.
  GetService<ActiveCameras>().cameras.push_back(Ref<Camera>(this));
}

void Camera::OnDisabled() {
  std::erase(GetService<ActiveCameras>().cameras, Ref<Camera>(this));
}

glm::vec2 Camera::GetTargetSize() const {
  if (targetTexture_) {
    return {targetTexture_->GetWidth(), targetTexture_->GetHeight()};
  }
  const Screen& screen = GetService<Screen>();
  return {screen.width, screen.height};
}

Rectangle Camera::GetPixelRectangle() const {
  const glm::vec2 size = GetTargetSize();
  // Rounds the edges instead of the size, so that neighbouring views meet without a gap. If two
  // views split a width of 101 at 0.3, both put the shared edge at 30.
  const glm::vec2 min = glm::round(viewport.Min() * size);
  const glm::vec2 max = glm::round(viewport.Max() * size);
  // At least one pixel each way, because GetAspect and ScreenToViewport divide by this size.
  return Rectangle::FromCorners(min, glm::max(max, min + 1.0f));
}

float Camera::GetAspect() const {
  const Rectangle pixels = GetPixelRectangle();
  return pixels.width / pixels.height;
}

glm::vec3 Camera::WorldToViewport(const glm::vec3& world) const {
  const Transform& transform = *GetTransform();
  // The conjugate of a unit quaternion is its inverse, so this undoes the camera's rotation.
  const glm::vec3 seen =
      glm::conjugate(transform.GetRotation()) * (world - transform.GetPosition());
  // Keeps the sign, so that points behind the camera stay behind it. Only the divisor is limited;
  // the returned z is exact.
  const float distance = std::copysign(std::max(std::abs(seen.z), minDistance), seen.z);
  // For an orthographic half height of 5, a point 2.5 above the centre gives 0.5, which becomes
  // 0.75.
  return glm::vec3(glm::vec2(seen) / GetHalfSize(distance) * 0.5f + 0.5f, seen.z);
}

glm::vec3 Camera::ViewportToWorld(const glm::vec3& viewportPoint) const {
  const Transform& transform = *GetTransform();
  return transform.GetPosition() + transform.GetRotation() * ViewportToView(viewportPoint);
}

glm::vec3 Camera::WorldToScreen(const glm::vec3& world) const {
  const glm::vec3 point = WorldToViewport(world);
  const Rectangle pixels = GetPixelRectangle();
  return glm::vec3(pixels.Min() + glm::vec2(point) * pixels.Size(), point.z);
}

glm::vec3 Camera::ScreenToWorld(const glm::vec3& screen) const {
  return ViewportToWorld(glm::vec3(ScreenToViewport(glm::vec2(screen)), screen.z));
}

Ray Camera::ScreenPointToRay(const glm::vec2& screen) const {
  const glm::vec2 point = ScreenToViewport(screen);
  // Calculate the direction from two points on the ray, because in an orthographic view, the ray
  // doesn't start at the camera's position.
  const glm::vec3 direction =
      ViewportToView(glm::vec3(point, 1)) - ViewportToView(glm::vec3(point, 0));
  return {ViewportToWorld(glm::vec3(point, nearClipPlane)),
          glm::normalize(GetTransform()->GetRotation() * direction)};
}

glm::vec2 Camera::ScreenToViewport(const glm::vec2& screen) const {
  const Rectangle pixels = GetPixelRectangle();
  // Not clamped: points outside the view give values below 0 or above 1.
  return (screen - pixels.Min()) / pixels.Size();
}

glm::vec3 Camera::ViewportToView(const glm::vec3& viewportPoint) const {
  const glm::vec2 across = glm::vec2(viewportPoint) * 2.0f - 1.0f;
  return glm::vec3(across * GetHalfSize(viewportPoint.z), viewportPoint.z);
}

float Camera::GetHalfHeight(float distance) const {
  const float halfHeight =
      orthographic ? orthographicSize : std::tan(fieldOfView * 0.5f * degreesToRadians) * distance;
  // On a view narrower than narrowestAspect, the height grows until the width fits. With a
  // narrowest aspect of 1.5 and an actual one of 0.75, a half height of 5 becomes 10, and the half
  // width is 7.5, as it would be at 1.5.
  return halfHeight * std::max(narrowestAspect / GetAspect(), 1.0f);
}

glm::vec2 Camera::GetHalfSize(float distance) const {
  const float halfHeight = GetHalfHeight(distance);
  return {halfHeight * GetAspect(), halfHeight};
}

}  // namespace engine
