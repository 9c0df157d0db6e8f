#pragma once

#include "engine/type/enumeration.h"

// Where the filling of an Image starts. In SpriteMeshSettings::fillOrigin, this is a number whose
// meaning depends on the fill method, so each method has its own enumeration.
namespace engine {

enum class OriginHorizontal { Left = 0, Right = 1 };
ENGINE_ENUMERATION(OriginHorizontal, Left, Right);

enum class OriginVertical { Bottom = 0, Top = 1 };
ENGINE_ENUMERATION(OriginVertical, Bottom, Top);

enum class Origin90 { BottomLeft = 0, TopLeft = 1, TopRight = 2, BottomRight = 3 };
ENGINE_ENUMERATION(Origin90, BottomLeft, TopLeft, TopRight, BottomRight);

enum class Origin180 { Bottom = 0, Left = 1, Top = 2, Right = 3 };
ENGINE_ENUMERATION(Origin180, Bottom, Left, Top, Right);

enum class Origin360 { Bottom = 0, Right = 1, Top = 2, Left = 3 };
ENGINE_ENUMERATION(Origin360, Bottom, Right, Top, Left);

}  // namespace engine
