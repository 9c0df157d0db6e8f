/*
 * Looks up translated texts in the rows of localisation tables. SetLanguage must run before
 * Translate, which throws otherwise. GetMap builds a map from key to row on first use and checks
 * it for duplicates; Translate and GetLocalisations share it. For each key, Translate goes from
 * the chosen language to less specific codes and at last to the default language.
 */
#include "framework/persistence/tables/localisation_data_storage.h"

#include <unordered_set>

#include "engine/base/errors.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/base/locale.h"
#include "framework/persistence/tables/localisation_helper.h"

namespace Brumbold::DataManagement {

// Register these classes, so that data files can refer to them by name.
ENGINE_REGISTER_TYPE(LocalisationDataStorage);
ENGINE_REGISTER_TYPE(LocalisationDataStorageLanguage);

namespace {

// FindTranslation returns the first match, so a second entry for the same language would never be
// used. The set holds views of the row's own texts, so the row must not change during the check.
void RequireDistinctLanguages(const LocalisationDataStorageNode& node) {
  std::unordered_set<std::string_view> languages;
  for (const LocalisationDataStorageNode::Localisation& localisation : node.localisationList) {
    const bool isNew = languages.insert(localisation.language).second;
    if (!isNew) {
      throw engine::DuplicateKeyError("The text " + node.key + " has the language " +
                                      localisation.language + " twice.");
    }
  }
}

// Shortens the language ID until it is a supported code, for example "en-gb" to "en". Returns an
// empty text if there is no such code.
std::string_view GetValidLocalisationCode(std::string_view languageId) {
  const auto& supported = Localisation::LocalisationHelper::GetSupportedLocalisationKeys();
  // Cuts one character at a time from the end, so the longest supported code wins: "en-gb" is
  // tried as "en-gb", "en-g", "en-" and "en". An empty ID skips the loop.
  for (std::size_t length = languageId.size(); length > 0; --length) {
    const auto code = supported.find(languageId.substr(0, length));
    if (code != supported.end()) {
      return *code;
    }
  }
  return {};
}

}  // namespace

void LocalisationDataStorageBaseNode::Describe(
    engine::TypeBuilder<LocalisationDataStorageBaseNode>& type) {
  type.Base<DataStorageNode>();
}

void LocalisationDataStorageLanguage::Describe(
    engine::TypeBuilder<LocalisationDataStorageLanguage>& type) {
  type.Base<LocalisationDataStorageBaseNode>();
  type.Mark(SheetAttribute("Languages"));
  type.Member("code", &LocalisationDataStorageLanguage::code).Mark(ColumnAttribute("Code"));
  type.Member("languageName", &LocalisationDataStorageLanguage::languageName)
      .Mark(ColumnAttribute("Name"))
      .Mark(PreserveCaseAttribute());
  type.Member("currencySymbols", &LocalisationDataStorageLanguage::currencySymbols)
      .Mark(ColumnAttribute("Currency Symbols"))
      .Mark(PreserveCaseAttribute());
}

std::string LocalisationDataStorageLanguage::GetDisplayName(int /*index*/,
                                                            const List& /*nodeList*/) const {
  return code + " (" + languageName + ")";
}

void LocalisationDataStorageNode::Describe(engine::TypeBuilder<LocalisationDataStorageNode>& type) {
  type.Base<LocalisationDataStorageBaseNode>();
  // With the sheet "menu" and the cell "start", the prefix makes the key "loc_menu_start". GetMap
  // relies on unique keys and throws if two rows share one.
  type.Member("key", &LocalisationDataStorageNode::key)
      .Mark(ColumnAttribute("Key", Unique::Yes))
      .Mark(PrefixAttribute{"loc_{Sheet}_"});
  ENGINE_MEMBERS(LocalisationDataStorageNode, localisationList);
}

void LocalisationDataStorageNode::Localisation::Describe(engine::TypeBuilder<Localisation>& type) {
  type.Mark(ColumnRangeAttribute("en-GB,en-US"));
  type.Member("language", &Localisation::language).Mark(ColumnNameAttribute());
  type.Member("translation", &Localisation::translation)
      .Mark(ColumnValueAttribute())
      .Mark(PreserveCaseAttribute());
}

std::string LocalisationDataStorageNode::GetDisplayName(int /*index*/,
                                                        const List& /*nodeList*/) const {
  return key;
}

// The comparison is exact, including case. An entry with an empty translation still counts as
// found, so Translate returns the empty text instead of falling back.
const std::string* LocalisationDataStorageNode::FindTranslation(std::string_view language) const {
  for (const Localisation& localisation : localisationList) {
    if (localisation.language == language) {
      return &localisation.translation;
    }
  }
  return nullptr;
}

void LocalisationDataStorageAsset::Describe(
    engine::TypeBuilder<LocalisationDataStorageAsset>& type) {
  type.Base<DataStorageAsset>();
}

const engine::Type& LocalisationDataStorageAsset::GetBaseNodeType() const {
  return engine::TypeOf<LocalisationDataStorageBaseNode>();
}

std::vector<std::string> LocalisationDataStorageAsset::GetNamePrefixList() const {
  // This list replaces the one of the base class, so it has to repeat "DataStorage".
  return {"DataStorage", "LocalisationDataStorage"};
}

void LocalisationDataStorage::Describe(engine::TypeBuilder<LocalisationDataStorage>& type) {
  type.Base<DataStorage>();
  type.Member("assetHash", &LocalisationDataStorage::assetHash_).Private();
}

const std::string& LocalisationDataStorage::GetDefaultLanguage() {
  static const std::string language = engine::ToLower(Locale::defaultLanguageCode);
  return language;
}

const engine::Type& LocalisationDataStorage::GetAssetType() const {
  return engine::TypeOf<LocalisationDataStorageAsset>();
}

// Doesn't check whether there are texts for the code, since Translate can fall back from it. An
// empty code counts as not set. The cached map covers all languages, so it stays valid after a
// change.
void LocalisationDataStorage::SetLanguage(std::string_view languageCode) {
  language_ = engine::ToLower(languageCode);
}

std::string LocalisationDataStorage::Translate(const std::string& key) const {
  if (language_.empty()) {
    throw engine::InvalidOperationError("The language has not been set");
  }
  const Map& texts = GetMap();
  const auto text = texts.find(key);
  if (text == texts.end()) {
    return key;
  }
  // With "fr-fr", this tries "fr-fr", "fr" and then the default language, if neither of the first
  // two is the default. The views stay valid because they refer to language_ or to the static text
  // in GetDefaultLanguage.
  for (std::optional<std::string_view> code = language_; code;
       code = TryGetFallbackLanguageCode(*code)) {
    if (const std::string* const translation = text->second->FindTranslation(*code)) {
      return *translation;
    }
  }
  // The key exists, but its row has no entry for any code in the chain. An unknown key is returned
  // unchanged instead.
  return "Missing: " + language_ + ": " + key;
}

const LocalisationDataStorage::Map& LocalisationDataStorage::GetMap() const {
  if (cachedMap_) {
    return *cachedMap_;
  }
  const auto nodes = GetDataStorage<LocalisationDataStorageNode>();
  Map map;
  map.reserve(nodes.size());
  for (const engine::Ref<LocalisationDataStorageNode>& node : nodes) {
    RequireDistinctLanguages(*node);
    const bool isNew = map.emplace(node->key, node).second;
    if (!isNew) {
      throw engine::DuplicateKeyError("An item with the same key has already been added. Key: " +
                                      node->key);
    }
  }
  // Stored only after all rows have passed the checks. If one throws, cachedMap_ stays empty and
  // the next call builds the map again.
  cachedMap_ = std::move(map);
  return *cachedMap_;
}

std::set<std::string> LocalisationDataStorage::GetLocalisations() const {
  // Collect the languages first, so that the code below doesn't run for each of the many texts.
  std::unordered_set<std::string_view> languages;
  for (const auto& [key, node] : GetMap()) {
    for (const LocalisationDataStorageNode::Localisation& localisation : node->localisationList) {
      languages.insert(localisation.language);
    }
  }
  std::set<std::string> codes;
  for (const std::string_view language : languages) {
    const std::string_view code = GetValidLocalisationCode(engine::ToLower(language));
    if (!code.empty()) {
      // The set merges languages that shorten to the same code: "en-gb" and "en-us" give a single
      // "en" if only "en" is supported.
      codes.emplace(code);
    }
  }
  return codes;
}

std::optional<std::string_view> LocalisationDataStorage::TryGetFallbackLanguageCode(
    std::string_view languageCode) {
  // This check ends the loop in Translate, so it has to come first. Without it, a code without a
  // hyphen would lead back to the default language again and again.
  if (languageCode == GetDefaultLanguage()) {
    return std::nullopt;
  }
  // "en-gb" falls back to "en". A code without a hyphen falls back to the default language.
  const std::size_t lastHyphen = languageCode.rfind('-');
  return lastHyphen != std::string_view::npos ? languageCode.substr(0, lastHyphen)
                                              : GetDefaultLanguage();
}

}  // namespace Brumbold::DataManagement
