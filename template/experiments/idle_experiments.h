#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/type/enumeration.h"
#include "framework/persistence/tables/data_storage.h"

namespace Template {

enum class OperationMode { AndroidOnly = 0, IosOnly = 1, Both = 2 };
ENGINE_ENUMERATION(OperationMode, AndroidOnly, IosOnly, Both);

// The experiments of this game.
enum class ExperimentMode { Tutorial2 = 0 };
ENGINE_ENUMERATION(ExperimentMode, Tutorial2);

// A group of players who get different tuning data, or a control group. Saved games and analytics
// identify the experiment by GetModeName().
struct Experiment {
  static void Describe(engine::TypeBuilder<Experiment>& type);

  // Upgrades an experiment from a data file that an older version has written. Called after
  // loading.
  void Repair();

  // Whether modeString is the name of an experiment that exists in this version.
  bool IsEnumValid() const;
  // Empty for a control group, and if the experiment does not exist in this version.
  std::optional<ExperimentMode> GetMode() const;
  std::string GetModeName() const;
  // Six hexadecimal digits that identify the experiment in the remote configuration. Empty if
  // GetMode is empty.
  std::string GetHash() const;

  std::string modeString;
  OperationMode operationMode = OperationMode::Both;
  // Whether modeString and operationMode have been set. Files from older versions don't contain
  // them, so Repair sets them after loading.
  bool repaired = false;
  bool operationModeRepaired = false;
  ExperimentMode legacyMode = ExperimentMode::Tutorial2;
  // The percentage of new players who join this experiment. Ignored unless
  // IdleTemplateInitialiserData::customPercentages is true.
  int customPercentage = 0;
  // Whether the experiment keeps its players but gets no new ones.
  bool deprecated = false;
  engine::Ref<Brumbold::DataManagement::MetaDataStorage> metaDataStorage;

  // An Experiment can also describe a control group. This is the group's name, or empty for a real
  // experiment.
  std::string controlName;

 private:
  void IgnoreHash(const std::string& /*hash*/) {}
};

// An idle game's default tuning data, and the experiments that replace it for some players.
class IdleTemplateInitialiserData final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<IdleTemplateInitialiserData>& type);

  void OnAfterLoad() override;

  OperationMode operationMode = OperationMode::Both;
  engine::Ref<Brumbold::DataManagement::MetaDataStorage> defaultMetaData;
  bool forceExperimentOnNewPlayers = false;
  ExperimentMode modeToForce = ExperimentMode::Tutorial2;
  int individualPercentage = 5;
  bool customPercentages = false;
  // Shared pointers, because experiments are compared and looked up by address.
  std::vector<std::shared_ptr<Experiment>> experimentList;
  bool useDebugExperiment = false;
  ExperimentMode debugExperimentMode = ExperimentMode::Tutorial2;
};

// Implemented by the initialiser of an idle game, so that its managers can read the list of
// experiments.
class IIdleInitialiser {
 public:
  virtual ~IIdleInitialiser() = default;

  virtual engine::Ref<IdleTemplateInitialiserData> GetEmbeddedData() const = 0;
};

}  // namespace Template
