/*
 * Finds the angle that spans `width` at the given distance, and moves the current field of view
 * towards it.
 */
#include "engine/camera_rig/follow_zoom.h"

#include <algorithm>

#include "engine/maths/damping.h"
#include "engine/maths/interpolation.h"
#include "engine/maths/vectors.h"
#include "engine/type/type_builder.h"

namespace engine {

void FollowZoom::Describe(TypeBuilder<FollowZoom>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(FollowZoom, width, damping, minimumFieldOfView, maximumFieldOfView);
}
ENGINE_REGISTER_TYPE(FollowZoom);

float FollowZoom::Follow(float fieldOfView, float distance, float seconds) const {
  // The field of view must stay below 180 degrees.
  constexpr float widest = 179;
  const float upper = std::min(maximumFieldOfView, widest);
  // std::clamp needs ordered bounds: a minimum of 70 with a maximum of 60 becomes 60.
  const float lower = std::min(minimumFieldOfView, upper);
  // Width 2 at distance 1 gives 2 * 45 = 90 degrees.
  const float angleToWidth = 2 * std::atan2(width / 2, distance) / degreesToRadians;
  const float wanted = std::clamp(angleToWidth, lower, upper);
  return LerpUnclamped(wanted, fieldOfView, GetRemainingFraction(damping, seconds));
}

}  // namespace engine
