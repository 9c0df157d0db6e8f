#include "template/experiments/idle_experiments.h"

#include <algorithm>

#include "engine/platform/cryptography.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace Template {

void Experiment::Describe(engine::TypeBuilder<Experiment>& type) {
  ENGINE_MEMBERS(Experiment, modeString, operationMode, repaired, operationModeRepaired, legacyMode,
                 customPercentage, deprecated, metaDataStorage);
  // Data files contain the hash for the tools of the remote configuration. The game calculates it.
  type.Property("hash", &Experiment::GetHash, &Experiment::IgnoreHash);
}

void Experiment::Repair() {
  // Older data files contain the mode as `legacyMode`, and no valid `operationMode`.
  if (!repaired && modeString.empty()) {
    modeString = engine::GetEnumerationName(legacyMode);
  }
  if (!operationModeRepaired) {
    operationMode = OperationMode::Both;
  }
  repaired = true;
  operationModeRepaired = true;
}

bool Experiment::IsEnumValid() const {
  // Don't use ParseEnumeration here, because it also accepts numbers.
  return std::ranges::count(engine::GetEnumerationNames<ExperimentMode>(), modeString) > 0;
}

std::optional<ExperimentMode> Experiment::GetMode() const {
  const bool isControlGroup = !controlName.empty();
  if (isControlGroup || !IsEnumValid()) {
    return std::nullopt;
  }
  return engine::ParseEnumeration<ExperimentMode>(modeString);
}

std::string Experiment::GetModeName() const {
  return GetMode() ? modeString : controlName;
}

std::string Experiment::GetHash() const {
  if (!GetMode()) {
    return {};
  }
  // Use only a part of the MD5 hash, because the IDs of remote settings must be short.
  constexpr std::size_t length = 6;
  const std::string md5 =
      engine::EncodeHex(engine::ComputeMd5(engine::AsBytes(modeString)), engine::HexCase::Upper);
  return md5.substr(0, length);
}

void IdleTemplateInitialiserData::Describe(engine::TypeBuilder<IdleTemplateInitialiserData>& type) {
  using Data = IdleTemplateInitialiserData;
  type.Base<engine::DataAsset>();
  ENGINE_MEMBERS(Data, operationMode, defaultMetaData, forceExperimentOnNewPlayers, modeToForce,
                 individualPercentage, customPercentages, experimentList, useDebugExperiment,
                 debugExperimentMode);
}
ENGINE_REGISTER_TYPE(IdleTemplateInitialiserData);

void IdleTemplateInitialiserData::OnAfterLoad() {
  std::erase(experimentList, nullptr);
  for (const std::shared_ptr<Experiment>& experiment : experimentList) {
    experiment->Repair();
  }
}

}  // namespace Template
