#include "engine/type/enumeration.h"

#include <gtest/gtest.h>

namespace EnumerationTests {

class Door {
 public:
  enum class State { Closed, Opening, Open = 7, Stuck = -3 };
};
ENGINE_ENUMERATION(Door::State, Closed, Opening, Open, Stuck);

enum Layers : std::uint8_t { None = 0, Ground = 1, Water = 2, Air = 4, Surface = 3 };
ENGINE_FLAGS(Layers, None, Ground, Water, Air, Surface);

enum class Wide : std::uint64_t { Small = 1, Largest = UINT64_MAX };
ENGINE_ENUMERATION(Wide, Small, Largest);

TEST(Enumeration, ConvertsBetweenNamesAndValues) {
  EXPECT_EQ(engine::GetEnumerationName(Door::State::Open), "Open");
  EXPECT_EQ(engine::GetEnumerationName(Door::State::Stuck), "Stuck");
  EXPECT_EQ(engine::GetEnumerationName(static_cast<Door::State>(2)), "2");
  EXPECT_EQ(engine::GetEnumerationName(Wide::Largest), "Largest");
  EXPECT_EQ(engine::GetEnumerationName(static_cast<Wide>(UINT64_MAX - 1)), "18446744073709551614");

  EXPECT_EQ(engine::ParseEnumeration<Door::State>("Opening"), Door::State::Opening);
  EXPECT_EQ(engine::ParseEnumeration<Door::State>(" -3 "), Door::State::Stuck);
  EXPECT_EQ(engine::ParseEnumeration<Door::State>("opening"), std::nullopt);
  EXPECT_EQ(engine::ParseEnumeration<Door::State>("opening", engine::LetterCase::Ignored),
            Door::State::Opening);
  EXPECT_EQ(engine::ParseEnumeration<Door::State>(""), std::nullopt);
  EXPECT_EQ(engine::ParseEnumeration<Door::State>("2147483648"), std::nullopt);
  EXPECT_EQ(engine::ParseEnumeration<Wide>("18446744073709551615"), Wide::Largest);

  EXPECT_EQ(engine::GetEnumerationNames<Door::State>(),
            (std::vector<std::string_view>{"Closed", "Opening", "Open", "Stuck"}));
  EXPECT_EQ(engine::GetEnumerationValues<Door::State>()[2], Door::State::Open);
}

TEST(Enumeration, ConvertsCombinedFlags) {
  EXPECT_EQ(engine::GetEnumerationName(static_cast<Layers>(6)), "Water, Air");
  // Names of combined bits are preferred to those of single bits.
  EXPECT_EQ(engine::GetEnumerationName(static_cast<Layers>(7)), "Surface, Air");
  EXPECT_EQ(engine::GetEnumerationName(Layers::None), "None");
  EXPECT_EQ(engine::GetEnumerationName(static_cast<Layers>(9)), "9");
  EXPECT_EQ(engine::ParseEnumeration<Layers>("Air,Ground"), static_cast<Layers>(5));
  EXPECT_EQ(engine::ParseEnumeration<Layers>("Air, Fire"), std::nullopt);
  EXPECT_EQ(engine::ParseEnumeration<Layers>("256"), std::nullopt);
}

}  // namespace EnumerationTests
