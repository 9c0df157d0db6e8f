#pragma once

#include <cstdint>

namespace Brumbold::ExtensionMethods {

// Returns the index of the highest layer in the mask. Returns -1 if the mask is empty, or if it
// contains layer 31, because this bit makes the number negative.
int ToLayer(std::int32_t mask);

}  // namespace Brumbold::ExtensionMethods
