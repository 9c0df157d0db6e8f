#pragma once

#include <glm/vec3.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/maths/geometry.h"
#include "engine/navigation/navigation_path.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "engine/world/collider.h"

namespace Brumbold::ExtensionMethods {

// For the right, up and forward axes of the transform: whether each points along the direction (1),
// against it (-1) or rather across (0).
glm::vec3 DotProduct(const engine::Ref<engine::Transform>& transform, const glm::vec3& facing);

// In the world, around the collider and all others on its object and the active ones below.
engine::Bounds TotalBounds(const engine::Ref<engine::Collider>& collider);

// 0 for an invalid path; a partial one counts as far as it goes.
float GetPathLength(const engine::NavigationPath& path);

enum class Children { Exclude, Include };

// With the children, all descendants change their layer, inactive ones included.
void SetLayer(const engine::Ref<engine::SceneObject>& object, int layer, Children children);

using TransformList = std::vector<engine::Ref<engine::Transform>>;

// Destroys the direct children at the end of the frame, all or the active ones.
void DestroyChildren(const engine::Ref<engine::Transform>& transform,
                     const TransformList& exceptions = {});
void DestroyActiveChildren(const engine::Ref<engine::Transform>& transform,
                           const TransformList& exceptions = {});

// The first descendant of that name, depth first; empty when there is none.
engine::Ref<engine::SceneObject> ReturnDecendantOfParent(
    const engine::Ref<engine::SceneObject>& parent, std::string_view descendantName);

}  // namespace Brumbold::ExtensionMethods
