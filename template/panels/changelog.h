#pragma once

#include <string>
#include <vector>

#include "framework/persistence/tables/data_storage.h"
#include "framework/persistence/tables/localisation_converter.h"
#include "framework/persistence/values/version_number.h"

namespace Template {

// The changes in one version of the game.
class MetaDataStorageNodeChangelog final : public Brumbold::DataManagement::MetaDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageNodeChangelog>& type);

  // Throws ArgumentError if version_ is not a version number.
  Brumbold::VersionNumber GetVersion() const;
  const std::string& GetChanges() const { return changes_; }

  std::string GetDisplayName(int index, const List& nodeList) const override;

 private:
  std::string version_;
  // Rich text, or a translation key.
  std::string changes_;
};

class MetaDataStorageChangelogAsset final : public Brumbold::DataManagement::DataStorageAsset {
 public:
  ENGINE_BASES(MetaDataStorageChangelogAsset, Brumbold::DataManagement::DataStorageAsset);

  const engine::Type& GetBaseNodeType() const override;
  std::vector<std::string> GetNamePrefixList() const override;
};

class MetaDataStorageChangelog final : public Brumbold::DataManagement::MetaDataStorage {
 public:
  ENGINE_BASES(MetaDataStorageChangelog, Brumbold::DataManagement::MetaDataStorage);

  const engine::Type& GetAssetType() const override;

  // Returns the changes after version `previous`, up to version `current`, as rich text. The newest
  // version comes first. If `texts` is null, translation keys are not translated.
  std::string Format(
      const Brumbold::VersionNumber& previous, const Brumbold::VersionNumber& current,
      const engine::Ref<Brumbold::Localisation::ILocalisationConverter>& texts) const;
};

}  // namespace Template
