#pragma once

#include "template/game/idle_template_initialiser.h"

namespace Game::Soak {

// Starts the game without its main screen, so that long runs are quick.
class SoakInitialiser final : public Template::IdleTemplateInitialiser {
 public:
  static void Describe(engine::TypeBuilder<SoakInitialiser>& type);

 protected:
  engine::Ref<Template::BaseTemplateGameManager> AcquireGameManager() override;
};

}  // namespace Game::Soak
