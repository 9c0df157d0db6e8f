#include "engine/type/type.h"

#include <gtest/gtest.h>

#include <limits>
#include <thread>

#include "engine/base/errors.h"
#include "engine/base/event.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"

namespace TypeTest {

using engine::Json;
using engine::JsonContext;
using engine::Ref;
using engine::Type;
using engine::TypeBuilder;
using engine::TypeOf;

enum class Weather { Sunny, Rainy };
ENGINE_ENUMERATION(Weather, Sunny, Rainy);

struct Sky {
  static void Describe(TypeBuilder<Sky>& type) { type.Method("Change", &Sky::Change); }
  void Change(Weather next) { weather = next; }
  Weather weather = Weather::Sunny;
};

struct Category {
  std::string name;
};
struct SpecialCategory : Category {
  static void Describe(TypeBuilder<SpecialCategory>& type) { type.Base<Category>(); }
};

class Named {
 public:
  virtual ~Named() = default;
  virtual std::string GetLabel() const = 0;
};

class Shape : public virtual Named {
 public:
  static void Describe(TypeBuilder<Shape>& type) {
    type.Base<Named>();
    type.Member("label", &Shape::label_).Private().FormerName("title");
    type.Mark(SpecialCategory{{"shapes"}});
    type.Method("Rename", &Shape::Rename);
  }
  std::string GetLabel() const override { return label_; }
  void Rename(const std::string& label) { label_ = label; }

 private:
  std::string label_ = "shape";
};

struct Weighted {
  static void Describe(TypeBuilder<Weighted>& type) { ENGINE_MEMBERS(Weighted, weight); }
  virtual ~Weighted() = default;
  double weight = 1;
};

class Circle final : public Shape, public Weighted {
 public:
  static void Describe(TypeBuilder<Circle>& type) {
    type.FormerName("TypeTest.Ring");
    type.Base<Shape>().Base<Weighted>();
    type.Constructor<float>();
    type.Property("radius", &Circle::GetRadius, &Circle::SetRadius);
    type.Method("Grow", &Circle::Grow);
  }

  Circle() = default;
  explicit Circle(float radius) : radius_(radius) {}
  float GetRadius() const { return radius_; }
  void SetRadius(float radius) {
    if (radius < 0) {
      throw engine::ArgumentOutOfRangeError("a radius is not negative");
    }
    radius_ = radius;
  }
  int Grow() { return static_cast<int>(radius_ *= 2); }

 private:
  float radius_ = 1;
};

namespace Other {
struct Circle {};
}  // namespace Other
ENGINE_REGISTER_TYPE(Other::Circle);

template <typename Content>
struct Box {
  Content content;
};

struct Node {
  static void Describe(TypeBuilder<Node>& type) {
    ENGINE_MEMBERS(Node, children, shape, shared, alsoShared, target, targets);
  }
  std::vector<Node> children;
  std::unique_ptr<Shape> shape;
  std::shared_ptr<Node> shared;
  std::shared_ptr<Node> alsoShared;
  Ref<engine::Object> target;
  std::map<std::string, Ref<engine::Object>> targets;
};

// Like a value of the user interface (DataValue), this class has listeners, which are not copied.
class Slot {
 public:
  static void Describe(TypeBuilder<Slot>& type) { ENGINE_MEMBERS(Slot, constant); }
  Slot() = default;
  Slot(Slot&&) = default;
  Slot& operator=(Slot&&) = default;
  virtual ~Slot() = default;

