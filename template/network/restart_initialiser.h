#pragma once

#include "framework/startup/scene_initialiser.h"

namespace Brumbold {
class TemplateSaveGameManager;
}

namespace Template {

// Starts the scene between two games. What it does not acquire ends with the first one: only the
// kernel, the stored game and the loaded adverts live on.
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
