#pragma once

#include <cstdint>

namespace Brumbold::ExtensionMethods {

// The highest layer of the mask. -1 for an empty mask, and for one that holds layer 31, whose bit
// is the sign.
int ToLayer(std::int32_t mask);

}  // namespace Brumbold::ExtensionMethods
