#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/assets/data_asset.h"
#include "engine/scene/scene_object.h"

namespace engine {

// Copies an object and everything below it, from a template or a scene. References between the
// copied objects lead to the copies; all other references stay the same. The copy is placed below
// the parent, or in the active scene. It keeps its local transform, unless a position is given. Its
// OnCreated and OnEnabled hooks run before Instantiate returns, and may already have destroyed it.
Ref<SceneObject> Instantiate(const Ref<SceneObject>& source,
                             const Ref<SceneObject>& parent = nullptr);
Ref<SceneObject> Instantiate(const Ref<SceneObject>& source, const glm::vec3& position,
                             const glm::quat& rotation, const Ref<SceneObject>& parent = nullptr);

// Copies a data asset, but only the members that data files can contain. All other members get
// their default values.
Ref<DataAsset> Instantiate(const Ref<DataAsset>& source);

// Copies a data asset, a scene object or a component, and returns the copy. A component is copied
// together with its whole scene object.
Ref<Object> InstantiateObject(const Ref<Object>& source, const Ref<SceneObject>& parent = nullptr);

template <typename Class>
Ref<Class> InstantiateAs(const Ref<Class>& source, const Ref<SceneObject>& parent = nullptr) {
  return InstantiateObject(source, parent).template As<Class>();
}

}  // namespace engine
