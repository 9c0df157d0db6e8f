#pragma once

#include "template/game/idle_template_initialiser.h"

namespace Game {

// Adds this game's manager and main screen to the start-up code that it shares with other games.
class GameIdleTemplateInitialiser final : public Template::IdleTemplateInitialiser {
 public:
  static void Describe(engine::TypeBuilder<GameIdleTemplateInitialiser>& type);

 protected:
  void Configure() override;
  engine::Ref<Template::BaseTemplateGameManager> AcquireGameManager() override;
};

}  // namespace Game
