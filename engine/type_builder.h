#pragma once

#include <concepts>
#include <functional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/object.h"
#include "engine/serialise_attributes.h"
#include "engine/type.h"
#include "engine/value_type.h"

namespace engine {

enum class MemberForm { Field, Property, ComputedProperty };

// What a class' Describe has said, completed by what its bases have said.
struct TypeDescription {
  struct Base {
    const Type* type;
    BaseCast cast;
  };
  // Any class above this one, with the way that leads there.
  struct Ancestor {
    const Type* type;
    std::vector<BaseCast> casts;
  };
  struct Method {
    std::string name;
    std::function<void(void* object, const std::string& text)> call;
  };
  // Returns nullptr when the arguments are of other types.
  using Constructor = void* (*)(std::span<const std::any> arguments);

  explicit TypeDescription(const Type& describedType) : type(&describedType) {}

  Member& AddMember(std::string name, MemberForm form, const ValueType& valueType,
                    std::unique_ptr<const MemberAccess> access);
  void AddBase(const Type& base, BaseCast cast);
  // Takes over what the bases have, after the class has described itself.
  void Complete();

  std::vector<Member>::iterator FindMember(std::string_view name);
  const Ancestor* FindAncestor(const Type& wanted) const;

  const Type* type;
  std::string fullName;
  std::string shortName;
  std::vector<std::string> formerNames;
  bool isAbstract = false;

  std::vector<Base> bases;
  std::vector<const Type*> baseTypes;
  std::vector<Ancestor> ancestors;
  std::vector<Member> ownMembers;
  std::vector<Member> members;
  Marks ownMarks;
  Marks marks;
  std::vector<Method> methods;

  void* (*create)() = nullptr;
  std::vector<Constructor> constructors;
  void (*destroy)(void*) = nullptr;

 private:
  void RequireStoredBases() const;
};

enum class LowerCase { No, Yes };

// The rules of the member that was just declared.
class MemberBuilder {
 public:
  explicit MemberBuilder(Member& member) : declaration_(*member.declaration_) {}

  // Not open to other classes; exchanged only when included or when private members are asked for.
  MemberBuilder& Private() {
    declaration_.isPrivate = true;
    return *this;
  }
  // Readers of exchanged data leave it alone unless it is included: a constant field or a property
  // whose setter is private.
  MemberBuilder& ReadOnly() {
    declaration_.isReadOnly = true;
    return *this;
  }
  // Part of authored data and copies, but unknown to everything else.
  MemberBuilder& AuthoredOnly() {
    declaration_.isExchanged = false;
    return *this;
  }
  // The reverse: for state of the running object, and for properties over another stored member.
  MemberBuilder& ExchangedOnly() {
    declaration_.isAuthored = false;
    return *this;
  }
  // Data that was stored under this name is still read.
  MemberBuilder& FormerName(std::string name) {
    declaration_.formerNames.push_back(std::move(name));
    return *this;
  }

  MemberBuilder& Include() { return Mark(SerialiseIncludeAttribute{}); }
  MemberBuilder& Ignore() { return Mark(SerialiseIgnoreAttribute{}); }
  MemberBuilder& JsonName(std::string name) {
    return Mark(SerialiseNameAttribute(std::move(name)));
  }
  MemberBuilder& EnumerationAsText(LowerCase lowerCase = LowerCase::No, std::string name = {}) {
    return Mark(
        SerialiseEnumerationAsStringAttribute(std::move(name), lowerCase == LowerCase::Yes));
  }

  template <typename Attribute>
  MemberBuilder& Mark(Attribute attribute) {
    declaration_.marks.Add(std::move(attribute));
    return *this;
  }

 private:
  Member::Declaration& declaration_;
};

// What a class tells about itself, in its
//
//   public:
//    static void Describe(engine::TypeBuilder<Player>& type);
//
// Every class below it needs one of its own, which names this one as a base.
template <typename Class>
class TypeBuilder {
 public:
  explicit TypeBuilder(TypeDescription& description) : description_(description) {}

  // The full dotted name, where it is not that of the C++ class.
  TypeBuilder& Name(std::string name) {
    description_.fullName = std::move(name);
    return *this;
  }
  TypeBuilder& FormerName(std::string name) {
    description_.formerNames.push_back(std::move(name));
    return *this;
  }

  // For each direct base and interface.
  template <typename BaseClass>
  TypeBuilder& Base() {
    static_assert(std::derived_from<Class, BaseClass> && !std::same_as<Class, BaseClass>);
    description_.AddBase(TypeOf<BaseClass>(), [](void* object) -> void* {
      return static_cast<BaseClass*>(static_cast<Class*>(object));
    });
    return *this;
  }

