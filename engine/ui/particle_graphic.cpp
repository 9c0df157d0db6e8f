/*
 * Draws the particles of a particle system as quads in a canvas mesh. OnLateFrame requests a new
 * mesh while there are particles, and PopulateMesh then reads their current positions, sizes and
 * colours.
 */
#include "engine/ui/particle_graphic.h"

#include "engine/type/type_builder.h"

namespace engine {

void ParticleGraphic::Describe(TypeBuilder<ParticleGraphic>& type) {
  type.Base<Graphic>();
  ENGINE_MEMBERS(ParticleGraphic, particleSystem_);
}
ENGINE_REGISTER_TYPE(ParticleGraphic);

Ref<Texture> ParticleGraphic::GetMainTexture() const {
  return particleSystem_ && particleSystem_->sprite ? particleSystem_->sprite->GetTexture()
                                                    : Graphic::GetMainTexture();
}

void ParticleGraphic::OnCreated() {
  Graphic::OnCreated();
  // A system that was already assigned takes precedence over the one on this object.
  if (!particleSystem_) {
    particleSystem_ = GetComponent<ParticleSystem>();
  }
}

void ParticleGraphic::OnLateFrame() {
  // After the last particle has disappeared, update the mesh once more to clear it.
  const bool hadParticles = hasParticles_;
  hasParticles_ = particleSystem_ && !particleSystem_->GetParticles().empty();
  if (hasParticles_ || hadParticles) {
    SetVerticesDirty();
  }
}

void ParticleGraphic::PopulateMesh(UiMesh& mesh) {
  if (!particleSystem_) {
    return;
  }
  const Ref<Sprite>& sprite = particleSystem_->sprite;
  // Without a sprite, the quad covers the whole of the fallback texture.
  const glm::vec4 uv = sprite ? sprite->GetOuterUv() : glm::vec4(0, 0, 1, 1);
  const Transform& transform = *GetTransform();
  for (const Particle& particle : particleSystem_->GetParticles()) {
    // Only the position is converted to local space. The size is taken as local units, so a size
    // of 8 reaches 4 units to each side of the centre.
    const glm::vec2 centre(transform.ToLocal(particle.position));
    const glm::vec2 half(particleSystem_->GetCurrentSize(particle) / 2);
    mesh.AddQuad(centre - half, centre + half, ToBytes(particleSystem_->GetCurrentColour(particle)),
                 {uv.x, uv.y}, {uv.z, uv.w});
  }
}

}  // namespace engine
