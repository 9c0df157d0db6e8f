/*
 * Gives tests of data-driven panels a scene with a controllable manager and a panel loaded from
 * JSON text. The fixture's constructor makes the manager, OpenPanel writes and loads a storage
 * asset and initialises it with that manager, and Find then looks up nodes in it. Code under test
 * calls the manager through its service interfaces, so a test steers it by its public fields and
 * reads back what it recorded.
 */
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/resource_library.h"
#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_data_storage_asset.h"
#include "framework/ui/data/ui_manager_services.h"
#include "framework/utilities/audio/notification_play_audio_clip.h"
#include "tests/application_fixture.h"

namespace tests {

// Replaces the manager of the user interface, and records the sounds that it should play.
class UiManagerStandIn final : public engine::Component,
                               public Brumbold::Ui::UiManagerServices,
                               public Brumbold::Localisation::ILocalisationConverter {
 public:
  ENGINE_BASES(UiManagerStandIn, engine::Component);

  // Set by the tests that need them.
  engine::Ref<Brumbold::AssetManagement::AssetManager> assetManager;
  engine::Ref<Brumbold::Cache::CacheManager> cacheManager;
  engine::Ref<Brumbold::Ui::StandaloneInputModuleExtended> inputModule;

  float GetDeltaTime() const override { return deltaTime; }
  const engine::Ref<ILocalisationConverter>& GetLocalisationConverter() const override {
    return converter_;
  }
  engine::Event<>& LanguageHasChanged() override { return languageHasChanged_; }
  const engine::Ref<Brumbold::AssetManagement::AssetManager>& GetAssetManager() const override {
    return assetManager;
  }
  const engine::Ref<Brumbold::Cache::CacheManager>& GetCacheManager() const override {
    return cacheManager;
  }
  const engine::Ref<Brumbold::Ui::StandaloneInputModuleExtended>& GetInputModule() const override {
    return inputModule;
  }
  bool IsInputBlocked() const override { return false; }
  bool IsRectangleOccluded(const engine::Rectangle& /*rectangle*/) const override { return false; }
  // This returns the flag without clearing it, so repeated calls keep succeeding until a test sets
  // isTouchAvailable to false.
  bool AcquireSingleTouch() override { return isTouchAvailable; }
  void TriggerSound(Brumbold::Ui::ButtonSound /*sound*/,
                    const std::string& /*identifier*/) override {}
  void Trigger(const Brumbold::NotificationManagement::INotification& notification) override {
    // The concrete type decides the record: a notification to play a clip adds its clip name in
    // order of arrival, and any other type just raises the counter.
    if (const auto* const play =
            dynamic_cast<const Brumbold::NotificationPlayAudioClip*>(&notification)) {
      clips.push_back(play->properties->clipName);
    } else {
      ++otherNotifications;
    }
  }

  const std::string& GetLanguage() const override { return language_; }
  const std::string& GetLanguageCode() const override { return language_; }
  std::string ConvertLocalisationText(const std::string& key) const override {
    // The result shows both the language and the key: "title" becomes "en:title", so a test can
    // tell a converted text from a raw key.
    return language_ + ":" + key;
  }
  void ChangeLanguage(std::string language) {
    // The new language must be stored before the event is raised, because listeners may ask for
    // the language or convert texts while they handle it.
    language_ = std::move(language);
    languageHasChanged_.Raise();
  }

  // A sixteenth is exact in binary, so adding up such steps causes no rounding errors.
  float deltaTime = 1.0f / 16;
  bool isTouchAvailable = true;
  std::vector<std::string> clips;
  int otherNotifications = 0;

 private:
  // The getter returns a reference to a Ref, so a member has to hold this one for as long as the
  // manager exists.
  const engine::Ref<ILocalisationConverter> converter_{this};
  engine::EventSource<> languageHasChanged_;
  std::string language_ = "en";
};

// A panel's nodes, without a scene that shows them.
class UiDataFixture : public ApplicationFixture {
 protected:
  UiDataFixture() {
    StartEmptyScene();
    manager_ =
        engine::GetService<engine::Scenes>().CreateObject("Ui")->AddComponent<UiManagerStandIn>();
  }

  // Opens a panel with these entries, each a class with its nodes.
  void OpenPanel(std::string_view entries) {
    // The entries are pasted in as they are, so they must be a complete JSON array, including its
    // brackets.
    WriteData("resources/panel.json",
              R"({ "type": "UiDataStorageAsset", "mapEntryList": )" + std::string(entries) + "}");
    container_ =
        engine::GetService<engine::ResourceLibrary>().Load<Brumbold::Ui::UiDataStorageAsset>(
            "panel");
    container_->Initialise(manager_);
  }

  // Finds the authored node, not a clone.
  template <typename TNode>
  engine::Ref<TNode> Find(std::string_view identifier) const {
    // The container is unset until OpenPanel has run, so a test must open a panel before it looks
    // for nodes.
    return container_->FindPart(identifier, engine::TypeOf<TNode>()).template As<TNode>();
  }

  engine::Ref<UiManagerStandIn> manager_;
  engine::Ref<Brumbold::Ui::UiDataStorageAsset> container_;
};

}  // namespace tests
