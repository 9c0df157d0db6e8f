#include "game/stadium/camera/scale_with_camera.h"

#include <algorithm>

#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace Game {

void ScaleWithCamera::Describe(engine::TypeBuilder<ScaleWithCamera>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(ScaleWithCamera, maxScale_, minCamSize_, maxCamSize_);
}
ENGINE_REGISTER_TYPE(ScaleWithCamera);

void ScaleWithCamera::OnLateFrame() {
  if (camera_) {
    const float beyond = std::max(camera_->orthographicSize - minCamSize_, 0.0f);
    const float perSize = (maxScale_ - 1) / (maxCamSize_ - minCamSize_);
    GetTransform()->SetLocalScale(glm::vec3(1 + perSize * beyond));
  }
}

}  // namespace Game
