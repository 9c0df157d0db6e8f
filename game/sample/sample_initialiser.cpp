/*
 * Supplies the template with its game manager: the override acquires a SampleGameManager and
 * returns it under the base type, so the caller needn't know the sample's class.
 */
#include "game/sample/sample_initialiser.h"

#include "engine/type/type_builder.h"
#include "game/sample/sample_game_manager.h"

namespace Game::Sample {

void SampleInitialiser::Describe(engine::TypeBuilder<SampleInitialiser>& type) {
  type.Base<IdleTemplateInitialiser>();
}
ENGINE_REGISTER_TYPE(SampleInitialiser);

engine::Ref<Template::BaseTemplateGameManager> SampleInitialiser::AcquireGameManager() {
  return AcquireManager<SampleGameManager>();
}

}  // namespace Game::Sample
