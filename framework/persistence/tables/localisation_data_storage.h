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

// One text with its translations. Each sheet of texts in the spreadsheet has its own derived class.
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

  // Returns nullptr if the text isn't translated into this language.
  const std::string* FindTranslation(std::string_view language) const;

  // In lower case. Contains the name of the sheet that the text comes from:
  // "loc_worlds_coming_soon" comes from the sheet "worlds".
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

  // Returns "en-us". Every text should be translated into this language.
  static const std::string& GetDefaultLanguage();

  const engine::Type& GetAssetType() const override;

  // The code may be in upper or lower case. Translate throws InvalidOperationError until a language
  // is set.
  void SetLanguage(std::string_view languageCode);

  // Returns the key itself if the table doesn't contain it. If a translation is missing, tries the
  // fallback languages: for "zh-hant-tw" these are "zh-hant", "zh" and the default language.
  std::string Translate(const std::string& key) const;

  // Returns the texts by their keys. GetMap and Translate throw DuplicateKeyError if two texts have
  // the same key, or if a text has two translations into the same language.
  using Map = std::unordered_map<std::string, engine::Ref<LocalisationDataStorageNode>>;
  const Map& GetMap() const;

  // Returns the supported languages that at least one text is translated into.
  std::set<std::string> GetLocalisations() const;

  // Returns the language to try next if a translation is missing. Returns nothing for the default
  // language.
  static std::optional<std::string_view> TryGetFallbackLanguageCode(std::string_view languageCode);

 private:
  std::string assetHash_;
  mutable std::optional<Map> cachedMap_;
  std::string language_;
};

}  // namespace Brumbold::DataManagement
