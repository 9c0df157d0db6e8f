#pragma once

#include <vector>

#include "engine/type/type.h"

namespace Brumbold::Ui {

// Marks a member that is a list of nodes. Tells an editor to offer only nodes of these types for
// the list.
struct UiDataStorageNodeFilterAttribute {
  std::vector<const engine::Type*> typeList;
};

}  // namespace Brumbold::Ui
