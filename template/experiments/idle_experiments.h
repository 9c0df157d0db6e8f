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

// What experiments there are in the game.
enum class ExperimentMode { Tutorial2 = 0 };
ENGINE_ENUMERATION(ExperimentMode, Tutorial2);

// One group of players who get tuning data of their own, or a control group. Known by its mode's
// name, in what is stored and in analytics.
struct Experiment {
  static void Describe(engine::TypeBuilder<Experiment>& type);

  // Brings a record of an older version up to date, after it has been loaded.
  void Repair();

  // Whether the name stands for an experiment of this version.
  bool IsEnumValid() const;
  // Empty for a control group, and when the name stands for no experiment of this version.
  std::optional<ExperimentMode> GetMode() const;
  std::string GetModeName() const;
  // Six hexadecimal digits by which the remote configuration knows the mode; empty without one.
  std::string GetHash() const;

  std::string modeString;
  OperationMode operationMode = OperationMode::Both;
  // A record without these marks counts as one of an older version: it runs on all platforms, and
  // its mode may stand in legacyMode alone.
  bool repaired = false;
  bool operationModeRepaired = false;
  ExperimentMode legacyMode = ExperimentMode::Tutorial2;
  // Percent of the new players.
  int customPercentage = 0;
  // Keeps its players and gets no new ones.
  bool deprecated = false;
  engine::Ref<Brumbold::DataManagement::MetaDataStorage> metaDataStorage;

  // Only of a control group; not authored.
  std::string controlName;
};

// How an idle game tries out its tuning data.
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
  // Shared with everyone who tells experiments apart by their identity.
  std::vector<std::shared_ptr<Experiment>> experimentList;
  bool useDebugExperiment = false;
  ExperimentMode debugExperimentMode = ExperimentMode::Tutorial2;
};

// What the initialiser of an idle game offers besides.
class IIdleInitialiser {
 public:
  virtual ~IIdleInitialiser() = default;

  virtual engine::Ref<IdleTemplateInitialiserData> GetEmbeddedData() const = 0;
};

}  // namespace Template
