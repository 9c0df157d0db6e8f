#include "engine/world/particle_system.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>

#include "engine/base/services.h"
#include "engine/maths/rotation.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

constexpr glm::vec3 normalGravity(0, -9.81f, 0);

}  // namespace

ENGINE_REGISTER_TYPE(ParticleSystem);

void ParticleSystem::Describe(TypeBuilder<ParticleSystem>& type) {
  type.Base<Renderer>();
  ENGINE_MEMBERS(ParticleSystem, duration, loops, playOnAwake, rate, burst, maximumCount, lifetime,
                 speed, spread, radius, gravity, startColour, startSize, endSizePart, fades,
                 sprite);
}

void ParticleSystem::Play() {
  emitting_ = true;
  startTime_ = GetService<FrameTime>().preciseTime;
  burstRound_ = -1;
  particlesToEmit_ = 0;
}

bool ParticleSystem::IsEmitting() const {
  // This is longer than a frame, so that even the shortest effect emits its burst.
  constexpr float minDuration = 0.05f;
  return emitting_ && (loops || GetService<FrameTime>().preciseTime - startTime_ <
                                    std::max(duration, minDuration));
}

Colour ParticleSystem::GetCurrentColour(const Particle& particle) const {
  Colour colour = particle.colour;
  if (fades) {
    colour.alpha *= 1 - particle.age / particle.life;
  }
  return colour;
}

float ParticleSystem::GetCurrentSize(const Particle& particle) const {
  return particle.size * (1 + (endSizePart - 1) * particle.age / particle.life);
}

void ParticleSystem::OnEnabled() {
  Renderer::OnEnabled();
  if (playOnAwake) {
    Play();
  }
}

void ParticleSystem::OnDisabled() {
  Renderer::OnDisabled();
  particles_.clear();
}

void ParticleSystem::OnFrame() {
  const FrameTime& time = GetService<FrameTime>();
  const float seconds = time.deltaTime;
  for (Particle& particle : particles_) {
    particle.age += seconds;
    particle.velocity += normalGravity * (gravity * seconds);
    particle.position += particle.velocity * seconds;
  }
  std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.life; });

  if (!IsEmitting()) {
    return;
  }
  // Each round starts with a burst. Only a looping system has more than one.
  const std::int64_t round =
      loops && duration > 0 ? static_cast<std::int64_t>((time.preciseTime - startTime_) / duration)
                            : 0;
  if (round != burstRound_) {
    burstRound_ = round;
    particlesToEmit_ += static_cast<float>(burst);
  }
  particlesToEmit_ += rate * seconds;
  for (; particlesToEmit_ >= 1; --particlesToEmit_) {
    if (particles_.size() >= static_cast<std::size_t>(std::max(maximumCount, 0))) {
      // Forget the particles for which there is no room. Otherwise, they would appear all at once
      // as soon as others are gone.
      particlesToEmit_ = 0;
      break;
    }
    Emit();
  }
}

void ParticleSystem::Emit() {
  const Transform& transform = *GetTransform();
  const float turn = GetRandom() * 360;
  // The square roots spread the particles evenly. Without them, most would be near the middle.
  const glm::quat tilt =
      AngleAxis(turn, upAxis) * AngleAxis(std::sqrt(GetRandom()) * spread, rightAxis);
  const glm::vec3 offset =
      AngleAxis(turn, upAxis) * forwardAxis * (radius * std::sqrt(GetRandom()));
  Particle& particle = particles_.emplace_back();
  particle.position = transform.ToWorld(offset);
  // Make every particle slightly different.
  particle.velocity =
      transform.GetRotation() * tilt * upAxis * (speed * (0.75f + 0.5f * GetRandom()));
  particle.life = std::max(lifetime * (0.75f + 0.25f * GetRandom()), 0.001f);
  particle.size = startSize * (0.75f + 0.5f * GetRandom());
  particle.colour = startColour;
}

float ParticleSystem::GetRandom() {
  // A linear congruential generator. Its lower bits are not random enough, so only use the
  // upper 24.
  seed_ = seed_ * 1664525u + 1013904223u;
  return static_cast<float>(seed_ >> 8) / static_cast<float>(1u << 24);
}

}  // namespace engine
