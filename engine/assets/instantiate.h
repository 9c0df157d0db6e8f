#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/assets/data_asset.h"
#include "engine/scene/scene_object.h"

namespace engine {

// Copies an object with all below it, from a template or from a scene. References inside the copied
// tree lead to the copies; all others stay as they are. The copy is born below the parent, or in
// the active scene, at the place that the source has in its own parent; its created and enabled
// hooks have run when the call returns, so it may be destroyed by then.
Ref<SceneObject> Instantiate(const Ref<SceneObject>& source,
                             const Ref<SceneObject>& parent = nullptr);
Ref<SceneObject> Instantiate(const Ref<SceneObject>& source, const glm::vec3& position,
                             const glm::quat& rotation, const Ref<SceneObject>& parent = nullptr);

// Copies the stored members of a data asset; the others are as in a new one.
Ref<DataAsset> Instantiate(const Ref<DataAsset>& source);

// Copies a component together with its object, or an asset, and returns the copy of what was given.
Ref<Object> InstantiateObject(const Ref<Object>& source, const Ref<SceneObject>& parent = nullptr);

template <typename Class>
Ref<Class> InstantiateAs(const Ref<Class>& source, const Ref<SceneObject>& parent = nullptr) {
  return InstantiateObject(source, parent).template As<Class>();
}

}  // namespace engine
