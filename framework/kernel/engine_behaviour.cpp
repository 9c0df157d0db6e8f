/*
 * Ties the wrapper's lifetime to the component's: created in OnCreated, disposed in OnDestroyed.
 * Once OnApplicationQuit has run, requests to unregister from updates are ignored.
 */
#include "framework/kernel/engine_behaviour.h"

#include "engine/type/type_builder.h"

namespace Brumbold {

void EngineBehaviour::UnregisterForUpdate(Execution::UpdateType updateType) {
  if (!isQuittingApplication_) {
    WrappedObject::UnregisterForUpdate(updateType);
  }
}

void EngineBehaviour::OnCreated() {
  CreateWrapper();
}

void EngineBehaviour::OnDestroyed() {
  DisposeWrapper();
}

void EngineBehaviour::OnApplicationQuit() {
  isQuittingApplication_ = true;
}

}  // namespace Brumbold
