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

// The attributes of a class or member. An attribute is an object of any C++ class. To search for
// it, name its class or one of its base classes.
class AttributeSet {
 public:
  template <typename Mark>
  void Add(Mark mark);
  void Add(const AttributeSet& others);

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
  bool Has(const Type& attributeType) const;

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

// Converts a pointer to an object into a pointer to one of its base classes.
using BaseCast = void* (*)(void*);

// Reads and changes a member independently of its C++ type.
class MemberAccess {
 public:
  virtual ~MemberAccess() = default;
  // Returns the address of a field's value, or nullptr for a property.
  virtual void* FindField(void* object) const = 0;
  virtual void Inspect(const void* object, FunctionRef<void(const void*)> inspect) const = 0;
  // Passes the value to `change`, which can modify it, then stores the result.
  virtual void Change(void* object, FunctionRef<void(void*)> change) const = 0;
};

// A stored field or property of a class. To read or change it, call GetTypedAddress(object). The
// result contains the Type from which to get the Member, and the address to pass to the Member's
// methods as `object`.
class Member {
 public:
  const std::string& GetName() const { return declaration_->name; }
  const std::vector<std::string>& GetFormerNames() const { return declaration_->formerNames; }
  const Type& GetDeclaringType() const { return *declaration_->declaringType; }
  const ValueType& GetValueType() const { return *declaration_->valueType; }
  bool IsProperty() const { return declaration_->isProperty; }
  bool IsPrivate() const { return declaration_->isPrivate; }
  // Whether only the class itself can change the member. Reading serialised data doesn't change
  // such a member, unless it has a SerialiseIncludeAttribute.
  bool IsReadOnly() const { return declaration_->isReadOnly; }
  // Whether this is a property without a setter.
  bool IsComputed() const { return declaration_->isComputed; }
  // Whether the game's data files can contain the member. It is then also copied when the object is
  // copied.
  bool IsAuthored() const { return declaration_->isAuthored && !declaration_->isComputed; }
  // Whether serialised data can contain the member. The rules of the JsonContext decide whether it
  // does.
  bool IsSerialised() const { return declaration_->isSerialised; }

  const AttributeSet& GetAttributes() const { return declaration_->attributeSet; }
  template <typename Mark>
  const Mark* FindAttribute() const {
    return declaration_->attributeSet.template Find<Mark>();
  }
  bool HasAttribute(const Type& attributeType) const {
    return declaration_->attributeSet.Has(attributeType);
  }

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
    AttributeSet attributeSet;
    bool isProperty = false;
    bool isPrivate = false;
    bool isReadOnly = false;
    bool isComputed = false;
    bool isAuthored = true;
    bool isSerialised = true;
  };

  void* CastToDeclaringType(const void* object) const;

  std::shared_ptr<Declaration> declaration_;
  // These casts, applied in order, convert the object's address to the base class that declares the
  // member.
  std::vector<BaseCast> casts_;
};

// Owns an object that Type::Create has made, until it is released with Take or Share.
class NewObject {
 public:
  NewObject(const Type& type, void* address, void (*destroy)(void*))
      : type_(&type), address_(address, destroy) {}

  const Type& GetType() const { return *type_; }
  void* GetAddress() const { return address_.get(); }

  // Releases the object. `Class` must be the object's own class, or a base class with a virtual
  // destructor. Otherwise, throws InvalidCastError.
  template <typename Class>
  std::unique_ptr<Class> Take();
  std::shared_ptr<void> Share() && { return std::move(address_); }

 private:
  void* Release(const Type& wanted, bool hasVirtualDestructor);

  const Type* type_;
  std::unique_ptr<void, void (*)(void*)> address_;
};

// Describes a class at run time. There is one Type for each class for which TypeOf is called
// anywhere in the program. Its description is built when it is first needed. Thread-safe.
class Type {
 public:
  // Finds a class by its full or short name, or by a former name, in any letter case. Returns
  // nullptr if there is none. Throws ArgumentError if the name is ambiguous.
  static const Type* Find(std::string_view name);
  // Searches only `base` and the classes that derive from it. Among these, short names are rarely
  // ambiguous.
  static const Type* Find(std::string_view name, const Type& base);
  // Returns all classes, sorted by their full names.
  static std::vector<const Type*> All();

