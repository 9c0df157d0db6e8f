#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/maths/vectors.h"
#include "template/experiments/experiment_manager.h"
#include "template/experiments/experiment_variable.h"

namespace Template {

enum class ExperimentMode;
struct Experiment;
struct TemplateExperimentDefaults;
class TemplateAnalyticsManager;

// Settings for adverts and cross promotion that the remote configuration can change. All times are
// in seconds. The variables are null until Initialise creates them.
class BaseTemplateExperimentManager : public Brumbold::Experiments::ExperimentManager {
 public:
  ENGINE_BASES(BaseTemplateExperimentManager, Brumbold::Experiments::ExperimentManager);

  template <typename TVariable>
  using VariableReference = std::shared_ptr<Variable<TVariable>>;

  // Creates the variables below, then calls createCustomVariables to create the game's own.
  // Variables that are created later don't get the remote configuration if it has already arrived.
  void Initialise(const std::function<void()>& createCustomVariables);

  VariableReference<bool> advertsDisabled;
  VariableReference<bool> bannersEnabled;
  VariableReference<bool> interstitialsEnabled;
  VariableReference<bool> rewardedVideosEnabled;
  VariableReference<bool> bypassRewardedVideos;
  VariableReference<double> advertInterval;
  VariableReference<double> advertBlockTime;
  VariableReference<double> firstSessionAdvertBlockTime;
  VariableReference<double> crossPromotionDuration;
  VariableReference<double> crossPromotionBlockTime;
  VariableReference<double> crossPromotionAdvertBlockTime;
  // Wildcard patterns that select segments (groups of players).
  VariableReference<std::string> interstitialsDisabledSegment;
  VariableReference<std::string> bannersDisabledSegment;
  VariableReference<std::string> rewardedVideoDisabledSegment;
  VariableReference<std::string> rewardedVideoBypassedSegment;

  // These functions throw DuplicateKeyError if the ID is already taken.
  VariableReference<bool> CreateBooleanVariable(std::string id, bool defaultValue,
                                                UseStoredValue useStoredValue) {
    return Create<Variable<bool>>(std::move(id), defaultValue, useStoredValue);
  }
  VariableReference<std::int32_t> CreateIntegerVariable(std::string id, std::int32_t defaultValue,
                                                        UseStoredValue useStoredValue) {
    return Create<Variable<std::int32_t>>(std::move(id), defaultValue, useStoredValue);
  }
  VariableReference<double> CreateDoubleVariable(std::string id, double defaultValue,
                                                 UseStoredValue useStoredValue) {
    return Create<Variable<double>>(std::move(id), defaultValue, useStoredValue);
  }
  VariableReference<std::string> CreateStringVariable(std::string id, std::string defaultValue,
                                                      UseStoredValue useStoredValue) {
    return Create<Variable<std::string>>(std::move(id), std::move(defaultValue), useStoredValue);
  }
  VariableReference<Brumbold::VersionNumber> CreateVersionNumberVariable(
      std::string id, Brumbold::VersionNumber defaultValue, UseStoredValue useStoredValue) {
    return Create<Variable<Brumbold::VersionNumber>>(std::move(id), std::move(defaultValue),
                                                     useStoredValue);
  }
  VariableReference<glm::vec2> CreateVector2Variable(std::string id, glm::vec2 defaultValue,
                                                     UseStoredValue useStoredValue) {
    return Create<Variable<glm::vec2>>(std::move(id), defaultValue, useStoredValue);
  }
  VariableReference<std::string> CreateWildcardVariable(std::string id, std::string defaultValue,
                                                        UseStoredValue useStoredValue) {
    return Create<WildcardVariable>(std::move(id), std::move(defaultValue), useStoredValue);
  }

 protected:
  using ExperimentManager::Initialise;

  // Creates the experiment variables that only the current main scene needs. Called again when the
  // game loads another main scene.
  virtual void CreateSceneVariables() {}

  ExperimentSet GetExperimentSet() const override;
  void SetExperimentVariant(const std::string& experiment, const std::string& variant) override;
  void ClearExperimentVariant(const std::string& experiment) override;

 private:
  template <typename TCreated, typename TValue>
  std::shared_ptr<TCreated> Create(std::string id, TValue defaultValue,
                                   UseStoredValue useStoredValue) {
    auto variable = std::make_shared<TCreated>(GetSaveGameManager(), id, std::move(defaultValue),
                                               useStoredValue);
    Register(std::move(id), variable);
    return variable;
  }
  void CreateVariables(const TemplateExperimentDefaults& defaults);
  void Register(std::string id, std::shared_ptr<IVariable> variable);
  engine::Ref<Brumbold::SaveGameManager> GetSaveGameManager() const;

  std::map<std::string, std::shared_ptr<IVariable>, std::less<>> variableMap_;
};

// Lets the remote configuration disable each experiment of an idle game, and change the percentage
// of new players who join it.
class IdleTemplateExperimentManager final : public BaseTemplateExperimentManager {
 public:
  ENGINE_BASES(IdleTemplateExperimentManager, BaseTemplateExperimentManager);

  using ExperimentReference = std::shared_ptr<Experiment>;

  // ExperimentDisabled returns false, and ExperimentPercentage 0, if the remote configuration
  // cannot change `experiment`, for example because it is a control group.
  bool ExperimentDisabled(const ExperimentReference& experiment) const;
  int ExperimentPercentage(const ExperimentReference& experiment) const;

 protected:
  void CreateSceneVariables() override;

 private:
  struct ExperimentVariables {
    VariableReference<bool> disabled;
    VariableReference<std::int32_t> percentage;
  };

  std::map<ExperimentMode, ExperimentVariables> variablesByMode_;
  // The current scene's experiments.
  std::unordered_map<ExperimentReference, ExperimentVariables> experimentMap_;
};

// For games without experiments of their own.
class StandaloneExperimentManager final : public BaseTemplateExperimentManager {
 public:
  ENGINE_BASES(StandaloneExperimentManager, BaseTemplateExperimentManager);
};

// For experiment variables that only this game needs. There are none at the moment. The variables
// that all games share are in BaseTemplateExperimentManager.
class GameExperimentManager final : public Brumbold::Manager {
 public:
  ENGINE_BASES(GameExperimentManager, Brumbold::Manager);

  void Initialise() {}
};

}  // namespace Template
