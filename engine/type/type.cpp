#include "engine/type/type.h"

#include <cxxabi.h>

#include <algorithm>
#include <mutex>
#include <optional>
#include <typeindex>
#include <unordered_map>

#include "engine/base/errors.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"

namespace engine {

// Holds all types. A new type is first only added to a linked list, usually before main starts. The
// next search then also adds it to the lookup tables, such as `byFullName_`.
class TypeRegistry {
 public:
  // Adds a type. Must not lock the mutex: another thread may hold it and wait until this type has
  // been created, which would be a deadlock.
  static void Add(Type& type) {
    type.next_ = newest_.load(std::memory_order_relaxed);
    while (!newest_.compare_exchange_weak(type.next_, &type, std::memory_order_release,
                                          std::memory_order_relaxed)) {
    }
  }

  static TypeRegistry& Get() {
    static TypeRegistry& registry = *new TypeRegistry();
    return registry;
  }

  // Locked while the description of a class is built. The mutex is recursive, because building a
  // description also builds those of the base classes.
  std::recursive_mutex& GetMutex() { return mutex_; }

  // If `base` is not null, searches only this class and the classes that derive from it.
  const Type* Find(std::string_view name, const Type* base) {
    const std::scoped_lock lock(mutex_);
    UpdateNames();
    for (const Names* names : {&byFullName_, &byShortName_, &byFormerName_}) {
      if (const Type* const found = FindIn(*names, name, base)) {
        return found;
      }
    }
    return nullptr;
  }

  std::vector<const Type*> GetAll() {
    const std::scoped_lock lock(mutex_);
    UpdateNames();
    return sorted_;
  }

  const Type* Find(const std::type_info& cppType) {
    const std::scoped_lock lock(mutex_);
    UpdateCppTypes();
    const auto found = byCppType_.find(cppType);
    return found != byCppType_.end() ? found->second : nullptr;
  }

 private:
  using Names =
      std::unordered_multimap<std::string, const Type*, IgnoringCaseHash, IgnoringCaseEqual>;

  static const Type* FindIn(const Names& names, std::string_view name, const Type* base);

  // These add the types that are new in the linked list to the lookup tables.
  void UpdateNames();
  void UpdateCppTypes();

  // The start of the linked list. Each type's `next_` is the one that was added before it.
  inline static std::atomic<const Type*> newest_ = nullptr;

