/*
 * Starts the sample scene. It acquires the two managers when the scene initialises and, once
 * loading is complete, starts two routines that run side by side. One shows the loading screen,
 * sets up a local picture server and opens the menu; the other taps through the screen.
 */
#include "game/sample/screen_initialiser.h"

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/files/cache_manager.h"
#include "game/sample/sample_menu.h"
#include "game/sample/screen_tour.h"

namespace Game::Sample {

using Brumbold::Ui::LoadingScreenManager;

void ScreenInitialiser::Describe(engine::TypeBuilder<ScreenInitialiser>& type) {
  type.Base<SceneInitialiser>();
}
ENGINE_REGISTER_TYPE(ScreenInitialiser);

void ScreenInitialiser::OnInitialise() {
  SceneInitialiser::OnInitialise();
  uiManager_ = AcquireManager<SampleUiManager>();
  loadingScreens_ = AcquireManager<SampleLoadingScreenManager>();
}

void ScreenInitialiser::OnLoadingComplete() {
  StartRoutine(OpenMenu());
  StartRoutine(RunScreenTour());
}

engine::Routine ScreenInitialiser::OpenMenu() {
  loadingScreens_->Initialise(LoadingScreenManager::WhenLoaded::Display);
  // A real game has more to load.
  co_await engine::Seconds(1);

  const std::filesystem::path photo =
      engine::GetService<engine::ApplicationFacts>().authoredDataFolder /
      "resources/art/sample/ballpark.png";
  // The lambda holds its own copy of the path, because requests can arrive after this routine has
  // ended. For the same reason, the server is a member.
  photoServer_ = std::make_unique<engine::LoopbackServer>([photo](const std::string&) {
    return engine::LoopbackServer::Respond("200 OK", engine::ReadFileText(photo));
  });
  uiManager_->Load<SampleMenu>("ScreenMenu", [this](const std::shared_ptr<SampleMenu>& menu) {
    menu->Start(photoServer_->GetAddress() + "/ballpark.png");
    // Hiding waits for the callback, so the loading screen stays until the menu is there.
    loadingScreens_->Hide();
  });
}

}  // namespace Game::Sample
