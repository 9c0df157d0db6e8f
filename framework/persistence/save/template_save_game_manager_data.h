#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/data_asset.h"
#include "engine/type/enumeration.h"
#include "framework/persistence/save/stored_value.h"
#include "framework/persistence/values/insertion_ordered_map.h"

namespace Brumbold {

// The keys that older versions of the game used, when each value was stored under its own key in
// the preference store. The list is the resource "SaveGame/Data". One pattern can stand for many
// keys:
//
//   World_[1-3]_Level      World_1_Level, World_2_Level, World_3_Level
//   Area_["00"1-12]        Area_01 to Area_12, always with two digits
//   Mute_{Music,Sfx}       Mute_Music, Mute_Sfx
class TemplateSaveGameManagerData final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<TemplateSaveGameManagerData>& type);

  enum class ValueType { Int = 0, Bool = 1, String = 2, Float = 3, Double = 4, Dictionary = 5 };
  using ExpandedMap = std::unordered_map<std::string, ValueType>;

  // Whether the list of old keys is complete. If it isn't, don't convert old saved games with it,
  // because some of the player's values would be lost.
  bool IsValid() const { return complete_; }
  // Returns all keys in the list. A pattern such as "World_[1-3]_Level" is replaced by the keys
  // that it stands for.
  std::vector<std::string> Keys() const;

  // Returns the value that an older version of the game stored under this key. Returns nothing if
  // there is none, or if Keys() doesn't contain the key. Throws FormatError for an unreadable
  // dictionary.
  std::optional<StoredValue> Recover(const std::string& key) const;

  // Adds every key that the pattern stands for. A malformed pattern adds none. Throws ArgumentError
  // if a key occurs twice, or if there are more than 100,000 keys.
  static void ExpandKey(std::string_view key, ValueType valueType, ExpandedMap& expandedMap);
  static bool MatchKey(std::string_view expandableKey, const std::string& key);

  // Whether the key contains a range, such as [1-3], or a set, such as {Music,Sfx}.
  static bool IsRangeKey(std::string_view key) { return FindRange(key).has_value(); }
  static bool IsSetKey(std::string_view key) { return SplitAtBrackets(key, '{', '}').has_value(); }
  // Returns the characters from `start` up to, but not including, `end`.
  static std::string_view SubstringRange(std::string_view entireString, std::size_t start,
                                         std::size_t end) {
    return entireString.substr(start, end - start);
  }

  // The functions below are for a tool that records keys during development. Keys() only includes
  // their changes after this asset has been stored and loaded again.

  // Records the key and the type of its value. Throws ArgumentError if the key contains square
  // brackets, or if the type isn't supported. If the key was already recorded with another type,
  // IsValid returns false from then on.
  template <typename Value>
  void Include(const std::string& key, const Value& /*value*/) {
    Include(key, engine::ValueTypeOf<Value>());
  }
  void DeleteKey(std::string_view key) { map_.Remove(key); }
  // Replaces a key by a pattern, such as "World_[1-3]_Level", and removes all other keys that match
  // the pattern. Does nothing if the key is missing or the pattern already exists.
  void ReplaceKey(const std::string& key, const std::string& newKey);

  // GetNumericKeys returns the recorded plain keys with a digit, GetExpandableKeys the patterns,
  // such as "World_[1-3]_Level", and GetOtherKeys the plain keys without a digit.
  std::vector<std::string> GetNumericKeys() const { return GetPatterns(Form::Numeric); }
  std::vector<std::string> GetExpandableKeys() const { return GetPatterns(Form::Expandable); }
  std::vector<std::string> GetOtherKeys() const { return GetPatterns(Form::Other); }

  // Call this before the asset is stored.
  void OnBeforeStore();
  void OnAfterLoad() override;

 private:
  enum class Form { Numeric, Expandable, Other };
  // A pattern such as "World_[1-3]_Level", split into "World_", "1-3" and "_Level".
  struct BracketedKey {
    std::string_view before;
    std::string_view inside;
    std::string_view after;
  };
  struct NumericRange {
    BracketedKey key;
    std::string_view format;
    std::int64_t lower;
    std::int64_t upper;
  };

  static std::optional<BracketedKey> SplitAtBrackets(std::string_view key, char open, char close);
  static std::optional<NumericRange> FindRange(std::string_view key);
  static Form GetForm(std::string_view key);
  std::vector<std::string> GetPatterns(Form form) const;
  void Include(const std::string& key, const engine::ValueType& type);

  // If true, Include records nothing.
  bool ignore_ = true;
  // Whether the list stays complete when Include adds a new key.
  bool releasedComplete_ = false;
  bool complete_ = false;
  // The keys and values of map_, in the form in which they are stored.
  std::vector<std::string> keyList_;
  std::vector<ValueType> valueList_;

  // The recorded keys and patterns, with the types of their values.
  InsertionOrderedMap<ValueType> map_;
  ExpandedMap expandedMap_;
};

ENGINE_ENUMERATION(TemplateSaveGameManagerData::ValueType, Int, Bool, String, Float, Double,
                   Dictionary);

}  // namespace Brumbold
