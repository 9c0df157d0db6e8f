/*
 * Plays the particle systems of its object and the children, which OnStart collects once, so
 * systems added later are left out.
 */
#include "framework/utilities/upgrade_particle_helper.h"

#include "engine/type_builder.h"

namespace Brumbold {

ENGINE_REGISTER_TYPE(UpgradeParticleHelper);

void UpgradeParticleHelper::Describe(engine::TypeBuilder<UpgradeParticleHelper>& type) {
  type.Base<engine::Component>();
}

void UpgradeParticleHelper::OnStart() {
  particleSystems_ = GetSceneObject()->GetComponentsInChildren<engine::ParticleSystem>();
}

void UpgradeParticleHelper::Play() {
  for (const engine::Ref<engine::ParticleSystem>& particleSystem : particleSystems_) {
    // Skip null entries, so the rest still play.
    if (particleSystem) {
      particleSystem->Play();
    }
  }
}

}  // namespace Brumbold
