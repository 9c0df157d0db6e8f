#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <utility>

#include "engine/type/enumeration.h"
#include "framework/kernel/manager.h"
#include "framework/persistence/values/version_number.h"

namespace Brumbold {

class StoredValue;

// Stores persistent values, each under its own key. Uses the preference store, unless a derived
// class overrides that. Main thread only.
//
// The Get functions return the default value if the key is missing or its value has another type.
// They may throw if the value is damaged, unlike the functions in saved_values.h.
class SaveGameManager : public Manager {
 public:
  ENGINE_BASES(SaveGameManager, Manager);

  template <typename Key, typename Value>
  using Dictionary = std::shared_ptr<std::unordered_map<Key, Value>>;
  template <typename Key>
  using HashSet = std::shared_ptr<std::unordered_set<Key>>;

  virtual bool HasKey(std::string_view key);
  virtual void DeleteAll();
  virtual void DeleteKey(std::string_view key);
  // Writes everything to the disk. Errors are reported, not thrown. After an error, the next
  // successful call also writes the values that are still missing on the disk.
  virtual void Save();
  // Writes everything to the disk in the background, without delaying the frame. Use this during
  // the game for values that must not get lost.
  virtual void SaveInBackground();

  virtual void SetBoolean(std::string_view key, bool value);
  virtual bool GetBoolean(std::string_view key, bool defaultValue);
  virtual void SetString(std::string_view key, std::string value);
  virtual std::string GetString(std::string_view key, std::string_view defaultValue);
  virtual void SetInt(std::string_view key, std::int32_t value);
  virtual std::int32_t GetInt(std::string_view key, std::int32_t defaultValue);
  virtual void SetFloat(std::string_view key, float value);
  virtual float GetFloat(std::string_view key, float defaultValue);
  virtual void SetDouble(std::string_view key, double value);
  virtual double GetDouble(std::string_view key, double defaultValue);
  virtual void SetLong(std::string_view key, std::int64_t value);
  virtual std::int64_t GetLong(std::string_view key, std::int64_t defaultValue);

  // To call the functions for dictionaries and hash sets, include
  // framework/persistence/save/saved_containers.h, which is slow to compile.
  //
  // The Get functions may return a copy. After changing it, call the Set function again. If the key
  // is missing and there is no default value, they return a new, empty container.
  template <typename Key, typename Value>
  void SetDictionary(std::string_view key, const Dictionary<Key, Value>& value) {
    SetContainer(key, value);
  }
  template <typename Key, typename Value>
  Dictionary<Key, Value> GetDictionary(std::string_view key,
                                       Dictionary<Key, Value> defaultValue = nullptr) {
    return GetContainer(key, std::move(defaultValue));
  }
  template <typename Key>
  void SetHashSet(std::string_view key, const HashSet<Key>& value) {
    SetContainer(key, value);
  }
  template <typename Key>
  HashSet<Key> GetHashSet(std::string_view key, HashSet<Key> defaultValue = nullptr) {
    return GetContainer(key, std::move(defaultValue));
  }
  template <typename Key, typename Value>
  Dictionary<Key, Value> GetOrSetDictionary(std::string_view key,
                                            const Dictionary<Key, Value>& value) {
    return GetOrSet(key, value, &SaveGameManager::GetDictionary<Key, Value>,
                    &SaveGameManager::SetDictionary<Key, Value>);
  }
  template <typename Key>
  HashSet<Key> GetOrSetHashSet(std::string_view key, const HashSet<Key>& value) {
    return GetOrSet(key, value, &SaveGameManager::GetHashSet<Key>,
                    &SaveGameManager::SetHashSet<Key>);
  }

  // Setting std::nullopt deletes the key.
  void SetNullableBoolean(std::string_view key, std::optional<bool> value);
  std::optional<bool> GetNullableBoolean(std::string_view key);
  void SetNullableInt(std::string_view key, std::optional<std::int32_t> value);
  std::optional<std::int32_t> GetNullableInt(std::string_view key);
  void SetNullableFloat(std::string_view key, std::optional<float> value);
  std::optional<float> GetNullableFloat(std::string_view key);
  void SetNullableDouble(std::string_view key, std::optional<double> value);
  std::optional<double> GetNullableDouble(std::string_view key);
  void SetNullableLong(std::string_view key, std::optional<std::int64_t> value);
  std::optional<std::int64_t> GetNullableLong(std::string_view key);

