#include "framework/persistence/save/preferences_helper.h"

#include <cmath>

#include "engine/text/numbers.h"

namespace Brumbold::PreferencesHelper {

namespace {

engine::PreferenceStore& GetStore() {
  return engine::GetService<engine::PreferenceStore>();
}

}  // namespace

void SetBoolean(std::string_view key, bool value) {
  GetStore().SetInt(key, value ? 1 : 0);
}

bool GetBoolean(std::string_view key, bool defaultValue) {
  return GetStore().HasKey(key) ? GetStore().GetInt(key) != 0 : defaultValue;
}

void SetDouble(std::string_view key, double value) {
  GetStore().SetString(key, engine::FormatRoundTrip(value));
}

double GetDouble(std::string_view key, double defaultValue) {
  // If the key is missing, parse the default value, so that infinity and NaN become 0 here, too.
  const std::string text = GetStore().GetString(key, engine::FormatRoundTrip(defaultValue));
  const std::optional<double> value = engine::TryParseReal(text, engine::NumberStyle::Permissive);
  if (!value) {
    return defaultValue;
  }
  return std::isfinite(*value) ? *value : 0;
}

void SetLong(std::string_view key, std::int64_t value) {
  GetStore().SetString(key, std::to_string(value));
}

std::int64_t GetLong(std::string_view key, std::int64_t defaultValue) {
  return engine::TryParseInteger<std::int64_t>(GetStore().GetString(key)).value_or(defaultValue);
}

std::int32_t GetIntLegacy(std::string_view key, std::string_view legacyKey,
                          std::int32_t defaultValue) {
  return GetStore().GetInt(GetStore().HasKey(key) ? key : legacyKey, defaultValue);
}

std::string GetStringLegacy(std::string_view key, std::string_view legacyKey,
                            std::string_view defaultValue) {
  return GetStore().GetString(GetStore().HasKey(key) ? key : legacyKey, defaultValue);
}

}  // namespace Brumbold::PreferencesHelper
