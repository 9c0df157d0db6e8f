#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/pictures/sprite.h"
#include "engine/world/renderer.h"

namespace engine {

// One of them, in the world.
struct Particle {
  glm::vec3 position{0};
  glm::vec3 velocity{0};
  float age = 0;
  float life = 1;
  float size = 1;
  Colour colour = white;
};

// Small pictures that fly off from the object, roughly along its up axis, and fade. All times are
// seconds of game time.
class ParticleSystem final : public Renderer {
 public:
  static void Describe(TypeBuilder<ParticleSystem>& type);

  // Begins to emit particles, from the start if it has done so before.
  void Play();
  // Ends the emission; what flies already lives out its time.
  void Stop() { emitting_ = false; }
  // Until the last particle is gone.
  bool IsPlaying() const { return IsEmitting() || !particles_.empty(); }

  const std::vector<Particle>& GetParticles() const { return particles_; }
  // As it looks at its present age.
  Colour GetColourNow(const Particle& particle) const;
  float GetSizeNow(const Particle& particle) const;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;

  // Of the emission.
  float duration = 5;
  bool loops = true;
  bool playOnAwake = false;
  // Particles for each second, and all at once at the start of each round.
  float rate = 0;
  int burst = 0;
  int maximumCount = 1000;

  float lifetime = 1;
  float speed = 1;
  // How far the directions lie from the up axis, in degrees.
  float spread = 25;
  // How far from the object they start.
  float radius = 0;
  // How strongly particles fall; 1 is like a stone.
  float gravity = 0;
  Colour startColour = white;
  float startSize = 0.2f;
  // What is left of the size at the end.
  float endSizePart = 1;
  bool fades = true;
  // Round and soft without one.
  Ref<Sprite> sprite;

 private:
  bool IsEmitting() const;
  void Emit();
  // From 0 to 1, apart from the game's own random numbers.
  float Draw();

  bool emitting_ = false;
  double startTime_ = 0;
  // The round of a loop whose burst has been emitted.
  std::int64_t burstRound_ = -1;
  float owed_ = 0;
  std::uint32_t seed_ = 1;
  std::vector<Particle> particles_;
};

}  // namespace engine
