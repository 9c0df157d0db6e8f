#pragma once

#include "engine/ui/graphic.h"

namespace Brumbold::Ui {

// Gives the graphic its own copy of its material, so that changes don't affect other graphics.
// Returns the copy, which the caller must destroy.
engine::Ref<engine::Material> ReplaceMaterialWithCopy(engine::Graphic& graphic);

}  // namespace Brumbold::Ui
