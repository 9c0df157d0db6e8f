/*
 * Finds the longest particle duration on creation, and uses it as the delay before Disable each
 * time the pool hands the object out. Disable calls Pool::Recycle, which calls Recycle here and
 * then stores the object.
 */
#include "template/widgets/pooled_particle_system.h"

#include <algorithm>

#include "engine/scene/delayed_calls.h"
#include "engine/type/type_builder.h"
#include "engine/world/particle_system.h"

namespace Template {

void PooledParticleSystem::Describe(engine::TypeBuilder<PooledParticleSystem>& type) {
  type.Base<engine::Component>();
  type.Base<IPooledObject>();
  ENGINE_MEMBERS(PooledParticleSystem, totalDuration_);
}
ENGINE_REGISTER_TYPE(PooledParticleSystem);

void PooledParticleSystem::OnCreated() {
  for (const auto& particles : GetSceneObject()->GetComponentsInChildren<engine::ParticleSystem>(
           engine::Inactive::Include)) {
    // A larger value from the data wins: 5 stays 5 with systems of 2 and 3 seconds.
    totalDuration_ = std::max(totalDuration_, particles->duration);
  }
}

void PooledParticleSystem::Reuse(const engine::Ref<engine::SceneObject>& /*prefab*/) {
  engine::CallLater(this, &PooledParticleSystem::Disable, totalDuration_);
}

void PooledParticleSystem::Disable() {
  Pool::Recycle(engine::Ref<IPooledObject>(this));
}

void PooledParticleSystem::Recycle() {
  // If somebody returns the effect early, the pending call must not end its next use.
  engine::CancelCalls(this, &PooledParticleSystem::Disable);
  GetSceneObject()->SetActive(false);
}

}  // namespace Template
