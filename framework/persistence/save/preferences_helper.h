#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

#include "engine/base/services.h"
#include "engine/platform/preference_store.h"
#include "engine/type/enumeration.h"
#include "framework/persistence/values/json_dot_net_helper.h"

// Functions for types that the preference store doesn't support directly, such as doubles and
// dictionaries. Main thread only.
//
// The Get functions return the default value if the key is missing or its text is invalid. Only
// GetDictionary and GetHashSet throw FormatError for invalid text.
namespace Brumbold::PreferencesHelper {

void SetBoolean(std::string_view key, bool value);
bool GetBoolean(std::string_view key, bool defaultValue);

void SetDouble(std::string_view key, double value);
// Returns 0 instead of infinity or NaN. If the key is missing, this also applies to the default
// value.
double GetDouble(std::string_view key, double defaultValue);

void SetLong(std::string_view key, std::int64_t value);
std::int64_t GetLong(std::string_view key, std::int64_t defaultValue);

template <typename Enumeration>
void SetEnumeration(std::string_view key, Enumeration value) {
  engine::GetService<engine::PreferenceStore>().SetString(key, engine::GetEnumerationName(value));
}
template <typename Enumeration>
Enumeration GetEnumeration(std::string_view key, Enumeration defaultValue) {
  const std::string text = engine::GetService<engine::PreferenceStore>().GetString(key);
  return engine::ParseEnumeration<Enumeration>(text).value_or(defaultValue);
}

template <typename Container>
void SetContainer(std::string_view key, const Container& value) {
  engine::GetService<engine::PreferenceStore>().SetString(
      key,
      JsonDotNetHelper::SerialiseObject(value, PrivateVariables::Exclude, JsonTypeHandling::Auto));
}
template <typename Container>
Container GetContainer(std::string_view key, Container defaultValue) {
  engine::PreferenceStore& store = engine::GetService<engine::PreferenceStore>();
  if (!store.HasKey(key)) {
    return defaultValue;
  }
  return JsonDotNetHelper::DeserialiseObject<Container>(
      store.GetString(key), PrivateVariables::Exclude, JsonTypeHandling::Auto);
}

template <typename Key, typename Value>
void SetDictionary(std::string_view key, const std::unordered_map<Key, Value>& value) {
  SetContainer(key, value);
}
template <typename Key, typename Value>
std::unordered_map<Key, Value> GetDictionary(std::string_view key,
                                             std::unordered_map<Key, Value> defaultValue = {}) {
  return GetContainer(key, std::move(defaultValue));
}

template <typename Key>
void SetHashSet(std::string_view key, const std::unordered_set<Key>& value) {
  SetContainer(key, value);
}
template <typename Key>
std::unordered_set<Key> GetHashSet(std::string_view key,
                                   std::unordered_set<Key> defaultValue = {}) {
  return GetContainer(key, std::move(defaultValue));
}

// Return the value of `key`, or the value of `legacyKey` if `key` is missing. Neither key is
// changed.
std::int32_t GetIntLegacy(std::string_view key, std::string_view legacyKey,
                          std::int32_t defaultValue);
std::string GetStringLegacy(std::string_view key, std::string_view legacyKey,
                            std::string_view defaultValue);

}  // namespace Brumbold::PreferencesHelper
