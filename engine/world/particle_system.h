#pragma once

#include "engine/scene/component.h"

namespace engine {

class ParticleSystem final : public Component {
 public:
  static void Describe(TypeBuilder<ParticleSystem>& type);

  // Begins to emit particles, from the start if it has done so before.
  void Play();
  bool IsPlaying() const;

  // Seconds of game time.
  float duration = 5;
  bool loops = true;

 private:
  bool started_ = false;
  double startTime_ = 0;
};

}  // namespace engine
