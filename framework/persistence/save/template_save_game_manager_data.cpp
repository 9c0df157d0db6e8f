/*
 * Turns a short list of key patterns into the single preference keys that they stand for, and
 * reads the values stored under those keys. OnAfterLoad builds map_ from the two stored lists,
 * then lets ExpandKey fill expandedMap_, which Keys and Recover use. Include and ReplaceKey change
 * map_ and leave expandedMap_ as it was loaded. OnBeforeStore copies map_ back to the lists, so
 * edits reach expandedMap_ with the next load.
 */
#include "framework/persistence/save/template_save_game_manager_data.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/text/culture.h"
#include "engine/text/numbers.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/save/preferences_helper.h"

namespace Brumbold {

namespace {

constexpr std::size_t maximumKeys = 100'000;

std::optional<TemplateSaveGameManagerData::ValueType> FindValueType(const engine::ValueType& type) {
  using ValueType = TemplateSaveGameManagerData::ValueType;
  switch (type.GetKind()) {
    case engine::ValueKind::Integer:
      return ValueType::Int;
    case engine::ValueKind::Boolean:
      return ValueType::Bool;
    case engine::ValueKind::Text:
      return ValueType::String;
    case engine::ValueKind::Real:
      // Any real type except float counts as Double. The two must stay apart because Recover reads
      // them in different ways.
      return type.GetIndex() == typeid(float) ? ValueType::Float : ValueType::Double;
    case engine::ValueKind::Map:
      return ValueType::Dictionary;
    default:
      return std::nullopt;
  }
}

}  // namespace

void TemplateSaveGameManagerData::Describe(engine::TypeBuilder<TemplateSaveGameManagerData>& type) {
  type.Base<DataAsset>();
  // map_ and expandedMap_ aren't listed because OnAfterLoad derives them from the two lists.
  ENGINE_MEMBERS(TemplateSaveGameManagerData, ignore_, complete_, releasedComplete_, keyList_,
                 valueList_);
}
ENGINE_REGISTER_TYPE(TemplateSaveGameManagerData);

std::optional<TemplateSaveGameManagerData::BracketedKey>
TemplateSaveGameManagerData::SplitAtBrackets(std::string_view key, char open, char close) {
  const std::size_t start = key.find(open);
  if (start == std::string_view::npos) {
    return std::nullopt;
  }
  // The search starts at the opening bracket, so a closing one before it is ignored.
  const std::size_t end = key.find(close, start);
  if (end == std::string_view::npos) {
    return std::nullopt;
  }
  // The parts are views into the text of `key`, which must outlive the result.
  return BracketedKey{key.substr(0, start), SubstringRange(key, start + 1, end),
                      key.substr(end + 1)};
}

std::optional<TemplateSaveGameManagerData::NumericRange> TemplateSaveGameManagerData::FindRange(
    std::string_view key) {
  const std::optional<BracketedKey> splitKey = SplitAtBrackets(key, '[', ']');
  if (!splitKey) {
    return std::nullopt;
  }
  // The first hyphen separates the bounds, so the number format can't contain one.
  const std::size_t hyphen = splitKey->inside.find('-');
  if (hyphen == std::string_view::npos) {
    return std::nullopt;
  }
  std::string_view lowerText = splitKey->inside.substr(0, hyphen);
  const std::string_view upperText = splitKey->inside.substr(hyphen + 1);

  // The range can begin with a number format: "00"1-12.
  std::string_view format;
  // For "00"1-12, the text before the hyphen is "00"1. The closing quote is at index 3, so the
  // format becomes 00 and the lower bound 1.
  if (lowerText.starts_with('"')) {
    const std::size_t closingQuote = lowerText.find('"', 1);
    if (closingQuote == std::string_view::npos) {
      return std::nullopt;
    }
    format = SubstringRange(lowerText, 1, closingQuote);
    lowerText.remove_prefix(closingQuote + 1);
  }

  const auto lower = engine::TryParseInteger<std::int32_t>(lowerText);
  const auto upper = engine::TryParseInteger<std::int32_t>(upperText);
  // Equal bounds are allowed: [3-3] stands for one key. Reversed bounds such as [3-1] make the
  // range malformed.
  if (!lower || !upper || *upper < *lower) {
    return std::nullopt;
  }
  return NumericRange{*splitKey, format, *lower, *upper};
}

// The type comes from the list, not from the store. The HasKey check tells a missing value from a
// stored zero or false.
std::optional<StoredValue> TemplateSaveGameManagerData::Recover(const std::string& key) const {
  engine::PreferenceStore& store = engine::GetService<engine::PreferenceStore>();
  const auto entry = expandedMap_.find(key);
  if (entry == expandedMap_.end() || !store.HasKey(key)) {
    return std::nullopt;
  }
  switch (entry->second) {
    case ValueType::Int:
      return store.GetInt(key);
    case ValueType::Bool:
      return PreferencesHelper::GetBoolean(key, false);
    case ValueType::String:
      return store.GetString(key);
    case ValueType::Float:
      return store.GetFloat(key);
    case ValueType::Double:
      return PreferencesHelper::GetDouble(key, 0);
    case ValueType::Dictionary: {
      // Read a StoredValue, which can later be converted to the right type of dictionary.
      const auto dictionary = JsonDotNetHelper::DeserialiseObject<StoredValue>(
          store.GetString(key), PrivateVariables::Exclude, JsonTypeHandling::Auto);
      // Text that can be parsed but holds something else, such as a number, is refused too.
      if (!dictionary.IsDictionary()) {
        throw engine::FormatError(key + " is not a dictionary.");
      }
      return dictionary;
    }
  }
  return std::nullopt;
}

void TemplateSaveGameManagerData::ExpandKey(std::string_view key, ValueType valueType,
                                            ExpandedMap& expandedMap) {
  // A key can contain several ranges and sets. Each step takes one key from this list, and replaces
  // its first range, or its first set if it has no range, by each of the values. Malformed ranges
  // and sets have no values.
  std::vector<std::string> pending = {std::string(key)};
  const auto addPending = [&](const BracketedKey& splitKey, std::string_view value) {
    // The limit counts unfinished patterns as well as finished keys, including those that earlier
    // calls put into the same map. Testing it before each addition stops a pattern such as
    // [1-2000000000] early, before it fills the memory.
    if (pending.size() + expandedMap.size() >= maximumKeys) {
      throw engine::ArgumentError("The key " + std::string(key) + " stands for too many keys.");
    }
    pending.push_back(std::string(splitKey.before).append(value).append(splitKey.after));
  };
  // For example, A_[1-2]_{x,y} first becomes A_1_{x,y} and A_2_{x,y}. These then become A_1_x,
  // A_1_y, A_2_x and A_2_y.
  while (!pending.empty()) {
    // The text must leave the list before new keys are added, because `range` and `set` below hold
    // views into it.
    const std::string next = std::move(pending.back());
    pending.pop_back();
    // Ranges come first even inside a set. A_{[1-2],b} becomes A_{1,b} and A_{2,b}, which both
    // yield A_b, so it is refused as a duplicate.
    if (next.find('[') != std::string::npos) {
      if (const std::optional<NumericRange> range = FindRange(next)) {
        const engine::Culture& culture = engine::Culture::GetInvariant();
        // The 64-bit counter can step past an upper bound of 2147483647 without overflowing, so
        // the loop ends.
        for (std::int64_t number = range->lower; number <= range->upper; ++number) {
          addPending(range->key, culture.FormatNumber(static_cast<double>(number), range->format));
        }
      }
    } else if (next.find('{') != std::string::npos) {
      if (const std::optional<BracketedKey> set = SplitAtBrackets(next, '{', '}')) {
        for (const std::string_view value : engine::Split(set->inside, ',')) {
          addPending(*set, value);
        }
      }
    } else if (!expandedMap.emplace(next, valueType).second) {
      throw engine::DuplicateKeyError("The key " + next + " is listed twice.");
    }
  }
}

// Expands the whole pattern for one comparison, so the cost grows with the number of keys, and the
// errors of ExpandKey can occur here too. The value type has no effect on the result. A key
// without brackets matches only itself.
bool TemplateSaveGameManagerData::MatchKey(std::string_view expandableKey, const std::string& key) {
  ExpandedMap expandedMap;
  ExpandKey(expandableKey, ValueType::Int, expandedMap);
  return expandedMap.contains(key);
}

void TemplateSaveGameManagerData::Include(const std::string& key, const engine::ValueType& type) {
  if (ignore_) {
    return;
  }
  // ExpandKey would take an opening square bracket for the start of a range when the list is
  // loaded again.
  if (key.find_first_of("[]") != std::string::npos) {
    throw engine::ArgumentError("The key: " + key + ": contains invalid characters ([, ])");
  }
  const std::optional<ValueType> valueType = FindValueType(type);
  if (!valueType) {
    throw engine::ArgumentError("Value for key: " + key + ": is not of a supported type (" +
                                type.GetName() + ")");
  }
  // A key that a loaded pattern stands for isn't found here, but in expandedMap_ below. It isn't
  // added, because listing it again would make the next load throw.
  if (const ValueType* const existing = map_.Find(key)) {
    if (*existing != *valueType) {
      // The list can't tell how to read a key with two types.
      complete_ = false;
    }
  } else if (!expandedMap_.contains(key)) {
    // If the list was complete for a released version, new keys don't change that. Otherwise, the
    // missing key shows that the list isn't complete yet.
    if (!releasedComplete_) {
      complete_ = false;
    }
    map_.Add(key, *valueType);
  }
}

void TemplateSaveGameManagerData::ReplaceKey(const std::string& key, const std::string& newKey) {
  const ValueType* const existing = map_.Find(key);
  if (existing == nullptr || map_.Find(newKey) != nullptr) {
    return;
  }
  // Copied because `existing` points into map_, and the entry is removed below.
  const ValueType valueType = *existing;
  ExpandedMap matchingKeys;
  if (GetForm(newKey) == Form::Expandable) {
    // Expanding before map_ is changed leaves the list intact if the pattern stands for too many
    // keys.
    ExpandKey(newKey, valueType, matchingKeys);
  }
  map_.Remove(key);
  // The new pattern includes these keys, and no key may be listed twice.
  for (const auto& [matchingKey, matchingType] : matchingKeys) {
    map_.Remove(matchingKey);
  }
  map_.Add(newKey, valueType);
}

TemplateSaveGameManagerData::Form TemplateSaveGameManagerData::GetForm(std::string_view key) {
  // Patterns are tested first because ranges contain digits as well. A malformed range such as
  // A_[3-1] isn't expandable and counts as Numeric.
  if (IsRangeKey(key) || IsSetKey(key)) {
    return Form::Expandable;
  }
  return key.find_first_of("0123456789") != std::string_view::npos ? Form::Numeric : Form::Other;
}

std::vector<std::string> TemplateSaveGameManagerData::GetPatterns(Form form) const {
  std::vector<std::string> patterns;
  for (const auto& [pattern, valueType] : map_) {
    if (GetForm(pattern) == form) {
      patterns.push_back(pattern);
    }
  }
  return patterns;
}

// The order of the keys is unspecified, as expandedMap_ is unordered.
std::vector<std::string> TemplateSaveGameManagerData::Keys() const {
  std::vector<std::string> keys;
  for (const auto& [key, valueType] : expandedMap_) {
    keys.push_back(key);
  }
  return keys;
}

void TemplateSaveGameManagerData::OnBeforeStore() {
  // The lists may still hold the entries from the last load, which would otherwise be stored
  // twice.
  keyList_.clear();
  valueList_.clear();
  for (const auto& [pattern, valueType] : map_) {
    keyList_.push_back(pattern);
    valueList_.push_back(valueType);
  }
}

void TemplateSaveGameManagerData::OnAfterLoad() {
  map_.Clear();
  // Entries with the same index belong together. If the lengths differ, the pairs can't be
  // trusted, and the list stays empty.
  if (keyList_.size() == valueList_.size()) {
    for (std::size_t index = 0; index < keyList_.size(); ++index) {
      map_.Add(keyList_[index], valueList_[index]);
    }
  }
  // Keys left from an earlier load would make ExpandKey report duplicates.
  expandedMap_.clear();
  for (const auto& [pattern, valueType] : map_) {
    // All patterns share one map, so a key is also refused if two patterns yield it, such as
    // World_[1-3] and World_2.
    ExpandKey(pattern, valueType, expandedMap_);
  }
}

}  // namespace Brumbold
