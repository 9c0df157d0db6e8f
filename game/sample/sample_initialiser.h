#pragma once

#include "template/game/idle_template_initialiser.h"

namespace Game::Sample {

// Starts the sample, which shows the template at work until there is a game.
class SampleInitialiser final : public Template::IdleTemplateInitialiser {
 public:
  static void Describe(engine::TypeBuilder<SampleInitialiser>& type);

 protected:
  engine::Ref<Template::BaseTemplateGameManager> AcquireGameManager() override;
};

}  // namespace Game::Sample
