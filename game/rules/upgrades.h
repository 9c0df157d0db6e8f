#pragma once

#include "engine/type/enumeration.h"

namespace Game {

// What a production line could improve. Of these the game itself only uses the names, in keys and
// in the effects of items.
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

// What makes prices and products change as a whole.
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

// What an upgrade of an area mainly improves. The game has none of Speed and of the three
// capacities with a name.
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
