#pragma once

#include <string_view>

#include "engine/base/event.h"
#include "game/rules/upgrades.h"

namespace Game {

class HardCurrencyItems;
class MetaDataStorageIdleModifier;
class TuningTables;
class Worlds;
class Zones;

// Multipliers and offsets for other values in the game, such as prices. They depend on the world,
// the zone and the player's hard-currency items. This game only uses them for "walkspeed", the
// speed at which fans and team members walk.
class Modifiers {
 public:
  Modifiers(const TuningTables& tables, const Worlds& worlds, const Zones& zones,
            const HardCurrencyItems& items)
      : tables_(tables), worlds_(worlds), zones_(zones), items_(items) {}
  Modifiers(const Modifiers&) = delete;
  Modifiers& operator=(const Modifiers&) = delete;

  // If the tuning data has no multiplier for this upgrade, the functions with "Cost" in their name
  // return 1, and the others throw InvalidOperationError.
  double GetModifierRateMuliplier(IdleUpgrade upgrade,
                                  const MetaDataStorageIdleModifier& modifier) const;
  double GetModifierValueMuliplier(IdleUpgrade upgrade,
                                   const MetaDataStorageIdleModifier& modifier) const;
  double GetModifierCostMuliplier(IdleUpgrade upgrade,
                                  const MetaDataStorageIdleModifier& modifier) const;
  double GetWorldRateMuliplier(IdleUpgrade upgrade, int world) const;
  double GetWorldValueMuliplier(IdleUpgrade upgrade, int world) const;
  double GetWorldCostMuliplier(IdleUpgrade upgrade, int world) const;
  // The multipliers of a zone. They are 1 if the world isn't divided into zones.
  double GetZoneRateMuliplier(IdleUpgrade upgrade, int zone) const;
  double GetZoneValueMuliplier(IdleUpgrade upgrade, int zone) const;
  double GetZoneCostMuliplier(IdleUpgrade upgrade, int zone) const;

  IdleModifier GetValueModifier(IdleUpgrade upgrade) const;
  IdleModifier GetCostModifier(IdleUpgrade upgrade) const;

  // Return how the player's hard-currency items change this value, for example "walkspeed". If no
  // item changes it, multipliers are 1 and offsets are 0.
  double GetHardCurrencyMultiplier(IdleUpgrade upgrade) const;
  double GetHardCurrencyMultiplier(IdleModifier modifier) const;
  double GetHardCurrencyMultiplier(std::string_view identifier) const;
  int GetHardCurrencyOffset(IdleUpgrade upgrade) const;
  double GetHardCurrencyOffset(std::string_view identifier) const;
  double GetHardCurrencyRateMultiplier(IdleUpgrade upgrade) const;
  int GetHardCurrencyCapacityOffset(IdleUpgrade upgrade) const;
  double GetHardCurrencyValueMultiplier(IdleUpgrade upgrade) const;
  double GetHardCurrencyCostMultiplier(IdleUpgrade upgrade) const;

  double GetGameCostMuliplier(IdleUpgrade /*upgrade*/, int /*world*/, int /*zone*/) const {
    return 1;
  }
  double GetGameCostMuliplier(IdleUpgrade upgrade, std::string_view /*extraId*/, int world,
                              int zone) const {
    return GetGameCostMuliplier(upgrade, world, zone);
  }
  double GetGameRateMuliplier(IdleUpgrade /*upgrade*/, int /*world*/, int /*zone*/) const {
    return 1;
  }
  double GetGameValueMuliplier(IdleUpgrade /*upgrade*/, int /*world*/, int /*zone*/) const {
    return 1;
  }
  double GetGameCapacityModifier(IdleUpgrade /*upgrade*/, int /*world*/, int /*zone*/) const {
    return 0;
  }
  void GameModifierChanged() { gameModifierHasChanged_.Raise(); }
  engine::Event<>& GameModifierHasChanged() { return gameModifierHasChanged_; }

 private:
  const TuningTables& tables_;
  const Worlds& worlds_;
  const Zones& zones_;
  const HardCurrencyItems& items_;
  engine::EventSource<> gameModifierHasChanged_;
};

}  // namespace Game
