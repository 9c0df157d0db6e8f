/*
 * Tests how classes describe themselves to the type registry, and how JSON storage and copying
 * make use of those descriptions. The fixture classes come first: most have a static Describe that
 * tells a TypeBuilder about bases, members, methods and attributes. The Type tests look classes
 * up, create objects and call methods through that data. The JsonContext tests write and read the
 * same classes, with the form of the data and the options of the members deciding what is stored.
 * The CopyContext tests check ownership, sharing and references, and the Json tests cover the text
 * format alone. Names and default values of the fixtures reappear in expected texts, so they must
 * change together.
 */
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

// The order matters: Sunny has the number 0 and Rainy 1, and the tests of serialised data expect
// these numbers.
enum class Weather { Sunny, Rainy };
ENGINE_ENUMERATION(Weather, Sunny, Rainy);

struct Sky {
  static void Describe(TypeBuilder<Sky>& type) { type.Method("SetWeather", &Sky::SetWeather); }
  void SetWeather(Weather newWeather) { weather = newWeather; }
  Weather weather = Weather::Sunny;
};

// Has no description of its own. SpecialCategory names it as a base, so a search for a Category
// attribute can find a SpecialCategory.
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

// The virtual base means that a Named can't be turned into a Shape by static_cast, so the tests
// also cover conversions where the offset is known only at run time.
class Shape : public virtual Named {
 public:
  static void Describe(TypeBuilder<Shape>& type) {
    type.Base<Named>();
    // The stored name is "label", not the name of the field. Data that still says "title" is read
    // into the same field.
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
  // Makes the class polymorphic, so that the run-time class can be found through a Weighted
  // reference, and a Circle can be deleted through a pointer to Weighted.
  virtual ~Weighted() = default;
  double weight = 1;
};

// Weighted is the second base class, so its address differs from that of the whole object.
class Circle final : public Shape, public Weighted {
 public:
  static void Describe(TypeBuilder<Circle>& type) {
    // A former name is given in full, with its namespace, because searches use it just like the
    // current full name.
    type.FormerName("TypeTest.Ring");
    type.Base<Shape>().Base<Weighted>();
    // Registers float as the exact parameter type. CreateWith refuses an int in its place.
    type.Constructor<float>();
    // Reading JSON goes through SetRadius, so a negative radius in the data is refused there and
    // the message of that error ends up behind the path of the member.
    type.Property("radius", &Circle::GetRadius, &Circle::SetRadius);
    type.Method("DoubleRadius", &Circle::DoubleRadius);
  }

  Circle() = default;
  explicit Circle(float radius) : radius_(radius) {}
  float GetRadius() const { return radius_; }
  void SetRadius(float radius) {
    // The check comes before the assignment, so a refused radius leaves the old one in place.
    if (radius < 0) {
      throw engine::ArgumentOutOfRangeError("the radius is negative");
    }
    radius_ = radius;
  }
  // Returns a value to test that InvokeMethod ignores it.
  float DoubleRadius() {
    radius_ *= 2;
    return radius_;
  }

 private:
  float radius_ = 1;
};

namespace Other {
// Shares its short name with TypeTest::Circle, which makes a search for "Circle" ambiguous. It
// doesn't derive from Weighted, so naming that base settles the search.
struct Circle {};
}  // namespace Other
ENGINE_REGISTER_TYPE(Other::Circle);

template <typename Content>
struct Box {
  Content content;
};

// Owns objects in several ways, and refers to others.
struct Node {
  static void Describe(TypeBuilder<Node>& type) {
    ENGINE_MEMBERS(Node, children, shape, shared, alsoShared, target, targets);
  }
  std::vector<Node> children;
  // Declared as Shape but often filled with a Circle, so the JSON needs a type tag and a copy has
  // to find the run-time class.
  std::unique_ptr<Shape> shape;
  // This pointer and the next may own the same node, and a node may even own itself. Tests that
  // build such a cycle must break it before they end.
  std::shared_ptr<Node> shared;
  std::shared_ptr<Node> alsoShared;
  // Refers to an object without owning it. Copying passes such references through MapReference,
  // also those in the map below.
  Ref<engine::Object> target;
  std::map<std::string, Ref<engine::Object>> targets;
};

// Like a value of the user interface (DataValue), this class has listeners, which are not copied.
class Slot {
 public:
  static void Describe(TypeBuilder<Slot>& type) { ENGINE_MEMBERS(Slot, constant); }
  Slot() = default;
  // Declaring the move operations removes the implicit copy operations, so containers of slots
  // can't be copied as a whole. They must be declared because the virtual destructor would
  // otherwise suppress them.
  Slot(Slot&&) = default;
  Slot& operator=(Slot&&) = default;
  virtual ~Slot() = default;

