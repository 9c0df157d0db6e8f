#include "template/configuration/template_data_manager.h"

#include "tests/template/game/boot_fixture.h"

namespace Template {
namespace TemplateDataManagerTests {

class TemplateDataManagerTest : public tests::BootFixture {
 protected:
  TemplateDataManagerTest() {
    const auto write = [this](const std::string& name, const std::string& entries) {
      WriteData("resources/" + name + ".json", R"({ "object": { "name": "Table", "components": [
          { "type": "LocalisationDataStorage", "asset": "tables/)" +
                                                   name + R"(" } ] } })");
      WriteData(
          "resources/tables/" + name + ".json",
          R"({ "type": "LocalisationDataStorageAsset", "mapEntryList": [ )" + entries + " ] }");
    };
    write("data_template_localisation",
          R"({ "key": "LocalisationDataStorageLanguage", "value": [ { "code": "en" },
                 { "code": "fr" } ] },
             { "key": "LocalisationTemplate", "value": [
                 { "key": "loc_both", "localisationList": [
                     { "language": "en-us", "translation": "template" },
                     { "language": "fr", "translation": "modèle" } ] },
                 { "key": "loc_one", "localisationList": [
                     { "language": "en-us", "translation": "one" } ] } ] })");
    write("data_game_localisation",
          R"({ "key": "LocalisationTemplate", "value": [ { "key": "loc_both", "localisationList": [
                     { "language": "en-us", "translation": "game" },
                     { "language": "de", "translation": "Spiel" },
                     { "language": "fr", "translation": "jeu" } ] } ] })");
  }
};

TEST_F(TemplateDataManagerTest, GameTextsOverrideTemplateTexts) {
  engine::GetService<engine::DeviceFacts>().values.language = "fr";
  engine::GetService<engine::DeviceFacts>().values.country = "CA";
  Boot();
  const TemplateDataManager& texts = *GetInitialiser().GetDataManager();
  EXPECT_EQ(texts.GetLanguageCode(), "fr-CA");
  EXPECT_EQ(texts.ConvertLocalisationText("loc_both"), "jeu");
  EXPECT_EQ(texts.ConvertLocalisationText("loc_one"), "one");
  EXPECT_EQ(texts.ConvertLocalisationText("loc_none"), "loc_none");
}

TEST_F(TemplateDataManagerTest, FallsBackToEnglishForAnUnsupportedLanguage) {
  engine::GetService<engine::DeviceFacts>().values.language = "de";
  Boot();
  const TemplateDataManager& texts = *GetInitialiser().GetDataManager();
  EXPECT_EQ(texts.GetSupportedLanguages(), (std::set<std::string>{"en", "fr"}));
  EXPECT_EQ(texts.GetLanguageCode(), "en-US");
  EXPECT_EQ(texts.ConvertLocalisationText("loc_both"), "game");
}

}  // namespace TemplateDataManagerTests
}  // namespace Template
