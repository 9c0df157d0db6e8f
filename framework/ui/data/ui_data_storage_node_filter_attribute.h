#pragma once

#include <vector>

#include "engine/type/type.h"

namespace Brumbold::Ui {

// Marks a list of nodes for which an editor should only offer nodes of these types.
struct UiDataStorageNodeFilterAttribute {
  std::vector<const engine::Type*> typeList;
};

}  // namespace Brumbold::Ui
