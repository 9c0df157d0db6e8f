#include "engine/platform/preference_store.h"

#include <bit>
#include <cmath>
#include <exception>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"
#include "engine/type/json_library.h"

namespace engine {

namespace {

using StoredJson = nlohmann::json;
using Value = PreferenceStore::Value;

// What JSON has no form for is kept as an object with one of these members.
constexpr const char* floatBitsName = "floatBits";
constexpr const char* base64Name = "base64";

StoredJson ToJson(const Value& value) {
  if (const float* real = std::get_if<float>(&value)) {
    if (!std::isfinite(*real)) {
      return {{floatBitsName, std::bit_cast<std::uint32_t>(*real)}};
    }
    return *real;
  }
  if (const std::string* text = std::get_if<std::string>(&value)) {
    if (!IsValidUtf8(*text)) {
      return {{base64Name, EncodeBase64(AsBytes(*text))}};
    }
    return *text;
  }
  return std::get<std::int32_t>(value);
}

Value FromJson(const StoredJson& json) {
  if (json.is_string()) {
    return json.get<std::string>();
  }
  if (json.is_number_float()) {
    return json.get<float>();
  }
  if (json.is_object() && json.contains(floatBitsName)) {
    return std::bit_cast<float>(json.at(floatBitsName).get<std::uint32_t>());
  }
  if (json.is_object()) {
    return std::string(AsText(DecodeBase64(json.at(base64Name).get<std::string>())));
  }
  const auto whole = json.get<std::int32_t>();
  if (json != whole) {
    throw FormatError("A whole number is out of range.");
  }
  return whole;
}

// Not-a-number equals itself here, and the two zeros differ.
bool AreIdentical(const Value& left, const Value& right) {
  const float* leftReal = std::get_if<float>(&left);
  const float* rightReal = std::get_if<float>(&right);
  if (leftReal != nullptr && rightReal != nullptr) {
    return std::bit_cast<std::uint32_t>(*leftReal) == std::bit_cast<std::uint32_t>(*rightReal);
  }
  return left == right;
}

template <typename Kind>
const Kind* Find(const PreferenceStore::Entries& entries, std::string_view key) {
  const auto entry = entries.find(key);
  return entry != entries.end() ? std::get_if<Kind>(&entry->second) : nullptr;
}

}  // namespace

std::int32_t PreferenceStore::GetInt(std::string_view key, std::int32_t defaultValue) {
  const std::int32_t* value = Find<std::int32_t>(GetEntries(), key);
  return value != nullptr ? *value : defaultValue;
}

float PreferenceStore::GetFloat(std::string_view key, float defaultValue) {
  const float* value = Find<float>(GetEntries(), key);
  return value != nullptr ? *value : defaultValue;
}

std::string PreferenceStore::GetString(std::string_view key, std::string_view defaultValue) {
  const std::string* value = Find<std::string>(GetEntries(), key);
  return value != nullptr ? *value : std::string(defaultValue);
}

void PreferenceStore::SetInt(std::string_view key, std::int32_t value) {
  Set(key, value);
}

void PreferenceStore::SetFloat(std::string_view key, float value) {
  Set(key, value);
}

void PreferenceStore::SetString(std::string_view key, std::string value) {
  Set(key, std::move(value));
}

bool PreferenceStore::HasKey(std::string_view key) {
  return GetEntries().contains(key);
}

void PreferenceStore::DeleteKey(std::string_view key) {
  Load();
  const auto entry = entries_.find(key);
  if (entry != entries_.end()) {
    entries_.erase(entry);
    changed_ = true;
  }
}

void PreferenceStore::DeleteAll() {
  Load();
  changed_ = changed_ || !entries_.empty();
  entries_.clear();
}

void PreferenceStore::Flush() {
  if (!changed_) {
    return;
  }
  if (blocked_) {
    MoveUnreadableFileAside();
  }
  StoredJson json = StoredJson::object();
  for (const auto& [key, value] : entries_) {
    json[key] = ToJson(value);
  }
  WriteFileAtomically(path_, json.dump(2) + "\n");
  changed_ = false;
}

const PreferenceStore::Entries& PreferenceStore::GetEntries() {
  Load();
  return entries_;
}

void PreferenceStore::Load() {
  if (loaded_) {
    return;
  }
  path_ = GetService<ApplicationFacts>().persistentDataFolder / "preferences.json";
  loaded_ = true;
  try {
    const StoredJson json = StoredJson::parse(ReadFileText(path_));
    Entries entries;
    for (const auto& [key, value] : json.get_ref<const StoredJson::object_t&>()) {
      entries.emplace(key, FromJson(value));
    }
    entries_ = std::move(entries);
  } catch (const FileNotFoundError&) {
    // The first run.
  } catch (const std::exception& error) {
    blocked_ = true;
    std::string report = path_.string() + ": The preferences cannot be read: " + error.what();
    try {
      report += " They were kept as " + MoveUnreadableFileAside().string();
    } catch (const FileError& moveError) {
      report += " They cannot be moved aside: " + std::string(moveError.what());
    }
    GetService<Logger>().LogException(std::make_exception_ptr(FileError(report)));
  }
}

std::filesystem::path PreferenceStore::MoveUnreadableFileAside() {
  int number = 1;
  std::filesystem::path target;
  do {
    target = path_;
    target += ".unreadable" + std::to_string(number++);
  } while (FileExists(target));
  MoveFile(path_, target);
  blocked_ = false;
  return target;
}

void PreferenceStore::Set(std::string_view key, Value value) {
  if (!IsValidUtf8(key)) {
    throw ArgumentError("A preference's key must be valid UTF-8.");
  }
  Load();
  const auto entry = entries_.find(key);
  if (entry == entries_.end()) {
    entries_.emplace(key, std::move(value));
  } else if (AreIdentical(entry->second, value)) {
    return;
  } else {
    entry->second = std::move(value);
  }
  changed_ = true;
}

}  // namespace engine
