#pragma once

#include <string>

#include "engine/scene/component.h"
#include "game/idle/scene_controllers.h"

namespace engine {
class MeshText;
}

namespace Game {

class IdleGame;

// Shows the result of a match for a moment. Needs an Animator on the same object, with the triggers
// "Win", "Draw" and "Lose".
class ResultBanner final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<ResultBanner>& type);

  void Show(MatchOutcome outcome, const IdleGame& game) const;

 private:
  engine::Ref<engine::MeshText> text_;
};

}  // namespace Game
