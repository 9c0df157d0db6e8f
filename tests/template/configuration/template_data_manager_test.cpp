/*
 * Checks how the translations of two tables are combined and how the device's language selects
 * among them. The fixture writes both tables in its constructor, so they exist before a test body
 * runs. Each test then sets the device facts, calls Boot, and only afterwards asks the initialiser
 * for the data manager.
 */
#include "template/configuration/template_data_manager.h"

#include "tests/template/game/boot_fixture.h"

namespace Template {
namespace TemplateDataManagerTests {

class TemplateDataManagerTest : public tests::BootFixture {
 protected:
  TemplateDataManagerTest() {
    WriteTable("data_template_localisation",
               R"({ "key": "LocalisationDataStorageLanguage", "value": [ { "code": "en" },
                      { "code": "fr" } ] },
                  { "key": "LocalisationTemplate", "value": [
                      { "key": "loc_in_both_tables", "localisationList": [
                          { "language": "en-us", "translation": "template" },
                          { "language": "fr", "translation": "modèle" } ] },
                      { "key": "loc_only_in_template", "localisationList": [
                          { "language": "en-us", "translation": "one" } ] } ] })");
    // This table lists no supported languages. Its German text therefore exists without "de"
    // becoming a supported language.
    WriteTable("data_game_localisation",
               R"({ "key": "LocalisationTemplate", "value": [
                      { "key": "loc_in_both_tables", "localisationList": [
                          { "language": "en-us", "translation": "game" },
                          { "language": "de", "translation": "Spiel" },
                          { "language": "fr", "translation": "jeu" } ] } ] })");
  }

  // Writes a translation table. It consists of a prefab and an asset with the entries.
  void WriteTable(const std::string& name, const std::string& entries) {
    // The prefab refers to the asset without the "resources/" directory and the ".json" ending,
    // while the file itself needs both. For "data_game_localisation", the reference is
    // "tables/data_game_localisation".
    const std::string asset = "tables/" + name;
    WriteData("resources/" + name + ".json",
              R"({ "object": { "name": "Table", "components": [
                     { "type": "LocalisationDataStorage", "asset": ")" +
                  asset + R"(" } ] } })");
    // The entries are pasted between the brackets unchanged, so they must be JSON objects
    // separated by commas.
    WriteData("resources/" + asset + ".json",
              R"({ "type": "LocalisationDataStorageAsset", "mapEntryList": [ )" + entries + " ] }");
  }
};

TEST_F(TemplateDataManagerTest, GameTextsOverrideTemplateTexts) {
  // The table lists only "fr", so a match on the language is enough, and the country is still kept
  // in the resulting "fr-CA".
  engine::GetService<engine::DeviceFacts>().values.language = "fr";
  engine::GetService<engine::DeviceFacts>().values.country = "CA";
  Boot();
  const TemplateDataManager& texts = *GetInitialiser().GetDataManager();
  EXPECT_EQ(texts.GetLanguageCode(), "fr-CA");
  EXPECT_EQ(texts.ConvertLocalisationText("loc_in_both_tables"), "jeu")
      << "The template's translation is \"modèle\".";
  EXPECT_EQ(texts.ConvertLocalisationText("loc_only_in_template"), "one")
      << "A text without a French translation stays English.";
  EXPECT_EQ(texts.ConvertLocalisationText("loc_missing"), "loc_missing")
      << "An unknown key should stay as it is.";
}

TEST_F(TemplateDataManagerTest, FallsBackToEnglishForAnUnsupportedLanguage) {
  // No country is set here. The "US" in the expected code comes with the fallback to English.
  engine::GetService<engine::DeviceFacts>().values.language = "de";
  Boot();
  const TemplateDataManager& texts = *GetInitialiser().GetDataManager();
  EXPECT_EQ(texts.GetSupportedLanguages(), (std::set<std::string>{"en", "fr"}))
      << "Only the game's own table has German texts.";
  EXPECT_EQ(texts.GetLanguageCode(), "en-US");
  EXPECT_EQ(texts.ConvertLocalisationText("loc_in_both_tables"), "game")
      << "The German text is \"Spiel\".";
}

}  // namespace TemplateDataManagerTests
}  // namespace Template
