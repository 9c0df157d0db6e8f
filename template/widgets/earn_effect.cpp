#include "template/widgets/earn_effect.h"

#include <cmath>
#include <numbers>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/tweens/property_tweens.h"
#include "engine/type/type_builder.h"
#include "engine/world/camera.h"

namespace Template {

namespace {

// The distance from the camera to the flying currency icon.
constexpr float effectDepth = 20;
constexpr float effectScale = 0.05f;
// Radians per second.
constexpr float turningSpeed = 5;

}  // namespace

void EarnEffect::Describe(engine::TypeBuilder<EarnEffect>& type) {
  type.Bases<engine::Component, IPooledObject>();
  ENGINE_MEMBERS(EarnEffect, turning_);
}
ENGINE_REGISTER_TYPE(EarnEffect);

void EarnEffect::OnCreated() {
  // A separate generator, so that visual effects don't change the game's random results.
  static engine::Random phaseGenerator(1);
  phase_ = phaseGenerator.Range(0.0f, 30.0f);
}

void EarnEffect::OnFrame() {
  if (turning_) {
    // Use the time since the last full turn, because the total time becomes too large for a precise
    // float after some days.
    constexpr double secondsPerTurn = 2 * std::numbers::pi / turningSpeed;
    const double time = engine::GetService<engine::FrameTime>().preciseTime;
    const float angle = phase_ + turningSpeed * static_cast<float>(std::fmod(time, secondsPerTurn));
    turning_->SetLocalRotation(glm::angleAxis(angle, glm::vec3(0, 1, 0)));
  }
}

void EarnEffect::MoveToTarget(const engine::Camera& camera,
                              const engine::Ref<IEarnEffectTarget>& gameManager,
                              const glm::vec2& screenPosition, const glm::vec3& targetLocalPosition,
                              float seconds, float startDelay) {
  const glm::vec3 world = camera.ScreenToWorld(glm::vec3(screenPosition, 0));
  const engine::Transform& view = *camera.GetTransform();
  // Divide by the camera's size, because the icon is in front of a camera of its own, whose size
  // is 1.
  const glm::vec3 positionInView =
      glm::inverse(view.GetRotation()) * (world - view.GetPosition()) / camera.orthographicSize;
  const glm::vec3 start(positionInView.x, positionInView.y, effectDepth);

  engine::Transform& transform = *GetTransform();
  transform.SetLocalPosition(start);
  transform.SetLocalRotation(glm::quat(1, 0, 0, 0));
  transform.SetLocalScale(glm::vec3(effectScale));
  engine::StopTweens(GetTransform());
  engine::MoveToLocalPosition(GetTransform(), targetLocalPosition, seconds)
      .Linearly()
      .WithDelay(startDelay)
      .Then([effect = engine::Ref<EarnEffect>(this), gameManager] {
        if (gameManager && effect) {
          gameManager->EarnEffectComplete(effect);
        }
      });
}

void EarnEffect::Recycle() {
  GetSceneObject()->SetActive(false);
  engine::StopTweens(GetTransform());
}

}  // namespace Template