  int constant = 0;
  // Left out of Describe on purpose of the copy test: members that aren't described are neither
  // stored nor copied.
  engine::EventSource<int> changed;
};

// Holds slots in three kinds of container, each of which has to be filled without copying a Slot.
struct SlotHolder {
  static void Describe(TypeBuilder<SlotHolder>& type) {
    ENGINE_MEMBERS(SlotHolder, list, byName, maybe);
  }
  std::vector<Slot> list;
  std::map<std::string, Slot> byName;
  std::optional<Slot> maybe;
};

// Unlike the pointers of Node, these point to a plain value that has no members to describe.
struct SharedNumbers {
  static void Describe(TypeBuilder<SharedNumbers>& type) {
    ENGINE_MEMBERS(SharedNumbers, numbers, sameNumbers);
  }
  std::shared_ptr<std::vector<int>> numbers;
  std::shared_ptr<std::vector<int>> sameNumbers;
};

// The members cover different kinds of value, and each has a faulty input in
// ErrorsNameTheFaultyMember.
struct Values {
  static void Describe(TypeBuilder<Values>& type) {
    ENGINE_MEMBERS(Values, small, large, real, weather, flags, byNumber, place, fixed);
  }
  std::int8_t small = 0;
  std::uint64_t large = 0;
  float real = 0;
  Weather weather = Weather::Sunny;
  std::vector<bool> flags;
  std::unordered_map<std::int64_t, std::string> byNumber;
  glm::vec3 place{0};
  std::array<int, 2> fixed{};
};

class Thing : public engine::Object {
 public:
  // Doesn't name engine::Object as a base. A test checks that the type knows this base all the
  // same.
  static void Describe(TypeBuilder<Thing>& type) { ENGINE_MEMBERS(Thing, size); }

  // As in Component, TypeOf calls this to find the value of Type::hooks.
  template <typename Class>
  static constexpr unsigned FindHooks() {
    return hooks;
  }
  // Must not be 0, because that is the value of a class without hooks, such as Circle.
  static constexpr unsigned hooks = 5;

