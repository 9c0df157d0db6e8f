/*
 * Turns elapsed time into a frame number, and that number into the texture rectangle of one grid
 * cell. OnFrame stores the frame and marks the vertices dirty only when it changes. GetUv reads
 * the stored frame when the mesh is rebuilt.
 */
#include "framework/ui/widgets/brumbold_image_sheet.h"

#include <algorithm>
#include <glm/common.hpp>

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void BrumboldImageSheet::Describe(engine::TypeBuilder<BrumboldImageSheet>& type) {
  type.Base<BrumboldImage>();
  ENGINE_MEMBERS(BrumboldImageSheet, gridWidth_, gridHeight_, frameRate_, unscaledTime_);
}
ENGINE_REGISTER_TYPE(BrumboldImageSheet);

void BrumboldImageSheet::SetGrid(int width, int height) {
  gridWidth_ = width;
  gridHeight_ = height;
  SetVerticesDirty();
}

void BrumboldImageSheet::OnEnabled() {
  BrumboldImage::OnEnabled();
  // Only images of this type use GetUv, which selects the current frame.
  SetImageType(engine::ImageType::Simple);
}

bool BrumboldImageSheet::ShowsWholeSprite() const {
  // Also keeps zero out of the divisions in OnFrame and GetUv.
  return frameRate_ <= 0 || gridWidth_ <= 0 || gridHeight_ <= 0;
}

void BrumboldImageSheet::OnFrame() {
  if (ShowsWholeSprite()) {
    currentFrame_ = 0;
    return;
  }
  const engine::FrameTime& time = engine::GetService<engine::FrameTime>();
  const float elapsed = unscaledTime_ ? time.unscaledDeltaTime : time.deltaTime;
  const int frameCount = gridWidth_ * gridHeight_;
  const float duration = static_cast<float>(frameCount) / frameRate_;
  // A 4 by 2 grid at 10 frames per second lasts 0.8 seconds, so a timer that reaches 0.85 wraps to
  // 0.05, which is frame 0.
  timer_ = engine::Repeat(timer_ + elapsed, duration);
  // Rounding can make the product reach frameCount, one past the last cell.
  const int frame = std::min(static_cast<int>(timer_ * frameRate_), frameCount - 1);
  if (frame != currentFrame_) {
    currentFrame_ = frame;
    SetVerticesDirty();
  }
}

glm::vec4 BrumboldImageSheet::GetUv() const {
  if (ShowsWholeSprite()) {
    return BrumboldImage::GetUv();
  }
  const glm::vec4 whole = GetInnerUv();
  const glm::vec2 min(whole.x, whole.y);
  const glm::vec2 max(whole.z, whole.w);
  const glm::vec2 grid(gridWidth_, gridHeight_);
  // Rows are played from the top, but v starts at the bottom.
  const glm::vec2 cell(currentFrame_ % gridWidth_, gridHeight_ - 1 - currentFrame_ / gridWidth_);
  // In a 4 by 2 grid, frame 5 is cell (1, 0), which covers u from 0.25 to 0.5 and v from 0 to 0.5
  // of the inner area.
  return {glm::mix(min, max, cell / grid), glm::mix(min, max, (cell + glm::vec2(1)) / grid)};
}

}  // namespace Brumbold::Ui
