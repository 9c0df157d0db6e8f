#include "engine/object_heap.h"

#include "engine/services.h"

namespace engine {

ObjectHeap::~ObjectHeap() {
  // Every reference empties before the first destructor runs, so that none finds a half of the
  // others gone.
  for (Object* object : objects_) {
    object->place_->alive = 0;
    object->place_->readable = ObjectPlace::freeMark;
  }
  for (Object* object : std::exchange(objects_, {})) {
    delete object;
  }
}

void ObjectHeap::DestroyLater(const Ref<Object>& object) {
  if (object) {
    queue_.push_back(object);
  }
}

void ObjectHeap::DestroyNow(const Ref<Object>& object) {
  if (!object) {
    return;
  }
  Object& target = *object;
  target.Dismantle();
  // A hook may have destroyed the object itself.
  if (object) {
    target.place_->alive = 0;
    destroyedLately_.push_back(&target);
  }
}

void ObjectHeap::DestroyQueued() {
  for (std::size_t index = 0; index < queue_.size(); ++index) {
    const Ref<Object> object = queue_[index];
    DestroyNow(object);
  }
  queue_.clear();
}

void ObjectHeap::Reclaim() {
  for (Object* object : destroyedEarlier_) {
    objects_.erase(object);
    delete object;
  }
  destroyedEarlier_ = std::exchange(destroyedLately_, {});
}

void Destroy(const Ref<Object>& object) {
  GetService<ObjectHeap>().DestroyLater(object);
}

}  // namespace engine
