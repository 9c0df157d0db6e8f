#pragma once

#include "engine/ui/graphic.h"
#include "engine/world/particle_system.h"

namespace engine {

// Draws a particle system as a part of a canvas, so that other graphics can be in front of the
// particles. Without a sprite, the particles are squares. Cameras draw the system too, unless they
// hide its layer.
class ParticleGraphic final : public Graphic {
 public:
  static void Describe(TypeBuilder<ParticleGraphic>& type);

  // The drawn system. If the data file names none, it is the one on the same object.
  const Ref<ParticleSystem>& GetParticleSystem() const { return particleSystem_; }

  Ref<Texture> GetMainTexture() const override;

  void OnCreated() override;
  void OnLateFrame() override;

 protected:
  void PopulateMesh(UiMesh& mesh) override;

 private:
  Ref<ParticleSystem> particleSystem_;
  bool hasParticles_ = false;
};

}  // namespace engine
