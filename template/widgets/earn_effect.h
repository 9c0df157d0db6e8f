#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include "engine/scene/component.h"
#include "template/widgets/pool.h"

namespace engine {
class Camera;
}

namespace Template {

class EarnEffect;

// Is told when an effect has arrived, and returns it to the pool.
class IEarnEffectTarget {
 public:
  virtual ~IEarnEffectTarget() = default;
  virtual void EarnEffectComplete(const engine::Ref<EarnEffect>& effect) = 0;
};

// The small sign of a currency that flies to its counter when money is earned. It moves in front of
// the camera whose child it is.
class EarnEffect final : public engine::Component, public IPooledObject {
 public:
  static void Describe(engine::TypeBuilder<EarnEffect>& type);

  // Starts where the camera sees the screen position. All times are seconds of game time.
  void MoveToTarget(const engine::Camera& camera, const engine::Ref<IEarnEffectTarget>& gameManager,
                    const glm::vec2& screenPosition, const glm::vec3& targetLocalPosition,
                    float seconds, float startDelay);

  void OnCreated() override;
  void OnFrame() override;

  void Reuse(const engine::Ref<engine::SceneObject>& /*prefab*/) override {}
  void Recycle() override;
  engine::Ref<engine::Transform> GetTransform() const override { return Component::GetTransform(); }

 private:
  // The part that turns about its upright axis; may be empty.
  engine::Ref<engine::Transform> turning_;
  // Keeps several of them from turning as one; radians.
  float phase_ = 0;
};

}  // namespace Template
