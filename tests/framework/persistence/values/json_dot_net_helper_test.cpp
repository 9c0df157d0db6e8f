/*
 * Tests how objects are turned into JSON text and back, depending on the marks in their type
 * descriptions and on the options of each call. The sample classes combine private, ignored,
 * renamed and opt-in members, and two short helpers call the serialiser with default options.
 * Further tests cover type tags, which preserve the class of an object behind a base pointer, as
 * well as plain values, layout, invalid input and data assets. The expected texts are compared
 * exactly, so the order in which members are described matters.
 */
#include "framework/persistence/values/json_dot_net_helper.h"

#include <gtest/gtest.h>

#include <limits>
#include <map>
#include <optional>

#include "engine/assets/data_asset.h"
#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/values/json_helper_object.h"

namespace Brumbold {
namespace JsonDotNetHelperTests {

// None has the value 0, so a default mood is written as 0 or, in lower case, as "none".
enum class Mood { None, Happy };
ENGINE_ENUMERATION(Mood, None, Happy);

// Each member has another combination of marks, and the integers have different defaults, so a
// wrong member stands out in the expected text.
class Player {
 public:
  static void Describe(engine::TypeBuilder<Player>& type) {
    type.Member("Name", &Player::name);
    type.Member("Speed", &Player::speed);
    // Both this and "wallet" are private. Include makes "stars" appear in any case, while "wallet"
    // depends on the option of the call.
    type.Member("stars", &Player::stars).Private().Include();
    type.Member("wallet", &Player::wallet).Private();
    type.Member("Rank", &Player::rank).JsonName("r");
    type.Member("Draft", &Player::draft).Ignore();
    type.Member("Mood", &Player::mood);
    // Describes the same field a second time under another name. It is written twice, as a number
    // and as a text, and can be read from either.
    type.Member("Face", &Player::mood).EnumerationAsText(engine::LowerCase::Yes, "f");
  }
  // Makes the class polymorphic. The tests need that to find out the actual class behind a Player
  // pointer with dynamic_cast and typeid.
  virtual ~Player() = default;

  std::string name = "Zoë";
  float speed = 0.1f;
  int stars = 1;
  int wallet = 2;
  int rank = 3;
  int draft = 4;
  Mood mood = Mood::None;
};

class Pitcher final : public Player {
 public:
  static void Describe(engine::TypeBuilder<Pitcher>& type) {
    // The mark applies to the members that Pitcher describes itself, so "Plain" must be left out
    // and "Throws" written. The members of the base class keep their own rules.
    type.Base<Player>().Mark(engine::SerialiseOptInAttribute{});
    type.Member("Plain", &Pitcher::plain);
    type.Member("Throws", &Pitcher::throws).Include();
  }

  int plain = 0;
  int throws = 5;
};

// Asks for an integer to be written as the name of an enumerator. It also serves as a class that
// has nothing to do with Player in the test of type tags.
class BadMark {
 public:
  static void Describe(engine::TypeBuilder<BadMark>& type) {
    type.Member("Count", &BadMark::count).EnumerationAsText();
  }
  int count = 0;
};

// The JSON name of the title is "name", which is what the resolver in the last test leaves out.
class Sheet final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<Sheet>& type) {
    type.Base<engine::DataAsset>();
    type.Member("name", &Sheet::title);
    type.Member("Rows", &Sheet::rows);
  }

  std::string title = "title";
  std::vector<int> rows;
};

// Takes the value by reference, so Write<Player>(Pitcher()) passes a whole Pitcher as a Player
// without cutting it down. By default, neither type tags nor private members are written.
std::string Write(const auto& value, JsonTypeHandling typeHandling = JsonTypeHandling::Off,
                  PrivateVariables privateVariables = PrivateVariables::Exclude) {
  return JsonDotNetHelper::SerialiseObject(value, privateVariables, typeHandling);
}
template <typename Object>
Object Read(std::string_view json, JsonTypeHandling typeHandling = JsonTypeHandling::Auto) {
  // Type tags are understood by default here, while Write leaves them out by default.
  return JsonDotNetHelper::DeserialiseObject<Object>(json, PrivateVariables::Exclude, typeHandling);
}

