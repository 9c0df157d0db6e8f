/*
 * Turns a layer mask into an index: 5 has bit width 3, giving 2.
 */
#include "framework/utilities/scene/layer_extensions.h"

#include <bit>

namespace Brumbold {

int ExtensionMethods::ToLayer(std::int32_t mask) {
  return mask > 0 ? static_cast<int>(std::bit_width(static_cast<std::uint32_t>(mask))) - 1 : -1;
}

}  // namespace Brumbold
