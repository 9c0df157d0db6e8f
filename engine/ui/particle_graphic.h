#pragma once

#include "engine/ui/graphic.h"
#include "engine/world/particle_system.h"

namespace engine {

// Draws the particles of a system on its canvas, in the canvas' order of drawing. Without a sprite
// they are squares. Cameras draw the system too, unless its layer is hidden from them.
class ParticleGraphic final : public Graphic {
 public:
  static void Describe(TypeBuilder<ParticleGraphic>& type);

  // That of the object itself unless another one was named.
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
