#include "framework/persistence/assets/asset_mapping.h"

#include "engine/assets/resource_library.h"
#include "tests/application_fixture.h"

namespace Brumbold::AssetManagement {
namespace AssetMappingTests {

using Parameters = AssetMappingQuery::Parameters;
using KeyMap = AssetMapping::KeyMap;

// Winter has a small hat for phones and a large one for all other platforms. Snow is an alias of
// Winter.
AssetMapping Build() {
  AssetMapping mapping;
  const auto platform = std::make_shared<AssetMapping::Parameter>("Platform");
  platform->AddChild("Phone", std::make_shared<AssetMapping::Asset>("Hats/Small"));
  platform->AddChild("default", std::make_shared<AssetMapping::Asset>("Hats/Large"));
  mapping.GetRoot().Modify("Theme");
  mapping.GetRoot().AddChild("Winter", platform);
  mapping.GetRoot().AddChild("Snow", std::make_shared<AssetMapping::Alias>("Winter"));
  mapping.GetRoot().AddChild("default", std::make_shared<AssetMapping::Asset>("Cap"));
  return mapping;
}

void CheckQueries(const AssetMapping& mapping) {
  EXPECT_EQ(mapping.Query(Parameters{}), "cap");
  EXPECT_EQ(mapping.Query(Parameters{{"theme", "summer"}}), "cap");
  EXPECT_EQ(mapping.Query(Parameters{{"theme", "winter"}}), "hats/large");
  EXPECT_EQ(mapping.Query(Parameters{{"theme", "snow"}, {"platform", "phone"}}), "hats/small");
  EXPECT_EQ(mapping.FindAllKeys(AssetMappingQuery(Parameters{{"theme", "winter"}}), "platform"),
            (std::vector<std::string>{"phone", "default"}));
}

TEST(AssetMapping, QueriesUseTheGivenValuesOrTheDefault) {
  const AssetMapping mapping = Build();
  CheckQueries(mapping);
  mapping.GetRoot().RemoveChild("DEFAULT");
  try {
    static_cast<void>(mapping.Query(Parameters{{"theme", "summer"}}));
    FAIL();
  } catch (const AssetMappingNotFoundException& error) {
    EXPECT_TRUE(std::string_view(error.what())
                    .starts_with("Cannot find value for parameter \"theme\" (/theme=summer). "));
  }
  EXPECT_THROW(static_cast<void>(mapping.FindAllKeys({}, "platform")),
               AssetMappingNotFoundException);
}

TEST(AssetMapping, ReverseQueriesFindTheKeysOfAnAsset) {
  const AssetMapping mapping = Build();
  EXPECT_EQ(mapping.ReverseQuery("hats/large", true),
            (KeyMap{{"platform", {"default"}}, {"theme", {"winter", "snow"}}}));
  EXPECT_EQ(mapping.ReverseQuery("theme", "hats/large", false), (AssetMapping::KeySet{"winter"}));
  EXPECT_EQ(mapping.ReverseQuery("theme", "", true, {{"platform", "none"}}),
            (AssetMapping::KeySet{"default"}));
  EXPECT_EQ(mapping.ReverseQueryGroup("platform", false),
            (KeyMap{{"platform", {"phone"}}, {"theme", {"winter"}}}));
  EXPECT_TRUE(mapping.ReverseQuery("theme", "none", true).empty());
}

TEST(AssetMapping, SurvivesSerialisation) {
  AssetMapping read(Build().Serialise());
  CheckQueries(read);
  // Refuses malformed text, and objects of classes that have no place in a mapping.
  for (const char* const text :
       {"", "null", R"({"Name":"root","Children":{"a":null}})",
        R"({"Name":"root","Children":{"a":{"$type":"AssetMappingStorage"}}})"}) {
    EXPECT_THROW(read.Deserialise(text), engine::FormatError) << text;
  }
  CheckQueries(read);
}

class AssetMappingStorageTest : public tests::ApplicationFixture {};

TEST_F(AssetMappingStorageTest, ReadsItsTextAsset) {
  WriteData("resources/hats.txt", Build().Serialise());
  WriteData("resources/storage.json", R"({ "object": { "name": "Storage", "components": [
      { "type": "AssetMappingStorage", "asset": "hats" } ] } })");
  const auto storage =
      engine::GetService<engine::ResourceLibrary>().Load<AssetMappingStorage>("storage");
  EXPECT_EQ(&storage->GetAssetMapping(), &storage->GetAssetMapping());
  CheckQueries(storage->GetAssetMapping());
}

}  // namespace AssetMappingTests
}  // namespace Brumbold::AssetManagement
