#pragma once

#include <memory>

#include "engine/base/ref.h"

namespace Brumbold {

namespace Hierarchy {
class Initialiser;
}

// Whether a manager's request goes on when the next scene takes over; otherwise it is cancelled
// then.
enum class PersistDeactivate { No, Yes };

// An object that belongs to one manager, which disposes it at the latest when it shuts down.
class IManaged {
 public:
  virtual ~IManaged() = default;

  virtual engine::Ref<Hierarchy::Initialiser> GetInitialiser() const = 0;
  virtual void Dispose() = 0;
};

// TManager is the class of the owning manager. The manager is set from the registration until the
// shut-down.
template <typename TManager>
class IManagedBy : public IManaged {
 public:
  using ManagerType = TManager;

  virtual engine::Ref<TManager> GetManager() const = 0;
  virtual void OnInitialise(const engine::Ref<TManager>& ownerManager) = 0;
  virtual void OnShutdown() = 0;
};

// How a manager holds a managed object: a plain one it owns, a component or data asset belongs to
// the engine and may be gone before the manager disposes it.
class ManagedReference {
 public:
  explicit ManagedReference(std::shared_ptr<IManaged> plain)
      : managed_(plain.get()), plain_(std::move(plain)) {}
  template <typename EngineObject>
  explicit ManagedReference(const engine::Ref<EngineObject>& object)
      : managed_(&*object), object_(object) {}

  // Empty when the engine object has been destroyed.
  IManaged* Get() const { return plain_ != nullptr || object_ ? managed_ : nullptr; }
  bool Is(const IManaged& managed) const { return managed_ == &managed; }

 private:
  IManaged* managed_;
  std::shared_ptr<IManaged> plain_;
  engine::Ref<engine::Object> object_;
};

}  // namespace Brumbold
