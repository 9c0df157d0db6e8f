#pragma once

#include "engine/scene/component.h"

namespace engine {
class AudioSource;
class ParticleSystem;
}  // namespace engine

namespace Game {

class FieldManager;

// Lets the crowd and the home team celebrate a success of the team for a moment, such as an out or
// a run.
class Celebration final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Celebration>& type);

  void Setup(const engine::Ref<FieldManager>& field) { field_ = field; }
  // Starts the celebration. If there already is one, it lasts longer.
  void Begin();

 private:
  void End();
  // Shows where the team has succeeded.
  void PlayStars() const;
  void LetTeamCelebrate(bool celebrate) const;

  engine::Ref<engine::AudioSource> cheers_;
  engine::Ref<engine::ParticleSystem> stars_;

  engine::Ref<FieldManager> field_;
};

}  // namespace Game
