#pragma once

#include <vector>

#include "engine/scene/component.h"
#include "engine/world/particle_system.h"

namespace Brumbold {

// Plays the particle systems on its object and on active objects below it. Ignores those that are
// added after the start.
class UpgradeParticleHelper final : public engine::Component {
 public:
  ENGINE_BASES(UpgradeParticleHelper, engine::Component);

  void Play();

  void OnStart() override;

 private:
  std::vector<engine::Ref<engine::ParticleSystem>> particleSystems_;
};

}  // namespace Brumbold
