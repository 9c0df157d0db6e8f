/*
 * Writes small tables as resource files, loads them through a data manager and checks which table
 * answers, who owns the loaded objects and what happens on a second load or after a shutdown.
 * Loading finishes only after some frames, so each load is followed by RunFrames before a test
 * looks for rows or translations. A separate fixture encrypts and decrypts a text with AES and
 * needs no scene.
 */
#include "framework/persistence/tables/base_data_manager.h"

#include "engine/type/type_builder.h"
#include "framework/kernel/scene_manager.h"
#include "framework/persistence/values/aes_helper.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold::DataManagement {
namespace BaseDataManagerTests {

class TestPrice final : public MetaDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<TestPrice>& type) {
    type.Base<MetaDataStorageNode>();
    ENGINE_MEMBERS(TestPrice, price);
  }
  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return "Price";
  }

  int price = 0;
};
// The table files refer to this type by its name, as the text "TestPrice", so the type has to be
// registered to be found.
ENGINE_REGISTER_TYPE(TestPrice);

// The using declarations make the inherited loading and lookup methods public, so that the tests
// can call them directly.
class TestDataManager final : public BaseDataManager {
 public:
  static void Describe(engine::TypeBuilder<TestDataManager>& type) { type.Base<BaseDataManager>(); }

  using BaseDataManager::GetMetaDataStorage;
  using BaseDataManager::LoadLocalisationStorage;
  using BaseDataManager::LoadLocalLocalisationStorage;
  using BaseDataManager::LoadMetaDataStorage;

  void LoadRemoteData(std::function<void()> onCompleteCallback) override { onCompleteCallback(); }
};

constexpr int cheapPrice = 1;
constexpr int dearPrice = 100;

class DataManagerTest : public tests::ManagerFixture {
 protected:
  // Both tables are only written here. Each test loads those it needs, and in the order it needs.
  DataManagerTest() {
    WritePriceTable("cheap", cheapPrice);
    WritePriceTable("dear", dearPrice);
    StartScene<SceneManager, TestDataManager>();
  }

  // Writes a table with a single row, and the template that refers to it.
  void WritePriceTable(const std::string& name, int price) {
    // The rows are grouped by the name of their type. The template written below finds this file
    // by its name without folder and extension, for example "cheap_rows".
    WriteData("resources/" + name + "_rows.json",
              R"({ "type": "MetaDataStorageAsset", "mapEntryList": [
                   { "key": "TestPrice", "value": [ { "price": )" +
                  std::to_string(price) + " } ] } ] }");
    WriteData("resources/" + name + ".json", R"({ "object": { "name": "Prices", "components": [
        { "type": "MetaDataStorage", "asset": ")" +
                                                 name + R"(_rows" } ] } })");
  }

  // Waits until the table is ready, so two calls in a row also fix the order of the tables.
  void LoadPrices(const std::string& name) {
    Get<TestDataManager>().LoadMetaDataStorage(nullptr, name);
    RunFrames(3);
  }

  int GetPrice() { return Get<TestDataManager>().GetMetaDataStorage<TestPrice>().at(0)->price; }
};

TEST_F(DataManagerTest, FindsRowsInTheFirstTableThatHasThem) {
  LoadPrices("dear");
  LoadPrices("cheap");
  // The table that was loaded first wins, so the price is 100. Neither the later table nor the
  // lower price of 1 matters.
  EXPECT_EQ(GetPrice(), dearPrice);
}

TEST_F(DataManagerTest, LoadedTablesBecomeChildrenOfTheManager) {
  LoadPrices("dear");
  LoadPrices("cheap");
  EXPECT_EQ(Get<TestDataManager>().GetSceneObject()->GetChildCount(), 2u);
}

TEST_F(DataManagerTest, RefusesToLoadATableTwice) {
  LoadPrices("dear");
  LoadPrices("dear");
  // The load call itself doesn't throw. The failure is reported while the frames run.
  EXPECT_EQ(TakeExceptions().size(), 1u) << "The second load should fail.";
  EXPECT_EQ(Get<TestDataManager>().GetSceneObject()->GetChildCount(), 1u);
  // The number of children alone would miss a second copy that was created but never attached to
  // the manager, so the test also searches all scenes.
  EXPECT_EQ(engine::GetService<engine::Scenes>().FindComponents<MetaDataStorage>().size(), 1u)
      << "The second copy should be destroyed.";
}

