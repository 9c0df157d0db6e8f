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
ENGINE_REGISTER_TYPE(TestPrice);

class TestDataManager final : public BaseDataManager {
 public:
  static void Describe(engine::TypeBuilder<TestDataManager>& type) { type.Base<BaseDataManager>(); }

  using BaseDataManager::GetMetaDataStorage;
  using BaseDataManager::LoadLocalisationStorage;
  using BaseDataManager::LoadLocalLocalisationStorage;
  using BaseDataManager::LoadMetaDataStorage;

  void LoadRemoteData(std::function<void()> onCompleteCallback) override { onCompleteCallback(); }
};

class DataManagerTest : public tests::ManagerFixture {
 protected:
  DataManagerTest() {
    for (const std::string name : {"cheap", "dear"}) {
      const std::string price = name == "cheap" ? "1" : "100";
      WriteData("resources/" + name + "_rows.json",
                R"({ "type": "MetaDataStorageAsset", "mapEntryList": [
                     { "key": "TestPrice", "value": [ { "price": )" +
                    price + " } ] } ] }");
      WriteData("resources/" + name + ".json", R"({ "object": { "name": "Prices", "components": [
          { "type": "MetaDataStorage", "asset": ")" +
                                                   name + R"(_rows" } ] } })");
    }
    StartScene<SceneManager, TestDataManager>();
  }

  int GetPrice() { return Get<TestDataManager>().GetMetaDataStorage<TestPrice>().at(0)->price; }
};

TEST_F(DataManagerTest, FindsRowsInTheFirstTableThatHasThem) {
  TestDataManager& data = Get<TestDataManager>();
  EXPECT_THROW(data.GetMetaDataStorage<TestPrice>(), engine::ArgumentError);
  data.LoadMetaDataStorage(nullptr, "dear");
  RunFrames(3);
  data.LoadMetaDataStorage(nullptr, "cheap");
  RunFrames(3);
  EXPECT_EQ(GetPrice(), 100);
  EXPECT_EQ(data.GetSceneObject()->GetChildCount(), 2u);

  // A table that is already loaded is refused.
  data.LoadMetaDataStorage(nullptr, "dear");
  RunFrames(3);
  EXPECT_EQ(TakeExceptions().size(), 1u);
  EXPECT_EQ(data.GetSceneObject()->GetChildCount(), 2u);
  EXPECT_EQ(engine::GetService<engine::Scenes>().FindComponents<MetaDataStorage>().size(), 2u);

  try {
    data.GetSingleApplicationDataStorage<TestPrice>();
    FAIL();
  } catch (const engine::ArgumentError& error) {
    EXPECT_STREQ(error.what(),
                 "The data type you are looking for was not found in any of the application data "
                 "sheets: TestPrice");
  }
}

TEST_F(DataManagerTest, ReloadsItsTablesAfterAShutdown) {
  Get<TestDataManager>().LoadMetaDataStorage(nullptr, "cheap");
  RunFrames(3);
  StartScene<SceneManager>();
  EXPECT_TRUE(engine::GetService<engine::Scenes>().FindComponents<MetaDataStorage>().empty());
  StartScene<SceneManager, TestDataManager>();
  Get<TestDataManager>().LoadMetaDataStorage(nullptr, "cheap");
  RunFrames(3);
  EXPECT_EQ(GetPrice(), 1);
}

TEST_F(DataManagerTest, UsesTheLocalTranslationsUntilOthersAreLoaded) {
  WriteData("resources/texts_rows.json", R"({ "type": "LocalisationDataStorageAsset" })");
  WriteData("resources/texts.json", R"({ "object": { "name": "Texts", "components": [
      { "type": "LocalisationDataStorage", "asset": "texts_rows" } ] } })");
  TestDataManager& data = Get<TestDataManager>();
  EXPECT_THROW(data.Translate("key"), engine::NullReferenceError);
  const auto translate = [&data] {
    const auto storages = data.GetSceneObject()->GetComponentsInChildren<LocalisationDataStorage>();
    storages.back()->SetLanguage("fr");
    return data.Translate("key");
  };
  data.LoadLocalLocalisationStorage(nullptr, "texts");
  RunFrames(3);
  EXPECT_EQ(translate(), "key");
  data.LoadLocalisationStorage(nullptr, "texts");
  RunFrames(3);
  EXPECT_THROW(data.Translate("key"), engine::InvalidOperationError);
  EXPECT_EQ(translate(), "key");
}

TEST(AesHelperTest, EncryptsAndDecryptsText) {
  using namespace Cryptography::AesHelper;
  const std::vector<std::uint8_t> key(16, 7);
  const std::vector<std::uint8_t> vector(16, 9);
  EXPECT_EQ(DecryptStringFromBase64(EncryptStringToBase64("Älteste", key, vector), key, vector),
            "Älteste");
  try {
    EncryptStringToBytes("", key, vector);
    FAIL();
  } catch (const engine::ArgumentError& error) {
    EXPECT_NE(std::string(error.what()).find("plainText"), std::string::npos);
  }
}

}  // namespace BaseDataManagerTests
}  // namespace Brumbold::DataManagement