  Type(const Type&) = delete;
  Type& operator=(const Type&) = delete;

  // "Brumbold.Persistence.FileManager"
  const std::string& GetFullName() const;
  // "FileManager"
  const std::string& GetShortName() const;

  // Whether no objects of the class can be created, because it is abstract or has no suitable
  // constructor. It needs a public default constructor, or one that was declared with
  // TypeBuilder::Constructor.
  bool IsAbstract() const;
  // Whether the class is an instance of a class template.
  bool IsGeneric() const;
  // Whether this class and `other` are instances of the same class template.
  bool IsSameTemplate(const Type& other) const;

  // Whether this class is `base` or derives from it.
  bool IsA(const Type& base) const;
  // Returns the direct bases.
  std::span<const Type* const> GetBases() const;
  // Returns `object` cast to a pointer to `base`, or nullptr if IsA(base) is false.
  void* CastTo(const Type& base, void* object) const;

  // Members of base classes come first. A member that is declared again replaces the inherited one.
  std::span<const Member> GetMembers(Inherited inherited = Inherited::Include) const;
  // Searches inherited members too, and also finds members by their former names.
  const Member* FindMember(std::string_view name) const;

  const AttributeSet& GetAttributes(Inherited inherited = Inherited::Include) const;
  template <typename Mark>
  const Mark* FindAttribute(Inherited inherited = Inherited::Include) const {
    return GetAttributes(inherited).template Find<Mark>();
  }
  bool HasAttribute(const Type& attributeType) const { return GetAttributes().Has(attributeType); }

  // Whether Create can be called. If not, Create throws InvalidOperationError.
  bool HasDefaultConstructor() const;
  NewObject Create() const;
  // Calls the constructor whose parameter types match the arguments exactly. The class must have
  // declared it with TypeBuilder::Constructor. Throws ArgumentError if there is none.
  NewObject CreateWith(std::span<const std::any> arguments) const;
  // Only for classes that derive from Object. The object heap owns the result. Main thread only.
  Ref<Object> CreateObject() const;
  Ref<Object> CreateObjectWith(std::span<const std::any> arguments) const;

  // Calls a method that the object's run-time class declares or inherits. Returns false if there is
  // no method of that name.
  template <typename Class>
  static bool InvokeMethod(Class& object, std::string_view name, const std::string& text = {});
  bool InvokeMethodAt(void* object, std::string_view name, const std::string& text) const;

  // Copies all members that the game's data files can contain, including inherited ones.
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
  // The hooks that a component class overrides, as bits of Component::Hooks. The engine doesn't
  // call the others. For other classes: 0.
  const std::uint64_t hooks;
};

// An object's run-time class, and the object's address, cast to a pointer to that class. If the
// run-time class has no Type, the declared class is used instead.
struct TypedAddress {
  const Type* type;
  void* address;
};

// Finds the run-time class of a polymorphic object. For other objects, returns the declared class.
template <typename Class>
TypedAddress GetTypedAddress(const Class& object);

template <typename Class>
const Type& TypeOfObject(const Class& object) {
  return *GetTypedAddress(object).type;
}

// Functions that the templates below call. They aren't templates themselves, so that they are
// compiled only once.
void AddBase(TypeDescription& description, const Type& base, BaseCast cast);
bool HasBases(const TypeDescription& description);
void SetCreateAndDestroy(TypeDescription& description, void* (*create)(), void (*destroy)(void*));

// Collects the description of a class. Each class declares its base classes and stored members in a
// public function:
//
//   static void Describe(engine::TypeBuilder<Player>& type);
//
// A derived class needs a Describe of its own. If it only has to name the base class, write
// ENGINE_BASES(Player, engine::Component) instead. If Describe calls more than Base() or Bases(),
// include engine/type/type_builder.h.
template <typename Class>
class TypeBuilder {
 public:
  explicit TypeBuilder(TypeDescription& description) : description_(description) {}

  // Sets the full name of the class, such as "Brumbold.Persistence.FileManager". Only needed if it
  // differs from the C++ name.
  TypeBuilder& Name(std::string name);
  TypeBuilder& FormerName(std::string name);