TEST_F(DataManagerTest, ThrowsIfNoTableHasTheRows) {
  TestDataManager& data = Get<TestDataManager>();
  EXPECT_THROW(data.GetMetaDataStorage<TestPrice>(), engine::ArgumentError);
  // This is a table of metadata, not of application data.
  LoadPrices("cheap");
  // EXPECT_THROW would check only the type of the error. Catching it here allows the test to
  // compare the message, which has to name the missing type.
  try {
    data.GetSingleApplicationDataStorage<TestPrice>();
    FAIL() << "There should be no application data.";
  } catch (const engine::ArgumentError& error) {
    EXPECT_STREQ(error.what(),
                 "The data type you are looking for was not found in any of the application data "
                 "sheets: TestPrice");
  }
}

TEST_F(DataManagerTest, ReloadsItsTablesAfterAShutdown) {
  LoadPrices("cheap");
  // This scene doesn't ask for the data manager, which is therefore shut down together with its
  // tables.
  StartScene<SceneManager>();
  EXPECT_TRUE(engine::GetService<engine::Scenes>().FindComponents<MetaDataStorage>().empty());
  StartScene<SceneManager, TestDataManager>();
  // The same name must be accepted again. A record of loaded tables that outlived the shutdown
  // would refuse it as a duplicate.
  LoadPrices("cheap");
  EXPECT_EQ(GetPrice(), cheapPrice);
}

TEST_F(DataManagerTest, UsesTheLocalTranslationsUntilOthersAreLoaded) {
  // This table is loaded twice. It is empty, so Translate returns each key unchanged.
  WriteData("resources/texts_rows.json", R"({ "type": "LocalisationDataStorageAsset" })");
  WriteData("resources/texts.json", R"({ "object": { "name": "Texts", "components": [
      { "type": "LocalisationDataStorage", "asset": "texts_rows" } ] } })");
  TestDataManager& data = Get<TestDataManager>();
  // The latest table is looked up at each call, so the same lambda serves the local table first
  // and the other one later.
  const auto setLanguageOfLatestTable = [&data] {
    const auto storages = data.GetSceneObject()->GetComponentsInChildren<LocalisationDataStorage>();
    storages.back()->SetLanguage("fr");
  };
  EXPECT_THROW(data.Translate("key"), engine::NullReferenceError) << "No table is loaded yet.";

  data.LoadLocalLocalisationStorage(nullptr, "texts");
  RunFrames(3);
  setLanguageOfLatestTable();
  EXPECT_EQ(data.Translate("key"), "key");

  data.LoadLocalisationStorage(nullptr, "texts");
  RunFrames(3);
  // The local table has a language and would still return "key". The exception therefore shows
  // that the new table has taken over, and its type differs from the one for a missing table.
  EXPECT_THROW(data.Translate("key"), engine::InvalidOperationError)
      << "The new table should be used, which has no language yet.";
  setLanguageOfLatestTable();
  EXPECT_EQ(data.Translate("key"), "key");
}

class AesHelperTest : public testing::Test {
 protected:
  // With 16 bytes this is a key for AES-128. The initialisation vector below has to be as long as
  // one AES block, which is also 16 bytes.
  const std::vector<std::uint8_t> key_ = std::vector<std::uint8_t>(16, 7);
  const std::vector<std::uint8_t> initialisationVector_ = std::vector<std::uint8_t>(16, 9);
};

TEST_F(AesHelperTest, DecryptsWhatItHasEncrypted) {
  using namespace Cryptography::AesHelper;
  // The text has 7 characters but 8 bytes in UTF-8. Code that confused the two lengths would lose
  // the last letter.
  const Base64String encrypted = EncryptStringToBase64("Älteste", key_, initialisationVector_);
  EXPECT_EQ(DecryptStringFromBase64(encrypted, key_, initialisationVector_), "Älteste");
}

TEST_F(AesHelperTest, RefusesAnEmptyText) {
  try {
    Cryptography::AesHelper::EncryptStringToBytes("", key_, initialisationVector_);
    FAIL() << "The empty text should be refused.";
  } catch (const engine::ArgumentError& error) {
    // The message has to name the parameter, which distinguishes the empty text from an error
    // about the key or the vector.
    EXPECT_NE(std::string(error.what()).find("plainText"), std::string::npos) << error.what();
  }
}

}  // namespace BaseDataManagerTests
}  // namespace Brumbold::DataManagement
