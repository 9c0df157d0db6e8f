#pragma once

#include <cstdint>
#include <string>

namespace engine {

// A table entry that tells references (Ref) whether their object still exists. Entries are never
// freed, so references can check them even after the object is gone. An entry can be reused for
// another object, which then gets a new number.
struct ObjectPlace {
  // The number of the object that uses this entry; 0 after the object was destroyed.
  std::uint32_t alive = 0;
  // The same number, but only reset to 0 when the object's memory is freed.
  std::uint32_t readable = 0;
  std::uint32_t lastNumber = 0;
};

// The base class of scene objects, components and assets. The ObjectHeap creates and owns them.
// Other code should refer to them with a Ref. Main thread only.
//
// The members of a destroyed object can still be read for at least a full frame, so that code that
// is working with the object can finish.
class Object {
 public:
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;
  virtual ~Object();

  virtual const std::string& GetName() const { return name_; }
  virtual void SetName(std::string name) { name_ = std::move(name); }

  // Unique among all objects of the process, destroyed ones included.
  std::int32_t GetInstanceId() const { return instanceId_; }
  bool IsDestroyed() const { return place_->alive != number_; }
  // Whether the object has been destroyed, or is being destroyed now. Already true in its
  // OnDestroyed hook.
  bool HasDestructionStarted() const { return destructionStarted_; }

 protected:
  Object();

  // Calls the object's OnDisabled and OnDestroyed hooks and removes the object from its owner.
  // During these calls, references to the object are still valid.
  virtual void PrepareForDestruction() {}

 private:
  friend class ObjectHeap;
  template <typename Target>
  friend class Ref;

  ObjectPlace* place_;
  std::uint32_t number_;
  std::int32_t instanceId_;
  std::string name_;
  bool destructionStarted_ = false;
};

}  // namespace engine
