/*
 * Turns an object a little further each frame, in proportion to the time that has passed.
 */
#include "framework/ui/widgets/ui_spinner.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiSpinner::Describe(engine::TypeBuilder<UiSpinner>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(UiSpinner, speed_);
}
ENGINE_REGISTER_TYPE(UiSpinner);

void UiSpinner::OnFrame() {
  const float angle = speed_ * engine::GetService<engine::FrameTime>().deltaTime;
  const engine::Ref<engine::Transform> transform = GetTransform();
  // Multiplying on the right turns it around its own z axis. Normalising keeps rounding errors
  // from growing over many frames.
  transform->SetLocalRotation(glm::normalize(
      transform->GetLocalRotation() * glm::angleAxis(glm::radians(angle), glm::vec3(0, 0, 1))));
}

}  // namespace Brumbold::Ui