  int size = 1;
};

// Each member is named after the option that it has. The options decide whether serialised data
// contains the member.
struct Options {
  static void Describe(TypeBuilder<Options>& type) {
    ENGINE_MEMBERS(Options, plain);
    // The field can't be called "private", which is a keyword, so its name in the JSON differs
    // from its name in C++.
    type.Member("private", &Options::hidden).Private();
    type.Member("included", &Options::included).Private().Include();
    type.Member("renamed", &Options::renamed).JsonName("newName");
    type.Member("ignored", &Options::ignored).Ignore();
    type.Member("authoredOnly", &Options::authoredOnly).AuthoredOnly();
    type.Member("readOnly", &Options::readOnly).ReadOnly();
    // The second argument replaces the name in serialised data, and LowerCase::Yes turns Rainy
    // into "rainy" there. Authored data keeps "text" and "Rainy".
    type.Member("text", &Options::text).EnumerationAsText(engine::LowerCase::Yes, "newText");
    type.Member("number", &Options::number);
    // Without a setter, the value is written to serialised data but left out of authored data, and
    // a value found when reading is ignored.
    type.Property("computed", &Options::GetSum);
  }
  int GetSum() const { return plain + hidden; }
  int plain = 1;
  int hidden = 2;
  int included = 3;
  int renamed = 4;
  int ignored = 5;
  int authoredOnly = 6;
  int readOnly = 7;
  Weather text = Weather::Rainy;
  Weather number = Weather::Rainy;
};

struct OptIn {
  static void Describe(TypeBuilder<OptIn>& type) {
    // Reverses the default: a member is then serialised if it has Include, so "plain" is left out
    // although it is public.
    type.Mark(engine::SerialiseOptInAttribute{});
    ENGINE_MEMBERS(OptIn, plain);
    type.Member("included", &OptIn::included).Include();
  }
  int plain = 1;
  int included = 2;
};

struct NumberStoredAsEnumerator {
  static void Describe(TypeBuilder<NumberStoredAsEnumerator>& type) {
    // The description itself is accepted although count is no enumeration. The error comes when
    // the member is written.
    type.Member("count", &NumberStoredAsEnumerator::count).EnumerationAsText();
  }
  int count = 1;
};

// No code calls TypeOf for this class.
struct OnlyRegistered {};
ENGINE_REGISTER_TYPE(TypeTest::OnlyRegistered);

// Omits its base Weighted, which has a member. It is deliberately not registered, and a test
// reaches it in a separate process.
struct MissingBaseDescription : Weighted {
  static void Describe(TypeBuilder<MissingBaseDescription>&) {}
};

struct Factory {
  // Returns an object of a local class.
  template <typename Content>
  auto Create(const std::string& /*name*/, Content /*content*/) const {
    // Being local, the class can leave the function only through the deduced return type. The
    // parameters of Create belong to the function's signature, which the expected name must not
    // show.
    struct Local {};
    return Local();
  }
};

// The caller supplies the context, because its form, tags and treatment of private members decide
// what the text contains.
std::string WriteText(const auto& object, JsonContext& context) {
  return engine::FormatJson(context.WriteMembers(object));
}

void ReadText(auto& object, std::string_view text, JsonContext& context) {
  context.ReadMembers(object, engine::ParseJson(text));
}

// Returns the message of the FormatError that reading throws, or nothing.
std::string FindError(auto& object, std::string_view text) {
  JsonContext context;
  try {
    ReadText(object, text, context);
  } catch (const engine::FormatError& error) {
    return error.what();
  }
  // No caller expects an empty text, so a faulty input that is read without an error fails the
  // comparison.
  return {};
}

TEST(Type, NamesHaveDotsBetweenTheirParts) {
  EXPECT_EQ(TypeOf<Circle>().GetFullName(), "TypeTest.Circle");
  EXPECT_EQ(TypeOf<Circle>().GetShortName(), "Circle");
}

TEST(Type, ShortNameKeepsTheFullNamesOfTemplateArguments) {
  EXPECT_EQ(TypeOf<Box<Shape>>().GetFullName(), "TypeTest.Box<TypeTest.Shape>");
  EXPECT_EQ(TypeOf<Box<Shape>>().GetShortName(), "Box<TypeTest.Shape>");
}

TEST(Type, NamesLeaveOutTheFunctionOfALocalClass) {
  const auto local = Factory().Create("name", 1);
  EXPECT_EQ(engine::GetCppTypeName(typeid(local)), "TypeTest.Factory.Local");
  // The variable is const, and decltype keeps that, so the argument of Box is "Local const". The
  // typeid of the variable itself ignores the outer const.
  EXPECT_EQ(engine::GetCppTypeName(typeid(Box<decltype(local)>)),
            "TypeTest.Box<TypeTest.Factory.Local const>");
}

TEST(Type, RecognisesInstancesOfTheSameTemplate) {
  EXPECT_TRUE(TypeOf<Box<Shape>>().IsGeneric());
  EXPECT_TRUE(TypeOf<Box<Shape>>().IsSameTemplate(TypeOf<Box<int>>()));
  EXPECT_FALSE(TypeOf<Circle>().IsGeneric());
  EXPECT_FALSE(TypeOf<Circle>().IsSameTemplate(TypeOf<Circle>())) << "Circle is no template.";
}

TEST(Type, FindsClassesByTheirFullNameInAnyLetterCase) {
  // Comparing addresses shows that a search returns the very Type object that TypeOf gives, not an
  // equal one.
  EXPECT_EQ(Type::Find("TypeTest.Circle"), &TypeOf<Circle>());
  EXPECT_EQ(Type::Find("typetest.circle"), &TypeOf<Circle>());
  EXPECT_EQ(Type::Find("TypeTest.Square"), nullptr);
}

TEST(Type, FindsClassesByTheirFormerName) {
  EXPECT_EQ(Type::Find("TypeTest.Ring"), &TypeOf<Circle>());
}

TEST(Type, FindsClassesThatAreOnlyRegistered) {
  // Don't compare with TypeOf here: using it for this class would defeat the test, which relies on
  // the registration alone.
  EXPECT_NE(Type::Find("OnlyRegistered"), nullptr);
}

TEST(Type, AmbiguousShortNameNeedsABaseClass) {
  // There is also TypeTest::Other::Circle.
  EXPECT_THROW(Type::Find("Circle"), engine::ArgumentError);
  EXPECT_EQ(Type::Find("Circle", TypeOf<Weighted>()), &TypeOf<Circle>());
}

TEST(Type, ListsAllClassesSortedByName) {
  const std::vector<const Type*> all = Type::All();
  EXPECT_TRUE(std::is_sorted(all.begin(), all.end(), [](const Type* left, const Type* right) {
    return left->GetFullName() < right->GetFullName();
  }));
  EXPECT_NE(std::find(all.begin(), all.end(), &TypeOf<Circle>()), all.end());
}

TEST(Type, KnowsDirectAndIndirectBases) {
  EXPECT_TRUE(TypeOf<Circle>().IsA(TypeOf<Weighted>()));
  EXPECT_TRUE(TypeOf<Circle>().IsA(TypeOf<Named>())) << "Named is a base of Shape.";
  EXPECT_FALSE(TypeOf<Shape>().IsA(TypeOf<Circle>()));
}

TEST(Type, ClassesThatDeriveFromObjectNeedNotNameIt) {
  EXPECT_TRUE(TypeOf<Thing>().IsA(TypeOf<engine::Object>()));
}

TEST(Type, KnowsTheHooksOfItsClass) {
  EXPECT_EQ(TypeOf<Thing>().hooks, Thing::hooks);
  EXPECT_EQ(TypeOf<Circle>().hooks, 0u);
}

TEST(Type, FindsTheRunTimeClassOfAnObject) {
  const Circle circle;
  const Weighted& weighted = circle;
  EXPECT_EQ(&engine::TypeOfObject(weighted), &TypeOf<Circle>());
}

TEST(Type, UsesTheDeclaredClassOfAnUndescribedObject) {
  // A local class, so that nothing can describe it.
  struct Undescribed : Named, Weighted {
    std::string GetLabel() const override { return {}; }
  };
  const Undescribed object;
  const Named& firstBase = object;
  EXPECT_EQ(engine::GetTypedAddress(firstBase).type, &TypeOf<Named>());
  EXPECT_EQ(engine::GetTypedAddress(firstBase).address, &firstBase);
  // The second base lies at another address than the whole object. Since the type falls back to
  // Weighted, the address must stay that of the Weighted part, or type and address wouldn't match.
  const Weighted& secondBase = object;
  EXPECT_EQ(engine::GetTypedAddress(secondBase).type, &TypeOf<Weighted>());
  EXPECT_EQ(engine::GetTypedAddress(secondBase).address, &secondBase);
}

TEST(Type, FindsInheritedAttributesByTheirBaseClass) {
  // Shape, a base class of Circle, has a SpecialCategory.
  const Category* const category = TypeOf<Circle>().FindAttribute<Category>();
  ASSERT_NE(category, nullptr);
  EXPECT_EQ(category->name, "shapes");
  EXPECT_TRUE(TypeOf<Circle>().HasAttribute(TypeOf<Category>()));
  EXPECT_FALSE(TypeOf<Weighted>().HasAttribute(TypeOf<Category>()));
}

TEST(Type, CanExcludeInheritedAttributes) {
  EXPECT_EQ(TypeOf<Circle>().FindAttribute<Category>(engine::Inherited::Exclude), nullptr);
  EXPECT_NE(TypeOf<Shape>().FindAttribute<Category>(engine::Inherited::Exclude), nullptr);
}

TEST(Type, CreatesObjectsThatCanBeTakenAsABaseClass) {
  // Taking the object as its second base has to shift the pointer. Reading the weight and casting
  // back to Circle would fail if the address were that of the whole object.
  const std::unique_ptr<Weighted> weighted = TypeOf<Circle>().Create().Take<Weighted>();
  EXPECT_EQ(weighted->weight, 1);
  EXPECT_NE(dynamic_cast<Circle*>(weighted.get()), nullptr);
}

TEST(Type, CreatedObjectCannotBeTakenAsADerivedClass) {
  EXPECT_THROW(TypeOf<Weighted>().Create().Take<Circle>(), engine::InvalidCastError);
}

TEST(Type, CallsTheConstructorWithTheSameParameterTypes) {
  const std::vector<std::any> floatRadius{4.0f};
  EXPECT_EQ(TypeOf<Circle>().CreateWith(floatRadius).Take<Circle>()->GetRadius(), 4);
  // A std::any keeps the exact type of its content: 4 is an int and 4.0f a float, and no
  // conversion takes place between them.
  const std::vector<std::any> intRadius{4};
  EXPECT_THROW(TypeOf<Circle>().CreateWith(intRadius), engine::ArgumentError);
}

TEST(Type, CannotCreateObjectsOfAnAbstractClass) {
  EXPECT_TRUE(TypeOf<Named>().IsAbstract());
  EXPECT_THROW(TypeOf<Named>().Create(), engine::InvalidOperationError);
  EXPECT_FALSE(TypeOf<Circle>().IsAbstract());
}

TEST(Type, ObjectHeapOwnsCreatedEngineObjects) {
  engine::Services services;
  // Must follow the services and outlive the reference: creating an engine object needs the
  // ObjectHeap of the current services. Destruction runs in reverse, so the scope ends before the
  // services do.
  const engine::ServicesScope scope(services);
  const Ref<Thing> thing = TypeOf<Thing>().CreateObject().As<Thing>();
  EXPECT_TRUE(thing);
  EXPECT_EQ(engine::GetService<engine::ObjectHeap>().GetObjectCount(), 1u);
}

TEST(Type, CallsMethodsByName) {
  Circle circle(3);
  EXPECT_TRUE(Type::InvokeMethod(circle, "DoubleRadius"));
  EXPECT_EQ(circle.GetRadius(), 6);
  // An unknown name is reported by the result and not by an exception.
  EXPECT_FALSE(Type::InvokeMethod(circle, "HalveRadius"));
}

TEST(Type, CallsMethodsOfTheRunTimeClassAndItsBases) {
  Circle circle(3);
  // The call starts from the address of the second base, so it must find the whole Circle before
  // it can call DoubleRadius, or Rename of Shape.
  Weighted& weighted = circle;
  EXPECT_TRUE(Type::InvokeMethod(weighted, "DoubleRadius"));
  EXPECT_EQ(circle.GetRadius(), 6);
  EXPECT_TRUE(Type::InvokeMethod(weighted, "Rename", "moon")) << "Rename is a method of Shape.";
  EXPECT_EQ(circle.GetLabel(), "moon");
}

TEST(Type, ConvertsTheArgumentOfAMethodFromText) {
  Sky sky;
  EXPECT_TRUE(Type::InvokeMethod(sky, "SetWeather", "Rainy"));
  EXPECT_EQ(sky.weather, Weather::Rainy);
  // The method exists, so the unsuitable text causes an exception, whereas a missing method would
  // give false.
  EXPECT_THROW(Type::InvokeMethod(sky, "SetWeather", "Foggy"), engine::FormatError);
}

// Runs in a process of its own, because the faulty class would break every later search by name.
TEST(TypeDeathTest, RefusesDescriptionsThatOmitABaseWithMembers) {
  // Turns the outcome into an exit code: 1 with the message on stderr if the description is
  // refused, 0 if it is accepted. The parent process checks both code and message.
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
    // Every thread has its own context and circle, so what the threads share is the type data,
    // which may be built at the first use.
    threads.emplace_back([] {
      JsonContext context;
      Circle circle;
      ReadText(circle, R"({"radius": 2, "weight": 3})", context);
      EXPECT_EQ(circle.GetRadius(), 2);
      EXPECT_EQ(Type::Find("TypeTest.Circle"), &TypeOf<Circle>());
    });
  }
  for (std::thread& thread : threads) {
    // A std::thread that is still joinable when it is destroyed ends the program, so all must be
    // joined before the vector goes.
    thread.join();
  }
}

