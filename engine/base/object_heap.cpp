#include "engine/base/object_heap.h"

#include <algorithm>

#include "engine/base/services.h"

namespace engine {

ObjectHeap::~ObjectHeap() {
  // Clear all references before the first destructor runs, so that no destructor uses a deleted
  // object.
  for (Object* object : objects_) {
    object->place_->alive = 0;
    object->place_->readable = 0;
  }
  // Take the objects out, because a destructor may create an object, which would change `objects_`
  // during the loop.
  const std::unordered_set<Object*> objects = std::exchange(objects_, {});
  for (Object* object : objects) {
    delete object;
  }
}

void ObjectHeap::DestroyLater(const Ref<Object>& object) {
  if (object) {
    queue_.push_back(object);
  }
}

void ObjectHeap::DestroyNow(const Ref<Object>& object) {
  if (!object || object->destructionStarted_) {
    return;
  }
  // From here on, use `target` instead of `object`. The caller may have passed a variable that the
  // object's own hooks clear.
  Object& target = *object;
  target.destructionStarted_ = true;
  target.PrepareForDestruction();
  target.place_->alive = 0;
  recentlyDestroyed_.push_back(&target);
}

void ObjectHeap::DestroyQueued() {
  // Don't use iterators, and copy each reference, because the hooks of these objects may add others
  // to the queue.
  for (std::size_t index = 0; index < queue_.size(); ++index) {
    const Ref<Object> object = queue_[index];
    DestroyNow(object);
  }
  queue_.clear();
}

void ObjectHeap::DestroyAll() {
  // The hooks of destroyed objects may create new objects, which are destroyed in the next pass. If
  // this never ends, the destructor deletes the rest without calling hooks.
  constexpr int maximumPasses = 10;
  for (int pass = 0; pass < maximumPasses; ++pass) {
    std::vector<Ref<Object>> living;
    for (Object* object : objects_) {
      if (!object->IsDestroyed()) {
        living.emplace_back(object);
      }
    }
    if (living.empty()) {
      return;
    }
    // Destroy the oldest objects first, because the order in `objects_` differs from run to run.
    std::sort(living.begin(), living.end(),
              [](const Ref<Object>& first, const Ref<Object>& second) {
                return first->GetInstanceId() < second->GetInstanceId();
              });
    for (const Ref<Object>& object : living) {
      DestroyNow(object);
    }
  }
}

void ObjectHeap::Reclaim() {
  for (Object* object : previouslyDestroyed_) {
    objects_.erase(object);
    delete object;
  }
  previouslyDestroyed_ = std::exchange(recentlyDestroyed_, {});
}

void Destroy(const Ref<Object>& object) {
  GetService<ObjectHeap>().DestroyLater(object);
}

}  // namespace engine
