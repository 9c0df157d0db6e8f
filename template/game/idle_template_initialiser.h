#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "template/experiments/idle_experiments.h"
#include "template/game/base_template_initialiser.h"

namespace Template {

class IdleTemplateExperimentManager;

// The initialiser of an idle game. On the first launch, it permanently assigns the player to an
// experiment, which determines the game's tuning data.
class IdleTemplateInitialiser : public BaseTemplateInitialiser, public IIdleInitialiser {
 public:
  static void Describe(engine::TypeBuilder<IdleTemplateInitialiser>& type);

  using ExperimentReference = std::shared_ptr<Experiment>;

  static constexpr std::string_view experimentKey = "TemplateInitialiser_Experiment";
  static constexpr std::string_view forcedExperimentKey = "TemplateInitialiser_ForcedExperiment";
  static constexpr std::string_view debugExperimentKey = "TemplateInitialiser_DebugExperiment";

  engine::Ref<IdleTemplateInitialiserData> GetEmbeddedData() const override {
    return embeddedData_;
  }
  engine::Ref<BaseTemplateExperimentManager> GetBaseExperimentManager() const override;
  engine::Ref<BaseTemplateGameManager> GetBaseGameManager() const override { return gameManager_; }
  // This scene's copy of the tuning data. Empty if the game has none.
  const engine::Ref<Brumbold::DataManagement::MetaDataStorage>& GetMetaDataStorage() const {
    return metaDataStorage_;
  }

  // The player's experiment. Chooses one if the player has none yet.
  ExperimentReference GetCurrentExperiment();
  // The two control groups, then the experiments for this platform. If the remote configuration
  // disables an experiment later, it stays in the list until the game restarts.
  const std::vector<ExperimentReference>& GetExperimentList();
  const ExperimentReference& GetDefaultExperiment() { return GetExperimentList().front(); }
  // GetExperimentPercentage returns the percentage of new players who join the experiment.
  // GetTotalPercentage returns the sum for all experiments. If this sum is greater than 100, each
  // experiment gets proportionally fewer players.
  int GetExperimentPercentage(const ExperimentReference& experiment);
  int GetTotalPercentage();
  ExperimentReference SelectExperiment();
  // Returns the name of the experiment that is selected in the debug menu, or a default name.
  // GetCurrentExperiment ignores this selection.
  std::string GetDebugExperimentName();

  std::string GetVersionText() const override;

  void OnInitialise() override;
  void OnPause(bool paused) override;

 protected:
  virtual engine::Ref<BaseTemplateGameManager> AcquireGameManager() = 0;

 private:
  ExperimentReference FindExperimentOrDefault(std::string_view modeName);
  ExperimentReference FindForcedExperiment();

  engine::Ref<IdleTemplateInitialiserData> embeddedData_;
  engine::Ref<IdleTemplateExperimentManager> experimentManager_;
  engine::Ref<BaseTemplateGameManager> gameManager_;
  engine::Ref<Brumbold::DataManagement::MetaDataStorage> metaDataStorage_;
  std::vector<ExperimentReference> experimentList_;
  std::string experimentHash_;
  std::optional<std::string> previousSegment_;
};

}  // namespace Template