// Checks the JSON of a value, and that it can be read back.
template <typename Value>
void ExpectStoredAs(std::string_view json, const Value& value) {
  JsonContext context;
  EXPECT_EQ(engine::FormatJson(engine::WriteValue(value, context)), json);
  EXPECT_EQ(engine::ReadValue<Value>(engine::ParseJson(json), context), value);
}

TEST(JsonContext, StoresNumbersExactly) {
  // These are limits: -128 is the lowest int8_t and the next number the highest uint64_t, which a
  // double can't hold exactly. As a double, 0.1f is about 0.1000000015, so "0.1" shows that floats
  // are written with their own precision.
  ExpectStoredAs<std::int8_t>("-128", -128);
  ExpectStoredAs<std::uint64_t>("18446744073709551615", UINT64_MAX);
  ExpectStoredAs<float>("0.1", 0.1f);
  ExpectStoredAs<double>("5.0", 5);
}

TEST(JsonContext, StoresSpecialRealNumbersAsText) {
  // JSON has no notation for infinite numbers or NaN, so they are stored as text.
  ExpectStoredAs<float>(R"("-Infinity")", -std::numeric_limits<float>::infinity());
  // NaN doesn't equal itself, so ExpectStoredAs can't compare it.
  JsonContext context;
  const Json notANumber = engine::WriteValue(std::numeric_limits<double>::quiet_NaN(), context);
  EXPECT_EQ(notANumber, "NaN");
  EXPECT_TRUE(std::isnan(engine::ReadValue<double>(notANumber, context)));
}

