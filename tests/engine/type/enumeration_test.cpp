/*
 * Checks the conversion between enumeration values and text, based on the names that the macros
 * below register for each type. Plain enumerations map one value to one name, while flags can be
 * written and read as a list of names. Values without a name are written as numbers, and text that
 * can't be matched gives an empty optional.
 */
#include "engine/type/enumeration.h"

#include <gtest/gtest.h>

namespace EnumerationTests {

using engine::GetEnumerationName;
using engine::ParseEnumeration;

class Door {
 public:
  // The values have a gap and a negative number, so they can't serve as positions in the list of
  // names.
  enum class State { Closed, Opening, Open = 7, Stuck = -3 };
};
ENGINE_ENUMERATION(Door::State, Closed, Opening, Open, Stuck);

// Combining these flags with "|" gives an int, which is why the tests cast the result back.
// Surface is 1 | 2 = 3, a name for two flags at once.
enum Layers : std::uint8_t { None = 0, Ground = 1, Water = 2, Air = 4, Surface = Ground | Water };
ENGINE_FLAGS(Layers, None, Ground, Water, Air, Surface);

// The largest value doesn't fit a signed 64-bit number, so it would come out as -1 if it were
// handled as one.
enum class Wide : std::uint64_t { Small = 1, Largest = UINT64_MAX };
ENGINE_ENUMERATION(Wide, Small, Largest);

TEST(Enumeration, FindsTheNameOfAValue) {
  EXPECT_EQ(GetEnumerationName(Door::State::Closed), "Closed");
  EXPECT_EQ(GetEnumerationName(Door::State::Open), "Open");
  EXPECT_EQ(GetEnumerationName(Door::State::Stuck), "Stuck");
  EXPECT_EQ(GetEnumerationName(Wide::Largest), "Largest");
}

TEST(Enumeration, WritesValuesWithoutANameAsNumbers) {
  // 2 lies in the gap between Opening and Open.
  EXPECT_EQ(GetEnumerationName(static_cast<Door::State>(2)), "2");
  EXPECT_EQ(GetEnumerationName(static_cast<Wide>(UINT64_MAX - 1)), std::to_string(UINT64_MAX - 1));
}

TEST(Enumeration, ParsesNames) {
  EXPECT_EQ(ParseEnumeration<Door::State>("Opening"), Door::State::Opening);
  EXPECT_EQ(ParseEnumeration<Door::State>("Broken"), std::nullopt);
  EXPECT_EQ(ParseEnumeration<Door::State>(""), std::nullopt);
}

TEST(Enumeration, IgnoresLetterCaseOnlyOnRequest) {
  EXPECT_EQ(ParseEnumeration<Door::State>("opening"), std::nullopt);
  EXPECT_EQ(ParseEnumeration<Door::State>("opening", engine::LetterCase::Ignored),
            Door::State::Opening);
}

TEST(Enumeration, ParsesNumbersThatFitTheUnderlyingType) {
  EXPECT_EQ(ParseEnumeration<Door::State>(" -3 "), Door::State::Stuck);
  // The suffix LL makes the addition 64 bits wide, as it would overflow in an int. The result,
  // 2147483648, is one too many for the enumeration.
  EXPECT_EQ(ParseEnumeration<Door::State>(std::to_string(INT32_MAX + 1LL)), std::nullopt);
  EXPECT_EQ(ParseEnumeration<Wide>(std::to_string(UINT64_MAX)), Wide::Largest);
}

TEST(Enumeration, ListsNamesAndValuesInTheOrderOfTheirDeclaration) {
  // Stuck comes last although its value, -3, is the lowest, so the lists aren't sorted by value.
  EXPECT_EQ(engine::GetEnumerationNames<Door::State>(),
            (std::vector<std::string_view>{"Closed", "Opening", "Open", "Stuck"}));
  EXPECT_EQ(engine::GetEnumerationValues<Door::State>(),
            (std::vector<Door::State>{Door::State::Closed, Door::State::Opening, Door::State::Open,
                                      Door::State::Stuck}));
}

TEST(Enumeration, WritesTheNamesOfCombinedFlags) {
  EXPECT_EQ(GetEnumerationName(static_cast<Layers>(Water | Air)), "Water, Air");
  EXPECT_EQ(GetEnumerationName(Layers::None), "None");
}

TEST(Enumeration, PrefersTheNameOfSeveralFlagsToTheirOwnNames) {
  // The value is 7. Surface covers 3 of it, and the remaining 4 is Air.
  EXPECT_EQ(GetEnumerationName(static_cast<Layers>(Ground | Water | Air)), "Surface, Air");
}

TEST(Enumeration, WritesFlagsWithoutANameAsANumber) {
  constexpr int unnamedFlag = 8;
  // 1 | 8 is 9. No name covers the 8, so the whole value is written as a number instead of naming
  // only Ground.
  EXPECT_EQ(GetEnumerationName(static_cast<Layers>(Ground | unnamedFlag)), "9");
}

TEST(Enumeration, ParsesCombinedFlags) {
  // The names may come in a different order than the declaration. A single unknown name, as in the
  // next line, makes the whole text invalid.
  EXPECT_EQ(ParseEnumeration<Layers>("Air,Ground"), static_cast<Layers>(Air | Ground));
  EXPECT_EQ(ParseEnumeration<Layers>("Air, Fire"), std::nullopt);
  // Cut to 8 bits, 256 would be 0 and pass for None.
  EXPECT_EQ(ParseEnumeration<Layers>("256"), std::nullopt) << "The flags have only 8 bits.";
}

}  // namespace EnumerationTests
