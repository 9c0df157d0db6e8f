/*
 * Checks the list of save-game keys in TemplateSaveGameManagerData: how a pattern such as
 * "Level[1-3]" stands for several keys, and how the list changes as keys are included, replaced
 * and deleted. The first tests use the static functions for patterns; the others load a list from
 * a JSON resource. Keys are kept in three groups: patterns, keys with a digit and the rest. The
 * settings decide whether a new key is ignored, recorded, or recorded while making the list
 * invalid.
 */
#include "framework/persistence/save/template_save_game_manager_data.h"

#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/assets/resource_library.h"
#include "engine/base/errors.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace TemplateSaveGameManagerDataTests {

using Data = TemplateSaveGameManagerData;
using Keys = std::vector<std::string>;

// The value type has no influence on the result, since only the keys are returned. The sorted set
// makes the comparison independent of the order in which they were expanded.
std::set<std::string> Expand(std::string_view pattern) {
  Data::ExpandedMap expanded;
  Data::ExpandKey(pattern, Data::ValueType::Int, expanded);
  std::set<std::string> keys;
  for (const auto& [key, valueType] : expanded) {
    keys.insert(key);
  }
  return keys;
}

TEST(TemplateSaveGameManagerDataTest, ExpandsPatternsIntoKeys) {
  // Ranges include both ends, and a quoted format pads the numbers, so 8 becomes "008". An empty
  // alternative between commas adds nothing, which gives "K". Several groups are combined: two
  // numbers and two letters make four keys. In the last case, a 32-bit counter would overflow if
  // it were increased past the end.
  const std::pair<std::string, std::set<std::string>> patternsAndKeys[] = {
      {"Coins", {"Coins"}},
      {"Level[1-3]", {"Level1", "Level2", "Level3"}},
      // "000" is the format of the numbers.
      {R"(A["000"8-10])", {"A008", "A009", "A010"}},
      {"K{x,,y}", {"Kx", "K", "Ky"}},
      {"W[1-2]_{a,b}", {"W1_a", "W1_b", "W2_a", "W2_b"}},
      // The range ends at the largest 32-bit integer.
      {"[2147483646-2147483647]", {"2147483646", "2147483647"}},
  };
  for (const auto& [pattern, keys] : patternsAndKeys) {
    EXPECT_EQ(Expand(pattern), keys) << pattern;
  }
}

TEST(TemplateSaveGameManagerDataTest, MalformedPatternsHaveNoKeys) {
  // A reversed range, a bound that is no number, and an unclosed bracket or brace all give an
  // empty result. They neither throw nor count as literal keys.
  for (const std::string pattern : {"Level[3-1]", "Level[a-3]", "Level[1-3", "Unclosed{a,b"}) {
    EXPECT_EQ(Expand(pattern), std::set<std::string>()) << pattern;
  }
}

TEST(TemplateSaveGameManagerDataTest, MatchesOnlyTheKeysOfThePattern) {
  EXPECT_TRUE(Data::MatchKey("Level[1-3]", "Level2"));
  EXPECT_FALSE(Data::MatchKey("Level[1-3]", "Level4"));
}

TEST(TemplateSaveGameManagerDataTest, RefusesTooManyOrRepeatedKeys) {
  // This range would have 2147483648 keys, so it must be refused instead of being expanded. In the
  // next pattern, both alternatives give "Kx".
  EXPECT_THROW(Expand("Level[0-2147483647]"), engine::ArgumentError);
  EXPECT_THROW(Expand("K{x,x}"), engine::DuplicateKeyError);
}

class KeyRecordingTest : public tests::ApplicationFixture {
 protected:
  // Loads a complete list of keys. The settings are JSON members that tell how to treat new keys.
  engine::Ref<Data> Load(const std::string& settings = "") {
    // The settings are inserted directly after a member, so they must be empty or begin with a
    // comma. The two lists belong together by position: "Level[1-2]" is an Int and "Area1" is a
    // Bool.
    WriteData("resources/Keys.json",
              R"({ "type": "TemplateSaveGameManagerData", "complete": true)" + settings + R"(,
        "keyList": ["Coins", "Level[1-2]", "Area1"], "valueList": ["Int", "Int", "Bool"] })");
    return engine::GetService<engine::ResourceLibrary>().Load<Data>("Keys");
  }
  // With these settings, new keys are recorded and the list stays valid. Without
  // "releasedComplete" a new key makes it invalid, and without "ignore": false it isn't recorded
  // at all.
  engine::Ref<Data> LoadReleased() {
    return Load(R"(, "ignore": false, "releasedComplete": true)");
  }
};