TEST(JsonDotNetHelperTest, WritesPrivateMembersOnlyIfTheyAreIncluded) {
  // "stars" and "wallet" are private, but "stars" is marked to be always included. "Mood" and "f"
  // are the same member, as a number and as a text.
  EXPECT_EQ(Write(Player()), R"({"Name":"Zoë","Speed":0.1,"stars":1,"r":3,"Mood":0,"f":"none"})");
  // The only difference is "wallet", which appears at its place in the description, not at the
  // end.
  EXPECT_EQ(Write(Player(), JsonTypeHandling::Off, PrivateVariables::Include),
            R"({"Name":"Zoë","Speed":0.1,"stars":1,"wallet":2,"r":3,"Mood":0,"f":"none"})");
}

TEST(JsonDotNetHelperTest, OptInOnlyAppliesToMembersOfTheMarkedClass) {
  // Pitcher is marked, but its base class Player isn't. So "Plain" is missing, because only
  // "Throws" has opted in, while all members of Player are there.
  EXPECT_EQ(Write<Player>(Pitcher()),
            R"({"Name":"Zoë","Speed":0.1,"stars":1,"r":3,"Mood":0,"f":"none","Throws":5})");
}

TEST(JsonDotNetHelperTest, OnlyEnumerationsCanBeWrittenAsText) {
  // BadMark marks an integer.
  EXPECT_THROW(Write(BadMark()), engine::InvalidOperationError) << "Only enumerations have names.";
}

TEST(JsonDotNetHelperTest, ReadsMembersByTheirAttributes) {
  // The attributes of the class call the mood "f", and the rank "r".
  const auto player =
      Read<Player>(R"({"f":"happy","stars":9,"wallet":9,"r":9,"Draft":9,"Unknown":[1]})");
  // The input also has an "Unknown" member with a list as its value. It is skipped without an
  // error, and the members after and before it are read normally.
  EXPECT_EQ(player.mood, Mood::Happy);
  EXPECT_EQ(player.stars, 9);
  EXPECT_EQ(player.rank, 9);
  EXPECT_EQ(player.wallet, Player().wallet) << "This member is private.";
  EXPECT_EQ(player.draft, Player().draft) << "This member is ignored.";
}

using Team = std::vector<std::shared_ptr<Player>>;

TEST(JsonDotNetHelperTest, TypeTagsPreserveTheClassOfAnObject) {
  // The second element is a Pitcher behind a pointer to Player, so its class can't be told from
  // the type of the list.
  const Team team = {std::make_shared<Player>(), std::make_shared<Pitcher>()};
  const std::string untagged = Write(team);
  EXPECT_EQ(untagged.find("$type"), std::string::npos);
  // Without a tag, the reader can rely on nothing but the declared element type and creates a
  // Player.
  EXPECT_EQ(dynamic_cast<Pitcher*>(Read<Team>(untagged)[1].get()), nullptr)
      << "Without tags, the class should be lost.";

  // Whether a tag is written only where needed or more often, reading must restore both classes.
  for (const JsonTypeHandling handling : {JsonTypeHandling::Auto, JsonTypeHandling::On}) {
    const Team read = Read<Team>(Write(team, handling), handling);
    ASSERT_EQ(read.size(), 2u);
    const Player& first = *read[0];
    const Player& second = *read[1];
    // For a reference to a polymorphic class, typeid gives the class of the actual object, not the
    // declared one.
    EXPECT_EQ(typeid(first), typeid(Player));
    EXPECT_EQ(typeid(second), typeid(Pitcher));
  }
}

