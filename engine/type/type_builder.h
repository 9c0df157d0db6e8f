#pragma once

#include <concepts>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/object.h"
#include "engine/type/json_context.h"
#include "engine/type/serialise_attributes.h"
#include "engine/type/type.h"
#include "engine/type/value_type.h"

namespace engine {

enum class MemberForm { Field, Property, ComputedProperty };

// Everything that a class declares in its Describe function, together with what it inherits.
struct TypeDescription {
  struct Base {
    const Type* type;
    BaseCast cast;
  };
  // The described class, or one of its direct or indirect base classes. `casts`, applied in order,
  // convert the address of a described object to this class.
  struct Ancestor {
    const Type* type;
    std::vector<BaseCast> casts;
  };
  struct Method {
    std::string name;
    std::function<void(void* object, const std::string& text)> call;
  };
  // Creates an object with these arguments. Returns nullptr if their types don't match the
  // parameters.
  using Constructor = void* (*)(std::span<const std::any> arguments);

  explicit TypeDescription(const Type& describedType) : type(&describedType) {}

  Member& AddMember(std::string name, MemberForm form, const ValueType& valueType,
                    std::unique_ptr<const MemberAccess> access);
  // Adds the inherited members and attributes. Called after the class has described itself.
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
  AttributeSet ownAttributes;
  AttributeSet attributeSet;
  std::vector<Method> methods;

  void* (*create)() = nullptr;
  std::vector<Constructor> constructors;
  void (*destroy)(void*) = nullptr;

 private:
  void ThrowIfBaseIsMissing() const;
  void Inherit(const Base& base);
  void AddOrReplaceMember(Member& own);
};

enum class LowerCase { No, Yes };

// Returned by TypeBuilder::Member and Property, to set how the declared member is stored.
class MemberBuilder {
 public:
  explicit MemberBuilder(Member& member) : declaration_(*member.declaration_) {}

  // The member is only serialised if it has a SerialiseIncludeAttribute, or if the JsonContext
  // includes private members.
  MemberBuilder& Private() {
    declaration_.isPrivate = true;
    return *this;
  }
  // For a constant field, or a property whose setter is private. The member is written to
  // serialised data, but only read from it if it has a SerialiseIncludeAttribute.
  MemberBuilder& ReadOnly() {
    declaration_.isReadOnly = true;
    return *this;
  }
  // The member is part of the game's data files and is copied with the object, but the program
  // never saves or sends it.
  MemberBuilder& AuthoredOnly() {
    declaration_.isSerialised = false;
    return *this;
  }
  // The program saves and sends the member, but the game's data files do not contain it, and it is
  // not copied with the object. Use this for the state of a running object, or for a property that
  // only wraps another stored member.
  MemberBuilder& SerialisedOnly() {
    declaration_.isAuthored = false;
    return *this;
  }
  // Data that was stored under this name can still be read.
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
    declaration_.attributeSet.Add(std::move(attribute));
    return *this;
  }

 private:
  Member::Declaration& declaration_;
};

template <typename Class, typename Value, typename Declaring>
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

template <typename Class, typename Getter, typename Setter>
class PropertyAccess final : public MemberAccess {
 public:
  using Value = std::remove_cvref_t<std::invoke_result_t<const Getter&, Class&>>;

  PropertyAccess(Getter getter, Setter setter) : getter_(getter), setter_(setter) {}

