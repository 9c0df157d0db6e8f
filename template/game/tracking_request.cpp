#include "template/game/tracking_request.h"

#include <algorithm>
#include <memory>

#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/ui/canvas_group.h"
#include "template/adverts/advert_manager.h"

namespace Template {

void TrackingRequest::Describe(engine::TypeBuilder<TrackingRequest>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(TrackingRequest, canvasGroup_, fadeDuration_);
}
ENGINE_REGISTER_TYPE(TrackingRequest);

void TrackingRequest::Activate(std::function<void()> onComplete) {
  StartRoutine(Run(std::move(onComplete)));
}

engine::Routine TrackingRequest::Run(std::function<void()> onComplete) {
  co_await RunFade(Fade::In);
  // Shared with the callback, because the player may answer after this routine has been stopped.
  const auto answered = std::make_shared<bool>(false);
  if (manager_->RequestTracking([answered] { *answered = true; })) {
    co_await engine::Until([&answered] { return *answered; });
  }
  co_await RunFade(Fade::Out);
  onComplete();
  engine::Destroy(GetSceneObject());
}

engine::Routine TrackingRequest::RunFade(Fade fade) {
  float timer = 0;
  while (timer < fadeDuration_) {
    const float seconds = engine::GetService<engine::FrameTime>().unscaledDeltaTime;
    // Ignore the long frames during start-up, because the fade would jump. Normal frames are much
    // shorter than the fade.
    if (seconds < fadeDuration_) {
      timer = std::min(timer + seconds, fadeDuration_);
    }
    if (canvasGroup_) {
      const float part = timer / fadeDuration_;
      canvasGroup_->SetAlpha(fade == Fade::In ? part : 1 - part);
    }
    co_await engine::NextFrame();
  }
}

}  // namespace Template
