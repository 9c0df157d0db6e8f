#pragma once

#include <string>

#include "framework/kernel/scene_initialiser.h"
#include "framework/persistence/save/template_save_game_manager.h"
#include "framework/persistence/save/template_services.h"

namespace Game::Sample {

// Starts the scenes of the sample, which shows the framework at work until there is a game.
class SampleInitialiser final : public Brumbold::Hierarchy::SceneInitialiser,
                                public Brumbold::ITemplateServices {
 public:
  static void Describe(engine::TypeBuilder<SampleInitialiser>& type);

  engine::Ref<Brumbold::SaveGameManager> GetSaveGameManager() const override {
    return saveGameManager_;
  }

  bool IsFirstSession() const override { return firstSession_; }
  void Restart() override;

  void OnInitialise() override;
  void OnAssetLoadingComplete(const SceneReference& scene) override;
  void OnLoadingComplete() override;
  // A scene that cannot start ends the run.
  void OnInitialisationException(const std::exception_ptr& exception,
                                 const std::string& marker) override;

 private:
  engine::Routine SwitchTo(std::string sceneName);

  // Loaded as soon as this scene is ready; empty in a scene that stays.
  std::string nextScene_;
  bool firstSession_ = false;
  engine::Ref<Brumbold::TemplateSaveGameManager> saveGameManager_;
};

}  // namespace Game::Sample
