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
  const float wanted = 2 * std::atan2(width / 2, distance) / degreesToRadians;
  const float upper = std::min(maximumFieldOfView, widest);
  const float clamped = std::clamp(wanted, std::min(minimumFieldOfView, upper), upper);
  return LerpUnclamped(clamped, fieldOfView, GetRemainingFraction(damping, seconds));
}

}  // namespace engine
