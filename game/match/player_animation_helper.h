#pragma once

#include "engine/scene/component.h"

namespace Game {

class Player;

// Answers the events of the figure's clips. It is on the animated model, below the player.
class PlayerAnimationHelper final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<PlayerAnimationHelper>& type);

  void Pitch();
  void TriggerBatter();
  void Throw();
  void EndThrow();
  void BallSwitchHands();

 private:
  Player& GetPlayer();

  engine::Ref<Player> player_;
};

}  // namespace Game
