/*
 * Tests several small value types and helpers that don't depend on each other: bit fields, Base64
 * texts, number checks, character replacement, log texts, binary search and two attributes for
 * text fields. Each test creates its own values, calls one helper and compares the result, so
 * there is no shared state and no fixture. The focus is on limits, such as indices just outside a
 * range, empty containers and malformed texts.
 */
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

// The position of an enumerator is its index in the enumeration table, so Apple has 0 and Pear 1.
enum class Fruit { Apple, Pear };
ENGINE_ENUMERATION(Fruit, Apple, Pear);

TEST(BitField, SetsAndReadsBits) {
  BitField field(10);
  field.Set(9, true);
  field.Set(0, true);
  field.Set(3, true);
  // Clears a bit that was set just before, to show that Set works in both directions and leaves
  // the other bits alone.
  field.Set(3, false);
  EXPECT_TRUE(field[9]);
  EXPECT_FALSE(field[3]);
  // The highest bit comes first. Ten bits need two bytes, so there are 16 digits, and bit 9 is the
  // tenth digit from the right.
  EXPECT_EQ(field.ToString(), "0000001000000001") << "Must be filled up to two whole bytes.";
  EXPECT_EQ(field.ToInt(), (1 << 9) + (1 << 0));
}

TEST(BitField, RefusesMissingBits) {
  BitField field(10);
  // Valid indices run from 0 to 9. The size itself is the first one too high, and -1 the first one
  // too low.
  for (const int missing : {10, -1}) {
    EXPECT_THROW(field[missing], engine::ArgumentOutOfRangeError);
    EXPECT_THROW(field.Set(missing, true), engine::ArgumentOutOfRangeError);
  }
  // A field with a negative size has no bits.
  EXPECT_THROW(BitField(-1)[0], engine::ArgumentOutOfRangeError);
}

TEST(BitField, ConvertsToAndFromIntegers) {
  // A negative number uses the highest of the 32 bits, which must survive the conversion both
  // ways.
  EXPECT_EQ(BitField::FromInt(-6).ToInt(), -6);
  // The width alone decides. All 33 bits are zero here, so the value would fit, but the conversion
  // is still refused.
  EXPECT_THROW(BitField(33).ToInt(), engine::InvalidOperationError) << "An integer has 32 bits.";
}

TEST(BitField, ComparesWidthAndBits) {
  constexpr int bitsInInt = 32;
  // FromInt gives a field with 32 bits, so this one needs the same width to be equal.
  BitField field(bitsInInt);
  field.Set(2, true);
  const BitField same = BitField::FromInt(1 << 2);
  EXPECT_EQ(field, same);
  // Equal fields must have equal hashes, or they couldn't be found in hashed containers.
  EXPECT_EQ(std::hash<BitField>()(field), std::hash<BitField>()(same));
  EXPECT_NE(field, BitField(bitsInInt)) << "The bits differ.";
  // Both fields are all zeros, so nothing but the width tells them apart.
  EXPECT_NE(BitField(9), BitField(10)) << "The widths differ.";
}

TEST(BitField, SerialisesEachBitAsADigit) {
  BitField field(10);
  field.Set(9, true);
  engine::JsonContext context;
  const engine::Json json = engine::WriteValue(field, context);
  // Ten bits give exactly ten digits, without filling up to whole bytes as ToString does. That way
  // the width can be restored from the length of the text.
  EXPECT_EQ(json, "1000000000");
  EXPECT_EQ(engine::ReadValue<BitField>(json, context), field);
  // The digit 2 is no bit, so the text is refused as a whole.
  EXPECT_THROW(engine::ReadValue<BitField>("102", context), engine::FormatError);
}

TEST(Base64String, ConvertsToAndFromBytes) {
  // Contains a zero byte, which must not end the data, and a byte above 127, which must not be
  // taken as negative.
  const std::vector<std::uint8_t> bytes = {0xff, 0, 1, 2};
  EXPECT_EQ(Base64String::FromBytes(bytes).ToString(), "/wABAg==");
  EXPECT_EQ(Base64String::FromString("/wABAg==").ToBytes(), bytes);
  // The text lacks the two "=" that fill it up to four characters, and must be refused rather than
  // completed.
  EXPECT_THROW(Base64String::FromString("/w").ToBytes(), engine::FormatError);
}

