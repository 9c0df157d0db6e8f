/*
 * Checks the variables that a remote configuration can change, the experiments that depend on
 * them, and the segments that sort players. Most tests send values through the analytics service
 * with AnswerRemote, and read the result from the initialiser's experiment manager once a session
 * has started. Values may arrive before or during a session. Other tests write JSON resources and
 * load them through the resource library, to check how experiments and segments are read and
 * repaired.
 */
#include "engine/assets/resource_library.h"
#include "template/analytics/game_analytics_sdk.h"
#include "template/configuration/template_segments.h"
#include "tests/template/template_fixture.h"

namespace Template {
namespace ExperimentsTests {

using Brumbold::Analytics::Sdk::GameAnalytics;

class ExperimentsTest : public tests::TemplateFixture {
 protected:
  // Each call stands for a complete configuration and not for an addition to the previous one: a
  // variable whose id is missing from the map returns to its default. The frame lets the
  // application process the configuration, so callers can check the values directly afterwards.
  void AnswerRemote(std::map<std::string, std::string, std::less<>> values) {
    engine::GetService<GameAnalytics>().SimulateRemoteConfiguration(std::move(values));
    RunFrames(1);
  }
};

TEST_F(ExperimentsTest, AppliesTheLatestRemoteConfiguration) {
  // The first configuration arrives before the session starts.
  AnswerRemote({{"ads_disab", "YES"}, {"unknown", "1"}});
  // The values that arrived earlier take effect here. The id "unknown" belongs to no variable and
  // must not disturb the others.
  StartSession();
  IdleTemplateExperimentManager& experiments = *initialiser_->experiments;
  EXPECT_TRUE(experiments.advertsDisabled->GetValue());

  // This covers three cases at once: a number with decimals, a text that is not a boolean, and a
  // pattern. A text that cannot be parsed leaves its variable at the default, which is true for
  // the banners.
  AnswerRemote({{"ad_interval", "90.5"}, {"bann_enab", "maybe"}, {"no_rvs_seg", "whale*"}});
  EXPECT_FALSE(experiments.advertsDisabled->GetValue())
      << "The new configuration does not contain \"ads_disab\", so the default should return.";
  EXPECT_EQ(experiments.advertInterval->GetValue(), 90.5);
  EXPECT_TRUE(experiments.bannersEnabled->GetValue()) << "\"maybe\" should be ignored.";
  EXPECT_TRUE(experiments.rewardedVideoDisabledSegment->Compare("whale1"));
}

TEST_F(ExperimentsTest, VariablesChangeOnlyDuringTheirSession) {
  StartSession();
  // The callback holds a reference to this counter, so the counter is declared before the
  // subscription and outlives it.
  int changes = 0;
  const engine::Subscription subscription =
      initialiser_->experiments->advertInterval->ValueHasChanged().Subscribe(
          [&changes] { ++changes; });
  AnswerRemote({{"ad_interval", "90.5"}});
  EXPECT_EQ(changes, 1);
  EndSession();
  // This would restore the default.
  AnswerRemote({});
  // A variable that still listened after the session would return to its default here and raise
  // the count to 2.
  EXPECT_EQ(changes, 1);
}

TEST_F(ExperimentsTest, KeepsRemoteValuesInLaterSessionsUntilTheyAreRemoved) {
  // The key in the saves is the prefix "StoredExperiments" followed by the variable's id,
  // "ad_interval".
  const std::string storedKey = "StoredExperimentsad_interval";
  StartSession();
  AnswerRemote({{"ad_interval", "90.5"}, {"no_rvs_seg", "whale*"}});
  // The second session starts without a new answer, so the values must carry over from the first
  // one.
  StartSession();
  EXPECT_EQ(initialiser_->saves->GetString(storedKey, ""), "90.5");

  // An incomplete JSON text is reported, but does not remove the values.
  engine::GetService<GameAnalytics>().SimulateRemoteConfigurationText("{");
  RunFrames(1);
  EXPECT_EQ(TakeExceptions().size(), 1u);
  const IdleTemplateExperimentManager& experiments = *initialiser_->experiments;
  EXPECT_EQ(experiments.advertInterval->GetValue(), 90.5);
  EXPECT_TRUE(experiments.rewardedVideoDisabledSegment->Compare("whale1"));

  // An empty configuration is valid, unlike the broken text above. It resets the variables to
  // their defaults and also deletes the stored text, so the old value cannot return in a later
  // session.
  AnswerRemote({});
  EXPECT_EQ(experiments.advertInterval->GetValue(),
            configuration_->experimentDefaults.advertInterval);
  EXPECT_FALSE(experiments.rewardedVideoDisabledSegment->Compare("whale1"));
  EXPECT_FALSE(initialiser_->saves->HasKey(storedKey));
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

  // Set returns whether it could parse the text. A rejected text keeps the previous value, so the
  // variable is still -7 after the two failures that follow.
  EXPECT_TRUE(integer->Set("-7"));
  EXPECT_FALSE(integer->Set("7.5"));
  EXPECT_FALSE(integer->Set("99999999999")) << "This is too large for 32 bits.";
  EXPECT_EQ(integer->GetValue(), -7);
  EXPECT_FALSE(real->Set("90,5")) << "Only a point separates decimals.";
  EXPECT_TRUE(real->Set("1e3"));
  EXPECT_EQ(real->GetValue(), 1000);
  EXPECT_FALSE(version->Set(""));
  EXPECT_TRUE(version->Set("15.0.1"));
  EXPECT_EQ(version->GetStringValue(), "15.0.1");
  // A vector needs exactly two components. Both 0.5 and -2 have exact float representations, so
  // the comparison below needs no tolerance.
  EXPECT_FALSE(vector->Set("(1, 2, 3)"));
  EXPECT_TRUE(vector->Set("(0.5, -2)"));
  EXPECT_EQ(vector->GetValue(), glm::vec2(0.5f, -2));
}

TEST_F(ExperimentsTest, VariableIdsMustBeUniqueAndHaveAtMost12Characters) {
  StartSession();
  IdleTemplateExperimentManager& experiments = *initialiser_->experiments;
  // The returned variable is dropped at once, yet its id stays taken: the second call with the
  // same id below must still throw.
  const auto create = [&experiments](const char* id) {
    experiments.CreateBooleanVariable(id, false, UseStoredValue::No);
  };
  create("exactly_12__");
  EXPECT_THROW(create("exactly_12__"), engine::DuplicateKeyError);
  EXPECT_THROW(create("thirteen_long"), engine::InvalidOperationError);
}

// "*" matches any text, and "?" one character. An empty pattern matches nothing, not even an empty
// name.
TEST_F(ExperimentsTest, WildcardsMatchWholeNames) {
  StartSession();
  // Some cases guard against simple mistakes. The "é" takes two bytes in UTF-8 but counts as one
  // character for "?". The point in "a.c" is an ordinary character, as it would not be in a
  // regular expression. In "axxbxbxc" the stars must stretch until the last "c" ends the name,
  // while "axxbxb" has no "c" to end with.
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
    // The variable is constructed directly and not through the manager, so using the same id in
    // each round does not count as a duplicate. The pattern is passed as its default value.
    const WildcardVariable variable(initialiser_->saves, "id", pattern, UseStoredValue::No);
    EXPECT_EQ(variable.Compare(name), matches) << pattern << " " << name;
  }
}

TEST_F(ExperimentsTest, OnlyTheFirstExperimentOfAModeHasVariables) {
  // The experiments must be in the list before StartSession, because the manager's variables for
  // them are checked right after it.
  const auto addExperiment = [this](const char* mode) {
    const auto experiment = std::make_shared<Experiment>();
    experiment->modeString = mode;
    data_->experimentList.push_back(experiment);
    return experiment;
  };
  const auto first = addExperiment("Tutorial2");
  const auto second = addExperiment("Tutorial2");
  // No mode is called "Gone".
  const auto unknown = addExperiment("Gone");
  data_->individualPercentage = 5;
  // The remote configuration disables an experiment by the hash of its mode.
  ASSERT_EQ(first->GetHash(), "0D2694");
  // The id is "noex_" followed by the six characters of the hash. That makes 11 characters, which
  // fits the limit of 12.
  AnswerRemote({{"noex_0D2694", "1"}});
  StartSession();
  const IdleTemplateExperimentManager& experiments = *initialiser_->experiments;
  // Disabling an experiment does not clear its percentage: the first one still reports the 5 set
  // above.
  EXPECT_EQ(experiments.ExperimentPercentage(first), 5);
  EXPECT_TRUE(experiments.ExperimentDisabled(first));
  // The others have no variables, so they have no percentage, and cannot be disabled.
  for (const auto& other : {second, unknown}) {
    // The second experiment has the same mode as the first, and so the same text in "noex_0D2694",
    // but it stays enabled because only the first one is connected to that variable.
    EXPECT_EQ(experiments.ExperimentPercentage(other), 0);
    EXPECT_FALSE(experiments.ExperimentDisabled(other));
  }
}

TEST(ExperimentModeTest, AModeMustBeANameAndNotANumber) {
  Experiment experiment;
  experiment.modeString = "Tutorial2";
  EXPECT_TRUE(experiment.IsEnumValid());
  EXPECT_EQ(experiment.GetMode(), ExperimentMode::Tutorial2);
  // This text is the number of an existing mode. A parser that also accepts numbers would take it
  // for Tutorial2.
  experiment.modeString = std::to_string(static_cast<int>(ExperimentMode::Tutorial2));
  EXPECT_FALSE(experiment.IsEnumValid());
  EXPECT_FALSE(experiment.GetMode());
}

TEST_F(ExperimentsTest, RepairsExperimentsOfOlderVersions) {
  // Without `repaired`, the mode comes from `legacyMode`. Without `operationModeRepaired`, the
  // operation mode is reset to Both. The null entry is removed.
  WriteData("resources/experiments.json", R"({ "type": "IdleTemplateInitialiserData",
    "experimentList": [ null, { "legacyMode": "Tutorial2", "operationMode": "IosOnly" },
                        { "modeString": "Gone", "repaired": true, "operationMode": "IosOnly" },
                        { "repaired": true, "operationModeRepaired": true,
                          "operationMode": "IosOnly" } ] })");
  const auto data = engine::GetService<engine::ResourceLibrary>().Load<IdleTemplateInitialiserData>(
      "experiments");
  ASSERT_TRUE(data);
  using Modes = std::vector<std::pair<std::string, OperationMode>>;
  Modes modes;
  // The loop dereferences each entry without a check, so it relies on the null entry having been
  // removed during loading.
  for (const auto& experiment : data->experimentList) {
    modes.emplace_back(experiment->modeString, experiment->operationMode);
  }
  // Three of the four entries remain, in their order. "Gone" is kept although no such mode exists,
  // since an entry marked as repaired is not changed by `legacyMode`. Only the last entry has
  // `operationModeRepaired`, so it alone keeps IosOnly.
  EXPECT_EQ(modes, (Modes{{"Tutorial2", OperationMode::Both},
                          {"Gone", OperationMode::Both},
                          {"", OperationMode::IosOnly}}));
}

