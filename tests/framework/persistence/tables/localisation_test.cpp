/*
 * Tests how texts are looked up in a table by key and language, and how a string object caches the
 * result. The first fixture writes a table with one language and a few texts, loads it through a
 * template, and selects a language before each lookup. The tests cover the fallback from a
 * language to a more general one and then to the default, and the errors for duplicates. The
 * second fixture replaces the table with a simple converter, whose results show which language and
 * key were used.
 */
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

// The class of the text rows. It adds no members, so "key" and "localisationList" come from its
// base class.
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
    // Each text covers other cases: "play" has general languages to fall back to, "colour" has
    // both "en-us" and "en", and "lost" has just one very specific language. No language is
    // selected here, which the first test relies on.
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

  // Loads a table with one language and these texts.
  engine::Ref<LocalisationDataStorage> Load(const std::string& rows) {
    // The rows are inserted as JSON text between the brackets of the TestTexts entry, so several
    // rows must be separated by commas.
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

  // Selects the language first, since translating without one is an error. The selection stays in
  // the storage for later calls.
  std::string Translate(std::string_view language, const std::string& key) {
    storage_->SetLanguage(language);
    return storage_->Translate(key);
  }

  engine::Ref<LocalisationDataStorage> storage_;
};

TEST_F(LocalisationTest, NeedsALanguage) {
  EXPECT_THROW(storage_->Translate("loc_test_play"), engine::InvalidOperationError);
}

TEST_F(LocalisationTest, UsesTheExactLanguageIfPossible) {
  // The language is given as "en-US" but stored as "en-us", so case doesn't matter. The exact
  // match wins over "en", which would give "Colour".
  EXPECT_EQ(Translate("en-US", "loc_test_colour"), "Color");
}

TEST_F(LocalisationTest, FallsBackToTheNearestLanguage) {
  // Parts are dropped from the end until a translation is found: "fr-FR" becomes "fr", and
  // "zh-Hant-TW" gets to "zh" in two steps. "en-GB" finds "en" and so never reaches the default,
  // which would give "Color".
  EXPECT_EQ(Translate("fr-FR", "loc_test_play"), "Jouer");
  EXPECT_EQ(Translate("zh-Hant-TW", "loc_test_play"), "玩");
  EXPECT_EQ(Translate("en-GB", "loc_test_colour"), "Colour");
  EXPECT_EQ(Translate("de-DE", "loc_test_play"), "Play") << "\"en-US\" is the default language.";
}

TEST_F(LocalisationTest, ReportsMissingTranslations) {
  // The text has neither "fr" nor the default "en-us". The key is known, so the result reports the
  // gap, with the language in lower case.
  EXPECT_EQ(Translate("fr-FR", "loc_test_lost"), "Missing: fr-fr: loc_test_lost");
}

TEST_F(LocalisationTest, ReturnsUnknownKeysUnchanged) {
  // An unknown key isn't reported as missing, so plain text that is no key can pass through.
  EXPECT_EQ(Translate("fr-FR", "loc_test_none"), "loc_test_none");
}

TEST_F(LocalisationTest, ListsTheSupportedLanguagesOfItsTexts) {
  // One text is also translated into "nn", which isn't supported.
  EXPECT_EQ(storage_->GetLocalisations(),
            std::set<std::string>({"en", "fr", "pt", "zh", "zh-hant"}));
}

TEST_F(LocalisationTest, ShowsTheNameOfALanguage) {
  const auto language = storage_->GetSingleDataStorage<LocalisationDataStorageLanguage>();
  // The index and the list of rows don't affect this name, so 0 and an empty list will do.
  EXPECT_EQ(language->GetDisplayName(0, {}), "en (English)");
}

TEST_F(LocalisationTest, RefusesTwoTextsWithTheSameKey) {
  // The fixture has already loaded a table and a template under these names. They are unloaded
  // first, so that Load doesn't get the old ones.
  engine::GetService<engine::ResourceLibrary>().UnloadAll();
  storage_ = Load(R"({ "key": "a" }, { "key": "a" })");
  // Loading the table succeeds even with duplicates. The error comes when the map from keys to
  // texts is requested.
  EXPECT_THROW(storage_->GetMap(), engine::DuplicateKeyError);
}

TEST_F(LocalisationTest, RefusesTwoTranslationsIntoTheSameLanguage) {
  engine::GetService<engine::ResourceLibrary>().UnloadAll();
  storage_ =
      Load(R"({ "key": "a", "localisationList": [ { "language": "fr" }, { "language": "fr" } ] })");
  // The key is unique here, but "fr" occurs twice within it, which is refused in the same way.
  EXPECT_THROW(storage_->GetMap(), engine::DuplicateKeyError);
}

// Puts the language before the key instead of translating, so "en:play" shows both at once. The
// language is a public member, so that tests can change it behind the back of a string.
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

class LocalisationStringTest : public LocalisationTest {
 protected:
  // Members are initialised after the base class is constructed, so the empty scene has already
  // been started when the object is created.
  engine::Ref<TestConverter> converter_ =
      engine::GetService<engine::Scenes>().CreateObject("Converter")->AddComponent<TestConverter>();
};

TEST_F(LocalisationStringTest, ShowsItsKeyUntilItHasAConverter) {
  LocalisationString text("play");
  // The star marks a key that can't be translated yet. It must disappear once a converter is set,
  // so the marked text may not be kept as a translation.
  EXPECT_EQ(text.GetValue(), "*play");
  text.Initialise(converter_);
  EXPECT_EQ(text.GetValue(), "en:play");
}

TEST_F(LocalisationStringTest, KeepsATranslationUntilRefreshed) {
  LocalisationString text(converter_, "play");
  EXPECT_EQ(text.GetValue(), "en:play");
  converter_->language = "fr";
  // A change of language doesn't reach the string by itself. It keeps its translation until
  // Refresh is called.
  EXPECT_EQ(text.GetValue(), "en:play");
  text.Refresh();
  EXPECT_EQ(text.GetValue(), "fr:play");
}

TEST_F(LocalisationStringTest, CopiesOnlyTheKey) {
  LocalisationString text(converter_, "play");
  EXPECT_EQ(text.GetValue(), "en:play");
  // The source has no converter. The target must keep its own but drop the cached "en:play", or
  // the result would be "*stop" or still "en:play".
  text.Copy(LocalisationString("stop"));
  EXPECT_EQ(text.GetValue(), "en:stop");
}

TEST_F(LocalisationStringTest, StoresOnlyTheKey) {
  engine::JsonContext context;
  // The JSON form is just the key as a text, without an object around it. Neither a converter nor
  // a translation is stored.
  const auto text =
      engine::ReadValue<std::shared_ptr<LocalisationString>>(engine::Json("play"), context);
  EXPECT_EQ(text->GetKey(), "play");
  EXPECT_EQ(engine::WriteValue(text, context), "play");
}

TEST_F(LocalisationStringTest, FormatsKeysBeforeTranslatingThem) {
  // The key gets the prefix "loc_" and lower case. With a section, the parts are joined by an
  // underscore, so "worlds" and "Coming_Soon" become "loc_worlds_coming_soon".
  EXPECT_EQ(LocalisationHelper::LocaliseKey(*converter_, "Coming_Soon"), "en:loc_coming_soon");
  EXPECT_EQ(LocalisationHelper::LocaliseKey(*converter_, "worlds", "Coming_Soon"),
            "en:loc_worlds_coming_soon");
}

}  // namespace LocalisationTests
}  // namespace Brumbold::Localisation
