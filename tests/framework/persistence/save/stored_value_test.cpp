/*
 * Checks StoredValue, which holds a scalar, a container or nothing, and its way through JSON.
 * Tests fill a Document, turn it into text with Write and back with Read. After reading, scalars
 * have the types that JSON can tell apart, while containers stay JSON until FindContainer names a
 * type; the converted container is then kept and shared. A type that doesn't fit gives a null
 * pointer, not an exception, and leaves the JSON in place for another attempt or for writing it
 * back.
 */
#include "framework/persistence/save/stored_value.h"

#include <gtest/gtest.h>

#include <map>
#include <unordered_set>
#include <vector>

#include "framework/persistence/values/json_dot_net_helper.h"

namespace Brumbold {
namespace StoredValueTests {

enum class Area { Stand, Shop };
ENGINE_ENUMERATION(Area, Stand, Shop);

// Lets files that still call the type "Zone" be read as Area.
ENGINE_FORMER_NAME(Area, "Zone");

using Document = std::map<std::string, StoredValue>;
using Counts = std::unordered_map<std::string, std::int32_t>;

// Uses the same settings as Read, so that each understands the other's text. Document is a sorted
// map, so the keys appear in alphabetical order and the text can be compared with a constant.
std::string Write(const Document& document) {
  return JsonDotNetHelper::SerialiseObject(document, PrivateVariables::Include,
                                           JsonTypeHandling::Auto);
}
Document Read(std::string_view text) {
  return JsonDotNetHelper::DeserialiseObject<Document>(text, PrivateVariables::Include,
                                                       JsonTypeHandling::Auto);
}

// Returns a document with one container of each kind.
Document MakeContainers() {
  // Each container has a single element because unordered ones have no fixed order, which would
  // make their text unpredictable. The building holds a dictionary whose entries are StoredValues
  // themselves, so it covers nesting.
  return {
      {"areas", std::vector{Area::Shop}},
      {"building", StoredDictionary{{"levels", Counts{{"b", 2}}}}},
      {"counts", Counts{{"a", 1}}},
      {"names", std::unordered_set<std::string>{"x"}},
  };
}

TEST(StoredValueTest, FindsScalarsOnlyByTheirExactType) {
  const StoredValue value(5);
  ASSERT_NE(value.Find<std::int32_t>(), nullptr);
  EXPECT_EQ(*value.Find<std::int32_t>(), 5);
  // The number would fit into 64 bits, but Find doesn't convert: the literal 5 was stored as a
  // 32-bit integer.
  EXPECT_EQ(value.Find<std::int64_t>(), nullptr);
}

TEST(StoredValueTest, WritesScalarsAsPlainJson) {
  // The text looks like a date, but must stay a text.
  const Document document = {{"boolean", true},         {"double", 5.0},
                             {"float", 0.1f},           {"int", 5},
                             {"long", std::int64_t{7}}, {"nothing", StoredValue()},
                             {"text", "2020-01-01"}};
  const std::string text = Write(document);
  // The double keeps its ".0", without which it would be read back as an integer. The float is
  // written with its own shortest digits; widened to a double first, it would become
  // 0.10000000149011612.
  EXPECT_EQ(text, R"({"boolean":true,"double":5.0,"float":0.1,"int":5,"long":7,"nothing":null,)"
                  R"("text":"2020-01-01"})");
  // Reading turns the int into a 64-bit integer and the float into a double, but the text must not
  // change because of that.
  EXPECT_EQ(Write(Read(text)), text);
}

TEST(StoredValueTest, ReadsNumbersAsInt64AndDouble) {
  // Plain JSON doesn't tell 32-bit from 64-bit integers or floats from doubles, so reading picks
  // the wider type. Code that stored an int must therefore expect an int64 after loading.
  Document read = Read(R"({"int":5,"float":0.1,"nothing":null,"text":"2020-01-01"})");
  EXPECT_EQ(*read["int"].Find<std::int64_t>(), 5);
  EXPECT_EQ(*read["float"].Find<double>(), 0.1);
  EXPECT_EQ(*read["text"].Find<std::string>(), "2020-01-01");
  EXPECT_TRUE(read["nothing"].IsEmpty());
}

TEST(StoredValueTest, HoldsTheContainerItselfNotACopy) {
  const auto counts = std::make_shared<Counts>(Counts{{"a", 1}});
  StoredValue value(counts);
  // This compares the pointers, so an equal copy would fail.
  EXPECT_EQ(value.FindContainer<Counts>(), counts);
}

TEST(StoredValueTest, WritesTheLatestContentsOfAContainer) {
  const auto counts = std::make_shared<Counts>(Counts{{"a", 1}});
  // The document shares the container. The change below comes after storing but before writing, so
  // Write must look at the contents only when it runs.
  const Document document = {{"counts", counts}};
  (*counts)["a"] = 3;
  Document read = Read(Write(document));
  ASSERT_NE(read["counts"].FindContainer<Counts>(), nullptr);
  EXPECT_EQ(*read["counts"].FindContainer<Counts>(), (Counts{{"a", 3}}));
}

TEST(StoredValueTest, ReadsContainersOnlyAsTheirStoredType) {
  using LongCounts = std::unordered_map<std::string, std::int64_t>;
  const Counts counts = {{"a", 1}};
  Document read = Read(Write({{"counts", counts}}));
  // The stored type is decisive, even though 64-bit integers could hold these values. The refused
  // request must not spoil the entry for the correct one that follows.
  EXPECT_EQ(read["counts"].FindContainer<LongCounts>(), nullptr);
  ASSERT_NE(read["counts"].FindContainer<Counts>(), nullptr);
  EXPECT_EQ(*read["counts"].FindContainer<Counts>(), counts);
}

TEST(StoredValueTest, ReadsAllKindsOfContainers) {
  // These containers hold the area "Shop", the name "x", and a building whose levels are {"b": 2}.
  Document read = Read(Write(MakeContainers()));
  EXPECT_EQ(*read["areas"].FindContainer<std::vector<Area>>(), std::vector{Area::Shop});
  EXPECT_TRUE(read["names"].FindContainer<std::unordered_set<std::string>>()->contains("x"));
  const auto building = read["building"].FindContainer<StoredDictionary>();
  EXPECT_EQ(building->at("levels").FindContainer<Counts>()->at("b"), 2);
}

TEST(StoredValueTest, ReturnsTheSameContainerEachTime) {
  Document read = Read(Write(MakeContainers()));
  // Holding this pointer keeps the first container alive, so a newly created one couldn't get the
  // same address by chance.
  const std::shared_ptr<Counts> counts = read["counts"].FindContainer<Counts>();
  ASSERT_NE(counts, nullptr);
  EXPECT_EQ(read["counts"].FindContainer<Counts>(), counts);
}

TEST(StoredValueTest, WritesContainersUnchangedBeforeAndAfterTheirFirstUse) {
  const std::string text = Write(MakeContainers());
  Document read = Read(text);
  EXPECT_EQ(Write(read), text);

  // Until now, the containers were kept as JSON. FindContainer converts them.
  ASSERT_NE(read["areas"].FindContainer<std::vector<Area>>(), nullptr);
  ASSERT_NE(read["counts"].FindContainer<Counts>(), nullptr);
  ASSERT_NE(read["names"].FindContainer<std::unordered_set<std::string>>(), nullptr);
  // The entries of the building are StoredValues of their own, so "levels" needs a separate
  // request.
  const auto building = read["building"].FindContainer<StoredDictionary>();
  ASSERT_NE(building, nullptr);
  ASSERT_NE(building->at("levels").FindContainer<Counts>(), nullptr);
  EXPECT_EQ(Write(read), text);
}

TEST(StoredValueTest, DistinguishesDictionariesFromOtherContainers) {
  Document read = Read(Write(MakeContainers()));
  // No FindContainer call comes first, so the answer must come from the JSON form of the entry.
  EXPECT_TRUE(read["counts"].IsDictionary());
  EXPECT_FALSE(read["names"].IsDictionary());
}

TEST(StoredValueTest, ReadsEnumerationsByTheirFormerNames) {
  using Levels = std::unordered_map<Area, std::int32_t>;
  const Levels levels = {{Area::Shop, 2}};
  // The tag holds the name of the type without its namespace, and the keys are the names of the
  // enumerators.
  EXPECT_EQ(Write({{"levels", levels}}),
            R"({"levels":{"$type":"dictionary<Area,int32>","Shop":2}})");
  // "Zone" is the former name of "Area". Older files also contain the namespace.
  for (const std::string name : {"Area", "Brumbold.Area", "Old.Place.Zone"}) {
    // Only the last part of a dotted name has to match, so "Old.Place.Zone" works although that
    // namespace isn't the one of Area.
    Document read = Read(R"({"levels":{"$type":"dictionary<)" + name + R"(,int32>","Shop":2}})");
    ASSERT_NE(read["levels"].FindContainer<Levels>(), nullptr) << name;
    EXPECT_EQ(*read["levels"].FindContainer<Levels>(), levels);
  }
  Document other = Read(R"({"levels":{"$type":"dictionary<Weather,int32>","Shop":2}})");
  EXPECT_EQ(other["levels"].FindContainer<Levels>(), nullptr) << "\"Area\" never had this name.";
}

TEST(StoredValueTest, ReadsAnUntaggedContainerAsAnyFittingType) {
  // Without a "$type", the requested type decides, as long as the contents fit: an object is no
  // list and 1 is no boolean, but {"a":1} can be read as Counts. The two refused requests must
  // leave the JSON intact for the third.
  Document read = Read(R"({"old":{"a":1}})");
  EXPECT_EQ(read["old"].FindContainer<std::vector<int>>(), nullptr);
  EXPECT_EQ((read["old"].FindContainer<std::unordered_map<std::string, bool>>()), nullptr);
  ASSERT_NE(read["old"].FindContainer<Counts>(), nullptr);
  EXPECT_EQ(*read["old"].FindContainer<Counts>(), (Counts{{"a", 1}}));
}

TEST(StoredValueTest, KeepsEntriesOfUnknownTypes) {
  // Another version of the game may know the type.
  const std::string text = R"({"strange":{"$type":"Gone.Kind","x":1}})";
  Document read = Read(text);
  EXPECT_EQ(read["strange"].FindContainer<Counts>(), nullptr);
  // The entry, including its tag, is written back as it was read. Dropping it would lose data that
  // this program merely can't interpret.
  EXPECT_EQ(Write(read), text);
}

}  // namespace StoredValueTests
}  // namespace Brumbold
