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

ENGINE_FORMER_NAME(Area, "Zone");

using Document = std::map<std::string, StoredValue>;
using Counts = std::unordered_map<std::string, std::int32_t>;

std::string Write(const Document& document) {
  return JsonDotNetHelper::SerialiseObject(document, PrivateVariables::Include,
                                           JsonTypeHandling::Auto);
}
Document Read(std::string_view text) {
  return JsonDotNetHelper::DeserialiseObject<Document>(text, PrivateVariables::Include,
                                                       JsonTypeHandling::Auto);
}

TEST(StoredValueTest, ReadsNumbersBackAsInt64AndDouble) {
  Document document = {{"boolean", true},         {"double", 5.0},
                       {"float", 0.1f},           {"int", 5},
                       {"long", std::int64_t{7}}, {"nothing", StoredValue()},
                       {"text", "2020-01-01"}};
  EXPECT_NE(document["int"].Find<std::int32_t>(), nullptr);
  EXPECT_EQ(document["int"].Find<std::int64_t>(), nullptr);

  const std::string text = Write(document);
  EXPECT_EQ(text, R"({"boolean":true,"double":5.0,"float":0.1,"int":5,"long":7,"nothing":null,)"
                  R"("text":"2020-01-01"})");
  Document read = Read(text);
  EXPECT_EQ(*read["int"].Find<std::int64_t>(), 5);
  EXPECT_EQ(*read["float"].Find<double>(), 0.1);
  EXPECT_EQ(*read["text"].Find<std::string>(), "2020-01-01");
  EXPECT_TRUE(read["nothing"].IsEmpty());
  EXPECT_EQ(Write(read), text);
}

TEST(StoredValueTest, ReadsContainersBackAsTheirStoredType) {
  const auto counts = std::make_shared<Counts>(Counts{{"a", 1}});
  Document document = {
      {"areas", std::vector{Area::Shop}},
      {"building", StoredDictionary{{"levels", Counts{{"b", 2}}}}},
      {"counts", counts},
      {"names", std::unordered_set<std::string>{"x"}},
  };
  // The document holds the container itself, not a copy.
  (*counts)["a"] = 3;
  EXPECT_EQ(document["counts"].FindContainer<Counts>(), counts);

  const std::string text = Write(document);
  Document read = Read(text);
  EXPECT_EQ(Write(read), text);
  EXPECT_TRUE(read["counts"].IsDictionary());
  EXPECT_FALSE(read["names"].IsDictionary());
  EXPECT_EQ((read["counts"].FindContainer<std::unordered_map<std::string, std::int64_t>>()),
            nullptr);
  ASSERT_NE(read["counts"].FindContainer<Counts>(), nullptr);
  EXPECT_EQ(*read["counts"].FindContainer<Counts>(), *counts);
  EXPECT_EQ(read["counts"].FindContainer<Counts>(), read["counts"].FindContainer<Counts>());
  EXPECT_EQ(*read["areas"].FindContainer<std::vector<Area>>(), std::vector{Area::Shop});
  EXPECT_TRUE(read["names"].FindContainer<std::unordered_set<std::string>>()->contains("x"));
  const auto building = read["building"].FindContainer<StoredDictionary>();
  EXPECT_EQ(building->at("levels").FindContainer<Counts>()->at("b"), 2);
  EXPECT_EQ(Write(read), text);
}

TEST(StoredValueTest, ReadsEnumerationsByTheirFormerNames) {
  using Levels = std::unordered_map<Area, std::int32_t>;
  Document document = {{"levels", Levels{{Area::Shop, 2}}}};
  EXPECT_EQ(Write(document), R"({"levels":{"$type":"dictionary<Area,int32>","Shop":2}})");
  for (const std::string name : {"Area", "Brumbold.Area", "Old.Place.Zone"}) {
    Document read = Read(R"({"levels":{"$type":"dictionary<)" + name + R"(,int32>","Shop":2}})");
    ASSERT_NE(read["levels"].FindContainer<Levels>(), nullptr) << name;
    EXPECT_EQ(*read["levels"].FindContainer<Levels>(), (Levels{{Area::Shop, 2}}));
  }
  Document other = Read(R"({"levels":{"$type":"dictionary<Weather,int32>","Shop":2}})");
  EXPECT_EQ(other["levels"].FindContainer<Levels>(), nullptr);
}

TEST(StoredValueTest, ReadsAnUntaggedContainerAsAnyFittingType) {
  Document read = Read(R"({"old":{"a":1},"strange":{"$type":"Gone.Kind","x":1}})");
  EXPECT_EQ(read["old"].FindContainer<std::vector<int>>(), nullptr);
  EXPECT_EQ((read["old"].FindContainer<std::unordered_map<std::string, bool>>()), nullptr);
  EXPECT_EQ(*read["old"].FindContainer<Counts>(), (Counts{{"a", 1}}));

  // Entries of unknown types are kept unchanged, for a version of the game that knows them.
  EXPECT_EQ(read["strange"].FindContainer<Counts>(), nullptr);
  EXPECT_NE(Write(read).find(R"("strange":{"$type":"Gone.Kind","x":1})"), std::string::npos);
}

}  // namespace StoredValueTests
}  // namespace Brumbold
