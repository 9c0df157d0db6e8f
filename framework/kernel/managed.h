#pragma once

#include <memory>

#include "engine/base/ref.h"

namespace Brumbold {

namespace Hierarchy {
class Initialiser;
}

// Whether a request to a manager continues when the next scene takes over. If not, it is cancelled.
// Requests to load a scene are always cancelled.
enum class PersistDeactivate { No, Yes };

// An object that belongs to one manager. The manager disposes it, at the latest when the manager
// shuts down.
class IManaged {
 public:
  virtual ~IManaged() = default;

  virtual engine::Ref<Hierarchy::Initialiser> GetInitialiser() const = 0;
  virtual void Dispose() = 0;
};

// TManager is the class of the owning manager. GetManager is empty before OnInitialise and after
// OnShutdown.
template <typename TManager>
class IManagedBy : public IManaged {
 public:
  using ManagerType = TManager;

  virtual engine::Ref<TManager> GetManager() const = 0;
  virtual void OnInitialise(const engine::Ref<TManager>& ownerManager) = 0;
  virtual void OnShutdown() = 0;
};

// A manager's reference to an object that it manages. Components and data assets belong to the
// engine, which may destroy them at any time. All other objects are kept alive by this reference.
class ManagedReference {
 public:
  explicit ManagedReference(std::shared_ptr<IManaged> plain)
      : managed_(plain.get()), plain_(std::move(plain)) {}
  template <typename EngineObject>
  explicit ManagedReference(const engine::Ref<EngineObject>& object)
      : managed_(&*object), object_(object) {}

  // Returns nullptr if the engine has destroyed the object.
  IManaged* Get() const {
    const bool exists = plain_ != nullptr || object_;
    return exists ? managed_ : nullptr;
  }
  bool Is(const IManaged& managed) const { return managed_ == &managed; }

 private:
  IManaged* managed_;
  // Set only if the object doesn't belong to the engine.
  std::shared_ptr<IManaged> plain_;
  // Set only for components and data assets. Empty once the engine has destroyed the object.
  engine::Ref<engine::Object> object_;
};

}  // namespace Brumbold
