/*
 * Runs queries for the fields and properties of a class and keeps their results. A query passes
 * its class to the search functions in TypeExtensions and stores the two lists in a new result
 * object. AttributeHelper puts a cache in front of this, so that a query object searches only on
 * its first use there.
 */
#include "framework/persistence/values/reflection_queries.h"

#include <unordered_map>

namespace Brumbold::Reflection {

namespace {

void Foreach(const TypeExtensions::Members& members,
             const IReflectionTypeResult::MemberAction& action) {
  for (const engine::Member* const member : members) {
    action(*member);
  }
}

}  // namespace

// Takes over both lists, but keeps only a reference to the class.
ReflectionTypeResult::ReflectionTypeResult(const engine::Type& objectType,
                                           TypeExtensions::Members fields,
                                           TypeExtensions::Members properties)
    : objectType_(objectType), fields_(std::move(fields)), properties_(std::move(properties)) {
}

void ReflectionTypeResult::ForeachField(const MemberAction& onField) const {
  Foreach(fields_, onField);
}

void ReflectionTypeResult::ForeachProperty(const MemberAction& onProperty) const {
  Foreach(properties_, onProperty);
}

std::shared_ptr<const AttributeBindingTypeQuery> AttributeBindingTypeQuery::Create(
    const engine::Type& objectType, const engine::Type& attributeType, BindingFlags bindingFlags) {
  return std::make_shared<AttributeBindingTypeQuery>(objectType, attributeType, bindingFlags);
}

AttributeBindingTypeQuery::AttributeBindingTypeQuery(const engine::Type& objectType,
                                                     const engine::Type& attributeType,
                                                     BindingFlags bindingFlags)
    : BaseReflectionTypeQuery(objectType),
      attributeType_(attributeType),
      bindingFlags_(bindingFlags) {
}

// Searches again on each call, with the same attribute and flags for fields and properties.
std::shared_ptr<const IReflectionTypeResult> AttributeBindingTypeQuery::GetResult() const {
  const engine::Type& type = GetObjectType();
  return std::make_shared<ReflectionTypeResult>(
      type, TypeExtensions::GetFieldsWithAttribute(type, attributeType_, bindingFlags_),
      TypeExtensions::GetPropertiesWithAttribute(type, attributeType_, bindingFlags_));
}

std::shared_ptr<const IReflectionTypeResult> SerialisableTypeQuery::GetResult() const {
  const engine::Type& type = GetObjectType();
  return std::make_shared<ReflectionTypeResult>(type, TypeExtensions::GetSerialisableFields(type),
                                                TypeExtensions::GetSerialisableProperties(type));
}

// The cache compares pointers, not contents. Two queries created with the same arguments are
// computed and stored separately, so callers should keep one query object and pass it each time.
// The query must not be null.
const IReflectionTypeResult& AttributeHelper::GetReflectionTypeResult(
    const std::shared_ptr<const IReflectionTypeQuery>& query) {
  // The described classes never change, so each query has to run only once.
  static std::unordered_map<std::shared_ptr<const IReflectionTypeQuery>,
                            std::shared_ptr<const IReflectionTypeResult>>
      reflectionTypeResultsByQuery;
  // For a new query, operator[] inserts a null result, which the next lines fill in. If GetResult
  // throws, the null stays and the next call tries again.
  std::shared_ptr<const IReflectionTypeResult>& result = reflectionTypeResultsByQuery[query];
  if (result == nullptr) {
    result = query->GetResult();
  }
  // The reference stays valid because no entry is ever removed or replaced once it has a result.
  return *result;
}

}  // namespace Brumbold::Reflection
