#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>

#include "framework/persistence/tables/base_data_manager.h"
#include "framework/persistence/tables/localisation_converter.h"

namespace Template {

// Translates the game's texts. Texts that are missing from the game's own translation table come
// from the template's table.
class TemplateDataManager final : public Brumbold::DataManagement::BaseDataManager,
                                  public Brumbold::Localisation::ILocalisationConverter {
 public:
  ENGINE_BASES(TemplateDataManager, Brumbold::DataManagement::BaseDataManager);

  const std::string& GetLanguage() const override { return language_; }
  const std::string& GetLanguageCode() const override { return languageCode_; }
  std::string ConvertLocalisationText(const std::string& key) const override;

  // Maps codes such as "fr" to the languages' names in their own language.
  const std::map<std::string, std::string>& GetLanguageNameMap() const { return languageNameMap_; }
  // The codes of the languages that the player can choose.
  const std::set<std::string>& GetSupportedLanguages() const { return supportedLanguages_; }
  // Call this when the player has chosen another language.
  void LanguageChanged() { UpdateLanguage(); }

  // Always throws NotImplementedError, because all texts come with the game.
  void LoadRemoteData(std::function<void()> onCompleteCallback) override;

  void OnInitialise() override;

 private:
  using Table = engine::Ref<Brumbold::DataManagement::LocalisationDataStorage>;

  void ReadLanguages();
  void UpdateLanguage();

  // Either table may be missing.
  Table templateLocalisationData_;
  Table gameLocalisationData_;
  std::map<std::string, std::string> languageNameMap_;
  std::set<std::string> supportedLanguages_;
  std::string language_;
  std::string languageCode_;
};

}  // namespace Template