  // Return the value of the key. If the key is missing, store `value` and return it.
  bool GetOrSetBoolen(std::string_view key, bool value);
  std::string GetOrSetString(std::string_view key, std::string value);
  std::int32_t GetOrSetInt(std::string_view key, std::int32_t value);
  float GetOrSetFloat(std::string_view key, float value);
  double GetOrSetDouble(std::string_view key, double value);
  std::int64_t GetOrSetLong(std::string_view key, std::int64_t value);

  // Enumerations are stored by the names of their enumerators.
  template <typename Enumeration>
  void SetEnumeration(std::string_view key, Enumeration value) {
    SetString(key, engine::GetEnumerationName(value));
  }
  template <typename Enumeration>
  Enumeration GetEnumeration(std::string_view key, Enumeration defaultValue) {
    return engine::ParseEnumeration<Enumeration>(GetString(key, {})).value_or(defaultValue);
  }
  template <typename Enumeration>
  void SetNullableEnumeration(std::string_view key, std::optional<Enumeration> value) {
    SetNullable(key, value, &SaveGameManager::SetEnumeration<Enumeration>);
  }
  template <typename Enumeration>
  std::optional<Enumeration> GetNullableEnumeration(std::string_view key) {
    return GetNullable(key, &SaveGameManager::GetEnumeration<Enumeration>);
  }
  template <typename Enumeration>
  Enumeration GetOrSetEnumeration(std::string_view key, Enumeration value) {
    return GetOrSet(key, value, &SaveGameManager::GetEnumeration<Enumeration>,
                    &SaveGameManager::SetEnumeration<Enumeration>);
  }

  void SetVersionNumber(std::string_view key, const VersionNumber& value);
  VersionNumber GetVersionNumber(std::string_view key, const VersionNumber& defaultValue = {});

  // Return the value of `key`, or the value of `legacyKey` if `key` is missing. Neither key is
  // changed.
  std::int32_t GetIntLegacy(std::string_view key, std::string_view legacyKey,
                            std::int32_t defaultValue);
  std::string GetStringLegacy(std::string_view key, std::string_view legacyKey,
                              std::string_view defaultValue);

  // Increases whenever a value is set or deleted. Setting a dictionary or hash set only counts if a
  // derived class stores it itself, in TryStoreValue.
  std::uint64_t GetChangeCount() const { return changeCount_; }

  // From now on, ignores all values that are set. Keys can still be deleted.
  void DisableSaving() { savingEnabled_ = false; }

 protected:
  // Call this before setting a value. Counts the change, or returns false if saving is disabled.
  bool BeginChange() {
    if (!savingEnabled_) {
      return false;
    }
    ++changeCount_;
    return true;
  }

  // Override TryStoreValue and FindStoredValue to store containers (dictionaries and hash sets)
  // somewhere other than in the preference store. TryStoreValue returns whether it has stored the
  // value. FindStoredValue returns nullptr if the key is missing.
  virtual bool TryStoreValue(std::string_view key, StoredValue value);
  virtual StoredValue* FindStoredValue(std::string_view key, const engine::ValueType& expectedType);

 private:
  template <typename Container>
  void SetContainer(std::string_view key, const std::shared_ptr<Container>& value);
  template <typename Container>
  std::shared_ptr<Container> GetContainer(std::string_view key,
                                          std::shared_ptr<Container> defaultValue);

  template <typename Value, typename Setter>
  void SetNullable(std::string_view key, const std::optional<Value>& value, Setter set);
  template <typename Value>
  std::optional<Value> GetNullable(std::string_view key,
                                   Value (SaveGameManager::*get)(std::string_view, Value));
  template <typename Value, typename Getter, typename Setter>
  Value GetOrSet(std::string_view key, Value value, Getter get, Setter set);

  bool savingEnabled_ = true;
  std::uint64_t changeCount_ = 0;
};

template <typename Value, typename Setter>
void SaveGameManager::SetNullable(std::string_view key, const std::optional<Value>& value,
                                  Setter set) {
  if (!savingEnabled_) {
    return;
  }
  if (value) {
    (this->*set)(key, *value);
  } else {
    DeleteKey(key);
  }
}

template <typename Value>
std::optional<Value> SaveGameManager::GetNullable(std::string_view key,
                                                  Value (SaveGameManager::*get)(std::string_view,
                                                                                Value)) {
  if (!HasKey(key)) {
    return std::nullopt;
  }
  return (this->*get)(key, Value());
}

template <typename Value, typename Getter, typename Setter>
Value SaveGameManager::GetOrSet(std::string_view key, Value value, Getter get, Setter set) {
  if (HasKey(key)) {
    return (this->*get)(key, value);
  }
  (this->*set)(key, value);
  return value;
}

}  // namespace Brumbold
