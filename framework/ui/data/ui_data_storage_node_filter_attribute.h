#pragma once

#include <vector>

#include "engine/type/type.h"

namespace Brumbold::Ui {

// On a list of nodes: the authoring tool offers only nodes of these types for it.
struct UiDataStorageNodeFilterAttribute {
  std::vector<const engine::Type*> typeList;
};

}  // namespace Brumbold::Ui
