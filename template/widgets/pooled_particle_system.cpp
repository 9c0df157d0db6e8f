#include "template/widgets/pooled_particle_system.h"

#include <algorithm>

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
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
    totalDuration_ = std::max(totalDuration_, particles->duration);
  }
}

void PooledParticleSystem::Reuse(const engine::Ref<engine::SceneObject>& /*prefab*/) {
  inUse_ = true;
  secondsLeft_ = totalDuration_;
}

void PooledParticleSystem::OnFrame() {
  if (inUse_) {
    secondsLeft_ -= engine::GetService<engine::FrameTime>().deltaTime;
    if (secondsLeft_ <= 0) {
      Disable();
    }
  }
}

void PooledParticleSystem::Disable() {
  inUse_ = false;
  Pool::Recycle(engine::Ref<IPooledObject>(this));
}

}  // namespace Template
