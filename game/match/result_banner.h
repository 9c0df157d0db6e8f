#pragma once

#include <string>

#include "engine/scene/component.h"
#include "game/idle/scene_controllers.h"

namespace engine {
class MeshText;
}

namespace Game {

class IdleGame;

// Shows for a moment how a match has ended. The animator beside it has the triggers "Win", "Draw"
// and "Lose".
class ResultBanner final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<ResultBanner>& type);

  void Show(MatchOutcome outcome, const IdleGame& game) const;

 private:
  engine::Ref<engine::MeshText> text_;
};

}  // namespace Game