TEST_F(ExperimentsTest, SegmentsCheckTheirRequirements) {
  // Builds a segment that accepts the sample player, lets the caller change one requirement, and
  // checks it against the same player. A failed check can therefore be traced to that one
  // requirement.
  const auto check = [](const std::function<void(MetaDataStorageTemplateSegment&)>& require) {
    const auto segment = engine::CreateDataAsset<MetaDataStorageTemplateSegment>();
    segment->tier = "A";
    require(*segment);
    // The player is past the first day and has bought nothing, so the `day1` and `hasPurchases`
    // requirements must both fail.
    constexpr int day = 2;
    constexpr bool hasPurchases = false;
    // How many videos the player watched, by how many days ago that was. The sums are 1 video in
    // the last day, 6 in three days, and 7 in seven days.
    const std::map<int, int> videoCounts = {{0, 1}, {1, 5}, {6, 1}, {7, 9}};
    constexpr int secondsSinceVideo = 3600;
    return segment->CheckRequirements("A", day, hasPurchases, videoCounts, secondsSinceVideo);
  };
  // A segment can require the first day, a purchase, a minimum number of videos, and a maximum time
  // since the last one.
  EXPECT_TRUE(check([](auto&) {}));
  EXPECT_FALSE(check([](auto& segment) { segment.tier = "a"; })) << "Tiers are case-sensitive.";
  EXPECT_FALSE(check([](auto& segment) { segment.day1 = true; }));
  EXPECT_FALSE(check([](auto& segment) { segment.hasPurchases = true; }));
  EXPECT_FALSE(check([](auto& segment) { segment.oneDayAdverts = 2; }));
  // The minimum is inclusive: today and the two days before give 1 + 5 + 0 = 6 videos, so 6 passes
  // and 7 fails.
  EXPECT_TRUE(check([](auto& segment) { segment.threeDayAdverts = 6; }));
  EXPECT_FALSE(check([](auto& segment) { segment.threeDayAdverts = 7; }));
  EXPECT_TRUE(check([](auto& segment) { segment.sevenDayAdverts = 7; }));
  // The seven days have the keys 0 to 6. If the 9 videos under key 7 counted as well, the sum
  // would be 16 and this segment would match.
  EXPECT_FALSE(check([](auto& segment) { segment.sevenDayAdverts = 8; }));
  // The maximum is inclusive too: 3600 seconds have passed, so a limit of 3600 passes and 3599
  // fails.
  EXPECT_TRUE(check([](auto& segment) { segment.timeSinceAdvert = 3600; }));
  EXPECT_FALSE(check([](auto& segment) { segment.timeSinceAdvert = 3599; }));
}

