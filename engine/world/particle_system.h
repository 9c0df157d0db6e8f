#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/maths/colour.h"
#include "engine/pictures/sprite.h"
#include "engine/world/renderer.h"

namespace engine {

// A particle, in world coordinates.
struct Particle {
  glm::vec3 position{0};
  glm::vec3 velocity{0};
  float age = 0;
  float life = 1;
  float size = 1;
  Colour colour = white;
};

// Emits small sprites that fly off, roughly along the up axis of its scene object, and fade. All
// times are in seconds of game time.
class ParticleSystem final : public Renderer {
 public:
  static void Describe(TypeBuilder<ParticleSystem>& type);

  // Starts to emit particles. Starts again from the beginning if it was already playing.
  void Play();
  // Stops emitting new particles. The existing ones stay until their life is over.
  void Stop() { emitting_ = false; }
  // True until the last particle is gone.
  bool IsPlaying() const { return IsEmitting() || !particles_.empty(); }

  const std::vector<Particle>& GetParticles() const { return particles_; }
  // How the particle looks at its present age.
  Colour GetCurrentColour(const Particle& particle) const;
  float GetCurrentSize(const Particle& particle) const;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;

  // How long the system emits particles, or the length of one round if it loops.
  float duration = 5;
  bool loops = true;
  bool playOnAwake = false;
  // `rate` is the number of particles per second. In addition, `burst` particles appear at once
  // when the system starts to play, and again whenever it loops.
  float rate = 0;
  int burst = 0;
  int maximumCount = 1000;

  float lifetime = 1;
  float speed = 1;
  // The largest angle between a particle's direction and the up axis, in degrees.
  float spread = 25;
  // The largest distance from the object at which particles start.
  float radius = 0;
  // How strongly particles fall: 1 is normal gravity.
  float gravity = 0;
  Colour startColour = white;
  float startSize = 0.2f;
  // The size at the end of a particle's life, as a fraction of its first size.
  float endSizePart = 1;
  bool fades = true;
  // Without a sprite, particles are round and soft.
  Ref<Sprite> sprite;

 private:
  bool IsEmitting() const;
  void Emit();
  // Returns a random number from 0 to 1. Uses a generator of its own, so that particles don't
  // affect the game's random numbers.
  float GetRandom();

  bool emitting_ = false;
  double startTime_ = 0;
  // The last round whose burst has been emitted. A looping system begins a new round every
  // `duration` seconds.
  std::int64_t burstRound_ = -1;
  float particlesToEmit_ = 0;
  std::uint32_t seed_ = 1;
  std::vector<Particle> particles_;
};

}  // namespace engine
