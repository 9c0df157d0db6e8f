#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "framework/kernel/manager.h"

namespace Brumbold::Experiments {

// Applies the remote configuration to the experiments of a derived class. Each experiment has a key
// in the configuration. A configuration that arrives before Initialise is applied by Initialise.
class ExperimentManager : public Manager {
 public:
  ENGINE_BASES(ExperimentManager, Manager);

  using ExperimentSet = std::set<std::string, std::less<>>;

  void OnInitialise() override;
  void OnShutdown() override;

  // Call this when the experiments have been created, and again after adding more. Resets all
  // experiments and applies the remote configuration, now or as soon as it arrives.
  virtual void Initialise();

  // Returns the keys of the current remote configuration. Throws FormatError if it cannot be
  // parsed.
  ExperimentSet GetKeySet() const;
  std::string GetRemoteConfigValue(std::string_view key) const;

 protected:
  virtual ExperimentSet GetExperimentSet() const = 0;
  // SetExperimentVariant applies a value from the remote configuration, and ClearExperimentVariant
  // restores the default. Both must do nothing if the experiment does not exist.
  virtual void SetExperimentVariant(const std::string& experiment, const std::string& variant) = 0;
  virtual void ClearExperimentVariant(const std::string& experiment) = 0;

 private:
  void OnRemoteConfigsUpdatedEvent();
  void SetupExperiments();
  void ApplyKeySet();

  // The keys of the remote configuration. Has no value until the first configuration arrives.
  std::optional<ExperimentSet> keySet_;
  bool initialised_ = false;
  engine::Subscription updates_;
};

}  // namespace Brumbold::Experiments