  void* FindField(void* /*object*/) const override { return nullptr; }
  void Inspect(const void* object, FunctionRef<void(const void*)> inspect) const override {
    // Cast away const, so that getters that are not const work too.
    const auto& value =
        std::invoke(getter_, *const_cast<Class*>(static_cast<const Class*>(object)));
    inspect(&value);
  }
  void Change([[maybe_unused]] void* object,
              [[maybe_unused]] FunctionRef<void(void*)> change) const override {
    // Without a setter, Member::Change throws before it calls this.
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

// Works like TypeDescription::Constructor. `index` counts the parameters: 0, 1, 2 and so on.
template <typename Class, typename... Parameters, std::size_t... index>
void* Construct(std::span<const std::any> arguments, std::index_sequence<index...>) {
  if (arguments.size() != sizeof...(Parameters)) {
    return nullptr;
  }
  const bool typesMatch = ((arguments[index].type() == typeid(Parameters)) && ...);
  if (!typesMatch) {
    return nullptr;
  }
  return new Class(*std::any_cast<Parameters>(&arguments[index])...);
}

template <typename Class>
TypeBuilder<Class>& TypeBuilder<Class>::Name(std::string name) {
  description_.fullName = std::move(name);
  return *this;
}

template <typename Class>
TypeBuilder<Class>& TypeBuilder<Class>::FormerName(std::string name) {
  description_.formerNames.push_back(std::move(name));
  return *this;
}

template <typename Class>
template <typename... Parameters>
TypeBuilder<Class>& TypeBuilder<Class>::Constructor() {
  static_assert(std::constructible_from<Class, const std::decay_t<Parameters>&...>);
  description_.constructors.push_back([](std::span<const std::any> arguments) -> void* {
    return Construct<Class, std::decay_t<Parameters>...>(arguments,
                                                         std::index_sequence_for<Parameters...>());
  });
  return *this;
}

template <typename Class>
template <typename Attribute>
TypeBuilder<Class>& TypeBuilder<Class>::Mark(Attribute attribute) {
  description_.ownAttributes.Add(std::move(attribute));
  return *this;
}

template <typename Class>
template <typename Value, typename Declaring>
MemberBuilder TypeBuilder<Class>::Member(std::string name, Value Declaring::*field) {
  static_assert(std::derived_from<Class, Declaring>);
  static_assert(!std::is_const_v<Value>, "Declare the field without const and mark it ReadOnly.");
  return MemberBuilder(
      description_.AddMember(std::move(name), MemberForm::Field, ValueTypeOf<Value>(),
                             std::make_unique<FieldAccess<Class, Value, Declaring>>(field)));
}

template <typename Class>
template <typename Getter, typename Setter>
MemberBuilder TypeBuilder<Class>::Property(std::string name, Getter getter, Setter setter) {
  using Access = PropertyAccess<Class, Getter, Setter>;
  constexpr MemberForm form =
      std::is_null_pointer_v<Setter> ? MemberForm::ComputedProperty : MemberForm::Property;
  return MemberBuilder(description_.AddMember(std::move(name), form,
                                              ValueTypeOf<typename Access::Value>(),
                                              std::make_unique<Access>(getter, setter)));
}

template <typename Class>
template <typename Getter>
MemberBuilder TypeBuilder<Class>::Property(std::string name, Getter getter) {
  return Property(std::move(name), getter, nullptr);
}

template <typename Class>
template <typename Result, typename Declaring, typename... Parameters>
TypeBuilder<Class>& TypeBuilder<Class>::Method(std::string name,
                                               Result (Declaring::*method)(Parameters...)) {
  static_assert(std::derived_from<Class, Declaring>);
  static_assert(sizeof...(Parameters) <= 1);
  const auto call = [method](void* object, [[maybe_unused]] const std::string& text) {
    Class& target = *static_cast<Class*>(object);
    if constexpr (sizeof...(Parameters) == 0) {
      static_cast<void>((target.*method)());
    } else {
      // Read the text like a JSON string, so that it can also name a value of an enumeration.
      JsonContext context;
      static_cast<void>(
          (target.*method)(ReadValue<std::remove_cvref_t<Parameters>>(text, context)...));
    }
  };
  description_.methods.push_back({std::move(name), call});
  return *this;
}

// A field's name in data files and saved games: without the underscore of private members.
constexpr std::string_view GetStoredName(std::string_view field) {
  return field.ends_with('_') ? field.substr(0, field.size() - 1) : field;
}

template <typename Mark>
void AttributeSet::Add(Mark mark) {
  entries_.push_back({std::make_shared<const HolderOf<Mark>>(std::move(mark)), &TypeOf<Mark>});
}

}  // namespace engine

// Declares stored members under their own names, inside the class's Describe(type):
//
//   ENGINE_MEMBERS(Door, speed_, handle_);
//
// For a member with another name or with special rules, call type.Member(...).
#define ENGINE_MEMBERS(Class, ...) \
  ENGINE_EXPAND(ENGINE_MEMBERS_FROM(Class, __VA_ARGS__)) static_assert(true)

#define ENGINE_MEMBERS_FROM(Class, field, ...)                              \
  type.Member(std::string(::engine::GetStoredName(#field)), &Class::field); \
  __VA_OPT__(ENGINE_MEMBERS_AGAIN ENGINE_PARENTHESES(Class, __VA_ARGS__))
#define ENGINE_MEMBERS_AGAIN() ENGINE_MEMBERS_FROM
#define ENGINE_PARENTHESES ()

// A macro can't expand itself, so ENGINE_MEMBERS_FROM needs another pass of the preprocessor for
// each member. These macros cause enough passes for 256 members.
#define ENGINE_EXPAND(...) \
  ENGINE_EXPAND_64(ENGINE_EXPAND_64(ENGINE_EXPAND_64(ENGINE_EXPAND_64(__VA_ARGS__))))
#define ENGINE_EXPAND_64(...) \
  ENGINE_EXPAND_16(ENGINE_EXPAND_16(ENGINE_EXPAND_16(ENGINE_EXPAND_16(__VA_ARGS__))))
#define ENGINE_EXPAND_16(...) \
  ENGINE_EXPAND_4(ENGINE_EXPAND_4(ENGINE_EXPAND_4(ENGINE_EXPAND_4(__VA_ARGS__))))
#define ENGINE_EXPAND_4(...) \
  ENGINE_EXPAND_1(ENGINE_EXPAND_1(ENGINE_EXPAND_1(ENGINE_EXPAND_1(__VA_ARGS__))))
#define ENGINE_EXPAND_1(...) __VA_ARGS__

// ValueTraits of the common types.
#include "engine/type/value_traits.h"
