#pragma once

#include <string>
#include <string_view>
#include <type_traits>

#include "engine/type/json.h"
#include "engine/type/json_context.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

// When type tags are written: never, where the class of a value differs from the declared one, or
// on every object and array. Without tags none is heeded on reading either.
using JsonTypeHandling = engine::TypeTags;
using PrivateVariables = engine::PrivateMembers;
using engine::JsonLayout;

// For constructors that a reader is meant to use; says nothing to this system's own reader.
struct SerialiseConstructorAttribute {};

}  // namespace Brumbold

// Turns objects into JSON text and back by the marks of engine/type/serialise_attributes.h. Any
// value that the engine can store will do: described classes, containers, pointers and references
// to data assets, of which reading makes new ones. A tag leads only to described classes that fit
// the declared one.
//
// Reading raises a format error, which names the place, for text that does not fit. Calls share no
// state and may run on any thread; data assets are for the main thread.
namespace Brumbold::JsonDotNetHelper {

// The rules of one or several calls. Derive from it to choose members.
class CustomContractResolver : public engine::JsonContext {
 public:
  CustomContractResolver(PrivateVariables includePrivateVariables, JsonTypeHandling typeHandling);

  engine::Json WriteReference(const engine::Ref<engine::Object>& reference,
                              const engine::Type& declared) override;
  engine::Ref<engine::Object> ReadReference(const engine::Json& json,
                                            const engine::Type& wanted) override;

 protected:
  engine::MemberRules CreateRules(const engine::Type& type) override;

  // Treats the member as if it were marked to be included.
  virtual bool ForceIncludeProperty(const engine::Member& /*member*/) const { return false; }
  // Leaves out a member that is not included.
  virtual bool ForceIgnoreProperty(const engine::Member& /*member*/) const { return false; }
};

// Leaves out what the engine itself keeps with a data asset.
class DataAssetContractResolver final : public CustomContractResolver {
 public:
  using CustomContractResolver::CustomContractResolver;

 protected:
  bool ForceIgnoreProperty(const engine::Member& member) const override;
};

// Text without any value counts as null.
engine::Json ParseText(std::string_view json);

template <typename Value>
std::string SerialiseObject(const Value& jsonObject, engine::JsonContext& contractResolver,
                            JsonLayout layout = JsonLayout::Compact) {
  if constexpr (std::is_polymorphic_v<Value> && engine::DescribesItself<Value>) {
    const engine::TypedAddress object = engine::LocateExactly(jsonObject);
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
