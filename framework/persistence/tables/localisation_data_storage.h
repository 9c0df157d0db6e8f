#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/persistence/tables/data_storage.h"

namespace Brumbold::DataManagement {

class LocalisationDataStorageBaseNode : public DataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<LocalisationDataStorageBaseNode>& type);
};

// One language that the player can choose.
class LocalisationDataStorageLanguage final : public LocalisationDataStorageBaseNode {
 public:
  static void Describe(engine::TypeBuilder<LocalisationDataStorageLanguage>& type);

  std::string GetDisplayName(int index, const List& nodeList) const override;

  std::string code;
  std::string languageName;
  std::string currencySymbols;
};

// One text in all its languages. There is a class for each sheet.
class LocalisationDataStorageNode : public LocalisationDataStorageBaseNode {
 public:
  static void Describe(engine::TypeBuilder<LocalisationDataStorageNode>& type);

  struct Localisation {
    static void Describe(engine::TypeBuilder<Localisation>& type);

    // In lower case: "en-us".
    std::string language;
    std::string translation;
  };

  std::string GetDisplayName(int index, const List& nodeList) const override;

  // Nullptr when the text is not translated into the language.
  const std::string* FindTranslation(std::string_view language) const;

  // "loc_", the sheet, "_" and the cell's text, all in lower case.
  std::string key;
  std::vector<Localisation> localisationList;

 protected:
  LocalisationDataStorageNode() = default;
};

class LocalisationDataStorageAsset final : public DataStorageAsset {
 public:
  static void Describe(engine::TypeBuilder<LocalisationDataStorageAsset>& type);

  const engine::Type& GetBaseNodeType() const override;
  std::vector<std::string> GetNamePrefixList() const override;
};

// A translation table.
class LocalisationDataStorage final : public DataStorage {
 public:
  static void Describe(engine::TypeBuilder<LocalisationDataStorage>& type);

  // "en-us"; every text should have it.
  static const std::string& GetDefaultLanguage();

  const engine::Type& GetAssetType() const override;

  // In any letter case. Raises an invalid-operation error in Translate as long as there is none.
  void SetLanguage(std::string_view languageCode);

  // A key that the table does not have comes back as it is. A text that is missing in the language
  // is given in the nearest one: for "zh-hant-tw", "zh-hant", "zh", and then the default language.
  std::string Translate(const std::string& key) const;

  // By their keys. The first call, or the first translation, raises a duplicate-key error when a
  // key or a language of a text is there twice.
  using Map = std::unordered_map<std::string, engine::Ref<LocalisationDataStorageNode>>;
  const Map& GetMap() const;

  // The supported languages into which any text of the table is translated.
  std::set<std::string> GetLocalisations() const;

  // Where to look next for a missing translation; nothing after the default language.
  static std::optional<std::string_view> TryGetFallbackLanguageCode(std::string_view languageCode);

 private:
  std::string assetHash_;
  mutable std::optional<Map> cachedMap_;
  std::string language_;
};

}  // namespace Brumbold::DataManagement
