#include "template/widgets/earn_effect.h"

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/world/camera.h"

namespace Template {

namespace {

// In front of everything else that the camera sees.
constexpr float effectDepth = 20;
constexpr float effectScale = 0.05f;

}  // namespace

ENGINE_REGISTER_TYPE(EarnEffect);

void EarnEffect::MoveToTarget(const engine::Camera& camera,
                              const engine::Ref<IEarnEffectTarget>& gameManager,
                              const glm::vec2& screenPosition, const glm::vec3& targetLocalPosition,
                              float seconds, float startDelay) {
  const glm::vec3 world = camera.ScreenToWorld(glm::vec3(screenPosition, 0));
  const engine::Transform& view = *camera.GetTransform();
  const glm::vec3 seen =
      glm::inverse(view.GetRotation()) * (world - view.GetPosition()) / camera.orthographicSize;
  const glm::vec3 start(seen.x, seen.y, effectDepth);

  engine::Transform& transform = *GetTransform();
  transform.SetLocalPosition(start);
  transform.SetLocalRotation(glm::quat(1, 0, 0, 0));
  transform.SetLocalScale(glm::vec3(effectScale));
  velocity_ = seconds > 0 ? (targetLocalPosition - start) / seconds : glm::vec3(0);
  endPosition_ = targetLocalPosition;
  delay_ = startDelay;
  duration_ = seconds;
  time_ = 0;
  gameManager_ = gameManager;
  SetEnabled(true);
}

void EarnEffect::OnFrame() {
  const float frameSeconds = engine::GetService<engine::FrameTime>().deltaTime;
  if (time_ >= delay_) {
    engine::Transform& transform = *GetTransform();
    transform.SetLocalPosition(transform.GetLocalPosition() + velocity_ * frameSeconds);
  }
  if (time_ > duration_ + delay_) {
    GetTransform()->SetLocalPosition(endPosition_);
    SetEnabled(false);
    if (gameManager_) {
      gameManager_->EarnEffectComplete(engine::Ref<EarnEffect>(this));
    }
  }
  time_ += frameSeconds;
}

void EarnEffect::Recycle() {
  GetSceneObject()->SetActive(false);
  SetEnabled(false);
}

}  // namespace Template
