#pragma once

#include "framework/kernel/engine_behaviour.h"
#include "framework/kernel/unhandled_exception_handler.h"

namespace Brumbold::Hierarchy {

// The root of the framework's objects that survive scene changes: the ManagerRoot, which owns the
// managers, and EngineAsyncExecution, which calls the update handlers in each frame.
class BrumboldRoot final : public EngineBehaviour {
 public:
  ENGINE_BASES(BrumboldRoot, EngineBehaviour);

  // Returns an empty reference if the root doesn't exist yet. HierarchyHelper::GetBrumboldRoot
  // creates it if necessary.
  static engine::Ref<BrumboldRoot> GetInstance();

  void OnCreated() override;
  void OnDestroyed() override;

 private:
  std::unique_ptr<UnhandledExceptionHandler> exceptionHandler_;
};

}  // namespace Brumbold::Hierarchy
