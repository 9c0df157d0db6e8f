/*
 * Loads the two localisation tables, works out which languages the game supports, and translates
 * keys. Initialisation loads the tables, then collects the languages, and then selects one,
 * because each step uses the result of the one before. A later language change repeats only the
 * selection. Translation asks the game's table first and the template's table second, and copes
 * with either one missing.
 */
#include "template/configuration/template_data_manager.h"

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/base/locale.h"

namespace Template {

using Brumbold::DataManagement::LocalisationDataStorage;
using Brumbold::DataManagement::LocalisationDataStorageLanguage;
using Brumbold::DataManagement::LocalisationDataStorageNode;

void TemplateDataManager::OnInitialise() {
  BaseDataManager::OnInitialise();
  auto& resources = engine::GetService<engine::ResourceLibrary>();
  templateLocalisationData_ = resources.Load<LocalisationDataStorage>("data_template_localisation");
  gameLocalisationData_ = resources.Load<LocalisationDataStorage>("data_game_localisation");
  // Must run before UpdateLanguage, which looks up the current language in supportedLanguages_.
  // With an empty set it would always choose the default.
  ReadLanguages();
  UpdateLanguage();
}

void TemplateDataManager::ReadLanguages() {
  languageNameMap_.clear();
  supportedLanguages_.clear();
  if (!templateLocalisationData_) {
    // Without the template's table there are no names and no supported languages, so
    // UpdateLanguage falls back to the default language.
    return;
  }
  for (const auto& row :
       templateLocalisationData_->GetDataStorage<LocalisationDataStorageLanguage>()) {
    // emplace does not overwrite an existing entry, so a repeated code keeps its first name and is
    // reported by the exception below.
    const bool isNew = languageNameMap_.emplace(row->code, row->languageName).second;
    if (!isNew) {
      throw engine::DuplicateKeyError("The language " + row->code + " is listed twice.");
    }
  }
  if (!gameLocalisationData_) {
    // The names stay available, but no language counts as supported.
    return;
  }
  // A language is supported if it has a name, and translations in both tables.
  const std::set<std::string> templateLanguages = templateLocalisationData_->GetLocalisations();
  for (const std::string& code : gameLocalisationData_->GetLocalisations()) {
    if (templateLanguages.contains(code) && languageNameMap_.contains(code)) {
      supportedLanguages_.insert(code);
    }
  }
}

void TemplateDataManager::UpdateLanguage() {
  namespace Locale = Brumbold::Locale;
  // GetLanguage returns only the language, such as "fr". GetLanguageCode adds the region: "fr-CA".
  if (supportedLanguages_.contains(Locale::GetLanguage())) {
    // Support is checked without the region, but the region is kept: if "fr" is supported, a
    // locale of "fr-CA" gives "fr" here and "fr-CA" in languageCode_. Both fields must change
    // together.
    language_ = Locale::GetLanguage();
    languageCode_ = Locale::GetLanguageCode();
  } else {
    language_ = Locale::defaultLanguage;
    languageCode_ = Locale::defaultLanguageCode;
  }
  for (const Table& table : {templateLocalisationData_, gameLocalisationData_}) {
    if (table) {
      // The tables get the code with the region, not the short language that was checked above.
      table->SetLanguage(languageCode_);
    }
  }
}

std::string TemplateDataManager::ConvertLocalisationText(const std::string& key) const {
  if (gameLocalisationData_) {
    std::string text = gameLocalisationData_->Translate(key);
    // A result equal to the key counts as missing. A game text that is the same as its key
    // therefore also goes on to the template's table.
    const bool isTranslated = text != key;
    if (isTranslated) {
      return text;
    }
  }
  // If the template's table is missing too, the caller gets the key itself as the text.
  return templateLocalisationData_ ? templateLocalisationData_->Translate(key) : key;
}

void TemplateDataManager::LoadRemoteData(std::function<void()> /*onCompleteCallback*/) {
  throw engine::NotImplementedError("The texts come with the game.");
}

// One class for each sheet of the localisation tables. Only data files refer to them.
#define TEMPLATE_LOCALISATION_SHEET(Sheet)                 \
  class Sheet final : public LocalisationDataStorageNode { \
   public:                                                 \
    ENGINE_BASES(Sheet, LocalisationDataStorageNode);      \
  };                                                       \
  ENGINE_REGISTER_TYPE(Sheet)

// Each line defines and registers one class without fields of its own. A new sheet must be added
// before the #undef below.
TEMPLATE_LOCALISATION_SHEET(LocalisationBuildings);
TEMPLATE_LOCALISATION_SHEET(LocalisationChangelog);
TEMPLATE_LOCALISATION_SHEET(LocalisationClasses);
TEMPLATE_LOCALISATION_SHEET(LocalisationFTUE);
TEMPLATE_LOCALISATION_SHEET(LocalisationGdpr);
TEMPLATE_LOCALISATION_SHEET(LocalisationIdle);
TEMPLATE_LOCALISATION_SHEET(LocalisationLoading);
TEMPLATE_LOCALISATION_SHEET(LocalisationLocalNotifications);
TEMPLATE_LOCALISATION_SHEET(LocalisationModifiers);
TEMPLATE_LOCALISATION_SHEET(LocalisationPlayers);
TEMPLATE_LOCALISATION_SHEET(LocalisationTeamNames);
TEMPLATE_LOCALISATION_SHEET(LocalisationTemplate);
TEMPLATE_LOCALISATION_SHEET(LocalisationVideoRewards);
TEMPLATE_LOCALISATION_SHEET(LocalisationWorlds);
TEMPLATE_LOCALISATION_SHEET(LocalisationZones);

#undef TEMPLATE_LOCALISATION_SHEET

}  // namespace Template
