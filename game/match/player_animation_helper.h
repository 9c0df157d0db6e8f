#pragma once

#include "engine/scene/component.h"

namespace Game {

class Player;

// Handles the events of a team member's animation clips. It belongs to the animated model, which is
// a child of the Player.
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
