/*
 * Moves its object along a path, by speed times the frame's duration. OnFrame goes through
 * SetPosition, which first brings the distance into the path's range and then places and turns the
 * object.
 */
#include "engine/paths/dolly_cart.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(DollyCart);

void DollyCart::Describe(TypeBuilder<DollyCart>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(DollyCart, path, speed, position_);
}

void DollyCart::SetPosition(float position) {
  position_ = position;
  if (!path) {
    return;
  }
  const float length = path->GetLength();
  // Open paths hold the cart at their ends. Looped ones wrap, so 12 on a length of 10 becomes 2.
  if (!path->IsLooped()) {
    position_ = std::clamp(position, 0.0f, length);
  } else if (length > 0) {
    position_ = Repeat(position, length);
  }
  Transform& transform = *GetTransform();
  transform.SetPosition(path->GetPosition(position_, PathUnits::Distance));
  transform.SetRotation(path->GetOrientation(position_, PathUnits::Distance));
}

void DollyCart::OnFrame() {
  SetPosition(position_ + speed * GetService<FrameTime>().deltaTime);
}

}  // namespace engine
