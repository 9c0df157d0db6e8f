#include "engine/world/particle_system.h"

#include "engine/base/services.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"

namespace engine {

ENGINE_REGISTER_TYPE(ParticleSystem);

void ParticleSystem::Describe(TypeBuilder<ParticleSystem>& type) {
  type.Base<Component>();
  type.Member("duration", &ParticleSystem::duration);
  type.Member("loops", &ParticleSystem::loops);
}

void ParticleSystem::Play() {
  started_ = true;
  startTime_ = GetService<FrameTime>().preciseTime;
}

bool ParticleSystem::IsPlaying() const {
  return started_ && (loops || GetService<FrameTime>().preciseTime - startTime_ < duration);
}

}  // namespace engine
