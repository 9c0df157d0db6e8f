#pragma once

#include <cstdint>
#include <string>

namespace engine {

// The place by which references find out what became of an object. Places are never freed, only
// used again under a new number, so a reference may outlive its target by any time.
struct ObjectPlace {
  // The number of the object that lives here; 0 once it is destroyed.
  std::uint32_t alive = 0;
  // The same, but cleared only when the object's memory is given back.
  std::uint32_t readable = 0;
  std::uint32_t lastNumber = 0;
};

// The base of all that the engine owns: scene objects, components and assets. Everyone else holds a
// Ref to it. A destroyed object's memory stays readable until the next quiet point, at least a full
// frame later, so that code which still works with it in the same phase finds plain members intact.
//
// Objects are made by ObjectHeap::Create and by the engine operations that use it, on the main
// thread.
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
  // From the first of the object's last hooks on, and for good.
  bool IsEnding() const { return ending_; }

 protected:
  Object();

  // Runs the object's last hooks and takes it out of whatever holds it. Its references still test
  // true meanwhile.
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
