/*
 * Keeps a map from short IDs to variables, through which the base class applies the remote
 * configuration, and adds two variables for each experiment mode found in an idle game's scene.
 * The public fields and the map share the same objects, so a value set by ID is visible through
 * the fields at once. Variables must be in the map before the parameterless Initialise runs,
 * because it resets and fills what it finds there. When the manager outlives a main scene,
 * existing variables stay and only the scene's part is built again.
 */
#include "template/experiments/template_experiment_manager.h"

#include <set>

#include "framework/kernel/initialiser.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/runtime_configuration.h"
#include "template/configuration/template_experiment_defaults.h"
#include "template/configuration/template_initialiser.h"
#include "template/experiments/idle_experiments.h"

namespace Template {

void BaseTemplateExperimentManager::Initialise(const std::function<void()>& createCustomVariables) {
  // CreateVariables sets advertsDisabled first, so a null pointer here means that this is the
  // first call.
  const bool hasVariables = advertsDisabled != nullptr;
  if (hasVariables) {
    // This manager was kept from an earlier main scene. Only create the variables that the new
    // scene adds.
    const std::size_t previousCount = variableMap_.size();
    CreateSceneVariables();
    // Variables are never removed from the map, so an equal size means that nothing was added.
    // Skipping Initialise then avoids a reset to the defaults, which listeners would notice.
    if (variableMap_.size() != previousCount) {
      // Apply the remote configuration to the new variables.
      Initialise();
    }
    // Leave without calling createCustomVariables, because Register throws for IDs that the first
    // call has already added.
    return;
  }
  CreateVariables(
      GetInitialiser().As<ITemplateInitialiser>()->GetRuntimeConfiguration()->experimentDefaults);
  CreateSceneVariables();
  // Calling an empty std::function would throw, so games without variables of their own can pass
  // one.
  if (createCustomVariables) {
    createCustomVariables();
  }
  // Apply the remote configuration.
  Initialise();
}

void BaseTemplateExperimentManager::CreateVariables(const TemplateExperimentDefaults& defaults) {
  // The IDs below may have at most 12 characters, and some, such as "promo_blktme", use all of
  // them. They are also part of the save key, so renaming one loses its stored value.
  constexpr UseStoredValue stored = UseStoredValue::Yes;
  advertsDisabled = CreateBooleanVariable("ads_disab", defaults.advertsDisabled, stored);
  bannersEnabled = CreateBooleanVariable("bann_enab", defaults.bannersEnabled, stored);
  interstitialsEnabled = CreateBooleanVariable("inter_enab", defaults.interstitialsEnabled, stored);
  rewardedVideosEnabled = CreateBooleanVariable("rvs_enab", defaults.rewardedVideosEnabled, stored);
  bypassRewardedVideos =
      CreateBooleanVariable("rvs_bypassed", defaults.bypassRewardedVideos, stored);

  advertInterval = CreateDoubleVariable("ad_interval", defaults.advertInterval, stored);
  advertBlockTime = CreateDoubleVariable("ad_blktme", defaults.advertBlockTime, stored);
  firstSessionAdvertBlockTime =
      CreateDoubleVariable("ad_blktme_1", defaults.firstSessionAdvertBlockTime, stored);
  crossPromotionDuration =
      CreateDoubleVariable("promo_durat", defaults.crossPromotionDuration, stored);
  crossPromotionBlockTime =
      CreateDoubleVariable("promo_blktme", defaults.crossPromotionBlockTime, stored);
  crossPromotionAdvertBlockTime =
      CreateDoubleVariable("pr_ad_blktme", defaults.crossPromotionAdvertBlockTime, stored);

  // A segment without a default gets an empty pattern, which matches no player segment.
  const SegmentDefaults& segments = defaults.segmentDefaults;
  interstitialsDisabledSegment = CreateWildcardVariable(
      "no_inter_seg", segments.interstitialsDisabledSegment.value_or(""), stored);
  bannersDisabledSegment =
      CreateWildcardVariable("no_bann_seg", segments.bannersDisabledSegment.value_or(""), stored);
  rewardedVideoDisabledSegment = CreateWildcardVariable(
      "no_rvs_seg", segments.rewardedVideosDisabledSegment.value_or(""), stored);
  rewardedVideoBypassedSegment = CreateWildcardVariable(
      "byp_rvs_seg", segments.rewardedVideosBypassedSegment.value_or(""), stored);
}

BaseTemplateExperimentManager::ExperimentSet BaseTemplateExperimentManager::GetExperimentSet()
    const {
  ExperimentSet ids;
  for (const auto& [id, variable] : variableMap_) {
    ids.insert(id);
  }
  return ids;
}

void BaseTemplateExperimentManager::SetExperimentVariant(const std::string& experiment,
                                                         const std::string& variant) {
  // The configuration may contain keys that belong to no variable. They are skipped and not
  // logged.
  const auto variable = variableMap_.find(experiment);
  if (variable != variableMap_.end()) {
    // Text that cannot be parsed leaves the value alone. That is the default during a full setup,
    // which clears first, but the previous value during a later update.
    variable->second->Set(variant);
    // Log what the server has assigned, even if the variable cannot parse it.
    GetInitialiser().As<ITemplateInitialiser>()->GetAnalyticsManager()->LogExperiment(experiment,
                                                                                      variant);
  }
}

void BaseTemplateExperimentManager::ClearExperimentVariant(const std::string& experiment) {
  const auto variable = variableMap_.find(experiment);
  if (variable != variableMap_.end()) {
    variable->second->Clear();
  }
}

void BaseTemplateExperimentManager::Register(std::string id, std::shared_ptr<IVariable> variable) {
  // If the ID is taken, try_emplace keeps the existing variable. The message reads the ID from the
  // map, because id has been passed on with std::move.
  const auto [place, isNew] = variableMap_.try_emplace(std::move(id), std::move(variable));
  if (!isNew) {
    throw engine::DuplicateKeyError("The experiment variable " + place->first + " already exists.");
  }
}

engine::Ref<Brumbold::SaveGameManager> BaseTemplateExperimentManager::GetSaveGameManager() const {
  return GetInitialiser().As<ITemplateInitialiser>()->GetSaveGameManager();
}

void IdleTemplateExperimentManager::CreateSceneVariables() {
  // Forget the experiments of the previous scene, but keep variablesByMode_: creating its
  // variables again would throw for duplicate IDs.
  experimentMap_.clear();
  const engine::Ref<IdleTemplateInitialiserData> data =
      GetInitialiser().As<IIdleInitialiser>()->GetEmbeddedData();
  std::set<ExperimentMode> sceneModes;
  for (const ExperimentReference& experiment : data->experimentList) {
    const std::optional<ExperimentMode> mode = experiment->GetMode();
    // If several experiments have the same mode, only the first one gets variables.
    const bool isFirstWithMode = mode && sceneModes.insert(*mode).second;
    // With two Tutorial2 experiments and a control group, the first experiment passes. The second
    // fails because its mode is already in the set, and the control group because it has no mode.
    if (!isFirstWithMode) {
      continue;
    }
    // For a new mode, operator[] adds an entry with null pointers, which the next check detects.
    // The reference lets the assignment below fill that entry.
    ExperimentVariables& variables = variablesByMode_[*mode];
    // An earlier main scene may have created the variables already.
    if (variables.disabled == nullptr) {
      const std::string hash = experiment->GetHash();
      // With customPercentages off and individualPercentage at 5, each new mode starts at 5. This
      // default is fixed at creation, so a later scene does not change it.
      const int percentage =
          data->customPercentages ? experiment->customPercentage : data->individualPercentage;
      // The prefix and the six digits make 11 characters, which fits the limit of 12.
      variables = {.disabled = CreateBooleanVariable("noex_" + hash, false, UseStoredValue::Yes),
                   .percentage = CreateIntegerVariable(hash, percentage, UseStoredValue::Yes)};
    }
    experimentMap_[experiment] = variables;
  }
}

bool IdleTemplateExperimentManager::ExperimentDisabled(
    const ExperimentReference& experiment) const {
  // The map compares addresses, so pass the pointer from experimentList. A copy of the experiment
  // with equal content is not found.
  const auto record = experimentMap_.find(experiment);
  return record != experimentMap_.end() && record->second.disabled->GetValue();
}

int IdleTemplateExperimentManager::ExperimentPercentage(
    const ExperimentReference& experiment) const {
  const auto record = experimentMap_.find(experiment);
  // A result of 0 can also be the configured percentage, so it does not prove that the experiment
  // is unknown.
  return record != experimentMap_.end() ? record->second.percentage->GetValue() : 0;
}

}  // namespace Template
