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

TEST(TemplateSaveGameManagerDataTest, ExpandsPatternsIntoKeys) {
  using Data = TemplateSaveGameManagerData;
  const std::vector<std::pair<std::string, std::set<std::string>>> cases = {
      {"Coins", {"Coins"}},
      {"Level[1-3]", {"Level1", "Level2", "Level3"}},
      {R"(A["000"8-10])", {"A008", "A009", "A010"}},
      {"K{x,,y}", {"Kx", "K", "Ky"}},
      {"W[1-2]_{a,b}", {"W1_a", "W1_b", "W2_a", "W2_b"}},
      {"[2147483646-2147483647]", {"2147483646", "2147483647"}},
      {"Level[3-1]", {}},
      {"Level[a-3]", {}},
      {"Level[1-3", {}},
      {"Unclosed{a,b", {}},
  };
  for (const auto& [pattern, keys] : cases) {
    Data::ExpandedMap expanded;
    Data::ExpandKey(pattern, Data::ValueType::Int, expanded);
    std::set<std::string> found;
    for (const auto& [key, valueType] : expanded) {
      found.insert(key);
    }
    EXPECT_EQ(found, keys) << pattern;
  }
  EXPECT_TRUE(Data::MatchKey("Level[1-3]", "Level2"));
  EXPECT_FALSE(Data::MatchKey("Level[1-3]", "Level4"));
  EXPECT_THROW(Data::MatchKey("Level[0-2147483647]", "Level4"), engine::ArgumentError);
  EXPECT_THROW(Data::MatchKey("K{x,x}", "Kx"), engine::DuplicateKeyError);
}

using Keys = std::vector<std::string>;

class KeyRecordingTest : public tests::ApplicationFixture {
 protected:
  // The assets have the same complete list of keys, but treat new keys differently.
  KeyRecordingTest() {
    for (const auto& [name, marks] :
         {std::pair("Ignoring", ""),
          {"Recording", R"(, "ignore": false)"},
          {"Released", R"(, "ignore": false, "releasedComplete": true)"}}) {
      WriteData(std::string("resources/") + name + ".json",
                R"({ "type": "TemplateSaveGameManagerData", "complete": true,
        "keyList": ["Coins", "Level[1-2]", "Area1"], "valueList": ["Int", "Int", "Bool"])" +
                    std::string(marks) + "}");
    }
  }
  static engine::Ref<TemplateSaveGameManagerData> Load(const std::string& name) {
    return engine::GetService<engine::ResourceLibrary>().Load<TemplateSaveGameManagerData>(name);
  }
};

TEST_F(KeyRecordingTest, RecordsNewKeysAndReplacesThemWithPatterns) {
  const engine::Ref<TemplateSaveGameManagerData> data = Load("Released");
  data->Include("Coins", 5);
  data->Include("Level2", 5);
  data->Include("Name", std::string("Joe"));
  data->Include("Counts", std::map<std::string, int>());
  data->Include("Area2", true);
  EXPECT_EQ(data->GetOtherKeys(), (Keys{"Coins", "Name", "Counts"}));
  EXPECT_EQ(data->GetNumericKeys(), (Keys{"Area1", "Area2"}));
  EXPECT_EQ(data->GetExpandableKeys(), (Keys{"Level[1-2]"}));
  EXPECT_THROW(data->Include("Level[1-3]", 5), engine::ArgumentError);
  EXPECT_THROW(data->Include("List", Keys()), engine::ArgumentError);
  EXPECT_TRUE(data->IsValid());

  data->ReplaceKey("Area1", "Area[1-3]");
  data->ReplaceKey("Name", "Coins");
  data->DeleteKey("Counts");
  EXPECT_EQ(data->GetNumericKeys(), Keys());
  EXPECT_EQ(data->GetOtherKeys(), (Keys{"Coins", "Name"}));
  data->OnBeforeStore();
  data->OnAfterLoad();
  const auto keys = data->Keys();
  EXPECT_EQ(
      std::set<std::string>(keys.begin(), keys.end()),
      (std::set<std::string>{"Coins", "Name", "Level1", "Level2", "Area1", "Area2", "Area3"}));

  data->Include("Coins", 5.0);
  EXPECT_FALSE(data->IsValid()) << "The same key was stored with two types.";
}

TEST_F(KeyRecordingTest, RecordingANewKeyInvalidatesTheList) {
  const engine::Ref<TemplateSaveGameManagerData> ignoring = Load("Ignoring");
  ignoring->Include("Name", 5);
  EXPECT_TRUE(ignoring->IsValid());
  EXPECT_EQ(ignoring->GetOtherKeys(), (Keys{"Coins"}));
  const engine::Ref<TemplateSaveGameManagerData> recording = Load("Recording");
  recording->Include("Name", 5);
  EXPECT_FALSE(recording->IsValid());
  EXPECT_EQ(recording->GetOtherKeys(), (Keys{"Coins", "Name"}));
}

}  // namespace TemplateSaveGameManagerDataTests
}  // namespace Brumbold
