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

// The initialiser of an idle game. Each player belongs to one experiment, chosen at the first start
// and kept, which decides on the game's tuning data.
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
  // A copy for this scene; empty when the game has no tuning data.
  const engine::Ref<Brumbold::DataManagement::MetaDataStorage>& GetMetaDataStorage() const {
    return metaDataStorage_;
  }

  // The player's. Chooses one when there is none yet.
  ExperimentReference GetCurrentExperiment();
  // The two control groups, then the experiments that run on this platform. What the remote
  // configuration switches off stays until the next start.
  const std::vector<ExperimentReference>& GetExperimentList();
  const ExperimentReference& GetDefaultExperiment() { return GetExperimentList().front(); }
  // How many of a hundred new players it gets. The sum is above 100 when the experiments want more.
  int GetExperimentPercentage(const ExperimentReference& experiment);
  int GetTotalPercentage();
  ExperimentReference SelectExperiment();
  // What the debug menu has chosen, or would begin with. It has no influence on the choice.
  std::string GetDebugExperimentName();

  std::string GetVersionText() const override;

  void OnInitialise() override;
  void OnPause(bool paused) override;

 protected:
  virtual engine::Ref<BaseTemplateGameManager> AcquireGameManager() = 0;

 private:
  // The default one when there is none of the name.
  ExperimentReference FindExperiment(std::string_view modeName);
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
