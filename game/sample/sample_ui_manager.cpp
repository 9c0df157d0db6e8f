/*
 * Joins the texts of the user interface to its current language: the text storage is loaded with
 * the scene's assets, and its arrival selects the first language.
 */
#include "game/sample/sample_ui_manager.h"

#include "framework/kernel/initialiser.h"

namespace Game::Sample {

void SampleUiManager::SetLanguage(const std::string& languageCode) {
  // The storage switches before LanguageChanged(), so texts converted in answer to it are already
  // in the new language.
  texts_->SetLanguage(languageCode);
  languageCode_ = languageCode;
  // "fr-FR" becomes "fr". Without a dash, find gives npos and substr keeps the whole code.
  language_ = languageCode.substr(0, languageCode.find('-'));
  LanguageChanged();
}

void SampleUiManager::OnInitialise() {
  UiManager::OnInitialise();
  sounds_ = GetInitialiser()->AcquireManager<Brumbold::Ui::UiSoundManager>();
  SetLocalisationConverter(engine::Ref<SampleUiManager>(this));
}

void SampleUiManager::OnLoadSceneAssets(
    const std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>& parentHandle) {
  UiManager::OnLoadSceneAssets(parentHandle);
  GetAssetManager()->LoadAsset<engine::SceneObject>(
      "sample/storage",
      [this](const engine::Ref<engine::SceneObject>& storage) {
        texts_ = storage->GetComponent<Brumbold::DataManagement::LocalisationDataStorage>();
        SetLanguage("en-US");
      },
      parentHandle);
}

}  // namespace Game::Sample
