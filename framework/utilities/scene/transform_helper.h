#pragma once

#include <string>

#include "engine/base/ref.h"
#include "engine/scene/transform.h"

namespace Brumbold::Helper::TransformHelper {

// "Stadium:Field/Pitch/Ball": the scene, then the objects from the root down.
std::string GetPathOfNames(const engine::Ref<engine::Transform>& transform);

}  // namespace Brumbold::Helper::TransformHelper
