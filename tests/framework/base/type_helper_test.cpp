/*
 * Checks the helpers that find, filter, construct and print types by means of their run-time
 * descriptions. The small classes in Shapes describe themselves in static Describe functions, and
 * the tests compare what the helpers return with these descriptions. The results therefore depend
 * on the markers set there, such as Private, Include and Ignore, and not on the access that C++
 * grants. Expected names and counts are tied to the Shapes classes, so a new member or subclass
 * there can change several tests.
 */
#include "framework/base/type_helper.h"

#include <gtest/gtest.h>

#include <map>
#include <stdexcept>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/values/reflection_queries.h"

// A named namespace, because the full names of these classes contain it.
namespace Brumbold::Shapes {

// An empty type is enough, because the search for marked classes goes by the type of the mark and
// not by a value.
struct Important {};

class Shape {
 public:
  static void Describe(engine::TypeBuilder<Shape>& type) {
    type.Mark(Important{});
    ENGINE_MEMBERS(Shape, colour);
    // In C++, the id is public. Private() makes it count as non-public in the description, and
    // Include() brings it back into the default list of serialisable fields. The secret has only
    // the first of these, so it is listed only on request.
    type.Member("id", &Shape::id).Private().Include();
    type.Member("secret", &Shape::secret).Private();
    type.Member("draft", &Shape::draft).Ignore();
    // The area has no field behind it. Reading it calls the virtual GetArea, so the value comes
    // from the subclass, and reading it can throw.
    type.Property("area", &Shape::GetArea);
  }

  virtual ~Shape() = default;
  virtual double GetArea() const = 0;

  std::string colour = "red";
  int id = 7;
  int secret = 1;
  int draft = 2;
};

class Square final : public Shape {
 public:
  static void Describe(engine::TypeBuilder<Square>& type) {
    // Base links Square to Shape's description, through which Square gets the inherited members
    // and the Important mark. The constructor is described with its parameter type, so arguments
    // given at run time can be checked against it.
    type.Base<Shape>().Constructor<double>().Method("Grow", &Square::Grow);
  }

  explicit Square(double side = 1) : side_(side) {}
  double GetArea() const override {
    // A negative side gives the tests an object with a property that can't be read.
    if (side_ < 0) {
      throw std::runtime_error("no area");
    }
    return side_ * side_;
  }
  // The parameter is a text because InvokeMethod passes one. The method itself turns it into a
  // number.
  void Grow(const std::string& by) { side_ += std::stod(by); }

 private:
  double side_;
};

class Circle final : public Shape {
 public:
  static void Describe(engine::TypeBuilder<Circle>& type) { type.Base<Shape>(); }
  double GetArea() const override { return 3; }
};

template <typename Item>
class Box {
 public:
  static void Describe(engine::TypeBuilder<Box>&) {}
};
class IntBox final : public Box<int> {
 public:
  static void Describe(engine::TypeBuilder<IntBox>& type) { type.Base<Box<int>>(); }
};

class OptIn {
 public:
  static void Describe(engine::TypeBuilder<OptIn>& type) {
    // This turns the rule for the whole class round: a public member such as plain is left out
    // unless it is marked for inclusion.
    type.Mark(engine::SerialiseOptInAttribute{});
    ENGINE_MEMBERS(OptIn, plain);
  }
  int plain = 0;
};

// The handler for Shape's subclasses must find Circle by itself: its test counts the types before
// it mentions Circle.
ENGINE_REGISTER_TYPE(Circle);

}  // namespace Brumbold::Shapes