TEST_F(KeyRecordingTest, RecordsNewKeys) {
  // The list already contains "Coins", "Area1" and the pattern "Level[1-2]".
  const engine::Ref<Data> data = LoadReleased();
  data->Include("Name", std::string("Joe"));
  data->Include("Counts", std::map<std::string, int>());
  data->Include("Area2", true);
  EXPECT_EQ(data->GetOtherKeys(), (Keys{"Coins", "Name", "Counts"}));
  // These are the keys with a digit.
  EXPECT_EQ(data->GetNumericKeys(), (Keys{"Area1", "Area2"}));
  // The pattern contains digits as well, but it belongs to this group only.
  EXPECT_EQ(data->GetExpandableKeys(), (Keys{"Level[1-2]"}));
  EXPECT_TRUE(data->IsValid());
}

TEST_F(KeyRecordingTest, DoesNotRecordKnownKeysAgain) {
  // The list already contains "Coins", "Area1" and the pattern "Level[1-2]".
  const engine::Ref<Data> data = LoadReleased();
  data->Include("Coins", 5);
  // The pattern "Level[1-2]" covers this key and has the same type, so nothing is added.
  data->Include("Level2", 5);
  EXPECT_EQ(data->GetOtherKeys(), (Keys{"Coins"}));
  EXPECT_EQ(data->GetNumericKeys(), (Keys{"Area1"}));
  EXPECT_TRUE(data->IsValid());
}

TEST_F(KeyRecordingTest, RefusesPatternsAndUnsupportedTypes) {
  const engine::Ref<Data> data = LoadReleased();
  // Keys in use must be plain; a pattern gets into the list through ReplaceKey or the loaded file.
  EXPECT_THROW(data->Include("Level[1-3]", 5), engine::ArgumentError);
  EXPECT_THROW(data->Include("List", std::vector<std::string>()), engine::ArgumentError);
  // A refused key leaves the list valid, unlike a key whose type contradicts the list.
  EXPECT_TRUE(data->IsValid());
}

TEST_F(KeyRecordingTest, APatternReplacesAllKeysThatMatchIt) {
  const engine::Ref<Data> data = LoadReleased();
  data->Include("Area2", true);
  // Only "Area1" is named, but "Area2" matches the new pattern too, so both disappear from the
  // numeric keys.
  data->ReplaceKey("Area1", "Area[1-3]");
  EXPECT_EQ(data->GetNumericKeys(), Keys());
  EXPECT_EQ(data->GetExpandableKeys(), (Keys{"Level[1-2]", "Area[1-3]"}));
}

TEST_F(KeyRecordingTest, DoesNotReplaceAKeyByAnExistingOne) {
  const engine::Ref<Data> data = LoadReleased();
  data->Include("Name", std::string("Joe"));
  // "Coins" is in the list already, so the call changes nothing and "Name" stays. No exception is
  // thrown.
  data->ReplaceKey("Name", "Coins");
  EXPECT_EQ(data->GetOtherKeys(), (Keys{"Coins", "Name"}));
}

TEST_F(KeyRecordingTest, ListsChangedKeysAfterStoringAndLoading) {
  // The list already contains "Coins", "Area1" and the pattern "Level[1-2]".
  const engine::Ref<Data> data = LoadReleased();
  data->Include("Name", std::string("Joe"));
  data->Include("Counts", std::map<std::string, int>());
  data->DeleteKey("Counts");
  data->ReplaceKey("Area1", "Area[1-3]");
  // Calling both functions in this order imitates storing and loading on the same object, without
  // a file. Afterwards, Keys returns the patterns in expanded form: "Area[1-3]" gives three keys,
  // and the deleted "Counts" is gone.
  data->OnBeforeStore();
  data->OnAfterLoad();
  const Keys keys = data->Keys();
  EXPECT_EQ(
      std::set<std::string>(keys.begin(), keys.end()),
      (std::set<std::string>{"Coins", "Name", "Level1", "Level2", "Area1", "Area2", "Area3"}));
}

TEST_F(KeyRecordingTest, AKeyWithTwoTypesInvalidatesTheList) {
  const engine::Ref<Data> data = LoadReleased();
  // The literal 5.0 is a double. Even a released list becomes invalid when a known key turns up
  // with another type.
  data->Include("Coins", 5.0);
  EXPECT_FALSE(data->IsValid()) << "The list says that \"Coins\" is an integer.";
}

TEST_F(KeyRecordingTest, ANewKeyInvalidatesAnUnreleasedList) {
  const engine::Ref<Data> data = Load(R"(, "ignore": false)");
  data->Include("Name", 5);
  EXPECT_FALSE(data->IsValid());
  // The key is recorded even though it makes the list invalid.
  EXPECT_EQ(data->GetOtherKeys(), (Keys{"Coins", "Name"}));
}

TEST_F(KeyRecordingTest, IgnoresNewKeysByDefault) {
  const engine::Ref<Data> data = Load();
  data->Include("Name", 5);
  EXPECT_TRUE(data->IsValid());
  EXPECT_EQ(data->GetOtherKeys(), (Keys{"Coins"}));
}

}  // namespace TemplateSaveGameManagerDataTests
}  // namespace Brumbold
