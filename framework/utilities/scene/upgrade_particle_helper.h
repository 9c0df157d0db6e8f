#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "engine/world/particle_system.h"

namespace Brumbold {

// Plays all particle systems on its object and on active objects below it. Ignores particle systems
// that are added after OnStart.
class UpgradeParticleHelper final : public engine::Component {
 public:
  ENGINE_BASES(UpgradeParticleHelper, engine::Component);

  void Play();

  void OnStart() override;

 private:
  std::vector<engine::Ref<engine::ParticleSystem>> particleSystems_;
};

}  // namespace Brumbold
