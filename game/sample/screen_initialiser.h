#pragma once

#include <memory>

#include "engine/platform/loopback_server.h"
#include "framework/startup/scene_initialiser.h"
#include "game/sample/sample_ui_manager.h"

namespace Game::Sample {

// Shows the user interface at work. Fingers go through it by themselves until the player touches
// the screen; see screen_tour.cpp for when they do what.
class ScreenInitialiser final : public Brumbold::Hierarchy::SceneInitialiser {
 public:
  static void Describe(engine::TypeBuilder<ScreenInitialiser>& type);

  // This scene keeps nothing.
  engine::Ref<Brumbold::SaveGameManager> GetSaveGameManager() const override { return {}; }

  void OnInitialise() override;
  void OnLoadingComplete() override;

 private:
  engine::Routine OpenMenu();

  engine::Ref<SampleUiManager> uiManager_;
  engine::Ref<SampleLoadingScreenManager> loadingScreens_;
  std::unique_ptr<engine::LoopbackServer> photoServer_;
};

}  // namespace Game::Sample
