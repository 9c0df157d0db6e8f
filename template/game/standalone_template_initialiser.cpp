/*
 * Supplies the base initialiser with a standalone experiment manager and game manager. The game
 * manager throws when asked for metrics or sound, so code that runs in such scenes must not use
 * either.
 */
#include "template/game/standalone_template_initialiser.h"

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "template/experiments/template_experiment_manager.h"

namespace Template {

engine::Ref<BrumboldIoManager> StandaloneGameManager::GetIoManager() const {
  throw engine::NotImplementedError("A standalone game has no metrics client.");
}
bool StandaloneGameManager::IsSoundEnabled() const {
  throw engine::NotImplementedError("A standalone game has no sound setting.");
}
void StandaloneGameManager::SetSoundEnabled(bool /*enabled*/) {
  throw engine::NotImplementedError("A standalone game has no sound setting.");
}

void StandaloneTemplateInitialiser::Describe(
    engine::TypeBuilder<StandaloneTemplateInitialiser>& type) {
  type.Base<BaseTemplateInitialiser>();
}
ENGINE_REGISTER_TYPE(StandaloneTemplateInitialiser);

engine::Ref<BaseTemplateExperimentManager> StandaloneTemplateInitialiser::GetBaseExperimentManager()
    const {
  return experimentManager_;
}

void StandaloneTemplateInitialiser::OnInitialise() {
  // Acquired before the base class initialises, so that GetBaseExperimentManager already returns
  // it during that call. GetBaseGameManager has nothing to return until the last line.
  experimentManager_ = AcquireManager<StandaloneExperimentManager>();
  BaseTemplateInitialiser::OnInitialise();
  gameManager_ = AcquireManager<StandaloneGameManager>();
}

}  // namespace Template
