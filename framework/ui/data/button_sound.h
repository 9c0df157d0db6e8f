#pragma once

#include "engine/type/enumeration.h"

namespace Brumbold::Ui {

// The sounds that all buttons share.
enum class ButtonSound { None = 0, Click = 1, Tap = 2, Open = 3, Close = 4 };
ENGINE_ENUMERATION(ButtonSound, None, Click, Tap, Open, Close);

}  // namespace Brumbold::Ui
