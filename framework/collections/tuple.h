/*
 * Pairs two values and formats them with ToText, which calls a value's own ToString, so tuples can
 * nest.
 */
#pragma once

#include <string>

#include "framework/collections/to_text.h"

namespace Brumbold::Collections::Generic {

template <typename TItem1, typename TItem2>
struct Tuple {
  std::string ToString() const {
    return "(item1=" + ToText(item1) + ", item2=" + ToText(item2) + ")";
  }

  TItem1 item1;
  TItem2 item2;
};

}  // namespace Brumbold::Collections::Generic
