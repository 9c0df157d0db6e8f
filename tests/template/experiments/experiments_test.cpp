#include "engine/assets/resource_library.h"
#include "template/analytics/game_analytics_sdk.h"
#include "template/configuration/template_segments.h"
#include "tests/template/template_fixture.h"

namespace Template {
namespace ExperimentsTests {

using Brumbold::Analytics::Sdk::GameAnalytics;

class ExperimentsTest : public tests::TemplateFixture {
 protected:
  void AnswerRemote(std::map<std::string, std::string, std::less<>> values) {
    engine::GetService<GameAnalytics>().SimulateRemoteConfiguration(std::move(values));
    RunFrames(1);
  }
};

TEST_F(ExperimentsTest, KeepsRemoteValuesUntilTheyAreRemoved) {
  AnswerRemote({{"ads_disab", "YES"}, {"unknown", "1"}});
  StartSession();
  IdleTemplateExperimentManager& experiments = *initialiser_->experiments;
  EXPECT_TRUE(experiments.advertsDisabled->GetValue());

  int changes = 0;
  const engine::Subscription subscription =
      experiments.advertInterval->ValueHasChanged().Subscribe([&changes] { ++changes; });
  AnswerRemote({{"ad_interval", "90.5"}, {"bann_enab", "maybe"}, {"no_rvs_seg", "whale*"}});
  EXPECT_FALSE(experiments.advertsDisabled->GetValue());
  EXPECT_EQ(experiments.advertInterval->GetValue(), 90.5);
  EXPECT_TRUE(experiments.bannersEnabled->GetValue());
  EXPECT_TRUE(experiments.rewardedVideoDisabledSegment->Compare("whale1"));

  // The next session starts with the stored values, and an unreadable answer does not remove them.
  StartSession();
  EXPECT_EQ(initialiser_->saves->GetString("StoredExperimentsad_interval", ""), "90.5");
  engine::GetService<GameAnalytics>().SimulateRemoteConfigurationText("{");
  RunFrames(1);
  EXPECT_EQ(TakeExceptions().size(), 1u);
  EXPECT_EQ(initialiser_->experiments->advertInterval->GetValue(), 90.5);

  AnswerRemote({});
  EXPECT_EQ(initialiser_->experiments->advertInterval->GetValue(), 120);
  EXPECT_FALSE(initialiser_->experiments->rewardedVideoDisabledSegment->Compare("whale1"));
  EXPECT_FALSE(initialiser_->saves->HasKey("StoredExperimentsad_interval"));
  EXPECT_EQ(changes, 1);
}

TEST_F(ExperimentsTest, EachVariableTypeParsesItsTexts) {
  StartSession();
  IdleTemplateExperimentManager& experiments = *initialiser_->experiments;
  constexpr UseStoredValue stored = UseStoredValue::Yes;
  const auto integer = experiments.CreateIntegerVariable("int", 5, stored);
  const auto real = experiments.CreateDoubleVariable("real", 5, stored);
  const auto version =
      experiments.CreateVersionNumberVariable("version", Brumbold::VersionNumber("14.5"), stored);
  const auto vector = experiments.CreateVector2Variable("vector", {1, 2}, stored);

  EXPECT_TRUE(integer->Set("-7"));
  EXPECT_FALSE(integer->Set("7.5"));
  EXPECT_FALSE(integer->Set("99999999999"));
  EXPECT_EQ(integer->GetValue(), -7);
  EXPECT_FALSE(real->Set("90,5"));
  EXPECT_TRUE(real->Set("1e3"));
  EXPECT_EQ(real->GetValue(), 1000);
  EXPECT_FALSE(version->Set(""));
  EXPECT_TRUE(version->Set("15.0.1"));
  EXPECT_EQ(version->GetStringValue(), "15.0.1");
  EXPECT_FALSE(vector->Set("(1, 2, 3)"));
  EXPECT_TRUE(vector->Set("(0.5, -2)"));
  EXPECT_EQ(vector->GetValue(), glm::vec2(0.5f, -2));

  EXPECT_THROW(experiments.CreateBooleanVariable("thirteen_long", false, stored),
               engine::InvalidOperationError);
  EXPECT_THROW(experiments.CreateBooleanVariable("int", false, stored), engine::DuplicateKeyError);
}

TEST_F(ExperimentsTest, WildcardsMatchWholeNames) {
  StartSession();
  const struct {
    const char* pattern;
    const char* name;
    bool matches;
  } cases[] = {{"whale*", "whale", true},
               {"whale*", "whale_2", true},
               {"whale*", "a_whale", false},
               {"w?ale", "whale", true},
               {"w?ale", "wale", false},
               {"w?le", "w\u00e9le", true},
               {"a*b*c", "axxbxbxc", true},
               {"a*b*c", "axxbxb", false},
               {"a.c", "abc", false},
               {"", "", false},
               {"*", "", true},
               {"Whale", "whale", false}};
  for (const auto& [pattern, name, matches] : cases) {
    const WildcardVariable variable(initialiser_->saves, "id", pattern, UseStoredValue::No);
    EXPECT_EQ(variable.Compare(name), matches) << pattern << " " << name;
  }
}

TEST_F(ExperimentsTest, OnlyTheFirstExperimentOfAModeHasVariables) {
  for (const char* mode : {"Tutorial2", "Tutorial2", "Gone", "0"}) {
    data_->experimentList.push_back(std::make_shared<Experiment>());
    data_->experimentList.back()->modeString = mode;
  }
  AnswerRemote({{"noex_0D2694", "1"}});
  StartSession();
  const IdleTemplateExperimentManager& experiments = *initialiser_->experiments;
  EXPECT_EQ(data_->experimentList[0]->GetHash(), "0D2694");
  EXPECT_EQ(experiments.ExperimentPercentage(data_->experimentList[0]), 5);
  EXPECT_TRUE(experiments.ExperimentDisabled(data_->experimentList[0]));
  EXPECT_EQ(experiments.ExperimentPercentage(data_->experimentList[1]), 0);
  EXPECT_FALSE(experiments.ExperimentDisabled(data_->experimentList[2]));
  EXPECT_FALSE(data_->experimentList[3]->IsEnumValid());
  EXPECT_FALSE(data_->experimentList[3]->GetMode());
}

TEST_F(ExperimentsTest, RepairsExperimentsOfOlderVersions) {
  WriteData("resources/experiments.json", R"({ "type": "IdleTemplateInitialiserData",
    "experimentList": [ null, { "legacyMode": "Tutorial2", "operationMode": "IosOnly" },
                        { "modeString": "Gone", "repaired": true, "operationMode": "IosOnly" },
                        { "repaired": true, "operationModeRepaired": true,
                          "operationMode": "IosOnly" } ] })");
  const auto data = engine::GetService<engine::ResourceLibrary>().Load<IdleTemplateInitialiserData>(
      "experiments");
  ASSERT_TRUE(data);
  std::vector<std::string> records;
  for (const auto& experiment : data->experimentList) {
    records.push_back(experiment->modeString + " " +
                      engine::GetEnumerationName(experiment->operationMode));
  }
  EXPECT_EQ(records, (std::vector<std::string>{"Tutorial2 Both", "Gone Both", " IosOnly"}));
}

TEST_F(ExperimentsTest, SegmentsCheckTheirRequirements) {
  const auto check = [](const std::function<void(MetaDataStorageTemplateSegment&)>& require) {
    const auto segment = engine::CreateDataAsset<MetaDataStorageTemplateSegment>();
    segment->tier = "A";
    require(*segment);
    // It is the player's second day, and they have bought nothing. The map counts the watched
    // videos by how many days ago that was. The last video was an hour ago.
    return segment->CheckRequirements("A", 2, false, {{0, 1}, {1, 5}, {6, 1}, {7, 9}}, 3600);
  };
  EXPECT_TRUE(check([](auto&) {}));
  EXPECT_FALSE(check([](auto& segment) { segment.tier = "a"; }));
  EXPECT_FALSE(check([](auto& segment) { segment.day1 = true; }));
  EXPECT_FALSE(check([](auto& segment) { segment.hasPurchases = true; }));
  EXPECT_FALSE(check([](auto& segment) { segment.oneDayAdverts = 2; }));
  EXPECT_TRUE(check([](auto& segment) { segment.threeDayAdverts = 6; }));
  EXPECT_FALSE(check([](auto& segment) { segment.threeDayAdverts = 7; }));
  EXPECT_TRUE(check([](auto& segment) { segment.sevenDayAdverts = 7; }));
  EXPECT_FALSE(check([](auto& segment) { segment.sevenDayAdverts = 8; }));
  EXPECT_TRUE(check([](auto& segment) { segment.timeSinceAdvert = 3600; }));
  EXPECT_FALSE(check([](auto& segment) { segment.timeSinceAdvert = 3599; }));
}

TEST_F(ExperimentsTest, ReadsExperimentsAndSegmentsFromFiles) {
  WriteData("resources/segments.json", R"({ "type": "MetaDataStorageTemplateAsset",
    "mapEntryList": [
      { "key": "MetaDataStorageTemplateSegmentTier", "value": [ { "region": "US", "tier": "1" } ] },
      { "key": "MetaDataStorageTemplateSegment", "value": [ { "id": "new", "tier": "1", "day1": true },
                                                            { "id": "old", "tier": "1" } ] } ] })");
  WriteData("resources/storage.json", R"({ "object": { "name": "Storage", "components": [
    { "type": "MetaDataStorageTemplate", "asset": "segments" } ] } })");
  WriteData("resources/experiments.json", R"({ "type": "IdleTemplateInitialiserData",
    "defaultMetaData": "storage", "modeToForce": "Tutorial2",
    "experimentList": [ { "modeString": "Tutorial2", "operationMode": "AndroidOnly",
                          "repaired": true, "operationModeRepaired": true } ] })");
  engine::ResourceLibrary& resources = engine::GetService<engine::ResourceLibrary>();
  const auto data = resources.Load<IdleTemplateInitialiserData>("experiments");
  ASSERT_TRUE(data);
  ASSERT_EQ(data->experimentList.size(), 1u);
  EXPECT_EQ(data->experimentList[0]->operationMode, OperationMode::AndroidOnly);
  ASSERT_TRUE(data->defaultMetaData);
  const auto segments = data->defaultMetaData->GetDataStorage<MetaDataStorageTemplateSegment>();
  ASSERT_EQ(segments.size(), 2u);
  EXPECT_EQ(segments[0]->id, "new");
  const auto tier =
      data->defaultMetaData->GetSingleDataStorage<MetaDataStorageTemplateSegmentTier>();
  EXPECT_EQ(tier->GetDisplayName(0, {}), "US (1)");
}

}  // namespace ExperimentsTests
}  // namespace Template
