#pragma once

#include <cstdint>
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>

#include "engine/base/errors.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"

namespace Template {

// A component whose object is used again and again.
class IPooledObject {
 public:
  virtual ~IPooledObject() = default;

  // Names the pool that the object belongs to; kept for the pool.
  std::int32_t GetPrefabKey() const { return prefabKey_; }
  void SetPrefabKey(std::int32_t key) { prefabKey_ = key; }

  // The object has been handed out, active and in its place.
  virtual void Reuse(const engine::Ref<engine::SceneObject>& prefab) = 0;
  // The object has come back: it deactivates itself.
  virtual void Recycle() = 0;
  virtual engine::Ref<engine::Transform> GetTransform() const = 0;

 private:
  std::int32_t prefabKey_ = 0;
};

// Keeps objects that appear often, instead of making and destroying them each time. Each source
// object has copies of its own, and the one that has waited longest is used first. What waits lives
// through changes of scenes; what is in use belongs to the parent that it was given.
namespace Pool {

// Implementations of the templates below.
engine::Ref<engine::SceneObject> TakeObject(const engine::Ref<engine::SceneObject>& prefab,
                                            const engine::Ref<engine::SceneObject>& parent,
                                            const glm::vec3& position, const glm::quat& rotation);
void Recycle(const engine::Ref<IPooledObject>& instance);

// Place and rotation are those in the world.
template <typename T>
engine::Ref<T> GetObject(const engine::Ref<engine::SceneObject>& prefab,
                         const engine::Ref<engine::SceneObject>& parent,
                         const glm::vec3& position = glm::vec3(0),
                         const glm::quat& rotation = glm::quat(1, 0, 0, 0)) {
  return TakeObject(prefab, parent, position, rotation)->template GetComponent<T>();
}

// Makes that many further copies ahead of use, unless as many wait already.
void Precache(const engine::Ref<engine::SceneObject>& prefab, int number);

}  // namespace Pool

}  // namespace Template