namespace Brumbold {
namespace TypeHelperTests {

using namespace Shapes;
using Names = std::vector<std::string>;

// Keeps the order of the members, so the comparisons below check the order as well as the names.
Names GetNames(const TypeExtensions::Members& members) {
  Names names;
  for (const engine::Member* const member : members) {
    names.push_back(member->GetName());
  }
  return names;
}

TEST(TypeExtensionsTest, RecognisesConcreteImplementations) {
  const auto isConcrete = [](const engine::Type& type, const engine::Type& base) {
    return TypeExtensions::IsConcreteImplementation(type, base, Generics::Exclude);
  };
  EXPECT_TRUE(isConcrete(engine::TypeOf<Square>(), engine::TypeOf<Shape>()));
  EXPECT_FALSE(isConcrete(engine::TypeOf<Shape>(), engine::TypeOf<Shape>())) << "It is abstract.";
  EXPECT_FALSE(isConcrete(engine::TypeOf<OptIn>(), engine::TypeOf<Shape>())) << "It is no shape.";
}

TEST(TypeExtensionsTest, IgnoresTheTemplateArgumentsOfABaseClass) {
  const auto isConcrete = [](const engine::Type& type, const engine::Type& base) {
    return TypeExtensions::IsConcreteImplementation(type, base, Generics::Exclude);
  };
  // IntBox derives from Box<int>.
  EXPECT_TRUE(isConcrete(engine::TypeOf<IntBox>(), engine::TypeOf<Box<float>>()));
}

TEST(TypeExtensionsTest, CanExcludeInstancesOfClassTemplates) {
  // This is Box<int> itself and not the class IntBox, which is an ordinary class with a template
  // instance as its base and is accepted above.
  const engine::Type& intBox = engine::TypeOf<Box<int>>();
  EXPECT_FALSE(TypeExtensions::IsConcreteImplementation(intBox, intBox, Generics::Exclude));
}

TEST(TypeExtensionsTest, FindsBaseClasses) {
  EXPECT_TRUE(TypeExtensions::ImplementsInterface<Shape>(engine::TypeOf<Square>()));
  // A class does not count as an implementation of itself here, whereas GetTypesAssignableFrom
  // below includes the type it is asked about.
  EXPECT_FALSE(TypeExtensions::ImplementsInterface<Shape>(engine::TypeOf<Shape>()));
  const auto types = TypeExtensions::GetTypesAssignableFrom(engine::TypeOf<Square>());
  EXPECT_EQ(types.size(), 2u) << "Square and Shape";
}

TEST(TypeExtensionsTest, FindsSerialisableMembersByTheirAttributes) {
  // Square has a public colour, a private id with an "include" attribute, a private secret without
  // it, and a public draft with an "ignore" attribute.
  const engine::Type& square = engine::TypeOf<Square>();
  EXPECT_EQ(GetNames(TypeExtensions::GetSerialisableFields(square)), (Names{"colour", "id"}));
  // NonPublic adds to the default list and does not replace it: colour stays, and secret joins.
  // The draft stays out, because its "ignore" attribute still applies.
  EXPECT_EQ(GetNames(TypeExtensions::GetSerialisableFields(square, BindingFlags::NonPublic)),
            (Names{"colour", "id", "secret"}));
  EXPECT_EQ(GetNames(TypeExtensions::GetSerialisableProperties(square)), Names{"area"});
  EXPECT_EQ(GetNames(TypeExtensions::GetSerialisableFields(engine::TypeOf<OptIn>())), Names())
      << "The members of this class need an \"include\" attribute, but have none.";
}

TEST(AttributeHelperTest, FindsMembersWithAnAttributeAndCachesTheResult) {
  constexpr BindingFlags all =
      BindingFlags::Instance | BindingFlags::Public | BindingFlags::NonPublic;
  const auto query =
      Reflection::AttributeBindingTypeQuery::Create<engine::SerialiseIncludeAttribute>(
          engine::TypeOf<Square>(), all);
  const Reflection::IReflectionTypeResult& result =
      Reflection::AttributeHelper::GetReflectionTypeResult(query);
  EXPECT_EQ(GetNames(result.GetFields()), Names{"id"}) << "Only the id has this attribute.";
  EXPECT_EQ(GetNames(result.GetProperties()), Names());
  // Compares addresses, since an equal but newly built result would not prove that there is a
  // cache.
  EXPECT_EQ(&Reflection::AttributeHelper::GetReflectionTypeResult(query), &result)
      << "The second call must return the cached object.";
}

TEST(TypeHelperTest, GivesEachConcreteSubclassAnId) {
  engine::Services services;
  // The scope refers to the services, so it must be declared after them: locals are destroyed in
  // reverse order, and the scope has to end first.
  const engine::ServicesScope scope(services);
  const TypeImplementationHandler& handler = TypeHelper::AcquireConcreteClassHandler<Shape>();
  EXPECT_EQ(&TypeHelper::AcquireConcreteClassHandler<Shape>(), &handler)
      << "The second call must return the cached object.";
  ASSERT_EQ(handler.GetAllTypes().size(), 2u) << "Circle and Square";
  for (const engine::Type* const type : handler.GetAllTypes()) {
    // Goes from type to ID and back, so the test does not depend on which class gets which ID.
    EXPECT_EQ(&handler.GetType(handler.GetId(*type)), type);
  }
  EXPECT_EQ(handler.GetAllTypesSortedByName().front(), &engine::TypeOf<Circle>());
  EXPECT_THROW(handler.GetType(2), engine::KeyNotFoundError) << "The IDs are 0 and 1.";
  EXPECT_THROW(handler.GetId(engine::TypeOf<Shape>()), engine::KeyNotFoundError)
      << "Shape is abstract.";
}

TEST(TypeHelperTest, FindsClassesWithAnAttribute) {
  const TypeImplementationHandler& handler =
      TypeHelper::AcquireCustomAttributeClassHandler<Important>();
  // Only Shape's own description sets the mark. Unlike the handler for concrete classes, which
  // finds two types, this one keeps the abstract class.
  EXPECT_EQ(handler.GetAllTypes().size(), 3u)
      << "Shape, although it is abstract, and its subclasses, which inherit the attribute";
}

TEST(TypeHelperTest, ConstructsObjectsAndCallsMethodsByName) {
  const std::string name = engine::TypeOf<Square>().GetFullName();
  const double side = 3;
  const auto square = TypeHelper::InvokeConstructor<Shape>(name, {side});
  EXPECT_EQ(square->GetArea(), 3 * 3);
  // Methods that are called by name take a text.
  TypeHelper::InvokeMethod(*square, "Grow", "2");
  EXPECT_EQ(square->GetArea(), (3 + 2) * (3 + 2));
}

TEST(TypeHelperTest, RefusesUnknownNamesAndWrongTypes) {
  Square square;
  EXPECT_THROW(TypeHelper::InvokeMethod(square, "Shrink"), engine::ArgumentError);
  EXPECT_THROW(TypeHelper::InvokeConstructor("Brumbold.Nothing"), engine::ArgumentError);
  // The text "3" is not converted to the double that the constructor takes. Only Grow accepts a
  // text, since it parses it.
  EXPECT_THROW(TypeHelper::InvokeConstructor<Square>(TypeHelper::Arguments{std::string("3")}),
               engine::ArgumentError)
      << "The side must be a number.";
  const std::string squareName = engine::TypeOf<Square>().GetFullName();
  // The name is known, so the error must differ from that for an unknown name: here it is the
  // requested result type that doesn't fit.
  EXPECT_THROW(TypeHelper::InvokeConstructor<OptIn>(squareName), engine::InvalidCastError)
      << "A square is no OptIn.";
}

TEST(TypeHelperTest, DebugStringsNameTheRunTimeClass) {
  // Without a Describe function, the name can't come from the class's description.
  class Undescribed {
   public:
    // The virtual destructor makes the class polymorphic, so that its run-time type can be
    // determined through a reference.
    virtual ~Undescribed() = default;
  };
  // The template argument is Shape, so the helper sees only a reference to the base class and must
  // still find Square.
  EXPECT_EQ(TypeHelper::GetDebugString<Shape>(Square()), "[Square]");
  EXPECT_EQ(TypeHelper::GetDebugString(Undescribed()), "[Undescribed]");
}

TEST(TypeHelperTest, FormatsValuesForDebugging) {
  const auto describe = [](const auto& value) {
    return TypeHelper::GetStringForSerialisableData(value);
  };
  EXPECT_EQ(describe(std::string("abc")), "'abc'");
  EXPECT_EQ(describe(std::vector{1, 2, 3}), "[1, 2, 3]");
  EXPECT_EQ(describe(std::vector<int>()), "[]");
  EXPECT_EQ(describe(std::map<std::string, int>{{"a", 1}, {"b", 2}}), "[a: 1, b: 2]");
  // The area is 2 * 2 = 4. Properties and fields appear in one list, here in alphabetical order,
  // without secret and draft.
  EXPECT_EQ(describe(Square(2)), "[Square: area=4, colour='red', id=7]");
  // The area of a square with a negative side throws an exception.
  EXPECT_EQ(describe(Square(-1)), "[Square: area=???, colour='red', id=7]");
  EXPECT_EQ(describe(OptIn()), "[OptIn]");
}

}  // namespace TypeHelperTests
}  // namespace Brumbold
