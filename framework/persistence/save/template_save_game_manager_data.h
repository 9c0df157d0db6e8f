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

namespace Brumbold {

// The list of keys under which versions without a save document kept their values, "SaveGame/Data"
// in the resources. One pattern may stand for many keys:
//
//   World_[1-3]_Level      World_1_Level, World_2_Level, World_3_Level
//   Area_["00"1-12]        Area_01 to Area_12, by a format of Culture::FormatNumber
//   Mute_{Music,Sfx}       Mute_Music, Mute_Sfx
class TemplateSaveGameManagerData final : public engine::DataAsset {
 public:
  static void Describe(engine::TypeBuilder<TemplateSaveGameManagerData>& type);

  enum class ValueType { Int = 0, Bool = 1, String = 2, Float = 3, Double = 4, Dictionary = 5 };
  using ExpandedMap = std::unordered_map<std::string, ValueType>;

  // Only a complete list is fit for use.
  bool IsValid() const { return complete_; }
  const ExpandedMap& GetExpandedMap() const { return expandedMap_; }

  // The old value of a listed key. A dictionary's text that cannot be read raises a format error.
  std::optional<StoredValue> Recover(const std::string& key) const;

  // Adds every key that the pattern stands for, which is none for a malformed one. An argument
  // error when a key comes up twice, or when there are more than a hundred thousand.
  static void ExpandKey(std::string_view key, ValueType valueType, ExpandedMap& expandedMap);
  static bool MatchKey(std::string_view expandableKey, const std::string& key);

  void OnAfterLoad() override;

 private:
  // For the tool that records keys while the game is being made.
  bool ignore_ = true;
  bool releasedComplete_ = false;

  bool complete_ = false;
  // Side by side.
  std::vector<std::string> keyList_;
  std::vector<ValueType> valueList_;
  ExpandedMap expandedMap_;
};

ENGINE_ENUMERATION(TemplateSaveGameManagerData::ValueType, Int, Bool, String, Float, Double,
                   Dictionary);

}  // namespace Brumbold