  // A constructor besides the default one.
  template <typename... Parameters>
  TypeBuilder& Constructor() {
    static_assert(std::constructible_from<Class, const std::decay_t<Parameters>&...>);
    description_.constructors.push_back([](std::span<const std::any> arguments) -> void* {
      return Construct<std::decay_t<Parameters>...>(arguments,
                                                    std::index_sequence_for<Parameters...>());
    });
    return *this;
  }

  template <typename Attribute>
  TypeBuilder& Mark(Attribute attribute) {
    description_.ownMarks.Add(std::move(attribute));
    return *this;
  }

  template <typename Value, typename Declaring>
  requires(!std::is_function_v<Value> && std::derived_from<Class, Declaring>) MemberBuilder
      Member(std::string name, Value Declaring::*field) {
    static_assert(!std::is_const_v<Value>, "Declare the field without const and mark it ReadOnly.");
    return MemberBuilder(
        description_.AddMember(std::move(name), MemberForm::Field, ValueTypeOf<Value>(),
                               std::make_unique<FieldAccess<Value, Declaring>>(field)));
  }

  // The accessors are methods, or functions that take the object first.
  template <typename Getter, typename Setter>
  MemberBuilder Property(std::string name, Getter getter, Setter setter) {
    return AddProperty(std::move(name), getter, setter);
  }
  // Without a setter it is only ever written.
  template <typename Getter>
  MemberBuilder Property(std::string name, Getter getter) {
    return AddProperty(std::move(name), getter, nullptr);
  }

  // A method that can be called by its name: without parameters, or with one text.
  template <typename Result, typename Declaring, typename... Parameters>
  requires std::derived_from<Class, Declaring> TypeBuilder& Method(
      std::string name, Result (Declaring::*method)(Parameters...)) {
    static_assert(std::invocable<decltype(method), Class&> ||
                  std::invocable<decltype(method), Class&, const std::string&>);
    description_.methods.push_back(
        {std::move(name), [method](void* object, [[maybe_unused]] const std::string& text) {
           Class& target = *static_cast<Class*>(object);
           if constexpr (sizeof...(Parameters) == 0) {
             static_cast<void>((target.*method)());
           } else {
             static_cast<void>((target.*method)(text));
           }
         }});
    return *this;
  }

 private:
  template <typename Value, typename Declaring>
  class FieldAccess final : public MemberAccess {
   public:
    explicit FieldAccess(Value Declaring::*field) : field_(field) {}

    void* FindField(void* object) const override { return &(static_cast<Class*>(object)->*field_); }
    void Inspect(const void* object, FunctionRef<void(const void*)> inspect) const override {
      inspect(&(static_cast<const Class*>(object)->*field_));
    }
    void Change(void* object, FunctionRef<void(void*)> change) const override {
      change(FindField(object));
    }

   private:
    Value Declaring::*field_;
  };

  template <typename Getter, typename Setter>
  class PropertyAccess final : public MemberAccess {
   public:
    using Value = std::remove_cvref_t<std::invoke_result_t<const Getter&, Class&>>;

    PropertyAccess(Getter getter, Setter setter) : getter_(getter), setter_(setter) {}

    void* FindField(void* /*object*/) const override { return nullptr; }
    void Inspect(const void* object, FunctionRef<void(const void*)> inspect) const override {
      // Getters that are not marked constant are accepted too.
      const auto& value =
          std::invoke(getter_, *const_cast<Class*>(static_cast<const Class*>(object)));
      inspect(&value);
    }
    void Change([[maybe_unused]] void* object,
                [[maybe_unused]] FunctionRef<void(void*)> change) const override {
      if constexpr (!std::is_null_pointer_v<Setter>) {
        Class& target = *static_cast<Class*>(object);
        Value value = std::invoke(getter_, target);
        change(&value);
        std::invoke(setter_, target, std::move(value));
      }
    }

   private:
    Getter getter_;
    [[no_unique_address]] Setter setter_;
  };

  template <typename Getter, typename Setter>
  MemberBuilder AddProperty(std::string name, Getter getter, Setter setter) {
    using Access = PropertyAccess<Getter, Setter>;
    constexpr MemberForm form =
        std::is_null_pointer_v<Setter> ? MemberForm::ComputedProperty : MemberForm::Property;
    return MemberBuilder(description_.AddMember(std::move(name), form,
                                                ValueTypeOf<typename Access::Value>(),
                                                std::make_unique<Access>(getter, setter)));
  }

  template <typename... Parameters, std::size_t... index>
  static void* Construct([[maybe_unused]] std::span<const std::any> arguments,
                         std::index_sequence<index...>) {
    if (arguments.size() != sizeof...(Parameters) ||
        !((arguments[index].type() == typeid(Parameters)) && ...)) {
      return nullptr;
    }
    return new Class(*std::any_cast<Parameters>(&arguments[index])...);
  }

