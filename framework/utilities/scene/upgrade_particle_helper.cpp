/*
 * Collects particle systems once in OnStart, so Play has nothing to start before then.
 */
#include "framework/utilities/scene/upgrade_particle_helper.h"

#include "engine/type/type_builder.h"

namespace Brumbold {

ENGINE_REGISTER_TYPE(UpgradeParticleHelper);

void UpgradeParticleHelper::OnStart() {
  particleSystems_ = GetSceneObject()->GetComponentsInChildren<engine::ParticleSystem>();
}

void UpgradeParticleHelper::Play() {
  for (const engine::Ref<engine::ParticleSystem>& particleSystem : particleSystems_) {
    // Calling Play through an empty reference would throw and leave the remaining systems
    // unplayed.
    if (particleSystem) {
      particleSystem->Play();
    }
  }
}

}  // namespace Brumbold
