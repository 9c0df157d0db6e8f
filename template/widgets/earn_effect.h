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

// Is notified when a flying currency icon has arrived at its counter. Must return the icon to the
// pool.
class IEarnEffectTarget {
 public:
  virtual ~IEarnEffectTarget() = default;
  virtual void EarnEffectComplete(const engine::Ref<EarnEffect>& effect) = 0;
};

// A small currency icon that flies to its counter when the player earns money. It must be a child
// of the camera, and moves in front of it.
class EarnEffect final : public engine::Component, public IPooledObject {
 public:
  static void Describe(engine::TypeBuilder<EarnEffect>& type);

  // Flies from screenPosition to targetLocalPosition. `seconds` and `startDelay` are in game time.
  void MoveToTarget(const engine::Camera& camera, const engine::Ref<IEarnEffectTarget>& gameManager,
                    const glm::vec2& screenPosition, const glm::vec3& targetLocalPosition,
                    float seconds, float startDelay);

  void OnCreated() override;
  void OnFrame() override;

  void Reuse(const engine::Ref<engine::SceneObject>& /*prefab*/) override {}
  void Recycle() override;
  engine::Ref<engine::Transform> GetTransform() const override { return Component::GetTransform(); }

 private:
  // The part of the icon that rotates around its vertical axis. May be empty.
  engine::Ref<engine::Transform> turning_;
  // The start angle in radians. It is random, so that several effects don't rotate in sync.
  float phase_ = 0;
};

}  // namespace Template
