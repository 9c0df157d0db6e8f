#include "engine/assets/resource_library.h"

#include "engine/type/type_builder.h"
#include "framework/persistence/tables/localisation_data_storage.h"
#include "framework/persistence/tables/localisation_helper.h"
#include "framework/persistence/tables/localisation_string.h"
#include "tests/application_fixture.h"

namespace Brumbold::Localisation {
namespace LocalisationTests {

using DataManagement::LocalisationDataStorage;
using DataManagement::LocalisationDataStorageLanguage;
using DataManagement::LocalisationDataStorageNode;

class TestTexts final : public LocalisationDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<TestTexts>& type) {
    type.Base<LocalisationDataStorageNode>();
  }
};
ENGINE_REGISTER_TYPE(TestTexts);

class LocalisationTest : public tests::ApplicationFixture {
 protected:
  LocalisationTest() {
    StartEmptyScene();
    storage_ = Load(R"(
      { "key": "loc_test_play", "localisationList": [
          { "language": "en-us", "translation": "Play" },
          { "language": "fr", "translation": "Jouer" },
          { "language": "zh", "translation": "玩" } ] },
      { "key": "loc_test_colour", "localisationList": [
          { "language": "en-us", "translation": "Color" },
          { "language": "en", "translation": "Colour" },
          { "language": "nn", "translation": "Farge" },
          { "language": "pt-br", "translation": "Cor" } ] },
      { "key": "loc_test_lost", "localisationList": [
          { "language": "zh-hant-tw", "translation": "失" } ] })");
  }

  engine::Ref<LocalisationDataStorage> Load(const std::string& rows) {
    WriteData("resources/texts.json", R"({ "type": "LocalisationDataStorageAsset", "mapEntryList": [
      { "key": "LocalisationDataStorageLanguage", "value": [
          { "code": "en", "languageName": "English", "currencySymbols": "$" } ] },
      { "key": "TestTexts", "value": [)" + rows +
                                          "] } ] }");
    WriteData("resources/storage.json", R"({ "object": { "name": "Storage", "components": [
        { "type": "LocalisationDataStorage", "asset": "texts" } ] } })");
    return engine::GetService<engine::ResourceLibrary>()
        .Load<engine::SceneObject>("storage")
        ->GetComponent<LocalisationDataStorage>();
  }

  std::string Translate(std::string_view language, const std::string& key) {
    storage_->SetLanguage(language);
    return storage_->Translate(key);
  }

  engine::Ref<LocalisationDataStorage> storage_;
};

TEST_F(LocalisationTest, FallsBackToTheNearestLanguage) {
  EXPECT_THROW(storage_->Translate("loc_test_play"), engine::InvalidOperationError);
  EXPECT_EQ(Translate("fr-FR", "loc_test_play"), "Jouer");
  EXPECT_EQ(Translate("zh-Hant-TW", "loc_test_play"), "玩");
  EXPECT_EQ(Translate("de-DE", "loc_test_play"), "Play");
  EXPECT_EQ(Translate("en-GB", "loc_test_colour"), "Colour");
  EXPECT_EQ(Translate("en-US", "loc_test_colour"), "Color");
  EXPECT_EQ(Translate("fr-FR", "loc_test_lost"), "Missing: fr-fr: loc_test_lost");
  EXPECT_EQ(Translate("fr-FR", "loc_test_none"), "loc_test_none");
}

TEST_F(LocalisationTest, KnowsItsLanguages) {
  EXPECT_EQ(storage_->GetLocalisations(),
            std::set<std::string>({"en", "fr", "pt", "zh", "zh-hant"}));
  const auto language = storage_->GetSingleDataStorage<LocalisationDataStorageLanguage>();
  EXPECT_EQ(language->GetDisplayName(0, {}), "en (English)");
}

TEST_F(LocalisationTest, RefusesDuplicateTexts) {
  for (const std::string twice : {
           R"({ "key": "a" }, { "key": "a" })",
           R"({ "key": "a", "localisationList": [ { "language": "fr" }, { "language": "fr" } ] })",
       }) {
    engine::GetService<engine::ResourceLibrary>().UnloadAll();
    EXPECT_THROW(Load(twice)->GetMap(), engine::DuplicateKeyError);
  }
}

class TestConverter final : public engine::Component, public ILocalisationConverter {
 public:
  static void Describe(engine::TypeBuilder<TestConverter>& type) { type.Base<engine::Component>(); }

  const std::string& GetLanguage() const override { return language; }
  const std::string& GetLanguageCode() const override { return language; }
  std::string ConvertLocalisationText(const std::string& key) const override {
    return language + ":" + key;
  }

  std::string language = "en";
};

TEST_F(LocalisationTest, KeepsATranslationUntilRefreshed) {
  const auto converter =
      engine::GetService<engine::Scenes>().CreateObject("Converter")->AddComponent<TestConverter>();
  LocalisationString text("play");
  EXPECT_EQ(text.GetValue(), "*play");
  text.Initialise(converter);
  EXPECT_EQ(text.GetValue(), "en:play");
  converter->language = "fr";
  EXPECT_EQ(text.GetValue(), "en:play");
  text.Refresh();
  EXPECT_EQ(text.GetValue(), "fr:play");
  engine::JsonContext context;
  const auto shared =
      engine::ReadValue<std::shared_ptr<LocalisationString>>(engine::Json("play"), context);
  EXPECT_EQ(shared->GetKey(), "play");
  EXPECT_EQ(engine::WriteValue(shared, context), "play");

  text.Copy(LocalisationString("stop"));
  EXPECT_EQ(text.GetValue(), "fr:stop");

  EXPECT_EQ(LocalisationHelper::LocaliseKey(*converter, "Coming_Soon"), "fr:loc_coming_soon");
  EXPECT_EQ(LocalisationHelper::LocaliseKey(*converter, "worlds", "Coming_Soon"),
            "fr:loc_worlds_coming_soon");
}

}  // namespace LocalisationTests
}  // namespace Brumbold::Localisation
