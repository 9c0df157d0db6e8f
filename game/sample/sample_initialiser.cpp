#include "game/sample/sample_initialiser.h"

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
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
  StartRoutine(SwitchTo("Restart"));
}

engine::Routine SampleInitialiser::SwitchTo(std::string sceneName) {
  const auto scene = std::dynamic_pointer_cast<Brumbold::SceneManager::Scene>(
      GetSceneManager()->LoadScene(sceneName));
  // The next scene ends this routine with its object. When there is none, the engine has reported
  // why, and nothing would ever happen again.
  co_await engine::Until(
      [&scene] { return scene->GetState() == Brumbold::SceneManager::Scene::State::Failed; });
  engine::GetService<engine::ApplicationFacts>().quitRequested = true;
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

void SampleInitialiser::OnAssetLoadingComplete(const SceneReference& scene) {
  if (scene == nullptr) {
    throw engine::InvalidOperationError("The assets of the scene \"" + GetScene()->GetName() +
                                        "\" could not be loaded.");
  }
  SceneInitialiser::OnAssetLoadingComplete(scene);
}

void SampleInitialiser::OnLoadingComplete() {
  if (!nextScene_.empty()) {
    StartRoutine(SwitchTo(nextScene_));
  }
}

void SampleInitialiser::OnInitialisationException(const std::exception_ptr&, const std::string&) {
  engine::GetService<engine::ApplicationFacts>().quitRequested = true;
}

}  // namespace Game::Sample
