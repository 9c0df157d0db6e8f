/*
 * Checks the typed getters and setters of SaveGameManager: which value wins, when a key disappears
 * and what is returned for missing or invalid entries. The fixture starts a scene with the
 * manager, and the tests then reach its entries by key. No test restarts the manager, so they
 * cover its state during a single run. DisableSaving blocks later setters but not deletions, so
 * tests that call it first store the values they need.
 */
#include "framework/persistence/save/save_game_manager.h"

#include "framework/persistence/save/saved_containers.h"
#include "tests/framework/manager_fixture.h"

namespace Brumbold {
namespace SaveGameManagerTests {

enum class Mode { Easy, Hard };
ENGINE_ENUMERATION(Mode, Easy, Hard);

// The initialiser of manager_ starts the scene, so the manager is ready before the body of a test
// begins. The base class is complete by then, which lets StartManager use its functions.
// StartManager itself must not use manager_, which isn't bound until it returns.
class SaveGameManagerTest : public tests::ManagerFixture {
 protected:
  SaveGameManager& StartManager() {
    StartScene<SaveGameManager>();
    return Get<SaveGameManager>();
  }

  SaveGameManager& manager_ = StartManager();
};

TEST_F(SaveGameManagerTest, GetOrSetStoresOnlyTheFirstValue) {
  EXPECT_EQ(manager_.GetOrSetInt("int", 5), 5);
  // The call returns the stored 5, not the 9 it was given, so callers must go on with the result
  // instead of their argument.
  EXPECT_EQ(manager_.GetOrSetInt("int", 9), 5);
  EXPECT_EQ(manager_.GetOrSetString("text", "a"), "a");
  EXPECT_EQ(manager_.GetOrSetString("text", "b"), "a");
}

TEST_F(SaveGameManagerTest, StoresEnumerationsByName) {
  EXPECT_EQ(manager_.GetOrSetEnumeration("mode", Mode::Hard), Mode::Hard);
  // The entry is an ordinary text, so it can be read with GetString. It holds the name, not the
  // number 1.
  EXPECT_EQ(manager_.GetString("mode", ""), "Hard");
}

TEST_F(SaveGameManagerTest, SettingNothingDeletesTheKey) {
  manager_.SetNullableDouble("double", 0.1);
  EXPECT_EQ(manager_.GetNullableDouble("double"), 0.1);
  manager_.SetNullableDouble("double", std::nullopt);
  EXPECT_EQ(manager_.GetNullableDouble("double"), std::nullopt);
  // GetNullableDouble alone couldn't tell a deleted key from an entry that holds nothing.
  EXPECT_FALSE(manager_.HasKey("double"));
}

TEST_F(SaveGameManagerTest, ReadsTheLegacyKeyIfTheNewOneIsMissing) {
  manager_.SetInt("old", 5);
  EXPECT_EQ(manager_.GetIntLegacy("new", "old", 3), 5);
  // The default is used only if both keys are missing.
  EXPECT_EQ(manager_.GetIntLegacy("new", "absent", 3), 3);
}

TEST_F(SaveGameManagerTest, ReturnsTheDefaultForInvalidVersionNumbers) {
  // Without a default, a missing version number is read as "0".
  EXPECT_EQ(manager_.GetVersionNumber("version").ToString(), "0");
  manager_.SetVersionNumber("version", VersionNumber("1.4"));
  EXPECT_EQ(manager_.GetVersionNumber("version").ToString(), "1.4");
  // Version numbers are kept as text, so SetString can plant a bad one. The part "x" is no number,
  // and the default of 2.1 is returned instead of an exception.
  manager_.SetString("version", "1.x");
  EXPECT_EQ(manager_.GetVersionNumber("version", VersionNumber("2.1")).ToString(), "2.1");
}

TEST_F(SaveGameManagerTest, StoresACopyOfADictionary) {
  using Counts = std::unordered_map<std::string, std::int32_t>;
  // Dereferencing copies the dictionary, so each result is independent of the manager. The first
  // call also shows that a missing key gives an empty dictionary and not a null pointer.
  const auto getCounts = [this] {
    return *manager_.GetDictionary<std::string, std::int32_t>("counts");
  };
  EXPECT_EQ(getCounts(), Counts());
  const auto counts = std::make_shared<Counts>(Counts{{"a", 1}});
  manager_.SetDictionary("counts", counts);
  (*counts)["a"] = 2;
  EXPECT_EQ(getCounts(), (Counts{{"a", 1}})) << "A later change must not affect the stored copy.";
  // By now, counts holds 2 for "a". Getting 1 back shows that the argument was ignored because the
  // key exists.
  EXPECT_EQ((*manager_.GetOrSetDictionary<std::string, std::int32_t>("counts", counts)),
            (Counts{{"a", 1}}))
      << "The stored dictionary should be kept.";
}

TEST_F(SaveGameManagerTest, GetOrSetStoresOnlyTheFirstHashSet) {
  using Names = std::unordered_set<std::string>;
  const auto first = std::make_shared<Names>(Names{"first"});
  const auto second = std::make_shared<Names>(Names{"second"});
  EXPECT_EQ(*manager_.GetOrSetHashSet<std::string>("names", first), Names{"first"});
  EXPECT_EQ(*manager_.GetOrSetHashSet<std::string>("names", second), Names{"first"});
}

TEST_F(SaveGameManagerTest, IgnoresNewValuesWhileSavingIsDisabled) {
  manager_.SetInt("int", 5);
  // From here on, the setters do nothing and report no error.
  manager_.DisableSaving();
  manager_.SetInt("int", 6);
  manager_.SetNullableInt("int", std::nullopt);  // Usually deletes the key.
  manager_.SetHashSet("set", std::make_shared<std::unordered_set<int>>());
  EXPECT_EQ(manager_.GetInt("int", 0), 5);
  EXPECT_FALSE(manager_.HasKey("set"));
}

TEST_F(SaveGameManagerTest, CanDeleteKeysWhileSavingIsDisabled) {
  manager_.SetInt("first", 5);
  manager_.SetInt("second", 5);
  manager_.DisableSaving();
  manager_.DeleteKey("first");
  EXPECT_FALSE(manager_.HasKey("first"));
  // Checked before DeleteAll to show that DeleteKey removes its own key only.
  EXPECT_TRUE(manager_.HasKey("second"));
  manager_.DeleteAll();
  EXPECT_FALSE(manager_.HasKey("second"));
}

}  // namespace SaveGameManagerTests
}  // namespace Brumbold
