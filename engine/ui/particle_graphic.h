#pragma once

#include "engine/ui/graphic.h"
#include "engine/world/particle_system.h"

namespace engine {

// Draws the particles of a system on a canvas, in the canvas's drawing order. Without a sprite,
// they are squares. Cameras also draw the system unless they hide its layer.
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
