#include "template/widgets/pool.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

#include "engine/assets/instantiate.h"
#include "engine/base/services.h"
#include "engine/scene/scenes.h"

namespace Template::Pool {

using engine::Ref;
using engine::SceneObject;

namespace {

struct PoolList {
  std::deque<Ref<IPooledObject>> waiting;
  // The parent of the waiting objects.
  Ref<SceneObject> root;
};

// A service instead of a static variable, so that tests that start several applications don't share
// the pools.
struct Pools {
  Ref<SceneObject> root;
  std::unordered_map<std::int32_t, PoolList> lists;
};

PoolList& FindOrCreateList(const Ref<SceneObject>& prefab) {
  Pools& pools = engine::GetService<Pools>();
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  if (!pools.root) {
    pools.root = scenes.CreateObject("ObjectPool");
    scenes.KeepAcrossScenes(pools.root);
  }
  PoolList& list = pools.lists[prefab->GetInstanceId()];
  if (!list.root) {
    list.root = scenes.CreateObject(prefab->GetName());
    list.root->SetParent(pools.root);
  }
  return list;
}

Ref<IPooledObject> CreateCopy(const Ref<SceneObject>& prefab, const Ref<SceneObject>& parent,
                              const glm::vec3& position, const glm::quat& rotation) {
  if (!prefab->GetComponent<IPooledObject>()) {
    throw engine::ArgumentError("The object " + prefab->GetName() + " cannot be pooled.");
  }
  const Ref<IPooledObject> copy =
      engine::Instantiate(prefab, position, rotation, parent)->GetComponent<IPooledObject>();
  copy->SetPrefabKey(prefab->GetInstanceId());
  return copy;
}

}  // namespace

Ref<SceneObject> TakeObject(const Ref<SceneObject>& prefab, const Ref<SceneObject>& parent,
                            const glm::vec3& position, const glm::quat& rotation) {
  PoolList& list = FindOrCreateList(prefab);
  Ref<IPooledObject> taken;
  // Skip objects that were destroyed while they waited. Their references are null.
  while (!taken && !list.waiting.empty()) {
    taken = list.waiting.front();
    list.waiting.pop_front();
  }
  if (taken) {
    const Ref<engine::Transform> transform = taken->GetTransform();
    transform->GetSceneObject()->SetParent(parent);
    // The scale may have changed when the object was last used or got another parent.
    transform->SetLocalScale(prefab->GetTransform()->GetLocalScale());
    transform->SetPosition(position);
    transform->SetRotation(rotation);
  } else {
    taken = CreateCopy(prefab, parent, position, rotation);
  }
  const Ref<SceneObject> object = taken->GetTransform()->GetSceneObject();
  object->SetActive(true);
  taken->Reuse(prefab);
  return object;
}

void Precache(const Ref<SceneObject>& prefab, int number) {
  PoolList& list = FindOrCreateList(prefab);
  std::erase_if(list.waiting, [](const auto& object) { return !object; });
  if (static_cast<int>(list.waiting.size()) >= number) {
    return;
  }
  // Create `number` new objects, and don't subtract the waiting ones: a pool with 3 objects grows
  // to 13 when 10 are requested.
  for (int index = 0; index < number; ++index) {
    const Ref<IPooledObject> copy =
        CreateCopy(prefab, list.root, glm::vec3(0), glm::quat(1, 0, 0, 0));
    copy->GetTransform()->GetSceneObject()->SetActive(false);
    list.waiting.push_back(copy);
  }
}

void Recycle(const Ref<IPooledObject>& instance) {
  // The object may have been destroyed with its parent.
  if (!instance) {
    return;
  }
  auto& lists = engine::GetService<Pools>().lists;
  const auto found = lists.find(instance->GetPrefabKey());
  if (found == lists.end()) {
    throw engine::KeyNotFoundError("The object does not come from the pool.");
  }
  PoolList& list = found->second;
  // Do nothing if the object has already been returned. Otherwise, the pool would hand it out
  // twice.
  if (std::ranges::find(list.waiting, instance) != list.waiting.end()) {
    return;
  }
  instance->Recycle();
  list.waiting.push_back(instance);
  instance->GetTransform()->GetSceneObject()->SetParent(list.root);
}

}  // namespace Template::Pool