  std::recursive_mutex mutex_;
  // The newest type in the tables below. Later types are still missing there.
  const Type* newestNamed_ = nullptr;
  std::vector<const Type*> sorted_;
  Names byFullName_;
  Names byShortName_;
  Names byFormerName_;
  // The newest type in byCppType_.
  const Type* newestIndexed_ = nullptr;
  std::unordered_map<std::type_index, const Type*> byCppType_;
};

const Type* TypeRegistry::FindIn(const Names& names, std::string_view name, const Type* base) {
  const Type* found = nullptr;
  const auto [first, last] = names.equal_range(name);
  for (auto entry = first; entry != last; ++entry) {
    const Type* const type = entry->second;
    const bool isExcluded = base != nullptr && !type->IsA(*base);
    // A class appears twice if two of its former names differ only in letter case.
    if (isExcluded || type == found) {
      continue;
    }
    if (found != nullptr) {
      throw ArgumentError("\"" + std::string(name) + "\" names several classes, among them " +
                          found->GetFullName() + " and " + type->GetFullName() + ".");
    }
    found = type;
  }
  return found;
}

void TypeRegistry::UpdateCppTypes() {
  const Type* const newest = newest_.load(std::memory_order_acquire);
  for (const Type* type = newest; type != newestIndexed_; type = type->next_) {
    byCppType_.emplace(type->GetCppType(), type);
  }
  newestIndexed_ = newest;
}

void TypeRegistry::UpdateNames() {
  // Repeat this, because building a description may register more classes.
  while (newestNamed_ != newest_.load(std::memory_order_acquire)) {
    const Type* const newest = newest_.load(std::memory_order_acquire);
    // Build all descriptions first, so that a faulty one does not leave the tables half updated.
    for (const Type* type = newest; type != newestNamed_; type = type->next_) {
      type->GetDescription();
    }
    for (const Type* type = newest; type != newestNamed_; type = type->next_) {
      byFullName_.emplace(type->GetFullName(), type);
      byShortName_.emplace(type->GetShortName(), type);
      for (const std::string& name : type->GetDescription().formerNames) {
        byFormerName_.emplace(name, type);
      }
      sorted_.push_back(type);
    }
    newestNamed_ = newest;
    std::sort(sorted_.begin(), sorted_.end(), [](const Type* left, const Type* right) {
      const int order = left->GetFullName().compare(right->GetFullName());
      if (order != 0) {
        return order < 0;
      }
      // Two classes can have the same full name, for example if they are defined in two functions.
      return std::string_view(left->GetCppType().name()) < right->GetCppType().name();
    });
  }
}

namespace {

void* ApplyCasts(const std::vector<BaseCast>& casts, const void* object) {
  void* address = const_cast<void*>(object);
  for (const BaseCast cast : casts) {
    address = cast(address);
  }
  return address;
}

// Returns "engine.Table" for engine::Table<Row>, or nullopt if the class is no instance of a
// template.
std::optional<std::string> GetTemplateName(const std::type_info& cppType) {
  const std::string name = GetCppTypeName(cppType);
  const std::size_t argumentsStart = name.find('<');
  if (argumentsStart == std::string::npos) {
    return std::nullopt;
  }
  return name.substr(0, argumentsStart);
}

// Returns the direct public bases of a class according to the C++ run time.
std::vector<const std::type_info*> FindCppBases(const std::type_info& cppType) {
  // A class with a single public base has another kind of type_info than a class with several.
  std::vector<const std::type_info*> bases;
  if (const auto* const single = dynamic_cast<const abi::__si_class_type_info*>(&cppType)) {
    bases.push_back(single->__base_type);
  } else if (const auto* const several =
                 dynamic_cast<const abi::__vmi_class_type_info*>(&cppType)) {
    for (unsigned index = 0; index < several->__base_count; ++index) {
      if (several->__base_info[index].__is_public_p()) {
        bases.push_back(several->__base_info[index].__base_type);
      }
    }
  }
  return bases;
}

}  // namespace

void AttributeSet::Add(const AttributeSet& others) {
  entries_.insert(entries_.end(), others.entries_.begin(), others.entries_.end());
}

bool AttributeSet::Has(const Type& attributeType) const {
  return std::any_of(entries_.begin(), entries_.end(), [&attributeType](const Entry& entry) {
    return entry.getType().IsA(attributeType);
  });
}

void* Member::CastToDeclaringType(const void* object) const {
  return ApplyCasts(casts_, object);
}

void Member::Inspect(const void* object, FunctionRef<void(const void*)> inspect) const {
  declaration_->access->Inspect(CastToDeclaringType(object), inspect);
}

void Member::Change(void* object, FunctionRef<void(void*)> change) const {
  if (IsComputed()) {
    throw InvalidOperationError("The member " + GetName() + " of " +
                                GetDeclaringType().GetFullName() + " cannot be set.");
  }
  declaration_->access->Change(CastToDeclaringType(object), change);
}

Json Member::Write(const void* object, JsonContext& context) const {
  Json json;
  Inspect(object, [&](const void* value) { json = GetValueType().Write(value, context); });
  return json;
}

void Member::Read(void* object, const Json& json, JsonContext& context) const {
  Change(object, [&](void* value) { GetValueType().Read(value, json, context); });
}

void Member::Copy(void* target, const void* source, CopyContext& context) const {
  Inspect(source, [&](const void* from) {
    Change(target, [&](void* to) { GetValueType().Copy(to, from, context); });
  });
}

std::string Member::ToText(const void* object) const {
  std::string text;
  Inspect(object, [&](const void* value) { text = GetValueType().ToText(value); });
  return text;
}

void* NewObject::Release(const Type& wanted, bool hasVirtualDestructor) {
  void* const address = type_->CastTo(wanted, address_.get());
  // The caller will delete the object as a `wanted`. For an object of a derived class, this needs a
  // virtual destructor.
  if (address == nullptr || (type_ != &wanted && !hasVirtualDestructor)) {
    throw InvalidCastError("An object of " + type_->GetFullName() + " cannot be taken as a " +
                           wanted.GetFullName() + ".");
  }
  static_cast<void>(address_.release());
  return address;
}

Member& TypeDescription::AddMember(std::string name, MemberForm form, const ValueType& valueType,
                                   std::unique_ptr<const MemberAccess> access) {
  for (const Member& other : ownMembers) {
    if (other.GetName() == name) {
      throw DuplicateKeyError("The class " + GetCppTypeName(type->GetCppType()) +
                              " describes the member " + name + " twice.");
    }
  }
  auto declaration = std::make_shared<Member::Declaration>();
  declaration->name = std::move(name);
  declaration->declaringType = type;
  declaration->valueType = &valueType;
  declaration->access = std::move(access);
  declaration->isProperty = form != MemberForm::Field;
  declaration->isComputed = form == MemberForm::ComputedProperty;
  declaration->isReadOnly = declaration->isComputed;
  ownMembers.emplace_back().declaration_ = std::move(declaration);
  return ownMembers.back();
}

void AddBase(TypeDescription& description, const Type& base, BaseCast cast) {
  description.bases.push_back({&base, cast});
  description.baseTypes.push_back(&base);
}

bool HasBases(const TypeDescription& description) {
  return !description.bases.empty();
}

void SetCreateAndDestroy(TypeDescription& description, void* (*create)(), void (*destroy)(void*)) {
  description.create = create;
  description.destroy = destroy;
}

void TypeDescription::Complete() {
  isAbstract = create == nullptr && constructors.empty();
  if (fullName.empty()) {
    fullName = GetCppTypeName(type->GetCppType());
  }
  shortName = GetLastNamePart(fullName);
  ThrowIfBaseIsMissing();

  attributeSet = ownAttributes;
  ancestors.push_back({type, {}});
  for (const Base& base : bases) {
    Inherit(base);
  }
  for (Member& own : ownMembers) {
    AddOrReplaceMember(own);
  }
}

void TypeDescription::Inherit(const Base& base) {
  const TypeDescription& described = base.type->GetDescription();
  attributeSet.Add(described.attributeSet);
  // Skip ancestors and members that an earlier base class has already provided. Two base classes
  // can have a common base class, or members with the same name.
  for (const Ancestor& inherited : described.ancestors) {
    if (FindAncestor(*inherited.type) == nullptr) {
      Ancestor& ancestor = ancestors.emplace_back(inherited);
      ancestor.casts.insert(ancestor.casts.begin(), base.cast);
    }
  }
  for (const Member& inherited : described.members) {
    if (FindMember(inherited.GetName()) == members.end()) {
      Member& member = members.emplace_back(inherited);
      member.casts_.insert(member.casts_.begin(), base.cast);
    }
  }
}

void TypeDescription::AddOrReplaceMember(Member& own) {
  const auto replaced = FindMember(own.GetName());
  if (replaced != members.end()) {
    // The new member also inherits the attributes of the one that it replaces.
    own.declaration_->attributeSet.Add(replaced->GetAttributes());
    members.erase(replaced);
  }
  members.push_back(own);
}

std::vector<Member>::iterator TypeDescription::FindMember(std::string_view name) {
  return std::find_if(members.begin(), members.end(),
                      [name](const Member& member) { return member.GetName() == name; });
}

const TypeDescription::Ancestor* TypeDescription::FindAncestor(const Type& wanted) const {
  for (const Ancestor& ancestor : ancestors) {
    if (ancestor.type == &wanted) {
      return &ancestor;
    }
  }
  return nullptr;
}

void TypeDescription::ThrowIfBaseIsMissing() const {
  for (const std::type_info* const cppBase : FindCppBases(type->GetCppType())) {
    const Type* const base = TypeRegistry::Get().Find(*cppBase);
    const bool hasStoredMembers = base != nullptr && !base->GetMembers().empty();
    const bool isNamed = std::find(baseTypes.begin(), baseTypes.end(), base) != baseTypes.end();
    if (hasStoredMembers && !isNamed) {
      throw InvalidOperationError("The description of " + fullName + " must name its base " +
                                  base->GetFullName() + ", which has stored members.");
    }
  }
}

Type::Type(const std::type_info& cppType, Describer describe, std::uint64_t hookBits)
    : cppType_(cppType), describe_(describe), hooks(hookBits) {
  TypeRegistry::Add(*this);
}

const TypeDescription& Type::Describe() const {
  const std::scoped_lock lock(TypeRegistry::Get().GetMutex());
  // Another thread may have built the description while this one waited for the lock.
  const TypeDescription* const present = description_.load(std::memory_order_acquire);
  if (present != nullptr) {
    return *present;
  }
  auto description = std::make_unique<TypeDescription>(*this);
  describe_(*description);
  description->Complete();
  // Never deleted, like the type itself.
  const TypeDescription& completed = *description.release();
  description_.store(&completed, std::memory_order_release);
  return completed;
}

const Type* Type::Find(std::string_view name) {
  return TypeRegistry::Get().Find(name, nullptr);
}

const Type* Type::Find(std::string_view name, const Type& base) {
  return TypeRegistry::Get().Find(name, &base);
}

std::vector<const Type*> Type::All() {
  return TypeRegistry::Get().GetAll();
}

const std::string& Type::GetFullName() const {
  return GetDescription().fullName;
}

const std::string& Type::GetShortName() const {
  return GetDescription().shortName;
}

bool Type::IsAbstract() const {
  return GetDescription().isAbstract;
}

bool Type::IsGeneric() const {
  return GetTemplateName(cppType_).has_value();
}

bool Type::IsSameTemplate(const Type& other) const {
  const std::optional<std::string> templateName = GetTemplateName(cppType_);
  return templateName && templateName == GetTemplateName(other.cppType_);
}

bool Type::IsA(const Type& base) const {
  return this == &base || GetDescription().FindAncestor(base) != nullptr;
}

std::span<const Type* const> Type::GetBases() const {
  return GetDescription().baseTypes;
}

void* Type::CastTo(const Type& base, void* object) const {
  const TypeDescription::Ancestor* const ancestor = GetDescription().FindAncestor(base);
  return ancestor != nullptr ? ApplyCasts(ancestor->casts, object) : nullptr;
}

std::span<const Member> Type::GetMembers(Inherited inherited) const {
  const TypeDescription& description = GetDescription();
  return inherited == Inherited::Include ? description.members : description.ownMembers;
}

const Member* Type::FindMember(std::string_view name) const {
  const std::span<const Member> members = GetMembers();
  for (const Member& member : members) {
    if (member.GetName() == name) {
      return &member;
    }
  }
  // Only use former names if no member has this name now.
  for (const Member& member : members) {
    const std::vector<std::string>& formerNames = member.GetFormerNames();
    if (std::find(formerNames.begin(), formerNames.end(), name) != formerNames.end()) {
      return &member;
    }
  }
  return nullptr;
}

const AttributeSet& Type::GetAttributes(Inherited inherited) const {
  const TypeDescription& description = GetDescription();
  return inherited == Inherited::Include ? description.attributeSet : description.ownAttributes;
}

bool Type::HasDefaultConstructor() const {
  return GetDescription().create != nullptr;
}

NewObject Type::Create() const {
  const TypeDescription& description = GetDescription();
  if (description.create == nullptr) {
    throw InvalidOperationError("The class " + GetFullName() + " has no default constructor.");
  }
  return NewObject(*this, description.create(), description.destroy);
}

NewObject Type::CreateWith(std::span<const std::any> arguments) const {
  if (arguments.empty()) {
    return Create();
  }
  const TypeDescription& description = GetDescription();
  for (const TypeDescription::Constructor construct : description.constructors) {
    // Returns nullptr if the arguments have other types than the parameters.
    if (void* const object = construct(arguments)) {
      return NewObject(*this, object, description.destroy);
    }
  }
  throw ArgumentError("The class " + GetFullName() + " has no constructor for these arguments.");
}

Ref<Object> Type::CreateObject() const {
  return CreateObjectWith({});
}

Ref<Object> Type::CreateObjectWith(std::span<const std::any> arguments) const {
  if (!IsA(TypeOf<Object>())) {
    throw InvalidOperationError("The class " + GetFullName() + " does not derive from Object.");
  }
  return GetService<ObjectHeap>().Adopt(CreateWith(arguments).Take<Object>());
}

bool Type::InvokeMethodAt(void* object, std::string_view name, const std::string& text) const {
  const TypeDescription& description = GetDescription();
  for (const TypeDescription::Method& method : description.methods) {
    if (method.name == name) {
      method.call(object, text);
      return true;
    }
  }
  for (const TypeDescription::Base& base : description.bases) {
    if (base.type->InvokeMethodAt(base.cast(object), name, text)) {
      return true;
    }
  }
  return false;
}

void Type::CopyAuthoredMembers(void* target, const void* source, CopyContext& context) const {
  const TypeDescription& description = GetDescription();
  for (const TypeDescription::Base& base : description.bases) {
    // The source is not changed. `cast` only computes the address of the base class.
    base.type->CopyAuthoredMembers(base.cast(target), base.cast(const_cast<void*>(source)),
                                   context);
  }
  for (const Member& member : description.ownMembers) {
    if (member.IsAuthored()) {
      member.Copy(target, source, context);
    }
  }
}

TypedAddress FindTypedAddress(const std::type_info& runTimeClass, void* wholeObject,
                              const Type& declared, void* declaredAddress) {
  // This check is only for speed: it avoids the search in most cases.
  if (declared.GetCppType() == runTimeClass) {
    return {&declared, declaredAddress};
  }
  if (const Type* const type = TypeRegistry::Get().Find(runTimeClass)) {
    return {type, wholeObject};
  }
  // The run-time class has no Type, so use the declared class.
  return {&declared, declaredAddress};
}

void SerialiseEnumerationAsStringAttribute::Describe(
    TypeBuilder<SerialiseEnumerationAsStringAttribute>& type) {
  type.Base<SerialiseIncludeAttribute>();
}

}  // namespace engine
