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

// A pattern cut at its first pair of brackets.
struct BracketedKey {
  std::string_view before;
  std::string_view inside;
  std::string_view after;
};

std::optional<BracketedKey> Cut(std::string_view key, char open, char close) {
  const std::size_t start = key.find(open);
  const std::size_t end = key.find(close, start);
  if (end == std::string_view::npos) {
    return std::nullopt;
  }
  return BracketedKey{key.substr(0, start), key.substr(start + 1, end - start - 1),
                      key.substr(end + 1)};
}

struct NumericRange {
  std::string_view format;
  std::int64_t lower;
  std::int64_t upper;
};

std::optional<NumericRange> ParseRange(std::string_view text) {
  const std::size_t separator = text.find('-');
  if (separator == std::string_view::npos) {
    return std::nullopt;
  }
  std::string_view lowerText = text.substr(0, separator);
  std::string_view format;
  if (lowerText.starts_with('"')) {
    const std::size_t end = lowerText.find('"', 1);
    if (end == std::string_view::npos) {
      return std::nullopt;
    }
    format = lowerText.substr(1, end - 1);
    lowerText.remove_prefix(end + 1);
  }
  const auto lower = engine::TryParseInteger<std::int32_t>(lowerText);
  const auto upper = engine::TryParseInteger<std::int32_t>(text.substr(separator + 1));
  if (!lower || !upper || *upper < *lower) {
    return std::nullopt;
  }
  return NumericRange{format, *lower, *upper};
}

}  // namespace

void TemplateSaveGameManagerData::Describe(engine::TypeBuilder<TemplateSaveGameManagerData>& type) {
  type.Base<DataAsset>();
  ENGINE_MEMBERS(TemplateSaveGameManagerData, ignore_, complete_, releasedComplete_, keyList_,
                 valueList_);
}
ENGINE_REGISTER_TYPE(TemplateSaveGameManagerData);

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
      // Without a type tag it becomes whatever dictionary its reader asks for.
      const auto dictionary = JsonDotNetHelper::DeserialiseObject<StoredValue>(
          store.GetString(key), PrivateVariables::Exclude, JsonTypeHandling::Auto);
      if (!dictionary.IsDictionary()) {
        throw engine::FormatError(key + " holds no dictionary.");
      }
      return dictionary;
    }
  }
  return std::nullopt;
}

void TemplateSaveGameManagerData::ExpandKey(std::string_view key, ValueType valueType,
                                            ExpandedMap& expandedMap) {
  std::vector<std::string> pending = {std::string(key)};
  const auto add = [&](const BracketedKey& cut, std::string_view piece) {
    if (pending.size() + expandedMap.size() >= maximumKeys) {
      throw engine::ArgumentError("The key " + std::string(key) + " stands for too many keys.");
    }
    pending.push_back(std::string(cut.before).append(piece).append(cut.after));
  };
  while (!pending.empty()) {
    const std::string next = std::move(pending.back());
    pending.pop_back();
    if (next.find('[') != std::string::npos) {
      const std::optional<BracketedKey> cut = Cut(next, '[', ']');
      const std::optional<NumericRange> range = cut ? ParseRange(cut->inside) : std::nullopt;
      if (!range) {
        continue;
      }
      for (std::int64_t number = range->lower; number <= range->upper; ++number) {
        add(*cut, engine::Culture::GetInvariant().FormatNumber(static_cast<double>(number),
                                                               range->format));
      }
    } else if (next.find('{') != std::string::npos) {
      if (const std::optional<BracketedKey> cut = Cut(next, '{', '}')) {
        for (const std::string_view piece : engine::Split(cut->inside, ',')) {
          add(*cut, piece);
        }
      }
    } else if (!expandedMap.emplace(next, valueType).second) {
      throw engine::DuplicateKeyError("The key " + next + " is listed twice.");
    }
  }
}

bool TemplateSaveGameManagerData::MatchKey(std::string_view expandableKey, const std::string& key) {
  ExpandedMap expandedMap;
  ExpandKey(expandableKey, ValueType::Int, expandedMap);
  return expandedMap.contains(key);
}

void TemplateSaveGameManagerData::OnAfterLoad() {
  expandedMap_.clear();
  if (keyList_.size() == valueList_.size()) {
    for (std::size_t index = 0; index < keyList_.size(); ++index) {
      ExpandKey(keyList_[index], valueList_[index], expandedMap_);
    }
  }
}

}  // namespace Brumbold
