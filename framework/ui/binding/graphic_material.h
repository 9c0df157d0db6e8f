#pragma once

#include "engine/ui/graphic.h"

namespace Brumbold::Ui {

// A copy of the graphic's material, which the graphic has from then on. The caller destroys it.
engine::Ref<engine::Material> GiveOwnMaterial(engine::Graphic& graphic);

}  // namespace Brumbold::Ui