TEST(JsonDotNetHelperTest, RefusesTypeTagsOfOtherClasses) {
  const std::string pitcher = engine::TypeOf<Pitcher>().GetFullName();
  // The tag comes after another member here, so the reader must find it wherever it stands in the
  // object.
  EXPECT_NE(Read<Team>(R"([{"Throws":6,"$type":")" + pitcher + R"("}])")[0], nullptr);
  const std::string otherClass = engine::TypeOf<BadMark>().GetFullName();
  const std::string missingClass = "Nothing";
  // The first class exists but doesn't derive from Player, so it can't be stored in the list. The
  // second name belongs to no class. Both must fail instead of falling back to a Player.
  for (const std::string& tag : {otherClass, missingClass}) {
    EXPECT_THROW(Read<Team>(R"([{"$type":")" + tag + R"("}])"), engine::FormatError) << tag;
  }
}

TEST(JsonDotNetHelperTest, SerialisesPlainValues) {
  // The 5 is written as "5.0" to show that it is a real number. JSON has no number for infinity,
  // so that becomes a text.
  EXPECT_EQ(Write(std::vector<double>{5, 0.5, std::numeric_limits<double>::infinity()}),
            R"([5.0,0.5,"Infinity"])");
}

TEST(JsonDotNetHelperTest, CanIndentTheText) {
  // Calls the serialiser directly, because the helper Write has no parameter for the layout.
  EXPECT_EQ(JsonDotNetHelper::SerialiseObject(std::map<std::string, int>{{"a", 1}},
                                              PrivateVariables::Exclude, JsonTypeHandling::Off,
                                              JsonLayout::Indented),
            "{\n  \"a\": 1\n}");
}

TEST(JsonDotNetHelperTest, ReadsBlankTextAsNull) {
  // The result type is optional, so that null can be told from an empty list.
  EXPECT_EQ(Read<std::optional<std::vector<int>>>(" "), std::nullopt);
}

TEST(JsonDotNetHelperTest, RefusesInvalidValues) {
  // The first text ends too early. The second is valid JSON, but 1.5 doesn't fit an integer and
  // must not be rounded silently.
  EXPECT_THROW(Read<std::vector<int>>("[1,"), engine::FormatError);
  EXPECT_THROW(Read<std::vector<int>>("[1.5]"), engine::FormatError);
}

TEST(JsonDotNetHelperTest, TheHelperObjectReadsWhatItHasWritten) {
  // The same functions can be called on an object instead of statically. The text passes through
  // both directions with the same options.
  const JsonDotNetHelper::JsonDotNetHelperObject helper;
  const std::string text =
      helper.SerialiseObject(std::vector{1, 2}, PrivateVariables::Exclude, JsonTypeHandling::Auto);
  EXPECT_EQ(helper.DeserialiseObject<std::vector<int>>(text, PrivateVariables::Exclude,
                                                       JsonTypeHandling::Auto),
            std::vector({1, 2}));
}

TEST(JsonDotNetHelperTest, ReadsAndWritesDataAssets) {
  // This test has no application fixture, so it provides the engine services that the asset is
  // created with. The scope is declared last and therefore ends before the services are destroyed.
  engine::Services services;
  const engine::ServicesScope scope(services);
  const auto sheet = Read<engine::Ref<Sheet>>(R"({"name":"x","Rows":[1,2]})");
  ASSERT_TRUE(sheet);
  EXPECT_EQ(sheet->rows, std::vector({1, 2}));
  // Passes the asset itself and not the reference, and gets back the text that was read.
  EXPECT_EQ(Write(*sheet), R"({"name":"x","Rows":[1,2]})");
  // This resolver leaves out the name.
  EXPECT_EQ(JsonDotNetHelper::SerialiseObject<JsonDotNetHelper::DataAssetContractResolver>(
                sheet, PrivateVariables::Exclude, JsonTypeHandling::Auto),
            R"({"Rows":[1,2]})");
}

}  // namespace JsonDotNetHelperTests
}  // namespace Brumbold
