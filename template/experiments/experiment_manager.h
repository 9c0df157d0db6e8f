#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "framework/kernel/manager.h"

namespace Brumbold::Experiments {

// Brings the remote configuration to the experiments of a derived class, each of which is known by
// its key in the configuration. Values that arrive before Initialise wait for it.
class ExperimentManager : public Manager {
 public:
  ENGINE_BASES(ExperimentManager, Manager);

  using ExperimentSet = std::set<std::string, std::less<>>;

  void OnInitialise() override;
  void OnShutdown() override;

  // To be called once, when the experiments have been made. The first configuration that is applied
  // resets all of them before.
  virtual void Initialise();

  // The keys of the remote configuration as it is now. A format error when it cannot be read.
  ExperimentSet GetKeySet() const;
  std::string GetRemoteConfigValue(std::string_view key) const;

 protected:
  virtual ExperimentSet GetExperimentSet() const = 0;
  // Gets keys that stand for no experiment too.
  virtual void SetExperimentVariant(const std::string& experiment, const std::string& variant) = 0;
  virtual void ClearExperimentVariant(const std::string& experiment) = 0;

 private:
  void OnRemoteConfigsUpdatedEvent();
  void SetupExperiments();
  void ApplyKeySet();

  // Empty until a configuration has been seen.
  std::optional<ExperimentSet> keySet_;
  bool initialised_ = false;
  engine::Subscription updates_;
};

}  // namespace Brumbold::Experiments
