/*
 * Checks how PreferencesHelper keeps values as integers and texts in the preference store, and
 * what it returns for missing or malformed entries. Tests write with a setter and inspect the raw
 * entry through store_, or plant a raw entry and read it with a getter, so an error in one
 * direction can't hide behind the same error in the other. The fixture gives each test its own
 * services and folder. Unreadable containers throw, whereas unreadable doubles, longs and
 * enumerators yield the default.
 */
#include "framework/persistence/save/preferences_helper.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "engine/base/errors.h"
#include "engine/platform/application_facts.h"
#include "tests/temporary_folder.h"

namespace Brumbold::PreferencesHelper {
namespace PreferencesHelperTests {

enum class Mood { None, Happy };
// Lists the enumerators again because C++ keeps no names for them at run time. The helpers need
// the names to store Mood::Happy as "Happy".
ENGINE_ENUMERATION(Mood, None, Happy);

// The body of the constructor runs after all members are initialised, so scope_ has already made
// services_ the current ones when GetService is called there.
class PreferencesHelperTest : public testing::Test {
 protected:
  PreferencesHelperTest() {
    engine::GetService<engine::ApplicationFacts>().persistentDataFolder = folder_.GetPath();
  }

  // The order of these members matters: the scope needs the services, and store_ is fetched
  // through the scope. They are destroyed in reverse, so the folder goes last.
  const tests::TemporaryFolder folder_;
  engine::Services services_;
  engine::ServicesScope scope_{services_};
  engine::PreferenceStore& store_ = engine::GetService<engine::PreferenceStore>();
};

TEST_F(PreferencesHelperTest, StoresBooleansAsIntegers) {
  SetBoolean("boolean", true);
  EXPECT_EQ(store_.GetInt("boolean"), 1);
  EXPECT_TRUE(GetBoolean("boolean", false));
}

TEST_F(PreferencesHelperTest, StoresDoublesWithAllTheirDigits) {
  SetDouble("double", 0.1);
  // Seventeen significant digits are enough to restore any double exactly, which the exact
  // comparison below relies on.
  EXPECT_EQ(store_.GetString("double"), "0.10000000000000001");
  EXPECT_EQ(GetDouble("double", 7), 0.1);
}

TEST_F(PreferencesHelperTest, StoresLongsAsText) {
  // Neither limit fits into 32 bits, and the maximum, 9223372036854775807, would be rounded if it
  // passed through a double.
  for (const std::int64_t value :
       {std::numeric_limits<std::int64_t>::min(), std::numeric_limits<std::int64_t>::max()}) {
    SetLong("long", value);
    EXPECT_EQ(store_.GetString("long"), std::to_string(value));
    EXPECT_EQ(GetLong("long", 0), value);
  }
}

TEST_F(PreferencesHelperTest, StoresEnumerationsByName) {
  SetEnumeration("mood", Mood::Happy);
  EXPECT_EQ(store_.GetString("mood"), "Happy");
  EXPECT_EQ(GetEnumeration("mood", Mood::None), Mood::Happy);
}

TEST_F(PreferencesHelperTest, StoresContainersAsJson) {
  SetDictionary<std::string, int>("dictionary", {{"a", 1}});
  EXPECT_EQ(store_.GetString("dictionary"), R"({"a":1})");
  // The extra parentheses keep the comma between the template arguments from splitting the
  // arguments of the macro.
  EXPECT_EQ((GetDictionary<std::string, int>("dictionary").at("a")), 1);

  SetHashSet<int>("set", {5});
  EXPECT_EQ(store_.GetString("set"), "[5]");
  EXPECT_TRUE(GetHashSet<int>("set").contains(5));
}

TEST_F(PreferencesHelperTest, ReturnsTheDefaultForAMissingBoolean) {
  EXPECT_TRUE(GetBoolean("absent", true));
  EXPECT_FALSE(GetBoolean("absent", false));
}

TEST_F(PreferencesHelperTest, ReadsEveryIntegerExceptZeroAsTrue) {
  store_.SetInt("two", 2);
  EXPECT_TRUE(GetBoolean("two", false));
  // The key exists, so the default of true isn't used, although the entry is no integer.
  store_.SetString("text", "abc");
  EXPECT_FALSE(GetBoolean("text", true)) << "The store returns 0 for a text.";
}

TEST_F(PreferencesHelperTest, ReturnsTheDefaultForMissingOrUnreadableDoubles) {
  constexpr double nan = std::numeric_limits<double>::quiet_NaN();
  store_.SetString("text", "abc");
  EXPECT_EQ(GetDouble("text", 2.5), 2.5);
  // NaN isn't equal to itself, so EXPECT_EQ can't check it. An unreadable text returns the default
  // untouched, even NaN; a missing key doesn't, as the last check shows.
  EXPECT_TRUE(std::isnan(GetDouble("text", nan)));
  EXPECT_EQ(GetDouble("absent", 0.1), 0.1);
  EXPECT_EQ(GetDouble("absent", nan), 0) << "For a missing key, a NaN default should become 0.";
}

TEST_F(PreferencesHelperTest, ReturnsZeroForInfinityAndNan) {
  for (const char* const text : {"NaN", "Infinity", "-Infinity"}) {
    store_.SetString("special", text);
    // The default is 1, so a result of 0 shows that these texts are recognised and not treated as
    // unreadable.
    EXPECT_EQ(GetDouble("special", 1), 0) << text;
  }
}

TEST_F(PreferencesHelperTest, ReadsFormattedDoubles) {
  // The comma groups the thousands and is skipped.
  store_.SetString("number", "(1,234.5)");
  EXPECT_EQ(GetDouble("number", 1), -1234.5) << "Parentheses stand for a negative number.";
}

TEST_F(PreferencesHelperTest, LongsMustBeWholeNumbers) {
  store_.SetString("number", "12.5");
  // The text is neither cut to 12 nor rounded to 13; the default is returned. Spaces around a
  // whole number do no harm.
  EXPECT_EQ(GetLong("number", 3), 3);
  store_.SetString("number", " 12 ");
  EXPECT_EQ(GetLong("number", 3), 12);
}

TEST_F(PreferencesHelperTest, ReturnsTheDefaultForUnknownEnumerators) {
  EXPECT_EQ(GetEnumeration("absent", Mood::Happy), Mood::Happy);
  // Names are matched with their exact case. The default differs from Mood::None, so a match that
  // ignored case would be noticed.
  store_.SetString("mood", "none");
  EXPECT_EQ(GetEnumeration("mood", Mood::Happy), Mood::Happy) << "The name is \"None\".";
}

TEST_F(PreferencesHelperTest, ReturnsTheDefaultForMissingContainers) {
  EXPECT_TRUE((GetDictionary<std::string, int>("absent").empty()));
  EXPECT_TRUE(GetHashSet<int>("absent", {3}).contains(3));
}

TEST_F(PreferencesHelperTest, ThrowsForUnreadableContainersAndKeepsThem) {
  store_.SetString("text", "abc");
  EXPECT_THROW((GetDictionary<std::string, int>("text")), engine::FormatError);
  // A failed read must leave the entry alone, or the stored contents would be lost.
  EXPECT_EQ(store_.GetString("text"), "abc");
}

TEST_F(PreferencesHelperTest, ReadsTheLegacyKeyIfTheNewOneIsMissing) {
  // The default counts only while both keys are missing. Then the old key supplies 1, and once the
  // new key exists, its 2 wins although the old entry is still there.
  EXPECT_EQ(GetIntLegacy("new", "old", 7), 7);
  store_.SetInt("old", 1);
  EXPECT_EQ(GetIntLegacy("new", "old", 7), 1);
  store_.SetInt("new", 2);
  EXPECT_EQ(GetIntLegacy("new", "old", 7), 2);

  store_.SetString("oldText", "a");
  EXPECT_EQ(GetStringLegacy("newText", "oldText", "b"), "a");
}

}  // namespace PreferencesHelperTests
}  // namespace Brumbold::PreferencesHelper
