/*
 * Converts stored values between their variant, JSON and text. Reading turns scalars into variant
 * members at once, but keeps an array or object as a JSON copy. FindContainer later passes that
 * copy to ReadContainer together with the wanted type, and replaces it with the typed container
 * only on success. Writing therefore has to handle both forms of a container.
 */
#include "framework/persistence/save/stored_value.h"

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/values/json_dot_net_helper.h"

namespace Brumbold {

// Answers without converting an unread container. The JSON is unwrapped first, because a list with
// a type tag is itself an object around its array.
bool StoredValue::IsDictionary() const {
  if (const UnreadContainer* const unread = std::get_if<UnreadContainer>(&value_)) {
    return engine::UnwrapTaggedArray(**unread).is_object();
  }
  const TypedContainer* const typed = std::get_if<TypedContainer>(&value_);
  return typed != nullptr && typed->type->GetKind() == engine::ValueKind::Map;
}

// After a false result, FindContainer keeps the JSON, so a later call with the right type can
// still succeed. Exceptions other than FormatError reach the caller.
bool StoredValue::ReadContainer(const engine::Json& json, const engine::ValueType& type,
                                Reader read) {
  // Containers from older versions of the game have no tag.
  const std::string* const tag = engine::FindTypeTag(json);
  if (tag != nullptr && !engine::IsSameTypeName(*tag, type.GetName())) {
    return false;
  }
  // Include private members, because the code that wrote the JSON may have included them.
  JsonDotNetHelper::CustomContractResolver contractResolver(PrivateVariables::Include,
                                                            JsonTypeHandling::Auto);
  try {
    read(json, contractResolver);
    return true;
  } catch (const engine::FormatError&) {
    // `read` may have filled part of the container by now. FindContainer drops that container.
    return false;
  }
}

}  // namespace Brumbold

namespace engine {

using Brumbold::StoredValue;

Json ValueTraits<StoredValue>::Write(const StoredValue& value, JsonContext& context) {
  return std::visit(
      [&context]<typename Held>(const Held& held) -> Json {
        if constexpr (std::is_same_v<Held, std::monostate>) {
          return nullptr;
        } else if constexpr (std::is_same_v<Held, StoredValue::UnreadContainer>) {
          // This JSON still has any tag it was read with, so don't add another.
          return *held;
        } else if constexpr (std::is_same_v<Held, StoredValue::TypedContainer>) {
          Json json = held.type->Write(held.container.get(), context);
          // ReadContainer compares this tag with the requested type when the value is loaded
          // again.
          return context.typeTags == TypeTags::Auto
                     ? AddTypeTag(std::move(json), held.type->GetName())
                     : std::move(json);
        } else {
          return WriteValue(held, context);
        }
      },
      value.value_);
}

void ValueTraits<StoredValue>::Read(StoredValue& value, const Json& json,
                                    JsonContext& /*context*/) {
  switch (json.type()) {
    case Json::value_t::null:
      // Write turns an empty value into null, so it survives a round trip.
      value = {};
      return;
    case Json::value_t::boolean:
      value = json.get<bool>();
      return;
    case Json::value_t::string:
      value = json.get_ref<const std::string&>();
      return;
    case Json::value_t::number_float:
      value = json.get<double>();
      return;
    case Json::value_t::number_integer:
      value = json.get<std::int64_t>();
      return;
    case Json::value_t::number_unsigned:
      // The JSON parser uses this type for all integers that aren't negative.
      if (json.get<std::uint64_t>() > std::uint64_t{INT64_MAX}) {
        value = json.get<std::uint64_t>();
      } else {
        // For example, 7 is stored with the same type as -7, while 9223372036854775808, one above
        // INT64_MAX, stays a uint64_t.
        value = json.get<std::int64_t>();
      }
      return;
    default:
      // Keep the array or object as JSON until FindContainer is called.
      value.value_ = std::make_shared<const Json>(json);
      return;
  }
}

// The text of a container may change once FindContainer has converted it, because its type then
// formats it instead of FormatJson.
std::string ValueTraits<StoredValue>::ToText(const StoredValue& value) {
  return std::visit(
      []<typename Held>(const Held& held) -> std::string {
        if constexpr (std::is_same_v<Held, std::monostate>) {
          return {};
        } else if constexpr (std::is_same_v<Held, StoredValue::UnreadContainer>) {
          return FormatJson(*held);
        } else if constexpr (std::is_same_v<Held, StoredValue::TypedContainer>) {
          return held.type->ToText(held.container.get());
        } else {
          return ValueToText(held);
        }
      },
      value.value_);
}

}  // namespace engine
