#pragma once

#include "engine/type/enumeration.h"

namespace Brumbold::Ui {

// How a button moves when it is clicked. Also available as UiDataStorageNodeButton::Animation.
enum class ButtonAnimation { None = 0, LightClick = 1 };
ENGINE_ENUMERATION(ButtonAnimation, None, LightClick);

}  // namespace Brumbold::Ui
