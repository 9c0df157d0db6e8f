#include "framework/persistence/save/save_game_manager.h"

#include "framework/persistence/save/saved_containers.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace SaveGameManagerTests {

enum class Mode { Easy, Hard };
ENGINE_ENUMERATION(Mode, Easy, Hard);

class SaveGameManagerTest : public tests::ManagerFixture {
 protected:
  SaveGameManager& StartManager() {
    StartScene<SaveGameManager>();
    return Get<SaveGameManager>();
  }

  SaveGameManager& manager_ = StartManager();
};

TEST_F(SaveGameManagerTest, ReturnsStoredValuesOrTheDefault) {
  EXPECT_EQ(manager_.GetOrSetInt("int", 5), 5);
  EXPECT_EQ(manager_.GetOrSetInt("int", 9), 5);
  EXPECT_EQ(manager_.GetOrSetString("text", "a"), "a");
  EXPECT_EQ(manager_.GetOrSetString("text", "b"), "a");
  EXPECT_EQ(manager_.GetOrSetEnumeration("mode", Mode::Hard), Mode::Hard);
  EXPECT_EQ(manager_.GetString("mode", ""), "Hard");

  manager_.SetNullableDouble("double", 0.1);
  EXPECT_EQ(manager_.GetNullableDouble("double"), 0.1);
  manager_.SetNullableDouble("double", std::nullopt);
  EXPECT_EQ(manager_.GetNullableDouble("double"), std::nullopt);
  EXPECT_FALSE(manager_.HasKey("double"));

  EXPECT_EQ(manager_.GetIntLegacy("new", "int", 3), 5);
  EXPECT_EQ(manager_.GetIntLegacy("new", "old", 3), 3);

  EXPECT_EQ(manager_.GetVersionNumber("version").ToString(), "0");
  manager_.SetVersionNumber("version", VersionNumber("1.4"));
  EXPECT_EQ(manager_.GetVersionNumber("version").ToString(), "1.4");
  manager_.SetString("version", "1.x");
  EXPECT_EQ(manager_.GetVersionNumber("version", VersionNumber("2.1")).ToString(), "2.1");
}

TEST_F(SaveGameManagerTest, StoresContainersAsCopies) {
  using Counts = std::unordered_map<std::string, std::int32_t>;
  EXPECT_TRUE((manager_.GetDictionary<std::string, std::int32_t>("counts")->empty()));
  const auto counts = std::make_shared<Counts>(Counts{{"a", 1}});
  manager_.SetDictionary("counts", counts);
  (*counts)["a"] = 2;
  EXPECT_EQ((*manager_.GetDictionary<std::string, std::int32_t>("counts")), (Counts{{"a", 1}}));
  EXPECT_EQ((*manager_.GetOrSetDictionary<std::string, std::int32_t>("counts", counts)),
            (Counts{{"a", 1}}));

  using Names = std::unordered_set<std::string>;
  for (const char* const name : {"first", "second"}) {
    EXPECT_EQ(*manager_.GetOrSetHashSet<std::string>("names", std::make_shared<Names>(Names{name})),
              Names{"first"});
  }
}

TEST_F(SaveGameManagerTest, OnlyDeletionWorksWhileSavingIsDisabled) {
  manager_.SetInt("int", 5);
  manager_.SetInt("other", 5);
  manager_.DisableSaving();
  manager_.SetInt("int", 6);
  manager_.SetNullableInt("int", std::nullopt);
  manager_.SetHashSet("set", std::make_shared<std::unordered_set<int>>());
  EXPECT_EQ(manager_.GetInt("int", 0), 5);
  EXPECT_FALSE(manager_.HasKey("set"));
  manager_.DeleteKey("int");
  EXPECT_FALSE(manager_.HasKey("int"));
  manager_.DeleteAll();
  EXPECT_FALSE(manager_.HasKey("other"));
}

}  // namespace SaveGameManagerTests
}  // namespace Brumbold
