#include <gtest/gtest.h>

#include <forward_list>
#include <map>
#include <string>

#include "engine/base/errors.h"
#include "engine/type/type.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/values/base64_string.h"
#include "framework/persistence/values/bit_field.h"
#include "framework/persistence/values/dictionary_extensions.h"
#include "framework/persistence/values/editor_attributes.h"
#include "framework/persistence/values/enumerable_binary_search.h"
#include "framework/persistence/values/object_extensions.h"
#include "framework/persistence/values/string_extensions.h"

namespace Brumbold {
namespace SmallValuesTests {

enum class Fruit { Apple, Pear };
ENGINE_ENUMERATION(Fruit, Apple, Pear);

TEST(BitField, SetsAndReadsBits) {
  BitField field(10);
  field.Set(9, true);
  field.Set(0, true);
  field.Set(3, true);
  field.Set(3, false);
  EXPECT_EQ(field.ToString(), "0000001000000001");
  EXPECT_TRUE(field[9]);
  EXPECT_FALSE(field[3]);
  EXPECT_EQ(field.ToInt(), 0x201);
  EXPECT_EQ(BitField::FromInt(-6).ToInt(), -6);
  for (const int outside : {10, -1}) {
    EXPECT_THROW(field[outside], engine::ArgumentOutOfRangeError);
    EXPECT_THROW(field.Set(outside, true), engine::ArgumentOutOfRangeError);
  }
  EXPECT_THROW(BitField(33).ToInt(), engine::InvalidOperationError);
  EXPECT_THROW(BitField(-1)[0], engine::ArgumentOutOfRangeError);
}

TEST(BitField, ComparesWidthAndBits) {
  BitField left(32);
  left.Set(2, true);
  EXPECT_EQ(left, BitField::FromInt(4));
  EXPECT_EQ(std::hash<BitField>()(left), std::hash<BitField>()(BitField::FromInt(4)));
  EXPECT_NE(BitField(9), BitField(10));
}

TEST(BitField, SerialisesEachBitAsADigit) {
  BitField field(10);
  field.Set(9, true);
  engine::JsonContext context;
  const engine::Json json = engine::WriteValue(field, context);
  EXPECT_EQ(json, "1000000000");
  EXPECT_EQ(engine::ReadValue<BitField>(json, context), field);
  EXPECT_THROW(engine::ReadValue<BitField>("102", context), engine::FormatError);
}

TEST(Base64String, ConvertsToAndFromBytes) {
  const std::vector<std::uint8_t> bytes = {0xff, 0, 1, 2};
  EXPECT_EQ(Base64String::FromBytes(bytes).ToString(), "/wABAg==");
  EXPECT_EQ(Base64String::FromString("/wABAg==").ToBytes(), bytes);
  EXPECT_THROW(Base64String::FromString("/w").ToBytes(), engine::FormatError);
}

TEST(ObjectExtensions, DistinguishesIntegersFromRealNumbers) {
  using namespace ObjectExtensions;
  for (const std::any& integer :
       {std::any(std::int8_t{1}), std::any(std::uint64_t{1}), std::any(1)}) {
    EXPECT_TRUE(IsIntegerNumber(integer) && IsNumber(integer) && !IsRealNumber(integer));
  }
  EXPECT_TRUE(IsRealNumber(1.0f) && IsNumber(1.0) && !IsIntegerNumber(1.0));
  for (const std::any& other : {std::any(), std::any(true), std::any(std::string("1"))}) {
    EXPECT_FALSE(IsNumber(other));
  }
}

TEST(StringExtensions, ReplacesCharacters) {
  using namespace StringExtensions;
  EXPECT_EQ(Replace("añb", [](char16_t c) { return c == u'ñ' ? u'n' : c; }), "anb");
  EXPECT_EQ(Replace(
                "a b c", [](char16_t c) { return c == u' '; }, u'é'),
            "aébéc");
}

TEST(DictionaryExtensions, FormatsEntriesForTheLog) {
  using Map = std::map<std::string, int>;
  EXPECT_EQ(DictionaryExtensions::ToLogString(Map{{"a", 1}, {"b", 2}}), "{{a, 1}, {b, 2}}");
  EXPECT_EQ(DictionaryExtensions::ToLogString(Map()), "{}");
}

TEST(BinarySearch, FindsAnElementOrItsInsertPosition) {
  const auto compare = [](int key, int element) { return key - element; };
  const std::forward_list<int> elements = {1, 3, 5, 7};
  const std::pair<int, int> cases[] = {{0, -1}, {1, 0},  {2, -2}, {3, 1}, {4, -3},
                                       {5, 2},  {6, -4}, {7, 3},  {9, -5}};
  for (const auto& [key, expected] : cases) {
    EXPECT_EQ(IEnumerableBinarySearch::BinarySearch(elements, key, compare), expected) << key;
  }
  EXPECT_EQ(IEnumerableBinarySearch::BinarySearch(std::vector<int>(), 1, compare), -1);
  EXPECT_THROW(IEnumerableBinarySearch::BinarySearch(elements, 1, 2, 1, compare),
               engine::ArgumentOutOfRangeError);
}

TEST(EditorAttributes, MatchEnumeratorsAndIdentifiers) {
  const auto& table = engine::GetEnumerationTable<Fruit>();
  EXPECT_EQ(EnumerationStringAttribute(table, true).TryGetIndex("PEAR"), 1);
  EXPECT_EQ(EnumerationStringAttribute(table, false).TryGetIndex("PEAR"), std::nullopt);
  EXPECT_EQ(IdentifierStringAttribute({.letter = true, .digit = true, .hyphen = true}).regex,
            "[^a-zA-Z0-9-]");
}

}  // namespace SmallValuesTests
}  // namespace Brumbold
