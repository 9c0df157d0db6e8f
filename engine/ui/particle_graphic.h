#pragma once

#include "engine/ui/graphic.h"
#include "engine/world/particle_system.h"

namespace engine {

// Draws a particle system as a part of a canvas, so that other graphics can be in front of the
// particles. Without a sprite, the particles are squares.
//
// To keep cameras from drawing the same particles in the world, put the particle system on a layer
// that their culling masks exclude.
class ParticleGraphic final : public Graphic {
 public:
  static void Describe(TypeBuilder<ParticleGraphic>& type);

  // The particle system to draw. If none is set in the scene or prefab, it is the one on the same
  // object.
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
