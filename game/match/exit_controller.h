#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace Game {

class Player;

// Where players leave the field.
class ExitController final : public engine::Component {
 public:
  ENGINE_BASES(ExitController, engine::Component);

  void Add(const engine::Ref<Player>& player);
  bool GoingToExit(const engine::Ref<Player>& player) const;

  // Hands over one arrival a frame to his side.
  void OnFrame() override;

 private:
  void FormQueue();

  std::vector<engine::Ref<Player>> players_;
};

}  // namespace Game
