/*
 * Checks how asset names are matched against lists of name components, and how components are
 * replaced. In the cases here, underscores separate the components, and upper and lower case count
 * as equal. A table runs the comparison under single rules, a second test combines two rules, and
 * the last one covers substitution.
 */
#include "framework/utilities/values/asset_name_helper.h"

#include <gtest/gtest.h>

#include "engine/base/errors.h"

namespace Brumbold::AssetNameHelper {
namespace AssetNameHelperTests {

TEST(AssetNameHelperTest, ComparesComponentsByEachRule) {
  // One occurrence cannot satisfy two wanted components, so {"button", "button"} fails on a name
  // with a single "Button".
  struct {
    std::string name;
    CompareRule rule;
    std::vector<std::string> components;
    bool matches;
  } const cases[] = {
      {"Sfx_Button_Click", CompareRule::AnyOrder, {"button", "SFX"}, true},
      {"Sfx_Button_Click", CompareRule::AnyOrder, {"button", "button"}, false},
      {"Sfx_Button_Button", CompareRule::AnyOrder, {"button", "sfx"}, true},
      {"x_a_b", CompareRule::MustMatchOrder, {"a", "b"}, true},
      // Only the last "a" counts.
      {"a_b_a_c", CompareRule::MustMatchOrder, {"a", "b"}, false},
      {"x_a", CompareRule::MustMatchOrder, {"a", "b"}, false},
      // A single component has no order.
      {"x_a_b", CompareRule::MustMatchOrder, {"a"}, false},
      {"x_b", CompareRule::MustMatchOrder, {"a", "b"}, false},
      {"a_b_c", CompareRule::MustMatchOrderFromStart, {"a", "b"}, true},
      {"a_b_c", CompareRule::MustMatchOrderFromStart, {"b", "c"}, false},
      {"a_b_c", CompareRule::MustNotMatchOrderFromStart, {"b", "c"}, true},
      {"a_b_c", CompareRule::EndsWith, {"b", "c"}, true},
      {"a_b_c", CompareRule::EndsWith, {"a", "c"}, false},
      {"a_b_c", CompareRule::EndsWith, {"x", "a", "b", "c"}, false},
      {"a_b_c", CompareRule::MustNotEndWith, {"x", "a", "b", "c"}, true},
  };
  for (const auto& [name, rule, components, matches] : cases) {
    EXPECT_EQ(CompareAssetName(name, rule, components), matches)
        << name << ", rule " << static_cast<int>(rule) << ", " << components.front();
  }
  EXPECT_TRUE(CompareAssetName("a_b", {"b", "a"})) << "Without a rule, any order must match.";
  // The vector type is written out to choose the overload for components, as another one takes
  // CompareInfo entries. An empty list is an error, not a match.
  EXPECT_THROW(CompareAssetName("a_b", std::vector<std::string>()), engine::ArgumentError);
}

TEST(AssetNameHelperTest, ANameMustMatchAllCompareInfos) {
  const std::vector<CompareInfo> infos = {{CompareRule::AnyOrder, {"a"}},
                                          {CompareRule::EndsWith, {"b"}}};
  EXPECT_TRUE(CompareAssetName("a_b", infos));
  // The name contains "a", so the first info holds, but it ends with "a" instead of "b".
  EXPECT_FALSE(CompareAssetName("b_a", infos));
}

TEST(AssetNameHelperTest, SubstitutesWholeComponents) {
  EXPECT_EQ(SubstituteAssetName("Music_Main_Loop", "main_loop", "Intro"), "Music_Intro");
  EXPECT_EQ(SubstituteAssetName("A_B_A", "a", "X"), "X_B_X");
  // "Main" is just half of the wanted pair of components, so the name stays unchanged.
  EXPECT_EQ(SubstituteAssetName("Music_Main", "main_loop", "Intro"), "Music_Main");
}

}  // namespace AssetNameHelperTests
}  // namespace Brumbold::AssetNameHelper
