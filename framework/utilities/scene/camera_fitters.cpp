/*
 * Derives a camera's vertical extent from a fixed horizontal one. The base class looks up the
 * camera once, then passes it with the inverse aspect ratio to the subclass's Fit() on enabling
 * and on each frame.
 */
#include "framework/utilities/scene/camera_fitters.h"

#include <cmath>

#include "engine/maths/vectors.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

void CameraFitter::OnCreated() {
  targetCamera_ = GetComponent<engine::Camera>();
  if (!targetCamera_) {
    SetEnabled(false);
  }
}

void CameraFitter::Refresh() {
  // Refresh() is public, so it can also be called when no camera was found.
  if (targetCamera_) {
    Fit(*targetCamera_, 1 / targetCamera_->GetAspect());
  }
}

void HorizontalFov::Describe(engine::TypeBuilder<HorizontalFov>& type) {
  type.Base<CameraFitter>();
  ENGINE_MEMBERS(HorizontalFov, fieldOfView);
}
ENGINE_REGISTER_TYPE(HorizontalFov);

void HorizontalFov::Fit(engine::Camera& camera, float heightByWidth) {
  // Scales the tangent, because the angle itself is not proportional to the view's size. For 90
  // degrees and a ratio of 0.5, the result is about 53 degrees, not 45.
  const float halfWidth = std::tan(fieldOfView * 0.5f * engine::degreesToRadians);
  camera.fieldOfView = 2 * std::atan(halfWidth * heightByWidth) * engine::radiansToDegrees;
}

void HorizontalSize::Describe(engine::TypeBuilder<HorizontalSize>& type) {
  type.Base<CameraFitter>();
  ENGINE_MEMBERS(HorizontalSize, size);
}
ENGINE_REGISTER_TYPE(HorizontalSize);

void HorizontalSize::Fit(engine::Camera& camera, float heightByWidth) {
  camera.orthographicSize = size * heightByWidth;
}

}  // namespace Brumbold
