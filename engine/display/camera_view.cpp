#include "engine/display/camera_view.h"

#include <algorithm>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/matrix.hpp>

#include "engine/scene/transform.h"

namespace engine {

CameraView::CameraView(const Camera& camera) : orthographic(camera.orthographic) {
  const Transform& place = *camera.GetTransform();
  position = place.GetPosition();
  forward = place.GetForward();
  right = place.GetRight();
  up = place.GetUp();
  // Keep the near plane of a perspective camera in front of it. At distance 0, all depths would be
  // equal.
  const float near = orthographic ? camera.nearClipPlane : std::max(camera.nearClipPlane, 0.001f);
  const float far = std::max(camera.farClipPlane, near + 0.001f);
  const float halfHeight = camera.GetHalfHeight(near);
  const float halfWidth = halfHeight * camera.GetAspect();
  const glm::mat4 projection =
      orthographic ? glm::orthoLH_NO(-halfWidth, halfWidth, -halfHeight, halfHeight, near, far)
                   : glm::frustumLH_NO(-halfWidth, halfWidth, -halfHeight, halfHeight, near, far);
  // In a perspective view, this is the size at distance 1.
  pixelsPerUnit = camera.GetPixelRectangle().height / (2 * camera.GetHalfHeight(1));
  worldToClip = projection * glm::mat4_cast(glm::conjugate(place.GetRotation())) *
                glm::translate(glm::mat4(1), -position);
  // A point is in view if its x, y and z in clip space lie between -w and w. Each of these six
  // conditions, such as w + x >= 0, is a plane in the world.
  const glm::mat4 rows = glm::transpose(worldToClip);
  for (int side = 0; side < 6; ++side) {
    const int axis = side / 2;
    const float sign = side % 2 == 0 ? 1.0f : -1.0f;
    const glm::vec4 plane = rows[3] + rows[axis] * sign;
    planes[std::size_t(side)] = plane / glm::length(glm::vec3(plane));
  }
}

bool CameraView::Sees(const glm::vec3& centre, float radius) const {
  return std::ranges::all_of(planes, [&](const glm::vec4& plane) {
    return glm::dot(glm::vec3(plane), centre) + plane.w >= -radius;
  });
}

float CameraView::GetPixels(const glm::vec3& place, float length) const {
  const float distance = orthographic ? 1 : glm::dot(place - position, forward);
  return length * pixelsPerUnit / std::max(distance, 0.001f);
}

}  // namespace engine
