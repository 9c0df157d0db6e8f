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

// Returns the dot products of `facing` with the transform's right, up and forward axis, each
// rounded to -1, 0 or 1.
glm::vec3 DotProduct(const engine::Ref<engine::Transform>& transform, const glm::vec3& facing);

// Returns the world bounds of all colliders on this collider's object and on active objects below
// it.
engine::Bounds TotalBounds(const engine::Ref<engine::Collider>& collider);

// Returns 0 for an invalid path. For a partial path, returns the length of the part that was found.
float GetPathLength(const engine::NavigationPath& path);

enum class Children { Exclude, Include };

// Children::Include also changes the layer of all descendants, including inactive ones.
void SetLayer(const engine::Ref<engine::SceneObject>& object, int layer, Children children);

using TransformList = std::vector<engine::Ref<engine::Transform>>;

// Destroy the direct children at the end of the frame, except those in `exceptions`.
// DestroyActiveChildren leaves inactive children alone.
void DestroyChildren(const engine::Ref<engine::Transform>& transform,
                     const TransformList& exceptions = {});
void DestroyActiveChildren(const engine::Ref<engine::Transform>& transform,
                           const TransformList& exceptions = {});

// Returns the first descendant with this name, depth first, or an empty reference.
engine::Ref<engine::SceneObject> ReturnDecendantOfParent(
    const engine::Ref<engine::SceneObject>& parent, std::string_view descendantName);

}  // namespace Brumbold::ExtensionMethods
