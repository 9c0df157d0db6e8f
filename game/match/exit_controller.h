#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace Game {

class Player;

// The exit of the field. Team members who leave the field queue up here.
class ExitController final : public engine::Component {
 public:
  ENGINE_BASES(ExitController, engine::Component);

  void Add(const engine::Ref<Player>& player);
  bool GoingToExit(const engine::Ref<Player>& player) const;

  // Tells the team when a member has reached the exit. Handles at most one member per frame.
  void OnFrame() override;

 private:
  void FormQueue();
  // Whether another team member is close to this one, and closer to the exit.
  bool IsSomebodyInFrontOf(const Player& player) const;

  std::vector<engine::Ref<Player>> players_;
};

}  // namespace Game
