#include "game/stadium/boosts/ui_timer_border.h"

#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace Game {

void UiTimerBorder::Describe(engine::TypeBuilder<UiTimerBorder>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(UiTimerBorder, image_, max_, min_);
}
ENGINE_REGISTER_TYPE(UiTimerBorder);

void UiTimerBorder::OnFrame() {
  if (!started_) {
    return;
  }
  if (elapsedSeconds_ < time_) {
    elapsedSeconds_ += engine::GetService<engine::FrameTime>().deltaTime;
    image_->SetFillAmount(engine::LerpUnclamped(max_, min_, elapsedSeconds_ / time_));
  } else {
    // Begin again with a full border, because the offer's popup can stay open for longer than the
    // offer lasts.
    elapsedSeconds_ = 0;
  }
}

}  // namespace Game
