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

struct Important {};

class Shape {
 public:
  static void Describe(engine::TypeBuilder<Shape>& type) {
    type.Mark(Important{});
    ENGINE_MEMBERS(Shape, colour);
    type.Member("id", &Shape::id).Private().Include();
    type.Member("secret", &Shape::secret).Private();
    type.Member("draft", &Shape::draft).Ignore();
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
    type.Base<Shape>().Constructor<double>().Method("Grow", &Square::Grow);
  }

  explicit Square(double side = 1) : side_(side) {}
  double GetArea() const override {
    if (side_ < 0) {
      throw std::runtime_error("no area");
    }
    return side_ * side_;
  }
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
    type.Mark(engine::SerialiseOptInAttribute{});
    ENGINE_MEMBERS(OptIn, plain);
  }
  int plain = 0;
};

ENGINE_REGISTER_TYPE(Circle);

}  // namespace Brumbold::Shapes

namespace Brumbold {
namespace TypeHelperTests {

using namespace Shapes;

TEST(TypeExtensionsTest, RecognisesConcreteImplementations) {
  const auto isConcrete = [](const engine::Type& type, const engine::Type& base) {
    return TypeExtensions::IsConcreteImplementation(type, base, Generics::Exclude);
  };
  EXPECT_TRUE(isConcrete(engine::TypeOf<Square>(), engine::TypeOf<Shape>()));
  EXPECT_FALSE(isConcrete(engine::TypeOf<Shape>(), engine::TypeOf<Shape>()));
  EXPECT_FALSE(isConcrete(engine::TypeOf<OptIn>(), engine::TypeOf<Shape>()));
  // A base class that is a template matches with any arguments.
  EXPECT_TRUE(isConcrete(engine::TypeOf<IntBox>(), engine::TypeOf<Box<float>>()));
  EXPECT_FALSE(isConcrete(engine::TypeOf<Box<int>>(), engine::TypeOf<Box<int>>()));

  EXPECT_TRUE(TypeExtensions::ImplementsInterface<Shape>(engine::TypeOf<Square>()));
  EXPECT_FALSE(TypeExtensions::ImplementsInterface<Shape>(engine::TypeOf<Shape>()));
  EXPECT_EQ(TypeExtensions::GetTypesAssignableFrom(engine::TypeOf<Square>()).size(), 2u);
}

TEST(TypeExtensionsTest, FindsSerialisableMembersByTheirAttributes) {
  const auto names = [](const TypeExtensions::Members& members) {
    std::string joined;
    for (const engine::Member* const member : members) {
      joined += member->GetName() + " ";
    }
    return joined;
  };
  const engine::Type& square = engine::TypeOf<Square>();
  EXPECT_EQ(names(TypeExtensions::GetSerialisableFields(square)), "colour id ");
  EXPECT_EQ(names(TypeExtensions::GetSerialisableFields(square, BindingFlags::NonPublic)),
            "colour id secret ");
  EXPECT_EQ(names(TypeExtensions::GetSerialisableProperties(square)), "area ");
  EXPECT_EQ(names(TypeExtensions::GetSerialisableFields(engine::TypeOf<OptIn>())), "");

  constexpr BindingFlags all =
      BindingFlags::Instance | BindingFlags::Public | BindingFlags::NonPublic;
  const auto query =
      Reflection::AttributeBindingTypeQuery::Create<engine::SerialiseIncludeAttribute>(square, all);
  const Reflection::IReflectionTypeResult& result =
      Reflection::AttributeHelper::GetReflectionTypeResult(query);
  EXPECT_EQ(names(result.GetFields()), "id ");
  EXPECT_EQ(names(result.GetProperties()), "");
  EXPECT_EQ(&Reflection::AttributeHelper::GetReflectionTypeResult(query), &result);
}

TEST(TypeHelperTest, FindsEachImplementationOnce) {
  engine::Services services;
  const engine::ServicesScope scope(services);
  const TypeImplementationHandler& handler = TypeHelper::AcquireConcreteClassHandler<Shape>();
  EXPECT_EQ(&TypeHelper::AcquireConcreteClassHandler<Shape>(), &handler);
  ASSERT_EQ(handler.GetAllTypes().size(), 2u);
  for (const engine::Type* const type : handler.GetAllTypes()) {
    EXPECT_EQ(&handler.GetType(handler.GetId(*type)), type);
  }
  EXPECT_EQ(handler.GetAllTypesSortedByName().front(), &engine::TypeOf<Circle>());
  EXPECT_THROW(handler.GetType(2), engine::KeyNotFoundError);
  EXPECT_THROW(handler.GetId(engine::TypeOf<Shape>()), engine::KeyNotFoundError);
  // Subclasses inherit the attribute, and the abstract class counts too.
  EXPECT_EQ(TypeHelper::AcquireCustomAttributeClassHandler<Important>().GetAllTypes().size(), 3u);
}

TEST(TypeHelperTest, ConstructsObjectsAndCallsMethodsByName) {
  const std::string name = engine::TypeOf<Square>().GetFullName();
  const auto square = TypeHelper::InvokeConstructor<Shape>(name, {3.0});
  EXPECT_EQ(square->GetArea(), 9);
  TypeHelper::InvokeMethod(*square, "Grow", "2");
  EXPECT_EQ(square->GetArea(), 25);

  EXPECT_THROW(TypeHelper::InvokeMethod(*square, "Shrink"), engine::ArgumentError);
  EXPECT_THROW(TypeHelper::InvokeConstructor<Square>(TypeHelper::Arguments{std::string("3")}),
               engine::ArgumentError);
  EXPECT_THROW(TypeHelper::InvokeConstructor("Brumbold.Nothing"), engine::ArgumentError);
  EXPECT_THROW(TypeHelper::InvokeConstructor<OptIn>(name), engine::InvalidCastError);
}

TEST(TypeHelperTest, FormatsValuesForDebugging) {
  class Undescribed : public Important {
   public:
    virtual ~Undescribed() = default;
  };
  const Square square(2);
  EXPECT_EQ(TypeHelper::GetDebugString<Shape>(square), "[Square]");
  EXPECT_EQ(TypeHelper::GetDebugString(Undescribed()), "[Undescribed]");

  const auto describe = [](const auto& value) {
    return TypeHelper::GetStringForSerialisableData(value);
  };
  EXPECT_EQ(describe(std::string("abc")), "'abc'");
  EXPECT_EQ(describe(std::vector{1, 2, 3}), "[1, 2, 3]");
  EXPECT_EQ(describe(std::vector<int>()), "[]");
  EXPECT_EQ(describe(std::map<std::string, int>{{"a", 1}, {"b", 2}}), "[a: 1, b: 2]");
  EXPECT_EQ(describe(square), "[Square: area=4, colour='red', id=7]");
  EXPECT_EQ(describe(Square(-1)), "[Square: area=???, colour='red', id=7]");
  EXPECT_EQ(describe(OptIn()), "[OptIn]");
}

}  // namespace TypeHelperTests
}  // namespace Brumbold
