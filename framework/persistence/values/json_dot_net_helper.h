#pragma once

#include <string>
#include <string_view>
#include <type_traits>

#include "engine/type/json.h"
#include "engine/type/json_context.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

// A type tag is the name of a value's class in the JSON. Auto writes a tag if the class differs
// from the declared one. On writes a tag for every object and array. Off writes no tags, and
// ignores them when reading.
using JsonTypeHandling = engine::TypeTags;
using PrivateVariables = engine::PrivateMembers;
using engine::JsonLayout;

// Marks the constructor with which a JSON reader should create the object. JsonDotNetHelper ignores
// it, and always uses the default constructor.
struct SerialiseConstructorAttribute {};

}  // namespace Brumbold

// Converts objects to JSON text and back, following the attributes in
// engine/type/serialise_attributes.h. Supports classes with a Describe function, containers,
// pointers and references to data assets. Data assets need the main thread. Everything else works
// on any thread.
namespace Brumbold::JsonDotNetHelper {

// The rules for converting objects to JSON and back. One resolver can be used for several calls. To
// choose which members are stored, derive a class and override its functions.
class CustomContractResolver : public engine::JsonContext {
 public:
  CustomContractResolver(PrivateVariables includePrivateVariables, JsonTypeHandling typeHandling);

  engine::Json WriteReference(const engine::Ref<engine::Object>& reference,
                              const engine::Type& declared) override;
  engine::Ref<engine::Object> ReadReference(const engine::Json& json,
                                            const engine::Type& wanted) override;

 protected:
  engine::MemberRules CreateRules(const engine::Type& type) override;

  // Whether to treat the member as if it were marked with SerialiseIncludeAttribute.
  virtual bool ForceIncludeProperty(const engine::Member& /*member*/) const { return false; }
  // Whether to exclude the member from the JSON. Has no effect on members with a
  // SerialiseIncludeAttribute.
  virtual bool ForceIgnoreProperty(const engine::Member& /*member*/) const { return false; }
};

// Excludes all members that are called `name` or `hideFlags`.
class DataAssetContractResolver final : public CustomContractResolver {
 public:
  using CustomContractResolver::CustomContractResolver;

 protected:
  bool ForceIgnoreProperty(const engine::Member& member) const override;
};

// Returns null if the text contains no value.
engine::Json ParseText(std::string_view json);

template <typename Value>
std::string SerialiseObject(const Value& jsonObject, engine::JsonContext& contractResolver,
                            JsonLayout layout = JsonLayout::Compact) {
  if constexpr (std::is_polymorphic_v<Value> && engine::DescribesItself<Value>) {
    const engine::TypedAddress object = engine::GetExactTypedAddress(jsonObject);
    return engine::FormatJson(
        contractResolver.WriteObject(object.address, *object.type, *object.type), layout);
  } else {
    return engine::FormatJson(engine::WriteValue(jsonObject, contractResolver), layout);
  }
}

template <typename ContractResolver = CustomContractResolver, typename Value>
std::string SerialiseObject(const Value& jsonObject, PrivateVariables includePrivateVariables,
                            JsonTypeHandling typeHandling,
                            JsonLayout layout = JsonLayout::Compact) {
  ContractResolver contractResolver(includePrivateVariables, typeHandling);
  return SerialiseObject(jsonObject, contractResolver, layout);
}

// Throws FormatError if the text is invalid or doesn't match the type. Creates new data assets
// instead of looking for existing ones. A class that is named in the text (type tag) must be the
// expected class or derived from it.
template <typename Object>
Object DeserialiseObject(std::string_view json, engine::JsonContext& contractResolver) {
  return engine::ReadValue<Object>(ParseText(json), contractResolver);
}

template <typename Object, typename ContractResolver = CustomContractResolver>
Object DeserialiseObject(std::string_view json, PrivateVariables includePrivateVariables,
                         JsonTypeHandling typeHandling) {
  ContractResolver contractResolver(includePrivateVariables, typeHandling);
  return DeserialiseObject<Object>(json, contractResolver);
}

}  // namespace Brumbold::JsonDotNetHelper
