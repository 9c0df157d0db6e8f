#pragma once

#include <cstdint>
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include "engine/base/errors.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"

namespace Template {

// A component whose scene object is kept in a pool and reused.
class IPooledObject {
 public:
  virtual ~IPooledObject() = default;

  // Identifies the pool that the object belongs to. Only the pool uses this.
  std::int32_t GetPrefabKey() const { return prefabKey_; }
  void SetPrefabKey(std::int32_t key) { prefabKey_ = key; }

  // Called when the pool has handed out the object, which is already active and in place.
  virtual void Reuse(const engine::Ref<engine::SceneObject>& prefab) = 0;
  // Called when the object returns to the pool. Must deactivate the object.
  virtual void Recycle() = 0;
  virtual engine::Ref<engine::Transform> GetTransform() const = 0;

 private:
  std::int32_t prefabKey_ = 0;
};

// Reuses objects that appear often, instead of creating and destroying them each time. Each prefab
// has its own pool, which is kept when the scene changes.
namespace Pool {

// TakeObject returns an object from the prefab's pool, or a new object if the pool is empty.
// Recycle returns an object to its pool.
engine::Ref<engine::SceneObject> TakeObject(const engine::Ref<engine::SceneObject>& prefab,
                                            const engine::Ref<engine::SceneObject>& parent,
                                            const glm::vec3& position, const glm::quat& rotation);
void Recycle(const engine::Ref<IPooledObject>& instance);

// Position and rotation are in world space.
template <typename T>
engine::Ref<T> GetObject(const engine::Ref<engine::SceneObject>& prefab,
                         const engine::Ref<engine::SceneObject>& parent,
                         const glm::vec3& position = glm::vec3(0),
                         const glm::quat& rotation = glm::quat(1, 0, 0, 0)) {
  return TakeObject(prefab, parent, position, rotation)->template GetComponent<T>();
}

// Creates `number` objects in advance, unless the pool already contains at least that many.
void Precache(const engine::Ref<engine::SceneObject>& prefab, int number);

}  // namespace Pool

}  // namespace Template