TEST_F(ExperimentsTest, ReadsExperimentsFromAFile) {
  // Both flags are set so that loading keeps the values as written. Without
  // `operationModeRepaired`, the operation mode would become Both.
  WriteData("resources/experiments.json", R"({ "type": "IdleTemplateInitialiserData",
    "experimentList": [ { "modeString": "Tutorial2", "operationMode": "AndroidOnly",
                          "repaired": true, "operationModeRepaired": true } ] })");
  const auto data = engine::GetService<engine::ResourceLibrary>().Load<IdleTemplateInitialiserData>(
      "experiments");
  ASSERT_TRUE(data);
  ASSERT_EQ(data->experimentList.size(), 1u);
  EXPECT_EQ(data->experimentList[0]->operationMode, OperationMode::AndroidOnly);
}

TEST_F(ExperimentsTest, ReadsSegmentsFromTheDefaultMetaData) {
  // The three files form a chain: the experiments name the prefab "storage", whose component names
  // the asset "segments". Each entry's key is the name of the type that its values are read as.
  WriteData("resources/segments.json", R"({ "type": "MetaDataStorageTemplateAsset",
    "mapEntryList": [
      { "key": "MetaDataStorageTemplateSegmentTier", "value": [ { "region": "US", "tier": "1" } ] },
      { "key": "MetaDataStorageTemplateSegment", "value": [ { "id": "new", "tier": "1", "day1": true },
                                                            { "id": "old", "tier": "1" } ] } ] })");
  WriteData("resources/storage.json", R"({ "object": { "name": "Storage", "components": [
    { "type": "MetaDataStorageTemplate", "asset": "segments" } ] } })");
  WriteData("resources/experiments.json", R"({ "type": "IdleTemplateInitialiserData",
    "defaultMetaData": "storage" })");
  const auto data = engine::GetService<engine::ResourceLibrary>().Load<IdleTemplateInitialiserData>(
      "experiments");
  ASSERT_TRUE(data);
  ASSERT_TRUE(data->defaultMetaData);
  const auto segments = data->defaultMetaData->GetDataStorage<MetaDataStorageTemplateSegment>();
  // The size is asserted because the next check indexes the list. The segments keep the order they
  // have in the file.
  ASSERT_EQ(segments.size(), 2u);
  EXPECT_EQ(segments[0]->id, "new");
  const auto tier =
      data->defaultMetaData->GetSingleDataStorage<MetaDataStorageTemplateSegmentTier>();
  // The name does not depend on these arguments.
  EXPECT_EQ(tier->GetDisplayName(0, {}), "US (1)");
}

}  // namespace ExperimentsTests
}  // namespace Template
