#pragma once

#include "engine/scene/component.h"
#include "template/widgets/pool.h"

namespace Template {

// A particle effect that returns itself to the pool when its particles are done.
class PooledParticleSystem final : public engine::Component, public IPooledObject {
 public:
  static void Describe(engine::TypeBuilder<PooledParticleSystem>& type);

  void Disable();

  void Reuse(const engine::Ref<engine::SceneObject>& prefab) override;
  void Recycle() override;
  engine::Ref<engine::Transform> GetTransform() const override { return Component::GetTransform(); }

  void OnCreated() override;

 private:
  // The seconds until the effect returns to the pool: at least the duration of its longest particle
  // system.
  float totalDuration_ = 0;
};

}  // namespace Template
