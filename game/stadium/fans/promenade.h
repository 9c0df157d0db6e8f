#pragma once

#include <vector>

#include "game/stadium/fans/character_spawner.h"

namespace Game {

// Beside a spawner: each fan that it brings walks one of the paths before he leaves, and now and
// then one of them stops to look around. Some are under way when the stadium opens.
class Promenade final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Promenade>& type);

  void OnStart() override;

 private:
  engine::Routine Open();
  engine::Routine StopNowAndThen();
  engine::Routine LookAround(engine::Ref<Character> fan);

  std::vector<engine::Ref<engine::SplinePath>> paths_;
  int fansAtOpening_ = 0;
  // Between one who stops and the next.
  float secondsBetweenStops_ = 0.7f;

  std::vector<engine::Ref<Character>> fans_;
  engine::Subscription arrivals_;
};

}  // namespace Game
