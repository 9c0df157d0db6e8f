#include "framework/persistence/save/template_save_game_manager_data.h"

#include <gtest/gtest.h>

#include <set>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/errors.h"

namespace Brumbold {
namespace TemplateSaveGameManagerDataTests {

TEST(TemplateSaveGameManagerDataTest, PatternsStandForKeys) {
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

}  // namespace TemplateSaveGameManagerDataTests
}  // namespace Brumbold