  TypeDescription& description_;
};

template <typename Class>
concept DescribesItself = requires(TypeBuilder<Class>& type) {
  Class::Describe(type);
};

namespace internal {

template <typename Function>
inline constexpr bool isDescribe = false;
template <typename Class>
inline constexpr bool isDescribe<void (*)(TypeBuilder<Class>&)> = true;

struct OtherDescribe {
  static void Describe();
};
template <typename Class>
struct WithOtherDescribe : Class, OtherDescribe {};

// True when a Describe is found in the class or its bases. Several bases may have one each, which
// makes the plain name ambiguous; then adding one more tells.
template <typename Class>
consteval bool HasAnyDescribe() {
  if constexpr (requires { &Class::Describe; }) {
    return isDescribe<decltype(&Class::Describe)>;
  } else if constexpr (std::is_final_v<Class>) {
    return false;
  } else {
    return !requires {
      &WithOtherDescribe<Class>::Describe;
    };
  }
}

}  // namespace internal

template <typename Class>
struct TypeSource {
  static_assert(std::is_class_v<Class>);
  static_assert(DescribesItself<Class> || !internal::HasAnyDescribe<Class>(),
                "This class inherits a Describe: declare a public one of its own, which names its "
                "bases and stored members.");

  static void Describe(TypeDescription& description) {
    description.destroy = [](void* object) {
      if constexpr (std::destructible<Class>) {
        delete static_cast<Class*>(object);
      }
    };
    if constexpr (std::default_initializable<Class>) {
      description.create = []() -> void* { return new Class(); };
    }
    TypeBuilder<Class> builder(description);
    if constexpr (DescribesItself<Class>) {
      Class::Describe(builder);
    }
    if constexpr (std::derived_from<Class, Object> && !std::same_as<Class, Object>) {
      if (description.bases.empty()) {
        builder.template Base<Object>();
      }
    }
  }

  static std::uint64_t FindHooks() {
    if constexpr (requires { Class::template FindHooks<Class>(); }) {
      return static_cast<std::uint64_t>(Class::template FindHooks<Class>());
    } else {
      return 0;
    }
  }

  // Never destroyed: static variables may ask for it after main has returned.
  static const Type& Get() {
    static const Type& type = *new Type(typeid(Class), Describe, FindHooks());
    return type;
  }
};

// Makes the class known from the program's start, whoever asks for it first.
template <typename Class>
inline const Type& registeredType = TypeSource<Class>::Get();

template <typename Class>
const Type& TypeOf() {
  using Plain = std::remove_cvref_t<Class>;
  static_cast<void>(&registeredType<Plain>);
  return TypeSource<Plain>::Get();
}

template <typename Mark>
void Marks::Add(Mark mark) {
  entries_.push_back({std::make_shared<const HolderOf<Mark>>(std::move(mark)), &TypeOf<Mark>});
}

template <typename Class>
std::unique_ptr<Class> NewObject::Take() {
  return std::unique_ptr<Class>(
      static_cast<Class*>(Release(TypeOf<Class>(), std::has_virtual_destructor_v<Class>)));
}

TypedAddress LocateObject(const std::type_info& runTimeClass, void* wholeObject,
                          const Type& declared, void* declaredAddress);

template <typename Class>
TypedAddress Locate(const Class& object) {
  Class* const address = const_cast<Class*>(&object);
  if constexpr (std::is_polymorphic_v<Class>) {
    return LocateObject(typeid(object), dynamic_cast<void*>(address), TypeOf<Class>(), address);
  } else {
    return {&TypeOf<Class>(), address};
  }
}

template <typename Class>
bool Type::InvokeMethod(Class& object, std::string_view name, const std::string& text) {
  const TypedAddress target = Locate(object);
  return target.type->InvokeMethodAt(target.address, name, text);
}

template <typename Class>
Json JsonContext::WriteMembers(const Class& object) {
  const TypedAddress source = Locate(object);
  return WriteObject(source.address, *source.type, *source.type);
}

template <typename Class>
void JsonContext::ReadMembers(Class& object, const Json& json) {
  const TypedAddress target = Locate(object);
  ReadObject(target.address, *target.type, json);
}

template <typename Class>
void CopyContext::CopyMembers(Class& target, const Class& source) {
  const TypedAddress from = Locate(source);
  const TypedAddress to = Locate(target);
  CopyObject(to.address, *to.type, from.address, *from.type);
}

}  // namespace engine

// Makes a class findable by name although nothing else in the program calls TypeOf for it. Stands
// in a .cpp file, at namespace scope.
#define ENGINE_REGISTER_TYPE(...)                                             \
  [[maybe_unused]] static const ::engine::Type& ENGINE_REGISTERED(__LINE__) = \
      ::engine::TypeOf<__VA_ARGS__>()
#define ENGINE_REGISTERED(line) ENGINE_REGISTERED_AT(line)
#define ENGINE_REGISTERED_AT(line) registeredTypeAtLine##line

// How the common types are stored.
#include "engine/value_traits.h"
