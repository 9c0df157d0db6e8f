#pragma once

#include <cstdint>
#include <string>

namespace engine {

// Tells references whether their object still exists. Places are never freed, only reused with a
// new number, so a reference may outlive its object.
struct ObjectPlace {
  // The number of the object that lives here; 0 once it is destroyed.
  std::uint32_t alive = 0;
  // The same, but cleared only when the object's memory is given back.
  std::uint32_t readable = 0;
  std::uint32_t lastNumber = 0;
};

// The base class of everything that the engine owns: scene objects, components and assets. All
// other code holds a Ref to them. The memory of a destroyed object stays valid for at least a full
// frame, so that code that is still working with the object can read its plain members.
//
// Objects are created by ObjectHeap::Create and by engine functions that use it. Main thread only.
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
  // Whether the object is being destroyed or already was. Already true while its last hooks run.
  bool HasDestructionStarted() const { return ending_; }

 protected:
  Object();

  // Runs the object's last hooks and removes it from its owner. References to it are still valid
  // meanwhile.
  virtual void Dismantle() {}

 private:
  friend class ObjectHeap;
  template <typename Target>
  friend class Ref;

  ObjectPlace* place_;
  std::uint32_t number_;
  std::int32_t instanceId_;
  std::string name_;
  bool ending_ = false;
};

}  // namespace engine
