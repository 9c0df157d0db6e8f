#include "engine/display/camera_view.h"

#include <algorithm>
#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/maths/vectors.h"
#include "engine/scene/transform.h"

namespace engine {

CameraView::CameraView(const Camera& camera) : orthographic(camera.orthographic) {
  const Transform& place = *camera.GetTransform();
  position = place.GetPosition();
  forward = place.GetForward();
  right = place.GetRight();
  up = place.GetUp();
  const float aspect = camera.GetAspect();
  const float halfHeight = camera.orthographicSize;
  // A view that begins at its own eye has no depths to tell apart.
  const float near = orthographic ? camera.nearClipPlane : std::max(camera.nearClipPlane, 0.001f);
  const float far = std::max(camera.farClipPlane, near + 0.001f);
  const glm::mat4 projection =
      orthographic
          ? glm::orthoLH_NO(-halfHeight * aspect, halfHeight * aspect, -halfHeight, halfHeight,
                            near, far)
          : glm::perspectiveLH_NO(camera.fieldOfView * degreesToRadians, aspect, near, far);
  worldToClip = projection * glm::mat4_cast(glm::conjugate(place.GetRotation())) *
                glm::translate(glm::mat4(1), -position);
}

}  // namespace engine
