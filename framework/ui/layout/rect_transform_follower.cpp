#include "framework/ui/layout/rect_transform_follower.h"

#include <cmath>

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "framework/ui/layout/rect_transform_extensions.h"
#include "framework/utilities/maths/rect_extensions.h"

namespace Brumbold::Ui {

void RectTransformFollower::Describe(engine::TypeBuilder<RectTransformFollower>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(RectTransformFollower, canvas, rectTransform, followTransform, smoothing,
                 displacement);
}
ENGINE_REGISTER_TYPE(RectTransformFollower);

void RectTransformFollower::OnFrame() {
  // The part of the distance to the target that the element moves in this frame.
  const float part = 1 - std::pow(smoothing, engine::GetService<engine::FrameTime>().deltaTime);
  if (!rectTransform || part <= 0) {
    return;
  }
  const engine::Rectangle own = RectTransformExtensions::GetScreenRectangle(rectTransform, canvas);
  const engine::Rectangle target =
      followTransform ? RectTransformExtensions::GetScreenRectangle(followTransform, canvas)
                      : rectangle;
  if (own == target) {
    return;
  }
  const glm::vec2 difference = target.Centre() - own.Centre();
  // Bend the element's path: a movement along one axis also causes a drift along the other. So the
  // offset is the vector to the target with x and y swapped.
  const glm::vec2 drift = glm::vec2(difference.y, difference.x) * displacement * part;
  RectTransformExtensions::SetScreenRectangle(
      rectTransform, canvas, RectHelper::Lerp(RectExtensions::Offset(own, drift), target, part));
}

}  // namespace Brumbold::Ui
