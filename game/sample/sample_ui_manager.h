/*
 * Declares the manager that gives the panels their sounds and translated texts, and the loading
 * screen manager that acquires it. The UI manager is its own localisation converter: it registers
 * itself when it is initialised and passes each key on to the text storage. Both forms of the
 * language are empty until that storage has loaded.
 */
#pragma once

#include <string>

#include "framework/persistence/tables/localisation_data_storage.h"
#include "framework/ui/panels/loading_screen_manager.h"
#include "framework/ui/widgets/ui_sound_manager.h"

namespace Game::Sample {

// The sample's user interface, with its sounds and its texts in two languages.
class SampleUiManager final : public Brumbold::Ui::UiManager,
                              public Brumbold::Localisation::ILocalisationConverter {
 public:
  ENGINE_BASES(SampleUiManager, UiManager);

  // All texts on the screen follow at once.
  void SetLanguage(const std::string& languageCode);

  const std::string& GetLanguage() const override { return language_; }
  const std::string& GetLanguageCode() const override { return languageCode_; }
  // Needs texts_, so no text can be converted before the storage has arrived.
  std::string ConvertLocalisationText(const std::string& key) const override {
    return texts_->Translate(key);
  }

  void OnInitialise() override;
  void OnLoadSceneAssets(
      const std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>& parentHandle) override;

 protected:
  engine::Ref<Brumbold::Ui::UiSoundManager> GetSoundManager() const override { return sounds_; }

 private:
  engine::Ref<Brumbold::Ui::UiSoundManager> sounds_;
  engine::Ref<Brumbold::DataManagement::LocalisationDataStorage> texts_;
  // The part of languageCode_ before the dash, such as "en" for "en-US". SetLanguage sets both, so
  // they stay in step.
  std::string language_;
  std::string languageCode_;
};

// Settles two choices for its base class: which scene is the loading screen and which type of UI
// manager is used.
class SampleLoadingScreenManager final : public Brumbold::Ui::LoadingScreenManager {
 public:
  ENGINE_BASES(SampleLoadingScreenManager, LoadingScreenManager);

 protected:
  std::string GetLoadingScreenSceneName() const override { return "ScreenLoading"; }
  engine::Ref<Brumbold::Ui::UiManager> AcquireUiManager() override {
    return GetInitialiser()->AcquireManager<SampleUiManager>();
  }
};

}  // namespace Game::Sample
