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
    // Up to minCamSize_, the marker keeps its normal scale of 1. It reaches maxScale_ at
    // maxCamSize_.
    const float sizeAboveMin = std::max(camera_->orthographicSize - minCamSize_, 0.0f);
    const float growthPerUnit = (maxScale_ - 1) / (maxCamSize_ - minCamSize_);
    GetTransform()->SetLocalScale(glm::vec3(1 + growthPerUnit * sizeAboveMin));
  }
}

}  // namespace Game
