#pragma once

#include "engine/ui/graphic.h"

namespace Brumbold::Ui {

// Replaces the graphic's material by a copy of its own, and returns the copy. The caller has to
// destroy it.
engine::Ref<engine::Material> ReplaceMaterialWithCopy(engine::Graphic& graphic);

}  // namespace Brumbold::Ui
