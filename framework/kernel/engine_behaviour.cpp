#include "framework/kernel/engine_behaviour.h"

namespace Brumbold {

void EngineBehaviour::Describe(engine::TypeBuilder<EngineBehaviour>& type) {
  type.Base<engine::Component>().Base<IDebugLogType>();
}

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