  int constant = 0;
  engine::EventSource<int> changed;
};

struct SlotHolder {
  static void Describe(TypeBuilder<SlotHolder>& type) {
    ENGINE_MEMBERS(SlotHolder, list, byName, maybe, numbers, sameNumbers);
  }
  std::vector<Slot> list;
  std::map<std::string, Slot> byName;
  std::optional<Slot> maybe;
  std::shared_ptr<std::vector<int>> numbers;
  std::shared_ptr<std::vector<int>> sameNumbers;
};

struct Values {
  static void Describe(TypeBuilder<Values>& type) {
    ENGINE_MEMBERS(Values, small, large, real, precise, weather, flags, byWeather, byNumber, names,
                   maybe, pair, place, rotation, colour, fixed);
  }
  std::int8_t small = -128;
  std::uint64_t large = UINT64_MAX;
  float real = 0.1f;
  double precise = 5;
  Weather weather = Weather::Rainy;
  std::vector<bool> flags{true, false};
  std::map<Weather, int> byWeather{{Weather::Rainy, 3}};
  std::unordered_map<std::int64_t, std::string> byNumber{{-4, "ä"}};
  std::set<std::string> names{"a", "b"};
  std::optional<int> maybe;
  std::pair<int, std::string> pair{1, "one"};
  glm::vec3 place{1, 2, 3};
  glm::quat rotation{1, 0, 0, 0};
  engine::Colour colour{1, 0.5f, 0, 1};
  std::array<int, 2> fixed{8, 9};
};

class Thing : public engine::Object {
 public:
  static void Describe(TypeBuilder<Thing>& type) { ENGINE_MEMBERS(Thing, size); }
  template <typename Class>
  static constexpr unsigned FindHooks() {
    return sizeof(&Class::size) != 0 ? 5 : 0;
  }
  int size = 1;
};

struct Rules {
  static void Describe(TypeBuilder<Rules>& type) {
    ENGINE_MEMBERS(Rules, plain);
    type.Member("hidden", &Rules::hidden).Private();
    type.Member("included", &Rules::included).Private().Include();
    type.Member("renamed", &Rules::renamed).JsonName("r");
    type.Member("ignored", &Rules::ignored).Ignore();
    type.Member("authored", &Rules::authored).AuthoredOnly();
    type.Member("constant", &Rules::constant).ReadOnly();
    type.Member("weather", &Rules::weather).EnumerationAsText(engine::LowerCase::Yes, "w");
    ENGINE_MEMBERS(Rules, number);
    type.Property("sum", &Rules::GetSum);
  }
  int GetSum() const { return plain + hidden; }
  int plain = 1;
  int hidden = 2;
  int included = 3;
  int renamed = 4;
  int ignored = 5;
  int authored = 6;
  int constant = 7;
  Weather weather = Weather::Rainy;
  Weather number = Weather::Rainy;
};

struct OptIn {
  static void Describe(TypeBuilder<OptIn>& type) {
    type.Mark(engine::SerialiseOptInAttribute{});
    ENGINE_MEMBERS(OptIn, left);
    type.Member("taken", &OptIn::taken).Include();
  }
  int left = 1;
  int taken = 2;
};

// No code calls TypeOf for this class.
struct OnlyRegistered {};
ENGINE_REGISTER_TYPE(TypeTest::OnlyRegistered);

struct MissingBaseDescription : Weighted {
  static void Describe(TypeBuilder<MissingBaseDescription>&) {}
};

std::string WriteText(const auto& object, JsonContext& context) {
  return engine::FormatJson(context.WriteMembers(object));
}

// Returns the message of the FormatError that reading throws, or nothing.
std::string FindError(auto& object, std::string_view text, JsonContext& context) {
  try {
    context.ReadMembers(object, engine::ParseJson(text));
  } catch (const engine::FormatError& error) {
    return error.what();
  }
  return {};
}

TEST(Type, KnowsNamesAndBases) {
  const Type& circle = TypeOf<Circle>();
  EXPECT_EQ(circle.GetFullName(), "TypeTest.Circle");
  EXPECT_EQ(TypeOf<Box<Shape>>().GetFullName(), "TypeTest.Box<TypeTest.Shape>");
  EXPECT_EQ(TypeOf<Box<Shape>>().GetShortName(), "Box<TypeTest.Shape>");
  EXPECT_TRUE(TypeOf<Box<Shape>>().IsGeneric());
  EXPECT_TRUE(TypeOf<Box<Shape>>().IsSameTemplate(TypeOf<Box<int>>()));
  EXPECT_FALSE(circle.IsSameTemplate(circle));

  for (const char* name : {"TypeTest.Circle", "typetest.circle", "TypeTest.Ring"}) {
    EXPECT_EQ(Type::Find(name), &circle) << name;
  }
  EXPECT_EQ(Type::Find("TypeTest.Square"), nullptr);
  EXPECT_NE(Type::Find("OnlyRegistered"), nullptr);
  EXPECT_THROW(Type::Find("Circle"), engine::ArgumentError);
  EXPECT_EQ(Type::Find("Circle", TypeOf<Weighted>()), &circle);

  EXPECT_TRUE(circle.IsA(TypeOf<Named>()));
  EXPECT_TRUE(circle.IsA(TypeOf<Weighted>()));
  EXPECT_FALSE(TypeOf<Shape>().IsA(circle));
  EXPECT_TRUE(TypeOf<Named>().IsAbstract());
  EXPECT_FALSE(circle.IsAbstract());

  const std::vector<const Type*> all = Type::All();
  EXPECT_TRUE(std::is_sorted(all.begin(), all.end(), [](const Type* left, const Type* right) {
    return left->GetFullName() < right->GetFullName();
  }));
  EXPECT_NE(std::find(all.begin(), all.end(), &circle), all.end());
}

TEST(Type, FindsTheRunTimeClassOfAnObject) {
  // If a class has no description, the search finds the base class of the reference, even if that
  // is the second base class. Undescribed is a local class so that nothing can describe it.
  struct Undescribed : Named, Weighted {
    std::string GetLabel() const override { return {}; }
  };
  const Circle circle;
  EXPECT_EQ(&engine::TypeOfObject(static_cast<const Weighted&>(circle)), &TypeOf<Circle>());
  const Undescribed other;
  const Named& named = other;
  EXPECT_EQ(&engine::TypeOfObject(named), &TypeOf<Named>());
  const engine::TypedAddress weighted =
      engine::GetTypedAddress(static_cast<const Weighted&>(other));
  EXPECT_EQ(weighted.type, &TypeOf<Weighted>());
  EXPECT_EQ(weighted.address, static_cast<const Weighted*>(&other));
}

TEST(Type, FindsInheritedMarksByTheirBaseClass) {
  const Category* const category = TypeOf<Circle>().FindAttribute<Category>();
  ASSERT_NE(category, nullptr);
  EXPECT_EQ(category->name, "shapes");
  EXPECT_TRUE(TypeOf<Circle>().HasAttribute(TypeOf<Category>()));
  EXPECT_EQ(TypeOf<Circle>().FindAttribute<Category>(engine::Inherited::Exclude), nullptr);
  EXPECT_FALSE(TypeOf<Weighted>().HasAttribute(TypeOf<Category>()));
}

TEST(Type, CreatesObjects) {
  // Weighted is the second base, so its address differs from that of the whole object.
  const std::unique_ptr<Weighted> weighted =
      Type::Find("TypeTest.Circle")->Create().Take<Weighted>();
  EXPECT_EQ(weighted->weight, 1);

  const std::vector<std::any> radius{4.0f};
  EXPECT_EQ(TypeOf<Circle>().CreateWith(radius).Take<Circle>()->GetRadius(), 4);
  const std::vector<std::any> wrong{4};
  EXPECT_THROW(TypeOf<Circle>().CreateWith(wrong), engine::ArgumentError);
  EXPECT_THROW(TypeOf<Named>().Create(), engine::InvalidOperationError);
  EXPECT_THROW(TypeOf<Weighted>().Create().Take<Circle>(), engine::InvalidCastError);

  engine::Services services;
  const engine::ServicesScope scope(services);
  const Ref<Thing> thing = TypeOf<Thing>().CreateObject().As<Thing>();
  ASSERT_TRUE(thing);
  EXPECT_EQ(engine::GetService<engine::ObjectHeap>().GetObjectCount(), 1u);
  EXPECT_TRUE(TypeOf<Thing>().IsA(TypeOf<engine::Object>()));
  EXPECT_EQ(TypeOf<Thing>().hooks, 5u);
}

TEST(Type, CallsMethodsByName) {
  Circle circle(3);
  Weighted& weighted = circle;
  EXPECT_TRUE(Type::InvokeMethod(weighted, "Grow"));
  EXPECT_EQ(circle.GetRadius(), 6);
  EXPECT_TRUE(Type::InvokeMethod(weighted, "Rename", "moon"));
  EXPECT_EQ(circle.GetLabel(), "moon");
  EXPECT_FALSE(Type::InvokeMethod(weighted, "Shrink"));
  Sky sky;
  EXPECT_TRUE(Type::InvokeMethod(sky, "Change", "Rainy"));
  EXPECT_EQ(sky.weather, Weather::Rainy);
  EXPECT_THROW(Type::InvokeMethod(sky, "Change", "Foggy"), engine::FormatError);
}

// Runs in a process of its own, because the faulty class would break every later search by name.
TEST(TypeDeathTest, RefusesDescriptionsThatOmitABaseWithMembers) {
  const auto describe = [] {
    try {
      engine::TypeSource<MissingBaseDescription>::Get().GetMembers();
    } catch (const engine::InvalidOperationError& error) {
      std::fputs(error.what(), stderr);
      std::_Exit(1);
    }
    std::_Exit(0);
  };
  EXPECT_EXIT(describe(), testing::ExitedWithCode(1), "must name its base TypeTest.Weighted");
}

TEST(Type, CanBeUsedByManyThreadsAtOnce) {
  std::vector<std::thread> threads;
  for (int index = 0; index < 8; ++index) {
    threads.emplace_back([] {
      JsonContext context;
      Circle circle;
      context.ReadMembers(circle, engine::ParseJson(R"({"radius": 2, "weight": 3})"));
      EXPECT_EQ(circle.GetRadius(), 2);
      EXPECT_EQ(Type::Find("TypeTest.Circle"), &TypeOf<Circle>());
    });
  }
  for (std::thread& thread : threads) {
    thread.join();
  }
}

TEST(JsonContext, WritesAndReadsEveryKindOfValue) {
  JsonContext context;
  const std::string text = WriteText(Values(), context);
  EXPECT_EQ(text,
            R"({"small":-128,"large":18446744073709551615,"real":0.1,"precise":5.0,)"
            R"("weather":"Rainy","flags":[true,false],"byWeather":{"Rainy":3},)"
            R"("byNumber":{"-4":"ä"},"names":["a","b"],"maybe":null,"pair":[1,"one"],)"
            R"("place":[1.0,2.0,3.0],"rotation":[0.0,0.0,0.0,1.0],"colour":[1.0,0.5,0.0,1.0],)"
            R"("fixed":[8,9]})");

  Values read{0, 0, 0, 0, Weather::Sunny, {}, {}, {}, {}, 5, {}, {}, glm::quat(0, 1, 0, 0), {}, {}};
  context.ReadMembers(read, engine::ParseJson(text));
  EXPECT_EQ(WriteText(read, context), text);

  read.real = -std::numeric_limits<float>::infinity();
  read.precise = std::numeric_limits<double>::quiet_NaN();
  const Json special = context.WriteMembers(read);
  EXPECT_EQ(special["real"], "-Infinity");
  EXPECT_EQ(special["precise"], "NaN");
  Values again;
  context.ReadMembers(again, special);
  EXPECT_EQ(again.real, read.real);
  EXPECT_TRUE(std::isnan(again.precise));
}

TEST(JsonContext, ErrorsNameTheFaultyMember) {
  JsonContext context;
  const struct {
    const char* text;
    const char* error;
  } cases[] = {
      {R"({"small": 128})", "small: the number 128 does not fit"},
      {R"({"small": 1.0})", "small: expected an integer, found number"},
      {R"({"large": -1})", "large: the number -1 does not fit"},
      {R"({"real": 1e39})", "real: the number 1e+39 does not fit"},
      {R"({"weather": "Foggy"})", "weather: there is no value \"Foggy\""},
      {R"({"weather": 4294967296})", "weather: the number 4294967296 does not fit"},
      {R"({"flags": [true, 1]})", "flags[1]: expected true or false, found number"},
      {R"({"byNumber": {"x": ""}})", "byNumber.x: \"x\" is no key of this dictionary"},
      {R"({"fixed": [1]})", "fixed: expected 2 elements, found 1"},
      {R"({"place": [1, 2, "3"]})", "place[2]: expected a number, found string"},
  };
  for (const auto& [text, error] : cases) {
    Values values;
    EXPECT_EQ(FindError(values, text, context), error);
  }

  Node node;
  EXPECT_EQ(
      FindError(node,
                R"({"children": [{}, {"shape": {"$type": "TypeTest.Circle", "radius": -1}}]})",
                context),
      "children[1].shape.radius: a radius is not negative");
}

TEST(JsonContext, TagsObjectsOfDerivedClasses) {
  JsonContext context;
  Node node;
  node.shape = std::make_unique<Circle>(2);
  const Json json = context.WriteMembers(node);
  EXPECT_EQ(json["shape"].dump(),
            R"({"$type":"TypeTest.Circle","label":"shape","weight":1.0,"radius":2.0})");

  Node read;
  // The tag need not come first, and former member names still work.
  context.ReadMembers(
      read, engine::ParseJson(R"({"shape": {"title": "sun", "$type": "TypeTest.Circle"}})"));
  ASSERT_NE(dynamic_cast<Circle*>(read.shape.get()), nullptr);
  EXPECT_EQ(read.shape->GetLabel(), "sun");

  EXPECT_EQ(FindError(read, R"({"shape": {"$type": "TypeTest.Nothing"}})", context),
            "shape: there is no class \"TypeTest.Nothing\"");
  EXPECT_EQ(FindError(read, R"({"shape": {"$type": "TypeTest.Node"}})", context),
            "shape: expected a TypeTest.Shape, found a TypeTest.Node");
}

TEST(JsonContext, ExchangedDataFollowsMemberOptions) {
  JsonContext context(engine::DataForm::Serialised);
  EXPECT_EQ(WriteText(Rules(), context),
            R"({"plain":1,"included":3,"r":4,"constant":7,"w":"rainy","number":1,"sum":3})");
  EXPECT_EQ(WriteText(OptIn(), context), R"({"taken":2})");

  Rules rules;
  context.ReadMembers(rules, engine::ParseJson(R"({"plain":0,"hidden":0,"included":0,"r":0,
      "ignored":0,"authored":0,"constant":0,"w":"sunny","number":0,"sum":0,"unknown":0})"));
  EXPECT_EQ(WriteText(rules, context),
            R"({"plain":0,"included":0,"r":0,"constant":7,"w":"sunny","number":0,"sum":2})");
  EXPECT_EQ(rules.ignored, 5);
  EXPECT_EQ(rules.authored, 6);

  JsonContext all(engine::DataForm::Serialised);
  all.privateMembers = engine::PrivateMembers::Include;
  EXPECT_EQ(all.WriteMembers(Rules())["hidden"], 2);

  JsonContext authored;
  EXPECT_EQ(WriteText(Rules(), authored),
            R"({"plain":1,"hidden":2,"included":3,"renamed":4,"ignored":5,"authored":6,)"
            R"("constant":7,"weather":"Rainy","number":"Rainy"})");
}

TEST(JsonContext, TagsEveryObjectAndArrayWhenAsked) {
  using Lists = std::map<std::string, std::vector<std::int32_t>>;
  JsonContext context;
  context.typeTags = engine::TypeTags::On;
  const Lists lists{{"a", {1}}};
  const Json json = engine::WriteValue(lists, context);
  EXPECT_EQ(json.dump(), R"({"$type":"sorted-dictionary<text,list<int32>>",)"
                         R"("a":{"$type":"list<int32>","$values":[1]}})");
  EXPECT_EQ(engine::ReadValue<Lists>(json, context), lists);

  // An entry that happens to be called "$type" is not taken for a tag.
  using Texts = std::map<std::string, std::string>;
  context.typeTags = engine::TypeTags::Auto;
  const Texts texts{{"$type", "x"}};
  EXPECT_EQ(engine::ReadValue<Texts>(engine::WriteValue(texts, context), context), texts);
}

TEST(JsonContext, RefusesObjectsThatContainThemselves) {
  const auto node = std::make_shared<Node>();
  node->shared = node;
  JsonContext context;
  EXPECT_THROW(context.WriteMembers(*node), engine::InvalidOperationError);
  node->shared = nullptr;
}

TEST(CopyContext, CopiesOwnedObjectsAndMapsReferences) {
  engine::Services services;
  const engine::ServicesScope scope(services);
  engine::ObjectHeap& heap = engine::GetService<engine::ObjectHeap>();
  const Ref<engine::Object> inside = heap.Create<Thing>();
  const Ref<engine::Object> copyOfInside = heap.Create<Thing>();
  const Ref<engine::Object> outside = heap.Create<Thing>();

  struct Mapping : engine::CopyContext {
    Ref<engine::Object> MapReference(const Ref<engine::Object>& reference) override {
      return reference == from ? to : reference;
    }
    Ref<engine::Object> from;
    Ref<engine::Object> to;
  } context;
  context.from = inside;
  context.to = copyOfInside;

  Node source;
  source.children.resize(1);
  source.children[0].target = inside;
  source.targets = {{"in", inside}, {"out", outside}};
  source.shape = std::make_unique<Circle>(7);
  source.shared = std::make_shared<Node>();
  source.alsoShared = source.shared;
  source.shared->shared = source.shared;

  Node copy;
  context.CopyMembers(copy, source);
  EXPECT_EQ(copy.children.at(0).target, copyOfInside);
  EXPECT_EQ(copy.targets["in"], copyOfInside);
  EXPECT_EQ(copy.targets["out"], outside);
  EXPECT_NE(copy.shape, source.shape);
  EXPECT_EQ(dynamic_cast<Circle&>(*copy.shape).GetRadius(), 7);
  EXPECT_NE(copy.shared, source.shared);
  EXPECT_EQ(copy.shared, copy.alsoShared);
  EXPECT_EQ(copy.shared->shared, copy.shared);

  source.shared->shared = nullptr;
  copy.shared->shared = nullptr;
}

TEST(JsonContext, StoresAndCopiesRecordsWithEvents) {
  const std::string text =
      R"({"list":[{"constant":1},{"constant":2}],"byName":{"a":{"constant":3}},)"
      R"("maybe":{"constant":4},"numbers":[5,6],"sameNumbers":null})";
  JsonContext context;
  SlotHolder holder;
  context.ReadMembers(holder, engine::ParseJson(text));
  EXPECT_EQ(context.WriteMembers(holder).dump(), text);

  holder.sameNumbers = holder.numbers;
  holder.list[0].changed.Add([](int) {});
  SlotHolder copy;
  engine::CopyContext().CopyMembers(copy, holder);
  EXPECT_EQ(context.WriteMembers(copy), context.WriteMembers(holder));
  EXPECT_FALSE(copy.list[0].changed.HasHandlers());
  EXPECT_TRUE(holder.list[0].changed.HasHandlers());
  EXPECT_NE(copy.numbers, holder.numbers);
  EXPECT_EQ(copy.numbers, copy.sameNumbers);
}

TEST(Json, RefusesInvalidJson) {
  const std::string deep(engine::maximumJsonDepth + 1, '[');
  for (const std::string& text :
       {std::string(), std::string("{"), std::string("[1] 2"), std::string("[1,]"),
        std::string("\"\xff\""), std::string("1e999"), deep + std::string(deep.size(), ']')}) {
    EXPECT_THROW(engine::ParseJson(text), engine::FormatError) << text;
  }
  const std::string deepest(engine::maximumJsonDepth, '[');
  EXPECT_NO_THROW(engine::ParseJson(deepest + std::string(deepest.size(), ']')));
  EXPECT_THROW(engine::FormatJson(Json("\xff")), engine::FormatError);
}

TEST(Json, ErrorsDoNotQuoteTheText) {
  try {
    engine::ParseJson("{\"a\": \"secret\xff\"}");
    FAIL();
  } catch (const engine::FormatError& error) {
    EXPECT_STREQ(
        error.what(),
        "Invalid JSON: parse error at line 1, column 14: syntax error while parsing value - "
        "invalid string: ill-formed UTF-8 byte");
  }
}

TEST(Json, KeepsMemberOrderAndTheLastDuplicate) {
  EXPECT_EQ(engine::FormatJson(engine::ParseJson(R"({"b":1,"a":[],"b":{"c":"ä"}})")),
            R"({"a":[],"b":{"c":"ä"}})");
}

}  // namespace TypeTest
