#pragma once

#include "framework/kernel/engine_behaviour.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/kernel/managed_object.h"

namespace Brumbold {

// A component that a manager owns. Disposing it destroys the component, but not its scene object.
template <typename TManager>
class ManagedBehaviour : public EngineBehaviour, public ManagedBase<TManager> {
 public:
  static void Describe(engine::TypeBuilder<ManagedBehaviour>& type) {
    type.template Base<EngineBehaviour>();
  }

  void OnShutdown() override {
    Hierarchy::HierarchyHelper::Destroy(engine::Ref<engine::Object>(this));
    this->DetachFromManager();
  }
  void Dispose() override { OnShutdown(); }
};

}  // namespace Brumbold
