#pragma once

#include "template/game/base_template_initialiser.h"
#include "template/game/basic_template_game_manager.h"

namespace Template {

// The game manager of scenes that run without an economy.
class StandaloneGameManager final : public BasicTemplateGameManager {
 public:
  ENGINE_BASES(StandaloneGameManager, BasicTemplateGameManager);

  std::string GetGameManagerKey() const override { return "StandaloneGameManager"; }
  // These functions throw NotImplementedError, because a standalone game has no metrics client and
  // no sound setting.
  engine::Ref<BrumboldIoManager> GetIoManager() const override;
  bool IsSoundEnabled() const override;
  void SetSoundEnabled(bool enabled) override;
};

class StandaloneTemplateInitialiser final : public BaseTemplateInitialiser {
 public:
  static void Describe(engine::TypeBuilder<StandaloneTemplateInitialiser>& type);

  engine::Ref<BaseTemplateExperimentManager> GetBaseExperimentManager() const override;
  engine::Ref<BaseTemplateGameManager> GetBaseGameManager() const override { return gameManager_; }

  void OnInitialise() override;

 private:
  engine::Ref<BaseTemplateExperimentManager> experimentManager_;
  engine::Ref<StandaloneGameManager> gameManager_;
};

}  // namespace Template
