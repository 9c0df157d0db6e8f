#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/rules/area_id.h"
#include "game/rules/tuning_storage.h"
#include "game/rules/upgrades.h"

namespace Game {

// An item that the player buys and upgrades with gems. It has up to two effects. Each is defined by
// an IdleUpgrade, an IdleModifier, or a string such as "walkspeed".
class MetaDataStorageIdleHardCurrencyItem final : public MetaDataStorageNodeIdle {
 public:
  struct Level {
    static void Describe(engine::TypeBuilder<Level>& type);

    double cost = 0;
    float multiplier = 0;
    int offset = 0;
  };

  static void Describe(engine::TypeBuilder<MetaDataStorageIdleHardCurrencyItem>& type);

  std::string GetDisplayName(int index, const List& /*nodeList*/) const override {
    return "Level " + std::to_string(index);
  }

  int GetLevelCount() const { return static_cast<int>(levelList.size()); }

  const std::optional<IdleUpgrade>& GetType1Upgrade() const { return type1Upgrade; }
  const std::optional<IdleUpgrade>& GetType2Upgrade() const { return type2Upgrade; }
  const std::optional<IdleModifier>& GetType1Modifier() const { return type1Modifier; }
  const std::optional<IdleModifier>& GetType2Modifier() const { return type2Modifier; }
  // Returns whether the effect is defined by a string, not by an upgrade or a modifier. Sets
  // `identifier` to that string.
  bool GetType1Identifier(std::string& identifier) const {
    identifier = type1Id;
    return !type1Upgrade && !type1Modifier;
  }
  bool GetType2Identifier(std::string& identifier) const {
    identifier = type2Id;
    return !type2Upgrade && !type2Modifier;
  }
  // Whether one of the item's two effects is identified by this string.
  bool HasIdentifier(std::string_view wanted) const {
    std::string identifier;
    return (GetType1Identifier(identifier) && identifier == wanted) ||
           (GetType2Identifier(identifier) && identifier == wanted);
  }

  std::string id;
  std::optional<IdleUpgrade> type1Upgrade;
  std::optional<IdleModifier> type1Modifier;
  std::string type1Id;
  std::optional<IdleUpgrade> type2Upgrade;
  std::optional<IdleModifier> type2Modifier;
  std::string type2Id;
  std::vector<Level> levelList;
};

// The base class for the upgrade levels of production lines, which this game doesn't have.
class MetaDataStorageIdleUpgrade : public MetaDataStorageNodeIdle {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleUpgrade>& type);

  double cost = 0;
  double display = 0;
  std::string displayName;
};

class MetaDataStorageIdleProduct final : public MetaDataStorageIdleUpgrade {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleProduct>& type);

  std::string GetDisplayName(int index, const List& /*nodeList*/) const override {
    return "Level " + std::to_string(index);
  }

  double value = 0;
  double displayMultiplier = 0;
  int nextMilestone = 0;
  int lastMilestone = 0;
};

// The prices of the upgrades Input3Rate and Input3Capacity1 in one area. This game doesn't use
// them, because it has no production lines.
class MetaDataStorageIdleInput3Modifier final : public MetaDataStorageIdleUpgrade {
 public:
  static void Describe(engine::TypeBuilder<MetaDataStorageIdleInput3Modifier>& type);

  std::string GetDisplayName(int /*index*/, const List& /*nodeList*/) const override {
    return engine::GetEnumerationName(id);
  }

  AreaId id = noArea;
  int unlockLevel = 0;
  double inputRateCost = 0;
  double inputCapacityCost = 0;
};

}  // namespace Game