TEST(JsonContext, StoresEnumerationsByName) {
  ExpectStoredAs(R"("Rainy")", Weather::Rainy);
}

TEST(JsonContext, StoresSequencesAsArrays) {
  ExpectStoredAs("[true,false]", std::vector<bool>{true, false});
  ExpectStoredAs(R"(["a","b"])", std::set<std::string>{"a", "b"});
  ExpectStoredAs("[8,9]", std::array<int, 2>{8, 9});
  ExpectStoredAs(R"([1,"one"])", std::pair<int, std::string>{1, "one"});
}

TEST(JsonContext, StoresMapsAsObjects) {
  ExpectStoredAs(R"({"Rainy":3})", std::map<Weather, int>{{Weather::Rainy, 3}});
  // Names in JSON objects are text, so the key -4 becomes "-4" and must be parsed when it is read.
  ExpectStoredAs(R"({"-4":"ä"})", std::unordered_map<std::int64_t, std::string>{{-4, "ä"}});
}

TEST(JsonContext, StoresAMissingOptionalValueAsNull) {
  ExpectStoredAs("null", std::optional<int>());
  ExpectStoredAs("5", std::optional<int>(5));
}

TEST(JsonContext, StoresVectorsRotationsAndColoursAsArrays) {
  ExpectStoredAs("[1.0,2.0,3.0]", glm::vec3(1, 2, 3));
  // The constructor takes w first, but the JSON has it last.
  ExpectStoredAs("[0.0,0.0,0.0,1.0]", glm::quat(1, 0, 0, 0));
  ExpectStoredAs("[1.0,0.5,0.0,1.0]", engine::Colour{1, 0.5f, 0, 1});
}

