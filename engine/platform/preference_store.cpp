#include "engine/platform/preference_store.h"

#include <bit>
#include <cmath>
#include <exception>
#include <limits>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/base/thread_pool.h"
#include "engine/platform/application_facts.h"
#include "engine/platform/files.h"
#include "engine/text/encoding.h"
#include "engine/text/text.h"
#include "engine/type/json.h"
#include "engine/type/value_traits.h"

namespace engine {

namespace {

using Value = PreferenceStore::Value;

// Values that JSON can't express are stored as an object with one of these members.
constexpr const char* floatBitsName = "floatBits";
constexpr const char* base64Name = "base64";

Json ToJson(const Value& value) {
  if (const float* real = std::get_if<float>(&value)) {
    // JSON has no infinities and no NaN.
    if (!std::isfinite(*real)) {
      return {{floatBitsName, std::bit_cast<std::uint32_t>(*real)}};
    }
    return *real;
  }
  if (const std::string* text = std::get_if<std::string>(&value)) {
    // JSON can't contain arbitrary bytes.
    if (!IsValidUtf8(*text)) {
      return {{base64Name, EncodeBase64(AsBytes(*text))}};
    }
    return *text;
  }
  return std::get<std::int32_t>(value);
}

Value FromJson(const Json& json) {
  if (json.is_string()) {
    return json.get<std::string>();
  }
  if (json.is_number_float()) {
    const auto real = json.get<double>();
    if (std::abs(real) > std::numeric_limits<float>::max()) {
      throw FormatError("A number is out of range.");
    }
    return static_cast<float>(real);
  }
  if (json.is_object() && json.contains(floatBitsName)) {
    const std::uint64_t bits =
        ReadUnsigned(json.at(floatBitsName), std::numeric_limits<std::uint32_t>::max());
    return std::bit_cast<float>(static_cast<std::uint32_t>(bits));
  }
  if (json.is_object()) {
    return std::string(AsText(DecodeBase64(json.at(base64Name).get<std::string>())));
  }
  // Everything else must be an integer, or ReadSigned throws a FormatError.
  using Limits = std::numeric_limits<std::int32_t>;
  return static_cast<std::int32_t>(ReadSigned(json, Limits::min(), Limits::max()));
}

// Adds the entries of the file to `entries`. Returns a description of all entries that can't be
// read, or an empty string.
std::string ReadPreferences(const std::string& text, PreferenceStore::Entries& entries) {
  std::string problems;
  try {
    const Json json = ParseJson(text);
    for (const auto& [key, value] : json.get_ref<const Json::object_t&>()) {
      try {
        entries.emplace(key, FromJson(value));
      } catch (const std::exception& error) {
        problems += " \"" + key + "\": " + error.what();
      }
    }
  } catch (const std::exception& error) {
    problems = std::string(" ") + error.what();
  }
  return problems;
}

// Stores the number of a finished write, but only if it is the highest so far, because an older
// write may end after a newer one.
void StoreIfHigher(std::atomic<int>& highest, int number) {
  int former = highest;
  while (former < number && !highest.compare_exchange_weak(former, number)) {
    // Another thread may have changed the value. `former` is now the current one, so compare again.
  }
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
  if (!entries_.empty()) {
    entries_.clear();
    changed_ = true;
  }
}

void PreferenceStore::Writes::Write(const std::filesystem::path& path, int number,
                                    const std::string& text) try {
  // Writes are numbered. Only the latest one may replace the file, because the others are outdated.
  const auto isLatest = [this, number] { return number == latest; };
  if (!isLatest()) {
    return;
  }
  // A newer write may start while this one is running. So WriteFileAtomically calls isLatest again,
  // just before it replaces the file.
  const bool wasReplaced = WriteFileAtomically(path, AsBytes(text), isLatest);
  if (wasReplaced) {
    StoreIfHigher(done, number);
  }
} catch (...) {
  StoreIfHigher(failed, number);
  throw;
}

std::string PreferenceStore::BeginWrite() {
  if (damagedText_) {
    SaveDamagedText();
  }
  Json json = Json::object();
  for (const auto& [key, value] : entries_) {
    AppendJsonMember(json, key, ToJson(value));
  }
  // Give this write its number. From now on, older writes that are still waiting in the background
  // do nothing.
  ++writes_->latest;
  return FormatJson(json, JsonLayout::Indented) + "\n";
}

void PreferenceStore::Flush() {
  if (!IsFlushed()) {
    const std::string text = BeginWrite();
    writes_->Write(path_, writes_->latest, text);
    changed_ = false;
  }
}

void PreferenceStore::FlushInBackground() {
  if (changed_ || HasFailed()) {
    std::string text = BeginWrite();
    const int number = writes_->latest;
    GetService<ThreadPool>().Post([writes = writes_, path = path_, text = std::move(text), number] {
      writes->Write(path, number, text);
    });
    changed_ = false;
  }
}

const PreferenceStore::Entries& PreferenceStore::GetEntries() {
  Load();
  return entries_;
}

void PreferenceStore::Load() {
  if (!failure_.empty()) {
    throw FileError(failure_);
  }
  if (loaded_) {
    return;
  }
  path_ = GetService<ApplicationFacts>().persistentDataFolder / "preferences.json";
  std::string text = "{}";
  try {
    text = ReadFileText(path_);
  } catch (const FileNotFoundError&) {
    // There is no file in the first run.
  } catch (const FileError& error) {
    failure_ = error.what();
    throw;
  }
  loaded_ = true;
  const std::string problems = ReadPreferences(text, entries_);
  if (!problems.empty()) {
    ReportDamage(std::move(text), problems);
  }
}

void PreferenceStore::ReportDamage(std::string text, const std::string& problems) {
  wasDamaged_ = true;
  damagedText_ = std::move(text);
  // Make the next flush write all entries that could be read.
  changed_ = true;
  std::string report = path_.string() + ": Preferences cannot be read:" + problems;
  try {
    report += " The file was kept as " + SaveDamagedText().string();
  } catch (const FileError& copyError) {
    report += " The file cannot be kept: " + std::string(copyError.what());
  }
  GetService<Logger>().LogException(std::make_exception_ptr(FileError(report)));
}

std::filesystem::path PreferenceStore::SaveDamagedText() {
  // Don't replace earlier copies: find the first number that is still free.
  std::filesystem::path target;
  std::error_code ignored;
  int number = 0;
  do {
    ++number;
    target = path_.string() + ".unreadable" + std::to_string(number);
  } while (std::filesystem::exists(target, ignored));
  WriteFileAtomically(target, *damagedText_);
  damagedText_.reset();
  return target;
}

void PreferenceStore::Set(std::string_view key, Value value) {
  if (!IsValidUtf8(key)) {
    throw ArgumentError("A preference's key must be valid UTF-8.");
  }
  Load();
  const auto entry = entries_.find(key);
  if (entry != entries_.end() && entry->second == value) {
    return;
  }
  entries_.insert_or_assign(std::string(key), std::move(value));
  changed_ = true;
}

}  // namespace engine
