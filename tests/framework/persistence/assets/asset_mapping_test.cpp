#include "framework/persistence/assets/asset_mapping.h"

#include "engine/assets/resource_library.h"
#include "tests/application_fixture.h"

namespace Brumbold::AssetManagement {
namespace AssetMappingTests {

using Parameters = AssetMappingQuery::Parameters;
using KeyMap = AssetMapping::KeyMap;

// Builds this mapping, in which "snow" is an alias of "winter":
//
//   theme
//     winter, snow: platform
//       phone: hats/small
//       default: hats/large
//     default: cap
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
}

TEST(AssetMapping, ThrowsIfThereIsNoDefaultForAMissingValue) {
  // The mapping first looks up the theme, and then, for some themes, the platform.
  AssetMapping mapping = Build();
  // Remove the branch "default". Names ignore the letter case.
  mapping.GetRoot().RemoveChild("DEFAULT");
  try {
    static_cast<void>(mapping.Query(Parameters{{"theme", "summer"}}));
    FAIL() << "There is no asset for the summer.";
  } catch (const AssetMappingNotFoundException& error) {
    EXPECT_TRUE(std::string_view(error.what())
                    .starts_with("Cannot find value for parameter \"theme\" (/theme=summer). "));
  }
  EXPECT_THROW(static_cast<void>(mapping.FindAllKeys({}, "platform")),
               AssetMappingNotFoundException)
      << "The query lacks a value for the theme.";
}

TEST(AssetMapping, ReverseQueriesFindTheKeysOfAnAsset) {
  constexpr bool withAlias = true;
  constexpr bool withoutAlias = false;
  const std::string anyAsset;
  // The mapping first looks up the theme, and then, in winter, the platform:
  //
  //   winter (alias: snow), phone    hats/small
  //   winter (alias: snow), default  hats/large
  //   default                        cap
  const AssetMapping mapping = Build();
  EXPECT_EQ(mapping.ReverseQuery("hats/large", withAlias),
            (KeyMap{{"platform", {"default"}}, {"theme", {"winter", "snow"}}}));
  EXPECT_EQ(mapping.ReverseQuery("theme", "hats/large", withoutAlias),
            AssetMapping::KeySet{"winter"});
  EXPECT_EQ(mapping.ReverseQuery("theme", anyAsset, withAlias, {{"platform", "none"}}),
            AssetMapping::KeySet{"default"})
      << "Only the cap doesn't depend on the platform.";
  EXPECT_TRUE(mapping.ReverseQuery("theme", "no such asset", withAlias).empty());
}

TEST(AssetMapping, ReverseGroupQueriesFindTheFirstAssetBelowAParameter) {
  constexpr bool withoutAlias = false;
  // Only the theme "winter" depends on the platform. Its platforms are "phone" and "default".
  EXPECT_EQ(Build().ReverseQueryGroup("platform", withoutAlias),
            (KeyMap{{"platform", {"phone"}}, {"theme", {"winter"}}}));
}

TEST(AssetMapping, SurvivesSerialisation) {
  CheckQueries(AssetMapping(Build().Serialise()));
}

TEST(AssetMapping, KeepsItsTreeIfTheNewTextIsInvalid) {
  AssetMapping mapping = Build();
  const std::string nullBranch = R"({"Name":"root","Children":{"a":null}})";
  const std::string branchOfWrongClass =
      R"({"Name":"root","Children":{"a":{"$type":"AssetMappingStorage"}}})";
  for (const std::string& text :
       {std::string(), std::string("null"), nullBranch, branchOfWrongClass}) {
    EXPECT_THROW(mapping.Deserialise(text), engine::FormatError) << text;
  }
  // The tree from Build must still give the right answers.
  CheckQueries(mapping);
}

class AssetMappingStorageTest : public tests::ApplicationFixture {};

TEST_F(AssetMappingStorageTest, ReadsItsTextAssetOnlyOnce) {
  WriteData("resources/hats.txt", Build().Serialise());
  WriteData("resources/storage.json", R"({ "object": { "name": "Storage", "components": [
      { "type": "AssetMappingStorage", "asset": "hats" } ] } })");
  const auto storage =
      engine::GetService<engine::ResourceLibrary>().Load<AssetMappingStorage>("storage");
  CheckQueries(storage->GetAssetMapping());

  storage->GetAssetMapping().GetRoot().RemoveChild("winter");
  EXPECT_EQ(storage->GetAssetMapping().Query(Parameters{{"theme", "winter"}}), "cap")
      << "The text was read again, which has brought back the removed branch.";
}

}  // namespace AssetMappingTests
}  // namespace Brumbold::AssetManagement