TEST(JsonContext, ErrorsNameTheFaultyMember) {
  // "small" is an int8_t, "large" a uint64_t, "real" a float, "byNumber" a map with integer keys,
  // "fixed" an array of two elements, and "place" a vector of three coordinates.
  const struct {
    const char* json;
    // The path of the member, a colon and the reason. Several inputs lie just outside a range: 128
    // follows the highest int8_t, 127, and 4294967296 is 2^32, which would become 0, or Sunny, if
    // it were cut to 32 bits.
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
  for (const auto& [json, error] : cases) {
    // A new object for each case, so that no earlier input can affect the result.
    Values values;
    EXPECT_EQ(FindError(values, json), error);
  }
}

TEST(JsonContext, ErrorsNameTheWholePathToAMember) {
  Node node;
  EXPECT_EQ(
      FindError(node,
                R"({"children": [{}, {"shape": {"$type": "TypeTest.Circle", "radius": -1}}]})"),
      "children[1].shape.radius: the radius is negative");
}

TEST(JsonContext, TagsObjectsWhoseClassIsNotTheDeclaredOne) {
  JsonContext context;
  Node node;
  node.shape = std::make_unique<Circle>(2);
  // The tag comes first, then the members of the bases in the order in which Circle names them,
  // label before weight, and at last its own radius.
  EXPECT_EQ(context.WriteMembers(node)["shape"].dump(),
            R"({"$type":"TypeTest.Circle","label":"shape","weight":1.0,"radius":2.0})");
}

TEST(JsonContext, TypeTagNeedNotComeFirst) {
  JsonContext context;
  Node node;
  // A Shape has no radius, so the reader has to find the tag and create the Circle before it can
  // set the members that precede the tag.
  ReadText(node, R"({"shape": {"radius": 2, "$type": "TypeTest.Circle"}})", context);
  const Circle* const circle = dynamic_cast<const Circle*>(node.shape.get());
  ASSERT_NE(circle, nullptr);
  EXPECT_EQ(circle->GetRadius(), 2);
}

TEST(JsonContext, ReadsMembersByTheirFormerNames) {
  JsonContext context;
  Shape shape;
  ReadText(shape, R"({"title": "sun"})", context);
  EXPECT_EQ(shape.GetLabel(), "sun");
}

TEST(JsonContext, RefusesTypeTagsOfOtherClasses) {
  Node node;
  EXPECT_EQ(FindError(node, R"({"shape": {"$type": "TypeTest.Nothing"}})"),
            "shape: there is no class \"TypeTest.Nothing\"");
  // Here the class exists but doesn't derive from Shape, so it can't be stored in the pointer.
  EXPECT_EQ(FindError(node, R"({"shape": {"$type": "TypeTest.Node"}})"),
            "shape: expected a TypeTest.Shape, found a TypeTest.Node");
}

TEST(JsonContext, AuthoredDataContainsAllMembersThatCanBeSet) {
  JsonContext context(engine::DataForm::Authored);
  EXPECT_EQ(WriteText(Options(), context),
            R"({"plain":1,"private":2,"included":3,"renamed":4,"ignored":5,"authoredOnly":6,)"
            R"("readOnly":7,"text":"Rainy","number":"Rainy"})");
}

TEST(JsonContext, SerialisedDataFollowsTheOptionsOfTheMembers) {
  JsonContext context(engine::DataForm::Serialised);
  // The computed value is the sum of "plain" and "private".
  EXPECT_EQ(WriteText(Options(), context),
            R"({"plain":1,"included":3,"newName":4,"readOnly":7,"newText":"rainy","number":1,)"
            R"("computed":3})");
}

TEST(JsonContext, ReadingSerialisedDataChangesOnlyMembersThatItMayContain) {
  JsonContext context(engine::DataForm::Serialised);
  // Each member is named after the option that decides whether it is read. In JSON, `hidden` is
  // called "private", `renamed` is "newName", and `text` is "newText". "computed" has no setter,
  // and "unknown" has no member. At first, no number is 0, and both Weather values are Rainy.
  Options options;
  ReadText(options, R"({"plain":0,"private":0,"included":0,"newName":0,"ignored":0,
      "authoredOnly":0,"readOnly":0,"newText":"sunny","number":0,"computed":0,"unknown":0})",
           context);
  EXPECT_EQ(options.plain, 0);
  EXPECT_EQ(options.included, 0);
  EXPECT_EQ(options.renamed, 0);
  EXPECT_EQ(options.text, Weather::Sunny);
  EXPECT_EQ(options.number, Weather::Sunny) << "The first enumerator has the number 0.";

  const Options unchanged;
  EXPECT_EQ(options.hidden, unchanged.hidden);
  EXPECT_EQ(options.ignored, unchanged.ignored);
  EXPECT_EQ(options.authoredOnly, unchanged.authoredOnly);
  // Unlike the three above, this member is written to serialised data, yet it is not read back.
  EXPECT_EQ(options.readOnly, unchanged.readOnly);
}

