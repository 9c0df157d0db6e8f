#include "template/experiments/experiment_manager.h"

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "framework/persistence/values/json_dot_net_helper.h"
#include "template/analytics/game_analytics_sdk.h"

namespace Brumbold::Experiments {

void ExperimentManager::OnInitialise() {
  Manager::OnInitialise();
  // Catch errors, because an invalid configuration must not prevent the game from starting. In that
  // case, the experiments keep their values.
  const auto update = [this] {
    engine::CatchAndLog(engine::Ref<engine::Object>(this),
                        [this] { OnRemoteConfigsUpdatedEvent(); });
  };
  updates_ =
      engine::GetService<Analytics::Sdk::GameAnalytics>().RemoteConfigurationUpdated().Subscribe(
          update);
  // The configuration may have arrived before this manager was created.
  update();
}

void ExperimentManager::OnShutdown() {
  updates_.End();
  Manager::OnShutdown();
}

void ExperimentManager::Initialise() {
  initialised_ = true;
  if (keySet_) {
    SetupExperiments();
  }
}

void ExperimentManager::SetupExperiments() {
  for (const std::string& experiment : GetExperimentSet()) {
    ClearExperimentVariant(experiment);
  }
  ApplyKeySet();
}

ExperimentManager::ExperimentSet ExperimentManager::GetKeySet() const {
  const engine::Json content = JsonDotNetHelper::ParseText(
      engine::GetService<Analytics::Sdk::GameAnalytics>().GetRemoteConfigurationContent());
  ExperimentSet keys;
  if (content.is_object()) {
    for (const auto& [key, value] : content.items()) {
      keys.insert(key);
    }
  }
  return keys;
}

std::string ExperimentManager::GetRemoteConfigValue(std::string_view key) const {
  return engine::GetService<Analytics::Sdk::GameAnalytics>().GetRemoteConfigurationValue(key);
}

void ExperimentManager::OnRemoteConfigsUpdatedEvent() {
  if (!engine::GetService<Analytics::Sdk::GameAnalytics>().IsRemoteConfigurationReady()) {
    return;
  }
  const std::optional<ExperimentSet> previous = std::exchange(keySet_, GetKeySet());
  if (!initialised_) {
    // Initialise will apply the configuration when the experiments exist.
    return;
  }
  const bool isFirstConfiguration = !previous;
  if (isFirstConfiguration) {
    SetupExperiments();
    return;
  }
  ApplyKeySet();
  // Restore the defaults of experiments that are no longer in the configuration.
  for (const std::string& key : *previous) {
    if (!keySet_->contains(key)) {
      ClearExperimentVariant(key);
    }
  }
}

void ExperimentManager::ApplyKeySet() {
  for (const std::string& key : *keySet_) {
    SetExperimentVariant(key, GetRemoteConfigValue(key));
  }
}

}  // namespace Brumbold::Experiments
