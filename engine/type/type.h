#pragma once

#include <any>
#include <atomic>
#include <concepts>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/base/function_ref.h"
#include "engine/base/ref.h"
#include "engine/type/json_declaration.h"

namespace engine {

class Member;
class MemberBuilder;
class Type;
class ValueType;
struct TypeDescription;
template <typename Class>
class TypeBuilder;

template <typename Class>
const Type& TypeOf();

enum class Inherited { Exclude, Include };

// Attributes of a class or member. Any class can be a mark, and is also found by its base classes.
class Marks {
 public:
  template <typename Mark>
  void Add(Mark mark);
  void Add(const Marks& others);

  template <typename Mark>
  const Mark* Find() const {
    for (const Entry& entry : entries_) {
      if (const Mark* mark = dynamic_cast<const Mark*>(entry.mark.get())) {
        return mark;
      }
    }
    return nullptr;
  }
  template <typename Mark>
  std::vector<const Mark*> FindAll() const {
    std::vector<const Mark*> found;
    for (const Entry& entry : entries_) {
      if (const Mark* mark = dynamic_cast<const Mark*>(entry.mark.get())) {
        found.push_back(mark);
      }
    }
    return found;
  }
  bool Has(const Type& markType) const;

 private:
  struct Holder {
    virtual ~Holder() = default;
  };
  template <typename Mark>
  struct HolderOf final : Holder, Mark {
    explicit HolderOf(Mark mark) : Mark(std::move(mark)) {}
  };
  struct Entry {
    std::shared_ptr<const Holder> mark;
    const Type& (*getType)();
  };

  std::vector<Entry> entries_;
};

// Leads from an object's address to that of one of its base classes.
using BaseCast = void* (*)(void*);

// The access to a member, whatever its C++ type.
class MemberAccess {
 public:
  virtual ~MemberAccess() = default;
  // The address of the value, or nullptr for a property, which has none.
  virtual void* FindField(void* object) const = 0;
  virtual void Inspect(const void* object, FunctionRef<void(const void*)> inspect) const = 0;
  // Hands out the present value to be changed and stores it afterwards.
  virtual void Change(void* object, FunctionRef<void(void*)> change) const = 0;
};

// One stored field or property of a class. Objects are passed by their address as the class from
// whose member list the member was taken.
class Member {
 public:
  const std::string& GetName() const { return declaration_->name; }
  const std::vector<std::string>& GetFormerNames() const { return declaration_->formerNames; }
  const Type& GetDeclaringType() const { return *declaration_->declaringType; }
  const ValueType& GetValueType() const { return *declaration_->valueType; }
  bool IsProperty() const { return declaration_->isProperty; }
  bool IsPrivate() const { return declaration_->isPrivate; }
  // Has no public way to change it. An included field is read back all the same.
  bool IsReadOnly() const { return declaration_->isReadOnly; }
  // Has no way at all to change it.
  bool IsComputed() const { return declaration_->isComputed; }
  // Belongs to the object's authored data, and so to its copies.
  bool IsAuthored() const { return declaration_->isAuthored && !declaration_->isComputed; }
  // Takes part in exchanged data, if the rules want it.
  bool IsExchanged() const { return declaration_->isExchanged; }

  const Marks& GetMarks() const { return declaration_->marks; }
  template <typename Mark>
  const Mark* FindMark() const {
    return declaration_->marks.template Find<Mark>();
  }
  bool HasMark(const Type& markType) const { return declaration_->marks.Has(markType); }

  Json Write(const void* object, JsonContext& context) const;
  void Read(void* object, const Json& json, JsonContext& context) const;
  void Copy(void* target, const void* source, CopyContext& context) const;
  std::string ToText(const void* object) const;

  void Inspect(const void* object, FunctionRef<void(const void* value)> inspect) const;
  void Change(void* object, FunctionRef<void(void* value)> change) const;

 private:
  friend struct TypeDescription;
  friend class MemberBuilder;
  friend class Type;

  struct Declaration {
    std::string name;
    std::vector<std::string> formerNames;
    const Type* declaringType = nullptr;
    const ValueType* valueType = nullptr;
    std::unique_ptr<const MemberAccess> access;
    Marks marks;
    bool isProperty = false;
    bool isPrivate = false;
    bool isReadOnly = false;
    bool isComputed = false;
    bool isAuthored = true;
    bool isExchanged = true;
  };