  // Call this for each direct base class and interface.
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

  // Declares a constructor other than the default one.
  template <typename... Parameters>
  TypeBuilder& Constructor();

  template <typename Attribute>
  TypeBuilder& Mark(Attribute attribute);

  template <typename Value, typename Declaring>
  MemberBuilder Member(std::string name, Value Declaring::*field);

  // The accessors are methods, or functions that take the object as the first argument.
  template <typename Getter, typename Setter>
  MemberBuilder Property(std::string name, Getter getter, Setter setter);
  // A property without a setter is written to serialised data, but never read from it.
  template <typename Getter>
  MemberBuilder Property(std::string name, Getter getter);

  // Declares a method that can be called by its name. It has no parameters, or one that can be read
  // from text, such as an enumeration.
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

// Whether the class or one of its bases has a Describe function. If several bases have one,
// `&Class::Describe` is ambiguous and doesn't compile, as if there were none. WithOtherDescribe
// tells these cases apart: it adds another Describe, which is ambiguous only if the class already
// has one.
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
    DescribeCreation(description);
    TypeBuilder<Class> builder(description);
    if constexpr (DescribesItself<Class>) {
      Class::Describe(builder);
    }
    // Object is an implicit base class, so that not every engine object has to name it.
    if constexpr (std::derived_from<Class, Object> && !std::same_as<Class, Object>) {
      if (!HasBases(description)) {
        builder.template Base<Object>();
      }
    }
  }

  static void DescribeCreation(TypeDescription& description) {
    void* (*create)() = nullptr;
    if constexpr (std::default_initializable<Class>) {
      create = []() -> void* { return new Class(); };
    }
    const auto destroy = [](void* object) {
      if constexpr (std::destructible<Class>) {
        delete static_cast<Class*>(object);
      }
    };
    SetCreateAndDestroy(description, create, destroy);
  }

  // Component defines FindHooks. Other classes have no hooks.
  static std::uint64_t FindHooks() {
    if constexpr (requires { Class::template FindHooks<Class>(); }) {
      return static_cast<std::uint64_t>(Class::template FindHooks<Class>());
    } else {
      return 0;
    }
  }

  // Never destroyed, because static objects may need it while the program exits.
  static const Type& Get() {
    static const Type& type = *new Type(typeid(Class), Describe, FindHooks());
    return type;
  }
};

// If TypeOf<Class> is used anywhere in the program, this registers the class before main starts,
// even if that code never runs.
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

TypedAddress FindTypedAddress(const std::type_info& runTimeClass, void* wholeObject,
                              const Type& declared, void* declaredAddress);

template <typename Class>
TypedAddress GetTypedAddress(const Class& object) {
  Class* const address = const_cast<Class*>(&object);
  if constexpr (std::is_polymorphic_v<Class>) {
    void* const wholeObject = dynamic_cast<void*>(address);
    return FindTypedAddress(typeid(object), wholeObject, TypeOf<Class>(), address);
  } else {
    return {&TypeOf<Class>(), address};
  }
}

template <typename Class>
bool Type::InvokeMethod(Class& object, std::string_view name, const std::string& text) {
  const TypedAddress target = GetTypedAddress(object);
  return target.type->InvokeMethodAt(target.address, name, text);
}

}  // namespace engine

// Makes a class findable by name even if nothing else in the program calls TypeOf for it. Put it in
// a .cpp file, at namespace scope.
#define ENGINE_REGISTER_TYPE(...)                                                \
  [[maybe_unused]] static const ::engine::Type& ENGINE_REGISTERED(__COUNTER__) = \
      ::engine::TypeOf<__VA_ARGS__>()
#define ENGINE_REGISTERED(number) ENGINE_REGISTERED_AT(number)
#define ENGINE_REGISTERED_AT(number) registeredType##number

// Describes a class that has base classes, but no stored members of its own. Put this macro in the
// class's public section.
#define ENGINE_BASES(Class, ...)                             \
  static void Describe(::engine::TypeBuilder<Class>& type) { \
    type.template Bases<__VA_ARGS__>();                      \
  }                                                          \
  static_assert(true)
