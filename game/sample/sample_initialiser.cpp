#include "game/sample/sample_initialiser.h"

#include "engine/base/services.h"
#include "engine/platform/preference_store.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/files/cache_manager.h"
#include "framework/persistence/save/preferences_helper.h"
#include "framework/utilities/touch/touch_manager.h"
#include "game/sample/sample_tour.h"

namespace Game::Sample {

namespace {
constexpr std::string_view launchedKey = "Sample_Launched";
}

void SampleInitialiser::Describe(engine::TypeBuilder<SampleInitialiser>& type) {
  type.Base<SceneInitialiser>().Base<Brumbold::ITemplateServices>();
  type.Member("nextScene", &SampleInitialiser::nextScene_);
}
ENGINE_REGISTER_TYPE(SampleInitialiser);

void SampleInitialiser::Restart() {
  engine::GetService<engine::PreferenceStore>().Flush();
  GetSceneManager()->LoadScene("Restart");
}

void SampleInitialiser::OnInitialise() {
  firstSession_ = !Brumbold::PreferencesHelper::GetBoolean(launchedKey, false);
  Brumbold::PreferencesHelper::SetBoolean(launchedKey, true);
  SceneInitialiser::OnInitialise();
  saveGameManager_ = AcquireManager<Brumbold::TemplateSaveGameManager>();
  AcquireManager<Brumbold::Cache::CacheManager>();
  AcquireManager<Brumbold::TouchManager>();
  AcquireManager<SampleTour>();
}

void SampleInitialiser::OnLoadingComplete() {
  if (!nextScene_.empty()) {
    GetSceneManager()->LoadScene(nextScene_);
  }
}

}  // namespace Game::Sample