  void* Locate(const void* object) const;

  std::shared_ptr<Declaration> declaration_;
  // From the class of the list to the one that declares the member.
  std::vector<BaseCast> casts_;
};

// An object that Type::Create made, until somebody takes it.
class NewObject {
 public:
  NewObject(const Type& type, void* address, void (*destroy)(void*))
      : type_(&type), address_(address, destroy) {}

  const Type& GetType() const { return *type_; }
  void* GetAddress() const { return address_.get(); }

  // The object as its own class or a base with a virtual destructor. Anything else raises an
  // invalid-cast error.
  template <typename Class>
  std::unique_ptr<Class> Take();
  std::shared_ptr<void> Share() && { return std::move(address_); }

 private:
  void* Release(const Type& wanted, bool hasVirtualDestructor);

  const Type* type_;
  std::unique_ptr<void, void (*)(void*)> address_;
};

// What the program knows of one of its classes at run time. There is one for each class for which
// TypeOf is called anywhere in the program; the class describes itself when that is first needed.
// All of it may be used on any thread.
class Type {
 public:
  // By full or short name, present or former, in any letter case; nullptr when there is none. A
  // name that fits several classes equally well raises an argument error.
  static const Type* Find(std::string_view name);
  // The same among the classes that derive from the given one: short names rarely collide there.
  static const Type* Find(std::string_view name, const Type& base);
  // All classes, in the order of their full names.
  static std::vector<const Type*> All();

  Type(const Type&) = delete;
  Type& operator=(const Type&) = delete;

  // "Brumbold.Persistence.FileManager"
  const std::string& GetFullName() const;
  // "FileManager"
  const std::string& GetShortName() const;

  // True also for a class that nobody can make: without a public default constructor or a declared
  // one.
  bool IsAbstract() const;
  // An instance of a class template.
  bool IsGeneric() const;
  // Both are instances of one class template.
  bool IsSameTemplate(const Type& other) const;

  // The class itself and everything that it derives from.
  bool IsA(const Type& base) const;
  // The direct bases.
  std::span<const Type* const> GetBases() const;
  // The object's address as a base class; nullptr when the class is none.
  void* CastTo(const Type& base, void* object) const;

  // Members of base classes come first. One that is declared again replaces the inherited one.
  std::span<const Member> GetMembers(Inherited inherited = Inherited::Include) const;
  // By present or former name, inherited ones included.
  const Member* FindMember(std::string_view name) const;

  const Marks& GetMarks(Inherited inherited = Inherited::Include) const;
  template <typename Mark>
  const Mark* FindMark(Inherited inherited = Inherited::Include) const {
    return GetMarks(inherited).template Find<Mark>();
  }
  bool HasMark(const Type& markType) const { return GetMarks().Has(markType); }

  // By the default constructor; an invalid-operation error without one.
  bool HasDefaultConstructor() const;
  NewObject Create() const;
  // By the declared constructor whose parameters have just the arguments' types; an argument error
  // when there is none.
  NewObject CreateWith(std::span<const std::any> arguments) const;
  // For classes that derive from Object: the object heap owns the result. Main thread only.
  Ref<Object> CreateObject() const;
  Ref<Object> CreateObjectWith(std::span<const std::any> arguments) const;

  // Calls a method that the object's run-time class or a base of it declares. False when there is
  // none of that name.
  template <typename Class>
  static bool InvokeMethod(Class& object, std::string_view name, const std::string& text = {});
  bool InvokeMethodAt(void* object, std::string_view name, const std::string& text) const;

  // Copies the authored members, those of the bases included.
  void CopyAuthoredMembers(void* target, const void* source, CopyContext& context) const;

  const std::type_info& GetCppType() const { return cppType_; }

 private:
  friend class TypeRegistry;
  friend struct TypeDescription;
  template <typename Class>
  friend struct TypeSource;

  using Describer = void (*)(TypeDescription& description);

  Type(const std::type_info& cppType, Describer describe, std::uint64_t hookBits);
  ~Type() = delete;

  const TypeDescription& GetDescription() const {
    const TypeDescription* description = description_.load(std::memory_order_acquire);
    return description != nullptr ? *description : Describe();
  }
  const TypeDescription& Describe() const;

