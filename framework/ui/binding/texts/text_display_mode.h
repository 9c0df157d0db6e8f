#pragma once

#include <string>

#include "engine/type/enumeration.h"

namespace Brumbold::Ui {

// The letter case in which a component shows its text.
enum class TextDisplayMode { AsIs = 0, UpperCase = 1, LowerCase = 2 };
ENGINE_ENUMERATION(TextDisplayMode, AsIs, UpperCase, LowerCase);

std::string ModeFormat(std::string text, TextDisplayMode mode);

}  // namespace Brumbold::Ui