TEST(ObjectExtensions, DistinguishesIntegersFromRealNumbers) {
  using namespace ObjectExtensions;
  // Covers small, large, signed and unsigned types, since std::any keeps the exact type and a
  // check for int alone would miss the others.
  for (const std::any& integer :
       {std::any(std::int8_t{1}), std::any(std::uint64_t{1}), std::any(1)}) {
    EXPECT_TRUE(IsNumber(integer));
    EXPECT_TRUE(IsIntegerNumber(integer));
    EXPECT_FALSE(IsRealNumber(integer));
  }
  for (const std::any& real : {std::any(1.0f), std::any(1.0)}) {
    EXPECT_TRUE(IsNumber(real));
    EXPECT_FALSE(IsIntegerNumber(real));
    EXPECT_TRUE(IsRealNumber(real));
  }
  // An empty value, a truth value and a text with a digit aren't numbers. C++ counts bool among
  // its integral types, so it needs to be excluded explicitly.
  for (const std::any& other : {std::any(), std::any(true), std::any(std::string("1"))}) {
    EXPECT_FALSE(IsNumber(other));
  }
}

TEST(StringExtensions, ReplacesCharacters) {
  using namespace StringExtensions;
  // The callback sees whole UTF-16 characters. In UTF-8, "ñ" takes two bytes, so going through the
  // text byte by byte would never match it.
  const auto removeTilde = [](char16_t character) { return character == u'ñ' ? u'n' : character; };
  EXPECT_EQ(Replace("añb", removeTilde), "anb");
  const auto isSpace = [](char16_t character) { return character == u' '; };
  // This form takes a condition and a replacement. One byte becomes two here, so the text grows.
  EXPECT_EQ(Replace("a b c", isSpace, u'é'), "aébéc");
}

TEST(DictionaryExtensions, FormatsEntriesForTheLog) {
  using Map = std::map<std::string, int>;
  EXPECT_EQ(DictionaryExtensions::ToLogString(Map{{"a", 1}, {"b", 2}}), "{{a, 1}, {b, 2}}");
  EXPECT_EQ(DictionaryExtensions::ToLogString(Map()), "{}");
}

TEST(BinarySearch, FindsAnElementOrItsInsertPosition) {
  // The result is negative if the key belongs before the element, zero if they are equal, and
  // positive otherwise.
  const auto compare = [](int key, int element) { return key - element; };
  // A forward list has no access by index, so the search must get by with stepping forward.
  const std::forward_list<int> elements = {1, 3, 5, 7};
  // For a missing key, the result is the complement of the index at which to insert it.
  const std::pair<int, int> cases[] = {{0, ~0}, {1, 0},  {2, ~1}, {3, 1}, {4, ~2},
                                       {5, 2},  {6, ~3}, {7, 3},  {9, ~4}};
  // For example, 4 belongs between 3 and 5 at index 2, so the result is ~2, which is -3. The
  // complement is negative even for index 0, so a missing key can't be mistaken for a found one.
  for (const auto& [key, expected] : cases) {
    EXPECT_EQ(IEnumerableBinarySearch::BinarySearch(elements, key, compare), expected) << key;
  }
  // In an empty container, the one possible place to insert is index 0.
  EXPECT_EQ(IEnumerableBinarySearch::BinarySearch(std::vector<int>(), 1, compare), ~0);
}

TEST(BinarySearch, RefusesAnInvalidRange) {
  const auto compare = [](int key, int element) { return key - element; };
  const std::forward_list<int> elements = {1, 3, 5, 7};
  const int minIndex = 2;
  const int maxIndex = 1;
  // Both indices exist in the list, but the range starts after its end. That is an error and not
  // an empty range.
  EXPECT_THROW(IEnumerableBinarySearch::BinarySearch(elements, 1, minIndex, maxIndex, compare),
               engine::ArgumentOutOfRangeError);
}

TEST(EnumerationStringAttribute, FindsEnumeratorsByName) {
  const auto& table = engine::GetEnumerationTable<Fruit>();
  constexpr bool ignoreCase = true;
  const EnumerationStringAttribute caseInsensitive(table, ignoreCase);
  const EnumerationStringAttribute caseSensitive(table, !ignoreCase);
  // The fruits are Apple and Pear, in this order.
  constexpr int indexOfPear = 1;
  // The result is the index in the table. Without a match it is empty, so it can't be confused
  // with index 0.
  EXPECT_EQ(caseInsensitive.TryGetIndex("PEAR"), indexOfPear);
  EXPECT_EQ(caseSensitive.TryGetIndex("PEAR"), std::nullopt);
  EXPECT_EQ(caseSensitive.TryGetIndex("Pear"), indexOfPear);
}

// The regex matches a character that is not allowed, hence the "^". The hyphen must come last,
// since between two characters it would mean a range.
TEST(IdentifierStringAttribute, BuildsARegexForForbiddenCharacters) {
  EXPECT_EQ(IdentifierStringAttribute({.letter = true, .digit = true, .hyphen = true}).regex,
            "[^a-zA-Z0-9-]");
}

}  // namespace SmallValuesTests
}  // namespace Brumbold
