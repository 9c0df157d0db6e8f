#pragma once

#include <cstdint>
#include <memory>
#include <unordered_set>
#include <utility>
#include <vector>

#include "engine/base/object.h"
#include "engine/base/ref.h"

namespace engine {

// Owns every engine object, alive or destroyed. A service; main thread only.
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

  // Destroys at the end of the frame. Nothing happens when the target is empty or destroyed
  // already.
  void DestroyLater(const Ref<Object>& object);
  // Destroys now, running the object's last hooks. Nothing happens when one of these asks for it
  // again.
  void DestroyNow(const Ref<Object>& object);

  // Carries out the destructions that were asked for, those that the hooks add included.
  void DestroyQueued();

  // Destroys whatever is still alive, at the end of the run.
  void DestroyAll();

  // Gives back the memory of what was destroyed before the frame that ended last. Called between
  // frames, when nothing is being loaded.
  void Reclaim();

  std::size_t GetObjectCount() const { return objects_.size(); }

 private:
  std::unordered_set<Object*> objects_;
  std::vector<Ref<Object>> queue_;
  std::vector<Object*> destroyedLately_;
  std::vector<Object*> destroyedEarlier_;
};

// Destroys the target at the end of the frame.
void Destroy(const Ref<Object>& object);

}  // namespace engine
