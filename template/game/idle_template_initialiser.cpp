#include "template/game/idle_template_initialiser.h"

#include <algorithm>

#include "engine/assets/instantiate.h"
#include "engine/base/errors.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "framework/base/locale.h"
#include "framework/kernel/debug_manager.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/experiments/template_experiment_manager.h"
#include "template/game/base_template_game_manager.h"

namespace Template {

namespace {

constexpr int noDebugExperiment = -1;

bool IsApplicable(OperationMode mode) {
  return mode != OperationMode::IosOnly;
}

IdleTemplateInitialiser::ExperimentReference CreateControlGroup(std::string name) {
  const auto group = std::make_shared<Experiment>();
  group->controlName = std::move(name);
  return group;
}

}  // namespace

void IdleTemplateInitialiser::Describe(engine::TypeBuilder<IdleTemplateInitialiser>& type) {
  using Option = Brumbold::DebugManager::OptionAttribute;
  type.Base<BaseTemplateInitialiser>();
  ENGINE_MEMBERS(IdleTemplateInitialiser, embeddedData_);
  type.Property(
          "DebugExperiment",
          [](const IdleTemplateInitialiser& self) {
            const auto mode = engine::ParseEnumeration<ExperimentMode>(
                ReadSavedString(*self.GetSaveGameManager(), debugExperimentKey));
            return mode ? static_cast<int>(*mode) : noDebugExperiment;
          },
          [](IdleTemplateInitialiser& self, int mode) {
            // Reset the game first, because that also deletes the saved experiment.
            self.GetDebugManager()->CompleteReset();
            self.GetSaveGameManager()->SetEnumeration(debugExperimentKey,
                                                      static_cast<ExperimentMode>(mode));
            self.GetSaveGameManager()->Save();
            self.GetDebugManager()->Quit();
          })
      .SerialisedOnly()
      .Mark(Option{.name = "Idle Template/Experiment"});
  type.Property("DebugExperimentName", &IdleTemplateInitialiser::GetDebugExperimentName)
      .SerialisedOnly();
  // A button of the debug menu. Whatever value the menu sets, the game is reset.
  type.Property(
          "ClearDebugExperiment", [](const IdleTemplateInitialiser&) { return false; },
          [](IdleTemplateInitialiser& self, bool) {
            self.GetDebugManager()->CompleteReset();
            self.GetDebugManager()->Quit();
          })
      .SerialisedOnly()
      .Mark(Option{.name = "Idle Template/Clear Experiment"});
}

engine::Ref<BaseTemplateExperimentManager> IdleTemplateInitialiser::GetBaseExperimentManager()
    const {
  return experimentManager_;
}

void IdleTemplateInitialiser::OnInitialise() {
  if (!embeddedData_) {
    throw engine::InvalidOperationError("The initialiser of an idle game needs its embeddedData.");
  }
  // BaseTemplateInitialiser::OnInitialise needs this manager.
  experimentManager_ = AcquireManager<IdleTemplateExperimentManager>();
  BaseTemplateInitialiser::OnInitialise();

  const ExperimentReference experiment = GetCurrentExperiment();
  experimentHash_ = experiment->GetHash();
  const auto& source =
      experiment->metaDataStorage ? experiment->metaDataStorage : embeddedData_->defaultMetaData;
  if (source) {
    metaDataStorage_ = engine::InstantiateAs(source, GetSceneObject());
  }
  GetAnalyticsManager()->SetExperiment(experiment->GetModeName());
  GetAnalyticsManager()->SetSegment(GetSegment());
  gameManager_ = AcquireGameManager();
}

void IdleTemplateInitialiser::OnPause(bool paused) {
  BaseTemplateInitialiser::OnPause(paused);
  if (!paused) {
    // The segment may have changed, for example because a new day has begun.
    const std::string segment = GetSegment();
    if (previousSegment_ != segment) {
      GetAnalyticsManager()->SetSegment(segment);
      previousSegment_ = segment;
    }
  }
}

std::string IdleTemplateInitialiser::GetVersionText() const {
  const std::string text = BaseTemplateInitialiser::GetVersionText();
  return experimentHash_.empty() ? text : text + "." + experimentHash_;
}

const std::vector<IdleTemplateInitialiser::ExperimentReference>&
IdleTemplateInitialiser::GetExperimentList() {
  if (experimentList_.empty()) {
    experimentList_ = {CreateControlGroup("Control 1"), CreateControlGroup("Control 2")};
    for (const ExperimentReference& experiment : embeddedData_->experimentList) {
      // If the data file limits all experiments to one platform, their own platforms don't matter.
      const OperationMode mode = embeddedData_->operationMode == OperationMode::Both
                                     ? experiment->operationMode
                                     : embeddedData_->operationMode;
      if (experiment->IsEnumValid() && IsApplicable(mode) &&
          !experimentManager_->ExperimentDisabled(experiment)) {
        experimentList_.push_back(experiment);
      }
    }
  }
  return experimentList_;
}

int IdleTemplateInitialiser::GetExperimentPercentage(const ExperimentReference& experiment) {
  const bool isControlGroup = !experiment->GetMode();
  if (!isControlGroup) {
    // New players don't join deprecated experiments.
    if (experiment->deprecated) {
      return 0;
    }
    return std::clamp(experimentManager_->ExperimentPercentage(experiment), 0, 100);
  }
  const int controlPercentage = embeddedData_->individualPercentage;
  if (experiment != GetDefaultExperiment()) {
    return std::max(controlPercentage, 0);
  }
  // The default experiment is the first control group. It gets all players who are left after the
  // second control group and the real experiments.
  int percentage = 100 - controlPercentage;
  for (const ExperimentReference& other : GetExperimentList()) {
    if (other->GetMode()) {
      percentage -= GetExperimentPercentage(other);
    }
  }
  return std::max(percentage, 0);
}

int IdleTemplateInitialiser::GetTotalPercentage() {
  int total = 0;
  for (const ExperimentReference& experiment : GetExperimentList()) {
    total += GetExperimentPercentage(experiment);
  }
  return total;
}

IdleTemplateInitialiser::ExperimentReference IdleTemplateInitialiser::SelectExperiment() {
  // Only English-speaking players take part, so that the experiments' texts need no translation.
  if (Brumbold::Locale::GetLanguage() != "en") {
    return GetDefaultExperiment();
  }
  // Each experiment is drawn with a probability in proportion to its percentage.
  int draw = engine::GetService<engine::Random>().Range(0, GetTotalPercentage());
  for (const ExperimentReference& experiment : GetExperimentList()) {
    const int percentage = GetExperimentPercentage(experiment);
    if (draw < percentage) {
      return experiment;
    }
    draw -= percentage;
  }
  return GetDefaultExperiment();
}

std::string IdleTemplateInitialiser::GetDebugExperimentName() {
  if (GetSaveGameManager()->HasKey(debugExperimentKey)) {
    return ReadSavedString(*GetSaveGameManager(), debugExperimentKey);
  }
  if (embeddedData_->useDebugExperiment) {
    return engine::GetEnumerationName(embeddedData_->debugExperimentMode);
  }
  return GetDefaultExperiment()->GetModeName();
}

IdleTemplateInitialiser::ExperimentReference IdleTemplateInitialiser::FindExperimentOrDefault(
    std::string_view modeName) {
  for (const ExperimentReference& experiment : GetExperimentList()) {
    if (experiment->GetModeName() == modeName) {
      return experiment;
    }
  }
  return GetDefaultExperiment();
}

IdleTemplateInitialiser::ExperimentReference IdleTemplateInitialiser::FindForcedExperiment() {
  if (embeddedData_->forceExperimentOnNewPlayers) {
    for (const ExperimentReference& experiment : GetExperimentList()) {
      if (experiment->GetMode() == embeddedData_->modeToForce) {
        return experiment;
      }
    }
  }
  return nullptr;
}

IdleTemplateInitialiser::ExperimentReference IdleTemplateInitialiser::GetCurrentExperiment() {
  Brumbold::SaveGameManager& saves = *GetSaveGameManager();
  // An experiment that was forced in the first session takes precedence in all later sessions.
  if (IsFirstSession()) {
    if (const ExperimentReference forced = FindForcedExperiment()) {
      saves.SetString(forcedExperimentKey, forced->GetModeName());
    }
  }
  if (saves.HasKey(forcedExperimentKey)) {
    return FindExperimentOrDefault(ReadSavedString(saves, forcedExperimentKey));
  }
  const bool hasExperiments = IsApplicable(embeddedData_->operationMode);
  if (!saves.HasKey(experimentKey)) {
    // Assign an experiment to the new player, who keeps it in all later sessions.
    const ExperimentReference experiment =
        hasExperiments ? SelectExperiment() : GetDefaultExperiment();
    saves.SetString(experimentKey, experiment->GetModeName());
    return experiment;
  }
  // Even players who already have an experiment leave it while experiments are switched off.
  if (!hasExperiments) {
    return GetDefaultExperiment();
  }
  // Keep the stored name even if this experiment does not exist at the moment. If the experiment
  // comes back later, the player takes part in it again.
  return FindExperimentOrDefault(ReadSavedString(saves, experimentKey));
}

}  // namespace Template
