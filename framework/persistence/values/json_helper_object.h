/*
 * Lets code convert values to and from JSON through an abstract class, although C++ has no virtual
 * templates. The public templates wrap the typed work in a lambda and pass it to a virtual
 * function that doesn't know the type. The implementation creates the rules object, parses the
 * text when reading, and calls the lambda with them.
 */
#pragma once

#include "engine/base/function_ref.h"
#include "framework/persistence/values/json_dot_net_helper.h"

namespace Brumbold {

// The JSON functions as an object, for code that gets them by dependency injection.
class IJsonHelperObject {
 public:
  virtual ~IJsonHelperObject() = default;

  template <typename Value>
  std::string SerialiseObject(const Value& jsonObject, PrivateVariables includePrivateVariables,
                              JsonTypeHandling typeHandling,
                              JsonLayout layout = JsonLayout::Compact) const {
    // The lambda refers to the parameters of this call, so an implementation of Serialise must run
    // it before returning and must not keep it.
    return Serialise(
        [&](engine::JsonContext& contractResolver) {
          return JsonDotNetHelper::SerialiseObject(jsonObject, contractResolver, layout);
        },
        includePrivateVariables, typeHandling);
  }

  template <typename Object>
  Object DeserialiseObject(std::string_view json, PrivateVariables includePrivateVariables,
                           JsonTypeHandling typeHandling) const {
    // The virtual function can't return a type it doesn't know, so the lambda fills this object in
    // place. Object therefore needs a default constructor. If reading throws, the partly filled
    // object is discarded.
    Object object{};
    Deserialise(
        json,
        [&object](const engine::Json& parsed, engine::JsonContext& contractResolver) {
          engine::ReadValue(object, parsed, contractResolver);
        },
        includePrivateVariables, typeHandling);
    return object;
  }

 protected:
  using Writer = engine::FunctionRef<std::string(engine::JsonContext&)>;
  using Reader = engine::FunctionRef<void(const engine::Json&, engine::JsonContext&)>;

  virtual std::string Serialise(Writer write, PrivateVariables includePrivateVariables,
                                JsonTypeHandling typeHandling) const = 0;
  // An implementation that returns without calling `read` makes DeserialiseObject return a
  // value-initialised object.
  virtual void Deserialise(std::string_view json, Reader read,
                           PrivateVariables includePrivateVariables,
                           JsonTypeHandling typeHandling) const = 0;
};

namespace JsonDotNetHelper {

class JsonDotNetHelperObject final : public IJsonHelperObject {
 protected:
  std::string Serialise(Writer write, PrivateVariables includePrivateVariables,
                        JsonTypeHandling typeHandling) const override {
    CustomContractResolver contractResolver(includePrivateVariables, typeHandling);
    return write(contractResolver);
  }
  void Deserialise(std::string_view json, Reader read, PrivateVariables includePrivateVariables,
                   JsonTypeHandling typeHandling) const override {
    CustomContractResolver contractResolver(includePrivateVariables, typeHandling);
    // If the text contains no value, `read` receives the null that ParseText returns.
    read(ParseText(json), contractResolver);
  }
};

}  // namespace JsonDotNetHelper

}  // namespace Brumbold
