#pragma once

#include <string>

#include "engine/base/ref.h"
#include "engine/scene/transform.h"

namespace Brumbold::Helper::TransformHelper {

// Returns the names of the scene and of all objects from the root down, such as
// "Stadium:Field/Pitch/Ball".
std::string GetPathOfNames(const engine::Ref<engine::Transform>& transform);

}  // namespace Brumbold::Helper::TransformHelper
