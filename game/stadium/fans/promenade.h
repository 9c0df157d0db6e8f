#pragma once

#include <vector>

#include "game/stadium/fans/character_spawner.h"

namespace Game {

// Belongs on the object of a CharacterSpawner. Each fan from there walks along one of the paths
// before leaving. Now and then, one of them stops to look around. Some fans are already on their
// way when the stadium opens.
class Promenade final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Promenade>& type);

  void OnStart() override;

 private:
  engine::Routine Open();
  engine::Routine StopRandomFans();
  engine::Routine LookAround(engine::Ref<Character> fan);

  std::vector<engine::Ref<engine::SplinePath>> paths_;
  int fansAtOpening_ = 0;
  // For all fans together, not for each of them.
  float secondsBetweenStops_ = 0.7f;

  std::vector<engine::Ref<Character>> fans_;
  engine::Subscription arrivals_;
};

}  // namespace Game