TEST(JsonContext, SerialisedDataCanIncludePrivateMembers) {
  JsonContext context(engine::DataForm::Serialised);
  context.privateMembers = engine::PrivateMembers::Include;
  EXPECT_EQ(context.WriteMembers(Options())["private"], Options().hidden);
}

TEST(JsonContext, OptInClassSerialisesOnlyIncludedMembers) {
  JsonContext context(engine::DataForm::Serialised);
  EXPECT_EQ(WriteText(OptIn(), context), R"({"included":2})");
}

TEST(JsonContext, OnlyEnumerationsCanBeSerialisedAsText) {
  JsonContext context(engine::DataForm::Serialised);
  try {
    context.WriteMembers(NumberStoredAsEnumerator());
    FAIL() << "A number has been serialised as the name of an enumerator.";
  } catch (const engine::InvalidOperationError& error) {
    EXPECT_STREQ(error.what(), "Cannot convert: count: with StringEnumerationConverter");
  }
}

TEST(JsonContext, CanTagEveryObjectAndArray) {
  using Lists = std::map<std::string, std::vector<std::int32_t>>;
  JsonContext context;
  // An array has no place for a tag, so it is wrapped in an object with its elements under
  // "$values". A map is an object already and takes the tag beside its keys.
  context.typeTags = engine::TypeTags::On;
  const Lists lists{{"a", {1}}};
  const Json json = engine::WriteValue(lists, context);
  EXPECT_EQ(json.dump(), R"({"$type":"sorted-dictionary<text,list<int32>>",)"
                         R"("a":{"$type":"list<int32>","$values":[1]}})");
  EXPECT_EQ(engine::ReadValue<Lists>(json, context), lists);
}

TEST(JsonContext, MapCanHaveAKeyThatLooksLikeATypeTag) {
  // Type tags are off in the context used here, so "$type" must be treated as an ordinary key,
  // both when writing and when reading.
  ExpectStoredAs(R"({"$type":"x"})", std::map<std::string, std::string>{{"$type", "x"}});
}

TEST(JsonContext, RefusesObjectsThatContainThemselves) {
  const auto node = std::make_shared<Node>();
  // The node now owns itself, so writing it without a check would never end.
  node->shared = node;
  JsonContext context;
  EXPECT_THROW(context.WriteMembers(*node), engine::InvalidOperationError);
  // End the cycle. Otherwise, the node would never be deleted.
  node->shared = nullptr;
}

TEST(JsonContext, StoresContainersOfRecords) {
  const std::string text =
      R"({"list":[{"constant":1},{"constant":2}],"byName":{"a":{"constant":3}},)"
      R"("maybe":{"constant":4}})";
  JsonContext context;
  SlotHolder holder;
  ReadText(holder, text, context);
  EXPECT_EQ(holder.list.at(1).constant, 2);
  // Comparing the whole text covers all three containers, and the order of the members too.
  EXPECT_EQ(WriteText(holder, context), text);
}

TEST(JsonContext, StoresTheValueOfASharedPointer) {
  const std::string text = R"({"numbers":[5,6],"sameNumbers":null})";
  JsonContext context;
  SharedNumbers shared;
  ReadText(shared, text, context);
  EXPECT_EQ(*shared.numbers, (std::vector<int>{5, 6}));
  EXPECT_EQ(shared.sameNumbers, nullptr);
  EXPECT_EQ(WriteText(shared, context), text);
}

TEST(CopyContext, CopiesOwnedObjectsWithTheirRunTimeClass) {
  Node source;
  source.shape = std::make_unique<Circle>(7);
  Node copy;
  engine::CopyContext().CopyMembers(copy, source);
  EXPECT_NE(copy.shape, source.shape);
  // The cast of a reference throws if the copy is a mere Shape, so a copy that lost its run-time
  // class fails the test.
  EXPECT_EQ(dynamic_cast<Circle&>(*copy.shape).GetRadius(), 7);
}

TEST(CopyContext, CopiedPointersShareAnObjectLikeTheOriginalOnes) {
  Node source;
  source.shared = std::make_shared<Node>();
  source.alsoShared = source.shared;
  // Makes the shared node own itself. The copier must remember which copy belongs to which
  // original, or it would follow this pointer forever.
  source.shared->shared = source.shared;
  Node copy;
  engine::CopyContext().CopyMembers(copy, source);
  EXPECT_NE(copy.shared, source.shared);
  EXPECT_EQ(copy.alsoShared, copy.shared);
  EXPECT_EQ(copy.shared->shared, copy.shared);

  // End the cycles. Otherwise, the nodes that own themselves would never be deleted.
  source.shared->shared = nullptr;
  copy.shared->shared = nullptr;
}

