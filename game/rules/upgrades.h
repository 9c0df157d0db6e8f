#pragma once

#include "engine/type/enumeration.h"

namespace Game {

// The upgrades of a production line. This game has no production lines, but menus and the effects
// of items refer to these names.
enum class IdleUpgrade {
  InputRate,
  InputCapacity1,
  Input3Rate,
  Input3Capacity1,
  Input3Modifier,
  Product,
  ProcessingRate,
  ProcessingCapacity1,
  ProcessingCapacity2,
  InputCapacity2,
  OutputRate,
  OutputCapacity1,
  OutputCapacity2,
  DeliveryRate,
  DeliveryCapacity1,
  DeliveryCapacity2
};
ENGINE_ENUMERATION(IdleUpgrade, InputRate, InputCapacity1, Input3Rate, Input3Capacity1,
                   Input3Modifier, Product, ProcessingRate, ProcessingCapacity1,
                   ProcessingCapacity2, InputCapacity2, OutputRate, OutputCapacity1,
                   OutputCapacity2, DeliveryRate, DeliveryCapacity1, DeliveryCapacity2);

// What a modifier multiplies, such as the prices of all InputRate upgrades.
enum class IdleModifier {
  InputRateCost,
  InputCapacity1Cost,
  InputCapacity2Cost,
  Input3RateCost,
  Input3Capacity1Cost,
  Input3ModifierCost,
  ProductValue,
  ProductCost,
  ProcessingRateCost,
  ProcessingCapacity1Cost,
  ProcessingCapacity2Cost,
  OutputRateCost,
  OutputCapacity1Cost,
  OutputCapacity2Cost,
  DeliveryRateCost,
  DeliveryCapacity1Cost,
  DeliveryCapacity2Cost
};
ENGINE_ENUMERATION(IdleModifier, InputRateCost, InputCapacity1Cost, InputCapacity2Cost,
                   Input3RateCost, Input3Capacity1Cost, Input3ModifierCost, ProductValue,
                   ProductCost, ProcessingRateCost, ProcessingCapacity1Cost,
                   ProcessingCapacity2Cost, OutputRateCost, OutputCapacity1Cost,
                   OutputCapacity2Cost, DeliveryRateCost, DeliveryCapacity1Cost,
                   DeliveryCapacity2Cost);

// What an upgrade of an area mainly improves. This game doesn't use Speed, BuggyCapacity,
// ReceptionistCapacity and CarParkCapacity.
enum class UpgradeType {
  Capacity,
  Rate,
  Value,
  Speed,
  BuggyCapacity,
  ReceptionistCapacity,
  CarParkCapacity,
  Misc
};
ENGINE_ENUMERATION(UpgradeType, Capacity, Rate, Value, Speed, BuggyCapacity, ReceptionistCapacity,
                   CarParkCapacity, Misc);

}  // namespace Game
