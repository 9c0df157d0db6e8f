/*
 * Separates the question of which members a class has from the answer. A query holds a class and
 * its search conditions, and GetResult turns them into a result with one list of fields and one of
 * properties. Queries and results are passed as shared pointers to const, so that the cache in
 * AttributeHelper can own both and return the same result to several callers.
 */
#pragma once

#include <functional>
#include <memory>

#include "framework/base/type_extensions.h"

// Queries that find members of a class. Their results can be cached.
namespace Brumbold::Reflection {

// The answer to a query. Callers can take a whole list or have a function called for each member,
// in the order of the list.
class IReflectionTypeResult {
 public:
  using MemberAction = std::function<void(const engine::Member& member)>;

  virtual ~IReflectionTypeResult() = default;

  virtual const engine::Type& GetObjectType() const = 0;
  virtual const TypeExtensions::Members& GetFields() const = 0;
  virtual const TypeExtensions::Members& GetProperties() const = 0;
  virtual void ForeachField(const MemberAction& onField) const = 0;
  virtual void ForeachProperty(const MemberAction& onProperty) const = 0;
};

// Holds the lists that a query found. They are const and don't change after construction.
class ReflectionTypeResult final : public IReflectionTypeResult {
 public:
  ReflectionTypeResult(const engine::Type& objectType, TypeExtensions::Members fields,
                       TypeExtensions::Members properties);

  const engine::Type& GetObjectType() const override { return objectType_; }
  const TypeExtensions::Members& GetFields() const override { return fields_; }
  const TypeExtensions::Members& GetProperties() const override { return properties_; }
  void ForeachField(const MemberAction& onField) const override;
  void ForeachProperty(const MemberAction& onProperty) const override;

 private:
  // Only a reference, so the Type must exist for as long as the result. For a cached result, that
  // is until the process ends.
  const engine::Type& objectType_;
  const TypeExtensions::Members fields_;
  const TypeExtensions::Members properties_;
};

class IReflectionTypeQuery {
 public:
  virtual ~IReflectionTypeQuery() = default;

  virtual const engine::Type& GetObjectType() const = 0;
  // Runs the query each time. To get a cached result, call
  // AttributeHelper::GetReflectionTypeResult.
  virtual std::shared_ptr<const IReflectionTypeResult> GetResult() const = 0;
};

// Stores the class for the queries below, which only have to add GetResult.
class BaseReflectionTypeQuery : public IReflectionTypeQuery {
 public:
  explicit BaseReflectionTypeQuery(const engine::Type& objectType) : objectType_(objectType) {}

  const engine::Type& GetObjectType() const override { return objectType_; }

 private:
  // GetResult reads the class through this reference, so the Type must outlive the query.
  const engine::Type& objectType_;
};

// Finds the members that have an attribute.
class AttributeBindingTypeQuery final : public BaseReflectionTypeQuery {
 public:
  // Returns a shared pointer because AttributeHelper::GetReflectionTypeResult uses that pointer as
  // the key of its cache. Each call creates a different key, even with equal arguments.
  static std::shared_ptr<const AttributeBindingTypeQuery> Create(const engine::Type& objectType,
                                                                 const engine::Type& attributeType,
                                                                 BindingFlags bindingFlags);
  // For an attribute that is known at compile time. Looks up its Type and calls the overload
  // above.
  template <typename Attribute>
  static std::shared_ptr<const AttributeBindingTypeQuery> Create(const engine::Type& objectType,
                                                                 BindingFlags bindingFlags) {
    return Create(objectType, engine::TypeOf<Attribute>(), bindingFlags);
  }

  AttributeBindingTypeQuery(const engine::Type& objectType, const engine::Type& attributeType,
                            BindingFlags bindingFlags);

  std::shared_ptr<const IReflectionTypeResult> GetResult() const override;

 private:
  // Like the class, the attribute's Type is only referenced and must outlive the query.
  const engine::Type& attributeType_;
  const BindingFlags bindingFlags_;
};

// Finds the members that TypeExtensions regards as serialisable. Takes no attribute or flags, so
// the class is its only input.
class SerialisableTypeQuery final : public BaseReflectionTypeQuery {
 public:
  using BaseReflectionTypeQuery::BaseReflectionTypeQuery;

  std::shared_ptr<const IReflectionTypeResult> GetResult() const override;
};

namespace AttributeHelper {

// Returns the query's result. It is computed on first use. The query object and its result are
// cached until the process ends. Main thread only.
const IReflectionTypeResult& GetReflectionTypeResult(
    const std::shared_ptr<const IReflectionTypeQuery>& query);

}  // namespace AttributeHelper

}  // namespace Brumbold::Reflection
