#pragma once

#include "framework/startup/scene_initialiser.h"

namespace Brumbold {
class TemplateSaveGameManager;
}

namespace Template {

// The initialiser of the scene that is loaded while the game restarts. It keeps a few managers,
// such as those for the saved game and the loaded adverts. All others are destroyed.
class RestartInitialiser final : public Brumbold::Hierarchy::SceneInitialiser {
 public:
  static void Describe(engine::TypeBuilder<RestartInitialiser>& type);

  engine::Ref<Brumbold::SaveGameManager> GetSaveGameManager() const override;

  void OnInitialise() override;
  void OnLoadingComplete() override;

 private:
  engine::Ref<Brumbold::TemplateSaveGameManager> templateSaveGameManager_;
};

}  // namespace Template
