#pragma once

#include <cstdint>
#include <memory>
#include <unordered_set>
#include <utility>
#include <vector>

#include "engine/base/object.h"
#include "engine/base/ref.h"

namespace engine {

// Owns every engine object, alive or destroyed. Get it with GetService<ObjectHeap>(), only on the
// main thread.
class ObjectHeap {
 public:
  ObjectHeap() = default;
  ~ObjectHeap();

  template <typename Class, typename... Arguments>
  Ref<Class> Create(Arguments&&... arguments) {
    return Adopt(std::make_unique<Class>(std::forward<Arguments>(arguments)...));
  }

  template <typename Class>
  Ref<Class> Adopt(std::unique_ptr<Class> object) {
    Class* adopted = object.get();
    objects_.insert(object.get());
    object.release();
    return Ref<Class>(adopted);
  }

  // Destroys the object at the end of the frame. Does nothing if the reference is empty or the
  // object is already destroyed.
  void DestroyLater(const Ref<Object>& object);
  // Destroys the object now, after calling its OnDisabled and OnDestroyed hooks. Does nothing if
  // the object is already destroyed or being destroyed.
  void DestroyNow(const Ref<Object>& object);

  // Destroys all objects that were passed to DestroyLater, including those that are added while
  // this runs.
  void DestroyQueued();

  // Destroys all remaining objects when the application ends.
  void DestroyAll();

  // Called between frames, while nothing is being loaded. Frees the memory of all objects that were
  // destroyed before the previous call. Later ones wait for the next call, so that their memory
  // stays valid for at least a full frame.
  void Reclaim();

  std::size_t GetObjectCount() const { return objects_.size(); }

 private:
  // All objects whose memory has not been freed yet.
  std::unordered_set<Object*> objects_;
  // The objects that were passed to DestroyLater.
  std::vector<Ref<Object>> queue_;
  // The objects that were destroyed since the last call of Reclaim, and between the last two calls.
  std::vector<Object*> recentlyDestroyed_;
  std::vector<Object*> previouslyDestroyed_;
};

// Destroys the object at the end of the frame.
void Destroy(const Ref<Object>& object);

}  // namespace engine
