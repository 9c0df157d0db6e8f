#include "framework/persistence/save/save_game_manager.h"

#include "engine/base/logger.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/save/preferences_helper.h"
#include "framework/persistence/save/stored_value.h"

namespace Brumbold {

using engine::GetService;
using engine::PreferenceStore;

bool SaveGameManager::HasKey(std::string_view key) {
  return GetService<PreferenceStore>().HasKey(key);
}

void SaveGameManager::DeleteAll() {
  ++changeCount_;
  GetService<PreferenceStore>().DeleteAll();
}

void SaveGameManager::DeleteKey(std::string_view key) {
  ++changeCount_;
  GetService<PreferenceStore>().DeleteKey(key);
}

void SaveGameManager::Save() {
  // Report an error instead of throwing it. Otherwise a full disk would interrupt the caller, for
  // example a scene change.
  engine::CatchAndLog(this, [] { GetService<PreferenceStore>().Flush(); });
}

void SaveGameManager::SaveInBackground() {
  engine::CatchAndLog(this, [] { GetService<PreferenceStore>().FlushInBackground(); });
}

void SaveGameManager::SetBoolean(std::string_view key, bool value) {
  if (BeginChange()) {
    PreferencesHelper::SetBoolean(key, value);
  }
}

bool SaveGameManager::GetBoolean(std::string_view key, bool defaultValue) {
  return PreferencesHelper::GetBoolean(key, defaultValue);
}

void SaveGameManager::SetString(std::string_view key, std::string value) {
  if (BeginChange()) {
    GetService<PreferenceStore>().SetString(key, std::move(value));
  }
}

std::string SaveGameManager::GetString(std::string_view key, std::string_view defaultValue) {
  return GetService<PreferenceStore>().GetString(key, defaultValue);
}

void SaveGameManager::SetInt(std::string_view key, std::int32_t value) {
  if (BeginChange()) {
    GetService<PreferenceStore>().SetInt(key, value);
  }
}

std::int32_t SaveGameManager::GetInt(std::string_view key, std::int32_t defaultValue) {
  return GetService<PreferenceStore>().GetInt(key, defaultValue);
}

void SaveGameManager::SetFloat(std::string_view key, float value) {
  if (BeginChange()) {
    GetService<PreferenceStore>().SetFloat(key, value);
  }
}

float SaveGameManager::GetFloat(std::string_view key, float defaultValue) {
  return GetService<PreferenceStore>().GetFloat(key, defaultValue);
}

void SaveGameManager::SetDouble(std::string_view key, double value) {
  if (BeginChange()) {
    PreferencesHelper::SetDouble(key, value);
  }
}

double SaveGameManager::GetDouble(std::string_view key, double defaultValue) {
  return PreferencesHelper::GetDouble(key, defaultValue);
}

void SaveGameManager::SetLong(std::string_view key, std::int64_t value) {
  if (BeginChange()) {
    PreferencesHelper::SetLong(key, value);
  }
}

std::int64_t SaveGameManager::GetLong(std::string_view key, std::int64_t defaultValue) {
  return PreferencesHelper::GetLong(key, defaultValue);
}

void SaveGameManager::SetNullableBoolean(std::string_view key, std::optional<bool> value) {
  SetNullable(key, value, &SaveGameManager::SetBoolean);
}

std::optional<bool> SaveGameManager::GetNullableBoolean(std::string_view key) {
  return GetNullable(key, &SaveGameManager::GetBoolean);
}

void SaveGameManager::SetNullableInt(std::string_view key, std::optional<std::int32_t> value) {
  SetNullable(key, value, &SaveGameManager::SetInt);
}

std::optional<std::int32_t> SaveGameManager::GetNullableInt(std::string_view key) {
  return GetNullable(key, &SaveGameManager::GetInt);
}

void SaveGameManager::SetNullableFloat(std::string_view key, std::optional<float> value) {
  SetNullable(key, value, &SaveGameManager::SetFloat);
}

std::optional<float> SaveGameManager::GetNullableFloat(std::string_view key) {
  return GetNullable(key, &SaveGameManager::GetFloat);
}

void SaveGameManager::SetNullableDouble(std::string_view key, std::optional<double> value) {
  SetNullable(key, value, &SaveGameManager::SetDouble);
}

std::optional<double> SaveGameManager::GetNullableDouble(std::string_view key) {
  return GetNullable(key, &SaveGameManager::GetDouble);
}

void SaveGameManager::SetNullableLong(std::string_view key, std::optional<std::int64_t> value) {
  SetNullable(key, value, &SaveGameManager::SetLong);
}

std::optional<std::int64_t> SaveGameManager::GetNullableLong(std::string_view key) {
  return GetNullable(key, &SaveGameManager::GetLong);
}

bool SaveGameManager::GetOrSetBoolen(std::string_view key, bool value) {
  return GetOrSet(key, value, &SaveGameManager::GetBoolean, &SaveGameManager::SetBoolean);
}

std::string SaveGameManager::GetOrSetString(std::string_view key, std::string value) {
  return GetOrSet(key, std::move(value), &SaveGameManager::GetString, &SaveGameManager::SetString);
}

std::int32_t SaveGameManager::GetOrSetInt(std::string_view key, std::int32_t value) {
  return GetOrSet(key, value, &SaveGameManager::GetInt, &SaveGameManager::SetInt);
}

float SaveGameManager::GetOrSetFloat(std::string_view key, float value) {
  return GetOrSet(key, value, &SaveGameManager::GetFloat, &SaveGameManager::SetFloat);
}

double SaveGameManager::GetOrSetDouble(std::string_view key, double value) {
  return GetOrSet(key, value, &SaveGameManager::GetDouble, &SaveGameManager::SetDouble);
}

std::int64_t SaveGameManager::GetOrSetLong(std::string_view key, std::int64_t value) {
  return GetOrSet(key, value, &SaveGameManager::GetLong, &SaveGameManager::SetLong);
}

void SaveGameManager::SetVersionNumber(std::string_view key, const VersionNumber& value) {
  SetString(key, value.ToString());
}

VersionNumber SaveGameManager::GetVersionNumber(std::string_view key,
                                                const VersionNumber& defaultValue) {
  return VersionNumber::TryParse(GetString(key, {})).value_or(defaultValue);
}

std::int32_t SaveGameManager::GetIntLegacy(std::string_view key, std::string_view legacyKey,
                                           std::int32_t defaultValue) {
  return GetInt(key, GetInt(legacyKey, defaultValue));
}

std::string SaveGameManager::GetStringLegacy(std::string_view key, std::string_view legacyKey,
                                             std::string_view defaultValue) {
  return GetString(key, GetString(legacyKey, defaultValue));
}

bool SaveGameManager::TryStoreValue(std::string_view /*key*/, StoredValue /*value*/) {
  return false;
}

StoredValue* SaveGameManager::FindStoredValue(std::string_view /*key*/,
                                              const engine::ValueType& /*expectedType*/) {
  return nullptr;
}

}  // namespace Brumbold
