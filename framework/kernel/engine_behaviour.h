#pragma once

#include "engine/scene/component.h"
#include "engine/type/type.h"
#include "framework/kernel/debug_log_type.h"
#include "framework/kernel/object_wrapper.h"

namespace Brumbold {

// Base of the framework's components. If a derived class overrides a hook, it must also call the
// base class's hook. A component can register for updates and start executors (asynchronous tasks)
// from OnCreated until OnDestroyed.
class EngineBehaviour : public engine::Component,
                        public EngineWrapper::WrappedObject,
                        public IDebugLogType {
 public:
  ENGINE_BASES(EngineBehaviour, engine::Component, IDebugLogType);

  virtual bool IsQuittingApplication() const { return isQuittingApplication_; }

  // Does nothing once the application quits.
  void UnregisterForUpdate(Execution::UpdateType updateType) override;

  void OnCreated() override;
  void OnDestroyed() override;
  void OnApplicationQuit() override;

 private:
  bool isQuittingApplication_ = false;
};

}  // namespace Brumbold
