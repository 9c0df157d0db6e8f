/*
 * Acquires the advert and saved game managers when its scene initialises, and moves on to the
 * game's first scene as soon as loading completes.
 */
#include "template/network/restart_initialiser.h"

#include "engine/type/type_builder.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/save/template_save_game_manager.h"
#include "template/adverts/template_advert_manager.h"

namespace Template {

void RestartInitialiser::Describe(engine::TypeBuilder<RestartInitialiser>& type) {
  type.Base<SceneInitialiser>();
}
ENGINE_REGISTER_TYPE(RestartInitialiser);

engine::Ref<Brumbold::SaveGameManager> RestartInitialiser::GetSaveGameManager() const {
  return templateSaveGameManager_;
}

void RestartInitialiser::OnInitialise() {
  SceneInitialiser::OnInitialise();
  // No method here uses this manager, so the result isn't stored, unlike the one that
  // GetSaveGameManager returns.
  AcquireManager<TemplateAdvertManager>();
  templateSaveGameManager_ = AcquireManager<Brumbold::TemplateSaveGameManager>();
}

void RestartInitialiser::OnLoadingComplete() {
  SceneInitialiser::OnLoadingComplete();
  GetSceneManager()->LoadScene(GetSceneManager()->GetFirstSceneName());
}

}  // namespace Template
