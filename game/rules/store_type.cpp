#include "game/rules/store_type.h"

namespace Game {

namespace GoodsNames {
ENGINE_ENUMERATION(StoreType, GAME_GOODS);
}

const engine::EnumerationTable& DescribeEnumeration(StoreType type) {
  return GoodsNames::DescribeEnumeration(type);
}

}  // namespace Game
