#pragma once

#include <vector>

#include "game/stadium/fans/character_spawner.h"

namespace Game {

// Makes the fans of a CharacterSpawner walk along one of the paths before they leave. Must be on
// the spawner's object. Now and then, a random fan stops to look around. Some fans are already on
// their way when the stadium opens.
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
  // The number of seconds after which another random fan stops to look around.
  float secondsBetweenStops_ = 0.7f;

  std::vector<engine::Ref<Character>> fans_;
  engine::Subscription arrivals_;
};

}  // namespace Game