TEST(CopyContext, CopiedPointersShareAValueLikeTheOriginalOnes) {
  SharedNumbers source;
  source.numbers = std::make_shared<std::vector<int>>(std::vector<int>{5, 6});
  source.sameNumbers = source.numbers;
  SharedNumbers copy;
  engine::CopyContext().CopyMembers(copy, source);
  EXPECT_NE(copy.numbers, source.numbers);
  EXPECT_EQ(*copy.numbers, *source.numbers);
  EXPECT_EQ(copy.sameNumbers, copy.numbers);
}

TEST(CopyContext, MapReferenceCanReplaceReferences) {
  engine::Services services;
  const engine::ServicesScope scope(services);
  engine::ObjectHeap& heap = engine::GetService<engine::ObjectHeap>();
  const Ref<engine::Object> original = heap.Create<Thing>();
  const Ref<engine::Object> replacement = heap.Create<Thing>();
  const Ref<engine::Object> other = heap.Create<Thing>();

  // A local class can't use the local variables of its function, so the references are handed over
  // through members of the same names.
  struct ReplacingContext : engine::CopyContext {
    Ref<engine::Object> MapReference(const Ref<engine::Object>& reference) override {
      return reference == original ? replacement : reference;
    }
    Ref<engine::Object> original;
    Ref<engine::Object> replacement;
  };
  ReplacingContext context;
  context.original = original;
  context.replacement = replacement;

  Node source;
  source.children.resize(1);
  // The original is referred to at two depths, in a child and in the map, so the replacement must
  // reach nested members as well.
  source.children[0].target = original;
  source.targets = {{"original", original}, {"other", other}};
  Node copy;
  context.CopyMembers(copy, source);
  EXPECT_EQ(copy.children.at(0).target, replacement);
  EXPECT_EQ(copy.targets["original"], replacement);
  EXPECT_EQ(copy.targets["other"], other);
}

TEST(CopyContext, CopiesRecordsWithoutTheirListeners) {
  SlotHolder source;
  source.list.resize(1);
  source.list[0].constant = 1;
  source.list[0].changed.Add([](int) {});
  source.byName["a"].constant = 2;
  source.maybe.emplace().constant = 3;
  SlotHolder copy;
  engine::CopyContext().CopyMembers(copy, source);
  EXPECT_EQ(copy.list.at(0).constant, 1);
  EXPECT_EQ(copy.byName.at("a").constant, 2);
  EXPECT_EQ(copy.maybe.value().constant, 3);
  // The source still has its listener, so the copy has not taken it over by moving.
  EXPECT_FALSE(copy.list[0].changed.HasHandlers());
  EXPECT_TRUE(source.list[0].changed.HasHandlers());
}

TEST(Json, RefusesInvalidText) {
  // In order: no value, an unclosed object, text after the value, a trailing comma, a byte that
  // isn't UTF-8, and a number too large for a double.
  for (const std::string_view text : {"", "{", "[1] 2", "[1,]", "\"\xff\"", "1e999"}) {
    EXPECT_THROW(engine::ParseJson(text), engine::FormatError) << text;
  }
}

TEST(Json, LimitsTheDepthOfArrays) {
  const auto nestArrays = [](int depth) {
    const auto count = static_cast<std::size_t>(depth);
    // Every bracket is closed, so the depth is the one reason why a text can be refused. The
    // maximum itself is still allowed.
    return std::string(count, '[') + std::string(count, ']');
  };
  EXPECT_NO_THROW(engine::ParseJson(nestArrays(engine::maximumJsonDepth)));
  EXPECT_THROW(engine::ParseJson(nestArrays(engine::maximumJsonDepth + 1)), engine::FormatError);
}

TEST(Json, CannotWriteInvalidUtf8) {
  // A Json value accepts the invalid byte when it is created. The error comes when it is
  // formatted.
  EXPECT_THROW(engine::FormatJson(Json("\xff")), engine::FormatError);
}

TEST(Json, ErrorsDoNotQuoteTheText) {
  try {
    engine::ParseJson("{\"a\": \"secret\xff\"}");
    FAIL() << "The text is not valid UTF-8.";
  } catch (const engine::FormatError& error) {
    // Compare the whole message, so that it can't quote even a part of the text.
    EXPECT_STREQ(
        error.what(),
        "Invalid JSON: parse error at line 1, column 14: syntax error while parsing value - "
        "invalid string: ill-formed UTF-8 byte");
  }
}

TEST(Json, KeepsTheOrderOfMembers) {
  const std::string text = R"({"b":1,"a":[],"c":{"d":"ä"}})";
  EXPECT_EQ(engine::FormatJson(engine::ParseJson(text)), text);
}

TEST(Json, KeepsTheLastOfSeveralMembersWithTheSameName) {
  // The later "b" replaces both the value and the position of the first, so "a" now precedes it.
  EXPECT_EQ(engine::FormatJson(engine::ParseJson(R"({"b":1,"a":2,"b":3})")), R"({"a":2,"b":3})");
}

}  // namespace TypeTest