  const std::type_info& cppType_;
  Describer describe_;
  mutable std::atomic<const TypeDescription*> description_ = nullptr;
  const Type* next_ = nullptr;

 public:
  // What the class' own FindHooks<Class>() found out about it; 0 without one.
  const std::uint64_t hooks;
};

// An object's address as its run-time class, and that class. An object of an undescribed class
// counts as what it is known as.
struct TypedAddress {
  const Type* type;
  void* address;
};

// The run-time class of a polymorphic object, else the declared one.
template <typename Class>
TypedAddress Locate(const Class& object);

template <typename Class>
const Type& TypeOfObject(const Class& object) {
  return *Locate(object).type;
}

// The parts of a description that do not depend on the C++ class.
void AddBase(TypeDescription& description, const Type& base, BaseCast cast);
bool HasBases(const TypeDescription& description);
void SetLife(TypeDescription& description, void* (*create)(), void (*destroy)(void*));

// What a class tells about itself, in its
//
//   public:
//    static void Describe(engine::TypeBuilder<Player>& type);
//
// Every class below it needs one of its own, which names this one as a base. One that has nothing
// else to tell says so in its header: ENGINE_BASES(Player, engine::Component). Everything but Base
// needs engine/type/type_builder.h.
template <typename Class>
class TypeBuilder {
 public:
  explicit TypeBuilder(TypeDescription& description) : description_(description) {}

  // The full dotted name, where it is not that of the C++ class.
  TypeBuilder& Name(std::string name);
  TypeBuilder& FormerName(std::string name);

  // For each direct base and interface.
  template <typename BaseClass>
  TypeBuilder& Base() {
    static_assert(std::derived_from<Class, BaseClass> && !std::same_as<Class, BaseClass>);
    AddBase(description_, TypeOf<BaseClass>(), [](void* object) -> void* {
      return static_cast<BaseClass*>(static_cast<Class*>(object));
    });
    return *this;
  }
  template <typename... BaseClasses>
  void Bases() {
    (Base<BaseClasses>(), ...);
  }

  // A constructor besides the default one.
  template <typename... Parameters>
  TypeBuilder& Constructor();

  template <typename Attribute>
  TypeBuilder& Mark(Attribute attribute);

  template <typename Value, typename Declaring>
  MemberBuilder Member(std::string name, Value Declaring::*field);

  // The accessors are methods, or functions that take the object first.
  template <typename Getter, typename Setter>
  MemberBuilder Property(std::string name, Getter getter, Setter setter);
  // Without a setter it is only ever written.
  template <typename Getter>
  MemberBuilder Property(std::string name, Getter getter);

  // A method that can be called by its name: without parameters, or with one that is read from a
  // text, such as an enumeration.
  template <typename Result, typename Declaring, typename... Parameters>
  TypeBuilder& Method(std::string name, Result (Declaring::*method)(Parameters...));

 private:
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
    void* (*create)() = nullptr;
    if constexpr (std::default_initializable<Class>) {
      create = []() -> void* { return new Class(); };
    }
    SetLife(description, create, [](void* object) {
      if constexpr (std::destructible<Class>) {
        delete static_cast<Class*>(object);
      }
    });
    TypeBuilder<Class> builder(description);
    if constexpr (DescribesItself<Class>) {
      Class::Describe(builder);
    }
    if constexpr (std::derived_from<Class, Object> && !std::same_as<Class, Object>) {
      if (!HasBases(description)) {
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

}  // namespace engine

// Makes a class findable by name although nothing else in the program calls TypeOf for it. Stands
// in a .cpp file, at namespace scope.
#define ENGINE_REGISTER_TYPE(...)                                                \
  [[maybe_unused]] static const ::engine::Type& ENGINE_REGISTERED(__COUNTER__) = \
      ::engine::TypeOf<__VA_ARGS__>()
#define ENGINE_REGISTERED(number) ENGINE_REGISTERED_AT(number)
#define ENGINE_REGISTERED_AT(number) registeredType##number

// The whole description of a class that has no stored members of its own. Stands in the class'
// public part.
#define ENGINE_BASES(Class, ...)                             \
  static void Describe(::engine::TypeBuilder<Class>& type) { \
    type.template Bases<__VA_ARGS__>();                      \
  }                                                          \
  static_assert(true)
